#include "plugin/CCurvePlot.h"

#include "app/CValueMessage.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "merge/CSplineSolver.h"
#include "plugin/PHistogram.h"
#include "views/CViewState.h"

#include <algorithm>
#include <cmath>

namespace Project {

using Teskar::CPointL;
using Teskar::CRectL;
using Teskar::CSystemPort;

namespace {

const Teskar::CPaneBuilder<CCurvePlot> gBuilder("CCurvePlot");

constexpr int32_t kChangeReport = 1;
constexpr float kLevelsPerPercent = 2.55f;
/// What a curve that was drawn freehand becomes
constexpr int32_t kInterpolatedPoints = 9;
constexpr Teskar::CColor kGridColor(0xC0, 0xC0, 0xC0);
/// On each side of a point's middle
constexpr int32_t kMarkerReach = 2;

const std::vector<QVCurvePoint> kStraight{ { 0, 0 }, { 255, 255 } };

bool IsAt(const QVCurvePoint& point, float level)
{
    return point.x == level && point.y == level;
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
    if (points.size() != fPoints.size())
        fSelection.clear();
    fPoints = points;
    fMode = EPlotMode::Curve;
    UpdateCurve();
}

void CCurvePlot::SetCurve(const std::array<int32_t, kLevels>& table)
{
    fTable = table;
    fMode = EPlotMode::Discrete;
    fSelection.clear();
    InvalidateAll();
}

void CCurvePlot::SetPlotMode(EPlotMode mode)
{
    if (mode == fMode)
        return;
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
    for (int32_t i = 0; i < kLevels; ++i)
        fTable[i] = Clamp8(solver.EvaluateFloat(i));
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
    SendValue(Teskar::CValueMessage(this, ID(), kChangeReport));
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
    if (index > 0)
        minimum = std::floor(fPoints[index - 1].x / kLevelsPerPercent) + 2;
    if (index < LastIndex())
        maximum = std::floor(fPoints[index + 1].x / kLevelsPerPercent) - 2;
}

float CCurvePlot::GetSelectedInput() const
{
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
    const float distance = std::floor(percent * kLevelsPerPercent) - fPoints[fSelection[0]].x;
    if (distance != 0)
        MoveSelectedPoint({ int32_t(distance), 0 });
}

void CCurvePlot::SetSelectedOutput(float percent)
{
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
    const float across = fIsReversed ? kLevels - x : x;
    const float down = fIsReversed ? y : kLevels - y;
    return { int32_t(double(across * Scale()) + 0.5), int32_t(double(down * Scale()) + 0.5) };
}

void CCurvePlot::Draw(const Teskar::CViewState& state)
{
    CSystemPort* const port = state.GetDrawPort();
    if (!port)
        return;
    ApplyEraser();
    port->EraseRect(GetBounds());
    DrawGrid(*port);
    if (fHistogram) {
        using enum PHistogram::EDirection;
        fHistogram->DrawBackdrop(GetBounds(), *port, fIsReversed ? DarkAtRight : DarkAtLeft);
    }
    port->SetPen(Teskar::CDrawTools::Get(true)->Pen_Black());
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
    const CRectL& room = GetBounds();
    const float step = float(room.Width()) / float(fGridDivisions);
    const Teskar::CPen pen(kGridColor);
    for (float at = step; at < float(room.Width()); at += step) {
        const auto place = int32_t(at);
        port.DrawLine(place, room.top, place, room.bottom, pen);
        port.DrawLine(room.left, place, room.right, place, pen);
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
    port.MoveTo(MapFromCurve(0, float(fTable[0])));
    for (int32_t x = 1; x < kLevels - 1; ++x)
        port.LineTo(MapFromCurve(float(x), float(fTable[x])));
}

void CCurvePlot::DrawMarker(CSystemPort& port, int32_t index) const
{
    const CPointL at = MapFromCurve(std::trunc(fPoints[index].x), std::trunc(fPoints[index].y));
    const CRectL square(
        at.x - kMarkerReach, at.y - kMarkerReach, at.x + kMarkerReach + 1, at.y + kMarkerReach + 1);
    if (std::ranges::count(fSelection, index))
        port.FillRect(square, Teskar::CDrawTools::Get(true)->Brush_Black());
    else
        port.StrokeRect(square);
}

} // namespace Project
