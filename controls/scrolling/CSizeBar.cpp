/*
 * Splits the parent's space between two panes, which are looked up by id on each use, so either
 * may be missing. A move starts from a snapshot of the three rectangles: Places() takes it,
 * LimitDistance() cuts the wanted distance to the space there is, and MoveFrom() places the panes
 * and the bar. Dragging, snapping, animation and SetLocation() share this path. fIsSnapClosed and
 * fSnapDistance carry over from one click to a later double click what it takes to open a closed
 * pane again. Both orientations run the same code, with CAxis picking the coordinates.
 */
#include "controls/scrolling/CSizeBar.h"

#include "app/CCursor.h"
#include "app/DisposeLater.h"
#include "controls/Brightness.h"
#include "controls/scrolling/CSizeBarTracker.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <thread>

namespace Teskar {

namespace {

constexpr int32_t kThickness = 7;
// Just enough for the grip in DrawRidge(), which then runs from 5 - 5 = 0 to 5 + 6 = 11.
constexpr int32_t kLength = 11;
constexpr double kAnimationTime = 0.1;
constexpr std::chrono::duration<double> kFrameTime(1 / 60.0);

using Orientation = CSizeBar::EOrientation;

/// Defines the layout constants of a class, which start with its name.
template <typename T> class SizeBarBuilder : public CPaneBuilder<T> {
public:
    SizeBarBuilder(const char* name, std::vector<const char*> constants)
        : CPaneBuilder<T>(name)
        , fConstants(std::move(constants))
    {
    }

    void SetGlobals(CJorvane& layout) const override
    {
        // Numbers the names from 0 and starts again after each null, so both kSizeBar_Horizontal
        // and kSizeBar_SnapLeft become 1.
        int32_t value = 0;
        for (const char* name : fConstants) {
            if (name)
                layout.SetGlobal_num32(name, value++);
            else
                value = 0;
        }
    }

private:
    /// Null between two enumerations
    std::vector<const char*> fConstants;
};

// The order within each group has to match the enumerations of CSizeBar, because LayoutSettings()
// casts the layout's numbers straight to them.
const SizeBarBuilder<CSizeBar> gSizeBarBuilder("CSizeBar",
    { "kSizeBar_Vertical", "kSizeBar_Horizontal", nullptr, "kSizeBar_SnapNone", "kSizeBar_SnapLeft",
        "kSizeBar_SnapRight", nullptr, "kSizeBar_LimitNone", "kSizeBar_LimitHard", "kSizeBar_LimitSoft" });
const SizeBarBuilder<CHorizontalSizeBar> gHorizontalBuilder("CHorizontalSizeBar",
    { "kHorizontalSizeBar_SnapNone", "kHorizontalSizeBar_SnapUp", "kHorizontalSizeBar_SnapDown" });
const SizeBarBuilder<CVerticalSizeBar> gVerticalBuilder("CVerticalSizeBar",
    { "kVerticalSizeBar_SnapNone", "kVerticalSizeBar_SnapLeft", "kVerticalSizeBar_SnapRight" });

Orientation LayoutOrientation(const CJorvane& layout)
{
    return layout.Get_num32("orientation", 0) ? Orientation::Horizontal : Orientation::Vertical;
}

// `first` and `last` are prefixes of the layout's keys: with "left", the pane's id is read from
// "left_id" and its least length from "left_min".
CSizeBar::CSettings LayoutSettings(const CJorvane& layout, const std::string& first, const std::string& last)
{
    return { .firstID = layout.Get_TObjID((first + "_id").c_str(), kID_NULL),
        .lastID = layout.Get_TObjID((last + "_id").c_str(), kID_NULL),
        .firstMinimum = layout.Get_num32((first + "_min").c_str(), 0),
        .lastMinimum = layout.Get_num32((last + "_min").c_str(), 0),
        .snap = CSizeBar::ESnap(layout.Get_num32("snap_direction", 0)),
        .limit = CSizeBar::ELimit(layout.Get_num32("limit_kind", 0)),
        .isAnimated = layout.Get_bool("animated", false) };
}

void MeasureBar(CContext& context, CJorvane& layout, Orientation orientation)
{
    SetOpenMeasure(layout.fWidth, [=] { return CSizeBar::DefaultWidth(orientation); });
    SetOpenMeasure(layout.fHeight, [=] { return CSizeBar::DefaultHeight(orientation); });
    CPane::Measure(context, layout);
}

} // namespace

CSizeBar::CSizeBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, EOrientation orientation, const CSettings& settings)
    : CPane(parent, frame, options.Bits() | kView_InvalidOnActivate, binding, id)
    , fOrientation(orientation)
    , fSettings(settings)
{
}

