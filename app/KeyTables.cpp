#include "app/KeyTables.h"

#include "app/CKeyboardMod.h"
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
    { 0, "nil" },
    { 0, "nul" },
    { 0, "null" },
    { 0, "none" },
    { 1, " " },
    { 1, "space" },
    { 2, "backspace" },
    { 3, "tab" },
    { 4, "enter" },
    { 4, "return" },
    { 50, "exclamation" },
    { 51, "at" },
    { 52, "number" },
    { 53, "dollar" },
    { 54, "percent" },
    { 55, "circumflex" },
    { 56, "ampersand" },
    { 57, "asterisk" },
    { 58, "leftparenthesis" },
    { 59, "rightparenthesis" },
    { 60, "accent" },
    { 61, "minus" },
    { 62, "equal" },
    { 63, "leftbracket" },
    { 64, "rightbracket" },
    { 65, "backslash" },
    { 66, "semicolon" },
    { 67, "apostrophe" },
    { 68, "comma" },
    { 69, "period" },
    { 70, "slash" },
    { 80, "tilde" },
    { 81, "underscore" },
    { 82, "plus" },
    { 83, "leftbrace" },
    { 84, "rightbrace" },
    { 85, "verticalbar" },
    { 86, "colon" },
    { 87, "quotation" },
    { 88, "lessthan" },
    { 89, "greaterthan" },
    { 90, "question" },
    { 99, "escape" },
    { 112, "printscreen" },
    { 113, "scrolllock" },
    { 114, "pause" },
    { 130, "insert" },
    { 130, "help" },
    { 131, "delete" },
    { 132, "home" },
    { 133, "end" },
    { 134, "pageup" },
    { 135, "pagedown" },
    { 140, "left" },
    { 141, "right" },
    { 142, "up" },
    { 143, "down" },
    { 160, "paddecimal" },
    { 161, "padplus" },
    { 162, "padminus" },
    { 163, "padmultiply" },
    { 164, "paddivide" },
    { 165, "padequal" },
    { 166, "padnumlock" },
    { 166, "padclear" },
    { 167, "padenter" },
};

/// Runs of keys that are named by their characters.
constexpr Name kKeyRuns[] = {
    { 10, "abcdefghijklmnopqrstuvwxyz" },
    { 40, "1234567890" },
    { 50, "!@#$%^&*()" },
    { 60, "`-=[]\\;',./" },
    { 80, "~_+{}|:\"<>?" },
};

constexpr uint32_t kF1 = 100;
constexpr int kFunctionKeyCount = 15;
constexpr uint32_t kPad1 = 150;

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
    for (const Name& run : kKeyRuns) {
        for (uint32_t i = 0; run.name[i] != 0; ++i)
            Add(std::string_view(run.name + i, 1), run.value + i, true);
    }
    for (int i = 0; i < kFunctionKeyCount; ++i)
        Add("f" + std::to_string(i + 1), kF1 + i, true);
    for (int i = 0; i < 10; ++i)
        Add("pad" + std::to_string((i + 1) % 10), kPad1 + i, true);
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
