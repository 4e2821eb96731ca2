/*
 * Shows a modal alert through the platform's NSAlert and translates the answer into a button id by
 * position. The modal state and the autorelease pool are scoped objects, so both last until the
 * answer has been read, and both end on whichever return is taken.
 */
#include "controls/alerts/CSystemAlert.h"

#include "app/CCursor.h"
#include "controls/alerts/AlertButtons.h"
#include "platform/controls/NSAlert.h"
#include "views/CDesktop.h"
#include "views/ViewIds.h"

namespace Teskar {

namespace {

platform::NSAlertStyle PlatformStyle(EAlertIcon icon)
{
    switch (icon) {
    case EAlertIcon::Warning:
    case EAlertIcon::Caution:
        return platform::NSAlertStyle::Warning;
    case EAlertIcon::Stop:
        return platform::NSAlertStyle::Critical;
    default:
        return platform::NSAlertStyle::Informational;
    }
}

// Ties leaving the modal state to the end of a scope. Copying is deleted because a second
// destructor would leave the state twice.
class CModalState {
public:
    CModalState() { CDesktop::Get()->EnterModalState(); }
    CModalState(const CModalState&) = delete;
    ~CModalState() { CDesktop::Get()->LeaveModalState(); }
};

} // namespace

CObjID CSystemAlert::Run(EAlertStyle style, EAlertIcon icon, const CString& message,
    const CString& information, const CString& title)
{
    // The platform call below has room for three buttons, so this style is reduced to a plain OK
    // before any button text is looked up.
    if (style == EAlertStyle::YesCancelAllNo)
        style = EAlertStyle::OK;
    const CModalState modal;
    const platform::NSAutoreleasePool pool;
    const auto& buttons = AlertButtonsOf(style);
    // Where the message alert says "Don't Save", this one just says "No".
    const char* const third
        = AlertButtonsOf(style == EAlertStyle::SaveCancelNo ? EAlertStyle::YesCancelNo : style)[2].text;
    auto* alert = platform::NSAlert::alertWithMessageText(Localized(message), Localized(buttons[0].text),
        Localized(buttons[1].text), Localized(third), Localized(information));
    alert->setAlertStyle(PlatformStyle(icon));
    if (title.NotEmpty())
        alert->setTitle(Localized(title));
    ArrowCursor()->Set();
    Beep();
    switch (alert->runModal()) {
    case platform::NSAlertDefaultReturn:
        return kAlert_OK;
    case platform::NSAlertOtherReturn:
        return kAlert_Other;
    // Besides the second button, this catches other return codes, so an unexpected end counts as
    // Cancel.
    default:
        return kAlert_Cancel;
    }
}

void ShowFailureAlert(const CString& message, const CString& information, const CString& title)
{
    CSystemAlert::Run(EAlertStyle::OK, EAlertIcon::Stop, message, information, title);
}

} // namespace Teskar
