#include "controls/sliders/CPopupSlider.h"

#include "app/CCommandMessage.h"
#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "foundation/ScreenPoints.h"
#include "graphics/CButtonGraphic.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "platform/desktop/NSScreen.h"
#include "platform/desktop/NSWindow.h"
#include "views/CViewState.h"
#include "views/ViewIds.h"

#include <algorithm>
#include <utility>

namespace Teskar {

const CObjID kID_PopupSliderPopup("teskar/popupSlider/popup");

namespace {

const CPaneBuilder<CPopupSlider> gPopupSliderBuilder("CPopupSlider");


/// The part of the screen around the view that no bar covers
CRectL VisibleScreen(const CView& view)
{
    const CWindow* window = view.GetWindow();
    const auto screen = window && window->GetOSWindow() ? window->GetOSWindow()->screen() : std::nullopt;
    return TranslateScreenCGtoCRect((screen ? *screen : platform::NSScreen::screens().front()).visibleFrame);
}

/// Moves the middle of a span of this length so far that the span lies between two ends.
int32_t KeepBetween(int32_t middle, int32_t length, int32_t start, int32_t end)
{
    return std::min(std::max(middle, start + length / 2), end - length / 2);
}

} // namespace

CPopupSlider::CPopupSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, EControlSize size, EControlOrient orient, const CSliderTick& tick,
    EButtonStyle style, const CIconSet& icons, const CPointL& iconOffset, int32_t positions, CNumber value,
    CNumber minimum, CNumber maximum, CNumber minorIncrement, CNumber majorIncrement)
    : CPane(parent, frame, options.Bits() | kView_Target | kView_InvalidOnActivate, binding, id)
    , CSliderControl(value, minimum, maximum)
    , fFace(style)
    , fIcons(icons)
    , fIconOffset(iconOffset)
    , fSize(size)
    , fOrient(orient)
    , fTick(tick)
    , fPositions(positions)
    , fMinorIncrement(minorIncrement)
    , fMajorIncrement(majorIncrement)
{
    CheckValues();
}

CPopupSlider::CPopupSlider(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent),
        KivViewOptions(layout, {}, kView_Target | kView_InvalidOnActivate), KivViewBinding(layout, {}),
        KivViewID(layout, {}))
    , CSliderControl(KivSliderValue(layout, 0), KivSliderMin(layout, 0), KivSliderMax(layout, 0))
    , fFace(layout)
    , fIcons(KivIconSet(layout))
    , fIconOffset(KivIconOffset(layout, {}))
    , fSize(KivControlSize(layout, EControlSize::Normal))
    , fOrient(KivControlOrient(layout, EControlOrient::Default))
    , fTick{ KivSliderTicks(layout, ESliderTicks::None), KivSliderTickLoc(layout, 0) }
    , fPositions(KivSliderPositions(layout, CSliderPopup::kDefaultPositions))
    , fMinorIncrement(KivMinorIncrement(layout, 1))
    , fMajorIncrement(KivMajorIncrement(layout))
    , fPopupX(KivPopupPosX(layout, 0))
    , fPopupY(KivPopupPosY(layout, 1))
    , fMenuX(KivMenuPosX(layout, 0))
    , fMenuY(KivMenuPosY(layout, 0))
{
    CheckValues();
}

CPopupSlider::~CPopupSlider()
{
    DisposeLater(fPopup);
    DestructPane();
}

void CPopupSlider::Measure(CContext& context, CJorvane& layout)
{
    CButtonFace::Measure(layout);
    CPane::Measure(context, layout);
}

void CPopupSlider::SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum)
{
    fValue = value;
    fMinimum = minimum;
    fMaximum = maximum;
    CheckValues();
    if (fPopup)
        fPopup->SetValueAndLimits(fValue, fMinimum, fMaximum);
}

void CPopupSlider::SetPosition(double popupX, double popupY, double menuX, double menuY)
{
    fPopupX = popupX;
    fPopupY = popupY;
    fMenuX = menuX;
    fMenuY = menuY;
}

