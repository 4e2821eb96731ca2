#pragma once

#include "app/CProcess.h"
#include "controls/menus/CMenu.h"
#include "controls/menus/CWalkableList.h"

#include <optional>

namespace Teskar {

/// The menus of the menu bar, in order. During its lifetime, this object replaces the application's previous
/// main menu.
class CMenuBar : public CMainMenuBar {
public:
    /// The receiver is used by menus that don't have their own. If it is null, they use whoever has the
    /// focus.
    explicit CMenuBar(CMessenger* receiver = nullptr);
    CMenuBar(const CMenuBar&) = delete;
    CMenuBar& operator=(const CMenuBar&) = delete;
    ~CMenuBar() override;

    CMessenger* GetReceiver() const;
    void SetReceiver(CMessenger* receiver) { fReceiver = receiver; }

    uint32_t MenuCount() const { return uint32_t(fMenus.Count()); }
    /// Null beyond the end.
    CMenu* GetMenu(uint32_t index) const { return fMenus.At(index); }
    /// An index beyond the end appends the menu. A null menu is ignored.
    void Insert(uint32_t index, std::unique_ptr<CMenu> menu);
    template <typename T> T& Append(std::unique_ptr<T> menu)
    {
        T& added = *menu;
        Insert(MenuCount(), std::move(menu));
        return added;
    }
    void Prepend(std::unique_ptr<CMenu> menu) { Insert(0, std::move(menu)); }
    // The caller takes over the removed menu. Null if the menu isn't in this menu bar.
    [[nodiscard]] std::unique_ptr<CMenu> Remove(const CMenu* menu)
    {
        return RemoveIndex(IndexFromMenu(menu));
    }
    [[nodiscard]] std::unique_ptr<CMenu> RemoveIndex(uint32_t index);
    [[nodiscard]] std::unique_ptr<CMenu> RemoveID(CMenuID id) { return RemoveIndex(IndexFromID(id)); }
    void DisposeAll();

    /// `MenuCount()` if the menu isn't in this menu bar.
    uint32_t IndexFromMenu(const CMenu* menu) const { return uint32_t(fMenus.IndexOf(menu)); }
    uint32_t IndexFromID(CMenuID id) const { return IndexFromMenu(MenuFromID(id)); }
    CMenu* MenuFromID(CMenuID id) const;
    CMenuItem* LocateItem(CItemID id) const;
    CMenu* LocateMenu(CMenuID id) const;

    void Defaults();
    void Update(EMenuUpdate update) override;
    bool HandleKeyCommand(const CKeyboardMessage& key);

    void SetShown(bool shown) override;
    void MenuTitleChanged(const CMenu& menu);
    void MenuEnableChanged(const CMenu& menu) { MenuTitleChanged(menu); }

private:
    void ShowMenu(uint32_t index);

    CWalkableList<CMenu> fMenus;
    CMessenger* fReceiver;
    CRetained<platform::NSMenu> fNativeBar;
    CRetained<platform::NSMenu> fFormerMainMenu;
    bool fIsShown = false;
};

} // namespace Teskar
