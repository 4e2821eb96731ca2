#pragma once

namespace platform {
class NSTimer;
}

namespace editor {

/// Answers why nobody could see a dialog, or null. A display that is lost later ends the program, with a word
/// about it and without leftovers.
const char* OpenDisplay();

/// While one exists, an interrupt cancels whatever dialogs are open, as their user could.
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
