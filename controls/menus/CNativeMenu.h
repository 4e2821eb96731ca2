#pragma once

#include "platform/controls/NSMenu.h"

namespace Teskar {

class CMenu;

/// The platform's side of a menu, or of the list of a pop-up button, which has none. It may outlive the menu.
class CNativeMenu : public platform::NSMenu {
public:
    explicit CNativeMenu(CMenu* menu = nullptr, std::string title = {});

    /// Null once that has ended.
    CMenu* Menu() const { return fMenu; }
    void Forget() { fMenu = nullptr; }

    void menuNeedsUpdate(NSMenu* menu) override;
    void menuWillOpen() override;
    void menuDidClose() override;

private:
    CMenu* fMenu;
};

} // namespace Teskar
