/*
 * Draws a slider from icon pieces and supplies the geometry by which positions and mouse points
 * are judged. A table entry chosen by style and size holds the measurements, and Place turns them
 * into rectangles for both orientations and both indicator directions, so that drawing and hit
 * testing share the same numbers. Colours of the fill come from CalculateFillColor; Ramp caches
 * them as a strip for the track, while the indicator asks for its single colour directly. Whatever
 * changes the fill must therefore discard that strip.
 */
#include "controls/sliders/CVarnelSlider.h"

#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/HueOps.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

const CPaneBuilder<CVarnelSlider> gVarnelSliderBuilder("CVarnelSlider");

using Tool = const CIcon& (CDrawTools::*)();
using SetTool = const CIconSet& (CDrawTools::*)();

/// A span across the slider, measured from the edge at the indicator's foot
struct Band {
    // The far edge is exclusive: { 2, 7 } covers five pixels.
    int32_t near;
    int32_t far;
};

/// A part of the groove that is inset equally from both ends
struct Strip {
    int32_t inset;
    Band band;
};

// All measurements are in pixels, and those along the slider count from its ends.
struct Look {
    int32_t margin; // Between an end and the outermost position
    int32_t thickness;
    int32_t trackThickness; // Where a press counts
    Strip groove;
    // Also counted from the end of the slider, so the caps of the normal Standard groove reach
    // from 2 to 6 and are four pixels long.
    int32_t capEnd;
    Strip fill;
    int32_t indicatorReach; // To both sides of its position
    Band indicator;
    // A far edge of 0 means that the indicator shows no fill colour.
    Band indicatorFill;
    Tool grooves[2][3]; // Horizontal and vertical: start, middle and end
    SetTool indicators[4]; // Up, down, left and right
};

#define GROOVES(name)                                                                                        \
    {                                                                                                        \
        { &CDrawTools::Icon_##name##GrooveLeft, &CDrawTools::Icon_##name##GrooveHMid,                        \
            &CDrawTools::Icon_##name##GrooveRight },                                                         \
        {                                                                                                    \
            &CDrawTools::Icon_##name##GrooveTop, &CDrawTools::Icon_##name##GrooveVMid,                       \
                &CDrawTools::Icon_##name##GrooveBottom                                                       \
        }                                                                                                    \
    }
// The size may be left empty, which gives names that end in "Button".
#define INDICATORS(name, size)                                                                               \
    {                                                                                                        \
        &CDrawTools::IconSet_##name##UpButton##size, &CDrawTools::IconSet_##name##DnButton##size,            \
            &CDrawTools::IconSet_##name##LfButton##size, &CDrawTools::IconSet_##name##RtButton##size         \
    }

constexpr Look kStandard{ 6, 12, 14, { 2, { 2, 7 } }, 6, { 4, { 3, 6 } }, 4, { 1, 11 }, {}, GROOVES(Slider),
    INDICATORS(Slider, Sm) };
constexpr Look kLargeStandard{ 8, 16, 18, { 4, { 4, 9 } }, 8, { 8, { 5, 8 } }, 6, { 1, 15 }, {},
    GROOVES(Slider), INDICATORS(Slider, Lg) };
constexpr Look kBlock{ 4, 16, 18, { 3, { 6, 10 } }, 4, { 4, { 7, 9 } }, 4, { 0, 16 }, { 4, 14 },
    GROOVES(Slider2), INDICATORS(Slider2, ) };
constexpr Look kCorvath{ 6, 12, 14, { 4, { 3, 9 } }, 7, { 6, { 6, 8 } }, 6, { 0, 12 }, {}, GROOVES(Slider3),
    INDICATORS(Slider3, ) };

#undef GROOVES
#undef INDICATORS

const Look& LookOf(ESliderStyle style, EControlSize size)
{
    switch (style) {
    case ESliderStyle::Block:
        return kBlock;
    case ESliderStyle::Corvath:
        return kCorvath;
    default:
        // Size makes a difference to this style alone; the other two have one look each.
        return size == EControlSize::Large ? kLargeStandard : kStandard;
    }
}

} // namespace

