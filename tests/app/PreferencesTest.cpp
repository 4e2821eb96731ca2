#include "TestProcess.h"

#include "foundation/CContainer.h"
#include "foundation/files/CFile.h"

#include <gtest/gtest.h>

#include <csignal>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <unistd.h>

using namespace Teskar;
using namespace Teskar::test;

namespace {

/// A process that keeps its preferences in the test's own folder.
class Preferences : public testing::Test {
protected:
    struct Process : TestProcess {
        void GetPreferencesDirectory(CDirectory& directory) override
        {
            directory = CDirectory(CString().AssignUTF8(Folder().string()));
        }
    };

    static std::filesystem::path Folder()
    {
        return testing::TempDir() + "lumifuse-preferences-" + std::to_string(getpid());
    }

    Preferences() { std::filesystem::create_directory(Folder()); }
    ~Preferences() override { std::filesystem::remove_all(Folder()); }

    bool Save(const CString& name, const std::string& text)
    {
        CMemoryContainer data(1);
        data.Put(text.data(), text.size());
        return process.SavePrefsData("", "", name, data, false);
    }

    std::string Load(const CString& name)
    {
        CMemoryContainer data(1);
        data.Put("old", 3);
        const bool isLoaded = process.LoadPrefsData("", "", name, data, false);
        EXPECT_EQ(isLoaded, data.GetLength() != 0);
        EXPECT_EQ(data.GetPosition(), 0u);
        return std::string(reinterpret_cast<const char*>(data.Pointer()), data.GetLength());
    }

    Process process;
};

} // namespace

TEST_F(Preferences, AreReadAsTheyWereWritten)
{
    EXPECT_EQ(Load("settings"), "") << "there are none yet";
    for (const char* text : { "long text", "short", "" }) {
        EXPECT_TRUE(Save("settings", text));
        EXPECT_EQ(Load("settings"), text);
    }
    EXPECT_TRUE(Save("$$$/Test/File=Named", "x"));
    EXPECT_TRUE(std::filesystem::exists(Folder() / "Named"));
    EXPECT_EQ(Load("$$$/Test/File=Named"), "x");
}

TEST_F(Preferences, SurviveAFullDisk)
{
    ASSERT_TRUE(Save("settings", "precious"));
    std::signal(SIGXFSZ, SIG_IGN);
    rlimit limit;
    getrlimit(RLIMIT_FSIZE, &limit);
    const rlimit tiny{ 4, limit.rlim_max };
    setrlimit(RLIMIT_FSIZE, &tiny);
    EXPECT_FALSE(Save("settings", "more than fits"));
    setrlimit(RLIMIT_FSIZE, &limit);
    EXPECT_EQ(Load("settings"), "precious");
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(Folder()), {}), 1)
        << "nothing is left behind";
}

TEST_F(Preferences, IgnoreHugeFiles)
{
    std::ofstream(Folder() / "huge").close();
    std::filesystem::resize_file(Folder() / "huge", uint64_t(1) << 32);
    EXPECT_EQ(Load("huge"), "");
}
