/*
 * Tests how toning presets are saved, listed, loaded and deleted as .toning files. Each test
 * points XDG_DATA_HOME at its own TestFolder before the first call, and the presets are then kept
 * in lumifuse/presets within it. Dialogs take their answers from a queue, so QueueAnswer() has to
 * come before the call that asks. Indexes refer to the list that Presets() got last.
 */
#include "editor/Toning.h"
#include "editor/ToningPresets.h"
#include "platform/desktop/TestSeam.h"
#include "tests/editor/TestFiles.h"

#include <gmock/gmock.h>

#include <sys/stat.h>

#include <cstdlib>
#include <functional>

using namespace editor;
using namespace testing;

namespace {

std::vector<std::string> Presets()
{
    const char* const* names = nullptr;
    int32_t fixedCount = -1;
    EXPECT_EQ(ListPresets(&names, &fixedCount), 0);
    EXPECT_EQ(fixedCount, 0);
    std::vector<std::string> presets;
    while (names && *names)
        presets.push_back(*names++);
    return presets;
}

} // namespace

TEST(ToningPresets, AreNotReplacedWithoutAsking)
{
    const TestFolder folder;
    setenv("XDG_DATA_HOME", folder.Path("").c_str(), true);
    EXPECT_THAT(Presets(), IsEmpty());
    host::ToningVars vars = DefaultToning();
    const auto save = [&](const std::string& path, float saturation) {
        vars.saturation = saturation;
        platform::test::QueueAnswer({ 0, { path } });
        EXPECT_EQ(SavePreset(&vars), 0);
        return vars.presetIndex;
    };
    const std::string own = folder.Path("lumifuse/presets/");
    // The .5 belongs to the name and is not taken for an extension, so the file is v1.5.toning.
    EXPECT_EQ(save(own + "v1.5", 15), 0);
    EXPECT_EQ(save(own + "v1.6.toning", 16), 1);
    EXPECT_EQ(save(own + "v1.6.toning", 17), 1) << "the panel has asked whether to replace it";
    // As v1.5.toning exists, this is saved as v1.5-2, which takes index 1 and moves v1.6 to 2.
    EXPECT_EQ(save(own + "v1.5", 18), 1) << "the panel only asked about the name without extension";
    EXPECT_EQ(save(folder.Path("v1.5"), 19), 2) << "a copy is added to the others";
    EXPECT_THAT(folder.Names(), Contains("v1.5.toning"));
    EXPECT_THAT(Presets(), ElementsAre("v1.5", "v1.5-2", "v1.5-3", "v1.6"));
    int32_t index = 0;
    // One value per preset in the order of the list. 16 is missing because 17 replaced it.
    for (const float saturation : { 15, 18, 19, 17 }) {
        EXPECT_EQ(LoadPreset(&vars, index++), 0);
        EXPECT_EQ(vars.saturation, saturation);
    }
}

TEST(ToningPresets, IndexesReferToTheLastList)
{
    const TestFolder folder;
    setenv("XDG_DATA_HOME", folder.Path("").c_str(), true);
    // Creates the folder, which Write() does not do.
    Presets();
    folder.Write("lumifuse/presets/bright.toning", "saturation 20\n");
    folder.Write("lumifuse/presets/gone.toning", "saturation 30\n");
    EXPECT_THAT(Presets(), ElementsAre("bright", "gone"));
    // This name sorts before "bright", so index 0 would mean this file if the folder were read
    // again.
    folder.Write("lumifuse/presets/a-dark.toning", "saturation 10\n");
    std::filesystem::remove(folder.Path("lumifuse/presets/gone.toning"));

    host::ToningVars vars = DefaultToning();
    EXPECT_EQ(LoadPreset(&vars, 0), host::kSuccess);
    EXPECT_EQ(vars.saturation, 20);
    for (const auto& command : std::initializer_list<std::function<host::Status()>>{
             [&] { return LoadPreset(&vars, 1); }, [] { return DeletePreset(1); } }) {
        platform::test::QueueAnswer({ 0, {} });
        EXPECT_EQ(command(), host::kFailed);
        EXPECT_EQ(platform::test::LastQuestion().information, "\"gone\" no longer exists.");
    }
    platform::test::QueueAnswer({ 0, {} });
    EXPECT_EQ(DeletePreset(0), host::kSuccess);
    EXPECT_THAT(Presets(), ElementsAre("a-dark"));
}

TEST(ToningPresets, AreListedInTheUsersOrder)
{
    const TestFolder folder;
    setenv("XDG_DATA_HOME", folder.Path("").c_str(), true);
    setenv("LC_ALL", "en_US.UTF-8", true);
    Presets(); // creates the folder
    for (const char* const name : { "Untitled", "night", "\u00C4rger", "Beach" })
        folder.Write("lumifuse/presets/" + std::string(name) + ".toning", "saturation 20\n");
    // Sorted by bytes, the order would be Beach, Untitled, night and then the name with the
    // umlaut.
    EXPECT_THAT(Presets(), ElementsAre("\u00C4rger", "Beach", "night", "Untitled"));
}

TEST(ToningPresets, RejectOtherFiles)
{
    const TestFolder folder;
    setenv("XDG_DATA_HOME", folder.Path("").c_str(), true);
    host::ToningVars vars = DefaultToning();
    struct {
        const char* text;
        host::Status status;
    } cases[] = {
        { "", host::kFailed },
        { "Dear diary\n", host::kFailed },
        { "saturation nan\n", host::kFailed },
        { "method 900\nsaturation 20\ncurve 300 5 1 300 -5 0 0 999 1 7", host::kSuccess },
    };
    for (const auto& c : cases) {
        // The first answer picks the file, the second closes the message about a failure. Without
        // a message, the second would be left over and found below.
        platform::test::QueueAnswer({ 0, { folder.Write("other.toning", c.text) } });
        if (c.status != host::kSuccess)
            platform::test::QueueAnswer({ 0, {} });
        EXPECT_EQ(LoadPreset(&vars, -1), c.status) << c.text;
        EXPECT_FALSE(platform::test::TakeAnswer()) << "the user was notified";
    }
    mkfifo(folder.Path("lumifuse/presets/pipe.toning").c_str(), 0600);
    std::filesystem::create_symlink("itself.toning", folder.Path("lumifuse/presets/itself.toning"));
    // The valid file was added to the presets when it was loaded from elsewhere. Opening the pipe
    // would wait for a writer, and the link leads to itself, so neither may be listed.
    EXPECT_THAT(Presets(), ElementsAre("other"));
    EXPECT_EQ(vars.method, host::kLocalAdaptation);
    EXPECT_EQ(vars.saturation, 20);
    // A wrong count ends the test here, since the next lines use two points. Numbers outside 0 to
    // 255 are moved to the nearer end.
    ASSERT_EQ(vars.curve.count, 2);
    EXPECT_EQ(vars.curve.points[0].output, 255);
    EXPECT_EQ(vars.curve.points[1].input, 255);
    EXPECT_EQ(vars.curve.points[1].output, 0);
}
