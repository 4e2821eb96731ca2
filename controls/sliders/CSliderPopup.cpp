/*
 * Wraps a slider in a popup window that is itself a slider control. The window keeps its own copy
 * of the value and limits, from which DoBuild creates the inner slider, and SetValueAndLimits
 * updates both. Changes in the inner slider arrive in HandleValue and go on under the window's id,
 * by which the opening control recognizes them.
 */
#include "controls/sliders/CSliderPopup.h"

#include "app/CKeyboardMessage.h"
#include "app/CValueMessage.h"
#include "app/DisposeLater.h"

#include <utility>

namespace Teskar {

const CObjID kID_SliderPopupSlider("teskar/sliderPopup/slider");

namespace {

constexpr ESliderStyle kStyle = ESliderStyle::Standard;
/// The space around the slider, and on the side that it points away from
constexpr int32_t kSpaceAroundSlider = 3;
constexpr int32_t kFootSpace = 6;

} // namespace

CSliderPopup::CSliderPopup(CView& opener, int32_t positions, CObjID id, EControlSize size,
    EControlOrient orient, const CSliderTick& tick, CNumber value, CNumber minimum, CNumber maximum,
    CNumber minorIncrement, CNumber majorIncrement)
    : CPopup(opener, kWin_CanBullseye, {}, id)
    , CSliderControl(value, minimum, maximum)
    , fPositions(positions)
    , fSize(size)
    , fOrient(orient)
    , fTick(tick)
    , fMinorIncrement(minorIncrement)
    , fMajorIncrement(majorIncrement)
{
    CheckValues();
}

CSliderPopup::~CSliderPopup()
{
    // Called in this body because virtual calls still reach this class here; in the base
    // destructor they no longer would.
    DestructWindow();
}

CPointL CSliderPopup::PopupSize() const
{
    // A slider's default length already includes one position, hence the 1 taken off. In the
    // normal size, 101 positions give 13 - 1 + 101 + 6 = 119 pixels.
    const int32_t along
        = CVarnelSlider::DefaultLength(kStyle, fSize) - 1 + fPositions + 2 * kSpaceAroundSlider;
    const int32_t across = CVarnelSlider::DefaultThickness(kStyle, fSize) + kSpaceAroundSlider + kFootSpace;
    return Along().Point(along, across);
}

void CSliderPopup::DoBuild()
{
    const CAxis& across = Along().Across();
    const int32_t start = GetBounds().*across.start + (IsFlipped(fOrient) ? kSpaceAroundSlider : kFootSpace);
    CRectL frame = GetBounds();
    frame.Inset(kSpaceAroundSlider);
    across.Set(frame, { start, start + CVarnelSlider::DefaultThickness(kStyle, fSize) });
    fSlider = new CVarnelSlider(*this, frame, kView_Bullseye, kBind_XSizeable | kBind_Top,
        kID_SliderPopupSlider, kStyle, fSize, fOrient, fTick, fValue, fMinimum, fMaximum);
}

void CSliderPopup::DoDispose()
{
    // The pointer is cleared at once, so that a value set while there is no slider is just stored,
    // and the next DoBuild picks it up.
    DisposeLater(std::exchange(fSlider, nullptr));
}

CView* CSliderPopup::PopupView()
{
    return fSlider;
}

void CSliderPopup::SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum)
{
    fValue = value;
    fMinimum = minimum;
    fMaximum = maximum;
    CheckValues();
    if (fSlider)
        fSlider->SetValueAndLimits(fValue, fMinimum, fMaximum);
}

bool CSliderPopup::HandleKeyboard(const CKeyboardMessage& message)
{
    const CKeyboardKey& key = message.Key();
    // Keys other than arrows, and arrows while the slider can't be used, are left to the base
    // class.
    if (!IsVisible() || !IsActive() || !IsAble() || !fSlider || !message.IsKeyDown() || !key.IsArrowKey())
        return CPopup::HandleKeyboard(message);
    // The value of a vertical slider increases downwards.
    const bool isUp
        = key.IsRightArrowKey() || (IsUpright(fOrient) ? key.IsDownArrowKey() : key.IsUpArrowKey());
    // Shift selects the larger step.
    const CNumber step = message.Mods().Shift() ? fMajorIncrement : fMinorIncrement;
    if (isUp)
        fSlider->Increment(step);
    else
        fSlider->Decrement(step);
    return true;
}

bool CSliderPopup::HandleValue(const CValueMessage& message)
{
    const auto* number = dynamic_cast<const CValMsg<CNumber>*>(&message);
    if (!number || message.ID() != kID_SliderPopupSlider)
        return CPopup::HandleValue(message);
    // The inner slider already shows this value, so the copy is updated directly and not through
    // SetValueAndLimits.
    fValue = number->Current();
    PassOn(*number);
    return true;
}

} // namespace Teskar
