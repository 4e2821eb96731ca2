/*
 * Joins a number field and a small horizontal slider into one control with a shared value. Each
 * constructor gathers its settings in a CParts and hands them to Construct, which puts the field
 * at the top right and the slider along the bottom. HandleValue receives the changes from both,
 * copies the value to the other part and passes the message on. Arrow keys act through the slider,
 * and scrubbing acts through the field.
 */
#include "controls/sliders/CEditSlider.h"

#include "app/CKeyboardMessage.h"
#include "app/CValueMessage.h"
#include "controls/CStaticText.h"
#include "controls/sliders/FieldOwners.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CContext.h"

#include <algorithm>

namespace Teskar {

const CObjID kID_EditSliderEdit("teskar/editSlider/edit");
const CObjID kID_EditSliderSlider("teskar/editSlider/slider");

namespace {

const CPaneBuilder<CEditSlider> gEditSliderBuilder("CEditSlider");

constexpr EControlSize kEditSliderSize = EControlSize::Small;
// Measure uses this unless the layout gives a gap, and SizeOfParts always does.
constexpr int32_t kDefaultGap = 2;
/// The most that the slider takes up of the gap between field and slider
constexpr int32_t kMaximumSliderGap = 4;
constexpr int32_t kLabelGap = 4;

// Both sides of the control are inset by this much when the field and the label areas are placed.
// The division drops a half, so a length of 15 gives 7.
int32_t HalfIndicator(ESliderStyle style)
{
    return CVarnelSlider::DefaultLength(style, kEditSliderSize) / 2;
}

} // namespace

// Carries the settings that only Construct needs. The value, limits and increments are missing
// because they are already members when it runs.
struct CEditSlider::CParts {
    CRectL whiteSpace;
    CFont font;
    int32_t fieldWidth = 0;
    // This is the outer height, with the frame and white space included.
    int32_t fieldHeight = 0;
    int32_t indent = 0;
    ETextAlign align = ETextAlign::Default;
    int32_t maximumCharacters = 0;
    CNumberFormat format;
    ESliderStyle style = ESliderStyle::Standard;
    CSliderTick tick;
};

CEditSlider::CEditSlider(CView& parent, const CRectL& frame, const CRectL& whiteSpace,
    CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id, const CFont& font, int32_t fieldWidth,
    int32_t indent, ETextAlign align, int32_t maximumCharacters, const CNumberFormat& format, CNumber value,
    CNumber minimum, CNumber maximum, CNumber minorIncrement, CNumber majorIncrement)
    : CPane(parent, frame, options.Bits() | kView_Target | kView_InvalidOnActivate, binding, id)
    , CSliderControl(value, minimum, maximum)
    , fMinorIncrement(minorIncrement)
    , fMajorIncrement(majorIncrement)
{
    // The field's height is built up from one line of text: a line of 12, a frame of 2 and white
    // space of 1 above and below make 18.
    const CRectL frameSize = CEditString::DefaultFrameSize();
    const CFontMetrics& metrics = font.Metrics();
    Construct({
        .whiteSpace = whiteSpace,
        .font = font,
        .fieldWidth = fieldWidth,
        .fieldHeight
        = metrics.LineHeight() + frameSize.top + frameSize.bottom + whiteSpace.top + whiteSpace.bottom,
        .indent = indent,
        .align = align,
        .maximumCharacters = maximumCharacters,
        .format = format,
        .style = ESliderStyle::Standard,
        .tick = {},
    });
}

CEditSlider::CEditSlider(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent),
        KivViewOptions(layout, {}, kView_Target | kView_InvalidOnActivate), KivViewBinding(layout, {}),
        KivViewID(layout, {}))
    , CSliderControl(KivSliderValue(layout, 0), KivSliderMin(layout, 0), KivSliderMax(layout, 0))
    , fMinorIncrement(KivMinorIncrement(layout, 1))
    , fMajorIncrement(KivMajorIncrement(layout))
{
    const CFont font = KivControlFont(layout);
    const CRectL whiteSpace = KivWhiteSpace(layout, { 1, 1, 1, 1 });
    const CRectL frameSize = CEditString::DefaultFrameSize();
    Construct({
        .whiteSpace = whiteSpace,
        .font = font,
        .fieldWidth = CEditString::CalcDefaultWidth(layout, font, font.Metrics(), whiteSpace, frameSize),
        .fieldHeight = CEditString::CalcDefaultHeight(layout, font.Metrics(), whiteSpace, frameSize),
        .indent = layout.Get_num32("edit_indent", 0),
        .align = KivTextAlignX(layout, ETextAlign::Default),
        .maximumCharacters = KivMaxCharacters(layout, 0),
        .format = { .options = KivNumberFormat(layout, {}), .digits = KivDecimalDigits(layout, 2) },
        .style = KivSliderStyle(layout, ESliderStyle::Standard),
        .tick
        = { .kind = KivSliderTicks(layout, ESliderTicks::None), .location = KivSliderTickLoc(layout, 0) },
    });
    // The fill and the default value can be set only now, because the slider does not exist until
    // Construct has run.
    fSlider->SetFill(
        {
            .kind = KivSliderFill(layout, ESliderFill::None),
            .first = KivColor1(layout, CColor(0xFF000000)),
            .last = KivColor2(layout, CColor(0xFFFFFFFF)),
        },
        ERepaint::Never);
    CNumber value;
    // Without this entry, the slider is given no value to restore on a double click.
    if (layout.Find_CNumber("slider_default", value))
        fSlider->SetDoubleClickDefault(value);
}

