/*
 * Runs the file calls on real files in folders made for the tests, and checks both the status and
 * what is on the disk afterwards. FSPathMakeRef keeps a link as the last name, so the calls that
 * take the reference decide whether they act on the link or on its target. The last tests replace
 * files: a second file with the new content takes over the permissions and the name of the old
 * one. Some tests change the working directory or the effective user, which belong to the whole
 * process.
 */
#include "platform/files/Files.h"

#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

#include <fcntl.h>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <unistd.h>

using namespace platform;
using namespace std::literals;

TEST(Files, PathsResolveAllButTheLastName)
{
    const TestFolder folder;
    folder.Write("deep/er/file");
    ASSERT_EQ(symlink("deep/er", folder.Path("link").c_str()), 0);
    ASSERT_EQ(symlink("nowhere", folder.Path("dangling").c_str()), 0);
    const std::string top = folder.ref.path;

    // A link as the last name is kept, so "/link" stays as it is, while isDirectory describes its
    // target. In "/link/..", the link is followed first, so the result is "/deep" and not the
    // folder that contains the link. The length of 8 keeps the null character and the letters
    // after it.
    struct {
        std::string path;
        OSErr status;
        std::string resolved;
        bool isDirectory;
    } cases[] = {
        { top + "/deep/er/file", noErr, top + "/deep/er/file", false },
        { top + "//deep/./er/", noErr, top + "/deep/er", true },
        { top + "/link/file", noErr, top + "/deep/er/file", false },
        { top + "/link", noErr, top + "/link", true },
        { top + "/link/..", noErr, top + "/deep", true },
        { top + "/dangling", noErr, top + "/dangling", false },
        { "/", noErr, "/", true },
        { "//", noErr, "/", true },
        { "/..", noErr, "/", true },
        { top + "/missing", fnfErr, "", false },
        { top + "/missing/file", fnfErr, "", false },
        { top + "/deep/er/file/inside", dirNFErr, "", false },
        { top + '/' + std::string(300, 'x'), errFSNameTooLong, "", false },
        { top + std::string("/deep\0er", 8), bdNamErr, "", false },
        { "", fnfErr, "", false },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.path);
        FSRef ref;
        bool isDirectory = false;
        EXPECT_EQ(FSPathMakeRef(c.path, &ref, &isDirectory), c.status);
        EXPECT_EQ(ref.path, c.resolved);
        EXPECT_EQ(isDirectory, c.isDirectory);
    }
    ASSERT_EQ(chdir(top.c_str()), 0);
    FSRef ref;
    EXPECT_EQ(FSPathMakeRef("deep", &ref), noErr);
    EXPECT_EQ(ref.path, top + "/deep");
}

TEST(Files, NamesThatLeaveTheFolderAreRefused)
{
    const TestFolder folder;
    // A literal with sv keeps its full length. A plain one would end at the null character and
    // pass as the valid name "cut".
    for (const auto name : { ""sv, "."sv, ".."sv, "../outside"sv, "in/side"sv, "cut\0off"sv }) {
        SCOPED_TRACE(name);
        FSRef ref;
        EXPECT_EQ(FSMakeFSRef(folder.ref, name, &ref), bdNamErr);
        EXPECT_EQ(FSCreateFile(folder.ref, name, &ref), bdNamErr);
        EXPECT_EQ(FSCreateDirectory(folder.ref, name, &ref), bdNamErr);
        EXPECT_EQ(FSReplaceObject(folder.ref, name), bdNamErr);
        EXPECT_EQ(ref.path, "");
    }
    EXPECT_TRUE(std::filesystem::is_empty(folder.ref.path));
}

TEST(Files, EveryCallFailsWithAnEmptyReference)
{
    const FSRef nothing;
    FSRef ref;
    char path[64];
    FSIterator iterator;
    EXPECT_EQ(FSGetCatalogInfo(nothing, nullptr), fnfErr);
    EXPECT_EQ(FSRefMakePath(nothing, path, sizeof path), fnfErr);
    // An empty path joined with a slash and "etc" would be "/etc", which exists. The reference has
    // to be checked before the paths are joined.
    EXPECT_EQ(FSMakeFSRef(nothing, "etc", &ref), fnfErr);
    EXPECT_EQ(FSCreateFile(nothing, "file", &ref), fnfErr);
    EXPECT_EQ(FSCompareFSRefs(nothing, nothing), fnfErr);
    EXPECT_EQ(FSOpenIterator(nothing, &iterator), fnfErr);
    EXPECT_EQ(FSDeleteObject(nothing), fnfErr);
}

