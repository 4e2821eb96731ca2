/*
 * Covers how results get to the disk: an OutputFile collects bytes under a provisional name and
 * takes the final one in Finish, and a TemporaryFolder holds what is needed until then. The tests
 * check names, permissions, links, leftovers of killed runs, full disks and cancelling, mostly by
 * listing a fresh folder afterwards. The last ones write float maps and PNGs through an OutputFile
 * and read them back. Several change the environment, the user or the limits of the whole process.
 */
#include "editor/DiskSpace.h"
#include "editor/FloatMap.h"
#include "editor/OutputFile.h"
#include "editor/PhotographReader.h"
#include "editor/PngWriter.h"
#include "editor/TemporaryFolder.h"
#include "editor/Terminal.h"
#include "tests/editor/TestFiles.h"

#include <gmock/gmock.h>

#include <sys/inotify.h>
#include <sys/resource.h>
#include <sys/stat.h>
#include <sys/wait.h>
#include <sys/xattr.h>
#include <unistd.h>

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <span>
#include <tuple>

using namespace editor;
using namespace testing;

TEST(OutputFile, IsWrittenCompletelyOrNotAtAll)
{
    const TestFolder folder;
    const std::string path = folder.Write("a.pfm", "old");
    {
        // Destroyed without Finish, so the old file must stay as it is.
        OutputFile abandoned(path);
        abandoned.Write("half", 4);
    }
    EXPECT_EQ(ReadFile(path), "old");
    // With Kept, a taken name gets a number, starting with 2, and Finish returns the name that was
    // used. Without it, the old file is replaced, as further below.
    for (const char* name : { "a-2.pfm", "a-3.pfm" }) {
        OutputFile other(path, OutputFile::EExisting::Kept);
        other.Write("new", 3);
        EXPECT_EQ(other.Finish(), folder.Path(name));
    }
    OutputFile better(path);
    better.Write("better", 6);
    better.Finish();
    EXPECT_EQ(ReadFile(path), "better");
    // A folder takes up a name just as a file does.
    std::filesystem::create_directory(folder.Path("b.pfm"));
    EXPECT_EQ(OutputFile(folder.Path("b.pfm"), OutputFile::EExisting::Kept).Finish(), folder.Path("b-2.pfm"));
    EXPECT_THAT(folder.Names(), ElementsAre("a-2.pfm", "a-3.pfm", "a.pfm", "b-2.pfm", "b.pfm"));
    EXPECT_THROW(OutputFile("/dev/null"), std::runtime_error);
    EXPECT_THROW(OutputFile(folder.Path("none/a.pfm")), std::runtime_error);
}

TEST(OutputFile, KeepsTheOldFileWhenCancelled)
{
    const TestFolder folder;
    const std::string path = folder.Write("a.png", "old");
    OutputFile file(path);
    file.Write("new", 3);
    // The interrupt comes after the last byte is written, so Finish itself has to notice it before
    // it touches the old file.
    Interrupt();
    EXPECT_THROW(file.Finish(), Cancelled);
    EXPECT_EQ(ReadFile(path), "old");
}

