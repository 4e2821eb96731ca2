/*
 * Keeps the text, shortcut, enabled state and check mark of a menu entry, copies changes to the
 * native item if there is one, and turns a click or a matching key into a `CMenuSelection` for
 * `HandleSelect`. In an update, `UpdateFrom` clears `fAnswers`, the receiver answers through the
 * setters, which record each answer, and `SetUnanswered` gives the remaining properties their
 * defaults. That order matters, since answers from an earlier update would otherwise keep the
 * defaults away.
 */
#include "controls/menus/CTextItem.h"

#include "app/CKeyboardMessage.h"
#include "app/CMessenger.h"
#include "app/DisposeLater.h"
#include "controls/menus/CMenu.h"
#include "platform/desktop/Keyboard.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "views/CTip.h"

#include <string>

namespace Teskar {

namespace {

/// Sets a shortcut in the form that native menus expect: the key in lower case, and the modifier flags of
/// events.
void ShowCommand(const CKeyCommand& command, platform::NSMenuItem& item)
{
    const struct {
        uint8_t menuModifier;
        uint32_t eventModifier;
    } modifiers[] = {
        { 1, platform::NSShiftKeyMask },
        { 2, platform::NSAlternateKeyMask },
        { 4, platform::NSControlKeyMask },
    };
    constexpr uint8_t kNoCommandKey = 8;

    uint16_t character = 0;
    uint16_t virtualKey = 0;
    int16_t glyph = 0;
    uint8_t menuModifiers = 0;
    if (!command.GetMenuCommand(character, virtualKey, glyph, menuModifiers) || !character) {
        // The native item may still show an earlier shortcut.
        item.setKeyEquivalent({});
        item.setKeyEquivalentModifierMask(0);
        return;
    }
    if (const char16_t special = platform::FunctionKeyCharacter(virtualKey))
        character = special;
    // 0 gives Command alone and 1 gives Shift and Command, while 9 (1 + 8) gives only Shift,
    // because 8 leaves out Command.
    uint32_t mask = menuModifiers & kNoCommandKey ? 0 : uint32_t(platform::NSCommandKeyMask);
    for (const auto& modifier : modifiers)
        if (menuModifiers & modifier.menuModifier)
            mask |= modifier.eventModifier;
    // An upper-case key equivalent would imply Shift, even if the mask lacks it.
    item.setKeyEquivalent(std::string(CString(char32_t(character)).SetLowercase().View()));
    item.setKeyEquivalentModifierMask(mask);
}

} // namespace

CTextItem::CTextItem(const CString& title, const CKeyCommand& command, CItemID id, CFlags<uint32_t> options)
    : CSoloItem(id)
    , CMenuOptions(options)
    , fDefaultText(title)
    , fCommand(command)
{
    fDefaultText.ConvertZString();
    fText = fDefaultText;
}

void CTextItem::SetEnabled(bool enabled)
{
    // Recorded even if nothing changes. If the receiver enables an item that is enabled already
    // but disabled by default, `SetUnanswered` would otherwise disable it.
    fAnswers.Set(kEnabledAnswered);
    if (enabled == IsEnabled())
        return;
    fOptions.Set(kMenuItem_Enabled, enabled);
    if (NativeItem())
        NativeItem()->setEnabled(enabled);
}

void CTextItem::SetChecked(bool checked)
{
    fAnswers.Set(kCheckedAnswered);
    if (checked == IsChecked())
        return;
    fOptions.Set(kMenuItem_Checked, checked);
    if (NativeItem())
        NativeItem()->setState(checked);
}

void CTextItem::SetText(const CString& text)
{
    fAnswers.Set(kTextAnswered);
    CString shown = text;
    shown.ConvertZString();
    if (shown == fText)
        return;
    fText = shown;
    if (NativeItem())
        ShowTitle(*NativeItem());
}

void CTextItem::ShowTitle(platform::NSMenuItem& item) const
{
    item.setTitle(MenuTitle(fText, fOptions));
}

void CTextItem::SetCommand(const CKeyCommand& command)
{
    if (command == fCommand)
        return;
    fCommand = command;
    if (NativeItem())
        ShowCommand(command, *NativeItem());
}

void CTextItem::SetDefaultText(const CString& text)
{
    // The shown text stays until the defaults are next applied.
    fDefaultText = text;
    fDefaultText.ConvertZString();
}

void CTextItem::Defaults()
{
    fAnswers = {};
    SetUnanswered();
}

void CTextItem::UpdateFrom(CMessenger& receiver, EMenuUpdate update)
{
    // A skipped item keeps its state, and isn't reset to its defaults either.
    if (update == EMenuUpdate::Menus || !DoesUpdate() || (update == EMenuUpdate::Keys && !fCommand.Key()))
        return;
    fAnswers = {};
    receiver.ReceiveMenu(CMenuMessage(ID(), this, update == EMenuUpdate::Keys));
    SetUnanswered();
}

void CTextItem::SetUnanswered()
{
    if (!UsesDefaults())
        return;
    if (!fAnswers.Has(kEnabledAnswered))
        SetEnabled(IsEnabledByDefault());
    if (!fAnswers.Has(kCheckedAnswered))
        SetChecked(IsCheckedByDefault());
    if (!fAnswers.Has(kTextAnswered))
        SetText(fDefaultText);
}

void CTextItem::ShowEnabledIn(bool isMenuEnabled)
{
    // `fOptions` keeps the item's own state, so the entry can look enabled again once the menu is.
    if (NativeItem())
        NativeItem()->setEnabled(isMenuEnabled && IsEnabled());
}

bool CTextItem::HandleKeyCommand(const CKeyboardMessage& key)
{
    if (!IsEnabled() || !fCommand.Key() || !fCommand.Matches(key, false))
        return false;
    HandleSelect(CMenuSelection(this, key.Mods(), key.Time(), true, key.IsRepeat()));
    // The key counts as handled whatever `HandleSelect` returns.
    return true;
}

CRetained<platform::NSMenuItem> CTextItem::MakeNativeItem()
{
    // Holds a plain pointer to this item, which is why `DisposeNativeItem` removes the action from
    // a native item that may live on.
    const auto choose = [this] { HandleEvent([this] { Choose(); }); };
    auto item = CRetained<platform::NSMenuItem>::Adopt(new platform::NSMenuItem({}, choose));
    ShowTitle(*item.Get());
    ShowCommand(fCommand, *item.Get());
    // Setters called before the installation had no native item to change.
    item->setEnabled(IsEnabled());
    item->setState(IsChecked());
    return item;
}

void CTextItem::Choose()
{
    CTip::ClearCurrentTip();
    const CKeyboardMod modifiers(platform::NSApplication::sharedApplication()->currentEvent());
    HandleSelect(CMenuSelection(this, modifiers, CSystemTime::Now(), false, false));
}

} // namespace Teskar
