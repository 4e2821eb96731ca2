/*
 * Checks files, folders, volumes, safe saving, copying and file panels against a real file system.
 * Each test of the fixture gets a fresh temporary folder, known both as a standard path and as a
 * CDirectory. The tests change it through one and check it through the other, so the library is
 * not its own witness. StatusOf turns a thrown system error into its code for comparison. Panels
 * are driven by answers or key presses that are set up before the call, because the call returns
 * only after the panel has closed.
 */
#include "foundation/CContainer.h"
#include "foundation/CException.h"
#include "foundation/files/CFile.h"
#include "foundation/files/CFilePort.h"
#include "foundation/files/CFileSaver.h"
#include "foundation/files/COptVolEntry.h"
#include "foundation/files/CVolume.h"
#include "foundation/files/FilePanels.h"
#include "foundation/files/Paths.h"
#include "foundation/Hooks.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/TestSeam.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <unistd.h>

using namespace Teskar;
namespace fs = std::filesystem;

namespace {

class Files : public testing::Test {
protected:
    Files()
    {
        // The X's are overwritten in place by mkdtemp, so the string must be writable.
        std::string path = testing::TempDir() + "files-XXXXXX";
        fPath = mkdtemp(path.data());
        fFolder = CDirectory(CString().AssignUTF8(fPath.string()));
    }
    // Runs after failed assertions too, so no folder is left behind.
    ~Files() override { fs::remove_all(fPath); }

    // The temporary stream is closed at the end of the statement, so the text is in the file when
    // the function returns.
    void Write(const std::string& name, const std::string& text) { std::ofstream(fPath / name) << text; }
    std::string Read(const std::string& name)
    {
        // A file that can't be opened reads as an empty string.
        std::ifstream file(fPath / name);
        return std::string(std::istreambuf_iterator<char>(file), {});
    }

    fs::path fPath;
    CDirectory fFolder;
};

// Gives 0 when nothing is thrown. Exceptions other than CSystemError pass through and fail the
// test.
template <typename Function> int32_t StatusOf(Function function)
{
    try {
        function();
    } catch (const CSystemError& error) {
        return error.Code();
    }
    return 0;
}

} // namespace

TEST_F(Files, ReportMissingObjectsAndWrongKinds)
{
    Write("file", "");
    EXPECT_EQ(StatusOf([&] { CFile(fFolder, "none", EMissing::Fails); }), -43);
    EXPECT_EQ(StatusOf([&] { CDirectory(fFolder, "file", EMissing::IsCreated); }), platform::errFSNotAFolder);
    EXPECT_EQ(StatusOf([&] { CFile file(fFolder.Path()); }), platform::notAFileErr);
    // A separator in a name is refused, so a name can't lead out of its folder even when missing
    // files are created.
    EXPECT_EQ(StatusOf([&] { CFile(fFolder, CLiteralName("../x"), EMissing::IsCreated); }), -37);
    EXPECT_TRUE(CFile(fFolder, "made", EMissing::IsCreated).IsValid());
    EXPECT_FALSE(CVolEntry().IsValid());
    EXPECT_EQ(CDirectory().DisplayPath().View(), "");
    EXPECT_TRUE(fFolder.DisplayPath().View().ends_with('/'));
    EXPECT_FALSE(EntryExists(CDirectory(), "file"));
}

TEST_F(Files, KeepUnusualNamesUnchanged)
{
    // Without CLiteralName such a name would be converted as a resource string and no longer match
    // the file.
    const std::string key = "$$$x=..^Fescaped";
    const std::string bytes = "not \xFF utf";
    Write(key, "1");
    Write(bytes, "2");
    EXPECT_TRUE(CFile(fFolder, CLiteralName(key), EMissing::Fails).IsValid());
    // Deleting through the listed entries works only if each name leads back to its exact bytes,
    // even those that are not valid UTF-8.
    for (CVolEntry& child : fFolder.GetChildren()) {
        EXPECT_TRUE(child.IsFile());
        child.Delete();
    }
    EXPECT_TRUE(fs::is_empty(fPath));
}

