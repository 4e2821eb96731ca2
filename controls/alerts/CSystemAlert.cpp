#include "controls/alerts/CSystemAlert.h"

#include "app/CCursor.h"
#include "platform/controls/NSAlert.h"
#include "views/CDesktop.h"
#include "views/ViewIds.h"

namespace Teskar {

namespace {

constexpr const char* kOK = "$$$/Teskar/SystemAlert/OK=OK";
constexpr const char* kCancel = "$$$/Teskar/SystemAlert/Cancel=Cancel";
constexpr const char* kYes = "$$$/Teskar/SystemAlert/Yes=Yes";
constexpr const char* kNo = "$$$/Teskar/SystemAlert/No=No";
constexpr const char* kRetry = "$$$/Teskar/SystemAlert/Retry=Retry";
constexpr const char* kAbort = "$$$/Teskar/SystemAlert/Abort=Abort";
constexpr const char* kIgnore = "$$$/Teskar/SystemAlert/Ignore=Ignore";
constexpr const char* kSave = "$$$/Teskar/SystemAlert/Save=Save";
constexpr const char* kApply = "$$$/Teskar/SystemAlert/Apply=Apply";
constexpr const char* kDontApply = "$$$/Teskar/SystemAlert/DontApply=Don^}t Apply";

struct Buttons {
    EAlertStyle style;
    const char* first;
    const char* second = "";
    const char* third = "";
};

/// Any other style has the first one's.
constexpr Buttons kButtons[] = {
    { EAlertStyle::OK, kOK },
    { EAlertStyle::OKCancel, kOK, kCancel },
    { EAlertStyle::YesNo, kYes, kNo },
    { EAlertStyle::YesCancelNo, kYes, kCancel, kNo },
    { EAlertStyle::RetryCancel, kRetry, kCancel },
    { EAlertStyle::RetryAbortIgnore, kRetry, kAbort, kIgnore },
    { EAlertStyle::SaveCancelNo, kSave, kCancel, kNo },
    { EAlertStyle::ApplyDontApply, kApply, kDontApply },
    { EAlertStyle::ApplyCancelDontApply, kApply, kCancel, kDontApply },
};

const Buttons& ButtonsOf(EAlertStyle style)
{
    for (const Buttons& buttons : kButtons)
        if (buttons.style == style)
            return buttons;
    return kButtons[0];
}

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

class CModalState {
public:
    CModalState() { CDesktop::Get(true)->EnterModalState(); }
    CModalState(const CModalState&) = delete;
    ~CModalState() { CDesktop::Get(true)->LeaveModalState(); }
};

} // namespace

CObjID CSystemAlert::Run(EAlertStyle style, EAlertIcon icon, const CString& message,
    const CString& information, const CString& title)
{
    const CModalState modal;
    const platform::NSAutoreleasePool pool;
    const Buttons& buttons = ButtonsOf(style);
    auto* alert = platform::NSAlert::alertWithMessageText(Localised(message), Localised(buttons.first),
        Localised(buttons.second), Localised(buttons.third), Localised(information));
    alert->setAlertStyle(PlatformStyle(icon));
    if (title.NotEmpty())
        alert->setTitle(Localised(title));
    ArrowCursor()->Set();
    Beep();
    switch (alert->runModal()) {
    case platform::NSAlertDefaultReturn:
        return kAlert_OK;
    case platform::NSAlertOtherReturn:
        return kAlert_Other;
    default:
        return kAlert_Cancel;
    }
}

void ShowFailureAlert(const CString& message, const CString& information, const CString& title)
{
    CSystemAlert::Run(EAlertStyle::OK, EAlertIcon::Stop, message, information, title);
}

} // namespace Teskar
