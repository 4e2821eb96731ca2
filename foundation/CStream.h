/*
 * Defines an abstract stream of bytes and the typed access built on it. A subclass supplies Get,
 * Put, Skip and Pad. The named functions and the operators go through GetType and PutType, which
 * reverse the bytes of each value while fSwap is set; the raw and block functions leave bytes as
 * they are. No types or lengths are stored along with the values, so a reader has to ask for the
 * same widths in the same order as the writer.
 */
#pragma once

#include "foundation/CBlock.h"
#include "foundation/CFlags.h"

#include <algorithm>
#include <cstdint>
#include <type_traits>

namespace Teskar {

class CMemoryContainer;

/// A stream of bytes, with functions for typed values in the machine's byte order, or reversed for data from
/// machines with the opposite one.
class CStream {
public:
    virtual ~CStream() = default;

    // The functions below use the destination without asking how much has arrived, so an
    // implementation has to deliver all `count` bytes or throw.
    virtual CStream& Get(void* destination, uint64_t count) = 0;
    virtual CStream& Put(const void* source, uint64_t count) = 0;
    /// Skips bytes, when reading or writing.
    virtual CStream& Skip(uint64_t count) = 0;
    virtual CStream& Pad(uint64_t count) = 0;

    void SetSwapping(bool swap) { fSwap = swap; }
    void ReverseSwapping() { fSwap = !fSwap; }

    template <typename T> T GetType()
    {
        // The value is filled as raw bytes, which is defined only for trivially copyable types.
        // Swapping reverses the whole object, so a struct would also get its members in reverse
        // order; use single numbers.
        static_assert(std::is_trivially_copyable_v<T>);
        T value;
        Get(&value, sizeof value);
        if (fSwap)
            Reverse(value);
        return value;
    }
    template <typename T> void PutType(T value)
    {
        static_assert(std::is_trivially_copyable_v<T>);
        // `value` is a copy, so the caller's variable keeps its byte order.
        if (fSwap)
            Reverse(value);
        Put(&value, sizeof value);
    }

    /// Arrays are read in one go. They are also written in one go, or value by value if their bytes are
    /// reversed.
    template <typename T> void GetArray(T* destination, uint64_t count)
    {
        if (count == 0)
            return;
        Get(destination, count * sizeof(T));
        // Each element is reversed on its own, in place; the order of the elements stays the same.
        if (fSwap)
            std::for_each(destination, destination + count, Reverse<T>);
    }
    template <typename T> void PutArray(const T* source, uint64_t count)
    {
        if (count == 0)
            return;
        // The source is const, so the values are reversed as copies, at the price of one Put for
        // each.
        if (fSwap)
            std::for_each(source, source + count, [this](T value) { PutType(value); });
        else
            Put(source, count * sizeof(T));
    }

    int8_t Get_num8() { return GetType<int8_t>(); }
    uint8_t Get_unum8() { return GetType<uint8_t>(); }
    // Read as a number and compared, because copying a byte other than 0 or 1 into a bool would be
    // undefined. Any value but 0 is true.
    bool Get_bool8() { return GetType<uint8_t>() != 0; }
    int16_t Get_num16() { return GetType<int16_t>(); }
    uint16_t Get_unum16() { return GetType<uint16_t>(); }
    bool Get_bool16() { return GetType<uint16_t>() != 0; }
    int32_t Get_num32() { return GetType<int32_t>(); }
    uint32_t Get_unum32() { return GetType<uint32_t>(); }
    bool Get_bool32() { return GetType<uint32_t>() != 0; }
    int64_t Get_num64() { return GetType<int64_t>(); }
    uint64_t Get_unum64() { return GetType<uint64_t>(); }
    float Get_float32() { return GetType<float>(); }
    double Get_float64() { return GetType<double>(); }
    uint8_t Get_char8() { return GetType<uint8_t>(); }
    char16_t Get_char16() { return GetType<char16_t>(); }
    char32_t Get_char32() { return GetType<char32_t>(); }
    uint8_t Get_sig8() { return GetType<uint8_t>(); }
    uint16_t Get_sig16() { return GetType<uint16_t>(); }
    uint32_t Get_sig32() { return GetType<uint32_t>(); }
    CFlags<uint8_t> Get_CFlags8() { return GetType<uint8_t>(); }
    CFlags<uint16_t> Get_CFlags16() { return GetType<uint16_t>(); }
    CFlags<uint32_t> Get_CFlags32() { return GetType<uint32_t>(); }

