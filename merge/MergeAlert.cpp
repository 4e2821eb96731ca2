/*
 * Passes a message to the error reporter if there is no plug-in or it is silent, and otherwise
 * shows it in a caution alert.
 */
#include "merge/MergeAlert.h"

#include "controls/alerts/CMessageAlert.h"
#include "foundation/CReporter.h"
#include "host/CTamrishFilter.h"
#include "views/ViewIds.h"

namespace Project {

void ShowMergeAlert(const Teskar::CString& message, Teskar::CExecutable* owner)
{
    Teskar::CTamrishFilter* const plugin = Teskar::CTamrishFilter::Get();
    // The null test must come first; below, the plug-in also serves as the default owner.
    if (!plugin || plugin->IsSilent()) {
        Teskar::CReporter::Get()->ReportError(Teskar::CError(message, false, true));
        return;
    }
    Teskar::CMessageAlert alert(owner ? owner : plugin, Teskar::EAlertStyle::OK, Teskar::EAlertIcon::Caution,
        message, {}, "$$$/VarnelPlugin/Shared/Lumifuse/UI/LX=Lumifuse",
        { .defaultButton = Teskar::kAlert_OK });
    // Both Return and Escape press the OK button.
    alert.SetCancelButtonID(Teskar::kAlert_OK);
    alert.RunAlert();
}

} // namespace Project
