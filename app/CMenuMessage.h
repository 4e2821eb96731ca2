#pragma once

#include "app/CKeyCommand.h"
#include "app/CMessage.h"
#include "foundation/text/CString.h"

namespace Teskar {

/// The appearance of a menu item.
class CMenuItemLook {
public:
    virtual bool IsEnabled() const { return true; }
    virtual void SetEnabled(bool) { }
    virtual bool IsChecked() const { return false; }
    virtual void SetChecked(bool) { }
    virtual CString GetText() const { return {}; }
    virtual void SetText(const CString&) { }
    virtual CItemID GetRadio() const { return kItem_NULL; }
    virtual void SetRadio(CItemID) { }
    virtual CKeyCommand GetCommand() const { return {}; }
    virtual void SetCommand(const CKeyCommand&) { }

protected:
    ~CMenuItemLook() = default;
};

/// Which parts of menus to update: everything, the items with a key, or only the menus themselves and their
/// titles.
enum class EMenuUpdate { All, Keys, Menus };

/// Asks the messenger chain how a menu item should look. The messenger responsible for it sets it up through
/// this message. Without an item, getters return defaults and changes are ignored.
class CMenuMessage : public CMessage {
public:
    CMenuMessage() = default;
    CMenuMessage(CItemID id, CMenuItemLook* item, bool isForKeyCommands)
        : CMessage(id)
        , fItem(item)
        , fIsForKeyCommands(isForKeyCommands)
    {
    }

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CMenuMessage>(*this); }

    /// Whether this only concerns items with a key command, because a key was pressed.
    bool IsForKeyCommands() const { return fIsForKeyCommands; }

    bool IsEnabled() const { return fItem && fItem->IsEnabled(); }
    void SetEnabled(bool enabled) const;
    void Enable() const { SetEnabled(true); }
    void Disable() const { SetEnabled(false); }
    bool IsChecked() const { return fItem && fItem->IsChecked(); }
    void SetChecked(bool checked) const;
    CString GetText() const { return fItem ? fItem->GetText() : CString(); }
    void SetText(const CString& text) const;
    CItemID GetRadio() const { return fItem ? fItem->GetRadio() : kItem_NULL; }
    void SetRadio(CItemID id) const;
    CKeyCommand GetCommand() const { return fItem ? fItem->GetCommand() : CKeyCommand(); }
    void SetCommand(const CKeyCommand& command) const;

private:
    CMenuItemLook* fItem = nullptr;
    bool fIsForKeyCommands = false;
};

} // namespace Teskar
