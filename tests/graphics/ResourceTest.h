#pragma once

#include "graphics/CDrawTools.h"
#include "tests/app/PluginResources.h"

#include <gtest/gtest.h>

/// Tests with the plug-in's own resources.
class ResourceTest : public testing::Test {
protected:
    ~ResourceTest() override { Teskar::CDrawTools::Reset(); }

    PluginResources resources;
};
