/*
 * Decides for a key press whether the native text field, the edit field or the owner gets it. A
 * key goes through two rounds: first as a key press, where commands and function keys are sorted
 * out, then as a character, where Return, Enter, Tab and invalid characters are. Both rounds ask
 * IsPassKey() first, then PreprocessKey(), and in the end kEventNotHandled tells the native field
 * to carry out the key by itself. Composed text skips these rounds and is only checked for length
 * and valid characters.
 */
#include "controls/fields/CEditString.h"

#include "app/CCursor.h"
#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/DisposeLater.h"
#include "app/MessageIds.h"
#include "platform/desktop/NSEvent.h"

#include <algorithm>
#include <string_view>

namespace Teskar {

namespace {

// Virtual key codes
constexpr uint32_t kSpaceBar = 49;
constexpr uint32_t kControlC = 8;
constexpr uint32_t kF2 = 120;
constexpr uint32_t kF3 = 99;
constexpr uint32_t kF4 = 118;
constexpr uint32_t kHome = 115;
constexpr uint32_t kEnd = 119;
constexpr uint32_t kBackspace = 51;
constexpr uint32_t kForwardDelete = 117;

bool IsReturn(const CKeyboardKey& key)
{
    return key.Char() == '\r';
}

bool IsEnter(const CKeyboardKey& key)
{
    // Control+C produces the same character 3 as the Enter key, so only the key code tells them
    // apart.
    return key.Char() == 3 && key.VirtualKey() != kControlC;
}

/// With the command key, these move or delete by words, or reach the ends of the text.
bool MovesOrDeletes(const CKeyboardKey& key)
{
    constexpr uint32_t kKeys[] = { kHome, kEnd, kBackspace, kForwardDelete };
    return key.IsArrowKey() || std::ranges::find(kKeys, key.VirtualKey()) != std::end(kKeys);
}

} // namespace

THandlerStatus CEditString::HandleEditStringEvent(platform::NSEvent* event)
{
    if (!event || event->type() != platform::NSEventType::KeyDown)
        return kEventNotHandled;
    // A key counts as handled even if its handler failed.
    THandlerStatus status = kEventHandled;
    HandleEvent([&] { status = HandleRawKey(CKeyboardMessage(event)); });
    return status;
}

THandlerStatus CEditString::HandleRawKey(const CKeyboardMessage& key)
{
    if (!IsEditable())
        return kEventNotHandled;
    ScrollToRevealIfNecessary();
    bool pass = IsPassKey(key);
    // PreprocessKey() resets pass when it starts, so it may only run if IsPassKey() has said no;
    // otherwise that answer would be lost.
    const bool isDone = !pass && PreprocessKey(key, pass);
    // Command+Space isn't held back here, but goes on to HandleCharacter(), which offers it to the
    // owner.
    const bool isCommand = key.Mods().Command() && key.Key().VirtualKey() != kSpaceBar;
    if (pass || (isCommand && !isDone)) {
        // If nobody else uses one of these keys, the field does.
        const bool isForField = !PassToOwner(key) && !pass && MovesOrDeletes(key.Key());
        return isForField ? kEventNotHandled : kEventHandled;
    }
    return isDone ? kEventHandled : HandleCharacter(key);
}

THandlerStatus CEditString::HandleCharacter(CKeyboardMessage key)
{
    // The key is a copy, so it can become a character message here; IsPassKey() and
    // PreprocessKey() act on Return and Enter only in this form.
    key.ID(kMsg_KeyChar);
    bool pass = IsPassKey(key);
    const bool isDone = !pass && PreprocessKey(key, pass);
    if (pass || (key.Mods().Command() && !isDone)) {
        PassToOwner(key);
        return kEventHandled;
    }
    if (isDone)
        return kEventHandled;
    // Control characters are exempt from the length limit, so they still reach the native field
    // when the text is full.
    if (IsValidKey(key) && (key.Key().IsControlChar() || CanFitMoreCharacters()))
        return kEventNotHandled;
    Beep();
    return kEventHandled;
}

/// Applies the same rules as to typed text.
bool CEditString::TakesComposed(const CString& text) const
{
    // The length is counted in UTF-32 characters, and the text is taken or refused as a whole: one
    // invalid character among five keeps out all five.
    const std::u32string_view characters(text.AsUTF32());
    const bool isTaken = CanFitMoreCharacters(uint32_t(characters.size()))
        && std::ranges::all_of(
            characters, [this](char32_t each) { return IsValidKey(CKeyboardMessage(each)); });
    if (!isTaken)
        Beep();
    return isTaken;
}

bool CEditString::PassToOwner(const CKeyboardMessage& key)
{
    return CSystemControl::HandleKeyboard(key) || SendKeyboard(key);
}

bool CEditString::IsPassKey(const CKeyboardMessage& key) const
{
    const CKeyboardKey& pressed = key.Key();
    const bool isPassedArrow = (pressed.IsHorizontalArrowKey() && fPassedKeys.Has(kPass_XArrows))
        || (pressed.IsVerticalArrowKey() && fPassedKeys.Has(kPass_YArrows));
    if (key.IsKeyDown())
        return isPassedArrow || (pressed.IsFunctionKey() && HasOption(kEdit_IgnoreFKeys));
    if (key.ID() != kMsg_KeyChar)
        return false;
    // Shift+Tab leaves the field even if it takes tabs as text.
    const bool isPassedTab
        = pressed.Char() == '\t' && fPassedKeys.Has(kPass_Tab) && (!TakesTabs() || key.Mods().Shift());
    return isPassedArrow || isPassedTab || (IsEnter(pressed) && fPassedKeys.Has(kPass_Enter))
        || (IsReturn(pressed) && fPassedKeys.Has(kPass_Return))
        || (pressed.IsCancelChar(key.Mods()) && fPassedKeys.Has(kPass_Escape))
        || (fPassedKeys.Has(kPass_Invalid) && !IsValidKey(key));
}

bool CEditString::PreprocessKey(const CKeyboardMessage& key, bool& pass)
{
    pass = false;
    // Zero stands for no function key and matches none of the codes below.
    const uint32_t functionKey
        = key.IsKeyDown() && !HasOption(kEdit_IgnoreFKeys) ? key.Key().VirtualKey() : 0;
    const auto isCommand
        = [&](uint32_t letter) { return key.MatchesKeyCommand(letter, CKeyboardMod::kCommand, true); };
    if (isCommand(kKey_A + 'X' - 'A') || functionKey == kF2)
        DoCut();
    else if (isCommand(kKey_A + 'C' - 'A') || functionKey == kF3)
        DoCopy();
    else if (isCommand(kKey_A + 'V' - 'A') || functionKey == kF4)
        DoPaste();
    else if (isCommand(kKey_A))
        SelectAll();
    else {
        // A Return that is to break the line counts as not done, so that HandleCharacter() can let
        // the native field insert it.
        const bool isNewLine
            = IsReturn(key.Key()) && ShouldInsertNewLine() && !HasOption(kEdit_ReturnIsEnter);
        if (key.ID() != kMsg_KeyChar || isNewLine || !(IsReturn(key.Key()) || IsEnter(key.Key())))
            return false;
        // If nobody handles the field's command, the key is passed on to the dialog's default button.
        pass = Enter() && !SendEnteredCommand();
    }
    return true;
}

} // namespace Teskar
