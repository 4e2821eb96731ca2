#pragma once

#include "platform/desktop/NSApplication.h"

namespace platform {
struct AppleEvent;
}

namespace Teskar {

class CProcess;

/// Replaces the host's delegate while the process is open. It notifies the process when the application comes
/// to the front or leaves it, and passes events from other programs to the bullseye.
class CProcessDelegate : public platform::NSApplicationDelegate {
public:
    explicit CProcessDelegate(CProcess& process);
    CProcessDelegate(const CProcessDelegate&) = delete;
    /// Restores the host's delegate.
    ~CProcessDelegate();

    void applicationDidBecomeActive() override;
    void applicationDidResignActive() override;
    void handleAppleEvent(platform::AppleEvent& event, platform::AppleEvent& reply);

private:
    CProcess& fProcess;
    platform::NSApplicationDelegate* fHostDelegate;
};

} // namespace Teskar
