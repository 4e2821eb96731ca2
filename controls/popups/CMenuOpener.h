#pragma once

#include "app/CMouse.h"

#include <functional>

namespace Teskar {

class CJorvane;
class CMenu;
class CPane;

/// The menu that a custom-drawn control opens when clicked, and the point of the control where it opens.
class CMenuOpener {
public:
    CMenuOpener() = default;
    explicit CMenuOpener(CMenu* menu)
        : fMenu(menu)
    {
    }
    explicit CMenuOpener(const CJorvane& layout);

    CMenu* GetMenu() const { return fMenu; }
    /// The menu isn't owned. Set null before deleting it.
    void SetMenu(CMenu* menu) { fMenu = menu; }
    /// As fractions of the control's width and height, from the top left
    void SetPosition(double x, double y)
    {
        fX = x;
        fY = y;
    }

    /// Opens the menu unless this click has just closed it or the control is disabled. Commands go to the
    /// control. `showPressed` is called with true before, and with false afterwards, even if there is an
    /// error.
    void Open(CPane& control, const CMouseClick& click, const std::function<void(bool)>& showPressed) const;

private:
    CMenu* fMenu = nullptr;
    double fX = 0;
    double fY = 1;
};

} // namespace Teskar
