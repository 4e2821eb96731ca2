#pragma once

#include "foundation/Framework.h"
#include "graphics/CDrawTools.h"
#include "platform/files/Resources.h"

#include <gtest/gtest.h>

#include <filesystem>

inline std::filesystem::path ResourceFolder()
{
    const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
    return program.parent_path().parent_path() / "Lumifuse.plugin/resources";
}

/// Tests with the plug-in's own resources.
class ResourceTest : public testing::Test {
protected:
    ResourceTest()
    {
        EXPECT_GT(file, 0);
        Teskar::ClearResourceRefNum();
    }
    ~ResourceTest() override
    {
        Teskar::CDrawTools::Reset();
        platform::CloseResFile(file);
        Teskar::ClearResourceRefNum();
    }

private:
    int16_t file = platform::OpenResFile(ResourceFolder().string());
};