TEST_F(Files, SplitNames)
{
    // The code packs up to four characters and fills up with zeros; a longer extension gives 0. A
    // leading dot does not start an extension.
    struct {
        const char *name, *base, *extension;
        uint32_t code;
    } cases[] = {
        { "archive.tar.gz", "archive.tar", "gz", 'gz\0\0' },
        { "README", "README", "", 0 },
        { ".profile", ".profile", "", 0 },
        { "shot.jpeg", "shot", "jpeg", 'jpeg' },
        { "a.longer", "a", "longer", 0 },
    };
    for (const auto& c : cases) {
        const CFile file(fFolder, c.name, EMissing::IsCreated);
        EXPECT_EQ(file.NameBase().View(), c.base);
        EXPECT_EQ(file.NameExtension().View(), c.extension);
        EXPECT_EQ(file.GetExtension(), c.code) << c.name;
    }
}

TEST_F(Files, DeletingLinksKeepsTheirTargets)
{
    fs::create_directories(fPath / "kept" / "deep");
    Write("kept/file", "text");
    fs::create_directories(fPath / "gone" / "inside");
    // If Delete followed this link, it would empty the folder "kept".
    fs::create_directory_symlink(fPath / "kept", fPath / "gone" / "link");
    fs::create_symlink(fPath / "kept" / "file", fPath / "gone" / "inside" / "link");
    CVolEntry(fFolder, "gone").Delete();
    EXPECT_FALSE(fs::exists(fPath / "gone"));
    EXPECT_EQ(Read("kept/file"), "text");
}

TEST_F(Files, ListManyEntriesAndFindTheirParents)
{
    for (int i = 0; i < 300; ++i)
        Write(std::to_string(i), "");
    const std::vector<CVolEntry> children = fFolder.GetChildren();
    EXPECT_EQ(children.size(), 300u);
    EXPECT_TRUE(children[7].Parent().Equals(fFolder));
    // Going up stops at the root, however many levels are asked for.
    EXPECT_TRUE(CDirectory(fFolder, 1000).IsRoot());
    EXPECT_TRUE(CDirectory(CFile(fFolder, "0", EMissing::Fails).Ref()).GetChildren().empty());
}

TEST_F(Files, AreReadAndWrittenAtAPosition)
{
    CFilePort port(CFile(fFolder, "port", EMissing::IsCreated), EFileAccess::ReadWrite);
    port.WriteAt("0123456789", 10, 0);
    // Writing one byte at 15 extends the file to 16 bytes.
    port.WriteAt("x", 1, 15);
    EXPECT_EQ(port.GetLength(), 16u);
    char read[4] = {};
    port.ReadAt(read, 3, 4);
    EXPECT_STREQ(read, "456");
    // The last read ended at 7, so two back is 5.
    port.ReadRelative(read, 1, -2);
    EXPECT_EQ(read[0], '5');
    // Three bytes from 14 would end at 17, one beyond the end.
    EXPECT_EQ(StatusOf([&] { port.ReadAt(read, 3, 14); }), -39);
    EXPECT_EQ(StatusOf([&] { port.SetWriteRelative(-100); }), platform::posErr);
    EXPECT_EQ(port.GetLength(), 16u);
    // A failed Open also closes the file that was open before.
    EXPECT_NE(StatusOf([&] { port.Open(CFile(), EFileAccess::Read); }), 0);
    EXPECT_FALSE(port.IsOpen());

    const CFile file(fFolder, "port", EMissing::Fails);
    EXPECT_EQ(StatusOf([&] { CFilePort(file, EFileAccess::Read).Write("x", 1); }), -61);
    CFileContainer container(file, EFileAccess::ReadWrite, EFilePort::Data);
    // The read position lies beyond the new end, which must not keep the file from being cut.
    container.SetReadPosition(15).SetLength(4);
    EXPECT_EQ(Read("port"), "0123");
}

