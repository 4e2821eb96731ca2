#include "foundation/CException.h"
#include "host/HostFiles.h"
#include "host/Suites.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace Project;

namespace {

std::string gModule;
std::string gOpened;

const host::PluginsSuite kPlugins{
    .unused = {},
    .getPluginFile = [](void*, host::FileSpecification* file) -> host::Status {
        gModule.copy(file->path, gModule.size());
        return host::kSuccess;
    },
};

const host::FileListSuite kFileList{
    .unused = {},
    .openURL = [](const char* url) -> host::Status {
        gOpened = url;
        return host::kSuccess;
    },
    .unusedToo = {},
    .getTemporaryFolder = [](host::FileSpecification*) -> host::Status { return host::kSuccess; },
    .getTemporarySpace = nullptr,
};

} // namespace

TEST(HostFiles, OpenHelpInFoldersWithSpecialCharacters)
{
    const std::filesystem::path folder = testing::TempDir() + "100% help: here";
    std::filesystem::create_directories(folder / "pages");
    std::ofstream(folder / "pages/a b.html") << "help";
    gModule = folder / "Lumifuse.plugin/Contents/module";
    sYHPlugins = &kPlugins;
    sGetFileList = &kFileList;
    BrowseHelpFile(nullptr, "pages:a b.html");
    EXPECT_TRUE(gOpened.starts_with("file:///")) << gOpened;
    EXPECT_TRUE(gOpened.ends_with("/100%25%20help%3A%20here/pages/a%20b.html")) << gOpened;
    EXPECT_THROW(BrowseHelpFile(nullptr, "pages:none.html"), Teskar::CSystemError);
    std::filesystem::remove_all(folder);
}

TEST(HostFiles, FailWithoutATemporaryFolder)
{
    sGetFileList = &kFileList;
    EXPECT_THROW(GetTempFilePath("XXXXXX"), Teskar::CSystemError);
}
