/*
 * Checks edits of byte blocks, list ownership when memory runs out, and run-length coding of
 * bytes. The block tests build a short text, edit it and read it back through the block's pointer
 * and size. CountedMemory stands in for the heap policy, so that a test can count allocations or
 * make them fail. Its counter and flag are static and shared by the tests, so the counter is
 * zeroed before use and the flag is cleared after the expected failure.
 */
#include "foundation/CArray.h"
#include "foundation/CBlock.h"
#include "foundation/CException.h"
#include "foundation/PackBits.h"

#include <gtest/gtest.h>

#include <string>
#include <vector>

using namespace Teskar;

namespace {

/// Counts allocations, and can simulate running out of memory.
struct CountedMemory {
    static inline int resizes = 0;
    static inline bool isFull = false;

    static void* Resize(void* data, uint64_t newCapacity, uint64_t oldCapacity, bool keep)
    {
        // Thrown before the heap is touched, so the old allocation stays with its block and a
        // refused request is not counted.
        if (isFull)
            throw CSystemError(platform::memFullErr);
        ++resizes;
        return CHeapMemory::Resize(data, newCapacity, oldCapacity, keep);
    }
    static void Free(void* data, uint64_t capacity) { CHeapMemory::Free(data, capacity); }
};
using CountedBlock = CBlockOf<CountedMemory>;

CMemoryBlock BlockOf(std::string_view text)
{
    return CMemoryBlock(text.data(), 0, text.size(), 1);
}

std::string TextOf(const CBlock& block)
{
    return std::string(reinterpret_cast<const char*>(block.Pointer()), block.Size());
}

} // namespace

TEST(CBlock, InsertsRemovesAndResizes)
{
    // Inserting the block's own bytes 3 to 5 at 1 moves that source while the gap opens, yet must
    // give "a", "def", "bcdef".
    struct {
        const char* what;
        void (*edit)(CBlock&);
        const char* result;
    } cases[] = {
        { "a gap in the middle", [](CBlock& b) { b.Add(2, 3, '.'); }, "ab...cdef" },
        { "an insertion at the end", [](CBlock& b) { b.Insert(6, "xyz", 1, 2); }, "abcdefyz" },
        { "an insertion of its own end", [](CBlock& b) { b.Insert(1, b, 3, 3); }, "adefbcdef" },
        { "a removal", [](CBlock& b) { b.Remove(1, 3); }, "aef" },
        { "a removal of nothing", [](CBlock& b) { b.Remove(6, 0); }, "abcdef" },
        { "growth with a fill", [](CBlock& b) { b.Resize(8, '-'); }, "abcdef--" },
        { "shrinking by more than there is", [](CBlock& b) { b.Shrink(9); }, "" },
        { "assignment to itself", [](CBlock& b) { b = b; }, "abcdef" },
        { "assignment of its own middle", [](CBlock& b) { b.Assign(b, 2, 3); }, "cde" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CMemoryBlock block = BlockOf("abcdef");
        c.edit(block);
        EXPECT_EQ(TextOf(block), c.result);
    }
}

TEST(CBlock, ResizesTheBlockThatItExtractsInto)
{
    CMemoryBlock block = BlockOf("abcdef");
    CMemoryBlock taken = BlockOf("0123456789");
    block.Extract(1, 4, taken);
    EXPECT_EQ(TextOf(block), "af");
    EXPECT_EQ(TextOf(taken), "bcde");
}

TEST(CBlock, ReallocatesOnlyWhenThePaddedSizeChanges)
{
    CountedMemory::resizes = 0;
    // The second argument pads the capacity to 16 bytes, so sizes 1 to 16 share one allocation and
    // 17 needs another.
    CountedBlock block(1, 16);
    for (uint64_t size = 2; size <= 16; ++size)
        block.Resize(size);
    EXPECT_EQ(CountedMemory::resizes, 1);
    block.Resize(17);
    EXPECT_EQ(CountedMemory::resizes, 2);
}

TEST(CBlock, KeepsItsBytesWhenThereIsNoMemory)
{
    CountedBlock block("abc", 0, 3, 1);
    // Set only now, because building the block needs memory too.
    CountedMemory::isFull = true;
    EXPECT_THROW(block.Add(1, 10), CSystemError);
    CountedMemory::isFull = false;
    EXPECT_EQ(TextOf(block), "abc");
    // 3 + UINT64_MAX wraps to 2, so an unchecked sum would look like a smaller block.
    EXPECT_THROW(block.Add(1, UINT64_MAX), CSystemError);
    EXPECT_EQ(TextOf(block), "abc");
}

TEST(CList, DeletesAnItemThatItCannotKeep)
{
    struct Item {
        explicit Item(bool& alive)
            : fAlive(alive)
        {
            fAlive = true;
        }
        ~Item() { fAlive = false; }
        bool& fAlive;
    };
    bool isAlive = false;
    CList<Item, CountedBlock> list;
    CountedMemory::isFull = true;
    // The item comes from plain new, which the flag does not affect, so only the growth of the
    // list fails.
    EXPECT_THROW(list.AppendOrDelete(new Item(isAlive)), CSystemError);
    CountedMemory::isFull = false;
    EXPECT_FALSE(isAlive);
    EXPECT_EQ(list.Count(), 0u);
}

TEST(PackBits, EncodesAndDecodes)
{
    std::string mixed(300, 'a');
    for (int i = 0; i < 300; ++i)
        mixed.push_back(char(i * 7));
    struct {
        const char* what;
        std::string plain;
        // A run of n bytes starts with 257 - n, so four B's give 253; a literal of n bytes starts
        // with n - 1. An empty list here means that only the round trip is checked.
        std::vector<uint8_t> packed;
    } cases[] = {
        { "nothing", "", {} },
        { "a pair before a run", "AABBBB", { 255, 'A', 253, 'B' } },
        { "a literal with a pair in it", "ABBC", { 3, 'A', 'B', 'B', 'C' } },
        { "the longest run and one more", std::string(129, 'x'), { 129, 'x', 0, 'x' } },
        { "runs and literals", mixed, {} },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const auto* plain = reinterpret_cast<const uint8_t*>(c.plain.data());
        // A lone byte takes two, as { 0, 'x' } shows. The extra 2 keep the buffer from being empty
        // for empty input.
        std::vector<uint8_t> packed(c.plain.size() * 2 + 2);
        packed.resize(PackBytes(plain, packed.data(), uint32_t(c.plain.size())));
        if (!c.packed.empty()) {
            EXPECT_EQ(packed, c.packed);
        }
        // The output has no spare space, so that the sanitizer notices a packet written beyond it.
        std::vector<uint8_t> unpacked(c.plain.size());
        // The size passed is that of the output; the result is the number of packed bytes
        // consumed.
        EXPECT_EQ(UnpackBytes(packed.data(), unpacked.data(), uint32_t(unpacked.size())), packed.size());
        EXPECT_EQ(std::string(unpacked.begin(), unpacked.end()), c.plain);
    }
}
