#pragma once

#include "host/HostProtocol.h"

#include <string>

namespace editor {

// What the plug-in asks about files

extern const host::FileListSuite kFileListSuite;
extern const host::JorvaneSuite kJorvaneSuite;
extern const host::PluginsSuite kPluginsSuite;

void SetTemporaryFolder(const std::string& path);

} // namespace editor
