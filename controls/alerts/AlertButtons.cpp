#include "controls/alerts/AlertButtons.h"

#include "views/ViewIds.h"

namespace Teskar {

namespace {

using Buttons = std::array<CAlertButtonText, 4>;

constexpr CAlertButtonText kOK{ &kAlert_OK, "$$$/Teskar/SystemAlert/OK=OK" };
constexpr CAlertButtonText kCancel{ &kAlert_Cancel, "$$$/Teskar/SystemAlert/Cancel=Cancel" };
constexpr CAlertButtonText kYes{ &kAlert_Yes, "$$$/Teskar/SystemAlert/Yes=Yes" };
constexpr CAlertButtonText kNo{ &kAlert_No, "$$$/Teskar/SystemAlert/No=No" };
constexpr CAlertButtonText kAll{ &kAlert_All, "$$$/Teskar/SystemAlert/YesToAll=Yes to All" };
constexpr CAlertButtonText kRetry{ &kAlert_Retry, "$$$/Teskar/SystemAlert/Retry=Retry" };
constexpr CAlertButtonText kAbort{ &kAlert_Abort, "$$$/Teskar/SystemAlert/Abort=Abort" };
constexpr CAlertButtonText kIgnore{ &kAlert_Ignore, "$$$/Teskar/SystemAlert/Ignore=Ignore" };
constexpr CAlertButtonText kSave{ &kAlert_Save, "$$$/Teskar/SystemAlert/Save=Save" };
constexpr CAlertButtonText kDontSave{ &kAlert_DontSave, "$$$/Teskar/SystemAlert/DontSave=Don^}t Save" };
constexpr CAlertButtonText kApply{ &kAlert_Apply, "$$$/Teskar/SystemAlert/Apply=Apply" };
constexpr CAlertButtonText kDontApply{ &kAlert_DontApply, "$$$/Teskar/SystemAlert/DontApply=Don^}t Apply" };

/// Any other style gets the buttons of the first entry.
constexpr struct {
    EAlertStyle style;
    Buttons buttons;
} kStyles[] = {
    { EAlertStyle::OK, { kOK } },
    { EAlertStyle::OKCancel, { kOK, kCancel } },
    { EAlertStyle::YesNo, { kYes, kNo } },
    { EAlertStyle::YesCancelNo, { kYes, kCancel, kNo } },
    { EAlertStyle::RetryCancel, { kRetry, kCancel } },
    { EAlertStyle::RetryAbortIgnore, { kRetry, kAbort, kIgnore } },
    { EAlertStyle::SaveCancelNo, { kSave, kCancel, kDontSave } },
    { EAlertStyle::ApplyDontApply, { kApply, kDontApply } },
    { EAlertStyle::ApplyCancelDontApply, { kApply, kCancel, kDontApply } },
    { EAlertStyle::YesCancelAllNo, { kYes, kCancel, kAll, kNo } },
};

} // namespace

const Buttons& AlertButtonsOf(EAlertStyle style)
{
    for (const auto& known : kStyles) {
        if (known.style == style)
            return known.buttons;
    }
    return kStyles[0].buttons;
}

} // namespace Teskar
