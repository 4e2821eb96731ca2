/*
 * Translates between Qt's key events, the key codes of an ANSI keyboard and the characters they
 * type. Three constant tables hold the character, keypad and special keys, and the functions
 * search them in either direction, so the order of rows with the same code matters. Events come in
 * through `KeyCodeOf` and `CharactersOf`, while `DesktopKeyOf` and `DesktopKeyOfCharacter` lead
 * back to Qt's keys. The replaceable layout is separate state, which only `UCKeyTranslate` and the
 * layout's getter and setter use; the other functions keep to the tables.
 */
#include "platform/desktop/Keyboard.h"

#include "platform/desktop/Desktop.h"

#include <QKeyEvent>

#include <algorithm>

namespace platform {

namespace {

/// The character keys of an ANSI keyboard, with their scan codes under X and Wayland.
struct CharacterKey {
    uint8_t code;
    uint8_t scanCode;
    char plain;
    char shifted;
};
// Code 0 is a real key, 'a', so zero can't stand for a missing key.
constexpr CharacterKey kCharacterKeys[] = {
    { 0, 38, 'a', 'A' },
    { 11, 56, 'b', 'B' },
    { 8, 54, 'c', 'C' },
    { 2, 40, 'd', 'D' },
    { 14, 26, 'e', 'E' },
    { 3, 41, 'f', 'F' },
    { 5, 42, 'g', 'G' },
    { 4, 43, 'h', 'H' },
    { 34, 31, 'i', 'I' },
    { 38, 44, 'j', 'J' },
    { 40, 45, 'k', 'K' },
    { 37, 46, 'l', 'L' },
    { 46, 58, 'm', 'M' },
    { 45, 57, 'n', 'N' },
    { 31, 32, 'o', 'O' },
    { 35, 33, 'p', 'P' },
    { 12, 24, 'q', 'Q' },
    { 15, 27, 'r', 'R' },
    { 1, 39, 's', 'S' },
    { 17, 28, 't', 'T' },
    { 32, 30, 'u', 'U' },
    { 9, 55, 'v', 'V' },
    { 13, 25, 'w', 'W' },
    { 7, 53, 'x', 'X' },
    { 16, 29, 'y', 'Y' },
    { 6, 52, 'z', 'Z' },
    { 18, 10, '1', '!' },
    { 19, 11, '2', '@' },
    { 20, 12, '3', '#' },
    { 21, 13, '4', '$' },
    { 23, 14, '5', '%' },
    { 22, 15, '6', '^' },
    { 26, 16, '7', '&' },
    { 28, 17, '8', '*' },
    { 25, 18, '9', '(' },
    { 29, 19, '0', ')' },
    { 50, 49, '`', '~' },
    { 27, 20, '-', '_' },
    { 24, 21, '=', '+' },
    { 33, 34, '[', '{' },
    { 30, 35, ']', '}' },
    { 42, 51, '\\', '|' },
    { 41, 47, ';', ':' },
    { 39, 48, '\'', '"' },
    { 43, 59, ',', '<' },
    { 47, 60, '.', '>' },
    { 44, 61, '/', '?' },
    { 49, 65, ' ', ' ' },
};

// The character is also compared with `QKeyEvent::key()`, which works because Qt's values for
// these keys are their ASCII codes.
struct KeypadKey {
    uint8_t code;
    char character;
};
// Code 65 has two rows, so that a decimal point and a decimal comma both lead to it. In the other
// direction, the first row wins and gives '.'.
constexpr KeypadKey kKeypadKeys[] = {
    { 82, '0' },
    { 83, '1' },
    { 84, '2' },
    { 85, '3' },
    { 86, '4' },
    { 87, '5' },
    { 88, '6' },
    { 89, '7' },
    { 91, '8' },
    { 92, '9' },
    { 65, '.' },
    { 65, ',' },
    { 67, '*' },
    { 69, '+' },
    { 75, '/' },
    { 78, '-' },
    { 81, '=' },
};

/// Keys that type nothing have characters from here on.
constexpr char16_t kFirstFunctionKey = 0xF700;

/// Keys that are the same in every layout. Modifiers have no character.
struct SpecialKey {
    uint8_t code;
    Qt::Key key;
    // Zero for modifiers, a control character below `kFirstFunctionKey`, or a function key's
    // character from there on. Callers tell the three apart by value.
    char16_t character;
};
// Several of Qt's keys can share a code. A search by code or character returns the first row, so
// the preferred key has to come first: 114 gives Insert, not Help.
constexpr SpecialKey kSpecialKeys[] = {
    { 36, Qt::Key_Return, 13 },
    { 76, Qt::Key_Enter, 3 },
    { 48, Qt::Key_Tab, 9 },
    { 48, Qt::Key_Backtab, 9 },
    { 51, Qt::Key_Backspace, 127 },
    { 53, Qt::Key_Escape, 27 },
    { 117, Qt::Key_Delete, 0xF728 },
    { 126, Qt::Key_Up, 0xF700 },
    { 125, Qt::Key_Down, 0xF701 },
    { 123, Qt::Key_Left, 0xF702 },
    { 124, Qt::Key_Right, 0xF703 },
    { 115, Qt::Key_Home, 0xF729 },
    { 119, Qt::Key_End, 0xF72B },
    { 116, Qt::Key_PageUp, 0xF72C },
    { 121, Qt::Key_PageDown, 0xF72D },
    { 114, Qt::Key_Insert, 0xF746 },
    { 114, Qt::Key_Help, 0xF746 },
    { 71, Qt::Key_NumLock, 0xF739 },
    { 71, Qt::Key_Clear, 0xF739 },
    { 122, Qt::Key_F1, 0xF704 },
    { 120, Qt::Key_F2, 0xF705 },
    { 99, Qt::Key_F3, 0xF706 },
    { 118, Qt::Key_F4, 0xF707 },
    { 96, Qt::Key_F5, 0xF708 },
    { 97, Qt::Key_F6, 0xF709 },
    { 98, Qt::Key_F7, 0xF70A },
    { 100, Qt::Key_F8, 0xF70B },
    { 101, Qt::Key_F9, 0xF70C },
    { 109, Qt::Key_F10, 0xF70D },
    { 103, Qt::Key_F11, 0xF70E },
    { 111, Qt::Key_F12, 0xF70F },
    { 105, Qt::Key_F13, 0xF710 },
    { 105, Qt::Key_Print, 0xF710 },
    { 107, Qt::Key_F14, 0xF711 },
    { 107, Qt::Key_ScrollLock, 0xF711 },
    { 113, Qt::Key_F15, 0xF712 },
    { 113, Qt::Key_Pause, 0xF712 },
    { 55, Qt::Key_Control, 0 },
    { 56, Qt::Key_Shift, 0 },
    { 57, Qt::Key_CapsLock, 0 },
    { 58, Qt::Key_Alt, 0 },
    { 59, Qt::Key_Meta, 0 },
    { 59, Qt::Key_Super_L, 0 },
    { 59, Qt::Key_Super_R, 0 },
};

// Returns the first match as a pointer into the table, or null if there is none.
template <typename Key, size_t Count, typename Predicate>
const Key* FindKey(const Key (&keys)[Count], Predicate&& predicate)
{
    const Key* key = std::find_if(std::begin(keys), std::end(keys), predicate);
    return key == std::end(keys) ? nullptr : key;
}

KeyboardLayout& Layout()
{
    // Filled on the first call. Codes that neither loop sets, such as those of arrows and
    // modifiers, stay 0.
    static KeyboardLayout layout = [] {
        KeyboardLayout ansi{};
        for (const CharacterKey& key : kCharacterKeys)
            ansi[key.code] = char16_t(key.plain);
        for (const KeypadKey& key : kKeypadKeys)
            ansi[key.code] = char16_t(key.character);
        // The loop above has written '.' and then ',' to this code, so the point has to be
        // restored.
        ansi[65] = u'.';
        return ansi;
    }();
    return layout;
}

} // namespace

void SetKeyboardLayout(const KeyboardLayout& layout)
{
    // Overwrites the one shared array, so references obtained from `GetKeyboardLayout` earlier
    // show the new layout, too.
    Layout() = layout;
}

const KeyboardLayout& GetKeyboardLayout()
{
    return Layout();
}

char16_t UCKeyTranslate(uint32_t keyCode)
{
    return keyCode < Layout().size() ? Layout()[keyCode] : 0;
}

char16_t FunctionKeyCharacter(uint32_t keyCode)
{
    const auto* key = FindKey(kSpecialKeys, [&](auto& each) { return each.code == keyCode; });
    // Return is found but has character 13, which is below the limit, so the result is 0. Left,
    // code 123, gives 0xF702.
    return key && key->character >= kFirstFunctionKey ? key->character : u'\0';
}

uint16_t KeyCodeOf(const QKeyEvent& event)
{
    const int character = event.key();
    // Has to come before the character keys, which contain the same digits: '1' is 83 on the
    // keypad, but 18 in the top row. Keypad keys that aren't in the table, such as Enter, go on to
    // the special keys.
    if (event.modifiers() & Qt::KeypadModifier) {
        if (const auto* key = FindKey(kKeypadKeys, [&](auto& each) { return each.character == character; }))
            return key->code;
    }
    if (const auto* key = FindKey(kSpecialKeys, [&](auto& each) { return each.key == character; }))
        return key->code;

    // Qt reports letters as capitals.
    const auto gives
        = [&](const CharacterKey& key) { return key.plain == character || key.shifted == character; };
    // These are looked up by character, wherever the layout has them: '+' is found as the shifted
    // '=' and gives 24.
    const bool isSameEverywhere
        = (character >= 'A' && character <= 'Z') || character == '+' || character == '-';
    // Other characters go by position. If the key with scan code 10 types '&', the result is still
    // 18, the code of '1', and not 26. An unknown scan code falls back to the character.
    if (!isSameEverywhere) {
        const auto scanCode = event.nativeScanCode();
        if (const auto* key = FindKey(kCharacterKeys, [&](auto& each) { return each.scanCode == scanCode; }))
            return key->code;
    }
    const auto* key = FindKey(kCharacterKeys, gives);
    return key ? key->code : kUnmappedKey;
}

std::u16string CharactersOf(const QKeyEvent& event)
{
    // Comes before the text, so that Return, Escape and the like give the table's character.
    // Modifiers give an empty string.
    if (const auto* key = FindKey(kSpecialKeys, [&](auto& each) { return each.key == event.key(); }))
        return key->character ? std::u16string(1, key->character) : std::u16string();
    // Tests a whole code point, since a character outside the BMP takes two UTF-16 units.
    if (const QString text = event.text(); !text.isEmpty() && QChar::isPrint(text.toUcs4()[0]))
        return text.toStdU16String();
    // With Ctrl, the text is a control character, so the key itself is used.
    if (event.key() <= 0 || event.key() > 0xFFFF)
        return {};
    // Ctrl+A arrives as U+0001 with key 'A', and becomes "a", or "A" with Shift. Qt's keys without
    // a character are above 0xFFFF and have been ruled out.
    const QChar character(char16_t(event.key()));
    return { (event.modifiers() & Qt::ShiftModifier ? character : character.toLower()).unicode() };
}

DesktopKey DesktopKeyOf(uint16_t keyCode, bool isShifted)
{
    // For desktops, Shift+Tab is another key than Tab.
    const auto isPressed = [&](const SpecialKey& each) {
        // With Shift, the row of Tab is skipped, so the search for 48 goes on to Backtab.
        return each.code == keyCode && !(isShifted && each.key == Qt::Key_Tab);
    };
    if (const auto* key = FindKey(kSpecialKeys, isPressed))
        return { key->key, key->character < kFirstFunctionKey ? key->character : u'\0' };
    // Shift makes no difference on the keypad.
    if (const auto* key = FindKey(kKeypadKeys, [&](auto& each) { return each.code == keyCode; }))
        return { key->character, char16_t(key->character) };
    if (const auto* key = FindKey(kCharacterKeys, [&](auto& each) { return each.code == keyCode; })) {
        const char character = isShifted ? key->shifted : key->plain;
        // Qt's key is the capital even if the character isn't: code 0 gives 'A' with 'a'. With
        // Shift, code 18 gives '!' for both.
        return { QChar(character).toUpper().unicode(), char16_t(character) };
    }
    return {};
}

DesktopKey DesktopKeyOfCharacter(char16_t character)
{
    constexpr char16_t kDelete = 0x7F;
    // Backspace has character 127 in the table, so '\b' is looked up, and returned, as that.
    const char16_t wanted = character == u'\b' ? kDelete : character;
    // Without the check for zero, character 0 would match the first modifier, Control.
    const auto* key = FindKey(kSpecialKeys, [&](auto& each) { return wanted && each.character == wanted; });
    return key ? DesktopKey{ key->key, key->character } : DesktopKey();
}

} // namespace platform
