#include "platform/controls/MenuPopup.h"

#include "platform/controls/NSMenu.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSAttributedString.h"
#include "platform/drawing/NSFont.h"

#include <QKeySequence>
#include <QMenu>

#include <optional>
#include <utility>
#include <vector>

namespace platform {

namespace {

/// As the desktop writes shortcuts, behind a tab.
QString KeyText(const NSMenuItem& item)
{
    const QString key = QString::fromStdString(item.keyEquivalent()).toUpper();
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
    return text + (special.key ? QKeySequence(special.key).toString(QKeySequence::NativeText) : key);
}

/// The menu updates, opens and closes as for a person.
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
    const bool isPossible = item && menu.IsItemEnabled(*item);
    Guarded([&] { menu.menuDidClose(); });
    return isPossible ? choice : -1;
}

class MenuPopup : public QMenu {
public:
    MenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent = nullptr);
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
    MenuChoice fChoose;
    std::vector<MenuPopup*> fSubmenus;
    int fCurrent = -1;
    bool fIsOpen = false;
};

MenuPopup::MenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent)
    : QMenu(parent)
    , fMenu(menu)
    , fChoose(std::move(choose))
{
    menu.retain();
    connect(this, &QMenu::aboutToShow, this, &MenuPopup::Open);
    connect(this, &QMenu::aboutToHide, this, &MenuPopup::Close);
}

MenuPopup::~MenuPopup()
{
    Close();
    fMenu.release();
}

void MenuPopup::Open()
{
    Guarded([this] { fMenu.menuNeedsUpdate(&fMenu); });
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
    for (MenuPopup* submenu : std::exchange(fSubmenus, {}))
        submenu->deleteLater();
    for (int index = 0; index < fMenu.numberOfItems(); ++index)
        Add(*fMenu.itemAtIndex(index), index);
}

void MenuPopup::Add(const NSMenuItem& item, int index)
{
    if (item.isSeparatorItem()) {
        addSeparator();
        return;
    }
    QAction* action = nullptr;
    if (NSMenu* submenu = item.submenu())
        action = addMenu(fSubmenus.emplace_back(new MenuPopup(*submenu, fChoose, this)));
    else
        action = addAction(QString());
    const NSAttributedString* styled = item.attributedTitle();
    const QString title = styled ? MenuText(QString::fromStdU16String(styled->string()).toStdString())
                                 : MenuText(item.title());
    action->setText(title + KeyText(item));
    if (styled && styled->font())
        action->setFont(styled->font()->Font());
    if (item.image())
        action->setIcon(QPixmap::fromImage(QImageOf(*item.image())));
    action->setEnabled(fMenu.IsItemEnabled(item));
    const bool isOn = item.state() != 0 || index == fCurrent;
    action->setCheckable(isOn);
    action->setChecked(isOn);
    // Arrow keys go on from the present choice.
    if (index == fCurrent && action->isEnabled())
        setActiveAction(action);
    connect(action, &QAction::triggered, this, [this, index] { fChoose(fMenu, index); });
}

} // namespace

QMenu* MakeMenuPopup(NSMenu& menu, MenuChoice choose, QWidget* parent)
{
    return new MenuPopup(menu, std::move(choose), parent);
}

NSMenu& MenuOf(const QMenu& popup)
{
    return static_cast<const MenuPopup&>(popup).Menu();
}

QString MenuText(const std::string& title)
{
    return InItsDirection(QString::fromStdString(title)).replace('&', "&&").replace('\t', ' ');
}

int ChooseFromMenu(NSMenu& menu, const QPoint& topLeft, int current, int minimumWidth)
{
    if (const auto answer = test::TakeAnswer())
        return AnswerMenu(menu, answer->choice);
    if (!HasDisplay())
        return -1;
    NSMenu* chosenMenu = nullptr;
    int chosen = -1;
    {
        MenuPopup popup(menu, [&](NSMenu& each, int index) {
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
