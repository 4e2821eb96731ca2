#pragma once

#include "platform/NSObject.h"

#include <string>

namespace platform {

enum class NSAlertStyle { Warning = 0, Informational = 1, Critical = 2 };

enum NSAlertReturn { NSAlertDefaultReturn = 1, NSAlertAlternateReturn = 0, NSAlertOtherReturn = -1 };

/// Shows the user a message or question and waits for the answer. Texts are UTF-8 and displayed literally.
class NSAlert : public NSObject {
public:
    /// Only the default button needs a title. It is on the far right, with the alternate button to its left.
    static NSAlert* alertWithMessageText(std::string message, std::string defaultButton,
        std::string alternateButton, std::string otherButton, std::string informativeText);

    void setAlertStyle(NSAlertStyle style) { fStyle = style; }
    /// The title of the alert's window.
    void setTitle(std::string title) { fTitle = std::move(title); }

    /// Returns one of `NSAlertReturn`. Escape means the alternate button, or the default one if there is no
    /// alternate.
    int runModal();

private:
    NSAlert() = default;
    int RunBox(int cancelled);

    std::string fMessage;
    std::string fInformativeText;
    std::string fDefaultButton;
    std::string fAlternateButton;
    std::string fOtherButton;
    std::string fTitle;
    NSAlertStyle fStyle = NSAlertStyle::Warning;
};

} // namespace platform
