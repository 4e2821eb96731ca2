#pragma once

#include <QMenu>

#include <functional>
#include <vector>

namespace platform {

class NSMenu;
class NSMenuItem;

/// Shows a menu as it is at the time it opens. Only the layer's own files include this.
class MenuPopup : public QMenu {
public:
    /// Called when the menus have closed.
    using Choice = std::function<void(NSMenu&, int index)>;

    MenuPopup(NSMenu& menu, Choice choose, QWidget* parent = nullptr);
    ~MenuPopup() override;

    NSMenu& Menu() const { return fMenu; }
    /// Marks the item as the one that holds now, whatever its own state is.
    void SetCurrent(int index) { fCurrent = index; }

private:
    void Open();
    void Fill();
    void Add(const NSMenuItem& item, int index);
    void Close();

    NSMenu& fMenu;
    Choice fChoose;
    std::vector<MenuPopup*> fSubmenus;
    int fCurrent = -1;
    bool fIsOpen = false;
};

/// The title as a menu of the desktop's shows it.
QString MenuText(const std::string& title);

/// Lets the user, or a test, choose from a menu whose upper left corner lies at a point of the desktop's.
/// Answers the index of the item, when it is one of the menu's own; -1 otherwise. Its action has not run
/// then; that of a submenu's item has.
int ChooseFromMenu(NSMenu& menu, const QPoint& topLeft, int current = -1, int minimumWidth = 0);

} // namespace platform