CVarnelSlider::CVarnelSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, ESliderStyle style, EControlSize size, EControlOrient orient,
    const CSliderTick& tick, CNumber value, CNumber minimum, CNumber maximum)
    : CCustomSlider(parent, frame, options.Bits() | kView_InvalidOnActivate, binding, id, size, orient, value,
        minimum, maximum)
    , fStyle(style)
    , fTick(tick)
{
    CheckValues();
}

CVarnelSlider::CVarnelSlider(CView& parent, CJorvane& layout)
    : CCustomSlider(parent, layout)
    , fStyle(KivSliderStyle(layout, ESliderStyle::Standard))
    , fTick{ KivSliderTicks(layout, ESliderTicks::None), KivSliderTickLoc(layout, 0) }
{
    // The colours that fFill starts with serve as defaults for the layout.
    fFill.kind = KivSliderFill(layout, ESliderFill::None);
    fFill.first = KivColor1(layout, fFill.first);
    fFill.last = KivColor2(layout, fFill.last);
    // An inactive slider is drawn without fill and tick mark, so it has to be redrawn when
    // activation changes.
    SetInvalidOnActivate(true);
    CheckValues();
}

CVarnelSlider::~CVarnelSlider()
{
    DestructPane();
}

int32_t CVarnelSlider::DefaultThickness(ESliderStyle style, EControlSize size)
{
    return LookOf(style, size).thickness;
}

int32_t CVarnelSlider::DefaultLength(ESliderStyle style, EControlSize size)
{
    // The length at which there is exactly one position: 13 pixels for the normal Standard look.
    return 2 * LookOf(style, size).margin + 1;
}

int32_t CVarnelSlider::CalcDefaultLength(const CJorvane& layout, ESliderStyle style, EControlSize size)
{
    // Rounding each limit first makes the range a whole number, and the absolute value allows for
    // limits in reverse order.
    const double range
        = std::abs(RoundF(KivSliderMax(layout, 0).Float()) - RoundF(KivSliderMin(layout, 0).Float()));
    // The clamp applies to the suggested default. Limits of 0 and 10 suggest 33 positions instead
    // of 11, which makes the normal Standard slider 32 + 13 = 45 pixels long.
    const int32_t positions
        = KivSliderPositions(layout, Saturate<int32_t>(std::clamp(range + 1, 33.0, 303.0)));
    return std::max(positions - 1, 0) + DefaultLength(style, size);
}

void CVarnelSlider::Measure(CContext& context, CJorvane& layout)
{
    const ESliderStyle style = KivSliderStyle(layout, ESliderStyle::Standard);
    const EControlSize size = KivControlSize(layout, EControlSize::Normal);
    const bool isUpright = IsUpright(KivControlOrient(layout, EControlOrient::Default));
    // Length belongs to the direction of the slider and thickness to the other one, so width and
    // height swap roles when it is upright.
    SetOpenMeasure(
        isUpright ? layout.fHeight : layout.fWidth, [&] { return CalcDefaultLength(layout, style, size); });
    SetOpenMeasure(isUpright ? layout.fWidth : layout.fHeight, [&] { return DefaultThickness(style, size); });
    CCustomSlider::Measure(context, layout);
}

CPointL CVarnelSlider::SizeFor(double least, double most) const
{
    const double range = std::abs(RoundF(fMaximum.Float()) - RoundF(fMinimum.Float()));
    // Gives one pixel to each unit of the range, within the bounds passed in: for limits of 0 and
    // 1000 and a most of 200, the normal Standard length is 213.
    return Along().Point(Saturate<int32_t>(std::clamp(range, least, most)) + DefaultLength(fStyle, GetSize()),
        DefaultThickness(fStyle, GetSize()));
}

CPointL CVarnelSlider::GetMinSize() const
{
    return SizeFor(0, 100);
}

CPointL CVarnelSlider::GetDefaultSize() const
{
    return SizeFor(50, 200);
}

void CVarnelSlider::SetFill(const CSliderFill& fill, ERepaint when)
{
    // An equal fill is ignored. If a fill function starts to return other colours with the same
    // data, InvalidateFill is needed.
    if (fill == fFill)
        return;
    fFill = fill;
    InvalidateFill(when);
}

