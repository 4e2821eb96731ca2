#pragma once

#include "app/CKeyCommand.h"
#include "app/CMessage.h"
#include "foundation/text/CString.h"

namespace Teskar {

/// How a menu item looks.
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

/// Which parts of menus ask anew: all, the items that have a key, or only the menus with their titles.
enum class EMenuUpdate { All, Keys, Menus };

/// Asks the messenger chain how a menu item should look now. Whoever knows sets it up through the
/// message. Without an item every question has a plain default and every change is ignored.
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

    /// Whether only the items with a key command are asked about, since a key was pressed.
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
