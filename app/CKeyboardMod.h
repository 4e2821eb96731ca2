#pragma once

#include <cstdint>

namespace platform {
class NSEvent;
}

namespace Teskar {

/// The modifier keys that are held. Command is the Ctrl key, option is Alt, and control is the Super key.
class CKeyboardMod {
public:
    enum : uint32_t {
        kCommand = 1,
        kOption = 2,
        kControl = 4,
        kShift = 8,
        kCapsLock = 16,
        kSpacebar = 32,
        kPageScroll = 64,
        kNumLock = 128,
        kCommandKeys = kCommand | kOption | kControl | kShift,
    };

    constexpr CKeyboardMod() = default;
    constexpr CKeyboardMod(uint32_t bits)
        : fBits(bits)
    {
    }
    /// The event's modifiers and the current state of the space bar; only the latter if null.
    explicit CKeyboardMod(const platform::NSEvent* event);

    constexpr uint32_t Bits() const { return fBits; }
    constexpr bool Command() const { return fBits & kCommand; }
    constexpr bool OSCmnd() const { return Command(); }
    constexpr bool Option() const { return fBits & kOption; }
    constexpr bool Control() const { return fBits & kControl; }
    constexpr bool Shift() const { return fBits & kShift; }
    constexpr bool NotShift() const { return !Shift(); }
    constexpr bool Spacebar() const { return fBits & kSpacebar; }
    constexpr bool PageScroll() const { return fBits & kPageScroll; }

    void SetCommand(bool on) { Set(kCommand, on); }
    void SetOSCmnd(bool on) { Set(kCommand, on); }
    void SetOption(bool on) { Set(kOption, on); }
    void SetAlt(bool on) { Set(kOption, on); }
    void SetControl(bool on) { Set(kControl, on); }
    void SetShift(bool on) { Set(kShift, on); }
    void SetCapsLock(bool on) { Set(kCapsLock, on); }
    void SetSpacebar(bool on) { Set(kSpacebar, on); }
    void SetPageScroll(bool on) { Set(kPageScroll, on); }
    void SetNumLock(bool on) { Set(kNumLock, on); }

    /// The format of classic event records, which don't include the space bar, page scroll and num lock.
    uint16_t GetMacModifiers() const;
    void SetMacModifiers(uint16_t modifiers);

    /// Whether a click with these modifiers opens a context menu.
    constexpr bool Contextual() const { return (fBits & kCommandKeys) == kControl; }

    /// Whether the modifiers relevant for key commands are the same.
    constexpr bool CommandKeyMatch(const CKeyboardMod& other) const
    {
        return ((fBits ^ other.fBits) & kCommandKeys) == 0;
    }

    friend constexpr bool operator==(const CKeyboardMod&, const CKeyboardMod&) = default;

private:
    void Set(uint32_t bit, bool on) { fBits = on ? fBits | bit : fBits & ~bit; }

    uint32_t fBits = 0;
};

} // namespace Teskar
