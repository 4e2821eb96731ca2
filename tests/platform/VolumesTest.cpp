/*
 * Checks the list of mounted volumes and the way from a file to its volume on the running system,
 * so it relies only on what a Linux system has: a root and /proc.
 */
#include "platform/files/Volumes.h"

#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

#include <map>

using namespace platform;

TEST(Volumes, IncludeTheRootButNoVirtualFileSystems)
{
    std::map<std::string, int16_t> volumes;
    int16_t volume;
    uint32_t index = 1;
    // Indices start at 1. After the loop, index is one past the last volume, which the checks
    // below use.
    for (; FSGetIndVolume(index, &volume) == noErr; ++index) {
        FSRef root;
        ASSERT_EQ(FSGetVolumeInfo(volume, nullptr, nullptr, &root), noErr);
        EXPECT_TRUE(std::filesystem::is_directory(root.path));
        volumes[root.path] = volume;
    }
    // The map merges equal roots, so the sizes match only if no root is listed twice.
    EXPECT_EQ(volumes.size(), index - 1);
    EXPECT_EQ(volumes.count("/"), 1u);
    EXPECT_EQ(volumes.count("/proc"), 0u);
    EXPECT_EQ(FSGetIndVolume(0, &volume), nsvErr);
    EXPECT_EQ(FSGetIndVolume(index, &volume), nsvErr);

    FSVolumeInfo info;
    std::string name;
    ASSERT_EQ(FSGetVolumeInfo(volumes["/"], &info, &name), noErr);
    EXPECT_EQ(name, "/");
    EXPECT_GT(info.totalBytes, 0u);
    EXPECT_LE(info.freeBytes, info.totalBytes);
    EXPECT_NE(info.driveNumber, 0);
    GetVolParmsInfoBuffer parameters;
    ASSERT_EQ(FSGetVolumeParms(volumes["/"], &parameters), noErr);
    EXPECT_EQ(parameters.vMServerAdr, 0u);
}

TEST(Volumes, AreFoundByTheirFiles)
{
    int16_t volume;
    FSRef root;
    // The list leaves /proc out, but a file in it still leads to a volume with a usable root.
    ASSERT_EQ(FSGetVolumeOf({ "/proc/self/status" }, &volume), noErr);
    ASSERT_EQ(FSGetVolumeInfo(volume, nullptr, nullptr, &root), noErr);
    EXPECT_EQ(root.path, "/proc");

    EXPECT_EQ(FSGetVolumeOf({ "/missing" }, &volume), fnfErr);
    for (const int16_t unknown : { 0, 1, -30000 })
        EXPECT_EQ(FSGetVolumeInfo(unknown, nullptr), nsvErr);
}