TEST(Files, NamesNeedNotBeUTF8)
{
    const TestFolder folder;
    // The byte E9 followed by a space isn't valid UTF-8. The space also ends the escape.
    const std::string name = "caf\xE9 100%";
    FSRef file;
    ASSERT_EQ(FSCreateFile(folder.ref, name, &file), noErr);
    EXPECT_EQ(file.name(), name);
    // Bytes are escaped one by one: E9 becomes %E9, the space %20 and the percent sign %25.
    EXPECT_TRUE(CFURLCreateFromFSRef(file).ends_with("/caf%E9%20100%25"));

    FSIterator iterator;
    std::vector<FSRef> refs;
    ASSERT_EQ(FSOpenIterator(folder.ref, &iterator), noErr);
    EXPECT_EQ(FSGetCatalogInfoBulk(iterator, 10, refs), errFSNoMoreItems);
    FSCloseIterator(iterator);
    ASSERT_EQ(refs.size(), 1u);
    EXPECT_EQ(FSCompareFSRefs(refs[0], file), noErr);
    EXPECT_EQ(FSDeleteObject(refs[0]), noErr);
    EXPECT_EQ(FSGetCatalogInfo(file, nullptr), fnfErr);
}

TEST(Files, CatalogInfoDescribesTheFile)
{
    const TestFolder folder;
    const FSRef file = folder.Write(".hidden", "12345");
    // Taken after the file is written, so that the difference below can't be negative.
    const UTCDateTime now = GetUTCDateTime();
    FSCatalogInfo info;
    FSRef parent;
    ASSERT_EQ(FSGetCatalogInfo(file, &info, &parent), noErr);
    EXPECT_EQ(info.nodeFlags & kFSNodeIsDirectoryMask, 0);
    EXPECT_EQ(info.finderFlags, kIsInvisible);
    EXPECT_EQ(info.dataLogicalSize, 5u);
    EXPECT_FALSE(info.isVolumeRoot);
    EXPECT_EQ(parent.path, folder.ref.path);
    EXPECT_EQ(info.fileType, 0u);
    EXPECT_LT(now - info.contentModDate, uint64_t(60) << 16);

    // Some file systems can't store labels. That isn't an error, but the labels read back are then empty.
    info.fileType = 'TEXT';
    info.fileCreator = 'Lmfs';
    EXPECT_EQ(FSSetCatalogInfo(file, info), noErr);
    ASSERT_EQ(FSGetCatalogInfo(file, &info), noErr);
    if (info.fileType != 0) {
        EXPECT_EQ(info.fileType, uint32_t('TEXT'));
        EXPECT_EQ(info.fileCreator, uint32_t('Lmfs'));
    }
    EXPECT_EQ(FSSetCatalogInfo({ "/proc/self/status" }, info), noErr);
    EXPECT_EQ(FSSetCatalogInfo(folder.Ref("missing"), info), fnfErr);

    // 1 January 1970 is 24107 days after the first of 1904.
    const timespec times[2] = { { 0, 0 }, { 1, 500'000'000 } };
    ASSERT_EQ(utimensat(AT_FDCWD, file.path.c_str(), times, 0), 0);
    ASSERT_EQ(FSGetCatalogInfo(file, &info), noErr);
    // The lower 16 bits are the fraction of the second: half a second is 0x8000. The 1 is the
    // whole second of the modification time, which is the second entry of times.
    EXPECT_EQ(info.contentModDate, (uint64_t(24107) * 86400 + 1) << 16 | 0x8000);

    ASSERT_EQ(FSGetCatalogInfo({ "/" }, &info, &parent), noErr);
    EXPECT_TRUE(info.isVolumeRoot);
    EXPECT_EQ(info.nodeFlags & kFSNodeIsDirectoryMask, kFSNodeIsDirectoryMask);
    EXPECT_EQ(parent.path, "/");
}

TEST(Files, LinksRepresentTheirTargetUntilTheyAreDeleted)
{
    const TestFolder folder;
    folder.Write("target/file", "kept");
    ASSERT_EQ(symlink("target", folder.Path("link").c_str()), 0);
    ASSERT_EQ(symlink("nowhere", folder.Path("dangling").c_str()), 0);
    const FSRef link = folder.Ref("link");

    FSCatalogInfo info;
    ASSERT_EQ(FSGetCatalogInfo(link, &info), noErr);
    // The node's flags describe the target, but the Finder flags tell that the reference is a
    // link.
    EXPECT_EQ(info.nodeFlags & kFSNodeIsDirectoryMask, kFSNodeIsDirectoryMask);
    EXPECT_EQ(info.finderFlags, kIsAlias);
    EXPECT_EQ(FSCompareFSRefs(link, folder.Ref("target")), noErr);
    EXPECT_EQ(FSCompareFSRefs(link, folder.ref), errFSRefsDifferent);
    FSRef made;
    EXPECT_EQ(FSCreateFile(link, "new", &made), noErr);
    EXPECT_EQ(made.path, folder.Path("target/new"));

    // The name is taken even though the link leads nowhere. Following the link would create the
    // file "nowhere" instead.
    EXPECT_EQ(FSCreateFile(folder.ref, "dangling", &made), dupFNErr);
    EXPECT_FALSE(std::filesystem::exists(folder.Path("nowhere")));
    EXPECT_EQ(FSCopyLink(folder.Ref("dangling"), folder.ref, "copy", &made), noErr);
    EXPECT_EQ(std::filesystem::read_symlink(made.path), "nowhere");
    EXPECT_EQ(FSDeleteObject(folder.Ref("dangling")), noErr);
    EXPECT_EQ(FSDeleteObject(link), noErr);
    EXPECT_EQ(folder.Read("target/file"), "kept");
    EXPECT_EQ(FSDeleteObject(folder.Ref("target")), fBsyErr);
}

