#include "controls/alerts/CMessageAlert.h"

#include "app/CCommandMessage.h"
#include "app/CMenuMessage.h"
#include "app/CValueMessage.h"
#include "app/CommandIds.h"
#include "app/DisposeLater.h"
#include "controls/alerts/AlertButtons.h"
#include "controls/buttons/CCheckButton.h"
#include "controls/buttons/CPushButton.h"
#include "controls/CStaticText.h"
#include "controls/fields/CEditString.h"
#include "graphics/CDrawTools.h"
#include "graphics/CRetained.h"
#include "graphics/CSystemPort.h"
#include "platform/drawing/IconServices.h"
#include "views/CViewState.h"
#include "views/ViewIds.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr int32_t kMargin = 20;
constexpr int32_t kTopMargin = 15;
constexpr int32_t kIconSize = 64;
/// The left margin of texts beside an icon
constexpr int32_t kIconSpace = 95;
constexpr int32_t kButtonGap = 16;
constexpr int32_t kMinimumButtonWidth = 80;
/// Between the texts and the buttons
constexpr int32_t kTextGap = 8;
constexpr int32_t kPromptSpace = 40;
constexpr int32_t kPromptGap = 10;
/// Between the message and the information below it
constexpr int32_t kInformationGap = 7;
/// How much taller a text's pane is than the text
constexpr int32_t kMessageSpare = 6;
constexpr int32_t kInformationSpare = 2;
/// The minimum height for texts, so that small alerts look alike
constexpr int32_t kMinimumTextHeight = 32;

CString LocalText(CString text)
{
    text.ConvertZString();
    return text;
}

uint32_t SystemIcon(EAlertIcon icon)
{
    switch (icon) {
    case EAlertIcon::Caution:
        return platform::kAlertCautionIcon;
    case EAlertIcon::Stop:
        return platform::kAlertStopIcon;
    default:
        return platform::kAlertNoteIcon;
    }
}

CFlags<uint32_t> FeaturesFor(const CAlertExtras& extras)
{
    CFlags<uint32_t> features = kWin_CanMove | kWin_CanTarget | kWin_ResolutionIndependent;
    features.Set(kWin_CanBullseye, !extras.hasPrompt);
    return features;
}

} // namespace

CMessageAlert::CMessageAlert(CExecutable* owner, EAlertStyle style, EAlertIcon icon, const CString& message,
    const CString& information, const CString& title, const CAlertExtras& extras)
    : CAlert(owner, FeaturesFor(extras), {}, kID_NULL)
    , fIcon(icon)
    , fMessage(LocalText(message))
    , fInformation(LocalText(information))
    , fTitle(LocalText(title))
    , fExtras(extras)
    , fCheckLabel(LocalText("$$$/Teskar/Alert/DontShowAgain=Don^}t show again"))
    , fCancelButton(kAlert_Cancel)
{
    const auto& buttons = AlertButtonsOf(style);
    for (size_t i = 0; i < buttons.size(); ++i) {
        if (buttons[i].id)
            fButtons[i] = { .id = *buttons[i].id, .label = LocalText(buttons[i].text) };
    }
    fSize = { 320, 127 };
    if (extras.hasCheckBox || icon != EAlertIcon::None)
        fSize.x += 75;
    if (fButtons[2].id)
        fSize.x += 55;
    if (fButtons[3].id)
        fSize.x += 45;
    if (extras.hasCheckBox)
        fSize.x += (fButtons[1].id ? 30 : 20) + (fButtons[2].id ? 20 : 0);
    if (extras.hasPrompt)
        fSize.y += kPromptSpace - kTextGap;
}

CMessageAlert::~CMessageAlert()
{
    DestructWindow();
}

void CMessageAlert::SetButtonLabel(CObjID id, const CString& label)
{
    const auto button = std::find_if(
        fButtons.begin(), fButtons.end(), [=](const CAlertButton& candidate) { return candidate.id == id; });
    if (button != fButtons.end())
        button->label = LocalText(label);
}

void CMessageAlert::SetDoNotShowAgainLabel(const CString& label)
{
    fCheckLabel = LocalText(label);
}

void CMessageAlert::SetPromptText(const CString& text)
{
    fPromptText = LocalText(text);
}

void CMessageAlert::SetDoNotShowAgain(bool checked)
{
    fExtras.isChecked = checked;
    if (fCheckBox)
        fCheckBox->Set(checked);
}

CPushButton* CMessageAlert::ButtonFromID(CObjID id) const
{
    for (const CAlertButton& button : fButtons) {
        if (button.id == id)
            return button.pane;
    }
    return nullptr;
}

