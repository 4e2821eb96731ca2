/*
 * Reads, writes and resizes real files through fork numbers, then looks at the result on disk by
 * other means, such as stat() or the test folder's Read(). One test follows the position from call
 * to call, one checks that growth takes real disk space, and one collects the errors for wrong
 * permissions, closed forks and things that aren't files.
 */
#include "platform/files/Forks.h"

#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

#include <sys/stat.h>

using namespace platform;

namespace {

// Opens the data fork. A failure is recorded but doesn't end the test, so the caller goes on with
// the number that FSOpenFork() stored.
int16_t Open(const FSRef& file, int8_t permission)
{
    int16_t fork;
    EXPECT_EQ(FSOpenFork(file, FSGetDataForkName(), permission, &fork), noErr);
    return fork;
}

} // namespace

TEST(Forks, ReadAndWriteAtTheirPosition)
{
    const TestFolder folder;
    const int16_t fork = Open(folder.Write("file", "0123456789"), fsRdWrPerm);
    char buffer[10] = {};
    uint64_t position, size;

    // The position goes from 2 to 5 by reading "234", back to 1 by the relative move of -4, and to
    // 3 by writing two bytes.
    EXPECT_EQ(FSSetForkPosition(fork, fsFromStart, 2), noErr);
    EXPECT_EQ(FSReadFork(fork, 3, buffer), noErr);
    EXPECT_STREQ(buffer, "234");
    EXPECT_EQ(FSSetForkPosition(fork, fsFromMark, -4), noErr);
    EXPECT_EQ(FSWriteFork(fork, 2, "ab"), noErr);
    EXPECT_EQ(FSGetForkPosition(fork, &position), noErr);
    EXPECT_EQ(position, 3u);

    // From 3, a move by -4 would end at -1, before the start. Only 7 of the 10 bytes follow
    // position 3, so reading 8 runs into the end.
    EXPECT_EQ(FSSetForkPosition(fork, fsFromMark, -4), posErr);
    EXPECT_EQ(FSReadFork(fork, 8, buffer), eofErr);
    // A position beyond the end is allowed; it is reading there that fails. Reading nothing
    // succeeds even so, and needs no buffer.
    EXPECT_EQ(FSSetForkPosition(fork, fsFromStart, 100), noErr);
    EXPECT_EQ(FSReadFork(fork, 1, buffer), eofErr);
    EXPECT_EQ(FSReadFork(fork, 0, nullptr), noErr);

    // Shrinking to 4 cuts off "456789". Growing to 6 has to add zeros and not bring back the old
    // "45".
    EXPECT_EQ(FSSetForkSize(fork, 4), noErr);
    EXPECT_EQ(FSSetForkSize(fork, 6), noErr);
    EXPECT_EQ(FSGetForkSize(fork, &size), noErr);
    EXPECT_EQ(size, 6u);
    EXPECT_EQ(FSFlushFork(fork), noErr);
    EXPECT_EQ(FSCloseFork(fork), noErr);
    EXPECT_EQ(folder.Read("file"), std::string("0ab3\0\0", 6));
}

TEST(Forks, GrowingReservesDiskSpace)
{
    const TestFolder folder;
    const FSRef file = folder.Write("swap");
    const int16_t fork = Open(file, fsRdWrPerm);
    constexpr uint64_t size = 1 << 20;
    ASSERT_EQ(FSSetForkSize(fork, size), noErr);
    struct stat info;
    ASSERT_EQ(stat(file.path.c_str(), &info), 0);
    // st_blocks counts units of 512 bytes that are really allocated. A sparse file would report
    // the full size but too few blocks; 1 MiB needs at least 2048.
    EXPECT_GE(uint64_t(info.st_blocks) * 512, size);

    // The first size fits a signed 64-bit file offset, the second doesn't. Either failure has to
    // leave the fork at its former size.
    for (const uint64_t tooMuch : { uint64_t(1) << 50, UINT64_MAX }) {
        EXPECT_NE(FSSetForkSize(fork, tooMuch), noErr);
        uint64_t left;
        EXPECT_EQ(FSGetForkSize(fork, &left), noErr);
        EXPECT_EQ(left, size);
    }
    FSCloseFork(fork);
}

TEST(Forks, RefuseWhatTheyWereNotOpenedFor)
{
    const TestFolder folder;
    const FSRef file = folder.Write("file", "text");
    char byte = 0;
    uint64_t size;
    int16_t fork = Open(file, fsRdPerm);
    EXPECT_EQ(FSWriteFork(fork, 1, &byte), wrPermErr);
    // Shrinking and growing are both refused, and the text is compared afterwards to show that
    // nothing was changed.
    EXPECT_EQ(FSSetForkSize(fork, 1), wrPermErr);
    EXPECT_EQ(FSSetForkSize(fork, 100), wrPermErr);
    EXPECT_EQ(FSCloseFork(fork), noErr);
    EXPECT_EQ(folder.Read("file"), "text");

    for (const OSErr status : { FSReadFork(-1, 1, &byte), FSWriteFork(-1, 1, &byte), FSGetForkSize(-1, &size),
             FSSetForkSize(-1, 1), FSSetForkPosition(-1, fsFromStart, 0), FSFlushFork(-1), FSCloseFork(-1) })
        EXPECT_EQ(status, fnOpnErr);

    // A plain open of a pipe for reading waits for a writer. None comes here, so the refusal has
    // to happen without such a wait.
    ASSERT_EQ(mkfifo(folder.Path("pipe").c_str(), 0600), 0);
    EXPECT_EQ(FSOpenFork(folder.Ref("pipe"), FSGetDataForkName(), fsRdPerm, &fork), notAFileErr);
    EXPECT_EQ(FSOpenFork(folder.ref, FSGetDataForkName(), fsRdPerm, &fork), notAFileErr);
    EXPECT_EQ(FSOpenFork(folder.Ref("missing"), FSGetDataForkName(), fsRdWrPerm, &fork), fnfErr);
    EXPECT_EQ(FSOpenFork(file, FSGetResourceForkName(), fsRdPerm, &fork), fnfErr);
    EXPECT_EQ(fork, -1);
}
