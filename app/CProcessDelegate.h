#pragma once

#include "platform/desktop/NSApplication.h"

namespace platform {
struct AppleEvent;
}

namespace Teskar {

class CProcess;

/// Takes the place of the host's delegate while the process is open. It tells the process when the
/// application comes to the front and leaves it, and brings orders of other programs to the bullseye.
class CProcessDelegate : public platform::NSApplicationDelegate {
public:
    explicit CProcessDelegate(CProcess& process);
    CProcessDelegate(const CProcessDelegate&) = delete;
    /// Gives the host its delegate back.
    ~CProcessDelegate();

    void applicationDidBecomeActive() override;
    void applicationDidResignActive() override;
    void handleAppleEvent(platform::AppleEvent& event, platform::AppleEvent& reply);

private:
    CProcess& fProcess;
    platform::NSApplicationDelegate* fHostDelegate;
};

} // namespace Teskar