TEST_F(Files, SurviveAFailedSave)
{
    Write("prefs", "old");
    {
        // The saver goes out of scope without Finish, so what it wrote is discarded.
        CFileSaver saver(fFolder, CLiteralName("prefs"));
        saver.Port().Write("half", 4);
        // The unfinished data is in a separate file next to the old one, which must be readable by
        // its owner only.
        for (const auto& entry : fs::directory_iterator(fPath)) {
            if (entry.path().filename() != "prefs") {
                EXPECT_EQ(entry.status().permissions(), fs::perms(0600)) << "the old file may be private";
            }
        }
    }
    EXPECT_EQ(Read("prefs"), "old");

    // A limit on the file size simulates a full disk.
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit former;
    getrlimit(RLIMIT_FSIZE, &former);
    // Only the soft limit is lowered. An ordinary process could not raise the hard limit again
    // afterwards.
    const rlimit small{ 1000, former.rlim_max };
    setrlimit(RLIMIT_FSIZE, &small);
    // The error may come from the write or from Finish; either way it must not get lost.
    EXPECT_NE(StatusOf([&] {
        CFileSaver saver(fFolder, CLiteralName("prefs"));
        const std::string large(5000, 'x');
        saver.Port().Write(large.data(), large.size());
        saver.Finish();
    }),
        0);
    // The limit holds for the whole process, so it is lifted before anything else is written.
    setrlimit(RLIMIT_FSIZE, &former);
    EXPECT_EQ(Read("prefs"), "old");
    // The temporary file is gone as well.
    EXPECT_EQ(fFolder.GetChildren().size(), 1u);

    CFileSaver saver(fFolder, CLiteralName("prefs"));
    saver.Port().Write("new", 3);
    EXPECT_TRUE(saver.Finish().IsValid());
    EXPECT_EQ(Read("prefs"), "new");
    EXPECT_EQ(fFolder.GetChildren().size(), 1u);
}

TEST(CVolume, DescribesTheRoot)
{
    EXPECT_GE(CountDrives(), 1u);
    const CVolume volume(CDirectory("/"));
    EXPECT_TRUE(volume.IsOnline());
    EXPECT_GT(volume.TotalSize(), volume.FreeSpace());
    EXPECT_EQ(volume.Root().ParentCount(), 0u);
    // An invalid index throws, while an unknown volume number gives a volume that is offline.
    EXPECT_THROW(CVolume(EVolume(0), 0), CSystemError);
    EXPECT_FALSE(CVolume(0).IsOnline());
}

