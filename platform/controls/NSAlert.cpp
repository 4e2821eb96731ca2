#include "platform/controls/NSAlert.h"

namespace platform {

NSAlert* NSAlert::alertWithMessageText(std::string message, std::string defaultButton,
    std::string alternateButton, std::string otherButton, std::string informativeText)
{
    auto* alert = new NSAlert;
    alert->fMessage = std::move(message);
    alert->fDefaultButton = std::move(defaultButton);
    alert->fAlternateButton = std::move(alternateButton);
    alert->fOtherButton = std::move(otherButton);
    alert->fInformativeText = std::move(informativeText);
    alert->autorelease();
    return alert;
}

int NSAlert::runModal()
{
    return NSAlertAlternateReturn;
}

} // namespace platform
