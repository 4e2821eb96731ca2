/*
 * Shows an `NSMenu` as a Qt popup, with its submenus, shortcuts and icons. A popup doesn't track
 * its menu while it is closed: each time it opens, it lets the menu update itself and then
 * rebuilds its entries from the items. A chosen entry is reported through a callback that submenus
 * share, with the menu that contains it and the index there. `ChooseFromMenu` runs such a popup
 * until it closes, or takes a test's answer instead, while the menu bar and others get popups from
 * `MakeMenuPopup`. Typing selects entries by the start of their titles.
 */
#include "platform/controls/MenuPopup.h"

#include "platform/controls/NSMenu.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSAttributedString.h"
#include "platform/drawing/NSFont.h"

#include <QApplication>
#include <QElapsedTimer>
#include <QKeyEvent>
#include <QKeySequence>
#include <QMenu>
#include <QProxyStyle>
#include <QScreen>

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

namespace platform {

namespace {

/// The shortcut in the desktop's notation, preceded by a tab.
QString KeyText(const NSMenuItem& item)
{
    // Only the first UTF-16 unit of the key equivalent is used. Command appears as Ctrl and
    // Control as Meta, so a key with Command and Shift is preceded by "Ctrl+Shift+".
    const QString key = QString::fromStdString(item.keyEquivalent());
    if (key.isEmpty())
        return {};
    const uint32_t mask = item.keyEquivalentModifierMask();
    QString text = "\t";
    const std::pair<uint32_t, const char*> modifiers[] = {
        { NSCommandKeyMask, "Ctrl+" },
        { NSAlternateKeyMask, "Alt+" },
        { NSControlKeyMask, "Meta+" },
        { NSShiftKeyMask, "Shift+" },
    };
    for (const auto& [flag, name] : modifiers) {
        if (mask & flag)
            text += name;
    }
    const DesktopKey special = DesktopKeyOfCharacter(key[0].unicode());
    return text
        + QKeySequence(special.key ? special.key : key[0].unicode()).toString(QKeySequence::NativeText);
}

/// Chooses an item for a test. The menu is updated, opened and closed as it is for a user.
int AnswerMenu(NSMenu& menu, int choice)
{
    Guarded([&] {
        menu.menuNeedsUpdate(&menu);
        menu.menuWillOpen();
    });
    test::Question question;
    question.title = menu.title();
    for (int index = 0; index < menu.numberOfItems(); ++index)
        question.choices.push_back(menu.itemAtIndex(index)->title());
    test::SetLastQuestion(std::move(question));
    const NSMenuItem* item = menu.itemAtIndex(choice);
    // Decided before the menu is told that it has closed, since that call could change its items.
    // An index without an item counts as no choice.
    const bool isPossible = item && menu.IsItemEnabled(*item);
    Guarded([&] { menu.menuDidClose(); });
    return isPossible ? choice : -1;
}

/// Makes menus that are taller than the screen scroll, instead of continuing in more columns.
class MenuStyle : public QProxyStyle {
public:
    MenuStyle()
        : QProxyStyle("Fusion")
    {
    }

    int styleHint(StyleHint hint, const QStyleOption* option, const QWidget* widget,
        QStyleHintReturn* data) const override
    {
        return hint == SH_Menu_Scrollable ? 1 : QProxyStyle::styleHint(hint, option, widget, data);
    }
};

// Retains its menu for as long as it exists, so the reference stays valid even if the menu's other
// owners release it. Each submenu is another popup of this class, which fills itself only when it
// is opened.
class MenuPopup : public QMenu {
public:
    MenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent = nullptr);
    ~MenuPopup() override;

    NSMenu& Menu() const { return fMenu; }
    /// Marks the item as the current choice, regardless of its own state.
    void SetCurrent(int index) { fCurrent = index; }

protected:
    void showEvent(QShowEvent* event) override;
    void keyPressEvent(QKeyEvent* event) override;

private:
    void Open();
    void Fill();
    void Add(const NSMenuItem& item, int index);
    void Close();
    void GoTo(QAction* entry);
    void GoToTyped();

