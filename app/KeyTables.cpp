#include "app/KeyTables.h"

#include "app/CKeyboard.h"
#include "foundation/CService.h"

#include <string>

namespace Teskar {

namespace {

constexpr uint32_t kBucketCount = 1021;

struct Name {
    uint32_t value;
    const char* name;
};

constexpr Name kKeyNames[] = {
    { kKey_None, "nil" },
    { kKey_None, "nul" },
    { kKey_None, "null" },
    { kKey_None, "none" },
    { kKey_Space, " " },
    { kKey_Space, "space" },
    { kKey_Backspace, "backspace" },
    { kKey_Tab, "tab" },
    { kKey_Return, "enter" },
    { kKey_Return, "return" },
    { kKey_Exclamation, "exclamation" },
    { kKey_At, "at" },
    { kKey_Number, "number" },
    { kKey_Dollar, "dollar" },
    { kKey_Percent, "percent" },
    { kKey_Circumflex, "circumflex" },
    { kKey_Ampersand, "ampersand" },
    { kKey_Asterisk, "asterisk" },
    { kKey_LeftParenthesis, "leftparenthesis" },
    { kKey_RightParenthesis, "rightparenthesis" },
    { kKey_Accent, "accent" },
    { kKey_Minus, "minus" },
    { kKey_Equal, "equal" },
    { kKey_LeftBracket, "leftbracket" },
    { kKey_RightBracket, "rightbracket" },
    { kKey_Backslash, "backslash" },
    { kKey_Semicolon, "semicolon" },
    { kKey_Apostrophe, "apostrophe" },
    { kKey_Comma, "comma" },
    { kKey_Period, "period" },
    { kKey_Slash, "slash" },
    { kKey_Tilde, "tilde" },
    { kKey_Underscore, "underscore" },
    { kKey_Plus, "plus" },
    { kKey_LeftBrace, "leftbrace" },
    { kKey_RightBrace, "rightbrace" },
    { kKey_VerticalBar, "verticalbar" },
    { kKey_Colon, "colon" },
    { kKey_Quotation, "quotation" },
    { kKey_LessThan, "lessthan" },
    { kKey_GreaterThan, "greaterthan" },
    { kKey_Question, "question" },
    { kKey_Escape, "escape" },
    { kKey_PrintScreen, "printscreen" },
    { kKey_ScrollLock, "scrolllock" },
    { kKey_Pause, "pause" },
    { kKey_Insert, "insert" },
    { kKey_Insert, "help" },
    { kKey_Delete, "delete" },
    { kKey_Home, "home" },
    { kKey_End, "end" },
    { kKey_PageUp, "pageup" },
    { kKey_PageDown, "pagedown" },
    { kKey_Left, "left" },
    { kKey_Right, "right" },
    { kKey_Up, "up" },
    { kKey_Down, "down" },
    { kKey_PadDecimal, "paddecimal" },
    { kKey_PadPlus, "padplus" },
    { kKey_PadMinus, "padminus" },
    { kKey_PadMultiply, "padmultiply" },
    { kKey_PadDivide, "paddivide" },
    { kKey_PadEqual, "padequal" },
    { kKey_PadClear, "padnumlock" },
    { kKey_PadClear, "padclear" },
    { kKey_PadEnter, "padenter" },
};

/// Ranges of keys that are named after their characters.
constexpr Name kNameRuns[] = {
    { kKey_A, "abcdefghijklmnopqrstuvwxyz" },
    { kKey_1, "1234567890" },
    { kKey_Exclamation, "!@#$%^&*()" },
    { kKey_Accent, "`-=[]\\;',./" },
    { kKey_Tilde, "~_+{}|:\"<>?" },
};

constexpr int kFunctionKeyCount = 15;

constexpr Name kModifierNames[] = {
    { 0, "nil" },
    { 0, "nul" },
    { 0, "null" },
    { 0, "none" },
    { CKeyboardMod::kCommand, "command" },
    { CKeyboardMod::kCommand, "cmd" },
    { CKeyboardMod::kCommand, "cmnd" },
    { CKeyboardMod::kCommand, "oscmnd" },
    { CKeyboardMod::kOption, "option" },
    { CKeyboardMod::kOption, "opt" },
    { CKeyboardMod::kOption, "alternate" },
    { CKeyboardMod::kOption, "alt" },
    { CKeyboardMod::kControl, "control" },
    { CKeyboardMod::kControl, "ctl" },
    { CKeyboardMod::kControl, "ctrl" },
    { CKeyboardMod::kShift, "shift" },
    { CKeyboardMod::kShift, "shft" },
};

} // namespace

CKeyStrTable::CKeyStrTable()
    : CSymbolTable(kBucketCount)
{
    for (const Name& key : kKeyNames)
        Add(key.name, key.value, true);
    for (const Name& run : kNameRuns) {
        for (uint32_t i = 0; run.name[i] != 0; ++i)
            Add(std::string_view(run.name + i, 1), run.value + i, true);
    }
    for (int i = 0; i < kFunctionKeyCount; ++i)
        Add("f" + std::to_string(i + 1), kKey_F1 + i, true);
    for (int i = 0; i < 10; ++i)
        Add("pad" + std::to_string((i + 1) % 10), kKey_Pad1 + i, true);
}

CKeyStrTable* CKeyStrTable::Get(bool create)
{
    static CServiceT<CKeyStrTable> service;
    return service.Get(create);
}

CModStrTable::CModStrTable()
    : CSymbolTable(kBucketCount)
{
    for (const Name& modifier : kModifierNames)
        Add(modifier.name, modifier.value, true);
}

CModStrTable* CModStrTable::Get(bool create)
{
    static CServiceT<CModStrTable> service;
    return service.Get(create);
}

} // namespace Teskar
