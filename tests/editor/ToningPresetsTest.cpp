#include "editor/Toning.h"
#include "editor/ToningPresets.h"
#include "platform/desktop/TestSeam.h"
#include "tests/editor/TestFiles.h"

#include <gmock/gmock.h>

#include <cstdlib>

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

TEST(ToningPresets, NeverReplaceOneUnasked)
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
    EXPECT_EQ(save(own + "v1.5", 15), 0);
    EXPECT_EQ(save(own + "v1.6.toning", 16), 1);
    EXPECT_EQ(save(own + "v1.6.toning", 17), 1) << "the panel has asked";
    EXPECT_EQ(save(folder.Path("v1.5"), 18), 1);
    EXPECT_THAT(Presets(), ElementsAre("v1.5", "v1.5-2", "v1.6"));
    for (const auto& [index, saturation] : { std::pair(0, 15), std::pair(1, 18), std::pair(2, 17) }) {
        EXPECT_EQ(LoadPreset(&vars, index), 0);
        EXPECT_EQ(vars.saturation, float(saturation));
    }
}

TEST(ToningPresets, TakeOnlyWhatIsOne)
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
        { "method 900\nsaturation 20\ncurve 0 999 1 300 -5 0 7", host::kSuccess },
    };
    for (const auto& c : cases) {
        platform::test::QueueAnswer({ 0, { folder.Write("other.toning", c.text) } });
        if (c.status != host::kSuccess)
            platform::test::QueueAnswer({ 0, {} });
        EXPECT_EQ(LoadPreset(&vars, -1), c.status) << c.text;
        EXPECT_FALSE(platform::test::TakeAnswer()) << "the user was told";
    }
    EXPECT_THAT(Presets(), ElementsAre("other"));
    EXPECT_EQ(vars.method, host::kLocalAdaptation);
    EXPECT_EQ(vars.saturation, 20);
    ASSERT_EQ(vars.curve.count, 2);
    EXPECT_EQ(vars.curve.points[0].output, 255);
    EXPECT_EQ(vars.curve.points[1].input, 255);
    EXPECT_EQ(vars.curve.points[1].output, 0);
}
