/*
 * Builds folders whose files are named type/id or type/name, opens them as resource files and
 * compares what the lookups return with the bytes written. An opened file becomes the current one,
 * and searches go from there to files opened earlier, so the order of opening and closing decides
 * what each test sees. The tests also cover reuse and release of handles, and the conversion of
 * cursors when they are read.
 */
#include "platform/files/Resources.h"

#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

using namespace platform;

namespace {

std::string Text(Handle resource)
{
    return resource ? std::string(*resource, GetHandleSize(resource)) : "none";
}

} // namespace

TEST(Resources, AreFoundByIdNameAndIndex)
{
    const TestFolder folder;
    folder.Write("KIVf/7", "seven");
    folder.Write("KIVf/Zoom", "zoom");
    folder.Write("KIVf/Alert", "alert");
    // This counts as a name, not as the id -5. It sorts before "Alert" and "Zoom" and thus gets id
    // 128.
    folder.Write("KIVf/-5", "minus");
    folder.Write("secret", "secret");
    const int16_t file = OpenResFile(folder.ref.path);
    ASSERT_NE(file, -1);

    EXPECT_EQ(Text(GetResource('KIVf', 7)), "seven");
    EXPECT_EQ(Text(GetNamedResource('KIVf', "Zoom")), "zoom");
    // Resources with names get ids from 128, in sorted order.
    EXPECT_EQ(Text(GetResource('KIVf', 128)), "minus");
    EXPECT_EQ(Text(GetResource('KIVf', 129)), "alert");
    EXPECT_EQ(Text(GetResource('KIVf', 130)), "zoom");

    EXPECT_EQ(CountResources('KIVf'), 4);
    std::string all;
    // The index follows the sorted file names (-5, 7, Alert, Zoom), not the ids. The null handle
    // after the last one ends the loop and sets the error checked below.
    for (int16_t index = 1; const Handle resource = GetIndResource('KIVf', index); ++index)
        all += Text(resource) + ' ';
    EXPECT_EQ(all, "minus seven alert zoom ");
    EXPECT_EQ(ResError(), resNotFound);
    EXPECT_EQ(GetIndResource('KIVf', 0), nullptr);

    // The file exists one folder up, but a name must not lead out of the folder of its type.
    EXPECT_EQ(GetNamedResource('KIVf', "../secret"), nullptr);
    EXPECT_EQ(GetNamedResource('KIVf', "zoom"), nullptr);
    EXPECT_EQ(GetResource('ZStr', 7), nullptr);
    CloseResFile(file);
    EXPECT_EQ(OpenResFile(folder.Path("missing")), -1);
}

TEST(Resources, AreSearchedFromTheCurrentFileToOlderOnes)
{
    const TestFolder older, newer;
    older.Write("Tskr/0", "old");
    older.Write("ZStr/1", "text");
    newer.Write("Tskr/0", "new");
    const int16_t oldFile = OpenResFile(older.ref.path);
    const int16_t newFile = OpenResFile(newer.ref.path);

    EXPECT_EQ(CurResFile(), newFile);
    EXPECT_EQ(Text(GetResource('Tskr', 0)), "new");
    EXPECT_EQ(Text(GetResource('ZStr', 1)), "text");
    EXPECT_EQ(HomeResFile(GetResource('ZStr', 1)), oldFile);
    EXPECT_EQ(Get1Resource('ZStr', 1), nullptr);
    // Both files have a 'Tskr', which counts once.
    EXPECT_EQ(CountTypes(), 2);
    EXPECT_EQ(Count1Types(), 1);

    // The newer file stays open, but a search that starts at the older one doesn't reach it.
    UseResFile(oldFile);
    EXPECT_EQ(Text(GetResource('Tskr', 0)), "old");
    CloseResFile(newFile);
    CloseResFile(oldFile);
    EXPECT_EQ(GetResource('Tskr', 0), nullptr);
}

TEST(Resources, ReleasedOnesAreReadAgain)
{
    const TestFolder folder;
    folder.Write("ZStr/1", "text");
    const int16_t file = OpenResFile(folder.ref.path);
    const Handle resource = GetResource('ZStr', 1);
    EXPECT_EQ(GetResource('ZStr', 1), resource);
    (*resource)[0] = 'n';
    // Drops the changed copy, so the next request reads the file again and returns "text" instead
    // of "next".
    ReleaseResource(resource);
    EXPECT_EQ(Text(GetResource('ZStr', 1)), "text");
    CloseResFile(file);
}

TEST(Resources, CursorsHaveTheirHotSpotInMachineOrder)
{
    const TestFolder folder;
    // The explicit lengths keep the zero bytes. The last four bytes are 3 and 12 as big-endian
    // 16-bit numbers, expected below in little-endian order.
    folder.Write("CURS/25000", std::string(64, '\x12') + std::string("\0\3\0\x0C", 4));
    folder.Write("CURS/25001", "short");
    const int16_t file = OpenResFile(folder.ref.path);
    const std::string cursor = Text(GetResource('CURS', 25000));
    ASSERT_EQ(cursor.size(), 68u);
    EXPECT_EQ(cursor.substr(0, 64), std::string(64, '\x12'));
    EXPECT_EQ(cursor.substr(64), std::string("\3\0\x0C\0", 4));
    EXPECT_EQ(Text(GetResource('CURS', 25001)), "short");
    CloseResFile(file);
}
