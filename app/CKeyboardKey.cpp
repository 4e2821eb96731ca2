#include "app/CKeyboardKey.h"

#include "foundation/text/Language.h"
#include "foundation/text/NumberText.h"
#include "platform/desktop/NSEvent.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr uint32_t kFunctionKeys[] = { 122, 120, 99, 118, 96, 97, 98, 100, 101, 109, 103, 111 };

enum : uint32_t { kKeyC = 8, kKeyLeftBracket = 33, kKeyM = 46, kKeypadClear = 71 };
enum : uint32_t { kEnter = 3, kReturn = 13, kEscape = 27 };

} // namespace

CKeyboardKey::CKeyboardKey(const platform::NSEvent* event)
{
    if (!event)
        return;
    fVirtualKey = event->keyCode();
    const std::u16string& text = event->charactersIgnoringModifiers();
    if (!text.empty())
        fCharacter = CString().AssignUTF16(text.data(), uint32_t(text.size())).AsUTF32()[0];
}

bool CKeyboardKey::IsFunctionKey() const
{
    return std::find(std::begin(kFunctionKeys), std::end(kFunctionKeys), fVirtualKey)
        != std::end(kFunctionKeys);
}

bool CKeyboardKey::IsDigit() const
{
    return DigitValue(fCharacter) >= 0;
}

bool CKeyboardKey::IsDecimal() const
{
    return fCharacter == '.' || fCharacter == GetDecimalChar();
}

bool CKeyboardKey::IsOKChar(const CKeyboardMod&) const
{
    return (fCharacter == kEnter && fVirtualKey != kKeyC) || (fCharacter == kReturn && fVirtualKey != kKeyM);
}

bool CKeyboardKey::IsCancelChar(const CKeyboardMod& modifiers) const
{
    if (fCharacter == kEscape && fVirtualKey != kKeyLeftBracket && fVirtualKey != kKeypadClear)
        return true;
    return modifiers.Command() && fCharacter == '.';
}

} // namespace Teskar
