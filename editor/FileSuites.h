#pragma once

#include "host/HostProtocol.h"

#include <string>

namespace editor {

// File functions for the plug-in

extern const host::FileListSuite kFileListSuite;
extern const host::JorvaneSuite kJorvaneSuite;
extern const host::PluginsSuite kPluginsSuite;

void SetTemporaryFolder(const std::string& path);

} // namespace editor
