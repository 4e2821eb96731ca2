#pragma once

namespace platform {
class NSTimer;
}

namespace editor {

/// Fails when there is nobody who could see a dialog.
void RequireDisplay();

/// While one exists, an interrupt cancels whatever dialog is open, as its user could.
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