TEST_F(Files, AreCreatedWithMissingFolders)
{
    const auto path = [&](const char* rest) { return CString().AssignUTF8((fPath / rest).string()); };
    CDirectory folder;
    CFile file;
    EXPECT_FALSE(PathToDirectory(path("x/y/z"), folder, EMissing::Fails));
    // A failed lookup must not leave the first folders of the path behind.
    EXPECT_FALSE(fs::exists(fPath / "x"));
    EXPECT_TRUE(PathToDirectory(path("x/y/z/"), folder, EMissing::IsCreated));
    EXPECT_TRUE(PathToFile(path("v/file"), file, EMissing::IsCreated));
    EXPECT_TRUE(fs::is_regular_file(fPath / "v/file"));
    // There is already a folder of that name, so no file can be made.
    EXPECT_FALSE(PathToFile(path("x"), file, EMissing::IsCreated));

    CString name;
    // Only the folder has to exist; the name may be new.
    EXPECT_TRUE(PathToDirectoryAndName(path("x/new.txt"), folder, name, EMissing::Fails));
    EXPECT_EQ(name, CString("new.txt"));
    const COptVolEntry planned(folder, name);
    // As long as nothing exists there, the entry can still become either kind.
    EXPECT_TRUE(planned.IsFile() && planned.IsDirectory() && !planned.Exists());
    EXPECT_EQ(planned.Path(), path("x/new.txt"));
    Write("$$$a=b", "");
    EXPECT_TRUE(COptVolEntry(CVolEntry(fFolder, CLiteralName("$$$a=b"))).Exists());
    EXPECT_TRUE(FileExists(fFolder, CLiteralName("$$$a=b")));
    // The plain string is converted before the lookup, so it names a different file.
    EXPECT_FALSE(FileExists(fFolder, "$$$a=b"));
    EXPECT_TRUE(PathToDirectoryAndName("/tmp", folder, name, EMissing::Fails));
    EXPECT_TRUE(folder.IsRoot());
    EXPECT_FALSE(PathToDirectoryAndName("/tmp//", folder, name, EMissing::Fails));
    EXPECT_FALSE(PathToDirectoryAndName(path("gone/file"), folder, name, EMissing::Fails));
    // The name is set although the folder was not found.
    EXPECT_EQ(name, CString("file"));
    // The folder "x" now exists in the current directory, yet the path below must not be resolved
    // there.
    ASSERT_EQ(chdir(fPath.c_str()), 0);
    EXPECT_TRUE(PathToDirectoryAndName("x", folder, name, EMissing::Fails))
        << "a path without a folder is on a volume";
    EXPECT_TRUE(folder.IsRoot() && name.IsEmpty());
}

TEST_F(Files, AreCopiedWholeOrNotAtAll)
{
    fs::create_directories(fPath / "from/inner");
    Write("from/a", "new");
    Write("from/inner/b\xff", "raw name");
    fs::create_symlink("inner", fPath / "from/link");
    fs::create_directory(fPath / "to");
    // Longer than its replacement, so that leftover bytes would show.
    Write("to/a", "old and longer");
    const CDirectory from(fFolder, "from", EMissing::Fails);
    const CDirectory into(fFolder, "to", EMissing::Fails);
    const CFile a(from, "a", EMissing::Fails);

    EXPECT_FALSE(DuplicateEntry(a, into, EExisting::Stays).IsValid());
    EXPECT_EQ(Read("to/a"), "old and longer");
    CopyDirectoryContents(from, into);
    EXPECT_EQ(Read("to/a"), "new");
    EXPECT_EQ(Read("to/inner/b\xff"), "raw name");
    EXPECT_TRUE(fs::is_symlink(fPath / "to/link"));

    // Replacing a file by itself would destroy the source.
    EXPECT_EQ(StatusOf([&] { DuplicateEntry(a, from, EExisting::IsReplaced); }), -50);
    EXPECT_EQ(StatusOf([&] {
        DuplicateEntry(from, CDirectory(from, "inner", EMissing::Fails), EExisting::IsReplaced);
    }),
        -50);
    EXPECT_EQ(StatusOf([&] {
        // The copied link leads to "to/inner", which is outside the source, so this copy is
        // allowed.
        DuplicateEntry(from, CDirectory(into, "link", EMissing::Fails), EExisting::IsReplaced);
    }),
        0);
    EXPECT_EQ(StatusOf([&] {
        // Here the link leads back into the source. The check must resolve links, or the folder
        // would be copied into itself.
        DuplicateEntry(from, CDirectory(from, "link", EMissing::Fails), EExisting::IsReplaced);
    }),
        -50);
    EXPECT_FALSE(fs::exists(fPath / "from/inner/from"));
    EXPECT_EQ(
        StatusOf([&] { DuplicateEntry(a, into, EExisting::IsReplaced, "inner"); }), platform::notAFileErr);
    EXPECT_EQ(Read("from/a"), "new");
}

