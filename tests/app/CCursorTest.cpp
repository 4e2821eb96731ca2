/*
 * Checks that the numbered cursors load, that the watch cursor steps through its frames, and that
 * bad resources are refused. Shown sets a cursor and reads back the platform's current one, so the
 * tests compare what is displayed. The fixture keeps the plug-in's resources for the length of a
 * test, while the last test opens its own resource folder and closes it again.
 */
#include "PluginResources.h"
#include "TestProcess.h"

#include "app/CCursor.h"
#include "platform/desktop/NSCursor.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <set>

using namespace Teskar;
using namespace Teskar::test;
using platform::NSCursor;

namespace {

constexpr int32_t kFirstCursor = 25000;
// The last ID is included, so the range has 25072 - 25000 + 1 = 73 cursors.
constexpr int32_t kLastCursor = 25072;

/// Sets the cursor, and returns the one that is shown.
NSCursor* Shown(CCursor* cursor)
{
    cursor->Set();
    return NSCursor::currentCursor();
}

class Cursors : public testing::Test {
protected:
    PluginResources resources;
};

} // namespace

TEST_F(Cursors, AllExist)
{
    for (int32_t id = kFirstCursor; id <= kLastCursor; ++id) {
        SCOPED_TRACE(id);
        EXPECT_NO_THROW(CSystemCursor(id).Set());
    }
    EXPECT_EQ(Shown(ArrowCursor()), NSCursor::arrowCursor());
    EXPECT_EQ(ArrowCursor(), ArrowCursor());
    EXPECT_EQ(Shown(DropperCursor())->hotSpot(), (platform::NSPoint{ 1, 15 }));
}

TEST_F(Cursors, WatchAnimationRepeats)
{
    CWaitCursor watch;
    NSCursor* const first = Shown(&watch);
    EXPECT_EQ(first, Shown(Watches1Cursor()));
    std::set<NSCursor*> frames{ first };
    // Each Set shows the next frame. The first call and these seven must give 8 different cursors,
    // and the ninth call is back at the first.
    for (int i = 1; i < 8; ++i)
        frames.insert(Shown(&watch));
    EXPECT_EQ(frames.size(), 8u);
    EXPECT_EQ(Shown(&watch), first);
    // Set moves on to the second frame, and Reset shows the first one again at once. The next Set
    // therefore gives the second frame, not the third.
    watch.Set();
    watch.Reset();
    EXPECT_EQ(NSCursor::currentCursor(), first);
    EXPECT_EQ(Shown(&watch), Shown(Watches2Cursor()));
}

TEST(CSystemCursor, RefusesMissingAndShortResources)
{
    const std::filesystem::path folder = testing::TempDir() + "lumifuse-cursors";
    std::filesystem::create_directories(folder / "CURS");
    // The temporary stream is closed at the end of this statement, so its five bytes are on disk
    // before the folder is opened as a resource file.
    std::ofstream(folder / "CURS" / "25000") << "short";
    const int16_t file = platform::OpenResFile(folder);
    const int16_t other = platform::OpenResFile(PluginResources::Folder());
    // 25000 exists but is too short, and 25001 is missing from the folder. Both must give the same
    // error, although the plug-in's own resource folder is open too.
    for (const int32_t id : { 25000, 25001 }) {
        platform::UseResFile(file);
        ClearResourceRefNum();
        try {
            CSystemCursor cursor(id);
            ADD_FAILURE();
        } catch (const CSystemError& error) {
            EXPECT_EQ(error.Code(), platform::resNotFound);
        }
        // A failed load must leave the current resource file as it was.
        EXPECT_EQ(platform::CurResFile(), file);
    }
    platform::CloseResFile(file);
    platform::CloseResFile(other);
    ClearResourceRefNum();
    std::filesystem::remove_all(folder);
}