TEST(Files, ListingsReportTheirEndWithTheLastItems)
{
    const TestFolder folder;
    // With 256 files, the second batch is full and yet has to report the end. A caller must
    // therefore use the items it gets together with errFSNoMoreItems, and there is no empty batch
    // after them.
    struct {
        int files;
        std::vector<size_t> batches;
    } cases[] = { { 0, { 0 } }, { 256, { 128, 128 } }, { 300, { 128, 128, 44 } } };
    // Files are only added, so the cases have to be sorted by their number: the last one adds 44
    // to the 256.
    int made = 0;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.files);
        while (made < c.files)
            folder.Write(std::to_string(made++));
        FSIterator iterator;
        ASSERT_EQ(FSOpenIterator(folder.ref, &iterator), noErr);
        std::vector<size_t> batches;
        std::vector<FSRef> refs;
        OSErr status;
        do {
            const size_t before = refs.size();
            status = FSGetCatalogInfoBulk(iterator, 128, refs);
            batches.push_back(refs.size() - before);
        } while (status == noErr);
        EXPECT_EQ(status, errFSNoMoreItems);
        EXPECT_EQ(batches, c.batches);
        FSCloseIterator(iterator);
    }
    FSIterator iterator;
    EXPECT_EQ(FSOpenIterator(folder.Ref("1"), &iterator), dirNFErr);
}

TEST(Files, LinksAreFollowedAsFarAsTheSystemDoes)
{
    const TestFolder folder;
    folder.Write("link0", "target");
    // The system follows at most 40 links, and each of these takes two.
    ASSERT_EQ(symlink(".", folder.Path("here").c_str()), 0);
    // Each link leads through "here" to the one before. So link5 takes 10 links to reach link0,
    // and link25 would take 50, more than the 40 allowed.
    for (int i = 1; i <= 25; ++i)
        ASSERT_EQ(symlink(("here/link" + std::to_string(i - 1)).c_str(),
                      folder.Path("link" + std::to_string(i)).c_str()),
            0);
    FSRef target;
    EXPECT_EQ(FSMakeTargetRef(folder.ref, "link5", &target), noErr);
    EXPECT_EQ(target.path, folder.Path("link0"));
    EXPECT_EQ(FSMakeTargetRef(folder.ref, "link25", &target), StatusForErrno(ELOOP));
    ASSERT_EQ(unlink(folder.Path("link0").c_str()), 0);
    // The last name needn't exist: the path that a link leads to is returned even if the file is
    // gone.
    EXPECT_EQ(FSMakeTargetRef(folder.ref, "link5", &target), noErr);
    EXPECT_EQ(target.path, folder.Path("link0"));
}

