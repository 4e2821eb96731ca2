#pragma once

namespace platform {
class NSTimer;
}

namespace editor {

/// Fails when there is nobody who could see a dialog. A display that is lost later ends the program, with a
/// word about it and without leftovers.
void RequireDisplay();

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
