#pragma once

#include "platform/NSObject.h"

#include <cstdint>
#include <functional>
#include <string>
#include <vector>

namespace platform {

class NSAttributedString;
class NSEvent;
class NSImage;
class NSMenu;
class NSView;

/// An entry of a menu. Titles are UTF-8, and literal.
class NSMenuItem : public NSObject {
public:
    /// With a key equivalent, which stands for the key together with command.
    explicit NSMenuItem(std::string title, std::function<void()> action = {}, std::string keyEquivalent = {});
    ~NSMenuItem() override;

    static NSMenuItem* separatorItem();
    bool isSeparatorItem() const { return fIsSeparator; }

    const std::string& title() const { return fTitle; }
    void setTitle(std::string title) { fTitle = std::move(title); }
    /// Shown in place of the title.
    void setAttributedTitle(NSAttributedString* title);
    NSAttributedString* attributedTitle() const { return fAttributedTitle; }
    void setImage(NSImage* image);
    NSImage* image() const { return fImage; }

    /// The item's own state. Its menu may disable it all the same.
    bool isEnabled() const { return fIsEnabled; }
    void setEnabled(bool enabled) { fIsEnabled = enabled; }
    /// 0 off, 1 on, 2 mixed.
    int state() const { return fState; }
    void setState(int state) { fState = state; }

    const std::string& keyEquivalent() const { return fKeyEquivalent; }
    void setKeyEquivalent(std::string key) { fKeyEquivalent = std::move(key); }
    /// The modifier flags of events.
    uint32_t keyEquivalentModifierMask() const { return fKeyEquivalentModifierMask; }
    void setKeyEquivalentModifierMask(uint32_t mask) { fKeyEquivalentModifierMask = mask; }

    const std::function<void()>& action() const { return fAction; }
    void setAction(std::function<void()> action) { fAction = std::move(action); }

    /// Takes the menu from the item that had it before.
    void setSubmenu(NSMenu* menu);
    NSMenu* submenu() const { return fSubmenu; }
    NSMenu* menu() const { return fMenu; }

private:
    friend class NSMenu;

    std::string fTitle;
    std::function<void()> fAction;
    std::string fKeyEquivalent;
    NSAttributedString* fAttributedTitle = nullptr;
    NSImage* fImage = nullptr;
    NSMenu* fSubmenu = nullptr;
    NSMenu* fMenu = nullptr;
    uint32_t fKeyEquivalentModifierMask;
    int fState = 0;
    bool fIsEnabled = true;
    bool fIsSeparator = false;
};

/// A list of items, which needs no display until it opens. An index counts separators as well; one
/// beyond the end means no item. A menu is its own delegate.
class NSMenu : public NSObject {
public:
    explicit NSMenu(std::string title = {});
    ~NSMenu() override;

    const std::string& title() const { return fTitle; }
    void setTitle(std::string title);

    int numberOfItems() const { return int(fItems.size()); }
    NSMenuItem* itemAtIndex(int index) const;
    /// -1 when the item isn't in this menu.
    int indexOfItem(const NSMenuItem* item) const;
    /// The menu retains its items.
    void addItem(NSMenuItem* item) { insertItem(item, numberOfItems()); }
    void insertItem(NSMenuItem* item, int index);
    /// Answers the new item.
    NSMenuItem* insertItemWithTitle(
        std::string title, std::function<void()> action, std::string keyEquivalent, int index);
    void removeItemAtIndex(int index);

    /// On at first: items that have neither an action nor a submenu are disabled, whatever their own state.
    void setAutoenablesItems(bool autoenables) { fAutoenablesItems = autoenables; }
    /// Whether the item can be chosen now.
    bool IsItemEnabled(const NSMenuItem& item) const;
    void setAllowsContextMenuPlugIns(bool) { }

    /// Takes the menu off the item that has it.
    void removeFromSupermenu();

    virtual void menuNeedsUpdate(NSMenu*) { }
    virtual void menuWillOpen() { }
    /// Comes also when an open menu ends.
    virtual void menuDidClose() { }
    /// Runs the enabled item that the key stands for, here or in a submenu. All of them are updated before.
    bool performKeyEquivalent(NSEvent* event);
    /// Every choice by mouse or key comes here.
    virtual void performActionForItemAtIndex(int index);

    /// Shows changed titles of a main menu, with the loop's next turn.
    void update();
    void sizeToFit() { }
    /// The height of the bar that shows the main menu.
    double menuBarHeight() const;

    /// Opens the menu at the event's location. Returns when the chosen action has run.
    static void popUpContextMenu(NSMenu* menu, NSEvent* event, NSView* view);

private:
    friend class NSMenuItem;

    std::string fTitle;
    std::vector<NSMenuItem*> fItems;
    NSMenuItem* fSuperitem = nullptr;
    bool fAutoenablesItems = true;
};

} // namespace platform
