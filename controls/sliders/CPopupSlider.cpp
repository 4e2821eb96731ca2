/*
 * Keeps a number between two limits and shows it as an icon button whose click opens a slider
 * window. Click hands the mouse to the opener, which builds or reuses the window and calls back
 * into CalcPopupLocation once it knows the window's size. What the user does in that window comes
 * back through HandleValue, which stores the number and forwards the message under this control's
 * id. A value set by the program travels the other way, through SetValueAndLimits into the window
 * if it exists.
 */
#include "controls/sliders/CPopupSlider.h"

#include "app/CValueMessage.h"
#include "foundation/ScreenPoints.h"
#include "graphics/CButtonGraphic.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "platform/desktop/NSScreen.h"
#include "platform/desktop/NSWindow.h"
#include "views/CViewState.h"

#include <algorithm>
#include <utility>

namespace Teskar {

const CObjID kID_PopupSliderPopup("teskar/popupSlider/popup");

namespace {

const CPaneBuilder<CPopupSlider> gPopupSliderBuilder("CPopupSlider");

/// The part of the view's screen that isn't covered by bars
CRectL VisibleScreen(const CView& view)
{
    // Without a window, an OS window or a screen for it, the first screen in the list stands in,
    // so the list must not be empty.
    const CWindow* window = view.GetWindow();
    const auto screen = window && window->GetOSWindow() ? window->GetOSWindow()->screen() : std::nullopt;
    return TranslateScreenCGtoCRect((screen ? *screen : platform::NSScreen::screens().front()).visibleFrame);
}

/// Moves the middle of a span of this length just enough for the span to fit between two ends.
int32_t KeepBetween(int32_t middle, int32_t length, int32_t start, int32_t end)
{
    // With length 100 between 0 and 1000, the middle is held between 50 and 950. If the span is
    // longer than the room, the end takes precedence: with length 100 between 0 and 80 the result
    // is 30.
    return std::min(std::max(middle, start + length / 2), end - length / 2);
}

} // namespace

CPopupSlider::CPopupSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, EControlSize size, EControlOrient orient, const CSliderTick& tick,
    EButtonStyle style, const CIconSet& icons, const CPointL& iconOffset, int32_t positions, CNumber value,
    CNumber minimum, CNumber maximum, CNumber minorIncrement, CNumber majorIncrement)
    : CHoverPane(parent, frame, options.Bits() | kView_Target | kView_InvalidOnActivate, binding, id)
    , CSliderControl(value, minimum, maximum)
    , fFace(style)
    , fIcons(icons)
    , fIconOffset(iconOffset)
    , fOpener(kID_PopupSliderPopup, size, orient, tick, positions, minorIncrement, majorIncrement)
{
    // The base constructor stores the three numbers as given, so limits in the wrong order or a
    // value outside them are corrected here.
    CheckValues();
}

CPopupSlider::CPopupSlider(CView& parent, CJorvane& layout)
    : CHoverPane(parent, layout, KivFrame(layout, &parent),
        KivViewOptions(layout, {}, kView_Target | kView_InvalidOnActivate), KivViewBinding(layout, {}),
        KivViewID(layout, {}))
    , CSliderControl(KivSliderValue(layout, 0), KivSliderMin(layout, 0), KivSliderMax(layout, 0))
    , fFace(layout)
    , fIcons(KivIconSet(layout))
    , fIconOffset(KivIconOffset(layout, {}))
    , fOpener(kID_PopupSliderPopup, KivControlSize(layout, EControlSize::Normal),
          KivControlOrient(layout, EControlOrient::Default), layout)
    , fPopupX(KivPopupPosX(layout, 0))
    , fPopupY(KivPopupPosY(layout, 1))
    , fMenuX(KivMenuPosX(layout, 0))
    , fMenuY(KivMenuPosY(layout, 0))
{
    CheckValues();
}

void CPopupSlider::Measure(CContext& context, CJorvane& layout)
{
    CButtonFace::Measure(layout);
    CHoverPane::Measure(context, layout);
}

void CPopupSlider::SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum)
{
    fValue = value;
    fMinimum = minimum;
    fMaximum = maximum;
    // Must come before the popup is updated, so that both hold the same corrected numbers.
    CheckValues();
    if (CSliderPopup* popup = fOpener.Popup())
        popup->SetValueAndLimits(fValue, fMinimum, fMaximum);
}

void CPopupSlider::SetPosition(double popupX, double popupY, double menuX, double menuY)
{
    // These are read when the slider is opened, so a change doesn't move a window that is already
    // open.
    fPopupX = popupX;
    fPopupY = popupY;
    fMenuX = menuX;
    fMenuY = menuY;
}

CPointL CPopupSlider::GetMinSize() const
{
    // An icon set of zero width would leave nothing to wrap the face around, so the default
    // interior of the face is used instead.
    return fFace.SizeAround(fIcons.Width() ? fIcons.Size() : fFace.DefaultInterior());
}

void CPopupSlider::Draw(const CViewState& state)
{
    // The open state is part of the look, which is why the opener redraws this pane both after
    // opening the slider and when told that it has closed.
    const EButtonState look = MakeButtonState(IsAble(), IsActive(), fOpener.IsOpen(), fHasRollover);
    const CRectL interior = fFace.Draw(*this, state, look, EButtonValue::Off);
    if (interior.IsEmpty())
        return;
    const CPointL middle(interior.left + interior.Width() / 2, interior.top + interior.Height() / 2);
    state.GetDrawPort()->Plot(fIcons.ButtonState(look), middle + fIconOffset, 0.5, 0.5);
}

void CPopupSlider::ShowHover(bool isOver)
{
    // The new state is stored in the same step as the comparison, and a repeated report of the
    // same state costs no redraw.
    if (isOver != std::exchange(fHasRollover, isOver))
        RedrawContent(ERepaint::Now);
}

CPointL CPopupSlider::CalcPopupLocation(const CPointL& size) const
{
    const CRectL& bounds = GetBounds();
    // For a button of 80 by 20 pixels at the origin, the default fractions 0 and 1 give the point
    // (0, 20), its bottom left corner.
    CPointL at(bounds.left + Saturate<int32_t>(bounds.Width() * fPopupX),
        bounds.top + Saturate<int32_t>(bounds.Height() * fPopupY));
    LocalToGlobal(at);
    const CRectL screen = VisibleScreen(*this);
    return { KeepBetween(at.x, size.x, screen.left, screen.right) - Saturate<int32_t>(size.x * fMenuX),
        KeepBetween(at.y, size.y, screen.top, screen.bottom) - Saturate<int32_t>(size.y * fMenuY) };
}

void CPopupSlider::Click(const CMouseClick& click)
{
    fOpener.Click(*this, GetBounds(), click, [this](const CPointL& size) { return CalcPopupLocation(size); });
}

bool CPopupSlider::HandleCommand(const CCommandMessage& command)
{
    return fOpener.HandleCommand(*this, command) || CHoverPane::HandleCommand(command);
}

bool CPopupSlider::HandleValue(const CValueMessage& message)
{
    const auto* number = dynamic_cast<const CValMsg<CNumber>*>(&message);
    if (!number || message.ID() != kID_PopupSliderPopup)
        return CHoverPane::HandleValue(message);
    // Stored before the message is sent on, so that a receiver that calls GetValue gets the new
    // number. The popup isn't updated, since the number came from there.
    fValue = number->Current();
    PassOn(*number);
    return true;
}

} // namespace Teskar
