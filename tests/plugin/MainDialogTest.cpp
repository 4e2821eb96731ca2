/*
 * Runs the main dialog on screens of several sizes and checks that it fits, scrolls and can be
 * cancelled. A DialogRun takes the settings of the screen, and its Run hands the open dialog to a
 * lambda, which does the checks while the controls exist. Input is given as mouse and key events.
 * The outcome is read from the dialog, from its window or from the settings of the merge.
 */
#include "tests/plugin/DialogRun.h"

#include "controls/sliders/CEditSlider.h"
#include "merge/PLumifuseUIPlugin.h"
#include "platform/Clock.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSWindow.h"
#include "plugin/DialogIds.h"

#include <gtest/gtest.h>

using Project::PDialog;

class MainDialogOnScreen : public testing::TestWithParam<platform::NSSize> { };

// Opening the dialog looks up all controls in the layout for this screen size.
TEST_P(MainDialogOnScreen, FillsTheScreen)
{
    const platform::NSSize& screen = GetParam();
    DialogRun run({ .screen = screen });
    const int16_t result = run.Run([&](PDialog& dialog) {
        const Teskar::CRectL frame = dialog.GetGlobalFrame();
        EXPECT_NEAR(frame.Width(), screen.width, 4);
        EXPECT_NEAR(frame.Height(), screen.height, 4);
    });
    EXPECT_EQ(result, host::kUserCanceled);
}

TEST_P(MainDialogOnScreen, IsCancelledAtOnceWhateverHasBeenTyped)
{
    DialogRun run({ .screen = GetParam() });
    run.Run([](PDialog& dialog) {
        // The text is left in the field without Return, so Cancel has to work while an entry is
        // still pending.
        Replace(dialog.FindChild<Teskar::CEditSlider>(Project::kProject_LAExposure)->Field(), u"999");
        ClickWithoutAlert(*dialog.FindChildPane(Project::kProject_CancelButton));
        EXPECT_TRUE(dialog.IsClosing());
    });
}

TEST(MainDialog, KeepsItsButtonsVisibleOnALowScreen)
{
    DialogRun run({ .screen = { 960, 540 } });
    run.Run([](PDialog& dialog) {
        Teskar::test::Click(*dialog.FindChildPane(Project::kProject_CancelButton));
        EXPECT_TRUE(dialog.IsClosing());
    });
}

TEST(MainDialog, FitsOnEveryScreenThatItCanBeMovedTo)
{
    DialogRun run({ .otherScreens = { { 960, 540 } } });
    run.Run([](PDialog& dialog) {
        platform::test::ResizeWindow(*dialog.GetOSWindow(), { 960, 540 });
        // The dialog has to handle the new window size before its frame is read.
        Teskar::test::Serve();
        EXPECT_EQ(dialog.GetGlobalFrame().Size(), (Teskar::CPointL{ 960, 540 }));
    });
}

TEST(MainDialog, ScrollsToWhatALowScreenHides)
{
    DialogRun run({ .screen = { 960, 540 } });
    run.Run([](PDialog& dialog) {
        using namespace Teskar::test;
        platform::test::Scroll(PlaceIn(*dialog.FindChildPane(Project::kProject_Shadow)), -100);
        Serve();
        Replace(dialog.FindChild<Teskar::CEditSlider>(Project::kProject_Detail)->Field(), u"3");
        PressKey(kCode_Return);
        // Reading the merge's settings rather than the field shows that the entry has gone all the
        // way through.
        EXPECT_EQ(Project::PLumifuseUIPlugin::Get()->GetMerger()->GetToningVars().detail, 3);
    });
}

TEST(MainDialog, ScrollsToTheFieldThatTabReaches)
{
    // When the last field is visible, the first one is partly covered.
    DialogRun run({ .screen = { 960, 530 } });
    run.Run([](PDialog& dialog) {
        using namespace Teskar::test;
        Click(dialog.FindChild<Teskar::CEditSlider>(Project::kProject_LAExposure)->Field());
        // Each Tab may move the focus to a field that is partly scrolled away. The visible part
        // must equal the whole view, so a field that is cut off by even one pixel fails.
        for (int i = 0; i < 6; ++i) {
            PressKey(kCode_Tab);
            const auto* field = dynamic_cast<const Teskar::CPane*>(Teskar::CMessenger::Bullseye());
            ASSERT_TRUE(field);
            EXPECT_EQ(field->GetVisibleView().GetBounds(), field->GetView()) << "after Tab " << i + 1;
        }
    });
}

TEST(MainDialog, IsCancelledByARequestToClose)
{
    using namespace Teskar::test;
    const struct {
        const char* what;
        std::function<void(PDialog& dialog)> meanwhile;
    } cases[] = {
        { "Alt is held, as for Alt+F4, and offers Reset",
            [](PDialog&) { platform::test::PressKey(kCode_Option); } },
        { "a slider is held",
            [](PDialog& dialog) {
                platform::test::PressMouse(
                    PlaceIn(*dialog.FindChildPane(Project::kProject_Shadow), 0.5, 0.8));
            } },
        { "a menu is open",
            [](PDialog& dialog) {
                platform::test::Click(PlaceIn(*dialog.FindChildPane(Project::kProject_PresetMenu)));
            } },
        { "it is minimised", [](PDialog& dialog) { dialog.GetOSWindow()->miniaturize(); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        DialogRun run;
        bool isCancelled = false;
        run.Run([&](PDialog& dialog) {
            c.meanwhile(dialog);
            // The timer lets the request arrive while Serve is still busy with the held slider or
            // the open menu. Calling performClose directly would only test a dialog at rest.
            platform::NSTimer::scheduledTimerWithTimeInterval(0.3, false, [&](platform::NSTimer*) {
                dialog.GetOSWindow()->performClose();
                isCancelled = dialog.IsClosing() && !dialog.WasOKed();
            });
            // A dialog that ignores the request ends the loop after five seconds and fails the
            // check below, instead of hanging the test.
            const double end = platform::GetCurrentEventTime() + 5;
            while (!dialog.IsClosing() && platform::GetCurrentEventTime() < end)
                Serve();
        });
        EXPECT_TRUE(isCancelled);
        // Every case releases both, whichever it has pressed, so that no held key or button leaks
        // into the next one.
        platform::test::ReleaseKey(kCode_Option);
        platform::test::ReleaseMouse({});
    }
}

INSTANTIATE_TEST_SUITE_P(Sizes, MainDialogOnScreen,
    testing::Values(
        platform::NSSize{ 1920, 1080 }, platform::NSSize{ 1280, 800 }, platform::NSSize{ 1024, 640 }),
    ScreenName);