TEST(Files, AReplacementKeepsPermissionsAndOwner)
{
    const TestFolder folder;
    folder.Write("old", "old");
    ASSERT_EQ(chmod(folder.Path("old").c_str(), 0640), 0);
    // Root gives the file to another user, so the test notices if the owner isn't kept. Other
    // users can't give files away and stay the owner.
    const uid_t owner = geteuid() == 0 ? 65534 : geteuid();
    ASSERT_EQ(chown(folder.Path("old").c_str(), owner, gid_t(-1)), 0);
    FSRef written;
    // The new file starts with 0600, so the 0640 expected at the end must have come from "old".
    ASSERT_EQ(FSCreateFile(folder.ref, "old.new", &written, kPrivateFile), noErr);
    struct stat info;
    ASSERT_EQ(stat(written.path.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0600u);
    folder.Write("old.new", "new");

    FSRef replaced;
    EXPECT_EQ(FSReplaceObject(written, "old", &replaced), noErr);
    EXPECT_EQ(replaced.path, folder.Path("old"));
    EXPECT_EQ(folder.Read("old"), "new");
    ASSERT_EQ(stat(replaced.path.c_str(), &info), 0);
    EXPECT_EQ(info.st_mode & 0777, 0640u);
    EXPECT_EQ(info.st_uid, owner);
    EXPECT_FALSE(std::filesystem::exists(written.path));
}

namespace {

constexpr const char* kAccessList = "system.posix_acl_access";

/// Sets an access list: the owner, one more user and the group may read and write, others may only read.
void ShareWith(uint16_t user, const std::string& path, const char* list = kAccessList)
{
    constexpr uint16_t kNone = 0xFFFF;
    const uint16_t entries[] = { 2, 0, 1, 6, kNone, kNone, 2, 6, user, 0, 4, 6, kNone, kNone, 16, 6, kNone,
        kNone, 32, 4, kNone, kNone };
    // The result is ignored: on a file system without lists, the file just gets none, and the
    // tests compare the modes alone.
    setxattr(path.c_str(), list, entries, sizeof entries, 0);
}
// The index of the group's permissions in the entries above. Two values come first, then four for
// each entry, the second being its permissions. The group has the third entry: 2 + 2 × 4 + 1 = 11.
constexpr size_t kGroupInList = 11;

/// The mode of a file, and its access list. Where lists aren't supported, they are always empty.
std::pair<mode_t, std::vector<uint16_t>> PermissionsOf(const std::string& path)
{
    struct stat info { };
    EXPECT_EQ(stat(path.c_str(), &info), 0);
    std::vector<uint16_t> list(100);
    const ssize_t size = getxattr(path.c_str(), kAccessList, list.data(), list.size() * 2);
    // On failure, size is -1 and the list becomes empty. Otherwise it is in bytes: 44 make 22
    // values.
    list.resize(size_t(std::max<ssize_t>(size, 0)) / 2);
    return { info.st_mode & 0777, list };
}

} // namespace

TEST(Files, PermissionsIncludeTheAccessList)
{
    const TestFolder folder;
    for (const char* const name : { "plain", "listed" }) {
        folder.Write(name);
        ASSERT_EQ(chmod(folder.Path(name).c_str(), 0640), 0);
    }
    ShareWith(7, folder.Path("listed"));
    // From now on, new files get a list, too.
    ShareWith(8, folder.ref.path, "system.posix_acl_default");
    for (const char* const name : { "plain", "listed" }) {
        SCOPED_TRACE(name);
        const auto before = PermissionsOf(folder.Path(name));
        FSRef written;
        // The new file inherits the folder's list with user 8. That list has to be removed for
        // "plain" and replaced by the one with user 7 for "listed". Copying the mode alone would
        // leave the wrong list in place.
        ASSERT_EQ(FSCreateFile(folder.ref, "copy", &written, kPrivateFile), noErr);
        EXPECT_EQ(FSCopyPermissions(folder.Ref(name), written), noErr);
        EXPECT_EQ(PermissionsOf(written.path), before);
        FSDeleteObject(written);
        ASSERT_EQ(FSCreateFile(folder.ref, "new", &written, kPrivateFile), noErr);
        EXPECT_EQ(FSReplaceObject(written, name), noErr);
        EXPECT_EQ(PermissionsOf(folder.Path(name)), before);
    }
}

TEST(Files, AReplacementIsNotOpenedToAnotherGroup)
{
    const TestFolder folder;
    ASSERT_EQ(chdir(folder.ref.path.c_str()), 0); // The other user can't enter the folders above.
    ASSERT_EQ(chmod(".", 0777), 0);
    for (const bool isListed : { false, true }) {
        SCOPED_TRACE(isListed);
        folder.Write("old");
        ASSERT_EQ(chmod("old", 0664), 0);
        if (isListed)
            ShareWith(7, "old");
        auto expected = PermissionsOf("old");
        if (geteuid() == 0) { // Only root can make a file whose owner isn't in its group.
            ASSERT_EQ(chown("old", 65534, 7), 0);
            ASSERT_EQ(seteuid(65534), 0);
            // The other user can't hand its new file to group 7, so the file has a different
            // group, which mustn't get more than others had: 4 instead of 6. With a list, that
            // goes into the group's entry. The mode stays, because its group bits then show the
            // mask of the list.
            if (expected.second.empty())
                expected.first = 0644;
            else
                expected.second[kGroupInList] = 4;
        }
        // Created only now, so that it belongs to the effective user.
        std::ofstream("new");
        EXPECT_EQ(FSReplaceObject({ "./new" }, "old"), noErr);
        EXPECT_EQ(PermissionsOf("old"), expected);
        // Without root's rights, the next round couldn't change the owner again.
        EXPECT_EQ(seteuid(getuid()), 0);
    }
}