CObjID CMessageAlert::RunAlert(bool* doNotShowAgain)
{
    fResult = kID_NULL;
    if (doNotShowAgain)
        SetDoNotShowAgain(*doNotShowAgain);
    SetWindowState(CWindowState(0, fSize, kUpperMiddle));
    Run();
    if (doNotShowAgain)
        *doNotShowAgain = fExtras.isChecked;
    return fResult;
}

// Building

void CMessageAlert::DoBuild()
{
    CAlert::DoBuild();
    if (fTitle.NotEmpty())
        SetTitle(fTitle);
    MakeSpaceForButtons();
    const int32_t buttonsTop = GetBounds().bottom - kMargin - CPushButton::DefaultHeight(PushButtonFont());
    BuildTexts(buttonsTop);
    BuildButtons(buttonsTop);
    FitHeight();
}

int32_t CMessageAlert::TextLeft() const
{
    return GetBounds().left + (fIcon == EAlertIcon::None ? kMargin : kIconSpace);
}

/// 0 if the button doesn't exist or has no label.
int32_t CMessageAlert::ButtonWidth(const CAlertButton& button) const
{
    if (!button.id || button.label.IsEmpty())
        return 0;
    CString label = button.label;
    const int32_t width = StringWidth(label.RemoveAccelerator(), PushButtonFont());
    return std::max(width + CPushButton::DefaultWidth(), kMinimumButtonWidth);
}

int32_t CMessageAlert::CheckBoxWidth() const
{
    if (!fExtras.hasCheckBox || fCheckLabel.IsEmpty())
        return 0;
    return CCheckButton::DefaultWidth() + StringWidth(fCheckLabel, ControlFont());
}

void CMessageAlert::MakeSpaceForButtons()
{
    int32_t total = -kButtonGap;
    for (const CAlertButton& button : fButtons) {
        if (const int32_t width = ButtonWidth(button))
            total += width + kButtonGap;
    }
    const int32_t checkWidth = CheckBoxWidth();
    const int32_t left = checkWidth ? GetBounds().left + kMargin + checkWidth + kButtonGap : TextLeft();
    const int32_t missing = total - (GetBounds().right - kMargin - left);
    if (missing > 0)
        PositionDelta({ -(missing / 2), 0, missing - missing / 2, 0 });
}

void CMessageAlert::BuildTexts(int32_t buttonsTop)
{
    const int32_t left = TextLeft();
    const int32_t top = GetBounds().top + kTopMargin;
    const int32_t right = GetBounds().right - kMargin;
    const int32_t bottom = buttonsTop - (fExtras.hasPrompt ? kPromptSpace : kTextGap);
    const auto make = [&](const CString& text, const CFont& font, uint32_t binding) {
        return new CStaticText(*this, { left, top, right, bottom }, 0, binding, kID_NULL, text, font,
            ETextAlign::Default, ETextAlign::Default, true);
    };
    fMessageText = make(fMessage, LabelFont(), kBind_Sizeable);
    if (fInformation.NotEmpty())
        fInformationText
            = make(fInformation, CDrawTools::Get()->Font_UISmall(), kBind_XSizeable | kBind_Bottom);
    if (!fExtras.hasPrompt)
        return;
    const int32_t promptTop = bottom + kPromptGap;
    const int32_t height = CEditString::DefaultHeight(ControlFont().Metrics(), 1, true);
    fPrompt = new CEditString(*this, { left, promptTop, right, promptTop + height }, { 1, 1, 1, 1 },
        kView_TabStop, kBind_XSizeable | kBind_Bottom, kAlert_PromptEdit, 0, ControlFont(),
        ETextAlign::Default, 0);
    fPrompt->SetString(fPromptText);
}

void CMessageAlert::BuildButtons(int32_t top)
{
    const int32_t bottom = GetBounds().bottom - kMargin;
    const int32_t checkWidth = CheckBoxWidth();
    if (checkWidth) {
        // Its text is level with those of the buttons.
        const int32_t left = GetBounds().left + kMargin;
        const int32_t height = CCheckButton::DefaultHeight();
        const int32_t checkTop = (top + bottom - height) / 2;
        fCheckBox = new CCheckButton(*this, { left, checkTop, left + checkWidth, checkTop + height }, 0,
            kBind_FixedBottomLeft, kAlert_DoNotShowAgain, ControlFont(), fCheckLabel,
            fExtras.isChecked ? EButtonValue::On : EButtonValue::Off);
    }
    int32_t right = GetBounds().right - kMargin;
    const auto make = [&](CAlertButton& button, int32_t left, uint32_t binding) {
        button.pane = new CPushButton(*this, { left, top, left + ButtonWidth(button), bottom }, 0, binding,
            button.id, PushButtonFont(), button.label, button.id == fExtras.defaultButton,
            button.id == fCancelButton);
    };
    // From right to left
    constexpr size_t kOrder[] = { 0, 2, 3, 1 };
    constexpr size_t kDefaultOrder[] = { 0, 1, 2, 3 };
    const bool isOneRow = fButtons[3].id || fExtras.isEvenSpaced;
    for (const size_t index : isOneRow ? kOrder : kDefaultOrder) {
        CAlertButton& button = fButtons[index];
        const int32_t width = ButtonWidth(button);
        if (width == 0)
            continue;
        if (index == 2 && !isOneRow && !checkWidth) {
            make(button, TextLeft(), kBind_FixedBottomLeft);
            continue;
        }
        make(button, right - width, kBind_FixedBottomRight);
        right -= width + kButtonGap;
    }
}

