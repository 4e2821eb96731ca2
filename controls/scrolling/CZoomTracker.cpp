/*
 * Follows a drag with a marquee whose dashes keep moving while the mouse rests. TrackChange
 * computes the rectangle and repaints the view, and DrawView puts the marquee on top; TrackIdle
 * redraws the marquee alone. fZoomRect is the result and remains after tracking, while fMarquee is
 * what gets drawn and is cleared at the end.
 */
#include "controls/scrolling/CZoomTracker.h"

#include "graphics/CPen.h"
#include "graphics/CSaveGraphicsPort.h"
#include "views/CContext.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr CSystemTime kStepPeriod(0.05);
/// After this many steps, the dashes are back where they started.
constexpr uint32_t kSteps = 8;
/// The marquee is cropped this far outside the visible area, so that the cropped edges aren't visible.
constexpr int32_t kMarqueeReach = 2;

CPen DashPen(uint32_t step)
{
    // The phase falls from 7 to 0 and then returns to 7. That looks like one more step, because a
    // dash and a gap together are 8 long.
    const CTexture dashes{
        .upperRows = 0, .lowerRows = 0, .dashPhase = double(kSteps - 1 - step), .dashLengths = { 4, 4 }
    };
    return CPen(dashes, CColor(0x00000000), CColor(0x00FFFFFF), 1, 1, EDrawMode::Copy);
}

} // namespace

void CZoomTracker::OffsetLocalCoordinates(int32_t dx, int32_t dy)
{
    fZoomRect.Offset(dx, dy);
    fMarquee.Offset(dx, dy);
}

bool CZoomTracker::TrackBegin()
{
    fZoomRect = fMarquee = CRectL(OriginalClick().Where());
    return true;
}

bool CZoomTracker::TrackChange(bool, bool)
{
    const CPointL& from = OriginalClick().Where();
    const CPointL& to = CurrentState().Where();
    fZoomRect = { std::min(from.x, to.x), std::min(from.y, to.y), std::max(from.x, to.x) + 1,
        std::max(from.y, to.y) + 1 };
    if (fZoomRect == fMarquee)
        return true;
    CRectL changed;
    CRectL::_Union(fMarquee, fZoomRect, changed);
    // This must come before the repaint, because DrawView draws fMarquee.
    fMarquee = fZoomRect;
    RepaintView(changed);
    return true;
}

void CZoomTracker::DrawView(const CViewState& state)
{
    CTracker::DrawView(state);
    DrawMarquee(fMarquee, state.GetDrawArea());
}

bool CZoomTracker::TrackIdle(CSystemTime now)
{
    if (now - fStepTime < kStepPeriod)
        return true;
    fStep = (fStep + 1) % kSteps;
    fStepTime = now;
    const CSaveGraphicsPort saved(*fContext);
    fContext->SetOriginAndClip(SavedOrigin(), VisibleRegion());
    DrawMarquee(fMarquee, VisibleRegion());
    return true;
}

void CZoomTracker::DrawMarquee(const CRectL& rect, const CRegion& region)
{
    CRectL around = region.GetBounds();
    around.Inset(-kMarqueeReach);
    // If the region spans 0 to 100, edges at -50 and 300 become -2 and 102. A rectangle entirely
    // beyond that reach collapses and isn't drawn.
    const CRectL shown(std::clamp(rect.left, around.left, around.right),
        std::clamp(rect.top, around.top, around.bottom), std::clamp(rect.right, around.left, around.right),
        std::clamp(rect.bottom, around.top, around.bottom));
    if (shown.IsEmpty())
        return;
    // The solid line covers the dashes of the previous step, so TrackIdle needn't repaint the
    // view.
    fContext->StrokeRect(shown, CPen(CColor(0x00FFFFFF)));
    fContext->StrokeRect(shown, DashPen(fStep));
    fContext->FlushPortBuffer();
}

void CZoomTracker::TrackEnd(bool)
{
    // fMarquee is emptied before the repaint starts, so DrawView draws no new marquee over the old
    // one's area.
    RepaintView(std::exchange(fMarquee, {}));
}

} // namespace Teskar
