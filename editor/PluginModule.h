#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <string>

namespace editor {

/// The plug-in's folder `Lumifuse.plugin` with its module loaded and its resources open. At its end the
/// module leaves the process.
class PluginModule {
public:
    explicit PluginModule(const std::string& folder);
    ~PluginModule();
    PluginModule(const PluginModule&) = delete;
    PluginModule& operator=(const PluginModule&) = delete;

    /// Calls the plug-in's entry and answers its result.
    int16_t Call(int16_t selector, void* record);

private:
    void* fLibrary;
    host::EntryProc fEntry = nullptr;
    void* fData = nullptr;
    int16_t fResources = -1;
};

} // namespace editor
