#include "views/windows/CWindow.h"

#include "app/DisposeLater.h"
#include "graphics/CBrush.h"
#include "platform/desktop/CFRunLoop.h"
#include "platform/desktop/NSView.h"
#include "views/CWrapperPort.h"

#include <map>

namespace Teskar {

namespace {

struct PostponedUpdates {
    struct Rect {
        CRetained<platform::NSView> view;
        platform::NSRect rect;
    };

    int depth = 0;
    std::vector<Rect> rects;
};

std::map<const CWindow*, PostponedUpdates>& Postponed()
{
    static std::map<const CWindow*, PostponedUpdates> postponed;
    return postponed;
}

} // namespace

void CWindow::UpdateBeforeWaiting()
{
    if (fUpdateObserver)
        return;
    fUpdateObserver = platform::CFRunLoopObserverCreate([this] {
        HandleEvent([this] {
            RemoveUpdateObserver();
            HandleUpdate();
        });
    });
    platform::CFRunLoopAddObserver(fUpdateObserver);
}

void CWindow::RemoveUpdateObserver()
{
    if (!fUpdateObserver)
        return;
    platform::CFRunLoopRemoveObserver(fUpdateObserver);
    std::exchange(fUpdateObserver, nullptr)->release();
}

void CWindow::StartPostponeUpdates()
{
    ++Postponed()[this].depth;
}

void CWindow::EndPostponeUpdates()
{
    const auto entry = Postponed().find(this);
    if (entry == Postponed().end() || --entry->second.depth > 0)
        return;
    const PostponedUpdates updates = std::move(entry->second);
    Postponed().erase(entry);
    for (const auto& [view, rect] : updates.rects)
        view->setNeedsDisplayInRect(rect);
}

bool CWindow::PostponeUpdates() const
{
    return Postponed().contains(this);
}

void CWindow::PostponeRect(platform::NSView* view, const platform::NSRect& rect)
{
    Postponed()[this].rects.push_back({ CRetained<platform::NSView>(view), rect });
}

/// For a window that is closing.
void CWindow::ForgetUpdates()
{
    RemoveUpdateObserver();
    Postponed().erase(this);
}

void CWindow::PaintWindowContent(
    void* device, platform::NSGraphicsContext* port, const CRegion& update, CRegion& done)
{
    CWrapperPort wrapper(port, device);
    wrapper.SetClipRegion(update);
    wrapper.FillRegion(update, GetEraser());
    done.SetEmpty();
}

} // namespace Teskar
