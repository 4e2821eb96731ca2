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
    /// Retains the menu, which several buttons can share. Null removes it.
    void setMenu(NSMenu* menu);
    void selectItemAtIndex(int index);
    int objectValue() const override { return fSelectedIndex; }
    void setObjectValue(int index) override { selectItemAtIndex(index); }

    void drawRect(const NSRect& rect) override;
    /// Opens the menu. Returns after it has closed, the chosen item has been selected and the action has run.
    void mouseDown(NSEvent* event) override;

private:
    void ShowPressed(bool isPressed);

    NSMenu* fMenu = nullptr;
    int fSelectedIndex = 0;
    bool fIsPressed = false;
};

} // namespace platform
