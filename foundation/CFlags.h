#pragma once

namespace Teskar {

/// A set of option bits.
template <typename Word> class CFlags {
public:
    constexpr CFlags() = default;
    constexpr CFlags(Word bits)
        : fBits(bits)
    {
    }

    constexpr Word Bits() const { return fBits; }
    constexpr bool Has(Word bits) const { return (fBits & bits) != 0; }
    constexpr void Set(Word bits, bool on = true) { fBits = on ? Word(fBits | bits) : Word(fBits & ~bits); }
    constexpr void Clear(Word bits) { Set(bits, false); }

    friend constexpr bool operator==(CFlags, CFlags) = default;

private:
    Word fBits = 0;
};

} // namespace Teskar
