/*
 * Translates modifier keys between platform event flags, the classic 16-bit format and the bits
 * kept here, using tables of bit pairs. Neither table has the space bar, so both ways of filling
 * the bits from outside read its live state afterwards.
 */
#include "app/CKeyboardMod.h"

#include "app/CKeyboard.h"
#include "platform/desktop/NSEvent.h"

namespace Teskar {

namespace {

constexpr uint32_t kSpaceKey = 49;

struct Pair {
    uint32_t platformBit;
    uint32_t bit;
};

constexpr Pair kEventFlags[] = {
    { platform::NSAlphaShiftKeyMask, CKeyboardMod::kCapsLock },
    { platform::NSShiftKeyMask, CKeyboardMod::kShift },
    { platform::NSControlKeyMask, CKeyboardMod::kControl },
    { platform::NSAlternateKeyMask, CKeyboardMod::kOption },
    { platform::NSCommandKeyMask, CKeyboardMod::kCommand },
    { platform::NSNumericPadKeyMask, CKeyboardMod::kNumLock },
};

// Used in both directions: `SetMacModifiers` looks up the left column, `GetMacModifiers` the
// right.
constexpr Pair kClassicFlags[] = {
    { 0x100, CKeyboardMod::kCommand },
    { 0x200, CKeyboardMod::kShift },
    { 0x400, CKeyboardMod::kCapsLock },
    { 0x800, CKeyboardMod::kOption },
    { 0x1000, CKeyboardMod::kControl },
};

// Platform bits without a pair are dropped: with the classic table, 0x300 gives `kCommand |
// kShift`, which is 9.
template <size_t N> uint32_t BitsFor(const Pair (&pairs)[N], uint32_t platformBits)
{
    uint32_t bits = 0;
    for (const Pair& pair : pairs)
        bits |= platformBits & pair.platformBit ? pair.bit : 0;
    return bits;
}

} // namespace

CKeyboardMod::CKeyboardMod(const platform::NSEvent* event)
    : fBits(event ? BitsFor(kEventFlags, event->modifierFlags()) : 0)
{
    SetSpacebar(CKeyboard::KeyState(kSpaceKey));
}

uint16_t CKeyboardMod::GetMacModifiers() const
{
    uint32_t modifiers = 0;
    for (const Pair& pair : kClassicFlags)
        modifiers |= fBits & pair.bit ? pair.platformBit : 0;
    return uint16_t(modifiers);
}

void CKeyboardMod::SetMacModifiers(uint16_t modifiers)
{
    // Replaces all bits, so page scroll and num lock end up off.
    fBits = BitsFor(kClassicFlags, modifiers);
    SetSpacebar(CKeyboard::KeyState(kSpaceKey));
}

} // namespace Teskar
