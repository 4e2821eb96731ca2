/*
 * Keeps the toning curve and draws it. In curve mode the points are the source, and UpdateCurve
 * derives the table and the unrounded line from them; in discrete mode the table is the source,
 * and points are sampled from it when the curve is read or the mode is left. Code that changes
 * points must therefore call UpdateCurve, which also requests the redraw. The selection holds
 * indices into the points, so it has to be cleared or adjusted when they may no longer fit.
 */
#include "plugin/CCurvePlot.h"

#include "app/CValueMessage.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "merge/CSplineSolver.h"
#include "pixels/CMemoryPixmap.h"
#include "plugin/PHistogram.h"
#include "views/CViewState.h"

#include <algorithm>
#include <cmath>

namespace Project {

using Teskar::CPointL;
using Teskar::CRectL;
using Teskar::CSystemPort;

namespace {

const Teskar::CPaneBuilder<CCurvePlot> gCurvePlotBuilder("CCurvePlot");

constexpr int32_t kCurveChanged = 1;
constexpr float kLevelsPerPercent = 2.55f;
/// The number of points in a curve converted from freehand drawing
constexpr int32_t kInterpolatedPoints = 9;
constexpr Teskar::CColor kGridColor(0xC0, 0xC0, 0xC0);
/// On each side of a point's middle
constexpr int32_t kMarkerReach = 2;
constexpr int32_t kMarkerSize = 2 * kMarkerReach + 1;
constexpr float kHalfLineWidth = 0.6f;

const std::vector<QVCurvePoint> kStraight{ { 0, 0 }, { 255, 255 } };

bool IsAt(const QVCurvePoint& point, float level)
{
    return point.x == level && point.y == level;
}

/// Draws an anti-aliased line through a column that enters at one row and leaves at another.
void PlotSoftly(Teskar::CMemoryPixmap& line, int32_t column, float in, float out)
{
    // The length of the line per column. Dividing a vertical distance by it gives the distance at
    // right angles, which keeps steep parts as thin as flat ones. For in = 10 and out = 13 it is
    // about 3.16, so rows 9 to 14 are touched.
    const float slope = std::hypot(1.0f, out - in);
    const float middle = (in + out) / 2;
    const float reach = (kHalfLineWidth + 0.5f) * slope;
    const int32_t last = std::min(int32_t(middle + reach), line.GetHeight() - 1);
    for (int32_t row = std::max(int32_t(std::ceil(middle - reach)), 0); row <= last; ++row) {
        const float distance = std::abs(float(row) - middle) / slope;
        // Coverage falls from full to none within one pixel at the line's edge. On a flat line, a
        // row at distance 0 gets 255 and a row at distance 1 gets 25.
        const float part = std::clamp(kHalfLineWidth + 0.5f - distance, 0.0f, 1.0f);
        line.Base()[size_t(row) * size_t(line.GetWidth()) + size_t(column)] = uint8_t(255 * part);
    }
}

} // namespace

CCurvePlot::CCurvePlot(Teskar::CView& parent, Teskar::CJorvane& layout)
    : CPane(parent, layout)
    , fPoints(kStraight)
{
    UpdateCurve();
}

// The curve

std::vector<QVCurvePoint> CCurvePlot::GetCurve()
{
    if (fMode == EPlotMode::Discrete)
        InterpolateDiscretePoints();
    return fPoints;
}

void CCurvePlot::SetCurve(const std::vector<QVCurvePoint>& points)
{
    // With the same number of points the indices remain valid, so the selection survives.
    if (points.size() != fPoints.size())
        fSelection.clear();
    fPoints = points;
    fMode = EPlotMode::Curve;
    UpdateCurve();
}

void CCurvePlot::SetCurve(const std::array<int32_t, kLevels>& table)
{
    // UpdateCurve mustn't be called here: it would overwrite the table with a curve through the
    // old points.
    fTable = table;
    fMode = EPlotMode::Discrete;
    fSelection.clear();
    InvalidateAll();
}

void CCurvePlot::SetPlotMode(EPlotMode mode)
{
    if (mode == fMode)
        return;
    // Must come before UpdateCurve, which would otherwise replace the drawn levels with a curve
    // through outdated points.
    if (fMode == EPlotMode::Discrete)
        InterpolateDiscretePoints();
    fMode = mode;
    fSelection.clear();
    UpdateCurve();
}

void CCurvePlot::InterpolateDiscretePoints()
{
    fPoints.resize(kInterpolatedPoints);
    for (int32_t i = 0; i < kInterpolatedPoints; ++i) {
        constexpr int32_t kSteps = kInterpolatedPoints - 1;
        // Adding half the divisor rounds to a near input: i = 1 gives 259 / 8 = 32, and i = 8
        // gives 2044 / 8 = 255.
        const int32_t x = ((kLevels - 1) * i + kSteps / 2) / kSteps;
        fPoints[i].x = float(x);
        fPoints[i].y = float(fTable[x]);
    }
}

void CCurvePlot::UpdateCurve()
{
    CSplineSolver solver;
    for (const QVCurvePoint& point : fPoints) {
        if (point.y >= 0)
            solver.Add(point.x, point.y, !point.isCorner);
    }
    solver.Solve();
    for (int32_t i = 0; i < kLevels; ++i) {
        const double level = solver.EvaluateFloat(i);
        fTable[i] = Clamp8(level);
        // A smooth curve can swing beyond its points, even past 0 or 255.
        fLine[i] = float(std::clamp(level, 0.0, 255.0));
    }
    InvalidateAll();
}

bool CCurvePlot::IsCurveReset() const
{
    return fMode == EPlotMode::Curve && fPoints.size() == 2 && IsAt(fPoints[0], 0) && IsAt(fPoints[1], 255);
}

void CCurvePlot::ResetCurve()
{
    if (!IsCurveReset()) {
        fMode = EPlotMode::Curve;
        fPoints = kStraight;
    }
    fSelection.clear();
    UpdateCurve();
}

void CCurvePlot::ReportChange()
{
    SendValue(Teskar::CValueMessage(this, ID(), kCurveChanged));
}

// The selected points

bool CCurvePlot::HasJustOneSelectedPoint() const
{
    return fMode == EPlotMode::Curve && fPoints.size() >= 2 && fSelection.size() == 1;
}

int32_t CCurvePlot::GetSelectedPointIndex() const
{
    return fSelection.size() == 1 ? fSelection[0] : -1;
}

void CCurvePlot::GetSelectedPointBounds(float& minimum, float& maximum) const
{
    minimum = 0;
    maximum = 100;
    if (!HasJustOneSelectedPoint())
        return;
    const int32_t index = fSelection[0];
    // The margin of 2 percent is about 5 levels, so even after rounding down the point stays clear
    // of the distance at which a move removes it. Neighbours at 64 and 192 give 27 to 73.
    if (index > 0)
        minimum = std::floor(fPoints[index - 1].x / kLevelsPerPercent) + 2;
    if (index < LastIndex())
        maximum = std::floor(fPoints[index + 1].x / kLevelsPerPercent) - 2;
}

float CCurvePlot::GetSelectedInput() const
{
    // Percentages are rounded down here and levels in the setters, so a value that is set back may
    // differ: level 128 reads as 50, and 50 sets level 127.
    return HasJustOneSelectedPoint() ? std::floor(fPoints[fSelection[0]].x / kLevelsPerPercent) : -1;
}

float CCurvePlot::GetSelectedOutput() const
{
    return HasJustOneSelectedPoint() ? std::floor(fPoints[fSelection[0]].y / kLevelsPerPercent) : -1;
}

void CCurvePlot::SetSelectedInput(float percent)
{
    if (!HasJustOneSelectedPoint())
        return;
    // Goes through the same move as dragging, so an input beyond a neighbour or too close to it
    // removes the point. Callers should stay in the range from GetSelectedPointBounds.
    const float distance = std::floor(percent * kLevelsPerPercent) - fPoints[fSelection[0]].x;
    if (distance != 0)
        MoveSelectedPoint({ int32_t(distance), 0 });
}

void CCurvePlot::SetSelectedOutput(float percent)
{
    // An output beyond the levels is ignored: 101 percent would be level 257. The height doesn't
    // affect the order of the points, so it can be set directly.
    const float level = std::floor(percent * kLevelsPerPercent);
    if (!HasJustOneSelectedPoint() || level < 0 || level >= kLevels)
        return;
    fPoints[fSelection[0]].y = level;
    UpdateCurve();
}

bool CCurvePlot::GetCornerPoint() const
{
    return !fSelection.empty() && fPoints[fSelection[0]].isCorner;
}

void CCurvePlot::SetCornerPoint(bool isCorner)
{
    for (const int32_t index : fSelection)
        fPoints[index].isCorner = isCorner;
    UpdateCurve();
}

// How it looks

void CCurvePlot::Reverse()
{
    fIsReversed = !fIsReversed;
    InvalidateAll();
}

void CCurvePlot::SetGridDivisions(int32_t divisions)
{
    fGridDivisions = std::clamp(divisions, 0, std::max(GetBounds().Width(), 0));
    InvalidateAll();
}

void CCurvePlot::SetEnable(bool enabled)
{
    if (enabled)
        return;
    fSelection.clear();
    InvalidateAll();
}

CPointL CCurvePlot::MapFromCurve(float x, float y) const
{
    // Rows count downwards and outputs upwards, so normally the output is subtracted. Reversed,
    // the input is subtracted instead, which turns the plot by 180 degrees. In a pane 255 pixels
    // wide, the point (64, 192) lands at (64, 64), or at (192, 192) when reversed.
    const float across = fIsReversed ? kLevels - x : x;
    const float down = fIsReversed ? y : kLevels - y;
    return { int32_t(double(across * Scale()) + 0.5), int32_t(double(down * Scale()) + 0.5) };
}

float CCurvePlot::RowOfCurve(float column) const
{
    const float x = column * LevelsPerPixel();
    // Columns just outside the plot take the value at the nearer end.
    const float input = std::clamp(fIsReversed ? kLevels - x : x, 0.0f, kLevels - 1.0f);
    // Leaves room for the entry after it: input 255 uses entries 254 and 255 with a fraction of 1.
    const auto before = std::min(int32_t(input), kLevels - 2);
    const float output = std::lerp(fLine[before], fLine[before + 1], input - float(before));
    const float row = (fIsReversed ? output : kLevels - output) * Scale();
    // Unless the plot is reversed, output 0 would fall below the last row.
    return std::min(row, float(GetBounds().Height() - 1));
}

void CCurvePlot::Draw(const Teskar::CViewState& state)
{
    CSystemPort* const port = state.GetDrawPort();
    if (!port)
        return;
    port->EraseRect(GetBounds(), Teskar::CDrawTools::Get()->Brush_White());
    DrawGrid(*port);
    if (fHistogram) {
        using enum PHistogram::EDirection;
        fHistogram->DrawBackdrop(GetBounds(), *port, fIsReversed ? DarkAtRight : DarkAtLeft);
    }
    port->SetPen(Teskar::CDrawTools::Get()->Pen_Black());
    DrawCurve(*port);
    if (fMode == EPlotMode::Curve) {
        for (int32_t i = 0; i <= LastIndex(); ++i)
            DrawMarker(*port, i);
    }
}

void CCurvePlot::DrawGrid(CSystemPort& port) const
{
    if (fGridDivisions == 0)
        return;
    const CRectL& bounds = GetBounds();
    const float step = float(bounds.Width()) / float(fGridDivisions);
    const Teskar::CPen pen(kGridColor);
    // The edges get no line: with 4 divisions in 256 pixels, lines are at 64, 128 and 192. One
    // position serves both directions, which relies on a square pane.
    for (float at = step; at < float(bounds.Width()); at += step) {
        const auto place = int32_t(at);
        port.DrawLine(place, bounds.top, place, bounds.bottom, pen);
        port.DrawLine(bounds.left, place, bounds.right, place, pen);
    }
}

void CCurvePlot::DrawCurve(CSystemPort& port) const
{
    if (fMode == EPlotMode::Discrete) {
        for (int32_t x = 0; x < kLevels - 1; ++x)
            port.DrawLine(
                MapFromCurve(float(x), float(fTable[x])), MapFromCurve(float(x), float(fTable[x] + 1)));
        return;
    }
    // Lines drawn by the port aren't anti-aliased.
    const CRectL bounds(0, 0, GetBounds().Width(), GetBounds().Height());
    Teskar::CMemoryPixmap line(bounds, 8, 1, 1, 0);
    line.Clear();
    float before = RowOfCurve(-0.5f);
    for (int32_t x = 0; x < bounds.Width(); ++x) {
        // The row at the right edge of this column is also where the next column begins, so the
        // line has no gaps.
        const float behind = RowOfCurve(float(x) + 0.5f);
        PlotSoftly(line, x, before, behind);
        before = behind;
    }
    port.FillPixmap(line, bounds, GetBounds(), Teskar::CDrawTools::Get()->Brush_Black());
}

void CCurvePlot::DrawMarker(CSystemPort& port, int32_t index) const
{
    const CPointL at = MapFromCurve(std::trunc(fPoints[index].x), std::trunc(fPoints[index].y));
    // The whole marker is visible even at the ends of the curve.
    const CRectL& bounds = GetBounds();
    // In a pane from 0 to 256, the marker for (0, 0) gets left = 0 and top = 251. The pane must
    // measure at least kMarkerSize pixels in both directions, or the limits would cross.
    const int32_t left = std::clamp(at.x - kMarkerReach, bounds.left, bounds.right - kMarkerSize);
    const int32_t top = std::clamp(at.y - kMarkerReach, bounds.top, bounds.bottom - kMarkerSize);
    Teskar::CDrawTools& tools = *Teskar::CDrawTools::Get();
    const bool isSelected = std::ranges::count(fSelection, index) > 0;
    port.DrawRect({ left, top, left + kMarkerSize, top + kMarkerSize },
        isSelected ? tools.Brush_Black() : tools.Brush_White(), tools.Pen_Black());
}

} // namespace Project
