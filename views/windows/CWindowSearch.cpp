#include "views/windows/CWindow.h"

#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"
#include "views/windows/CWindowDelegate.h"

#include <algorithm>

namespace Teskar {

using platform::NSWindow;

namespace {

const std::vector<NSWindow*>& AllWindows()
{
    return platform::NSApplication::sharedApplication()->windows();
}

template <typename Iterator> NSWindow* FirstOf(Iterator from, Iterator end, bool visibleOnly)
{
    const auto found = std::find_if(
        from, end, [=](const NSWindow* window) { return !visibleOnly || window->isVisible(); });
    return found == end ? nullptr : *found;
}

} // namespace

CWindow* CWindow::OSWinToWindow(const NSWindow* window)
{
    const auto* delegate = window ? dynamic_cast<const CWindowDelegate*>(window->delegate()) : nullptr;
    return delegate ? delegate->Window() : nullptr;
}

bool CWindow::IsFound(const NSWindow* native, CFlags<uint32_t> kinds)
{
    const CWindow* const window = OSWinToWindow(native);
    if (!window)
        return kinds.Has(kFind_Foreign);
    const bool isPlain = !window->IsPopup() && !window->IsModal() && !window->IsFloating();
    return (window->IsPopup() && kinds.Has(kFind_Popup)) || (window->IsModal() && kinds.Has(kFind_Modal))
        || (window->IsFloating() && kinds.Has(kFind_Floating)) || (isPlain && kinds.Has(kFind_Plain));
}

NSWindow* CWindow::FindMacWindow(CFlags<uint32_t> which)
{
    std::vector<NSWindow*> windows;
    if (which.Has(kFind_OnScreen))
        windows = platform::NSWindowList();
    else
        std::copy_if(AllWindows().begin(), AllWindows().end(), std::back_inserter(windows),
            [](const NSWindow* window) { return !window->isVisible(); });
    if (!which.Has(kFind_FrontFirst))
        std::reverse(windows.begin(), windows.end());
    const auto found = std::find_if(
        windows.begin(), windows.end(), [=](const NSWindow* window) { return IsFound(window, which); });
    return found == windows.end() ? nullptr : *found;
}

NSWindow* CWindow::MacWindowInFront(const NSWindow* window, bool visibleOnly)
{
    const auto end = AllWindows().rend();
    const auto at = std::find(AllWindows().rbegin(), end, window);
    return at == end ? nullptr : FirstOf(at + 1, end, visibleOnly);
}

NSWindow* CWindow::MacWindowBehind(const NSWindow* window, bool visibleOnly)
{
    const auto end = AllWindows().end();
    const auto at = std::find(AllWindows().begin(), end, window);
    return at == end ? nullptr : FirstOf(at + 1, end, visibleOnly);
}

bool CWindow::MacWindowIsInFront(const NSWindow* window, const NSWindow* other)
{
    const auto first = std::find_if(AllWindows().begin(), AllWindows().end(),
        [=](const NSWindow* candidate) { return candidate == window || candidate == other; });
    return first != AllWindows().end() && *first == window;
}

CWindow* CWindow::GetTopNonFloater(bool includeModal)
{
    return OSWinToWindow(FindMacWindow(kFind_Front | kFind_Plain | (includeModal ? kFind_Modal : 0u)));
}

CWindow* CWindow::GetFrontWindow()
{
    return OSWinToWindow(FindMacWindow(kFind_Front | kFind_Foreign | kFind_Modal | kFind_Plain));
}

CWindow* CWindow::GetOwnerWindow() const
{
    return OSWinToWindow(fOSOwner.Get());
}

} // namespace Teskar