void CVarnelSlider::SetFillFunction(CSliderFill::Function function, void* data, ERepaint when)
{
    CSliderFill fill = fFill;
    fill.function = function;
    fill.data = data;
    SetFill(fill, when);
}

void CVarnelSlider::InvalidateFill(ERepaint when)
{
    // Ramp checks the size of the cached strip but not its colours, so it must be dropped here.
    fRamp.reset();
    RedrawContent(when);
}

void CVarnelSlider::SetTickMarks(const CSliderTick& tick, ERepaint when)
{
    fTick = tick;
    RedrawContent(when);
}

CRectL CVarnelSlider::Place(int32_t from, int32_t to, int32_t near, int32_t far) const
{
    // Near and far count from the indicator's foot, which is at the start if flipped and at the
    // end otherwise. In a thickness of 12, the band { 2, 7 } becomes 2 to 7 or 5 to 10.
    const CSpan across = Along().Across().Of(GetBounds());
    return Along().Rect({ from, to },
        IsFlipped() ? CSpan{ across.start + near, across.start + far }
                    : CSpan{ across.end - far, across.end - near });
}

void CVarnelSlider::GetPositionRange(int32_t& lowest, int32_t& highest) const
{
    const int32_t margin = LookOf(fStyle, GetSize()).margin;
    const CSpan ends = Along().Of(GetBounds());
    lowest = ends.start + margin;
    // The end is exclusive, hence the 1. A length of 113 with margin 6 gives 6 to 106, which is
    // 101 positions. In a view that is too short both ends coincide.
    highest = std::max(lowest, ends.end - margin - 1);
}

bool CVarnelSlider::InTrack(const CPointL& point) const
{
    const auto [start, end] = Along().Of(GetBounds());
    // The track can be thicker than the default view, 14 against 12 pixels, so the bounds are
    // tested as well.
    return GetBounds().ContainsPixel(point)
        && Place(start, end, 0, LookOf(fStyle, GetSize()).trackThickness).ContainsPixel(point);
}

CRectL CVarnelSlider::GetIndicatorRect(int32_t position) const
{
    const Look& look = LookOf(fStyle, GetSize());
    // The extra pixel is the position itself: a reach of 4 makes nine pixels, centred on it.
    return Place(position - look.indicatorReach, position + look.indicatorReach + 1, look.indicator.near,
        look.indicator.far);
}

void CVarnelSlider::CalculateFillColor(double t, uint8_t& red, uint8_t& green, uint8_t& blue) const
{
    // Mixes the stored components before any conversion, so a gradient runs through its own colour
    // space. From 0 to 200, a t of 0.25 gives 50.
    const auto mix
        = [t](uint8_t first, uint8_t last) { return Saturate<uint8_t>(RoundF(first * (1 - t) + last * t)); };
    // Relies on the solid kinds coming before GradientRGB in the enumeration. They mix the first
    // colour with itself, so t has no effect.
    const CColor& last = fFill.kind < ESliderFill::GradientRGB ? fFill.first : fFill.last;
    red = mix(fFill.first.Red(), last.Red());
    green = mix(fFill.first.Green(), last.Green());
    blue = mix(fFill.first.Blue(), last.Blue());
    switch (fFill.kind) {
    case ESliderFill::SolidRGB:
    case ESliderFill::GradientRGB:
        break;
    case ESliderFill::SolidCMY:
    case ESliderFill::GradientCMY:
        red = 255 - red;
        green = 255 - green;
        blue = 255 - blue;
        break;
    case ESliderFill::SolidHSV:
    case ESliderFill::GradientHSV:
        // Until this call the three variables hold hue, saturation and value.
        HSVToRGB_8(red, green, blue);
        break;
    default:
        // Grey remains if there is no custom function, and is what the function finds in the
        // variables otherwise.
        red = green = blue = 128;
        if (fFill.kind == ESliderFill::Custom && fFill.function)
            fFill.function(t, red, green, blue, *this, fFill.data);
    }
}