TEST(OutputFile, GetsTheDefaultPermissionsOfTheFolder)
{
    const TestFolder folder;
    const std::string shared = folder.Path("shared/");
    std::filesystem::create_directory(shared);
    if (geteuid() == 0) { // other users can only use their own groups
        // The owner stays as it is, and only the group changes. With the set-group-ID bit of
        // 02775, new files in the folder get its group instead of the user's. A file made
        // elsewhere and moved here wouldn't get it by itself.
        ASSERT_EQ(chown(shared.c_str(), uid_t(-1), 7), 0);
        std::filesystem::permissions(shared, std::filesystem::perms(02775));
    }
    const auto rights = [&](const std::string& name) {
        struct stat status { };
        stat((shared + name).c_str(), &status);
        // Filled with zeros, so two files without an access list compare as equal.
        char list[100] = {};
        getxattr((shared + name).c_str(), "system.posix_acl_access", list, sizeof list);
        return std::tuple(status.st_mode, status.st_gid, std::string(list, sizeof list));
    };
    // A file that is created in the ordinary way serves as the model. Old files are removed first,
    // since they would keep the rights of the previous call. Each name is then made twice, first
    // as a new file and then as a replacement. For "moved", the contents come from a file of the
    // parent folder, which has other rights.
    const auto expectAsOthers = [&] {
        for (const char* const name : { "usual", "written", "moved" })
            std::filesystem::remove(shared + name);
        std::ofstream(shared + "usual");
        for (const char* const name : { "written", "moved" }) {
            for (const auto existing : { OutputFile::EExisting::Kept, OutputFile::EExisting::Replaced }) {
                OutputFile file(shared + name, existing);
                if (name == std::string("moved")) {
                    EXPECT_TRUE(file.TakeOver(folder.Write("map", "")));
                }
                file.Finish();
                EXPECT_EQ(rights(name), rights("usual")) << name;
            }
        }
    };
    expectAsOthers();

    // Default rights of new files: all for the owner and one more group, reading for the folder's group
    constexpr uint16_t kNobody = 0xFFFF;
    const uint16_t list[] = { 2, 0, 1, 7, kNobody, kNobody, 4, 5, kNobody, kNobody, 8, 7, 9, 0, 16, 7,
        kNobody, kNobody, 32, 0, kNobody, kNobody };
    // Without support for access lists, this changes nothing.
    setxattr(shared.c_str(), "system.posix_acl_default", list, sizeof list, 0);
    // New files now get their rights from the folder's list, so the whole comparison is repeated.
    expectAsOthers();
}

TEST(OutputFile, FailsEarlyIfAnotherUsersFileCannotBeReplaced)
{
    // As in all shared temporary folders, users can't remove each other's files here.
    const std::string path = "/dev/shm/lumifuse-test-" + std::to_string(getpid()) + ".png";
    std::ofstream(path) << "old";
    std::filesystem::permissions(path, std::filesystem::perms(0666));
    if (geteuid() == 0) { // only root can act as two users
        // The other user may write to the file, but can't remove or replace it in this folder. The
        // constructor must fail at once, before hours of work could be lost in Finish.
        ASSERT_EQ(seteuid(65534), 0);
        EXPECT_THROW(OutputFile{ path }, std::runtime_error);
        // Needed before the file can be opened as its owner and removed.
        ASSERT_EQ(seteuid(0), 0);
    }
    EXPECT_NO_THROW(OutputFile{ path });
    std::filesystem::remove(path);
}

TEST(OutputFile, IsNeverSeenEmpty)
{
    const TestFolder folder;
    OutputFile file(folder.Path("a.pfm"), OutputFile::EExisting::Kept);
    file.Write("whole", 5);
    // The watch starts after the contents are written, so it sees just what Finish does. Renaming
    // a file is reported as a move and not as IN_CREATE, which would reveal an empty placeholder
    // under the final name. Without IN_NONBLOCK, read would wait forever if there is no event.
    const int watch = inotify_init1(IN_NONBLOCK);
    inotify_add_watch(watch, folder.Path("").c_str(), IN_CREATE);
    file.Finish();
    char event[1000];
    EXPECT_EQ(read(watch, event, sizeof event), -1) << "a new file was created under the final name";
    close(watch);
}

TEST(OutputFile, FollowsLinksAndKeepsPermissions)
{
    const TestFolder folder;
    const std::string secret = folder.Write("secret.png", "old");
    std::filesystem::permissions(secret, std::filesystem::perms(0600));
    std::filesystem::create_symlink("secret.png", folder.Path("link.png"));
    // This link leads to a file that doesn't exist yet. Writing must create new.png and keep the
    // link.
    std::filesystem::create_symlink("new.png", folder.Path("nowhere.png"));
    for (const char* name : { "link.png", "nowhere.png" }) {
        OutputFile file(folder.Path(name));
        file.Write("x", 1);
        file.Finish();
        EXPECT_TRUE(std::filesystem::is_symlink(folder.Path(name)));
    }
    EXPECT_EQ(ReadFile(secret), "x");
    EXPECT_EQ(std::filesystem::status(secret).permissions(), std::filesystem::perms(0600));
    EXPECT_EQ(ReadFile(folder.Path("new.png")), "x");
    // Root may write to read-only files, so the check makes sense for other users only.
    if (geteuid() != 0) {
        std::filesystem::permissions(secret, std::filesystem::perms(0400));
        EXPECT_THROW(OutputFile{ secret }, std::runtime_error);
    }
}

