#pragma once

#include "controls/sliders/CDraggedSlider.h"
#include "layout/LayoutConstants.h"

namespace Teskar {

/// A dial with a needle. The limits are at the ends of an arc that starts at the offset; positions are
/// degrees along the arc. Angles start at the right and run counterclockwise, unless the options
/// (`EAngleSliderOptions`) say otherwise. Values beyond the limits wrap around, or stay at the nearer limit.
class CAngleSlider : public CDraggedSlider {
public:
    CAngleSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CFlags<uint32_t> angleOptions, double offset, double range, CNumber value, CNumber minimum,
        CNumber maximum);
    CAngleSlider(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout);

    void CheckValues() override { fValue = PinValue(fValue); }
    double ValueToPosition(CNumber value) const override;
    CNumber PositionToValue(double position) const override;
    double PinPosition(double position) const override;
    CNumber PinValue(CNumber value) const override;
    bool InTrack(const CPointL& point) const override { return GetBounds().ContainsPixel(point); }
    bool InDrag(const CPointL&) const override { return true; }
    double PositionAt(const CPointL& point) const override;

    CPointL GetMinSize() const override;
    void Draw(const CViewState& state) override;

private:
    CPointL Middle() const;

    CFlags<uint32_t> fAngleOptions;
    double fOffset;
    double fRange;
};

} // namespace Teskar