void CEditSlider::Construct(const CParts& parts)
{
    // The values are checked first, so that the field and the slider are created with the same
    // valid set.
    CheckValues();
    fHalfIndicator = HalfIndicator(parts.style);
    const CRectL& bounds = GetBounds();
    // With a right edge at 200, a half indicator of 7 and an indent of 10, a field 50 wide runs
    // from 133 to 183.
    const int32_t right = bounds.right - fHalfIndicator - parts.indent;
    const int32_t fieldBottom = bounds.top + parts.fieldHeight;
    const int32_t sliderTop = bounds.bottom - CVarnelSlider::DefaultThickness(parts.style, kEditSliderSize);
    // The field stays at the top right when the control is resized, while the slider below keeps
    // to the bottom and changes its width.
    fField = new CEditNumber(*this, { right - parts.fieldWidth, bounds.top, right, fieldBottom },
        parts.whiteSpace, kView_TabStop, kBind_FixedTopRight, kID_EditSliderEdit, {}, parts.font, parts.align,
        parts.maximumCharacters, parts.format, fValue, fMinimum, fMaximum, fMinorIncrement, fMajorIncrement);
    fField->SetIgnoreYArrows(true);
    // The slider reaches up into the gap, but by no more than the maximum. If the field ends at 20
    // and the slider would start at 30, it starts at 26. If the two already touch or overlap, the
    // clamp gives 0 and the top stays where it is.
    fSlider = new CVarnelSlider(*this,
        { bounds.left, sliderTop - std::clamp(sliderTop - fieldBottom, 0, kMaximumSliderGap), bounds.right,
            bounds.bottom },
        {}, kBind_XSizeable | kBind_Bottom, kID_EditSliderSlider, parts.style, kEditSliderSize,
        EControlOrient::Horizontal, parts.tick, fValue, fMinimum, fMaximum);
}

void CEditSlider::Measure(CContext& context, CJorvane& layout)
{
    const CFont font = KivControlFont(layout);
    const CRectL whiteSpace = KivWhiteSpace(layout, { 1, 1, 1, 1 });
    const CRectL frameSize = CEditString::DefaultFrameSize();
    const ESliderStyle style = KivSliderStyle(layout, ESliderStyle::Standard);
    // The control must hold the slider's default length, and also the field with its indent and
    // half an indicator on both sides. A field of 50, an indent of 10 and a half indicator of 7
    // need 74.
    SetOpenMeasure(layout.fWidth, [&] {
        return std::max(CVarnelSlider::CalcDefaultLength(layout, style, kEditSliderSize),
            layout.Get_num32("edit_indent", 0) + 2 * HalfIndicator(style)
                + CEditString::CalcDefaultWidth(layout, font, font.Metrics(), whiteSpace, frameSize));
    });
    SetOpenMeasure(layout.fHeight, [&] {
        return CVarnelSlider::DefaultThickness(style, kEditSliderSize)
            + layout.Get_num32("edit_gap", kDefaultGap)
            + CEditString::CalcDefaultHeight(layout, font.Metrics(), whiteSpace, frameSize);
    });
    CPane::Measure(context, layout);
}

void CEditSlider::InitializeView()
{
    CPane::InitializeView();
    // Only the first static text among the children is treated as the label, and there may be
    // none.
    const auto label = std::find_if(Children().begin(), Children().end(),
        [](const CPane* child) { return dynamic_cast<const CStaticText*>(child); });
    if (label == Children().end())
        return;
    auto& text = dynamic_cast<CStaticText&>(**label);
    // Ids that are already set are left alone. The empty ones get the id of this control, so that
    // the label's hot key and scrubbing lead here.
    if (text.GetHotKeyID() == kID_NULL)
        text.SetHotKeyID(ID(), ERepaint::Never);
    if (text.GetScrubID() == kID_NULL)
        text.SetScrubID(ID());
}

