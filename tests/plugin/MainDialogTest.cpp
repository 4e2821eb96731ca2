#include "tests/plugin/DialogRun.h"

#include <gtest/gtest.h>

using Project::PDialog;

class MainDialogOnScreen : public testing::TestWithParam<platform::NSSize> { };

// Opening looks up all controls of the layout for the screen.
TEST_P(MainDialogOnScreen, FillsIt)
{
    const platform::NSSize& screen = GetParam();
    DialogRun run({ .screen = screen });
    const int16_t result = run.Run([&](PDialog& dialog) {
        const Teskar::CRectL frame = dialog.GetGlobalFrame();
        EXPECT_NEAR(frame.Width(), screen.width, 4);
        EXPECT_NEAR(frame.Height(), screen.height, 4);
    });
    EXPECT_EQ(result, host::kFailed) << "it was cancelled";
}

INSTANTIATE_TEST_SUITE_P(Sizes, MainDialogOnScreen,
    testing::Values(
        platform::NSSize{ 1920, 1080 }, platform::NSSize{ 1280, 800 }, platform::NSSize{ 1024, 640 }),
    ScreenName);
