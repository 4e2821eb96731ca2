/*
 * Loads the real plug-in, calls it and checks that its library and resources are gone after the
 * destructor has run, twice in a row.
 */
#include "editor/PluginModule.h"
#include "platform/files/Resources.h"

#include <gtest/gtest.h>

#include <dlfcn.h>

#include <filesystem>
#include <stdexcept>

using namespace editor;

TEST(PluginModule, CanBeUnloadedAndLoadedAgain)
{
    const std::string folder
        = std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "Lumifuse.plugin";
    for (int round = 0; round < 2; ++round) {
        {
            PluginModule plugin(folder);
            host::AboutRecord about{};
            EXPECT_EQ(plugin.Call(host::kAbout, &about), 0);
            // An unknown selector without a record must be harmless.
            EXPECT_EQ(plugin.Call(99, nullptr), 0);
            EXPECT_TRUE(platform::GetResource('CURS', 25000)) << "its cursors are available";
        }
        EXPECT_FALSE(platform::GetResource('CURS', 25000));
        // RTLD_NOLOAD loads nothing and returns null unless the library is still in memory.
        EXPECT_FALSE(dlopen((folder + "/Lumifuse.so").c_str(), RTLD_NOW | RTLD_NOLOAD));
    }
    EXPECT_THROW(PluginModule("/nowhere"), std::runtime_error);
}
