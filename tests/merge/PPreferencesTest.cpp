/*
 * Writes preferences into a memory container and reads them back: unchanged, with the bytes of
 * each number turned round, damaged in one place, or cut off at each possible length. The byte
 * vectors exist so that a test can edit what PutStream wrote; Data then packs them into a
 * container again, which GetStream reads into a fresh object. The offsets in the tests depend on
 * the layout that PutStream produces.
 */
#include "merge/PPreferences.h"

#include "foundation/CContainer.h"
#include "foundation/CException.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cstring>

using namespace Project;
using namespace Teskar;

namespace {

/// The preferences with the opposite byte order, as written by other machines.
std::vector<uint8_t> Reversed(const CMemoryContainer& data)
{
    std::vector<uint8_t> bytes(data.Pointer(), data.Pointer() + data.GetLength());
    // All numbers have four bytes, except for the last two of the window's position.
    constexpr size_t kSlop = 20 + 24 + 20 + 64;
    // The two short numbers lie at 128 and 130, and four-byte steps resume at 132. Reversing those
    // four bytes at once would also exchange the two numbers.
    for (size_t i = 0; i < bytes.size();) {
        const size_t size = i == kSlop || i == kSlop + 2 ? 2 : 4;
        std::reverse(bytes.begin() + long(i), bytes.begin() + long(i + size));
        i += size;
    }
    return bytes;
}

CMemoryContainer Data(const std::vector<uint8_t>& bytes)
{
    CMemoryContainer data(1);
    data.Put(bytes.data(), bytes.size());
    return data;
}

} // namespace

TEST(PPreferences, AreReadInEitherByteOrder)
{
    PPreferences written;
    written.fFlags = 9;
    written.fWindowState.fUser = { 10, 20, 300, 400 };
    written.fWindowState.fSlop = { 3, 4 };
    CMemoryContainer data(1);
    written.PutStream(data);
    // The offsets in Reversed and in the damage cases count on this layout, so a new length means
    // that they need another look.
    EXPECT_EQ(data.GetLength(), 156u);

    CMemoryContainer reversed = Data(Reversed(data));
    for (CMemoryContainer* stored : { &data, &reversed }) {
        PPreferences read;
        read.GetStream(*stored);
        EXPECT_EQ(read.fFlags.Bits(), 9u);
        EXPECT_EQ(read.fWindowState.fUser, written.fWindowState.fUser);
        EXPECT_EQ(read.fWindowState.fSlop, written.fWindowState.fSlop);
        EXPECT_EQ(read.fWindowState.fPos, written.fWindowState.fPos);
    }
}

TEST(PPreferences, SurviveDamage)
{
    CMemoryContainer data(1);
    PPreferences written;
    written.fFlags = 9;
    written.fWindowState.fUser = { 10, 20, 300, 400 };
    written.fWindowState.fSlop = { 3, 4 };
    written.PutStream(data);
    const std::vector<uint8_t> sound(data.Pointer(), data.Pointer() + data.GetLength());
    // The flags tell how far reading got: 9 means that the written flags had arrived, 3 that they
    // had not.
    struct {
        const char* what;
        size_t place;
        uint32_t value;
        bool throws;
        uint32_t flags;
    } cases[] = {
        { "another signature", 0, 'Xskr', false, 3 },
        { "a later version", 12, 2, false, 3 },
        { "a flags record of a later version", 32, 1, false, 3 },
        { "a length that leads back to the same record", 36, uint32_t(-20), true, 9 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        std::vector<uint8_t> bytes = sound;
        // The value goes in with the machine's own byte order, as PutStream wrote it. As an
        // unsigned number, -20 is 4294967276, which leads 20 bytes back when added to a 32-bit
        // position.
        std::memcpy(bytes.data() + c.place, &c.value, sizeof c.value);
        CMemoryContainer damaged = Data(bytes);
        PPreferences read;
        if (c.throws)
            EXPECT_THROW(read.GetStream(damaged), CException);
        else
            read.GetStream(damaged);
        EXPECT_EQ(read.fFlags.Bits(), c.flags);
    }
    // Any outcome is accepted for a shortened stream, with or without an exception, as long as the
    // window's position isn't left half read: both members have arrived, or neither has.
    for (size_t length = 0; length < sound.size(); ++length) {
        CMemoryContainer cutOff = Data({ sound.begin(), sound.begin() + long(length) });
        PPreferences read;
        try {
            read.GetStream(cutOff);
        } catch (const CException&) {
        }
        EXPECT_EQ(read.fWindowState.fUser == written.fWindowState.fUser,
            read.fWindowState.fSlop == written.fWindowState.fSlop)
            << "after " << length << " bytes";
    }
}
