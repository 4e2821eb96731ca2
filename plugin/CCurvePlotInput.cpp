/*
 * Turns mouse and keyboard input into changes of the points or of the freehand table. A drag is
 * applied step by step, using the distance from fAnchor, the last mouse position, and is reported
 * once at its end. Arrow keys set fIsNudged and are reported on key release; the other handled
 * keys report at once. Code that inserts or removes a point must also shift the indices in the
 * selection, and UpdateCurve then rebuilds the table.
 */
#include "app/CKeyboardMessage.h"
#include "host/HostProtocol.h"
#include "plugin/CCurvePlot.h"
#include "views/tracking/CViewTracker.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Project {

using Teskar::CKeyboardMod;
using Teskar::CPointL;

namespace {

// The maximum distance of a click from a point, and from the curve
constexpr float kReachX = 6;
// Taller than wide: a click 9 levels above a point still hits it, one 9 levels beside it doesn't.
constexpr float kReachY = 10;
constexpr int32_t kReachOfCurve = 25;
/// The minimum distance between two points
constexpr float kMinimumDistance = 1.5f;
constexpr int32_t kCoarseStep = 10;

constexpr int32_t kFewDivisions = 4;
constexpr int32_t kManyDivisions = 10;

constexpr uint32_t kBackspace = 8;
constexpr uint32_t kDelete = 127;
constexpr uint32_t kForwardDelete = 0xF728;

/// The nearest pixel inside, where the bottom edge still counts as inside.
CPointL PinRect(const Teskar::CRectL& rect, const CPointL& point)
{
    return {
        std::max(std::min(point.x, rect.right - 1), rect.left),
        std::max(point.y > rect.bottom ? rect.bottom - 1 : point.y, rect.top),
    };
}

int32_t ToLevel(int32_t value)
{
    return std::clamp(value, 0, CCurvePlot::kLevels - 1);
}

} // namespace

// Results can reach 256, one more than the highest level: unless the plot is reversed, row 0 gives
// y = 256. The table must therefore be indexed through ToLevel.
CPointL CCurvePlot::MapToCurve(const CPointL& pixel) const
{
    const CPointL inside = PinRect(GetBounds(), pixel);
    const float x = float(inside.x) * LevelsPerPixel();
    const float y = float(inside.y) * LevelsPerPixel();
    return { int32_t(double(fIsReversed ? kLevels - x : x) + 0.5),
        int32_t(double(fIsReversed ? y : kLevels - y) + 0.5) };
}

// The mouse

void CCurvePlot::Click(const Teskar::CMouseClick& click)
{
    if (!IsActive() || !IsAble())
        return;
    Teskar::CViewTracker tracker(this, 0);
    tracker.TrackView(click);
}

bool CCurvePlot::TrackBegin(Teskar::CViewTracker& tracker)
{
    const CKeyboardMod& modifiers = tracker.OriginalClick().Mods();
    fAnchor = MapToCurve(tracker.OriginalClick().Where());
    if (modifiers.Option()) {
        SetGridDivisions(fGridDivisions == kFewDivisions ? kManyDivisions : kFewDivisions);
    } else if (fMode == EPlotMode::Discrete) {
        fTable[ToLevel(fAnchor.x)] = ToLevel(fAnchor.y);
    } else if (const int32_t index = NearestPoint(fAnchor); index >= 0) {
        ClickPoint(index, modifiers);
    } else {
        ClickNothing(fAnchor, modifiers);
    }
    return true;
}

bool CCurvePlot::TrackChange(Teskar::CViewTracker& tracker, bool, bool)
{
    const CPointL point = MapToCurve(tracker.CurrentState().Where());
    if (fMode == EPlotMode::Discrete)
        DrawFreehand(point);
    else if (!fSelection.empty())
        MoveSelectedPoint(point - fAnchor);
    // Moves are relative, so a point grabbed off its middle doesn't jump to the mouse.
    fAnchor = point;
    return true;
}

void CCurvePlot::TrackEnd(Teskar::CViewTracker&, bool)
{
    // Also after a cancelled drag, since its steps have already been applied and aren't undone.
    ReportChange();
}

int32_t CCurvePlot::NearestPoint(const CPointL& point) const
{
    int32_t nearest = -1;
    float least = std::numeric_limits<float>::infinity();
    for (int32_t i = 0; i <= LastIndex(); ++i) {
        const float dx = std::abs(fPoints[i].x - float(point.x));
        const float dy = std::abs(fPoints[i].y - float(point.y));
        const float distance = std::hypot(dx, dy);
        if (dx < kReachX && dy < kReachY && distance < least) {
            nearest = i;
            least = distance;
        }
    }
    return nearest;
}