TEST_F(Files, CopiesReplaceLinksToFilesButKeepOthers)
{
    fs::create_directories(fPath / "from");
    fs::create_directories(fPath / "to");
    Write("program", "run");
    fs::permissions(fPath / "program", fs::perms(0750));
    fs::create_symlink("../program", fPath / "from/file");
    // Following this link would copy the folder that holds both the source and the destination.
    fs::create_symlink("..", fPath / "from/folder");
    fs::create_symlink("nowhere", fPath / "from/dangling");
    const CDirectory from(fFolder, "from", EMissing::Fails);
    const CDirectory into(fFolder, "to", EMissing::Fails);
    // The second round meets the results of the first and must replace them without adding
    // entries.
    for (int time = 0; time < 2; ++time) {
        CopyDirectoryContents(from, into);
        EXPECT_FALSE(fs::is_symlink(fPath / "to/file"));
        EXPECT_EQ(Read("to/file"), "run");
        EXPECT_EQ(fs::status(fPath / "to/file").permissions(), fs::perms(0750));
        EXPECT_EQ(fs::read_symlink(fPath / "to/folder"), "..");
        EXPECT_EQ(fs::read_symlink(fPath / "to/dangling"), "nowhere");
        EXPECT_EQ(into.GetChildren().size(), 3u);
    }
    // Removes the link itself and not the folder above, so "program" survives.
    CDirectory(into, "folder", EMissing::Fails).Delete();
    EXPECT_FALSE(fs::is_symlink(fPath / "to/folder"));
    EXPECT_EQ(Read("program"), "run");
}

TEST_F(Files, AreSavedToTheTargetsOfLinks)
{
    const auto save = [&](const char* name) {
        CFileSaver saver(fFolder, CLiteralName(name));
        saver.Port().Write("new", 3);
        saver.Finish();
    };
    fs::create_directory(fPath / "elsewhere");
    Write("elsewhere/old", "old");
    fs::create_symlink("elsewhere/old", fPath / "link");
    fs::create_symlink("elsewhere/fresh", fPath / "dangling");
    fs::create_symlink("circle", fPath / "circle");
    save("link");
    // The link stays and the missing target is created.
    save("dangling");
    EXPECT_TRUE(fs::is_symlink(fPath / "link"));
    EXPECT_EQ(Read("elsewhere/old"), "new");
    EXPECT_EQ(Read("elsewhere/fresh"), "new");
    // A link to itself has no target, so the search for one must end with an error.
    EXPECT_NE(StatusOf([&] { save("circle"); }), 0);
    EXPECT_EQ(StatusOf([&] { save("elsewhere"); }), platform::notAFileErr);

    // Root can write everywhere, so the test becomes another user.
    constexpr uid_t kNobody = 65534;
    // The effective user, because that is what permission checks use.
    const bool isRoot = geteuid() == 0;
    Write("protected", "old");
    fs::permissions(fPath / "protected", fs::perms::owner_read);
    if (isRoot) {
        // The folder belongs to the new user, so replacing the file would be possible. The refusal
        // must come from the permissions of the file itself.
        ASSERT_EQ(chown(fPath.c_str(), kNobody, gid_t(-1)), 0);
        // Changes the effective user only; the real one stays root, which allows the way back
        // below.
        ASSERT_EQ(seteuid(kNobody), 0);
    }
    EXPECT_EQ(StatusOf([&] { save("protected"); }), platform::afpAccessDenied);
    if (isRoot) {
        ASSERT_EQ(seteuid(0), 0);
    }
    EXPECT_EQ(Read("protected"), "old");
}

