#pragma once

#include "controls/sliders/CDraggedSlider.h"
#include "foundation/CAxis.h"
#include "graphics/DrawModes.h"
#include "layout/LayoutConstants.h"

#include <optional>

namespace Teskar {

/// A horizontal or vertical slider. Positions are whole local coordinates along it, and increase with the
/// value.
class CCustomSlider : public CDraggedSlider {
public:
    /// Customises the mapping between positions and values. `offset` is counted from the lowest position, and
    /// `range` is the highest possible offset. Sets the value if `toValue` is true, otherwise the offset.
    using MapProc = void (*)(int32_t& offset, CNumber& value, bool toValue, const CSliderControl& slider,
        int32_t range, void* data);

    CCustomSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EControlSize size, EControlOrient orient, CNumber value, CNumber minimum, CNumber maximum);
    CCustomSlider(CView& parent, CJorvane& layout);

    virtual void SetMapProc(MapProc map, void* data);
    // The values that a double click on the indicator restores. The one for Shift has no effect without the
    // other.
    virtual void SetDoubleClickDefault(CNumber value) { fDoubleClickDefault = value; }
    virtual void ClearDoubleClickDefault() { fDoubleClickDefault.reset(); }
    virtual void SetShiftDoubleClickDefault(CNumber value) { fShiftDoubleClickDefault = value; }
    virtual void ClearShiftDoubleClickDefault() { fShiftDoubleClickDefault.reset(); }

    // The sign of a step is ignored.
    void Increment(CNumber step) override;
    void Decrement(CNumber step) override;

    EControlSize GetSize() const { return fSize; }
    const CAxis& Along() const { return IsUpright(fOrient) ? kYAxis : kXAxis; }
    bool IsHorizontal() const { return !IsUpright(fOrient); }
    bool IsFlipped() const { return Teskar::IsFlipped(fOrient); }

    double ValueToPosition(CNumber value) const override;
    CNumber PositionToValue(double position) const override;
    double PinPosition(double position) const override;
    bool InDrag(const CPointL& point) const override;
    bool InIndicator(const CPointL& point) const override;
    double PositionAt(const CPointL& point) const override { return point.*Along().at; }

    void Draw(const CViewState& state) override;
    void Click(const CMouseClick& click) override;
    bool MultiClick(const CMouseClick& click, uint32_t count) override;

protected:
    virtual void GetPositionRange(int32_t& lowest, int32_t& highest) const = 0;
    virtual CRectL GetIndicatorRect(int32_t position) const = 0;
    virtual void DrawTrack(CSystemPort& port) = 0;
    virtual void DrawIndicator(CSystemPort& port, int32_t position) = 0;
    void RedrawMoved(double from, double to, ERepaint when) override;

private:
    EControlSize fSize;
    EControlOrient fOrient;
    MapProc fMap = nullptr;
    void* fMapData = nullptr;
    std::optional<CNumber> fDoubleClickDefault;
    std::optional<CNumber> fShiftDoubleClickDefault;
};

} // namespace Teskar
