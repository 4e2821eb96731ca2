#pragma once

#include "platform/controls/NSControl.h"

namespace platform {

enum class NSButtonType { MomentaryPushIn = 7, Switch = 3, Radio = 4 };

enum NSButtonState { NSOffState = 0, NSOnState = 1, NSMixedState = 2 };

/// A push button, check box or radio button. If the mouse is released inside it, it changes its state and
/// then runs its action. Radio buttons don't turn others off.
class NSButton : public NSControl {
public:
    explicit NSButton(const NSRect& frame = {});

    virtual void setButtonType(NSButtonType type);

    int objectValue() const override { return fState; }
    void setObjectValue(int state) override;

    /// Only stored: the button neither displays the key nor responds to it.
    void setKeyEquivalent(const std::string& key) { fKeyEquivalent = key; }
    const std::string& keyEquivalent() const { return fKeyEquivalent; }
    /// Whether it looks like the default button.
    bool isDefault() const { return fIsDefault; }

    void drawRect(const NSRect& rect) override;
    /// Tracks the mouse until it is released.
    void mouseDown(NSEvent* event) override;

private:
    friend class NSWindow;

    void SetPressed(bool isPressed);

    std::string fKeyEquivalent;
    NSButtonType fType = NSButtonType::MomentaryPushIn;
    int fState = NSOffState;
    bool fIsDefault = false;
    bool fIsPressed = false;
};

} // namespace platform