TEST_F(Files, AreChosenInPanels)
{
    Write("curve.rcv", "");
    const CFileType curves("Curves", 'hRCV', '7QXR', 'rcv ');
    COpenFile open;
    open.AddType(curves);
    CFile file;
    // An empty answer stands for cancelling the panel.
    platform::test::QueueAnswer({});
    EXPECT_FALSE(open.SelectFile(file));
    platform::test::QueueAnswer({ 0, { fPath / "curve.rcv" } });
    EXPECT_TRUE(open.SelectFile(file));
    EXPECT_EQ(file.Name(), CString("curve.rcv"));

    for (const bool isThere : { true, false }) {
        CSaveFile save;
        CDirectory folder;
        CString name("Untitled.txt");
        // Starts out wrong, so the test notices if SaveFile does not set it.
        bool exists = !isThere;
        platform::test::QueueAnswer({ 0, { fPath / (isThere ? "curve.rcv" : "new.rcv") } });
        EXPECT_TRUE(save.SaveFile(curves, folder, name, exists));
        EXPECT_TRUE(folder.Equals(fFolder));
        EXPECT_EQ(exists, isThere);
    }
    EXPECT_FALSE(CNavigator::IsOpen());
}

TEST_F(Files, KeepTheirNamesInPanelsForAnyExtension)
{
    // This extension stands for any, so nothing may be appended to the name.
    const CFileType anything("", 0, 0, '*   ');
    CSaveFile save;
    save.AddType(anything);
    save.SetDefaultDirectory(fFolder);
    // Fires once in the event loop of the panel, so it must be scheduled before SaveFile blocks.
    platform::NSTimer::scheduledTimerWithTimeInterval(
        0, false, [](platform::NSTimer*) { platform::test::PressKey(platform::kCode_Return); });
    CDirectory folder;
    CString name("notes");
    bool exists;
    EXPECT_TRUE(save.SaveFile(anything, folder, name, exists));
    EXPECT_EQ(name, CString("notes"));
}

TEST_F(Files, PanelsDoNotStayOpenWhenAHookFails)
{
    const auto fail = [] { throw CError("hook", "", false, true); };
    Write("chosen", "");
    COpenFile open;
    CFile file;
    // An error on the way in reaches the caller before a panel opens.
    Hooks().enterModalState = fail;
    platform::test::QueueAnswer({ 0, { fPath / "chosen" } });
    EXPECT_THROW(open.SelectFile(file), CError);
    EXPECT_FALSE(CNavigator::IsOpen());
    EXPECT_FALSE(file.IsValid());

    // The queued answer is still there, because no panel has opened.
    Hooks().enterModalState = nullptr;
    // On the way out the choice has already been made. The error is only reported, and the chosen
    // file is kept.
    Hooks().leaveModalState = fail;
    testing::internal::CaptureStderr();
    EXPECT_TRUE(open.SelectFile(file));
    testing::internal::GetCapturedStderr();
    EXPECT_FALSE(CNavigator::IsOpen());
    EXPECT_TRUE(file.IsValid());
    Hooks().leaveModalState = nullptr;
}

TEST(CFileType, MatchesItsDocuments)
{
    const CFileType curve("", 'hRCV', 0, 'rcv ');
    const CFileType anything(CFileType::kAnyType, 'mine', 0);
    // The extension matches regardless of case and of padding with blanks or zeros. A matching
    // type is enough for the first kind, which names no creator, while the kind for any type still
    // requires its creator.
    struct {
        const char* what;
        const CFileType& kind;
        uint32_t type, creator, extension;
        bool matches;
    } cases[] = {
        { "the extension in capitals", curve, 0, 0, 'RCV\0', true },
        { "the type alone", curve, 'hRCV', 'else', 0, true },
        { "neither", curve, 'TEXT', 0, 'txt ', false },
        { "any type of one creator", anything, 'TEXT', 'mine', 'txt ', true },
        { "another creator", anything, 'TEXT', 'else', 'txt ', false },
    };
    for (const auto& c : cases)
        EXPECT_EQ(c.kind.Matches(c.type, c.creator, c.extension), c.matches) << c.what;
    // With true the letters become capitals. Short extensions are filled up with blanks, which
    // ExtToString removes again.
    EXPECT_EQ(CFileType::StringToExt("gif", true), uint32_t('GIF '));
    EXPECT_EQ(CFileType::ExtToString('rcv '), CString("rcv"));
}
