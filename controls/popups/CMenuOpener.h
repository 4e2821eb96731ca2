#pragma once

#include "app/CMouse.h"

#include <functional>

namespace Teskar {

class CJorvane;
class CMenu;
class CPane;

/// The menu that a drawn control opens when it is clicked, and the point of the control at which it does.
class CMenuOpener {
public:
    CMenuOpener() = default;
    explicit CMenuOpener(CMenu* menu)
        : fMenu(menu)
    {
    }
    explicit CMenuOpener(const CJorvane& layout);

    CMenu* GetMenu() const { return fMenu; }
    /// The menu isn't owned, and must be taken back before it ends.
    void SetMenu(CMenu* menu) { fMenu = menu; }
    /// As parts of the control's width and height, from the top left
    void SetPosition(double x, double y)
    {
        fX = x;
        fY = y;
    }

    /// Opens the menu unless this click has just closed it, or the control can't be used. Commands go to the
    /// control. `showPressed` is called before, and with false afterwards, whatever happens.
    void Open(CPane& control, const CMouseClick& click, const std::function<void(bool)>& showPressed) const;

private:
    CMenu* fMenu = nullptr;
    double fX = 0;
    double fY = 1;
};

} // namespace Teskar
