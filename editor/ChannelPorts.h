#pragma once

#include "editor/Photograph.h"
#include "host/HostProtocol.h"

/// One plane of a photograph.
struct host::ChannelPort {
    const editor::Photograph* photograph = nullptr;
    int plane = 0;
};

namespace editor {

extern const host::ChannelPortsSuite kChannelPortsSuite;

} // namespace editor