CSizeBar::CSizeBar(CView& parent, CJorvane& layout, EOrientation orientation, const CSettings& settings)
    : CPane(parent, layout)
    , fOrientation(orientation)
    , fSettings(settings)
    , fIconOffset(KivIconOffset(layout, {}))
    , fIcon(KivIconSet(layout))
{
    layout.Find_CIconSet("icon_dbg", fIconOnDark);
    SetInvalidOnActivate(true);
}

// The keys start with "left" and "right" for both orientations here, so in a horizontal bar "left"
// means the upper pane.
CSizeBar::CSizeBar(CView& parent, CJorvane& layout)
    : CSizeBar(parent, layout, LayoutOrientation(layout), LayoutSettings(layout, "left", "right"))
{
}

CHorizontalSizeBar::CHorizontalSizeBar(CView& parent, CJorvane& layout)
    : CSizeBar(parent, layout, EOrientation::Horizontal, LayoutSettings(layout, "top", "bottom"))
{
}

CVerticalSizeBar::CVerticalSizeBar(CView& parent, CJorvane& layout)
    : CSizeBar(parent, layout, EOrientation::Vertical, LayoutSettings(layout, "left", "right"))
{
}

int32_t CSizeBar::DefaultWidth(EOrientation orientation)
{
    return orientation == EOrientation::Horizontal ? kLength : kThickness;
}

int32_t CSizeBar::DefaultHeight(EOrientation orientation)
{
    return orientation == EOrientation::Horizontal ? kThickness : kLength;
}

void CSizeBar::Measure(CContext& context, CJorvane& layout)
{
    MeasureBar(context, layout, LayoutOrientation(layout));
}

void CHorizontalSizeBar::Measure(CContext& context, CJorvane& layout)
{
    MeasureBar(context, layout, EOrientation::Horizontal);
}

void CVerticalSizeBar::Measure(CContext& context, CJorvane& layout)
{
    MeasureBar(context, layout, EOrientation::Vertical);
}

CPointL CSizeBar::GetMinSize() const
{
    return { DefaultWidth(fOrientation), DefaultHeight(fOrientation) };
}

// Moving

CPane* CSizeBar::FindPane(CObjID id) const
{
    return id && GetParent() ? GetParent()->FindChildPane(id) : nullptr;
}

CSizeBar::CPlaces CSizeBar::Places() const
{
    const CRectL bar = GetEnclosureView();
    const CRectL bounds = GetEnclosureBounds();
    const CPane* const first = First();
    const CPane* const last = Last();
    // For a missing pane, only the extent on the axis between the panes counts. A vertical bar
    // from 100 to 107 in a parent that is 300 wide has 100 before it and 193 after it, even if the
    // height of these rectangles is 0.
    return { bar, first ? first->GetEnclosureView() : CRectL(bounds.left, bounds.top, bar.left, bar.top),
        last ? last->GetEnclosureView() : CRectL(bar.right, bar.bottom, bounds.right, bounds.bottom) };
}

const CAxis& CSizeBar::AxisOf(EOrientation orientation)
{
    return orientation == EOrientation::Vertical ? kXAxis : kYAxis;
}

int32_t CSizeBar::LengthOf(const CRectL& rect) const
{
    // Edges that have crossed count as 0, not as a negative length. This keeps the range in
    // LimitDistance() valid, since std::clamp needs a lower end that isn't above the upper one.
    return std::max(0, AxisOf(fOrientation).Of(rect).Length());
}

int32_t CSizeBar::GetLocation() const
{
    return AxisOf(fOrientation).Of(GetEnclosureView()).start;
}

// Does nothing unless both panes exist, although dragging works with just one.
void CSizeBar::SetLocation(int32_t location)
{
    if (HasBothPanes())
        MoveFrom(Places(), location - GetLocation());
}

int32_t CSizeBar::LimitDistance(const CPlaces& places, int32_t distance) const
{
    // With 100 in the first pane and 193 in the last, the result stays between -100 and 193, so
    // the bar can't leave the space of its panes.
    return std::clamp(distance, -LengthOf(places.first), LengthOf(places.last));
}

