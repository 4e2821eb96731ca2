/*
 * Shows a picture with one zoom for both axes, which fZoom holds alongside the scale of the base
 * class. Zoom clicks, the wheel and the fit functions end in SetZoom(), which limits the value and
 * passes it to SetScale(). Where the scale is set in another way, TakeScaleAsZoom() reads it back
 * so that the two agree. UpdateZoom() derives the limits in force from the wanted ones. Held keys
 * choose what a click does, and Option makes the wheel zoom instead of scroll.
 */
#include "controls/scrolling/CZoomPane.h"

#include "app/CCursor.h"
#include "controls/scrolling/CZoomTracker.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"
#include "views/tracking/CPanner.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CZoomPane> gZoomPaneBuilder("CZoomPane");

// Must stay in ascending order, because NextIncZoom() and NextDecZoom() use binary searches.
// Presets outside a pane's limits do no harm, as SetZoom() cuts them off.
constexpr double kZooms[]
    = { 0.001, 0.005, 0.01, 0.025, 0.0625, 0.125, 0.25, 1.0 / 3, 0.5, 2.0 / 3, 1, 2, 3, 4, 6, 8, 10, 12, 16 };

constexpr double kMinimumZoom = 0.0625;
constexpr double kMaximumZoom = 16;

/// The greatest length of the zoomed picture. If scrolling moves the view across the picture, larger
/// coordinates can't reach the screen.
constexpr int32_t kMaximumPixels = 32000;
constexpr int32_t kMaximumPixelsWithBigCoordinates = 0x3FFFFFFF;

/// A marquee that is smaller than this in both directions counts as a click.
constexpr int32_t kMinimumMarquee = 5;

/// The number of wheel steps from one preset zoom to the next.
constexpr double kWheelSteps = 10;

/// Moves a zoom between two presets on by one wheel step.
double StepOn(double zoom, double from, double to)
{
    // Without a distance between the presets there is nothing to step through, and the division
    // below would be by 0.
    if (from == to)
        return zoom;
    // Rounds to the nearest step and adds one. From 1 to 2, a zoom of 1.3 is at step 3 and goes to
    // 1.4; from 2 to 1, it is at step 7 and goes to 1.2.
    const double done = RoundF(kWheelSteps * (zoom - from) / (to - from)) + 1;
    // The clamp makes the last step end on the preset instead of passing it.
    return from + std::clamp(done / kWheelSteps, 0.0, 1.0) * (to - from);
}

} // namespace

CZoomPane::CZoomPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    int32_t baseWidth, int32_t baseHeight, CObjID id, const CPointD& resolution, double zoom, double minimum,
    double maximum)
    : CScalePane(
        parent, frame, options, binding, baseWidth, baseHeight, id, CPointD(zoom), resolution, resolution)
{
    InitZoom(zoom, minimum, maximum);
}

CZoomPane::CZoomPane(CView& parent, CJorvane& layout)
    : CScalePane(parent, layout)
{
    InitZoom(KivZoom(layout, 1), KivZoomMin(layout, kMinimumZoom), KivZoomMax(layout, kMaximumZoom));
}

CZoomPane::CZoomPane(CView& parent, CJorvane& layout, int32_t baseWidth, int32_t baseHeight,
    const CPointD& resolution, double zoom, double minimum, double maximum)
    : CScalePane(parent, layout, baseWidth, baseHeight, CPointD(zoom), resolution)
{
    InitZoom(zoom, minimum, maximum);
}

CZoomPane::CZoomPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t baseWidth, int32_t baseHeight, CObjID id, double zoom, double minimum,
    double maximum)
    : CScalePane(parent, layout, frame, options, binding, baseWidth, baseHeight, id)
{
    InitZoom(zoom, minimum, maximum);
}

void CZoomPane::InitZoom(double zoom, double minimum, double maximum)
{
    // Only stores the zoom, so the base class must already have this scale. SetScale() is called
    // from here only if the limits force a different zoom.
    fZoom = zoom;
    // The wanted limits are kept apart so that UpdateZoom() can start from them each time; a limit
    // that was once narrowed can widen again.
    fMinimum = fWantedMinimum = minimum;
    fMaximum = fWantedMaximum = maximum;
    CalculatePreviewBounds();
    CZoomPane::UpdateZoom();
}