    void Put_num8(int8_t value) { PutType(value); }
    void Put_unum8(uint8_t value) { PutType(value); }
    void Put_bool8(bool value) { PutType(uint8_t(value)); }
    void Put_num16(int16_t value) { PutType(value); }
    void Put_unum16(uint16_t value) { PutType(value); }
    // Written as the number 1 or 0 in the full width, so the bytes are subject to swapping as
    // well.
    void Put_bool16(bool value) { PutType(uint16_t(value)); }
    void Put_num32(int32_t value) { PutType(value); }
    void Put_unum32(uint32_t value) { PutType(value); }
    void Put_bool32(bool value) { PutType(uint32_t(value)); }
    void Put_num64(int64_t value) { PutType(value); }
    void Put_unum64(uint64_t value) { PutType(value); }
    void Put_float32(float value) { PutType(value); }
    void Put_float64(double value) { PutType(value); }
    void Put_char8(uint8_t value) { PutType(value); }
    void Put_char16(char16_t value) { PutType(value); }
    void Put_char32(char32_t value) { PutType(value); }
    void Put_sig8(uint8_t value) { PutType(value); }
    void Put_sig16(uint16_t value) { PutType(value); }
    void Put_sig32(uint32_t value) { PutType(value); }
    void Put_CFlags8(CFlags<uint8_t> value) { PutType(value.Bits()); }
    void Put_CFlags16(CFlags<uint16_t> value) { PutType(value.Bits()); }
    void Put_CFlags32(CFlags<uint32_t> value) { PutType(value.Bits()); }

    // Fills the block at its current size.
    void GetBlock(CBlock& block);
    // The range has to lie within the block: the offset is added to its pointer as it is, and the
    // block isn't enlarged.
    void GetBlock(CBlock& block, uint64_t offset, uint64_t count);
    void PutBlock(const CBlock& block);
    void PutBlock(const CBlock& block, uint64_t offset, uint64_t count);

    /// Reads `count` bytes into the container, which grows as they arrive, so that they can be parsed
    /// separately.
    void GetBuffer(CMemoryContainer& container, uint64_t count);
    // Writes only the contents. The length has to be stored separately if GetBuffer is to read
    // them back.
    void PutBuffer(const CMemoryContainer& container);

    void Fill(uint64_t count, uint8_t byte);

private:
    template <typename T> static void Reverse(T& value)
    {
        // On a little-endian machine, 0x11223344 is stored as 44 33 22 11; reversed, it reads as
        // 0x44332211. Single bytes stay the same.
        auto* bytes = reinterpret_cast<uint8_t*>(&value);
        std::reverse(bytes, bytes + sizeof value);
    }

    // Applies from the next typed value on, so it can be changed in the middle of a stream.
    bool fSwap = false;
};

/// Not for `bool`, whose width isn't obvious.
template <typename T>
concept StreamNumber = std::is_arithmetic_v<T> && !std::is_same_v<T, bool>;

// The variable's type determines how many bytes are read. Changing the type of a variable used
// with these operators therefore changes the data format.
template <StreamNumber T> CStream& operator>>(CStream& stream, T& value)
{
    value = stream.GetType<T>();
    return stream;
}
template <StreamNumber T> CStream& operator<<(CStream& stream, T value)
{
    stream.PutType(value);
    return stream;
}
// As with numbers, the width in the stream is that of Word.
template <typename Word> CStream& operator>>(CStream& stream, CFlags<Word>& flags)
{
    flags = stream.GetType<Word>();
    return stream;
}
template <typename Word> CStream& operator<<(CStream& stream, CFlags<Word> flags)
{
    stream.PutType(flags.Bits());
    return stream;
}

} // namespace Teskar
