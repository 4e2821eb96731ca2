#pragma once

#include "foundation/CException.h"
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

/// Acquires what isn't held yet. One that is refused throws its status.
void AcquireSuites(const host::BasicSuite* basic);
void ReleaseSuites();
/// Lets go of what a run held that ended without its last step. Its host may be gone already.
void ForgetSuites();

/// Calls a procedure of the host, which may not have it, and answers the status.
template <typename... Parameters, typename... Arguments>
host::Status TryHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    return procedure ? procedure(arguments...) : host::Status(host::kNoSuchSuite);
}

/// The same, but a status that isn't success is thrown.
template <typename... Parameters, typename... Arguments>
void CallHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    Teskar::RSThrow(TryHost(procedure, arguments...));
}

/// Calls a procedure that answers through its last argument.
template <typename Value, typename... Parameters, typename... Arguments>
Value AskHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    Value value{};
    CallHost(procedure, arguments..., &value);
    return value;
}

} // namespace Project