CPointL CPopupSlider::GetMinSize() const
{
    return fFace.SizeAround(fIcons.Width() ? fIcons.Size() : fFace.DefaultInterior());
}

void CPopupSlider::Draw(const CViewState& state)
{
    const EButtonState look = MakeButtonState(IsAble(), IsActive(), fIsPopupShown, fHasRollover);
    const CRectL interior = fFace.Draw(*this, state, look, EButtonValue::Off);
    if (interior.IsEmpty())
        return;
    const CPointL middle(interior.left + interior.Width() / 2, interior.top + interior.Height() / 2);
    state.GetDrawPort()->Plot(fIcons.ButtonState(look), middle + fIconOffset, 0.5, 0.5);
}

void CPopupSlider::SetState(bool isPopupShown, bool hasRollover)
{
    if (isPopupShown == fIsPopupShown && hasRollover == fHasRollover)
        return;
    fIsPopupShown = isPopupShown;
    fHasRollover = hasRollover;
    RedrawContent(ERepaint::Now);
}

void CPopupSlider::MouseEnter(const CMouseState&)
{
    SetState(fIsPopupShown, true);
}

void CPopupSlider::MouseMove(const CMouseState&)
{
    SetState(fIsPopupShown, true);
}

void CPopupSlider::MouseMoveContextual(const CMouseState&)
{
    SetState(fIsPopupShown, true);
}

void CPopupSlider::MouseLeave()
{
    SetState(fIsPopupShown, false);
}

CPointL CPopupSlider::CalcPopupLocation() const
{
    const CRectL& bounds = GetBounds();
    CPointL at(bounds.left + Saturate<int32_t>(bounds.Width() * fPopupX),
        bounds.top + Saturate<int32_t>(bounds.Height() * fPopupY));
    LocalToGlobal(at);
    const CRectL screen = VisibleScreen(*this);
    const CPointL size = fPopup->PopupSize();
    return { KeepBetween(at.x, size.x, screen.left, screen.right),
        KeepBetween(at.y, size.y, screen.top, screen.bottom) };
}

void CPopupSlider::Click(const CMouseClick& click)
{
    if (!IsAble() || !IsActive() || !GetBounds().ContainsPixel(click.Where())) {
        CPopup::ClosePopupsAbove(dynamic_cast<CPopup*>(GetWindow()), false);
        return;
    }
    if (!fPopup)
        fPopup = new CSliderPopup(*this, fPositions, kID_PopupSliderPopup, fSize, fOrient, fTick, fValue,
            fMinimum, fMaximum, fMinorIncrement, fMajorIncrement);
    if (fPopup->IsOpen()) {
        CPopup::ClosePopupsTo(fPopup, false);
        SetState(false, fHasRollover);
        return;
    }
    SetState(true, fHasRollover);
    CPointL where = click.Where();
    LocalToGlobal(where);
    fPopup->SetValueAndLimits(fValue, fMinimum, fMaximum);
    // After a quick click it stays open.
    if (fPopup->PopupWithClick(click.At(where), CalcPopupLocation(), fMenuX, fMenuY, CastF)) {
        CPopup::ClosePopupsTo(fPopup, false);
        SetState(false, fHasRollover);
    }
}

bool CPopupSlider::HandleCommand(const CCommandMessage& command)
{
    if (!fPopup || command.ID() != kMsg_PopupClosed || command.Sender() != fPopup)
        return CPane::HandleCommand(command);
    SetState(false, fHasRollover);
    return true;
}

bool CPopupSlider::HandleValue(const CValueMessage& message)
{
    const auto* number = dynamic_cast<const CValMsg<CNumber>*>(&message);
    if (!number || message.ID() != kID_PopupSliderPopup)
        return CPane::HandleValue(message);
    fValue = number->Current();
    PassOn(*number);
    return true;
}

} // namespace Teskar
