#pragma once

#include "controls/menus/CGroupItem.h"

#include <string>

namespace Teskar {

class CMenuBar;
class CMouseClick;
class CNativeMenu;

/// A menu of the menu bar, or one that a control opens. Who gives it no receiver lets the bar's, or whoever
/// has the focus, answer for it and get its commands.
class CMenu : public CGroupItem, public CMenuOptions {
public:
    /// The receiver must outlive the menu, or be taken back.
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
    /// Answers the one before.
    CMessenger* SetReceiver(CMessenger* receiver) { return std::exchange(fReceiver, receiver); }
    CMenu* GetMenu() override { return this; }
    uint32_t GetPosition() const override { return 0; }
    CMenu* LocateMenu(CMenuID id) override;
    std::unique_ptr<CMenuItem> Detach() override;

    /// Its items show as disabled as long as the menu is.
    bool IsEnabled() const override { return fOptions.Has(kMenuItem_Enabled); }
    void SetEnabled(bool enabled) override;
    CString GetText() const override { return fTitle; }
    void SetText(const CString& text) override;

    // What an entry shows until the next update, whatever its item says
    void SetItemEnabled(uint32_t position, bool enabled);
    void SetItemChecked(uint32_t position, bool checked);
    void SetItemText(uint32_t position, const CString& text);

    void Defaults() override;
    void Update(EMenuUpdate update = EMenuUpdate::All) override;
    void UpdateFrom(CMessenger& receiver, EMenuUpdate update) override;

    /// Opens the menu a little below the click's place on the screen, and returns when it has closed and what
    /// was chosen has been done. Without a receiver whoever has the focus gets the command.
    void Popup(CMessenger* receiver, const CMouseClick& click);
    /// Whether the menu was still open then: the click that has closed it mustn't open it again.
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

/// A title as the platform gets it.
std::string MenuTitle(const CString& text, CFlags<uint32_t> options);

} // namespace Teskar
