#include "views/windows/CWindow.h"

#include "app/CProcess.h"
#include "graphics/CBrush.h"
#include "graphics/ThemeColors.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "views/CViewState.h"
#include "views/windows/CContentView.h"

#include <cmath>
#include <exception>

namespace Teskar {

namespace {

/// The theme's brushes for the background of active and inactive windows.
struct Background {
    int16_t active;
    int16_t inactive;
};

Background BackgroundOf(int32_t kind)
{
    switch (kind) {
    case kWin_Document:
        return { 5, 6 };
    case kWin_Alert:
        return { 3, 4 };
    case kWin_Dialog:
        return { 1, 2 };
    case kWin_Palette:
    case kWin_Toolbar:
    case kWin_Popup:
    case kWin_Utility:
        return { 7, 8 };
    default:
        return { 15, 15 };
    }
}

/// Reports a failure in the next turn of the event loop.
class CFailureEvent : public CProcessEvent {
public:
    explicit CFailureEvent(std::exception_ptr failure)
        : fFailure(std::move(failure))
    {
    }

    void Execute() override { std::rethrow_exception(fFailure); }

private:
    std::exception_ptr fFailure;
};

CRegion PixelsIn(const platform::NSRect& rect)
{
    const double right = rect.origin.x + rect.size.width;
    const double bottom = rect.origin.y + rect.size.height;
    return CRegion(CRectL(
        CRectD(std::floor(rect.origin.x), std::floor(rect.origin.y), std::ceil(right), std::ceil(bottom))));
}

/// Lends a context to a window's port for one paint pass.
class PaintPass {
public:
    PaintPass(CWindow& window, bool& isDrawing)
        : fWindow(window)
        , fIsDrawing(isDrawing)
        , fFormerPort(window.GetOSPort())
        , fContext(platform::NSGraphicsContext::currentContext())
    {
        fContext->saveGraphicsState();
        SetStrokeColor(kThemeBlack);
        SetFillColor(kThemeDialogBackground);
        fWindow.GetOriginAndClip(fOrigin, fClip);
        fIsDrawing = true;
        fWindow.SetOSPort(fContext);
    }
    PaintPass(const PaintPass&) = delete;
    ~PaintPass()
    {
        // A click that is still being handled may have its own context.
        fWindow.SetOSPort(fFormerPort);
        fIsDrawing = false;
        fContext->restoreGraphicsState();
        fWindow.SetOriginAndClip(fOrigin, fClip);
    }

private:
    static constexpr int16_t kThemeBlack = -1;
    static constexpr int16_t kThemeDialogBackground = 1;

    CWindow& fWindow;
    bool& fIsDrawing;
    platform::NSGraphicsContext* fFormerPort;
    platform::NSGraphicsContext* fContext;
    CPointL fOrigin;
    CRegion fClip;
};

} // namespace

/// Called by the content view.
void CWindow::DrawOSRect(const platform::NSRect& rect)
{
    if (PostponeUpdates()) {
        PostponeRect(fContentView, rect);
        return;
    }
    try {
        const PaintPass pass(*this, fIsDrawing);
        HandleWindowDrawContent(rect);
        fHasPainted = true;
    } catch (...) {
        ReportPaintFailure();
    }
}

/// An alert during the pass would make the window paint itself, and fail, again. So the failure is reported
/// in the next turn of the event loop, and any further ones go to standard error until a pass succeeds.
void CWindow::ReportPaintFailure()
{
    CProcess* const process = CProcess::Get();
    if (std::exchange(fHasPainted, false) && process)
        process->PostProcessEvent(std::make_unique<CFailureEvent>(std::current_exception()));
    else
        LogCurrentException();
}

/// Marks all pixels that a rectangle touches, without requesting a repaint.
void CWindow::MarkRect(const platform::NSRect& rect)
{
    CRegion area = PixelsIn(rect);
    DrawToPort(area);
    CContext::InvalidateContext(area);
}

THandlerStatus CWindow::HandleWindowDrawContent(const platform::NSRect& rect)
{
    MarkRect(rect);
    // One extra pixel on each side, for views that draw lines along their edges.
    CRegion area = GetContextInvalid();
    area.Inset(-1, -1);
    CContext::InvalidateContext(area);
    UpdateContext(area);
    return kEventHandled;
}

THandlerStatus CWindow::HandleWindowUpdate(const platform::NSRect& rect)
{
    MarkRect(rect);
    UpdateAll(ERepaint::Now);
    return kEventHandled;
}

void CWindow::HandleUpdate()
{
    if (fContentView)
        HandleWindowUpdate(fContentView->frame());
}

void CWindow::InvalidateContext(const CRegion& region)
{
    CContext::InvalidateContext(region);
    if (!IsVisible() || !fOSWindow)
        return;
    for (const CRectL& box : region.Boxes())
        GetOSContentView()->setNeedsDisplayInRect(TranslateTeskarRectToCGRect(box));
}

void CWindow::ValidateContext(const CRegion& region)
{
    CContext::ValidateContext(region);
    if (!fContentView || fIsDrawing)
        return;
    // What is painted now shouldn't be painted again in the next turn of the event loop.
    for (const CRectL& box : region.Boxes())
        fContentView->setNeedsDisplayInRect(TranslateTeskarRectToCGRect(box), false);
}

void CWindow::UpdateAllWindows()
{
    for (platform::NSWindow* window : platform::NSApplication::sharedApplication()->windows()) {
        if (window->isVisible() && window->contentView())
            window->contentView()->setNeedsDisplay(true);
    }
}

CBrush CWindow::GetEraser(CPointL* origin) const
{
    if (origin)
        *origin = {};
    const Background background = BackgroundOf(fKind);
    return CBrush(EDrawTheme::Theme, IsActive() ? background.active : background.inactive, 0, 0, 0);
}

void CWindow::DrawView(const CViewState& state)
{
    if (IsFillOnlyMode())
        PaintContent(state);
    else
        CContext::DrawView(state);
}

void CWindow::SetFillOnlyMode(bool on)
{
    fStateBits.Set(kFillsOnly, on);
    if (!fOSWindow || !IsVisible())
        return;
    InvalidateAll();
    PaintNow();
}

void CWindow::PaintNow()
{
    UpdateAll(ERepaint::Now);
    FlushPortBuffer();
}

bool CWindow::LockFocus()
{
    if (!fContentView)
        return false;
    fContentView->lockFocus();
    fLockedViews.emplace_back(fContentView);
    return true;
}

void CWindow::UnlockFocus()
{
    fLockedViews.back()->unlockFocus();
    fLockedViews.pop_back();
}

void CWindow::SetOSPort(platform::NSGraphicsContext* port)
{
    fOSPort = port;
    InitOriginAndClip();
}

} // namespace Teskar