void CCurvePlot::ClickPoint(int32_t index, const CKeyboardMod& modifiers)
{
    // End points can't be removed this way; a Command click on one is treated as a plain click.
    // Clicking a point that is already selected keeps the whole selection, so that several points
    // can be dragged together.
    if (modifiers.Command() && index != 0 && index != LastIndex()) {
        RemoveCurvePoint(index);
        fSelection.clear();
    } else if (!std::ranges::count(fSelection, index)) {
        if (!modifiers.Shift())
            fSelection.clear();
        fSelection.push_back(index);
    }
    UpdateCurve();
}

void CCurvePlot::ClickNothing(const CPointL& point, const CKeyboardMod& modifiers)
{
    const bool isNear = std::abs(point.y - fTable[ToLevel(point.x)]) < kReachOfCurve;
    if (isNear && fPoints.size() < host::SplineCurve::kMaximumPoints) {
        const auto after = std::ranges::find_if(
            fPoints, [&](const QVCurvePoint& known) { return !(known.x < float(point.x)); });
        const auto place = int32_t(after - fPoints.begin());
        // For points at 0, 128 and 255 and a click at 60, place is 1 and the range is 1.5 to
        // 126.5. A click too close to a neighbour, or at the input of an end point, changes
        // nothing.
        const auto [first, last] = RangeBetween(place - 1, place);
        if (float(point.x) <= first || float(point.x) >= last)
            return;
        fPoints.insert(after, { float(point.x), float(ToLevel(point.y)) });
        if (!modifiers.Shift())
            fSelection.clear();
        // The comparison adds 1 to the indices from the new point on: with place 1, { 0, 2 }
        // becomes { 0, 3 } before 1 is appended.
        for (int32_t& index : fSelection)
            index += index >= place;
        fSelection.push_back(place);
    } else {
        fSelection.clear();
    }
    UpdateCurve();
}

void CCurvePlot::DrawFreehand(const CPointL& to)
{
    const auto [from, end]
        = std::minmax(fAnchor, to, [](const CPointL& a, const CPointL& b) { return a.x < b.x; });
    const float slope = float(end.y - from.y) / float(std::max(end.x - from.x, 1));
    // The right end is left out; when drawing to the right, the next step starts with it. From
    // (10, 100) to (14, 120), inputs 10 to 13 get 100, 105, 110 and 115. A vertical move changes
    // nothing.
    for (int32_t x = from.x; x < end.x; ++x)
        fTable[ToLevel(x)] = ToLevel(int32_t(float(from.y) + slope * float(x - from.x)));
    InvalidateAll();
}

// The points

CCurvePlot::CRange CCurvePlot::RangeBetween(int32_t before, int32_t after) const
{
    // Without a neighbour, the range extends to 0 or 255. Neighbours less than 3 levels apart give
    // an empty range, with first above last.
    return { before >= 0 ? fPoints[before].x + kMinimumDistance : 0,
        after <= LastIndex() ? fPoints[after].x - kMinimumDistance : float(kLevels - 1) };
}

void CCurvePlot::MoveSelectedPoint(const CPointL& distance, EAtEdge atEdge)
{
    // If neighbouring points are moved together, the leading one goes first to make way for the next.
    const int32_t step = distance.x > 0 ? -1 : 1;
    for (int32_t index = step > 0 ? 0 : LastIndex(); index >= 0 && index <= LastIndex(); index += step) {
        if (!std::ranges::count(fSelection, index))
            continue;
        if (atEdge == EAtEdge::Stop) {
            StepPoint(index, distance);
        } else if (!MovePoint(index, distance)) {
            // The point leaves the selection first, because RemoveCurvePoint would otherwise pass
            // its place on to the next point.
            std::erase(fSelection, index);
            RemoveCurvePoint(index);
            // The next point now has this index.
            index -= step > 0;
        }
    }
    UpdateCurve();
}

/// Returns false if the point has left its range and should be removed. End points can be moved up and down
/// without limit, and points that only move sideways keep their height.
bool CCurvePlot::MovePoint(int32_t index, const CPointL& distance)
{
    QVCurvePoint& point = fPoints[index];
    const CPointL to = PinRect(GetBounds(), { int32_t(point.x) + distance.x, int32_t(point.y) + distance.y });
    const auto [first, last] = RangeBetween(index - 1, index + 1);
    const bool isFirst = index == 0;
    const bool isLast = index == LastIndex();
    const bool isTooFar = (!isLast && float(to.x) > last) || (!isFirst && float(to.x) < first);
    // In a pane 256 pixels high, PinRect lets a height of 256 through, so an inner point dragged
    // to exactly that height or to 0 is removed.
    const bool isTooHighOrLow = !isFirst && !isLast && distance.y != 0 && (to.y >= kLevels || to.y == 0);
    if (isTooFar || isTooHighOrLow)
        return false;
    point.x = float(to.x);
    point.y = float(ToLevel(to.y));
    return true;
}

