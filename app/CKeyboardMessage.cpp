#include "app/CKeyboardMessage.h"

#include "app/CKeyboard.h"
#include "app/CKeyCommand.h"
#include "app/MessageIds.h"
#include "platform/desktop/Keyboard.h"
#include "platform/desktop/NSEvent.h"

#include <initializer_list>

namespace Teskar {

namespace {

constexpr uint32_t kEscapeKey = 53;

CObjID IDForEvent(const platform::NSEvent* event)
{
    if (event && event->type() == platform::NSEventType::KeyDown)
        return kMsg_KeyDown;
    if (event && event->type() == platform::NSEventType::KeyUp)
        return kMsg_KeyUp;
    return kID_NULL;
}

bool IsOneOf(CObjID id, std::initializer_list<CObjID> ids)
{
    for (const CObjID candidate : ids) {
        if (candidate == id)
            return true;
    }
    return false;
}

/// The character that the key produces in the user's layout without modifiers.
uint32_t PlainCharacter(const CKeyboardKey& key)
{
    const char16_t translated = platform::UCKeyTranslate(key.VirtualKey());
    return translated != 0 ? translated : key.Char();
}

} // namespace

CKeyboardMessage::CKeyboardMessage(const platform::NSEvent* event)
    : CMessage(CKeyboardMod(event), CSystemTime(event), IDForEvent(event))
    , fKey(event)
    , fRepeatCount(1)
    , fIsRepeat(ID() == kMsg_KeyDown && event->isARepeat())
{
}

CKeyboardMessage::CKeyboardMessage(char32_t character)
    : CMessage(kMsg_KeyChar)
    , fKey(platform::kUnmappedKey, character)
{
}

bool CKeyboardMessage::IsKeyDown() const
{
    return ID() == kMsg_KeyDown;
}

bool CKeyboardMessage::IsKeyUp() const
{
    return ID() == kMsg_KeyUp;
}

bool CKeyboardMessage::StandardKey() const
{
    return IsOneOf(ID(), { kMsg_KeyDown, kMsg_KeyUp, kMsg_KeyChar, kMsg_KeyDeadChar });
}

bool CKeyboardMessage::SystemKey() const
{
    return IsOneOf(ID(), { kMsg_SysKeyDown, kMsg_SysKeyUp, kMsg_SysKeyChar, kMsg_SysKeyDeadChar });
}

bool CKeyboardMessage::MatchesChar(uint32_t character) const
{
    return ID() == kMsg_KeyChar && fKey.Char() == character;
}

bool CKeyboardMessage::IsOK() const
{
    return IsOneOf(ID(), { kMsg_KeyChar, kMsg_KeyDown }) && fKey.IsOKChar(Mods());
}

bool CKeyboardMessage::IsCancel() const
{
    return ID() == kMsg_KeyChar ? fKey.IsCancelChar(Mods()) : IsKeyDown() && fKey.VirtualKey() == kEscapeKey;
}

bool CKeyboardMessage::MatchesKey(uint32_t key) const
{
    return IsOneOf(ID(), { kMsg_KeyDown, kMsg_SysKeyDown }) && CKeyboard::KeyCode(key) == fKey.VirtualKey();
}

bool CKeyboardMessage::MatchesKeyCommand(uint32_t key, const CKeyboardMod& modifiers, bool allowRepeat) const
{
    return MatchesKey(key) && (allowRepeat || !fIsRepeat) && modifiers.CommandKeyMatch(Mods());
}

bool CKeyboardMessage::MatchesKeyCharCommand(
    uint32_t key, const CKeyboardMod& modifiers, bool allowRepeat) const
{
    return IsOneOf(ID(), { kMsg_SysKeyDown, kMsg_KeyChar }) && (allowRepeat || !fIsRepeat)
        && CKeyboard::KeyCode(key) == fKey.VirtualKey() && modifiers.CommandKeyMatch(Mods());
}

bool CKeyboardMessage::MatchesKeyCommand(const CKeyCommand& command, bool allowRepeat) const
{
    return command.Key() != 0 && command.Matches(*this, allowRepeat);
}

bool CKeyboardMessage::MatchesCharCommand(
    uint32_t letter, const CKeyboardMod& modifiers, bool allowRepeat) const
{
    return MatchesLetterCommand(letter, modifiers, allowRepeat, false);
}

bool CKeyboardMessage::MatchesLetterCommand(
    uint32_t letter, const CKeyboardMod& modifiers, bool allowRepeat, bool acceptKeyDown) const
{
    return (acceptKeyDown || IsOneOf(ID(), { kMsg_KeyChar, kMsg_SysKeyChar }))
        && MatchesTranslatedLetterCommand(letter, modifiers, allowRepeat);
}

bool CKeyboardMessage::MatchesLetter(uint32_t letter) const
{
    return ID() == kMsg_KeyChar && !Mods().Command() && !Mods().Option() && !Mods().Control()
        && MatchesTranslatedLetterCommand(letter, Mods(), false);
}

bool CKeyboardMessage::MatchesHotKey(uint32_t letter) const
{
    return !Mods().Command() && !Mods().Control() && MatchesLetterCommand(letter, Mods(), false, false);
}

bool CKeyboardMessage::MatchesTranslatedLetterCommand(
    uint32_t letter, const CKeyboardMod& modifiers, bool allowRepeat) const
{
    if ((fIsRepeat && !allowRepeat) || !modifiers.CommandKeyMatch(Mods())
        || !IsOneOf(ID(), { kMsg_KeyChar, kMsg_KeyDown, kMsg_SysKeyChar, kMsg_SysKeyDown }))
        return false;
    const uint32_t character = PlainCharacter(fKey);
    return CString(char32_t(character)).Compare(CString(char32_t(letter)), false, true, character >= 32) == 0;
}

} // namespace Teskar
