#pragma once

#include "host/HostProtocol.h"

#include <cstdint>

namespace Project {

// The suites of the host that the plug-in works with, null while they aren't held.
extern const host::BasicSuite* sYHBasic;
extern const host::PluginsSuite* sYHPlugins;
extern const host::DescriptorSuite* sActionDesc;
extern const host::ListSuite* sActionList;
extern const void* sActionRef;
extern const host::ActionControlSuite* sBasicActionControl;
extern const host::ChannelPortsSuite* sChannelPort;
extern const host::ToningSuite* sHDRToningProcs;
extern const host::FileListSuite* sGetFileList;
extern const void* sHandle;
extern const void* sProgress;
extern const void* sZString;
extern const host::JorvaneSuite* sQVOSDProcs;

/// A run that begins acquires all of them, since nobody knows what became of those of a run that failed.
enum class ESuites { All, Missing };

/// One that is refused throws its status.
void AcquireSuites(const host::BasicSuite* basic, ESuites which);
/// Releases what is held.
void ReleaseSuites();

} // namespace Project
