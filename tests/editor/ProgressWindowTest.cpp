/*
 * Covers the two ways in which a task ends early: its own exception reaches the caller unchanged,
 * and closing the progress window makes it end with Cancelled. Timers play the user while the task
 * is running.
 */
#include "editor/ProgressWindow.h"

#include "editor/Display.h"
#include "editor/Terminal.h"
#include "platform/desktop/NSTimer.h"

#include <gtest/gtest.h>

#include <QApplication>
#include <QProgressDialog>
#include <QPushButton>

#include <stdexcept>
#include <thread>

using namespace editor;

namespace {

// Returns the visible progress dialog, or null while there is none.
QProgressDialog* ShownProgress()
{
    for (QWidget* const window : QApplication::topLevelWidgets()) {
        if (auto* const progress = qobject_cast<QProgressDialog*>(window); progress && progress->isVisible())
            return progress;
    }
    return nullptr;
}

} // namespace

TEST(RunWithProgressWindow, RethrowsErrorsAndCanBeCancelled)
{
    OpenDisplay();
    EXPECT_THROW(RunWithProgressWindow([] { throw std::length_error("too long"); }), std::length_error);

    auto* const user = platform::NSTimer::scheduledTimerWithTimeInterval(0.01, true, [](platform::NSTimer*) {
        if (QProgressDialog* const progress = ShownProgress()) {
            EXPECT_EQ(progress->labelText(), "Working");
            EXPECT_TRUE(progress->findChild<QPushButton*>()) << "there is a button to cancel it, too";
            progress->close();
        }
    });
    // After two seconds, the window must be visible or already have been closed by the other
    // timer.
    platform::NSTimer::scheduledTimerWithTimeInterval(2, false, [](platform::NSTimer*) {
        EXPECT_TRUE(ShownProgress() || Interrupted()) << "the progress window appears too late";
    });
    // Has no end of its own. Closing the window has to make ThrowIfInterrupted throw.
    const auto work = [] {
        for (;;) {
            ShowProgress("Working", 0.5);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            ThrowIfInterrupted();
        }
    };
    EXPECT_THROW(RunWithProgressWindow(work), Cancelled);
    // A repeating timer would go on and close the windows of later tests.
    user->invalidate();
}
