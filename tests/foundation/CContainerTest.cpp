/*
 * Checks streams over memory: byte order, positions, growth, bulk copies and lengths that exceed
 * the data. Values are written, the position is set back, and the same bytes are read again. Reads
 * past the end must throw and leave the position alone.
 */
#include "foundation/CContainer.h"

#include "foundation/CException.h"

#include <gtest/gtest.h>

using namespace Teskar;

namespace {

std::string BytesOf(const CMemoryContainer& container)
{
    return std::string(reinterpret_cast<const char*>(container.Pointer()), container.GetLength());
}

} // namespace

TEST(CStream, WritesEitherByteOrder)
{
    CMemoryContainer stream(4096);
    for (const bool swap : { false, true }) {
        stream.SetSwapping(swap);
        stream.Put_unum32(0x01020304);
        const uint16_t values[] = { 0x0506, 0x0708 };
        stream.PutArray(values, 2);
        stream.Put_bool16(true);
    }
    // Each pass appends ten bytes, first with the low byte first, then reversed. The explicit
    // length 20 is needed because of the zero bytes.
    EXPECT_EQ(BytesOf(stream),
        std::string("\4\3\2\1\6\5\10\7\1\0"
                    "\1\2\3\4\5\6\7\10\0\1",
            20));
    stream.SetReadPosition(10);
    EXPECT_EQ(stream.Get_unum32(), 0x01020304u);
    uint16_t values[2];
    stream.GetArray(values, 2);
    EXPECT_EQ(values[1], 0x0708);
    stream.ReverseSwapping();
    EXPECT_EQ(stream.Get_num16(), 0x0100);
}

TEST(CContainer, GrowsWhenWrittenAndRefusesToReadPastTheEnd)
{
    CMemoryBlock block("abcdef", 0, 6, 1);
    CBlockContainer container(block);
    // Position 8 lies beyond the six bytes, so the gap is filled with two zeros.
    container.SetWritePosition(8).Put("xy", 2);
    EXPECT_EQ(std::string(block.Pointer(), block.Pointer() + block.Size()), std::string("abcdef\0\0xy", 10));

    char read[4];
    container.SetReadPosition(7);
    EXPECT_THROW(container.Get(read, 4), CError);
    // 7 + UINT64_MAX wraps to 6, and the next sum wraps to 4. Both lie inside the ten bytes, so
    // comparing the sums would accept them.
    EXPECT_THROW(container.Skip(UINT64_MAX), CError);
    EXPECT_THROW(container.Get(read, UINT64_MAX - 2), CError);
    EXPECT_EQ(container.GetPosition(), 7u);
    container.Get(read, 3);
    container.SetLength(5);
    EXPECT_EQ(container.GetPosition(), 5u);
    container.PadAlign(4);
    EXPECT_EQ(container.GetLength(), 8u);
}

TEST(CContainer, CopiesEverything)
{
    constexpr uint64_t kLength = 3 * 1024 * 1024 + 5;
    CMemoryContainer source(1024 * 1024), copy(1024 * 1024);
    for (uint32_t i = 0; i < kLength / 4 + 1; ++i)
        source.Put_unum32(i * 2654435761u);
    source.SetLength(kLength);
    source.SetReadPosition(0);
    // Longer than the source, so that a copy that kept the old length would be noticed.
    copy.Fill(4 * 1024 * 1024, 0xEE);
    Copy(copy, source);
    EXPECT_TRUE(BytesOf(copy) == BytesOf(source));
}

TEST(CStream, DoesNotAllocateForAFalseLength)
{
    CMemoryContainer stream(4096), part(4096);
    stream.Put_unum32(1);
    stream.SetReadPosition(0);
    EXPECT_THROW(stream.GetBuffer(part, uint64_t(1) << 60), CError);
    stream.GetBuffer(part, 4);
    EXPECT_EQ(part.Get_unum32(), 1u);
}
