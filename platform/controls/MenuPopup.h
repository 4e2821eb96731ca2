#pragma once

#include <functional>
#include <string>

class QMenu;
class QPoint;
class QString;
class QWidget;

// Menus as the desktop shows them. Only the layer's own files include this.
namespace platform {

class NSMenu;

/// Called when the menus have closed, with the one that holds the chosen item.
using MenuChoice = std::function<void(NSMenu&, int index)>;

/// Makes a menu that shows another one as that is whenever it opens. The parent owns it.
QMenu* MakeMenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent);
/// What such a menu shows.
NSMenu& MenuOf(const QMenu& popup);

/// A title for the desktop's own menus and buttons, which shows just as it is.
QString MenuText(const std::string& title);

/// Lets the user, or a test, choose from a menu whose upper left corner lies at a point of the desktop's.
/// Answers the index of the item, when it is one of the menu's own; -1 otherwise. Its action has not run
/// then; that of a submenu's item has.
int ChooseFromMenu(NSMenu& menu, const QPoint& topLeft, int current = -1, int minimumWidth = 0);

} // namespace platform
