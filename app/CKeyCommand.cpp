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
    { kKey_Space, 32, 9 },
    { kKey_Backspace, 8, 23 },
    { kKey_Tab, 9, 2 },
    { kKey_Return, 13, 11 },
    { kKey_Insert, 5, 103 },
    { kKey_Delete, 127, 10 },
    { kKey_Home, 1, 25 },
    { kKey_End, 4, 16 },
    { kKey_PageUp, 11, 98 },
    { kKey_PageDown, 12, 107 },
    { kKey_Left, 28, 100 },
    { kKey_Right, 29, 101 },
    { kKey_Up, 30, 104 },
    { kKey_Down, 31, 106 },
    { kKey_PadClear, 27, 28 },
    { kKey_PadEnter, 3, 4 },
};

/// A range of keys identified by their characters.
struct CharacterRun {
    uint32_t first;
    std::string_view characters;
};

constexpr CharacterRun kCharacterRuns[] = {
    { kKey_A, "ABCDEFGHIJKLMNOPQRSTUVWXYZ" },
    { kKey_1, "1234567890" },
    { kKey_Exclamation, "!@#$%^&*()" },
    { kKey_Accent, "`-=[]\\;',./" },
    { kKey_Tilde, "~_+{}|:\"<>?" },
    { kKey_Pad1, "1234567890" },
    { kKey_PadDecimal, ".+-*/=" },
};

constexpr uint16_t kF1Character = 0xF704;
constexpr int16_t kFunctionGlyphs[]
    = { 111, 112, 113, 114, 115, 116, 117, 118, 119, 120, 121, 122, 135, 136, 137 };

enum : uint8_t { kMenuShift = 1, kMenuOption = 2, kMenuControl = 4, kMenuNoCommand = 8 };

} // namespace

CKeyCommand::CKeyCommand(const CString& source)
{
    CString text(source);
    text.ConvertZString();
    // A plus sign at the end is the key itself.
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
    if (fKey >= kKey_F1 && fKey - kKey_F1 < std::size(kFunctionGlyphs)) {
        character = uint16_t(kF1Character + (fKey - kKey_F1));
        virtualKey = uint16_t(CKeyboard::KeyCode(fKey));
        glyph = kFunctionGlyphs[fKey - kKey_F1];
    }
    if (character == 0)
        return false;
    menuModifiers = uint8_t((fModifiers.Shift() ? kMenuShift : 0) | (fModifiers.Option() ? kMenuOption : 0)
        | (fModifiers.Control() ? kMenuControl : 0) | (fModifiers.Command() ? 0 : kMenuNoCommand));
    return true;
}

} // namespace Teskar
