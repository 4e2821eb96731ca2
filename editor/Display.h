#pragma once

namespace platform {
class NSTimer;
}

namespace editor {

/// Returns the reason why dialogs can't be shown, or null if they can. If the display is lost later, the
/// program reports that, removes its unfinished files and exits.
const char* OpenDisplay();

/// While an instance exists, an interrupt cancels all open dialogs, just as the user could.
class InterruptedDialogs {
public:
    InterruptedDialogs();
    ~InterruptedDialogs();
    InterruptedDialogs(const InterruptedDialogs&) = delete;
    InterruptedDialogs& operator=(const InterruptedDialogs&) = delete;

private:
    platform::NSTimer* fTimer;
};

} // namespace editor
