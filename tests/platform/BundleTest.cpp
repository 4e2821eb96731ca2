/*
 * Finds the folder that a bundle stands for, from an address in the code or from a path.
 */
#include "platform/files/Bundle.h"

#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

using namespace platform;

TEST(Bundle, IsTheFolderOfTheCode)
{
    // Being static, it lies in the loaded program itself and not on the stack.
    static const int ours = 0;
    CFBundle* const bundle = CFBundleCreateForCode(&ours);
    ASSERT_NE(bundle, nullptr);
    EXPECT_EQ(bundle->bundlePath(), CFBundleGetMainBundle()->bundlePath());
    bundle->release();

    const TestFolder folder;
    CFBundle* const other = CFBundleCreate(folder.ref.path);
    ASSERT_NE(other, nullptr);
    EXPECT_EQ(other->resourcesPath(), "");
    folder.Write("resources/Tskr/0");
    EXPECT_EQ(other->resourcesPath(), folder.Path("resources"));
    other->release();
    EXPECT_EQ(CFBundleCreate(folder.Path("missing")), nullptr);
}