TEST(UnfinishedFiles, AreRemovedByTheNextRun)
{
    const TestFolder folder;
    // Lets a child process begin something and die by SIGKILL, which can't be caught, so neither
    // destructors nor exit handlers run. The objects are made with new because they would
    // otherwise be destroyed at the end of begin. Waiting ensures that the child is gone before
    // the next step looks for leftovers.
    const auto kill = [&](std::function<void()> begin) {
        const pid_t run = fork();
        if (run == 0) {
            begin();
            raise(SIGKILL);
        }
        waitpid(run, nullptr, 0);
    };
    kill([&] { new OutputFile(folder.Path("a.png")); });
    // Puts the temporary folder beside the unfinished file, where the second run can find it.
    setenv("TMPDIR", folder.Path("").c_str(), true);
    kill([&] {
        auto* const temporary = new TemporaryFolder;
        std::ofstream(temporary->Path() + "/map") << "large";
    });
    EXPECT_THAT(folder.Names(), SizeIs(1)) << "the second run removes what the first one left";
    // Similar names that belong to the user must survive the removal.
    std::filesystem::create_directory(folder.Path("lumifuse-photos"));
    std::filesystem::create_directory(folder.Path(".lumifuse-unfinished-by-me"));

    // Files that are still being written aren't removed.
    const OutputFile first(folder.Path("a.png"));
    const OutputFile second(folder.Path("a.png"));
    const TemporaryFolder temporary;
    // The two folders of the user, two unfinished files and the new temporary folder. What the
    // killed run left is gone.
    EXPECT_THAT(folder.Names(), SizeIs(5));
    unsetenv("TMPDIR");
}

TEST(OutputFile, ReportsAFullDisk)
{
    const TestFolder folder;
    // By default, this signal would end the process. Ignored, it lets the write fail with an error
    // instead.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit{};
    getrlimit(RLIMIT_FSIZE, &limit);
    // Lowers just the soft limit, so that it can be raised again at the end.
    const rlimit small{ 1000, limit.rlim_max };
    setrlimit(RLIMIT_FSIZE, &small);
    const std::string bytes(3000, 'x');
    try {
        OutputFile file(folder.Path("a.pfm"));
        file.Write(bytes.data(), bytes.size());
        FAIL();
    } catch (const std::runtime_error& error) {
        EXPECT_THAT(error.what(), HasSubstr("a.pfm: File too large"));
    }
    // These samples hardly compress: 60,000 bytes of them can't become a PNG of less than 1,000.
    std::vector<uint16_t> noise;
    for (uint32_t i = 0; i < 100 * 100; ++i)
        noise.push_back(uint16_t(i * i * 31));
    const void* const noisy[] = { noise.data(), noise.data(), noise.data() };
    OutputFile png(folder.Path("a.png"));
    EXPECT_THROW(WritePng(noisy, 100, 100, 16, png), std::runtime_error);
    // The unfinished a.pfm went away with its object when the exception left the block, while png
    // still exists.
    EXPECT_THAT(folder.Names(), SizeIs(1)) << "only the file that is still being written";
    setrlimit(RLIMIT_FSIZE, &limit);
}

TEST(TemporaryFolder, IsDeletedWithItsContents)
{
    const TestFolder parent;
    setenv("TMPDIR", parent.Path("").c_str(), true);
    {
        const TemporaryFolder folder;
        // The variable points to the new folder as long as the object exists, so libraries that
        // look for a place for temporary files use it, too. The destructor restores the old value.
        EXPECT_EQ(std::getenv("TMPDIR"), folder.Path());
        std::filesystem::create_directory(folder.Path() + "/forgotten");
        EXPECT_THAT(parent.Names(), SizeIs(1));
    }
    EXPECT_EQ(std::getenv("TMPDIR"), parent.Path(""));
    EXPECT_THAT(parent.Names(), IsEmpty());
    setenv("TMPDIR", parent.Path("none").c_str(), true);
    EXPECT_THROW(TemporaryFolder(), std::runtime_error);
    // The path of the root folder is nothing but a slash, so cutting off a final slash would leave
    // it empty.
    if (access("/", W_OK) == 0) {
        setenv("TMPDIR", "/", true);
        EXPECT_EQ(TemporaryFolder().Parent(), "/");
    }
}