void CEditSlider::SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum)
{
    fValue = value;
    fMinimum = minimum;
    fMaximum = maximum;
    // This has to follow the new limits and precede the two calls below, which hand on the checked
    // values.
    CheckValues();
    fField->SetValueAndLimits(fValue, fMinimum, fMaximum);
    fSlider->SetValueAndLimits(fValue, fMinimum, fMaximum);
}

void CEditSlider::SetMinorInc(CNumber increment)
{
    // The increment is kept twice: here for HandleKeyboard and in the field for its own steps. The
    // slider needs no copy, since it is given the step with each call.
    fMinorIncrement = increment;
    fField->SetMinorInc(increment);
}

void CEditSlider::SetMajorInc(CNumber increment)
{
    fMajorIncrement = increment;
    fField->SetMajorInc(increment);
}

void CEditSlider::GetInterior(CRectL& interior, uint32_t part) const
{
    const CRectL& bounds = GetBounds();
    const CRectL field = fField->GetEnclosureView();
    // Parts 2 and 3 lie to the right of the field, and the others to its left. Parts 1 and 3 end
    // at the bottom of the field, and the others reach down to the slider. In a control from 0 to
    // 200 with a half indicator of 7 and a field from 133 to 183, the left parts run from 7 to 129
    // and the right ones from 187 to 193.
    const bool isRight = part == 2 || part == 3;
    const bool endsWithField = part == 1 || part == 3;
    interior = {
        isRight ? field.right + kLabelGap : bounds.left + fHalfIndicator,
        bounds.top,
        isRight ? bounds.right - fHalfIndicator : field.left - kLabelGap,
        endsWithField ? field.bottom : fSlider->GetEnclosureView().top,
    };
}

CPointL CEditSlider::SizeOfParts(CPointL (CView::*sizeOf)() const) const
{
    // The pointer to a member still calls the override of each part. A field of 50 by 18 over a
    // slider of 100 by 16 gives 100 by 36.
    const CPointL field = (fField->*sizeOf)();
    const CPointL slider = (fSlider->*sizeOf)();
    return { std::max(field.x, slider.x), field.y + slider.y + kDefaultGap };
}

CPointL CEditSlider::GetMinSize() const
{
    return SizeOfParts(&CView::GetMinSize);
}

CPointL CEditSlider::GetDefaultSize() const
{
    return SizeOfParts(&CView::GetDefaultSize);
}

bool CEditSlider::CanScrub() const
{
    return IsVisible() && IsActive() && IsAble();
}

void CEditSlider::Scrub(const CMouseState& state, int32_t dx, int32_t action)
{
    ScrubField(*this, *fField, state, dx, action);
}

void CEditSlider::SetWantsTrackIdleMessages(bool on)
{
    CPane::SetWantsTrackIdleMessages(on);
    // Apart from the field and the slider, only labels that scrub this control follow the setting.
    // Other children keep theirs.
    ForEachChild([=, this](CPane* child) {
        const auto* label = dynamic_cast<const CStaticText*>(child);
        if (child == fField || child == fSlider || (label && label->GetScrubID() == ID()))
            child->SetWantsTrackIdleMessages(on);
    });
}

bool CEditSlider::HandleKeyboard(const CKeyboardMessage& message)
{
    const int direction = ArrowKeyDirection(*this, message);
    if (!direction)
        return CPane::HandleKeyboard(message);
    // The slider takes the step and reports the change, and HandleValue then brings the field up
    // to date.
    const CNumber step = message.Mods().Shift() ? fMajorIncrement : fMinorIncrement;
    if (direction > 0)
        fSlider->Increment(step);
    else
        fSlider->Decrement(step);
    return true;
}

bool CEditSlider::HandleValue(const CValueMessage& message)
{
    const auto* number = dynamic_cast<const CValMsg<CNumber>*>(&message);
    const bool isFromField = message.ID() == kID_EditSliderEdit;
    // Numbers from other senders, and messages of another type, go to the base class.
    if (!number || (!isFromField && message.ID() != kID_EditSliderSlider))
        return CPane::HandleValue(message);
    fValue = number->Current();
    // Only the other part is set, since the sender already shows the new value.
    if (isFromField) {
        fSlider->SetValue(fValue);
        fSlider->UpdateAll(ERepaint::Now);
    } else {
        // A value from the slider replaces a mixed state, and the text is selected so that typing
        // overwrites it.
        fField->SetMixed(false);
        fField->SetValue(fValue);
        fField->SelectAll();
        fField->UpdateAll(ERepaint::Now);
        // Using the slider also moves the keyboard focus to the field, unless the control declines
        // focus on clicks. A field that already has the focus is not asked to take it again.
        if (!NoFocusOnClick() && fField->CanBullseye() && !fField->IsBullseye())
            fField->BecomeBullseye();
    }
    PassOn(*number);
    return true;
}

} // namespace Teskar
