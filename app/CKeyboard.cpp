#include "app/CKeyboard.h"

#include "app/KeyTables.h"
#include "foundation/text/CString.h"
#include "platform/desktop/Keyboard.h"

#include <algorithm>

namespace Teskar {

namespace {

struct KeyRun {
    uint32_t first;
    std::initializer_list<uint8_t> virtualKeys;
};

const KeyRun kKeyRuns[] = {
    { kKey_Space, { 49, 51, 48, 36 } },
    { kKey_A,
        { 0, 11, 8, 2, 14, 3, 5, 4, 34, 38, 40, 37, 46, 45, 31, 35, 12, 15, 1, 17, 32, 9, 13, 7, 16, 6 } },
    { kKey_1, { 18, 19, 20, 21, 23, 22, 26, 28, 25, 29 } },
    { kKey_Exclamation, { 18, 19, 20, 21, 23, 22, 26, 28, 25, 29 } },
    { kKey_Accent, { 50, 27, 24, 33, 30, 42, 41, 39, 43, 47, 44 } },
    { kKey_Tilde, { 50, 27, 24, 33, 30, 42, 41, 39, 43, 47, 44 } },
    { kKey_Escape, { 53, 122, 120, 99, 118, 96, 97, 98, 100, 101, 109, 103, 111, 105, 107, 113 } },
    { kKey_Insert, { 114, 117, 115, 119, 116, 121 } },
    { kKey_Left, { 123, 124, 126, 125 } },
    { kKey_Pad1, { 83, 84, 85, 86, 87, 88, 89, 91, 92, 82 } },
    { kKey_PadDecimal, { 65, 69, 78, 67, 75, 81, 71, 76 } },
};

struct ModifierKey {
    uint32_t virtualKey;
    uint32_t bit;
};

constexpr ModifierKey kModifierKeys[] = {
    { 55, CKeyboardMod::kCommand },
    { 58, CKeyboardMod::kOption },
    { 59, CKeyboardMod::kControl },
    { 56, CKeyboardMod::kShift },
    { 57, CKeyboardMod::kCapsLock },
    { 49, CKeyboardMod::kSpacebar },
};

bool IsDown(const platform::KeyMap& keys, uint32_t virtualKey)
{
    return virtualKey / 8 < keys.size() && (keys[virtualKey / 8] >> virtualKey % 8 & 1) != 0;
}

template <typename Table> uint32_t LookUp(CString name)
{
    name.ConvertZString().SetLowercaseASCII();
    const uint32_t* value = Table::Get()->Find(name.View());
    return value ? *value : 0;
}

} // namespace

uint32_t CKeyboard::KeyCode(uint32_t key)
{
    for (const KeyRun& run : kKeyRuns) {
        if (key >= run.first && key - run.first < run.virtualKeys.size())
            return run.virtualKeys.begin()[key - run.first];
    }
    return kNoVirtualKey;
}

bool CKeyboard::KeyState(uint32_t virtualKey, bool)
{
    return IsDown(platform::GetKeys(), virtualKey);
}

CKeyboardMod CKeyboard::Modifiers(bool)
{
    const platform::KeyMap keys = platform::GetKeys();
    uint32_t bits = 0;
    for (const ModifierKey& key : kModifierKeys)
        bits |= IsDown(keys, key.virtualKey) ? key.bit : 0;
    return bits;
}

uint32_t CKeyboard::StringToKey(const CString& name)
{
    return LookUp<CKeyStrTable>(name);
}

uint32_t CKeyboard::StringToMod(const CString& name)
{
    return LookUp<CModStrTable>(name);
}

CKeyboardMod CKeyboard::StringToModifiers(const CString& text)
{
    std::vector<CString> names;
    CString(text).ConvertZString().GetSegments(names, U'+');
    uint32_t bits = 0;
    for (const CString& name : names)
        bits |= StringToMod(name);
    return bits;
}

} // namespace Teskar
