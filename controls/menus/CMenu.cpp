/*
 * Ties a menu to its native counterpart and passes on changes of titles, checks and enabled
 * states. Update() first lets the receiver prepare the menu, then UpdateFrom() asks about the menu
 * itself and after that about its items. The receiver is the menu's own, that of its menu bar or
 * the bullseye, in this order. A popup menu borrows another receiver while it is open.
 */
#include "controls/menus/CMenu.h"

#include "app/CMessenger.h"
#include "app/CMouse.h"
#include "app/DisposeLater.h"
#include "controls/menus/CMenuBar.h"
#include "controls/menus/CNativeMenu.h"
#include "foundation/ScreenPoints.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"

namespace Teskar {

namespace {

/// In place of this title, the platform shows the program's name.
constexpr char32_t kProgramName = 0x14;
constexpr int32_t kPopupDistance = 4;

/// Gives a menu another receiver for the lifetime of this object. The menu may be deleted in the meantime.
class CTemporaryReceiver {
public:
    CTemporaryReceiver(CNativeMenu& menu, CMessenger* receiver)
        : fMenu(&menu)
        , fFormer(menu.Menu()->SetReceiver(receiver))
    {
    }
    CTemporaryReceiver(const CTemporaryReceiver&) = delete;
    ~CTemporaryReceiver()
    {
        // Menu() is null once the CMenu has been deleted, while the native menu stays alive
        // through fMenu.
        if (CMenu* const menu = fMenu->Menu())
            menu->SetReceiver(fFormer);
    }

private:
    CRetained<CNativeMenu> fMenu;
    CMessenger* fFormer;
};

CRetained<platform::NSEvent> PressAt(const CPointL& where, const platform::NSWindow* window)
{
    platform::NSEventRecord press;
    press.type = platform::NSEventType::LeftMouseDown;
    press.locationInWindow = TranslateScreenCPointToCG(where);
    press.clickCount = 1;
    // A press in a window needs the window's coordinates; without a window, it stays in screen
    // coordinates.
    if (window) {
        press.locationInWindow = window->convertScreenToBase(press.locationInWindow);
        press.windowNumber = window->windowNumber();
    }
    return CRetained<platform::NSEvent>::Adopt(new platform::NSEvent(press));
}

} // namespace

std::string MenuTitle(const CString& text, CFlags<uint32_t> options)
{
    CString title = text;
    if (!options.Has(kMenuItem_KeepAccelerators))
        title.RemoveAccelerator();
    return std::string(title.View());
}

CMenu::CMenu(CMessenger* receiver, const CString& title, CMenuID id, CFlags<uint32_t> options)
    : CGroupItem(CItemID(id.Value()))
    , CMenuOptions(options)
    , fReceiver(receiver)
    , fTitle(title)
{
    // The native title is made from the converted one, so the conversion comes first.
    fTitle.ConvertZString();
    fNativeMenu = CRetained<CNativeMenu>::Adopt(new CNativeMenu(this, MenuTitle(fTitle, fOptions)));
    // Otherwise the platform would override the states that SetItemEnabled() sets.
    fNativeMenu->setAutoenablesItems(false);
}

CMenu::~CMenu()
{
    // Others may still hold the native menu, so it has to let go of this object first.
    fNativeMenu->Forget();
    fNativeMenu->removeFromSupermenu();
}

platform::NSMenu& CMenu::NativeMenu() const
{
    return *fNativeMenu.Get();
}

CMessenger* CMenu::GetReceiver() const
{
    if (fReceiver)
        return fReceiver;
    return fBar ? fBar->GetReceiver() : CMessenger::Bullseye();
}

CMenu* CMenu::LocateMenu(CMenuID id)
{
    return ID() == id ? this : CGroupItem::LocateMenu(id);
}

std::unique_ptr<CMenuItem> CMenu::Detach()
{
    // A menu in a menu bar is removed by the bar, any other by the inherited method.
    return fBar ? fBar->Remove(this) : CGroupItem::Detach();
}

void CMenu::SetEnabled(bool enabled)
{
    // This comes before the comparison, because confirming the present state is also an answer and
    // must keep UpdateFrom() from restoring the default.
    fIsEnableAnswered = true;
    if (enabled == IsEnabled())
        return;
    fOptions.Set(kMenuItem_Enabled, enabled);
    ShowEnabledIn(enabled);
    if (fBar)
        fBar->MenuEnableChanged(*this);
}

void CMenu::SetText(const CString& text)
{
    CString title = text;
    title.ConvertZString();
    if (title == fTitle)
        return;
    fTitle = title;
    ShowTitle();
}

void CMenu::ShowTitle()
{
    if (fTitle.IsEmpty())
        fNativeMenu->setTitle(" ");
    else if (fTitle != CString(kProgramName))
        fNativeMenu->setTitle(MenuTitle(fTitle, fOptions));
    if (fBar)
        fBar->MenuTitleChanged(*this);
}

void CMenu::SetItemEnabled(uint32_t position, bool enabled)
{
    // A position without a native item is ignored.
    if (auto* item = fNativeMenu->itemAtIndex(int(position)))
        item->setEnabled(enabled);
}

void CMenu::SetItemChecked(uint32_t position, bool checked)
{
    if (auto* item = fNativeMenu->itemAtIndex(int(position)))
        item->setState(checked);
}

void CMenu::SetItemText(uint32_t position, const CString& text)
{
    if (auto* item = fNativeMenu->itemAtIndex(int(position)))
        item->setTitle(std::string(text.View()));
}

void CMenu::Defaults()
{
    if (UsesDefaults())
        SetEnabled(IsEnabledByDefault());
    CGroupItem::Defaults();
}

void CMenu::Update(EMenuUpdate update)
{
    const CEventScope event;
    CMessenger* receiver = GetReceiver();
    if (!receiver) {
        // With nobody to ask, the menu and its items fall back to their defaults.
        Defaults();
        return;
    }
    if (update != EMenuUpdate::Menus)
        receiver->PropagateMenuPrepare(this, update == EMenuUpdate::Keys);
    UpdateFrom(*receiver, update);
}

void CMenu::UpdateFrom(CMessenger& receiver, EMenuUpdate update)
{
    if (DoesUpdate()) {
        // If the receiver doesn't call SetEnabled(), this stays false and the default applies,
        // provided that the menu uses defaults.
        fIsEnableAnswered = false;
        receiver.ReceiveMenu(CMenuMessage(ID(), this, update == EMenuUpdate::Keys));
    }
    if (UsesDefaults() && !fIsEnableAnswered)
        SetEnabled(IsEnabledByDefault());
    CGroupItem::UpdateFrom(receiver, update);
}

void CMenu::Popup(CMessenger* receiver, const CMouseClick& click)
{
    const CEventScope event;
    if (!receiver)
        receiver = CMessenger::Bullseye();
    // The former receiver returns when this goes out of scope, after popUpContextMenu() has
    // returned.
    const CTemporaryReceiver temporary(*fNativeMenu.Get(), receiver);
    // A click at y = 100 gives a press at y = 104.
    const auto press = PressAt({ click.Where().x, click.Where().y + kPopupDistance },
        receiver ? receiver->OSWindowTarget() : nullptr);
    platform::NSMenu::popUpContextMenu(fNativeMenu.Get(), press.Get(), nullptr);
}

} // namespace Teskar