    NSMenu& fMenu;
    MenuChoice fChoose;
    std::vector<MenuPopup*> fSubmenus;
    QString fTyped;
    QElapsedTimer fSinceTyped;
    // An index into the menu's items, or -1 for none.
    int fCurrent = -1;
    // Pairs each `menuWillOpen` with exactly one `menuDidClose`, whether the popup is hidden,
    // destroyed, or both.
    bool fIsOpen = false;
};

MenuPopup::MenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent)
    : QMenu(parent)
    , fMenu(menu)
    , fChoose(std::move(choose))
{
    menu.retain();
    auto* const style = new MenuStyle;
    style->setParent(this);
    setStyle(style);
    fSinceTyped.start();
    connect(this, &QMenu::aboutToShow, this, &MenuPopup::Open);
    connect(this, &QMenu::aboutToHide, this, &MenuPopup::Close);
}

MenuPopup::~MenuPopup()
{
    // Covers a popup that is destroyed while open. It has to precede the release, since it still
    // calls the menu.
    Close();
    fMenu.release();
}

void MenuPopup::Open()
{
    Guarded([this] { fMenu.menuNeedsUpdate(&fMenu); });
    // Comes after `menuNeedsUpdate`, which can add or change items. The entries then stay until
    // the next opening, because Qt triggers the chosen one after hiding the popup.
    Fill();
    fIsOpen = true;
    Guarded([this] { fMenu.menuWillOpen(); });
}

void MenuPopup::Close()
{
    if (std::exchange(fIsOpen, false))
        Guarded([this] { fMenu.menuDidClose(); });
}

void MenuPopup::Fill()
{
    clear();
    // `clear` doesn't delete the submenus, since the entries that open them belong to the submenus
    // themselves. Without this, each opening would leave another set behind.
    for (MenuPopup* submenu : std::exchange(fSubmenus, {}))
        submenu->deleteLater();
    for (int index = 0; index < fMenu.numberOfItems(); ++index)
        Add(*fMenu.itemAtIndex(index), index);
}

void MenuPopup::Add(const NSMenuItem& item, int index)
{
    if (item.isSeparatorItem()) {
        // A separator is an entry, too, so positions in `actions()` equal item indexes, which
        // `showEvent` relies on.
        addSeparator();
        return;
    }
    QAction* action = nullptr;
    if (NSMenu* submenu = item.submenu())
        action = addMenu(fSubmenus.emplace_back(new MenuPopup(*submenu, fChoose, this)));
    else
        action = addAction(QString());
    const NSAttributedString* styled = item.attributedTitle();
    const QString title
        = styled ? QString::fromStdU16String(styled->string()) : QString::fromStdString(item.title());
    // File names can be wider than the screen.
    const int maximumWidth = screen()->availableGeometry().width() / 2;
    // The title is shortened before it is escaped and before the shortcut is added, so doubled
    // ampersands don't count towards the width and the shortcut is never cut. On a screen 1920
    // wide, titles get at most 960.
    action->setText(MenuText(fontMetrics().elidedText(title, Qt::ElideMiddle, maximumWidth).toStdString())
        + KeyText(item));
    if (styled && styled->font())
        action->setFont(styled->font()->Font());
    if (item.image())
        action->setIcon(QPixmap::fromImage(QImageOf(*item.image())));
    action->setEnabled(fMenu.IsItemEnabled(item));
    const bool isOn = item.state() != 0 || index == fCurrent;
    // Checkable only if it is on, so that other entries don't show an empty box.
    action->setCheckable(isOn);
    action->setChecked(isOn);
    connect(action, &QAction::triggered, this, [this, index] { fChoose(fMenu, index); });
}

/// Returns to the top before it goes to the entry, since Qt would scroll past the end of a menu that is
/// scrolled down.
void MenuPopup::GoTo(QAction* entry)
{
    QAction* const first = actions().first();
    if (actionGeometry(first).top() < 0)
        setActiveAction(first);
    setActiveAction(entry);
}