void CZoomPane::SetZoom(double zoom, std::optional<CPointL> anchor)
{
    // NaN becomes the least zoom, too.
    const double within = zoom >= fMinimum ? std::min(zoom, fMaximum) : fMinimum;
    // An unchanged zoom causes neither a new scale nor a call of ZoomChanged().
    if (within == fZoom)
        return;
    // Set before SetScale(), so whatever that calls already sees the new zoom. The anchor is in
    // base coordinates, which is why callers convert their points first.
    fZoom = within;
    SetScale({ .scale = CPointD(within), .anchor = anchor });
    ZoomChanged();
}

void CZoomPane::IncZoom(std::optional<CPointL> anchor)
{
    // The next preset may lie beyond the limit, and SetZoom() then stops there: with a maximum of
    // 5, zooming in from 4 aims at 6 and gets 5.
    if (CanZoomIn())
        SetZoom(NextIncZoom(fZoom), anchor);
}

void CZoomPane::DecZoom(std::optional<CPointL> anchor)
{
    if (CanZoomOut())
        SetZoom(NextDecZoom(fZoom), anchor);
}

double CZoomPane::NextIncZoom(double zoom) const
{
    if (!(fMaximum > zoom))
        return zoom;
    // Finds the first preset that is really greater, so both 1 and 1.5 lead to 2.
    const auto next = std::upper_bound(std::begin(kZooms), std::end(kZooms), zoom);
    return next == std::end(kZooms) ? kZooms[std::size(kZooms) - 1] : *next;
}

double CZoomPane::NextDecZoom(double zoom) const
{
    if (!(zoom > fMinimum))
        return zoom;
    // Zooming out from above the largest preset skips that preset.
    const auto last = std::end(kZooms) - 1;
    // Finds the first preset that isn't smaller; the one before it is the result. So 1 leads to
    // 2/3, and 1.5 leads to 1.
    const auto next = std::lower_bound(std::begin(kZooms), last, zoom);
    return next == std::begin(kZooms) ? kZooms[0] : *(next - 1);
}

void CZoomPane::UpdateZoom()
{
    fMinimum = std::max(fWantedMinimum, MaxScaleOf(1));
    fMaximum = std::min(
        fWantedMaximum, MinScaleOf(ScrollingMovesView() ? kMaximumPixels : kMaximumPixelsWithBigCoordinates));
    // Brings the current zoom into the new limits, and does nothing if it is within them.
    SetZoom(fZoom);
}

double CZoomPane::GetFitZoom() const
{
    const CPointL size = GetView().Size();
    // The cushion is left free on both sides. The axis with less room then decides, so the whole
    // picture fits.
    const int32_t cushions = 2 * GetFitInViewCushion();
    return std::min(XScaleOf(size.x - cushions), YScaleOf(size.y - cushions));
}

void CZoomPane::BoundsZoom(const CRectL& rect, bool onlyIfBigger)
{
    if (rect.IsEmpty())
        return;
    // The center is calculated in floating point, so adding half the width can't overflow.
    CPointL center(Saturate<int32_t>(FloorF(rect.left + rect.Width() * 0.5)),
        Saturate<int32_t>(FloorF(rect.top + rect.Height() * 0.5)));
    // Has to come before SetZoom(), since the conversion depends on the scale that `rect` refers
    // to.
    LocalToBase(center, FloorF);
    const CPointL size = GetView().Size();
    const int32_t cushions = 2 * GetFitInViewCushion();
    const CRectL& bounds = GetBounds();
    // Each axis takes the zoom that fits the whole picture and multiplies it by how many times
    // `rect` goes into the bounds. With bounds of 800 by 600, a marquee of 200 by 300 gives the
    // factors 4 and 2; the smaller product wins. For the bounds themselves both factors are 1,
    // which gives the same as GetFitZoom().
    const double zoom = std::min(double(bounds.Width()) / rect.Width() * XScaleOf(size.x - cushions),
        double(bounds.Height()) / rect.Height() * YScaleOf(size.y - cushions));
    if (!onlyIfBigger || zoom <= 1)
        SetZoom(zoom, center);
}

void CZoomPane::FitZoom()
{
    BoundsZoom(GetBounds(), false);
}

