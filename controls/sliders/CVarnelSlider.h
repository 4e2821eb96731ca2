#pragma once

#include "controls/sliders/CCustomSlider.h"
#include "graphics/CColor.h"

#include <cstdint>
#include <memory>

namespace Teskar {

class CMemoryPixmap;
class CVarnelSlider;

/// The colours in a slider's groove. Those of a custom fill come from a function of the position (0 to 1).
struct CSliderFill {
    using Function = void (*)(
        double t, uint8_t& red, uint8_t& green, uint8_t& blue, const CVarnelSlider& slider, void* data);

    ESliderFill kind = ESliderFill::None;
    /// In the colour space of `kind`
    CColor first{ 0xFF000000 };
    CColor last{ 0xFFFFFFFF };
    Function function = nullptr;
    void* data = nullptr;

    friend bool operator==(const CSliderFill&, const CSliderFill&) = default;
};

/// A mark beside the track
struct CSliderTick {
    ESliderTicks kind = ESliderTicks::None;
    CNumber location;
};

/// The slider used in dialogs. It has an indicator and a groove, which can show a colour gradient, and comes
/// in three styles.
class CVarnelSlider : public CCustomSlider {
public:
    CVarnelSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, ESliderStyle style, EControlSize size, EControlOrient orient, const CSliderTick& tick,
        CNumber value, CNumber minimum, CNumber maximum);
    CVarnelSlider(CView& parent, CJorvane& layout);
    ~CVarnelSlider() override;

    static void Measure(CContext& context, CJorvane& layout);

    virtual void SetFill(const CSliderFill& fill, ERepaint when);
    virtual void SetFillFunction(CSliderFill::Function function, void* data, ERepaint when);
    virtual void RemoveFill(ERepaint when) { SetFill({}, when); }
    /// To be called when the fill function returns different colours.
    virtual void InvalidateFill(ERepaint when);
    virtual void SetTickMarks(const CSliderTick& tick, ERepaint when);
    virtual void CalculateFillColor(double t, uint8_t& red, uint8_t& green, uint8_t& blue) const;

    static int32_t DefaultThickness(ESliderStyle style, EControlSize size);
    /// The length of a slider with a single position
    static int32_t DefaultLength(ESliderStyle style, EControlSize size);
    static int32_t CalcDefaultLength(const CJorvane& layout, ESliderStyle style, EControlSize size);

    bool InTrack(const CPointL& point) const override;
    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;

protected:
    void GetPositionRange(int32_t& lowest, int32_t& highest) const override;
    CRectL GetIndicatorRect(int32_t position) const override;
    void DrawTrack(CSystemPort& port) override;
    void DrawIndicator(CSystemPort& port, int32_t position) override;

private:
    /// The rectangle between two coordinates along the slider and two distances from the edge at the
    /// indicator's foot
    CRectL Place(int32_t from, int32_t to, int32_t near, int32_t far) const;
    CPointL SizeFor(double least, double most) const;
    const CMemoryPixmap& Ramp(int32_t length);

    ESliderStyle fStyle;
    CSliderTick fTick;
    CSliderFill fFill;
    /// The last computed gradient, one pixel thick
    std::unique_ptr<CMemoryPixmap> fRamp;
};

} // namespace Teskar
