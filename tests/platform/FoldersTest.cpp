/*
 * Points TMPDIR, HOME and XDG_CONFIG_HOME at temporary test folders and checks where lookups by
 * folder code then lead. The first test follows the folder for temporary items through creation, a
 * second lookup by volume and a fallback. The second covers preferences, kinds that aren't found,
 * and a lookup that yields a volume. The variables have to be set before the lookup that depends
 * on them.
 */
#include "platform/files/Folders.h"

#include "platform/files/Volumes.h"
#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

#include <sys/stat.h>
#include <unistd.h>

using namespace platform;

namespace {

// Uses lstat, so a link would be judged by its own mode and not by its target's. If nothing is
// there the result is 0, which can't pass for 0700.
uint32_t Permissions(const FSRef& ref)
{
    struct stat info;
    return lstat(ref.path.c_str(), &info) == 0 ? info.st_mode & 07777 : 0;
}

} // namespace

TEST(Folders, TemporaryItemsArePrivate)
{
    const TestFolder folder;
    setenv("TMPDIR", folder.ref.path.c_str(), true);
    FSRef items;
    ASSERT_EQ(FSFindFolder(kOnAppropriateDisk, 'flnt', true, &items), noErr);
    EXPECT_TRUE(items.path.starts_with(folder.ref.path + '/'));
    EXPECT_EQ(Permissions(items), 0700u);

    int16_t volume;
    FSRef sameVolume;
    ASSERT_EQ(FSGetVolumeOf(items, &volume), noErr);
    ASSERT_EQ(FSFindFolder(volume, 'flnt', true, &sameVolume), noErr);
    EXPECT_EQ(sameVolume.path, items.path);

    // A link that somebody else has created in its place
    ASSERT_EQ(rmdir(items.path.c_str()), 0);
    // The link leads to an ordinary folder, so following it would look like success. A relative
    // target is resolved from the folder that holds the link.
    std::filesystem::create_directory(folder.Path("trap"));
    ASSERT_EQ(symlink("trap", items.path.c_str()), 0);
    FSRef others;
    ASSERT_EQ(FSFindFolder(kOnAppropriateDisk, 'flnt', true, &others), noErr);
    // The replacement has to lie outside TMPDIR altogether, and be just as private.
    EXPECT_FALSE(others.path.starts_with(folder.ref.path));
    EXPECT_EQ(Permissions(others), 0700u);
    rmdir(others.path.c_str()); // fails if somebody else is using it
}

TEST(Folders, PreferencesAreCreatedForANewAccount)
{
    const TestFolder home;
    setenv("HOME", home.ref.path.c_str(), true);
    unsetenv("XDG_CONFIG_HOME");
    FSRef folder;
    // The third argument is false here, yet the folder has to exist afterwards.
    ASSERT_EQ(FSFindFolder(kOnAppropriateDisk, 'pref', false, &folder), noErr);
    EXPECT_EQ(folder.path, home.Path(".config"));
    EXPECT_TRUE(std::filesystem::is_directory(folder.path));

    setenv("XDG_CONFIG_HOME", home.Path("my/own/settings").c_str(), true);
    ASSERT_EQ(FSFindFolder(kOnAppropriateDisk, 'pref', false, &folder), noErr);
    EXPECT_EQ(folder.path, home.Path("my/own/settings"));

    // These kinds give fnfErr whether the third argument is false or true.
    EXPECT_EQ(FSFindFolder(kOnAppropriateDisk, 'docs', false, &folder), fnfErr);
    EXPECT_EQ(FSFindFolder(kOnAppropriateDisk, 'amnu', true, &folder), fnfErr);
    int16_t volume, ofRoot;
    ASSERT_EQ(FindFolder(kOnAppropriateDisk, 'macs', false, &volume), noErr);
    ASSERT_EQ(FSGetVolumeOf({ "/" }, &ofRoot), noErr);
    EXPECT_EQ(volume, ofRoot);
}