// The distance counts from `places`, not from where the bar is now, so calls with the same
// snapshot don't add up: 20 followed by 30 leaves the bar 30 from its start. The tracker and the
// animation depend on this.
void CSizeBar::MoveFrom(const CPlaces& places, int32_t distance)
{
    const int32_t way = LimitDistance(places, distance);
    const CAxis& axis = AxisOf(fOrientation);
    CPlaces moved = places;
    axis.Set(moved.bar, axis.Of(places.bar).MovedBy(way));
    // Only the edges next to the bar move. If the first pane ends at 100 and the last one starts
    // at 107, a way of 20 gives 120 and 127; the outer edges stay.
    moved.first.*axis.end += way;
    moved.last.*axis.start += way;
    // Where panes overlap, neither is marked to be painted, so the pane that gets shorter makes space first.
    const bool growsFirst = axis.Of(moved.bar).start > GetLocation();
    // The direction is judged by the bar's present position, not by the sign of `distance`. In a
    // drag that goes from 50 back to 20, the distance is still positive, but the first pane
    // shrinks and has to be set first.
    SetPaneRect(growsFirst ? Last() : First(), growsFirst ? moved.last : moved.first);
    SetEnclosureView(moved.bar);
    SetPaneRect(growsFirst ? First() : Last(), growsFirst ? moved.first : moved.last);
}

void CSizeBar::SetPaneRect(CPane* pane, const CRectL& rect)
{
    if (!pane)
        return;
    // A pane is hidden before it gets its empty rectangle, and shown only once it has its new one,
    // so that it doesn't appear at an outdated size.
    if (rect.IsEmpty())
        pane->Hide();
    pane->SetEnclosureView(rect);
    if (!rect.IsEmpty())
        pane->Show();
}

// The result is also 0 if there is nothing to snap, in which case Click() remembers no length.
int32_t CSizeBar::SnapLength() const
{
    if (fSettings.snap == ESnap::None || !HasBothPanes())
        return 0;
    const CPlaces places = Places();
    return LengthOf(fSettings.snap == ESnap::First ? places.first : places.last);
}

void CSizeBar::ToggleSnapOpen()
{
    if (fSettings.snap == ESnap::None || !HasBothPanes())
        return;
    const CPlaces places = Places();
    // Has to be read before the bar moves, as this is the way back when the pane is opened again.
    if (!fIsSnapClosed)
        fSnapDistance = SnapLength();
    fIsSnapClosed = !fIsSnapClosed;
    // Closing the first pane or opening the last one moves the bar towards the start, the other
    // two cases towards the end. The flag must already have its new value here.
    const bool isTowardsStart = (fSettings.snap == ESnap::First) == fIsSnapClosed;
    // The remembered length may not fit any more: if it is 80 but the other pane has only 50 left,
    // the bar moves by 50.
    const int32_t distance = LimitDistance(places, isTowardsStart ? -fSnapDistance : fSnapDistance);
    if (distance == 0)
        return;
    // The animation stops before the full distance, so the MoveFrom() below is needed in either
    // case. It counts from the same places and thus lands exactly.
    if (fSettings.isAnimated && IsVisible())
        AnimateFrom(places, distance);
    MoveFrom(places, distance);
}

// Keeps the thread busy until the time is up. The position follows from the clock, not from the
// number of frames, so slow painting leads to fewer steps but not to a longer animation.
void CSizeBar::AnimateFrom(const CPlaces& places, int32_t distance)
{
    const CSystemTime start = CSystemTime::Now();
    for (;;) {
        const double part = (CSystemTime::Now() - start).Seconds() / kAnimationTime;
        if (part >= 1 || !GetWindow())
            return;
        // Interpolates the absolute distance and puts the sign back afterwards, so both directions
        // follow the same curve.
        const int32_t way = SmoothInterpolation(0, std::abs(distance), part);
        MoveFrom(places, distance < 0 ? -way : way);
        GetWindow()->UpdateAll(ERepaint::Now);
        GetWindow()->FlushPortBuffer();
        std::this_thread::sleep_for(kFrameTime);
    }
}

// The mouse

void CSizeBar::MouseEnter(const CMouseState&)
{
    fHasRollover = true;
    RedrawContent(ERepaint::Later);
}

void CSizeBar::MouseLeave()
{
    fHasRollover = false;
    RedrawContent(ERepaint::Later);
}

void CSizeBar::SetCursor(const CMouseState&)
{
    // The arrow appears under the same conditions under which Click() and MultiClick() refuse to
    // act.
    CCursor* const cursor = !IsActive() || !IsAble() ? ArrowCursor()
        : fOrientation == EOrientation::Horizontal   ? BarTtoBCursor()
                                                     : BarLtoRCursor();
    cursor->Set();
}

