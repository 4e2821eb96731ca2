#pragma once

#include "platform/NSObject.h"

#include <string>

namespace platform {

enum class NSAlertStyle { Warning = 0, Informational = 1, Critical = 2 };

enum NSAlertReturn { NSAlertDefaultReturn = 1, NSAlertAlternateReturn = 0, NSAlertOtherReturn = -1 };

/// Tells or asks the user something and waits for the answer. Texts are UTF-8, and literal.
class NSAlert : public NSObject {
public:
    /// Only the default button must have a title. It stands rightmost, the alternate one to its left.
    static NSAlert* alertWithMessageText(std::string message, std::string defaultButton,
        std::string alternateButton, std::string otherButton, std::string informativeText);

    void setAlertStyle(NSAlertStyle style) { fStyle = style; }
    /// Of the alert's window.
    void setTitle(std::string title) { fTitle = std::move(title); }

    /// Answers one of `NSAlertReturn`. Escape is the alternate button, or the only one.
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
