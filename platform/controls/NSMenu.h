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

/// A menu item. Titles are UTF-8 and displayed literally.
class NSMenuItem : public NSObject {
public:
    /// By default, the key equivalent is pressed together with the command key.
    explicit NSMenuItem(std::string title, std::function<void()> action = {}, std::string keyEquivalent = {});
    ~NSMenuItem() override;

    static NSMenuItem* separatorItem();
    bool isSeparatorItem() const { return fIsSeparator; }

    const std::string& title() const { return fTitle; }
    void setTitle(std::string title) { fTitle = std::move(title); }
    /// Shown instead of the title.
    void setAttributedTitle(NSAttributedString* title);
    NSAttributedString* attributedTitle() const { return fAttributedTitle; }
    void setImage(NSImage* image);
    NSImage* image() const { return fImage; }

    /// The item's own state. Its menu can still disable it.
    bool isEnabled() const { return fIsEnabled; }
    void setEnabled(bool enabled) { fIsEnabled = enabled; }
    /// 0 off, 1 on, 2 mixed.
    int state() const { return fState; }
    void setState(int state) { fState = state; }

    const std::string& keyEquivalent() const { return fKeyEquivalent; }
    void setKeyEquivalent(std::string key) { fKeyEquivalent = std::move(key); }
    /// Modifier flags, as in events.
    uint32_t keyEquivalentModifierMask() const { return fKeyEquivalentModifierMask; }
    void setKeyEquivalentModifierMask(uint32_t mask) { fKeyEquivalentModifierMask = mask; }

    const std::function<void()>& action() const { return fAction; }
    void setAction(std::function<void()> action) { fAction = std::move(action); }

    /// Removes the menu from the item that it belonged to before.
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

/// A list of items, which doesn't need a display until it opens. Indexes include separators; those past the
/// end mean no item. A menu is its own delegate.
class NSMenu : public NSObject {
public:
    explicit NSMenu(std::string title = {});
    ~NSMenu() override;

    const std::string& title() const { return fTitle; }
    void setTitle(std::string title);

    int numberOfItems() const { return int(fItems.size()); }
    NSMenuItem* itemAtIndex(int index) const;
    /// -1 if the item isn't in this menu.
    int indexOfItem(const NSMenuItem* item) const;
    /// The menu retains its items.
    void addItem(NSMenuItem* item) { insertItem(item, numberOfItems()); }
    void insertItem(NSMenuItem* item, int index);
    /// Returns the new item.
    NSMenuItem* insertItemWithTitle(
        std::string title, std::function<void()> action, std::string keyEquivalent, int index);
    void removeItemAtIndex(int index);

    /// On by default: items that have neither an action nor a submenu are disabled, regardless of their own
    /// state.
    void setAutoenablesItems(bool autoenables) { fAutoenablesItems = autoenables; }
    /// Whether the item can be chosen now.
    bool IsItemEnabled(const NSMenuItem& item) const;

    /// Removes the menu from the item that it belongs to.
    void removeFromSupermenu();

    virtual void menuNeedsUpdate(NSMenu*) { }
    virtual void menuWillOpen() { }
    /// Also called if an open menu is destroyed.
    virtual void menuDidClose() { }
    /// Runs the enabled item with this key equivalent, in this menu or a submenu, after updating all of them.
    bool performKeyEquivalent(NSEvent* event);
    /// Called for everything that is chosen by mouse or key.
    virtual void performActionForItemAtIndex(int index);

    /// If this is the main menu, updates its displayed titles in the next iteration of the run loop.
    void update();
    void sizeToFit() { }
    /// The height of the main menu's bar.
    double menuBarHeight() const;

    /// Opens the menu at the event's location. Returns after the chosen action has run.
    static void popUpContextMenu(NSMenu* menu, NSEvent* event, NSView* view);

private:
    friend class NSMenuItem;

    std::string fTitle;
    std::vector<NSMenuItem*> fItems;
    NSMenuItem* fSuperitem = nullptr;
    bool fAutoenablesItems = true;
};

} // namespace platform
