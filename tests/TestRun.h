#pragma once

#include "editor/ChannelPorts.h"
#include "editor/Descriptors.h"
#include "editor/HostDocument.h"
#include "editor/HostSuites.h"
#include "editor/Photograph.h"

#include <array>
#include <functional>
#include <vector>

/// Runs the plug-in's code with the real editor as its host, and with small photographs that have known
/// samples. Each photograph has half the exposure time of the previous one.
class TestRun {
public:
    using Samples = std::function<uint16_t(int photograph, int plane, int x, int y)>;

    TestRun(int count, int width, int height, int depth, const Samples& samples);

    /// Changes a value of the task that the plug-in receives.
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