/// Moves a point as far as the edges and its neighbours allow. The neighbours may already be too close.
void CCurvePlot::StepPoint(int32_t index, const CPointL& distance)
{
    QVCurvePoint& point = fPoints[index];
    const auto [first, last] = RangeBetween(index - 1, index + 1);
    // The limits never have the wrong sign, so a neighbour that is already too close only blocks
    // its own direction, and clamp gets them in order. With a point at 100 and the next at 104, a
    // step of 10 moves it by 2.
    const int32_t back = std::min(int32_t(first - point.x), 0);
    const int32_t ahead = std::max(int32_t(last - point.x), 0);
    point.x += float(std::clamp(distance.x, back, ahead));
    point.y = float(ToLevel(int32_t(point.y) + distance.y));
}

/// If a selected point is removed, the following one takes its place in the selection.
void CCurvePlot::RemoveCurvePoint(int32_t index)
{
    fPoints.erase(fPoints.begin() + index);
    for (int32_t& selected : fSelection)
        selected -= selected > index;
    // A curve needs two points, so a lone one gets a partner at the far end: one at 200 gets (0,
    // 0), one at 128 gets (255, 255).
    if (fPoints.size() != 1)
        return;
    fSelection.clear();
    if (fPoints[0].x > float(kLevels / 2))
        fPoints.insert(fPoints.begin(), { 0, 0 });
    else
        fPoints.push_back({ kLevels - 1, kLevels - 1 });
}

void CCurvePlot::RemoveSelectedPoints()
{
    // RemoveCurvePoint shifts the indices while the loop runs, so they are read afresh. With five
    // points and { 1, 2 } selected, the first removal leaves { 1, 1 }, and the second removes what
    // was point 2. The duplicate is dropped below, and the former point 3 is now selected as 1.
    for (size_t i = 0; i < fSelection.size(); ++i) {
        if (fSelection[i] != 0 && fSelection[i] != LastIndex())
            RemoveCurvePoint(fSelection[i]);
    }
    std::vector<int32_t> kept;
    for (const int32_t index : fSelection) {
        if (index <= LastIndex() && !std::ranges::count(kept, index))
            kept.push_back(index);
    }
    fSelection = kept;
    UpdateCurve();
}

// The keys

bool CCurvePlot::HandleKeyboard(const Teskar::CKeyboardMessage& message)
{
    // Clearing the flag gives one report for a held key, however often it repeated.
    if (message.IsKeyUp() && fIsNudged) {
        fIsNudged = false;
        ReportChange();
        return true;
    }
    // SelectNeighbor divides by the number of points, so there must be at least one.
    return message.IsKeyDown() && !fPoints.empty() && HandleKeyDown(message);
}

bool CCurvePlot::HandleKeyDown(const Teskar::CKeyboardMessage& message)
{
    const Teskar::CKeyboardKey& key = message.Key();
    const CKeyboardMod& modifiers = message.Mods();
    const uint32_t character = key.Char();
    if (key.IsArrowKey()) {
        if (fSelection.empty() || modifiers.Command())
            return false;
        const int32_t step = modifiers.Shift() ? kCoarseStep : 1;
        MoveSelectedPoint({ step * (key.IsRightArrowKey() - key.IsLeftArrowKey()),
                              step * (key.IsUpArrowKey() - key.IsDownArrowKey()) },
            EAtEdge::Stop);
        // Keys repeat while they are held, so the change is reported when the key is released.
        fIsNudged = true;
        return true;
    }
    if (!modifiers.Command() && (character == '+' || (character == '=' && modifiers.Shift()))) {
        SelectNeighbor(1);
    } else if (!modifiers.Command() && character == '-') {
        SelectNeighbor(-1);
    } else if (fSelection.empty()) {
        return false;
    } else if ((character == kBackspace || character == kDelete || character == kForwardDelete)
        && !modifiers.Command() && !modifiers.Option()) {
        RemoveSelectedPoints();
    } else if ((character == 'd' || character == 'D') && modifiers.Command()) {
        fSelection.clear();
        UpdateCurve();
    } else {
        return false;
    }
    // Selecting and deselecting are reported as well, not just changes of the curve.
    ReportChange();
    return true;
}

/// Selects the point after the last selected one, or before the first, wrapping around.
void CCurvePlot::SelectNeighbor(int32_t step)
{
    const auto count = int32_t(fPoints.size());
    int32_t from = step > 0 ? -1 : count;
    if (!fSelection.empty())
        from = step > 0 ? fSelection.back() : fSelection.front();
    // Adding count keeps the remainder from being negative. Of five points, a step of 1 goes from
    // 4 to 0 and a step of -1 from 0 to 4; with nothing selected, they pick 0 and 4.
    fSelection = { (from + step + count) % count };
    UpdateCurve();
}

} // namespace Project