void CZoomPane::FitIfBigger()
{
    // A picture that would have to be enlarged beyond 1 to fill the view keeps its present zoom;
    // it isn't set to 1.
    BoundsZoom(GetBounds(), true);
}

void CZoomPane::SetPrintSize(bool on)
{
    if (on == fIsPrintSize)
        return;
    fIsPrintSize = on;
    SetScale({ .scale = CPointD(1), .localResolution = on ? CPointD(72) : GetBaseResolution() });
    // Must precede UpdateZoom(), which would otherwise check the zoom from before the change
    // against the limits.
    TakeScaleAsZoom();
    UpdateZoom();
}

void CZoomPane::SetActualPixels()
{
    // Restores the base resolution first. If print size is already off, this call returns at once,
    // so the zoom still has to be set to 1.
    SetPrintSize(false);
    SetZoom(1);
}

void CZoomPane::ScaleToFitInView(bool onlyShrink)
{
    CScalePane::ScaleToFitInView(onlyShrink);
    // The base class chooses the scale without SetZoom(), so fZoom has to be read back. The zoom
    // limits aren't applied here.
    TakeScaleAsZoom();
}

void CZoomPane::TakeScaleAsZoom()
{
    // The x scale is enough, as both axes share one zoom.
    fZoom = GetScale().x;
    ZoomChanged();
}

void CZoomPane::PostSetScale()
{
    CScalePane::PostSetScale();
    CalculatePreviewBounds();
}

void CZoomPane::CalculatePreviewBounds()
{
    const CPointL shown = GetBounds().Size();
    const CPointL base = GetBase().Size();
    CPointL size;
    if (shown.x >= 1 && shown.y >= 1) {
        size = shown;
        // A picture that is larger than the base in either direction is reduced to fit in it,
        // keeping its proportions. For a base of 400 by 300 and a picture of 1600 by 800, the full
        // height would need a width of 600, so the result is 400 by 200. A picture of 800 by 800
        // gets 300 by 300.
        if (shown.x > base.x || shown.y > base.y) {
            const double aspect = double(shown.x) / shown.y;
            const double width = RoundF(base.y * aspect);
            size = width > base.x ? CPointL(base.x, Saturate<int32_t>(RoundF(base.x / aspect)))
                                  : CPointL(Saturate<int32_t>(width), base.y);
        }
    }
    fPreview = { 0, 0, size.x, size.y };
}

void CZoomPane::PreviewFit(const CRectL& local, CRectL& preview, CRectL& covered) const
{
    preview = local;
    LocalToPreview(preview, FloorF);
    // Grows the rectangle by one pixel on each side to make up for what rounding down cuts off.
    // This can push it out of the preview, so it is pinned afterwards.
    preview.Inset(-1);
    const auto pin = [](int32_t value, int32_t end) { return std::clamp(value, 0, end); };
    preview = { pin(preview.left, fPreview.right), pin(preview.top, fPreview.bottom),
        pin(preview.right, fPreview.right), pin(preview.bottom, fPreview.bottom) };
    // Maps the pinned rectangle back, so `covered` is the part of the picture that belongs to the
    // whole of `preview`; it may be larger than `local`.
    covered = preview;
    PreviewToLocal(covered, FloorF);
}

void CZoomPane::FixedCopy(const CSystemPort& source, const CRectL& from, const CRectL& to)
{
    if (CSystemPort* const port = GetDrawPort())
        port->Copy(source, from, to);
}

void CZoomPane::DrawBounds(const CViewState& state)
{
    state.GetDrawPort()->FillRegion(state.GetDrawArea(), CDrawTools::Get()->Brush_White());
}

void CZoomPane::DrawBackground(const CViewState& state)
{
    CDrawTools& tools = *CDrawTools::Get();
    state.GetDrawPort()->FillRegion(state.GetDrawArea(), tools.Brush_Workspace());
    if (GetBounds().IsEmpty())
        return;
    // The frame lies just outside the picture, so it hides none of its pixels.
    CRectL around = GetBounds();
    around.Inset(-1);
    // On high-resolution screens, a line would be thinner than this space around the picture.
    state.GetDrawPort()->Frame(around, { 1, 1, 1, 1 }, tools.Brush_Black());
}

