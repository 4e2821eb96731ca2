/*
 * Feeds progress to bars and to a progress dialog, and checks when something is painted, what it
 * looks like and how the dialog opens and closes. Bar counts changes of progress apart from
 * repaints, because a step smaller than a pixel is a change that needs no painting. Other checks
 * compare pictures of the window, so what was painted matters and not just the stored number.
 */
#include "TestControls.h"

#include "controls/CProgressDialog.h"
#include "controls/CSystemProgress.h"
#include "controls/buttons/CPushButton.h"

#include <gmock/gmock.h>

#include <cmath>

namespace Teskar {
namespace {

using namespace test;

/// Counts how often its appearance changes.
struct Bar : CProgressBar {
    using CProgressBar::CProgressBar;
    // Called in the derived destructor, where virtual calls still reach the overrides of Bar.
    ~Bar() override { DestructPane(); }

    void DoChangeProgress(double old, double current, ERepaint when) override
    {
        ++changes;
        CProgressBar::DoChangeProgress(old, current, when);
    }
    void RedrawContent(ERepaint when) override
    {
        ++repaints;
        CProgressBar::RedrawContent(when);
    }

    int changes = 0;
    int repaints = 0;
};

} // namespace

TEST(CProgressBar, RepaintsOnlyWhenTheProgressChanges)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Bar bar(window, { 10, 10, 110, 20 }, {}, {}, {}, false);
    // The changes are a running total. 17 of 10 is cut to 1, while a total of 0 and a NaN leave
    // the last progress in place. -1 of 2 is kept as -0.5 and not raised to 0.
    const struct {
        double done, total, progress;
        int changes;
    } reports[] = {
        { 3, 4, 0.75, 1 },
        { 3, 4, 0.75, 1 },
        { 17, 10, 1, 2 },
        { 5, 0, 1, 2 },
        { std::nan(""), 2, 1, 2 },
        { -1, 2, -0.5, 3 },
        { -1, 2, -0.5, 3 },
    };
    for (const auto& report : reports) {
        bar.SetComplete(report.done, report.total, ERepaint::Later);
        EXPECT_EQ(bar.GetProgress(), report.progress);
        EXPECT_EQ(bar.changes, report.changes) << report.done;
    }
    // The bar still has the negative progress of the last report. It must look neither empty nor
    // full.
    const auto unknown = Pixels(window);
    for (const double known : { 0.0, 1.0 }) {
        bar.SetProgress(known, ERepaint::Later);
        EXPECT_NE(Pixels(window), unknown) << "looks like " << known;
    }
}

// The bar is 100 pixels wide, so 20000 steps make 200 to a pixel, and about 100 repaints are
// enough. The progress itself still has to arrive at exactly 1.
TEST(CProgressBar, DoesNotRepaintStepsThatNobodyCanSee)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Bar bar(window, { 10, 10, 110, 20 }, {}, {}, {}, false);
    for (int done = 0; done <= 20000; ++done)
        bar.SetComplete(done, 20000, ERepaint::Later);
    EXPECT_EQ(bar.GetProgress(), 1);
    EXPECT_NEAR(bar.repaints, 100, 1);
}

TEST(CSystemProgress, ShowsStepsThatBecomeVisibleWhenItIsWidened)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CSystemProgress bar(window, { 10, 10, 60, 28 }, {}, {}, {}, false);
    const auto show = [&](double progress) {
        bar.SetProgress(progress, ERepaint::Later);
        return Pixels(window);
    };
    // At a width of 50, 0.5 and 0.508 end at about 25 and 25.4 pixels and look the same. At 200
    // they are 100 and 101.6, so widening has to paint the latest progress and not the one last
    // painted.
    show(0.5);
    show(0.508);
    bar.ChangeEnclosureView({ 0, 0, 150, 0 });
    const auto widened = Pixels(window);
    // Going through 0 makes the next call paint afresh, for a picture to compare with. The last
    // check shows that the two steps do differ at this width.
    show(0);
    EXPECT_EQ(show(0.508), widened);
    EXPECT_NE(show(0.5), widened);
}

TEST(CProgressDialog, OpensAfterItsDelayAndCanBeCancelled)
{
    ControlsProcess process;
    CProgressDialog patient(&process, "Merging", "Please wait", 100, true, true);
    patient.Begin();
    patient.SetComplete(1, 2);
    EXPECT_TRUE(patient.Execute(3));
    EXPECT_FALSE(patient.IsOpen());
    patient.End();

    CProgressDialog dialog(&process, "Merging", "Please wait", 0, true, true);
    // The second run uses the same dialog, so Begin has to forget that the first was cancelled.
    // Begin is called twice but needs one End.
    for (int run = 0; run < 2; ++run) {
        dialog.Begin();
        dialog.Begin();
        ASSERT_TRUE(dialog.IsOpen());
        dialog.SetComplete(1, 2);
        EXPECT_EQ(dialog.GetProgressBar()->GetProgress(), 0.5);
        EXPECT_TRUE(dialog.Execute(3));
        auto& cancel = dynamic_cast<CPushButton&>(*dialog.GetCancelButton());
        EXPECT_TRUE(cancel.IsVisible());
        platform::test::Click(PlaceIn(cancel));
        // No Serve comes after the click, so Execute has to take it in by itself. False tells the
        // caller to stop.
        EXPECT_FALSE(dialog.Execute(3));
        dialog.SetFinished();
        dialog.End();
        EXPECT_FALSE(dialog.IsOpen());
        EXPECT_EQ(platform::NSApplication::sharedApplication()->modalWindow(), nullptr);
    }
}

} // namespace Teskar
