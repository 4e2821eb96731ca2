#pragma once

#include "app/CMenuMessage.h"
#include "controls/menus/CMenuSelection.h"
#include "foundation/CFlags.h"
#include "graphics/CRetained.h"
#include "platform/controls/NSMenu.h"

#include <cstdint>
#include <memory>

namespace Teskar {

class CGroupItem;
class CKeyboardMessage;
class CMenu;
class CMessenger;

/// Options of menus and their items.
enum EMenuOptions : uint32_t {
    kMenuItem_NoOptions = 0,
    /// The receiver isn't asked for its state.
    kMenuItem_NoUpdate = 0x1,
    /// If the receiver doesn't set a property, it stays as it is instead of returning to its default.
    kMenuItem_NoDefaults = 0x2,
    // Only until the menu is first updated. Then the receiver's answers count, or else the defaults.
    kMenuItem_Enabled = 0x4,
    kMenuItem_Checked = 0x8,
    kMenuItem_EnabledByDefault = 0x10,
    kMenuItem_CheckedByDefault = 0x20,
    /// Ampersands are shown.
    kMenuItem_KeepAccelerators = 0x40,
    kMenuItem_BoldTitle = 0x80000000,
};

/// The options shared by menus and items with a title: whether they ask for their state, and what it is by
/// default.
class CMenuOptions {
public:
    bool DoesUpdate() const { return !fOptions.Has(kMenuItem_NoUpdate); }
    void SetDoesUpdate(bool does) { fOptions.Set(kMenuItem_NoUpdate, !does); }
    bool UsesDefaults() const { return !fOptions.Has(kMenuItem_NoDefaults); }
    void SetUsesDefaults(bool uses) { fOptions.Set(kMenuItem_NoDefaults, !uses); }
    bool IsEnabledByDefault() const { return fOptions.Has(kMenuItem_EnabledByDefault); }
    void SetEnabledByDefault(bool enabled) { fOptions.Set(kMenuItem_EnabledByDefault, enabled); }

protected:
    explicit CMenuOptions(CFlags<uint32_t> options)
        : fOptions(options)
    {
    }
    ~CMenuOptions() = default;

    CFlags<uint32_t> fOptions;
};

/// A part of a menu. The items of a menu form a tree, whose leaves are the entries of the native menu.
/// Positions count these entries.
///
/// Before a menu opens, and before it is searched for a keyboard shortcut, each item asks the menu's receiver
/// for its state.
class CMenuItem : public CMenuItemLook {
public:
    explicit CMenuItem(CItemID id)
        : fID(id)
    {
    }
    CMenuItem(const CMenuItem&) = delete;
    CMenuItem& operator=(const CMenuItem&) = delete;
    virtual ~CMenuItem() = default;

    CItemID ID() const { return fID; }
    CGroupItem* Group() const { return fGroup; }
    uint32_t GetGroupIndex() const;
    /// Whoever decides on the item's state and gets its command.
    virtual CMessenger* GetReceiver() const;
    virtual CMenu* GetMenu();
    virtual uint32_t GetPosition() const;

    virtual uint32_t ItemCount() const { return 0; }
    /// The number of its entries in the native menu.
    virtual uint32_t ItemTotal() const { return 0; }
    virtual CMenuItem* GetItem(uint32_t) { return nullptr; }
    virtual CMenu* LocateMenu(CMenuID) { return nullptr; }
    virtual CMenuItem* LocateItem(CItemID id) { return fID == id ? this : nullptr; }
    CMenuItem* LocateItemByPos(uint32_t position);
    /// `counter` is the position of this item, and is advanced to that of the next one.
    virtual CMenuItem* FindItemByPos(uint32_t, uint32_t& /*counter*/) { return nullptr; }

    /// Removes the item from its group, and hands it over to the caller.
    virtual std::unique_ptr<CMenuItem> Detach();

    /// Adds its entries to the native menu, and returns the position after them.
    virtual uint32_t InstallAt(CMenu&, uint32_t position) { return position; }
    virtual void Uninstall() { }

    virtual void Defaults() { }
    /// Asks the receiver for the current state. `EMenuUpdate::Keys` only updates items with a keyboard
    /// shortcut.
    virtual void Update(EMenuUpdate update = EMenuUpdate::All);
    virtual void UpdateFrom(CMessenger&, EMenuUpdate) { }
    /// Items only look enabled while their menu is enabled.
    virtual void ShowEnabledIn(bool /*isMenuEnabled*/) { }

    virtual bool HandleKeyCommand(const CKeyboardMessage&) { return false; }
    virtual bool HandleSelect(const CMenuSelection&) { return false; }

private:
    friend class CGroupItem;

    CGroupItem* fGroup = nullptr;
    CItemID fID;
};

/// A single entry in the native menu.
class CSoloItem : public CMenuItem {
public:
    using CMenuItem::CMenuItem;
    ~CSoloItem() override;

    uint32_t ItemCount() const override { return 1; }
    uint32_t ItemTotal() const override { return 1; }
    CMenuItem* GetItem(uint32_t) override { return this; }
    CMenuItem* FindItemByPos(uint32_t position, uint32_t& counter) override
    {
        return counter++ == position ? this : nullptr;
    }

    uint32_t InstallAt(CMenu& menu, uint32_t position) override;
    void Uninstall() override;

protected:
    virtual CRetained<platform::NSMenuItem> MakeNativeItem() = 0;
    /// Null if the item isn't in a menu.
    platform::NSMenuItem* NativeItem() const { return fNativeItem.Get(); }

private:
    void DisposeNativeItem();

    CRetained<platform::NSMenuItem> fNativeItem;
};

class CSeparatorItem : public CSoloItem {
public:
    CSeparatorItem()
        : CSoloItem(kItem_NULL)
    {
    }

    CMenuItem* LocateItem(CItemID) override { return nullptr; }
    bool IsEnabled() const override { return false; }

protected:
    CRetained<platform::NSMenuItem> MakeNativeItem() override;
};

} // namespace Teskar
