#pragma once

#include "platform/controls/NSMenu.h"

namespace Teskar {

class CMenu;

/// The native side of a menu. Also used for the list of a pop-up button, which has no `CMenu`. It can outlive
/// the menu.
class CNativeMenu : public platform::NSMenu {
public:
    explicit CNativeMenu(CMenu* menu = nullptr, std::string title = {});

    /// Null if there is none, or if it has been deleted.
    CMenu* Menu() const { return fMenu; }
    void Forget() { fMenu = nullptr; }

    void menuNeedsUpdate(NSMenu* menu) override;
    void menuWillOpen() override;
    void menuDidClose() override;

private:
    CMenu* fMenu;
};

} // namespace Teskar
