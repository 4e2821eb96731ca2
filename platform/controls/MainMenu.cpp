/*
 * Shows the application's main menu as a Qt menu bar at the top of each window that is both titled
 * and resizable. `PlaceMenuBar` creates, resizes or removes a window's bar, and setting another
 * main menu makes the windows follow it. Later changes to the menu arrive through
 * `NSMenu::update`, which gathers them into one deferred pass over the bars of all windows. The
 * bar itself only handles titles; the popups below them fill themselves when they open.
 */
#include "platform/controls/MenuPopup.h"
#include "platform/controls/NSMenu.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"
#include "platform/files/Bundle.h"

#include <QApplication>
#include <QMenuBar>
#include <QProxyStyle>
#include <QTimer>

#include <algorithm>
#include <utility>

// There is no system-wide menu bar, so the main menu is shown in windows.
namespace platform {

namespace {

/// Placeholder for the program's name.
constexpr char kNameTitle[] = "\x14";

/// Ignores Alt on its own, since it would take the focus from text fields, and other views use that key. Also
/// limits the height of titles, since a bar hides those that are taller than itself, which happens with some
/// fonts.
class BarStyle : public QProxyStyle {
public:
    BarStyle()
        : QProxyStyle("Fusion")
    {
    }

    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
        QStyleHintReturn* data) const override
    {
        return hint == SH_MenuBar_AltKeyNavigation ? 0 : QProxyStyle::styleHint(hint, option, widget, data);
    }

    QSize sizeFromContents(ContentsType type, const QStyleOption* option, const QSize& contents,
        const QWidget* widget) const override
    {
        const QSize size = QProxyStyle::sizeFromContents(type, option, contents, widget);
        // Bounding by the item's own width leaves the width alone, so only the height is cut.
        return type == CT_MenuBarItem ? size.boundedTo({ size.width(), kMenuBarHeight }) : size;
    }
};

class MenuBar : public QMenuBar {
public:
    explicit MenuBar(QWidget* window)
        : QMenuBar(window)
    {
        setNativeMenuBar(false);
        auto* const style = new BarStyle;
        // `setStyle` doesn't take ownership, so the bar becomes the parent that deletes the style.
        style->setParent(this);
        setStyle(style);
    }

    /// Changes the titles in place, since new ones would close an open menu.
    void Follow(const NSMenu& menu)
    {
        int count = 0;
        for (int index = 0; index < menu.numberOfItems(); ++index) {
            const NSMenuItem& item = *menu.itemAtIndex(index);
            NSMenu* const submenu = item.submenu();
            if (!submenu)
                continue;
            // Items without a submenu are skipped, so positions in the bar can differ from indexes
            // in the menu: if only items 0 and 2 have submenus, their titles are at 0 and 1.
            QAction* const action = TitleAt(count++, *submenu);
            const std::string& title = submenu->title().empty() ? item.title() : submenu->title();
            action->setText(MenuText(title == kNameTitle ? CFBundleGetMainName() : title));
            action->setEnabled(menu.IsItemEnabled(item));
        }
        RemoveFrom(count);
    }

private:
    QAction* TitleAt(int position, NSMenu& submenu)
    {
        const auto titles = actions();
        if (position < titles.size()) {
            // A title is reused only if its popup shows this very submenu. Otherwise it goes away
            // with all that follow, so that the new one, which is appended, lands at `position`.
            // If B is removed from A, B, C, the bar keeps A, drops B and C, and adds C again.
            if (&MenuOf(*titles[position]->menu()) == &submenu)
                return titles[position];
            RemoveFrom(position);
        }
        const auto run = [](NSMenu& menu, int index) {
            const Kept kept(&menu);
            Guarded([&] { menu.performActionForItemAtIndex(index); });
        };
        return addMenu(MakeMenuPopup(submenu, run, this));
    }

    void RemoveFrom(int position)
    {
        const auto titles = actions();
        for (int index = position; index < titles.size(); ++index) {
            removeAction(titles[index]);
            // Deferred, since the popup may still be open or running one of its own handlers.
            titles[index]->menu()->deleteLater();
        }
    }
};

MenuBar* BarOf(const NSWindow& window)
{
    // The cast requires that a window has no other kind of `QMenuBar` as a direct child.
    return static_cast<MenuBar*>(window.Widget()->findChild<QMenuBar*>({}, Qt::FindDirectChildrenOnly));
}

void FollowTitles()
{
    const NSApplication& application = *NSApplication::sharedApplication();
    if (!application.mainMenu())
        return;
    for (const NSWindow* window : application.windows()) {
        if (MenuBar* bar = BarOf(*window))
            bar->Follow(*application.mainMenu());
    }
}

} // namespace

double MenuBarHeight(uint32_t styleMask)
{
    constexpr uint32_t kMask = NSTitledWindowMask | NSResizableWindowMask;
    const bool hasBar = (styleMask & kMask) == kMask && NSApplication::sharedApplication()->mainMenu();
    return hasBar ? kMenuBarHeight : 0;
}

void PlaceMenuBar(const NSWindow& window)
{
    MenuBar* bar = BarOf(window);
    if (MenuBarHeight(window.styleMask()) == 0) {
        if (bar) {
            // Detached at once, so that `BarOf` no longer finds the bar while its deletion is
            // pending.
            bar->setParent(nullptr);
            bar->deleteLater();
        }
        return;
    }
    if (!bar) {
        bar = new MenuBar(window.Widget());
        bar->Follow(*NSApplication::sharedApplication()->mainMenu());
        // Qt doesn't show a child by itself if it is added to a window that is already visible.
        bar->show();
    }
    bar->setGeometry(0, 0, window.Widget()->width(), kMenuBarHeight);
}

void OpenMenuBar()
{
    const NSWindow* const window = NSApplication::sharedApplication()->mainWindow();
    MenuBar* const bar = window ? BarOf(*window) : nullptr;
    if (!bar)
        return;
    const auto titles = bar->actions();
    const auto first
        = std::find_if(titles.begin(), titles.end(), [](const QAction* title) { return title->isEnabled(); });
    if (first != titles.end())
        bar->setActiveAction(*first);
}

void NSApplication::setMainMenu(NSMenu* menu)
{
    // Retained before the old menu is released, so setting the same menu again can't destroy it.
    if (menu)
        menu->retain();
    NSMenu* const old = std::exchange(fMainMenu, menu);
    for (NSWindow* window : KeptObjects(fWindows))
        window->FollowMainMenu();
    // Must come after `fMainMenu` has changed, since `update` ignores other menus.
    if (menu)
        menu->update();
    if (old)
        old->release();
}

void NSMenu::update()
{
    static bool isRequested = false;
    // The order matters: a menu other than the main one returns before it can set the flag. Ten
    // changes in a row lead to one pass.
    if (this != NSApplication::sharedApplication()->mainMenu() || std::exchange(isRequested, true))
        return;
    QTimer::singleShot(0, qApp, [] {
        // Reset first, so that a change made during the pass requests another one.
        isRequested = false;
        FollowTitles();
    });
}

} // namespace platform
