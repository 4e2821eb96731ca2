/*
 * Implements a push button that registers itself with its window, which keeps track of the OK and
 * Cancel buttons. Both constructors end in Construct(), which creates the native button only if
 * there is a window. DestructPane() undoes these links before the base class is torn down. Clicks
 * arrive through CSystemButton, pass ConfirmAction() and leave as a command from ButtonClicked().
 */
#include "controls/buttons/CPushButton.h"

#include "app/CCommandMessage.h"
#include "controls/buttons/CNativePushButton.h"
#include "graphics/CButtonGraphic.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/HITheme.h"
#include "views/windows/CWindow.h"

#include <algorithm>

namespace Teskar {

const CObjID kID_DefaultOK("teskar/default/ok");
const CObjID kID_DefaultCancel("teskar/default/cancel");

namespace {

const CPaneBuilder<CPushButton> gPushButtonBuilder("CPushButton");

constexpr int32_t kPadHeight = 8;
constexpr int32_t kMinimumPushButtonWidth = 80;

CRectL PushButtonInsets()
{
    return ThemeButtonOutset(platform::kThemePushButton, {});
}

} // namespace

CPushButton::CPushButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, const CString& title, bool isOK, bool isCancel)
    : CSystemButton(parent, frame, PushButtonInsets(), options, binding, id, font, EButtonKind::Push)
    , fIsOK(isOK)
    , fIsCancel(isCancel)
{
    Construct(title);
}

CPushButton::CPushButton(CView& parent, CJorvane& layout)
    : CSystemButton(parent, layout, PushButtonInsets(), KivPushButtonFont(layout), EButtonKind::Push)
    , fIsOK(KivDefaultButton(layout, false))
    , fIsCancel(KivCancelButton(layout, false))
{
    Construct(KivButtonLabel(layout, {}));
}

CPushButton::~CPushButton()
{
    DestructPane();
}

void CPushButton::DestructPane() noexcept
{
    if (CWindow* window = GetWindow())
        window->RemovePushButton(this);
    // A click that is still being handled can keep the native button running after this object is
    // gone, so its pointer back to here is cleared.
    if (auto* button = static_cast<CNativePushButton*>(NativeControl()))
        button->Forget();
    CSystemButton::DestructPane();
}

void CPushButton::Construct(const CString& title)
{
    CWindow* window = GetWindow();
    // Without a window, NativeButton() stays null, and SetDefaultState() then does nothing.
    if (!window)
        return;
    const auto button = CRetained<platform::NSButton>::Adopt(new CNativePushButton(*this));
    InitializeButton(button, platform::NSButtonType::MomentaryPushIn, title);
    if (fIsOK)
        window->GetOSWindow()->setDefaultButtonCell(button.Get());
    else if (fIsCancel)
        button->setKeyEquivalent("\x1B");
    window->AddPushButton(this);
}

void CPushButton::Measure(CContext& context, CJorvane& layout)
{
    // The label is measured as it's shown, without the accelerator mark. The paddings passed here
    // are defaults for layouts that give none: a line height of 16 makes the button 16 + 8 = 24
    // high, and a small font of 13 makes it 13 + 6 = 19.
    const CFont font = KivPushButtonFont(layout);
    SetOpenMeasure(layout.fWidth, [&] {
        CString label = KivButtonLabel(layout, {});
        return context.StringWidth(label.ConvertZString().RemoveAccelerator(), font)
            + KivPadWidth(layout, DefaultWidth());
    });
    SetOpenMeasure(layout.fHeight, [&] {
        return font.Metrics().LineHeight() + KivPadHeight(layout, IsSmallControlFont(font) ? 6 : kPadHeight);
    });
    CSystemButton::Measure(context, layout);
}

void CPushButton::MakeOKButton()
{
    if (CWindow* window = GetWindow()) {
        window->SetDefaultOKButton(this);
        window->UpdateDefaultButton();
    }
}

void CPushButton::MakeCancelButton()
{
    if (CWindow* window = GetWindow())
        window->SetDefaultCancelButton(this);
}

void CPushButton::SetDefaultState(bool isDefault)
{
    // Without a native button the new state isn't recorded either, so a later call with the same
    // value still takes effect.
    if (isDefault == fIsDefault || !NativeButton())
        return;
    fIsDefault = isDefault;
    const CWindow* window = GetWindow();
    // A window has a single default cell, so only the button that becomes the default sets it. The
    // one that loses the state just records that.
    if (isDefault && window && window->GetOSWindow())
        window->GetOSWindow()->setDefaultButtonCell(NativeButton());
}

bool CPushButton::ConfirmAction()
{
    // While surrenders are suppressed, the field isn't asked at all.
    return DoesSupressSurrenders() || CMessenger::ConfirmBullseyeSurrender(false);
}

void CPushButton::ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time)
{
    SendCommand(CCommandMessage(this, modifiers, time, ID()));
}

CRectL CPushButton::GetControlFrame() const
{
    CRectL frame = CSystemButton::GetControlFrame();
    const CView* parent = GetParent();
    if (!parent)
        return frame;
    CRectL bounds = parent->GetBounds();
    parent->LocalToPort(bounds);
    // The width is cut to the parent's first, so that moving the button to one edge can't push it
    // out at the other. With a parent from 0 to 100, a frame from 60 to 130 moves to 30 to 100,
    // and one from 20 to 140 shrinks to 0 to 100.
    const int32_t width = std::min(frame.Width(), bounds.Width());
    if (frame.left < bounds.left)
        return { bounds.left, frame.top, bounds.left + width, frame.bottom };
    if (frame.right > bounds.right)
        return { bounds.right - width, frame.top, bounds.right, frame.bottom };
    return frame;
}

int32_t CPushButton::DefaultHeight(const CFont& font)
{
    return font.Metrics().LineHeight() + kPadHeight;
}

int32_t CPushButton::DefaultWidth()
{
    const CRectL inset = ThemeButtonInset(platform::kThemePushButton, {});
    return std::max(14, inset.left + inset.right);
}

CPointL CPushButton::GetMinSize() const
{
    // The title can't be measured without a port.
    if (!GetDrawPort())
        return {};
    return { TitleWidth() + DefaultWidth(), DefaultHeight(GetControlFont()) };
}

CPointL CPushButton::GetDefaultSize() const
{
    const CPointL size = GetMinSize();
    // Short titles still get a button of the usual width: a title of 40 with 24 for the borders
    // needs 64 and gets 80.
    return { std::max(size.x, kMinimumPushButtonWidth), size.y };
}

} // namespace Teskar