/// Makes the alert as high as its texts need.
void CMessageAlert::FitHeight()
{
    const int32_t informationHeight
        = fInformationText ? fInformationText->GetDefaultSize().y + kInformationSpare + kInformationGap : 0;
    int32_t needed = fMessageText->GetDefaultSize().y + kMessageSpare + informationHeight;
    if (!fExtras.hasPrompt)
        needed = std::max(needed, kMinimumTextHeight);
    if (fIcon != EAlertIcon::None)
        needed = std::max(needed, kIconSize);
    SizeDelta(0, needed - fMessageText->GetView().Height());
    if (!fInformationText)
        return;
    CRectL frame = fMessageText->GetEnclosureView();
    frame.top = frame.bottom - informationHeight + kInformationGap;
    fInformationText->SetEnclosureView(frame);
    frame = fMessageText->GetEnclosureView();
    frame.bottom -= informationHeight;
    fMessageText->SetEnclosureView(frame);
}

void CMessageAlert::DoDispose()
{
    const std::vector<CPane*> children(Children());
    for (CPane* child : children)
        DisposeLater(child);
    for (CAlertButton& button : fButtons)
        button.pane = nullptr;
    fMessageText = fInformationText = nullptr;
    fPrompt = nullptr;
    fCheckBox = nullptr;
    CAlert::DoDispose();
}

void CMessageAlert::Draw(const CViewState& state)
{
    CAlert::Draw(state);
    if (fIcon == EAlertIcon::None)
        return;
    const auto icon = CRetained<platform::OpaqueIconRef>::Adopt(platform::GetIconRef(SystemIcon(fIcon)));
    if (!icon)
        return;
    const int32_t left = GetBounds().left + kMargin;
    const int32_t top = GetBounds().top + kTopMargin;
    state.GetDrawPort()->Plot(icon.Get(), { left, top, left + kIconSize, top + kIconSize },
        platform::kAlignAbsoluteCenter,
        IsAble() && IsActive() ? platform::kTransformNone : platform::kTransformDisabled, 0);
}

// User input

void CMessageAlert::Cancel()
{
    const CButtonControl* const button = GetCancelButton();
    fResult = button ? button->ID() : kID_NULL;
    CAlert::Cancel();
}

CView* CMessageAlert::InitTabStop()
{
    return fPrompt ? fPrompt : CAlert::InitTabStop();
}

CButtonControl* CMessageAlert::GetCancelButton() const
{
    CButtonControl* const button = CAlert::GetCancelButton();
    const CAlertButton& second = fButtons[1];
    if (button || !fCancelButton || !second.id || second.id == fExtras.defaultButton)
        return button;
    return second.pane;
}

bool CMessageAlert::HandleCommand(const CCommandMessage& command)
{
    const auto isMeant = [&](const CAlertButton& button) { return button.id && button.id == command.ID(); };
    if (std::none_of(fButtons.begin(), fButtons.end(), isMeant))
        return CAlert::HandleCommand(command);
    fResult = command.ID();
    SetClosing(true);
    return true;
}

bool CMessageAlert::HandleValue(const CValueMessage& value)
{
    if (value.ID() == kAlert_PromptEdit && fPrompt) {
        fPromptText = fPrompt->GetString();
        return true;
    }
    if (value.ID() != kAlert_DoNotShowAgain)
        return CAlert::HandleValue(value);
    if (const auto* const button = dynamic_cast<const CValMsg<EButtonValue>*>(&value))
        fExtras.isChecked = button->Current() == EButtonValue::On;
    return true;
}

bool CMessageAlert::HandleMenu(const CMenuMessage& message)
{
    if (!fExtras.hasPrompt || message.ID() != kMenu_Edit)
        return CAlert::HandleMenu(message);
    message.SetEnabled(true);
    return true;
}

} // namespace Teskar