/// Arrow keys start from the current choice. It can only be scrolled into view once the menu has its size.
void MenuPopup::showEvent(QShowEvent* event)
{
    QMenu::showEvent(event);
    // `value` returns null for -1 and for indexes past the end, where `at` would be invalid.
    QAction* const current = actions().value(fCurrent);
    if (current && current->isEnabled())
        GoTo(current);
}

void MenuPopup::keyPressEvent(QKeyEvent* event)
{
    if (fSinceTyped.hasExpired(QApplication::keyboardInputInterval()))
        fTyped.clear();
    const QString text = event->text();
    const bool isCommand = event->modifiers() & (Qt::ControlModifier | Qt::AltModifier | Qt::MetaModifier);
    const bool isTyped = !text.isEmpty() && text[0].isPrint() && !isCommand;
    // A space at the start chooses the active entry.
    if (!isTyped || (fTyped.isEmpty() && text[0].isSpace())) {
        QMenu::keyPressEvent(event);
        return;
    }
    fTyped += text;
    // Restarted with each character, so the typed text expires after a pause and not after a total
    // time.
    fSinceTyped.start();
    GoToTyped();
}

/// Goes to the next entry that starts with the typed text. Repeating the same letter cycles through the
/// entries.
void MenuPopup::GoToTyped()
{
    // Also true for a single letter. The search then starts after the active entry, otherwise at
    // it, so an entry that still matches is kept. With Save, Select and Send and Save active, "s"
    // goes to Select, and "e" makes it "se", which stays there.
    const bool leadsOn = fTyped.count(fTyped[0], Qt::CaseInsensitive) == fTyped.size();
    const QString wanted = leadsOn ? fTyped.left(1) : fTyped;
    QList<QAction*> entries = actions();
    // Without an active entry, `indexOf` gives -1 and the search starts at the top. After the last
    // entry, the rotation changes nothing, so it wraps around to the first.
    const auto active = std::max<qsizetype>(0, entries.indexOf(activeAction()) + (leadsOn ? 1 : 0));
    std::rotate(entries.begin(), entries.begin() + active, entries.end());
    const auto found = std::find_if(entries.begin(), entries.end(), [&](const QAction* entry) {
        return entry->isEnabled() && entry->text().startsWith(wanted, Qt::CaseInsensitive);
    });
    if (found != entries.end())
        GoTo(*found);
}

} // namespace

QMenu* MakeMenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent)
{
    return new MenuPopup(menu, std::move(choose), parent);
}

NSMenu& MenuOf(const QMenu& popup)
{
    // Only valid for popups made by `MakeMenuPopup`; the cast isn't checked.
    return static_cast<const MenuPopup&>(popup).Menu();
}

QString MenuText(const std::string& title)
{
    // Qt takes a single `&` as the mark of a mnemonic and a tab as the start of the shortcut
    // column.
    return InItsDirection(QString::fromStdString(title)).replace('&', "&&").replace('\t', ' ');
}

int ChooseFromMenu(NSMenu& menu, const QPoint& topLeft, int current, int minimumWidth)
{
    // Comes before the check for a display, so that tests can choose without one.
    if (const auto answer = test::TakeAnswer())
        return AnswerMenu(menu, answer->choice);
    if (!HasDisplay())
        return -1;
    NSMenu* chosenMenu = nullptr;
    int chosen = -1;
    {
        MenuPopup popup(menu, [&](NSMenu& each, int index) {
            // Retained because the popup of a submenu, which may hold the last reference, is
            // destroyed at the end of this block, before the action runs.
            Hold(chosenMenu, &each);
            chosen = index;
        });
        popup.SetCurrent(current);
        popup.setMinimumWidth(minimumWidth);
        popup.exec(topLeft);
    }
    if (!chosenMenu)
        return -1;
    const bool isOwn = chosenMenu == &menu;
    if (!isOwn)
        Guarded([&] { chosenMenu->performActionForItemAtIndex(chosen); });
    chosenMenu->release();
    return isOwn ? chosen : -1;
}

} // namespace platform
