#pragma once

#include "foundation/Framework.h"
#include "platform/files/Resources.h"

#include <filesystem>

/// Provides the plug-in's pictures, cursors and layouts for as long as it exists.
class PluginResources {
public:
    PluginResources() { Teskar::ClearResourceRefNum(); }
    PluginResources(const PluginResources&) = delete;
    ~PluginResources()
    {
        platform::CloseResFile(fFile);
        Teskar::ClearResourceRefNum();
    }

    static std::filesystem::path Folder()
    {
        const std::filesystem::path program = std::filesystem::read_symlink("/proc/self/exe");
        return program.parent_path().parent_path() / "Lumifuse.plugin/resources";
    }

private:
    int16_t fFile = platform::OpenResFile(Folder());
};
