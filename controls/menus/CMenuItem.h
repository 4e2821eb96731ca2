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

/// How menus and their items are made.
enum EMenuOptions : uint32_t {
    kMenuItem_NoOptions = 0,
    /// Nobody is asked how it looks.
    kMenuItem_NoUpdate = 0x1,
    /// What nobody answers stays as it is.
    kMenuItem_NoDefaults = 0x2,
    kMenuItem_Enabled = 0x4,
    kMenuItem_Checked = 0x8,
    kMenuItem_EnabledByDefault = 0x10,
    kMenuItem_CheckedByDefault = 0x20,
    /// Ampersands are shown.
    kMenuItem_KeepAccelerators = 0x40,
    kMenuItem_BoldTitle = 0x80000000,
};

/// What menus and their entries with a title share: whether they ask how they look, and what they return to.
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

/// A part of a menu. The items of a menu form a tree, whose leaves stand in the platform's menu one below the
/// other; a position counts these.
///
/// Before a menu opens, and before it looks for a key, each item asks the menu's receiver how it should look.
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
    /// Who is asked, and who gets the command.
    virtual CMessenger* GetReceiver() const;
    virtual CMenu* GetMenu();
    virtual uint32_t GetPosition() const;

    virtual uint32_t ItemCount() const { return 0; }
    /// How many entries of the platform's menu belong to it.
    virtual uint32_t ItemTotal() const { return 0; }
    virtual CMenuItem* GetItem(uint32_t) { return nullptr; }
    virtual CMenu* LocateMenu(CMenuID) { return nullptr; }
    virtual CMenuItem* LocateItem(CItemID id) { return fID == id ? this : nullptr; }
    CMenuItem* LocateItemByPos(uint32_t position);
    /// `counter` is the item's own position, and afterwards that of what follows.
    virtual CMenuItem* FindItemByPos(uint32_t, uint32_t& /*counter*/) { return nullptr; }

    /// Takes the item out of its group, and gives it to the caller.
    virtual std::unique_ptr<CMenuItem> Detach();

    /// Puts its entries into the platform's menu, and answers the position behind them.
    virtual uint32_t InstallAt(CMenu&, uint32_t position) { return position; }
    virtual void Uninstall() { }

    virtual void Defaults() { }
    /// Asks the receiver anew. A key that was pressed concerns only items that have one.
    virtual void Update(EMenuUpdate update = EMenuUpdate::All);
    virtual void UpdateFrom(CMessenger&, EMenuUpdate) { }
    /// An item shows as enabled only while its menu is.
    virtual void ShowEnabledIn(bool /*isMenuEnabled*/) { }

    virtual bool HandleKeyCommand(const CKeyboardMessage&) { return false; }
    virtual bool HandleSelect(const CMenuSelection&) { return false; }

private:
    friend class CGroupItem;

    CGroupItem* fGroup = nullptr;
    CItemID fID;
};

/// One entry of the platform's menu.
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
    /// Null while the item is in no menu.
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