CZoomPane::ETool CZoomPane::ToolFor(const CKeyboardMod& keys)
{
    // The order decides if several keys are held: Option wins over Command, and Command over the
    // space bar.
    return keys.Option()  ? ETool::ZoomOut
        : keys.Command()  ? ETool::ZoomIn
        : keys.Spacebar() ? ETool::Pan
                          : ETool::None;
}

void CZoomPane::SetCursor(const CMouseState& state)
{
    const ETool tool = ToolFor(state.Mods());
    // While a pan is under way, the closed hand stays, whatever keys are held.
    CCursor* const cursor = dynamic_cast<CPanner*>(CTracker::Get()) ? ClosedHandCursor()
        : tool == ETool::ZoomOut                                    ? MinusMagCursor()
        : tool == ETool::ZoomIn                                     ? PlusMagCursor()
        : tool == ETool::Pan                                        ? HandCursor()
                                                                    : CrossCursor();
    cursor->Set();
}

void CZoomPane::SetContextualCursor(const CMouseState&)
{
    ContextualCursor()->Set();
}

void CZoomPane::Click(const CMouseClick& click)
{
    const ETool tool = ToolFor(click.Mods());
    if (tool == ETool::None)
        DefaultClick(click);
    else if (tool == ETool::Pan)
        PanClick(click);
    else
        ZoomClick(click, tool == ETool::ZoomOut);
}

void CZoomPane::ZoomClick(const CMouseClick& click, bool zoomOut)
{
    CPointL where = click.Where();
    if (zoomOut) {
        LocalToBase(where, FloorF);
        DecZoom(where);
        return;
    }
    CZoomTracker tracker(
        *this, kTrack_AutoScrollX | kTrack_AutoScrollY | kTrack_IdleEvents | kTrack_PinToBounds);
    tracker.Track(click);
    const CRectL& marquee = tracker.GetZoomRect();
    // One long side is enough: 3 by 40 zooms to the marquee, while 4 by 4 counts as a click and
    // goes to the next preset.
    if (marquee.Width() >= kMinimumMarquee || marquee.Height() >= kMinimumMarquee) {
        BoundsZoom(marquee, false);
        return;
    }
    LocalToBase(where, FloorF);
    IncZoom(where);
}

void CZoomPane::PanClick(const CMouseClick& click)
{
    CPanner panner(this, kTrack_AutoScrollX | kTrack_AutoScrollY);
    // Shows the closed hand right from the start of the pan, before the mouse has moved.
    ClosedHandCursor()->Set();
    panner.Track(click);
}

bool CZoomPane::WantsWheelZoom(const CMouseState& state) const
{
    return IsAble() && IsActive() && state.Mods().Option();
}

bool CZoomPane::HandleMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta)
{
    if (!WantsWheelZoom(state))
        return CScalePane::HandleMouseWheel(state, axis, delta);
    ZoomByWheel(state.Mods().PageScroll(), delta);
    return true;
}

bool CZoomPane::HandleMouseScroll(const CMouseState& state, const CPointL& delta)
{
    // If the keys ask for zooming, the scroll becomes a vertical wheel turn with the opposite
    // sign, so a y of 3 turns into -3 and zooms in. The x part is used only if y is 0.
    if (!WantsWheelZoom(state))
        return CScalePane::HandleMouseScroll(state, delta);
    // While this key is held, some desktops make the wheel scroll sideways.
    return HandleMouseWheel(state, EScrollWheelAxis::Vertical, delta.y != 0 ? -delta.y : -delta.x);
}

void CZoomPane::ZoomByWheel(bool wholeStep, int32_t delta)
{
    // Only the sign of `delta` counts, not its size: positive zooms out, negative zooms in, and 0
    // does nothing.
    if (delta > 0) {
        // The upper preset is looked up from `low`, not from the zoom, which may itself be a
        // preset. At 2, `low` is 1 and the range is 2 to 1, so one step gives 1.9; the preset
        // after 2 would wrongly start the range at 3.
        const double low = NextDecZoom(fZoom);
        wholeStep ? DecZoom() : SetZoom(StepOn(fZoom, NextIncZoom(low), low));
    } else if (delta < 0) {
        // The mirror image: at 1, `high` is 2 and the preset below it is 1, so one step gives 1.1.
        const double high = NextIncZoom(fZoom);
        wholeStep ? IncZoom() : SetZoom(StepOn(fZoom, NextDecZoom(high), high));
    }
}

} // namespace Teskar
