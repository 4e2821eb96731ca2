#pragma once

#include "platform/controls/NSControl.h"

namespace platform {

class NSMenu;

/// Shows the selected item of a menu, and lets the user choose another one.
class NSPopUpButton : public NSControl {
public:
    using NSControl::NSControl;
    ~NSPopUpButton() override;

    NSMenu* menu() const { return fMenu; }
    /// Retained; may be shared with others. Null takes it away.
    void setMenu(NSMenu* menu);
    void selectItemAtIndex(int index);
    int objectValue() const override { return fSelectedIndex; }
    void setObjectValue(int index) override { selectItemAtIndex(index); }

    void drawRect(const NSRect& rect) override;
    /// Opens the menu. Returns when it has closed, the choice is selected and the action has run.
    void mouseDown(NSEvent* event) override;

private:
    void ShowPressed(bool isPressed);

    NSMenu* fMenu = nullptr;
    int fSelectedIndex = 0;
    bool fIsPressed = false;
};

} // namespace platform