std::unique_ptr<CSizeBarTracker> CSizeBar::MakeTracker()
{
    return std::make_unique<CSizeBarTracker>(*this);
}

void CSizeBar::Click(const CMouseClick& click)
{
    if (!IsActive() || !IsAble() || (!First() && !Last()))
        return;
    const CEventScope event;
    // The position and the snap length are noted before the drag, because the code after Track()
    // compares them with the result.
    const CRectL before = GetEnclosureView();
    const int32_t length = SnapLength();
    CPointL where = click.Where();
    LocalToGlobal(where);
    MakeTracker()->Track(click.At(where));
    if (length >= 1 && SnapLength() == 0) {
        // If the bar was dragged to the edge, a double click can bring it back.
        fIsSnapClosed = true;
        // The length from before the drag, since the pane now has 0. If it was 80, the next double
        // click moves the bar back by 80.
        fSnapDistance = length;
    } else if (GetEnclosureView() != before) {
        // Only a real move ends the closed state. A click that leaves the bar in place keeps the
        // flag and the distance, so a double click can still open the pane.
        fIsSnapClosed = false;
    }
}

bool CSizeBar::MultiClick(const CMouseClick&, uint32_t count)
{
    if (count != 2 || !IsActive() || !IsAble())
        return false;
    // May change nothing, for instance if a pane is missing; the double click counts as handled
    // all the same.
    ToggleSnapOpen();
    return true;
}

// Drawing

void CSizeBar::Draw(const CViewState& state)
{
    CSystemPort& port = *state.GetDrawPort();
    const CRectL& bounds = GetBounds();
    if (fIcon.Width()) {
        // The parent's background goes first, as the icon need not cover the whole bar.
        port.EraseRect(bounds, GetParent()->GetEraser());
        const CIconSet& icons = BestIconSet(fIcon, fIconOnDark);
        port.Plot(fHasRollover ? icons.Rollover() : icons.Normal(), bounds.TopLeft() + fIconOffset, 0, 0);
        return;
    }
    DrawRidge(port, bounds, fOrientation, IsAble());
}

void CSizeBar::DrawRidge(CSystemPort& port, const CRectL& bar, EOrientation orientation, bool hasGrip)
{
    CDrawTools& tools = *CDrawTools::Get();
    const float brightness = InterfaceBrightness();
    const CAxis& axis = AxisOf(orientation);
    // `end` is the thickness and `length` the long side. With a thickness of 7, `middle` is 3: the
    // edges are at 0 and 6, the light part at 1 and 2, the highlight at 3 and the face at 4 and 5.
    const int32_t end = axis.Of(bar).Length();
    const int32_t length = axis.Across().Of(bar).Length();
    const int32_t middle = end / 2;
    // `from` and `to` are measured across the bar, `start` and `stop` along it.
    const auto fill = [&](int32_t from, int32_t to, int32_t start, int32_t stop, const CBrush& brush) {
        // The strip is built as if the bar were at the origin, and then moved to its place.
        CRectL rect = axis.Rect({ from, to }, { start, stop });
        rect.Offset(bar.left, bar.top);
        port.FillRect(rect, brush);
    };
    const CBrush edge = Dimmed(tools.Brush_3DDarkShadow(), brightness);
    fill(0, 1, 0, length, edge);
    fill(1, middle, 0, length, Dimmed(tools.Brush_3DLight(), brightness));
    fill(middle, middle + 1, 0, length, Dimmed(tools.Brush_3DHighlight(), brightness));
    fill(middle + 1, end - 1, 0, length, Dimmed(tools.Brush_3DFace(), brightness));
    fill(end - 1, end, 0, length, edge);
    if (!hasGrip)
        return;
    // In a dark interface, the complement makes the grip stand out: a brightness of 0.25 gives
    // 0.75.
    const CBrush grip = Dimmed(tools.Brush_3DShadow(), IsInterfaceDark() ? 1 - brightness : brightness);
    // The two lines lie on either side of the highlight, at 2 and 4 for a thickness of 7. Each is
    // 11 long and centered: from 45 to 56 if the length is 100.
    for (const int32_t line : { middle - 1, middle + 1 })
        fill(line, line + 1, length / 2 - 5, length / 2 + 6, grip);
}

} // namespace Teskar
