#pragma once

#include "controls/menus/CGroupItem.h"

#include <string>

namespace Teskar {

class CMenuBar;
class CMouseClick;
class CNativeMenu;

/// A menu in the menu bar, or one that a control opens. Its receiver decides which items are enabled and
/// checked, and gets their commands. A menu without a receiver uses that of the menu bar or, failing that,
/// whoever has the focus.
class CMenu : public CGroupItem, public CMenuOptions {
public:
    /// The receiver must outlive the menu, or be replaced before it is deleted.
    CMenu(CMessenger* receiver, const CString& title, CMenuID id, CFlags<uint32_t> options);
    CMenu(const CString& title, CMenuID id, CFlags<uint32_t> options)
        : CMenu(nullptr, title, id, options)
    {
    }
    CMenu(CMenuID id, CFlags<uint32_t> options)
        : CMenu(nullptr, {}, id, options)
    {
    }
    ~CMenu() override;

    platform::NSMenu& NativeMenu() const;
    CMenuBar* Bar() const { return fBar; }

    CMessenger* GetReceiver() const override;
    /// Returns the previous receiver.
    CMessenger* SetReceiver(CMessenger* receiver) { return std::exchange(fReceiver, receiver); }
    CMenu* GetMenu() override { return this; }
    uint32_t GetPosition() const override { return 0; }
    CMenu* LocateMenu(CMenuID id) override;
    std::unique_ptr<CMenuItem> Detach() override;

    /// While the menu is disabled, its items look disabled, too.
    bool IsEnabled() const override { return fOptions.Has(kMenuItem_Enabled); }
    void SetEnabled(bool enabled) override;
    CString GetText() const override { return fTitle; }
    void SetText(const CString& text) override;

    // Changes how a native entry looks until the next update, regardless of its item
    void SetItemEnabled(uint32_t position, bool enabled);
    void SetItemChecked(uint32_t position, bool checked);
    void SetItemText(uint32_t position, const CString& text);

    void Defaults() override;
    void Update(EMenuUpdate update = EMenuUpdate::All) override;
    void UpdateFrom(CMessenger& receiver, EMenuUpdate update) override;

    /// Opens the menu slightly below the click, which is in screen coordinates. Returns when the menu has
    /// closed and the chosen command has been carried out. Without a receiver, whoever has the focus gets the
    /// command.
    void Popup(CMessenger* receiver, const CMouseClick& click);
    /// Whether the menu was still open at this time. The click that closed it must not open it again.
    bool BeforeClosed(CSystemTime time) const { return time <= fCloseTime; }

private:
    friend class CMenuBar;
    friend class CNativeMenu;

    void ShowTitle();

    CRetained<CNativeMenu> fNativeMenu;
    CMenuBar* fBar = nullptr;
    CMessenger* fReceiver;
    CString fTitle;
    CSystemTime fCloseTime;
    bool fIsEnableAnswered = false;
};

/// A title as it is passed to the platform.
std::string MenuTitle(const CString& text, CFlags<uint32_t> options);

} // namespace Teskar
