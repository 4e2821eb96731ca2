#pragma once

#include <functional>
#include <string>

class QMenu;
class QPoint;
class QString;
class QWidget;

// Qt's menus, for files in `platform/`. Don't include this anywhere else.
namespace platform {

class NSMenu;

/// Called after the menus have closed, with the menu that contains the chosen item.
using MenuChoice = std::function<void(NSMenu&, int index)>;

/// Creates a Qt menu that shows the current state of `menu` whenever it opens. Owned by its parent.
QMenu* MakeMenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent);
/// The menu that a popup shows.
NSMenu& MenuOf(const QMenu& popup);

/// Escapes a title for Qt's own menus and buttons, so that it is displayed literally.
QString MenuText(const std::string& title);

/// Lets the user, or a test, choose from a menu whose upper left corner is at a point in Qt's coordinates. If
/// the item is in the menu itself, returns its index without running its action. If it is in a submenu, runs
/// its action and returns -1. Also returns -1 if nothing was chosen.
int ChooseFromMenu(NSMenu& menu, const QPoint& topLeft, int current = -1, int minimumWidth = 0);

} // namespace platform
