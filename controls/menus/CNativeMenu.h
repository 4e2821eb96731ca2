#pragma once

#include "platform/controls/NSMenu.h"

namespace Teskar {

class CMenu;

/// The platform's side of a menu, or of the list of a pop-up button, which has none. It may outlive the menu.
class CNativeMenu : public platform::NSMenu {
public:
    explicit CNativeMenu(CMenu* menu = nullptr, std::string title = {});

    void Forget() { fMenu = nullptr; }

    void menuNeedsUpdate(NSMenu* menu) override;
    void menuWillOpen() override;
    void menuDidClose() override;
    bool performKeyEquivalent(platform::NSEvent* event) override;

private:
    void UpdateMenu();

    CMenu* fMenu;
};

} // namespace Teskar
