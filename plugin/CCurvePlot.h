#pragma once

#include "views/CPane.h"

#include <array>
#include <cstdint>
#include <vector>

namespace Project {

class PHistogram;

/// A point of the toning curve: its input and output levels, from 0 to 255. The curve is smooth except at
/// corner points.
struct QVCurvePoint {
    float x = 0;
    float y = 0;
    bool isCorner = false;
};

/// The editor for the toning curve. The user adds, moves and removes points with the mouse and keyboard; the
/// supervisor is notified after each change, and can then get the curve. Changes made by the program aren't
/// reported. Curve units are levels: the input increases to the right and the output upwards. The pane should
/// be square, with one pixel per level.
class CCurvePlot : public Teskar::CPane {
public:
    static constexpr int32_t kLevels = 256;

    enum class EPlotMode {
        Curve,
        /// The levels are drawn freehand.
        Discrete,
    };

    CCurvePlot(Teskar::CView& parent, Teskar::CJorvane& layout);
    ~CCurvePlot() override { DestructPane(); }

    // The curve, in the order of its inputs
    std::vector<QVCurvePoint> GetCurve();
    void SetCurve(const std::vector<QVCurvePoint>& points);
    /// An output for each input, which makes the plot discrete.
    void SetCurve(const std::array<int32_t, kLevels>& table);
    void SetPlotMode(EPlotMode mode);
    void ResetCurve();
    bool IsCurveReset() const;

    // The selected points. Levels are in percent, or -1 unless exactly one point is selected.
    bool HasJustOneSelectedPoint() const;
    int32_t GetSelectedPointIndex() const;
    int32_t GetSelectedPointCount() const { return int32_t(fSelection.size()); }
    /// The range of inputs for moving the point. The minimum exceeds the maximum if its neighbours are too
    /// close.
    void GetSelectedPointBounds(float& minimum, float& maximum) const;
    float GetSelectedInput() const;
    float GetSelectedOutput() const;
    void SetSelectedInput(float percent);
    void SetSelectedOutput(float percent);
    bool GetCornerPoint() const;
    void SetCornerPoint(bool isCorner);

    /// Drawn behind the curve, or null. It must outlive the plot or be removed first.
    void SetHistogramView(const PHistogram* histogram) { fHistogram = histogram; }
    /// Rotates the plot by 180 degrees, so that dark and light swap sides.
    void Reverse();
    void SetGridDivisions(int32_t divisions);
    void SetEnable(bool enabled);

    void Draw(const Teskar::CViewState& state) override;
    void Click(const Teskar::CMouseClick& click) override;
    void ClickContextual(const Teskar::CMouseClick& click) override { Click(click); }
    bool TrackBegin(Teskar::CViewTracker& tracker) override;
    bool TrackChange(Teskar::CViewTracker& tracker, bool moved, bool modifiersChanged) override;
    void TrackEnd(Teskar::CViewTracker& tracker, bool cancelled) override;
    bool HandleKeyboard(const Teskar::CKeyboardMessage& message) override;

private:
    // Conversions between curve units and local pixels
    /// Local pixels per curve unit
    float Scale() const { return float(GetBounds().Width()) / (kLevels - 1); }
    float LevelsPerPixel() const { return float(kLevels - 1) / float(GetBounds().Width()); }
    Teskar::CPointL MapFromCurve(float x, float y) const;
    /// The row at which the curve crosses the middle of a column; neither is rounded
    float RowOfCurve(float column) const;
    /// Pixels outside are mapped like the nearest one inside.
    Teskar::CPointL MapToCurve(const Teskar::CPointL& pixel) const;

    void UpdateCurve();
    void InterpolateDiscretePoints();
    void ReportChange();

    // Input. Points are in curve units.
    int32_t NearestPoint(const Teskar::CPointL& point) const;
    void ClickPoint(int32_t index, const Teskar::CKeyboardMod& modifiers);
    void ClickNothing(const Teskar::CPointL& point, const Teskar::CKeyboardMod& modifiers);
    void DrawFreehand(const Teskar::CPointL& to);
    void SelectNeighbor(int32_t step);
    bool HandleKeyDown(const Teskar::CKeyboardMessage& message);

    /// The range of inputs for a point between its neighbours
    struct CRange {
        float first;
        float last;
    };
    CRange RangeBetween(int32_t before, int32_t after) const;
    /// What happens to a point that would leave its range
    enum class EAtEdge { Remove, Stop };
    void MoveSelectedPoint(const Teskar::CPointL& distance, EAtEdge atEdge = EAtEdge::Remove);
    bool MovePoint(int32_t index, const Teskar::CPointL& distance);
    void StepPoint(int32_t index, const Teskar::CPointL& distance);
    void RemoveCurvePoint(int32_t index);
    void RemoveSelectedPoints();
    int32_t LastIndex() const { return int32_t(fPoints.size()) - 1; }

    void DrawGrid(Teskar::CSystemPort& port) const;
    void DrawCurve(Teskar::CSystemPort& port) const;
    void DrawMarker(Teskar::CSystemPort& port, int32_t index) const;

    std::vector<QVCurvePoint> fPoints{ { 0, 0 }, { 255, 255 } };
    std::array<int32_t, kLevels> fTable{};
    /// The same before rounding, for anti-aliased drawing
    std::array<float, kLevels> fLine{};
    /// Indices of points, in the order in which they were selected
    std::vector<int32_t> fSelection;
    EPlotMode fMode = EPlotMode::Curve;
    int32_t fGridDivisions = 4;
    /// The last mouse position, in curve units
    Teskar::CPointL fAnchor;
    const PHistogram* fHistogram = nullptr;
    bool fIsReversed = false;
    /// Arrow keys have moved points, which hasn't been reported yet.
    bool fIsNudged = false;
};

} // namespace Project
