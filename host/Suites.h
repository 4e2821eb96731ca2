#pragma once

#include "foundation/CException.h"
#include "host/HostProtocol.h"

#include <cstdint>

namespace Project {

// The host's suites that the plug-in uses; null while they aren't acquired.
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

/// Acquires all suites that aren't yet. If one is refused, its status is thrown.
void AcquireSuites(const host::BasicSuite* basic);
void ReleaseSuites();
/// Forgets the suites of a run that ended without its last step. Its host may already be gone.
void ForgetSuites();

/// Calls a procedure of the host, if it has it, and returns the status.
template <typename... Parameters, typename... Arguments>
host::Status TryHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    return procedure ? procedure(arguments...) : host::Status(host::kNoSuchSuite);
}

/// The same, but throws any status other than success.
template <typename... Parameters, typename... Arguments>
void CallHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    Teskar::RSThrow(TryHost(procedure, arguments...));
}

/// Calls a procedure that returns its result through its last argument.
template <typename Value, typename... Parameters, typename... Arguments>
Value AskHost(host::Status (*procedure)(Parameters...), Arguments... arguments)
{
    Value value{};
    CallHost(procedure, arguments..., &value);
    return value;
}

} // namespace Project
