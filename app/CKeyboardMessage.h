#pragma once

#include "app/CKeyboardKey.h"
#include "app/CMessage.h"

#include <cstdint>

namespace Teskar {

class CKeyCommand;

/// A key event, with functions that windows and controls use to recognise the keys meant for them.
class CKeyboardMessage : public CMessage {
public:
    CKeyboardMessage() = default;
    /// For key events. A message created from any other event doesn't match anything.
    explicit CKeyboardMessage(const platform::NSEvent* event);
    /// A character without a key, for example from an input method.
    explicit CKeyboardMessage(char32_t character);

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CKeyboardMessage>(*this); }

    const CKeyboardKey& Key() const { return fKey; }
    uint32_t RepeatCount() const { return fRepeatCount; }
    bool IsRepeat() const { return fIsRepeat; }
    bool IsKeyDown() const;
    bool IsKeyUp() const;

    bool StandardKey() const;
    bool SystemKey() const;
    bool MatchesChar(uint32_t character) const;
    bool IsOK() const;
    bool IsCancel() const;

    // Matches a physical key; `key` is a framework key code.
    bool MatchesKey(uint32_t key) const;
    bool MatchesKeyCommand(uint32_t key, const CKeyboardMod& modifiers, bool allowRepeat) const;
    bool MatchesKeyCharCommand(uint32_t key, const CKeyboardMod& modifiers, bool allowRepeat) const;
    bool MatchesKeyCommand(const CKeyCommand& command, bool allowRepeat) const;

    // Matches a key by the letter it produces in the user's layout without modifiers.
    bool MatchesCharCommand(uint32_t letter, const CKeyboardMod& modifiers, bool allowRepeat) const;
    bool MatchesLetterCommand(
        uint32_t letter, const CKeyboardMod& modifiers, bool allowRepeat, bool acceptKeyDown) const;
    bool MatchesLetter(uint32_t letter) const;
    bool MatchesHotKey(uint32_t letter) const;
    bool MatchesTranslatedLetterCommand(
        uint32_t letter, const CKeyboardMod& modifiers, bool allowRepeat) const;

private:
    CKeyboardKey fKey;
    uint32_t fRepeatCount = 0;
    bool fIsRepeat = false;
};

} // namespace Teskar