TEST(DiskSpace, IncludesTemporaryFilesAndTheResult)
{
    const TestFolder folder;
    const std::string path = folder.Path("");
    const auto most = int64_t(std::filesystem::space(path).available);
    RequireSpace(path, most / 4, path, most / 4);
    // The last pair fits if each part is looked at alone, but both are on the same disk and add up
    // to 4/3 of its free space. All amounts are far from the limit, as other programs may use the
    // disk meanwhile.
    const std::pair<int64_t, int64_t> tooMuch[]
        = { { 0, most * 2 }, { most * 2, 0 }, { most / 3 * 2, most / 3 * 2 } };
    for (const auto& [temporary, result] : tooMuch)
        EXPECT_THROW(RequireSpace(path, temporary, path, result), std::runtime_error);
    EXPECT_NO_THROW(RequireSpace(path, 0, "/proc", most))
        << "it reports 0 of 0 bytes, like some network disks";
}

TEST(FloatMap, IsWrittenFromBottomToTop)
{
    const TestFolder folder;
    const auto map = [&](const std::string& header, std::vector<float> samples) {
        return header
            + std::string(reinterpret_cast<const char*>(samples.data()), samples.size() * sizeof(float));
    };
    // The second one is on a different disk.
    const std::string places[]
        = { folder.Path("in.pfm"), "/dev/shm/lumifuse-test-" + std::to_string(getpid()) };
    for (const std::string& place : places) {
        // The map is one pixel wide and three high. FloatMap takes its rows as they are, so the
        // second plane is 2, 5, 8. The written file has the rows in reverse, with 7, 8, 9 first.
        std::ofstream(place) << map("PF\n1 3\n-1.0\n", { 10, 2, 3, 4, 5, 6, 7, 8, 9 });
        FloatMap in(place);
        const FloatMap::Planes planes = in.ReadPlanes();
        EXPECT_THAT(std::span(planes[1].get(), 3), ElementsAre(2, 5, 8));
        OutputFile file(folder.Path("out.pfm"));
        WriteFloatMap(in, file);
        file.Finish();
        EXPECT_EQ(ReadFile(folder.Path("out.pfm")), map("PF\n1 3\n-1.0\n", { 7, 8, 9, 4, 5, 6, 10, 2, 3 }));
        // Does nothing if the map has already been moved away.
        std::filesystem::remove(place);
    }

    // The third header asks for 36 bytes but five follow. In the last one, the two negative sizes
    // have a positive product, which matches the 12 bytes that follow, so the signs must be
    // checked one by one.
    for (const std::string bad : { "", "PF\n", "PF\n1 3\n-1.0\nshort", "PF\n-1 -1\n-1.0\n............" })
        EXPECT_THROW(FloatMap(folder.Write("bad.pfm", bad)), std::runtime_error) << bad;
}

TEST(PngWriter, KeepsEverySample)
{
    const TestFolder folder;
    constexpr int kWidth = 3, kHeight = 200;
    // For 8 bits, the same memory is read as bytes, so just the first half of each plane is used.
    for (const int depth : { 8, 16 }) {
        std::vector<uint16_t> samples[3];
        for (int i = 0; i < kWidth * kHeight; ++i) {
            for (int plane = 0; plane < 3; ++plane)
                samples[plane].push_back(uint16_t(i * (plane + 7) * 331));
        }
        const void* const planes[] = { samples[0].data(), samples[1].data(), samples[2].data() };
        OutputFile file(folder.Path("a.png"));
        WritePng(planes, kWidth, kHeight, depth, file);
        file.Finish();

        // The reader returns 16 bits in their full range, whereas LoadPhotographs would halve
        // them.
        const auto reader = OpenPhotograph(folder.Path("a.png"));
        ASSERT_EQ(reader->Depth(), depth);
        std::vector<uint16_t> row(kWidth * 3);
        for (int y = 0; y < kHeight; ++y) {
            reader->ReadRow(reinterpret_cast<std::byte*>(row.data()));
            for (int i = 0; i < kWidth * 3; ++i) {
                // The row is interleaved but the planes aren't: in row 2, i = 7 is pixel 2 of
                // plane 1, at place 2 * 3 + 2 = 8.
                const int place = y * kWidth + i / 3;
                if (depth == 16)
                    ASSERT_EQ(row[i], samples[i % 3][place]);
                else
                    ASSERT_EQ(reinterpret_cast<uint8_t*>(row.data())[i],
                        reinterpret_cast<uint8_t*>(samples[i % 3].data())[place]);
            }
        }
    }
}