const CMemoryPixmap& CVarnelSlider::Ramp(int32_t length)
{
    const CPointL size = Along().Point(length, 1);
    // Colours are worked out again just when the length or direction has changed, or after
    // InvalidateFill. The returned reference is valid until then.
    if (fRamp && fRamp->Bounds().Size() == size)
        return *fRamp;
    fRamp = std::make_unique<CMemoryPixmap>(CRectL(0, 0, size.x, size.y), 8, 3, 1, 0);
    CPixels pixels;
    fRamp->Pixels(pixels);
    // The strip is one pixel thick. An upright one has a single pixel per row, so the next pixel
    // is a whole row further on.
    const int64_t step = IsHorizontal() ? 1 : pixels.RowBytes();
    // The last pixel gets a t of exactly 1; a strip of one pixel gets 0, which avoids dividing by
    // zero.
    for (int32_t i = 0; i < length; ++i)
        CalculateFillColor(length > 1 ? double(i) / (length - 1) : 0, pixels.GetPtr(0)[i * step],
            pixels.GetPtr(1)[i * step], pixels.GetPtr(2)[i * step]);
    return *fRamp;
}

void CVarnelSlider::DrawTrack(CSystemPort& port)
{
    CDrawTools& tools = *CDrawTools::Get();
    const Look& look = LookOf(fStyle, GetSize());
    const auto [start, end] = Along().Of(GetBounds());
    const auto [inset, band] = look.groove;
    // The band is captured by an initializer because C++17 doesn't let a lambda capture a
    // structured binding by name.
    const auto plot = [&, band = band](int part, int32_t from, int32_t to) {
        port.Plot(
            (tools.*look.grooves[IsHorizontal() ? 0 : 1][part])(), Place(from, to, band.near, band.far));
    };
    // The three pieces meet at capEnd. In a normal Standard slider from 0 to 113 they cover 6 to
    // 107, 2 to 6 and 107 to 111.
    plot(1, start + look.capEnd, end - look.capEnd);
    plot(0, start + inset, start + look.capEnd);
    plot(2, end - look.capEnd, end - inset);
    if (!IsAble() || !IsActive())
        return;

    // Can be zero or negative in a very short view, for which no strip may be made.
    const int32_t length = end - start - 2 * look.fill.inset;
    if (fFill.kind != ESliderFill::None && length > 0) {
        const CMemoryPixmap& ramp = Ramp(length);
        // The one-pixel strip is stretched across the thickness of the band.
        port.DrawPixmap(ramp, ramp.Bounds(),
            Place(start + look.fill.inset, end - look.fill.inset, look.fill.band.near, look.fill.band.far));
    }
    // A tick mark that pinning would move lies outside the limits and is left out, rather than
    // drawn at the wrong value.
    if (fTick.kind != ESliderTicks::None && PinValue(fTick.location) == fTick.location) {
        const int32_t at = int32_t(ValueToPosition(fTick.location));
        port.FillRect(Place(at, at + 1, 0, look.thickness), tools.Brush_3DShadow());
    }
}

void CVarnelSlider::DrawIndicator(CSystemPort& port, int32_t position)
{
    const Look& look = LookOf(fStyle, GetSize());
    // Matches the order of the icon sets: up and down for a horizontal slider, left and right for
    // an upright one.
    const int direction = (IsHorizontal() ? 0 : 2) + (IsFlipped() ? 1 : 0);
    port.Plot(StateIcon((CDrawTools::Get()->*look.indicators[direction])()), GetIndicatorRect(position));
    if (fFill.kind == ESliderFill::None || !look.indicatorFill.far)
        return;
    int32_t lowest = 0;
    int32_t highest = 0;
    GetPositionRange(lowest, highest);
    uint8_t red = 0;
    uint8_t green = 0;
    uint8_t blue = 0;
    // In the Block look the margin equals the inset of the fill, so this fraction gives the same
    // colour as the strip has at that position. With a single position it is 0.
    CalculateFillColor(
        highest > lowest ? (double(position) - lowest) / (double(highest) - lowest) : 0, red, green, blue);
    port.FillRect(Place(position - 1, position + 2, look.indicatorFill.near, look.indicatorFill.far),
        CBrush(CColor(red, green, blue)));
}

} // namespace Teskar
