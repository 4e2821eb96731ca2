#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <string>

namespace editor {

/// The plug-in in the folder `Lumifuse.plugin`, with its module loaded and its resources open. The destructor
/// unloads the module.
class PluginModule {
public:
    explicit PluginModule(const std::string& folder);
    ~PluginModule();
    PluginModule(const PluginModule&) = delete;
    PluginModule& operator=(const PluginModule&) = delete;

    /// Calls the plug-in's entry point and returns its result.
    int16_t Call(int16_t selector, void* record);

private:
    void* fLibrary;
    host::EntryProc fEntry = nullptr;
    void* fData = nullptr;
    int16_t fResources = -1;
};

} // namespace editor
