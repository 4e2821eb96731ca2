#pragma once

#include "editor/ChannelPorts.h"
#include "editor/Descriptors.h"
#include "editor/HostDocument.h"
#include "editor/HostSuites.h"
#include "editor/Photograph.h"

#include <array>
#include <functional>
#include <vector>

/// A run of the plug-in's side in the real editor's hands, with small photographs of known samples: each is
/// exposed half as long as the one before it.
class TestRun {
public:
    using Samples = std::function<uint16_t(int photograph, int plane, int x, int y)>;

    TestRun(int count, int width, int height, int depth, const Samples& samples);

    /// Changes what the plug-in is asked to do.
    void PutTask(uint32_t key, editor::Value value);
    host::Descriptor Result() const;
    int16_t Call(int16_t selector);

    host::DescriptorParameters parameters{};
    host::FilterRecord record{};

private:
    editor::HostSuites fSuites;
    std::vector<editor::Photograph> fPhotographs;
    std::vector<editor::Source> fSources;
    std::vector<std::array<host::ChannelPort, 3>> fChannels;
    std::vector<editor::HostDocument::Ports> fPorts;
    std::unique_ptr<editor::HostDocument> fDocument;
};
