#pragma once

#include "foundation/CObjID.h"
#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

/// The buttons of an alert, the default one first
enum class EAlertStyle : int32_t {
    OK,
    OKCancel,
    YesNo,
    YesCancelNo,
    RetryCancel,
    RetryAbortIgnore,
    SaveCancelNo,
    ApplyDontApply,
    ApplyCancelDontApply,
    /// Only for message alerts
    YesCancelAllNo,
};

enum class EAlertIcon : int32_t { None, Note, Warning, Caution, Stop };

/// The plain alert of the platform.
class CSystemAlert {
public:
    /// Waits for the answer, and tells the button by its place: `kAlert_OK` for the default one,
    /// `kAlert_Cancel` for the next, `kAlert_Other` for the third. Texts given by their keys are localised.
    static CObjID Run(EAlertStyle style, EAlertIcon icon, const CString& message, const CString& information,
        const CString& title);
};

/// For the reporter's hook: tells a failure with an OK button.
void ShowFailureAlert(const CString& message, const CString& information, const CString& title);

} // namespace Teskar
