#include "app/CKeyCommand.h"

#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "foundation/text/CString.h"

#include <string_view>

namespace Teskar {

namespace {

constexpr uint16_t kNoKey = uint16_t(CKeyboard::kNoVirtualKey);

struct NamedKey {
    uint32_t key;
    uint16_t character;
    int16_t glyph;
};

constexpr NamedKey kNamedKeys[] = {
    { 1, 32, 9 },
    { 2, 8, 23 },
    { 3, 9, 2 },
    { 4, 13, 11 },
    { 130, 5, 103 },
    { 131, 127, 10 },
    { 132, 1, 25 },
    { 133, 4, 16 },
    { 134, 11, 98 },
    { 135, 12, 107 },
    { 140, 28, 100 },
    { 141, 29, 101 },
    { 142, 30, 104 },
    { 143, 31, 106 },
    { 166, 27, 28 },
    { 167, 3, 4 },
};

/// Keys that their characters alone tell.
struct CharacterRun {
    uint32_t first;
    std::string_view characters;
};

constexpr CharacterRun kCharacterRuns[] = {
    { 10, "ABCDEFGHIJKLMNOPQRSTUVWXYZ" },
    { 40, "1234567890" },
    { 50, "!@#$%^&*()" },
    { 60, "`-=[]\\;',./" },
    { 80, "~_+{}|:\"<>?" },
    { 150, "1234567890" },
    { 160, ".+-*/=" },
};

constexpr uint32_t kF1 = 100;
constexpr uint16_t kF1Character = 0xF704;
constexpr int16_t kFunctionGlyphs[]
    = { 111, 112, 113, 114, 115, 116, 117, 118, 119, 120, 121, 122, 135, 136, 137 };

enum : uint8_t { kMenuShift = 1, kMenuOption = 2, kMenuControl = 4, kMenuNoCommand = 8 };

} // namespace

CKeyCommand::CKeyCommand(const CString& source)
{
    CString text(source);
    text.ConvertZString();
    // A plus sign at the very end is the key itself.
    CStrPos plus = text.Last();
    if (plus.SearchBackward(U'+')) {
        fModifiers = CKeyboard::StringToModifiers(text.GetStringBefore(plus));
        fKey = CKeyboard::StringToKey(text.GetStringAfter(CStrPos(plus, 1)));
    } else {
        fKey = CKeyboard::StringToKey(text);
    }
}

bool CKeyCommand::Matches(const CKeyboardMessage& message, bool allowRepeat) const
{
    return message.MatchesKeyCommand(fKey, fModifiers, allowRepeat);
}

bool CKeyCommand::GetMenuCommand(
    uint16_t& character, uint16_t& virtualKey, int16_t& glyph, uint8_t& menuModifiers) const
{
    character = 0;
    virtualKey = kNoKey;
    glyph = 0;
    menuModifiers = 0;
    for (const NamedKey& named : kNamedKeys) {
        if (named.key == fKey) {
            character = named.character;
            virtualKey = uint16_t(CKeyboard::KeyCode(fKey));
            glyph = named.glyph;
        }
    }
    for (const CharacterRun& run : kCharacterRuns) {
        if (fKey >= run.first && fKey - run.first < run.characters.size())
            character = uint8_t(run.characters[fKey - run.first]);
    }
    if (fKey >= kF1 && fKey - kF1 < std::size(kFunctionGlyphs)) {
        character = uint16_t(kF1Character + (fKey - kF1));
        virtualKey = uint16_t(CKeyboard::KeyCode(fKey));
        glyph = kFunctionGlyphs[fKey - kF1];
    }
    if (character == 0)
        return false;
    menuModifiers = uint8_t((fModifiers.Shift() ? kMenuShift : 0) | (fModifiers.Option() ? kMenuOption : 0)
        | (fModifiers.Control() ? kMenuControl : 0) | (fModifiers.Command() ? 0 : kMenuNoCommand));
    return true;
}

} // namespace Teskar
