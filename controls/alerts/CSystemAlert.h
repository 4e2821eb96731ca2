#pragma once

#include "foundation/CObjID.h"
#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

/// The buttons of an alert, default button first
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

/// The platform's standard alert.
class CSystemAlert {
public:
    /// Waits for the user and returns which button was pressed, by its position: `kAlert_OK` for the default
    /// button, `kAlert_Cancel` for the second one, `kAlert_Other` for the third. Texts can be keys of
    /// localised texts.
    static CObjID Run(EAlertStyle style, EAlertIcon icon, const CString& message, const CString& information,
        const CString& title);
};

/// Shows an error with an OK button. For `Hooks().showAlert`.
void ShowFailureAlert(const CString& message, const CString& information, const CString& title);

} // namespace Teskar
