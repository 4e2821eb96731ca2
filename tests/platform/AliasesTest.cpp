/*
 * Follows aliases and symbolic links to a file, and checks that both report fnfErr once that file
 * is deleted.
 */
#include "platform/files/Aliases.h"

#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

#include <unistd.h>

using namespace platform;

TEST(Aliases, ResolveToTheirTarget)
{
    const TestFolder folder;
    const FSRef file = folder.Write("file");
    Handle alias;
    FSRef found;
    ASSERT_EQ(FSNewAlias(file, &alias), noErr);
    EXPECT_EQ(FSResolveAlias(alias, &found), noErr);
    EXPECT_EQ(found.path, file.path);

    // Link targets are relative to the links' folder, and the second link takes two steps to reach
    // the file.
    ASSERT_EQ(symlink("file", folder.Path("link").c_str()), 0);
    ASSERT_EQ(symlink("link", folder.Path("link to link").c_str()), 0);
    EXPECT_EQ(FSResolveAliasFile(folder.Ref("link to link"), &found), noErr);
    EXPECT_EQ(found.path, file.path);

    FSDeleteObject(file);
    EXPECT_EQ(FSResolveAlias(alias, &found), fnfErr);
    EXPECT_EQ(FSResolveAliasFile(folder.Ref("link"), &found), fnfErr);
    DisposeHandle(alias);
}
