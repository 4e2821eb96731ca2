/*
 * Checks how the editor ends when its display vanishes or a signal arrives while dialogs are open.
 * The first test ends a child process and then inspects the folder from the parent. The second
 * raises the signal from a timer while one modal window is open and another is about to open above
 * it.
 */
#include "editor/Display.h"

#include "editor/OutputFile.h"
#include "editor/TemporaryFolder.h"
#include "editor/Terminal.h"
#include "platform/controls/NSAlert.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSWindow.h"
#include "tests/editor/TestFiles.h"

#include <gmock/gmock.h>

#include <csignal>
#include <cstdlib>

using namespace editor;

TEST(Display, RemovesTemporaryFilesWhenLost)
{
    const TestFolder folder;
    setenv("TMPDIR", folder.Path("").c_str(), true);
    const auto lose = [&] {
        const TemporaryFolder temporary;
        const OutputFile output(folder.Path("a.png"));
        OpenDisplay();
        // std::exit doesn't destroy local objects, so the destructors of temporary and output
        // can't be what empties the folder.
        std::exit(1); // as the desktop's library does
    };
    EXPECT_EXIT(lose(), testing::ExitedWithCode(1), "^lumifuse: the display was lost\n$");
    EXPECT_THAT(folder.Names(), testing::IsEmpty());
}

TEST(InterruptedDialogs, CloseFromTheTopDown)
{
    struct Delegate : platform::NSWindowDelegate {
        void windowWantsCancel() override
        {
            platform::NSApplication::sharedApplication()->stopModalWithCode(7);
        }
    } delegate;
    const platform::NSAutoreleasePool pool;
    auto& dialog = *new platform::NSWindow({ { 100, 100 }, { 300, 200 } }, platform::NSTitledWindowMask);
    dialog.setDelegate(&delegate);
    // Differs from the expected answer, so the test fails if the alert doesn't run.
    int answer = platform::NSAlertDefaultReturn;
    // Fires inside runModalForWindow, which nests the alert in the dialog's loop.
    platform::NSTimer::scheduledTimerWithTimeInterval(0, false, [&](platform::NSTimer*) {
        std::raise(SIGTERM);
        answer = platform::NSAlert::alertWithMessageText("Really?", "Yes", "No", "", "")->runModal();
    });
    CatchInterrupts();
    const InterruptedDialogs interrupted;
    EXPECT_EQ(platform::NSApplication::sharedApplication()->runModalForWindow(&dialog), 7);
    EXPECT_EQ(answer, platform::NSAlertAlternateReturn);
    dialog.setDelegate(nullptr);
    dialog.release();
}
