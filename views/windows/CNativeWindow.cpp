#include "views/windows/CNativeWindow.h"

#include "app/CApplication.h"
#include "platform/desktop/NSApplication.h"
#include "views/windows/CWindow.h"

namespace Teskar {

namespace {

/// In a host, a window that has a child window leaves the keyboard to it.
bool LeavesKeysToChild(const platform::NSWindow& window)
{
    return !CApplication::Get() && !window.childWindows().empty();
}

/// While a modal window is open, only that window and its child windows can have the keyboard.
bool IsBlocked(const platform::NSWindow& window)
{
    const platform::NSWindow* modal = platform::NSApplication::sharedApplication()->modalWindow();
    return modal && modal != &window && modal != window.parentWindow();
}

bool IsTitled(const platform::NSWindow& window)
{
    return (window.styleMask() & platform::NSTitledWindowMask) != 0;
}

bool MayHaveKeys(const platform::NSWindow& window, bool otherwise)
{
    if (LeavesKeysToChild(window))
        return false;
    const CWindow* const framework = CWindow::OSWinToWindow(&window);
    if (framework && framework->IsKeyForced())
        return true;
    if (IsBlocked(window))
        return false;
    return (!IsTitled(window) && !window.isFloatingPanel()) || otherwise;
}

} // namespace

bool CNativeWindow::canBecomeKeyWindow() const
{
    return MayHaveKeys(*this, NSWindow::canBecomeKeyWindow());
}

bool CNativeWindow::canBecomeMainWindow() const
{
    return !LeavesKeysToChild(*this) && !IsBlocked(*this) && NSWindow::canBecomeMainWindow();
}

bool CNativePanel::canBecomeKeyWindow() const
{
    return MayHaveKeys(*this, NSPanel::canBecomeKeyWindow());
}

bool CNativePanel::canBecomeMainWindow() const
{
    if (LeavesKeysToChild(*this) || IsBlocked(*this))
        return false;
    const CWindow* const framework = CWindow::OSWinToWindow(this);
    return (framework && framework->IsModal()) || NSPanel::canBecomeMainWindow();
}

} // namespace Teskar
