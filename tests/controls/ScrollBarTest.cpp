/*
 * Works native scroll bars with the mouse and checks the knob, the messages to the window, and
 * that keys are held back while a control is pressed. Scroller gives access to the platform
 * control behind a bar, and PlaceOfPart asks it where a part is, which yields the screen position
 * to click. Positions depend on the current value, so they are asked for again once the knob has
 * moved.
 */
#include "TestControls.h"

#include "controls/buttons/CPushButton.h"
#include "controls/scrolling/CScrollBar.h"
#include "platform/controls/NSScroller.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kBar("test/bar");

const platform::NSScroller& Scroller(const CScrollBar& bar)
{
    return static_cast<const platform::NSScroller&>(*bar.NativeControl());
}

// Aims at the middle of the part. Its centre is divided by the bar's height because PlaceIn takes
// fractions of the view, so this suits vertical bars.
platform::NSPoint PlaceOfPart(const CScrollBar& bar, platform::NSScrollerPart part)
{
    const platform::NSRect rect = Scroller(bar).rectForPart(part);
    const double length = bar.GetView().Height();
    return PlaceIn(bar, 0.5, (rect.origin.y + rect.size.height / 2) / length);
}

} // namespace

TEST(CScrollBar, ShowsItsParameters)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CScrollBar bar(window, { 10, 10, 25, 210 }, {}, {}, kBar, ESliderOrient::AutoOrient, 0, 0, 0, 0);
    Serve();
    // The knob's size is page / (maximum - minimum + page): 100 / (300 + 100) gives 0.25. Its
    // place is the value's share of the range, so 25 of 100 gives 0.25. With an empty range the
    // knob fills the bar and the control is disabled. The span of 2e300 still fits a double.
    const struct {
        double value, minimum, maximum, page;
        double knobAt, knobSize;
        bool isEnabled;
    } cases[] = {
        { 25, 0, 100, 100, 0.25, 0.5, true },
        { 65534, 0, 65534, 0, 1, 0, true },
        { 0, 0, 300, 100, 0, 0.25, true },
        { 5, 0, 0, 100, 0, 1, false },
        { 0, -1e300, 1e300, 1, 0.5, 0, true },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.maximum);
        bar.SetParameters(c.value, c.minimum, c.maximum, c.page);
        EXPECT_NEAR(Scroller(bar).doubleValue(), c.knobAt, 1e-4);
        EXPECT_NEAR(Scroller(bar).knobProportion(), c.knobSize, 1e-4);
        EXPECT_EQ(Scroller(bar).isEnabled(), c.isEnabled);
    }
    EXPECT_THAT(window.Take(), IsEmpty());
}

TEST(CScrollBar, ReportsClicksAndDrags)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto& bar = *new CScrollBar(
        window, { 10, 10, 25, 210 }, {}, {}, kBar, ESliderOrient::Vertical, 50, 0, 100, 100);
    Serve();
    platform::test::Click(PlaceOfPart(bar, platform::NSScrollerPart::IncrementPage));
    Serve();
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kBar, kValue_Changed, 60, 50, 50 }));

    // An arrow tracks while it is pressed, so one step from 60 to 59 sends four messages. The last
    // value in them stays at 60, where the tracking began, while the middle one has become 59 by
    // the end.
    platform::test::Click(PlaceOfPart(bar, platform::NSScrollerPart::DecrementLine));
    Serve();
    EXPECT_THAT(window.Take(),
        ElementsAre(Heard{ kBar, kValue_TrackBegin, 60, 60, 60 }, Heard{ kBar, kValue_Tracking, 59, 60, 60 },
            Heard{ kBar, kValue_Changed, 59, 60, 60 }, Heard{ kBar, kValue_TrackEnd, 59, 59, 60 }));

    bar.SetAble(false);
    platform::test::Click(PlaceOfPart(bar, platform::NSScrollerPart::IncrementPage));
    Serve();
    EXPECT_THAT(window.Take(), IsEmpty());
    bar.SetAble(true);

    platform::NSPoint knob = PlaceOfPart(bar, platform::NSScrollerPart::Knob);
    platform::test::PressMouse(knob);
    // The platform's y axis points upwards, so this drags towards the minimum. 500 is more than
    // the bar's height of 200, and the value has to stop at 0.
    knob.y += 500;
    platform::test::MoveMouse(knob);
    platform::test::ReleaseMouse(knob);
    Serve();
    EXPECT_THAT(window.Take(),
        ElementsAre(Heard{ kBar, kValue_TrackBegin, 59, 59, 59 }, Heard{ kBar, kValue_Tracking, 0, 59, 59 },
            Heard{ kBar, kValue_Changed, 0, 59, 59 }, Heard{ kBar, kValue_TrackEnd, 0, 0, 59 }));
}

TEST(CSystemControl, KeepsKeysFromItsWindowWhilePressed)
{
    struct CountingWindow : RecordingWindow {
        using RecordingWindow::RecordingWindow;
        bool HandleKeyboard(const CKeyboardMessage&) override { return ++keyCount > 0; }
        int keyCount = 0;
    };
    using platform::NSScrollerPart;
    ControlsProcess process;
    CountingWindow window(&process);
    auto& bar = *new CScrollBar(
        window, { 10, 10, 25, 210 }, {}, {}, kBar, ESliderOrient::Vertical, 50, 0, 100, 100);
    const auto& button = *new CPushButton(
        window, { 100, 10, 200, 30 }, {}, {}, "test/button", window.ControlFont(), "Go", false, false);
    Serve();
    // The places are found once, while the value is 50. The knob comes first, before the clicks on
    // the page and the arrow can move it away.
    const struct {
        const char* what;
        platform::NSPoint place;
    } cases[] = {
        { "a knob", PlaceOfPart(bar, NSScrollerPart::Knob) },
        { "a page", PlaceOfPart(bar, NSScrollerPart::IncrementPage) },
        { "an arrow", PlaceOfPart(bar, NSScrollerPart::DecrementLine) },
        { "a button", PlaceIn(button) },
    };
    for (const auto& [what, place] : cases) {
        SCOPED_TRACE(what);
        // The key goes down and up between the mouse's press and release, with no Serve until the
        // end. The window must not get it later either.
        platform::test::PressMouse(place);
        platform::test::PressKey(kCode_Escape);
        platform::test::ReleaseKey(kCode_Escape);
        platform::test::ReleaseMouse(place);
        Serve();
        EXPECT_EQ(window.keyCount, 0);
    }
    // Shows that the same key does arrive when nothing is pressed, so the zeros above aren't due
    // to a window that hears no keys.
    PressKey(kCode_Escape);
    EXPECT_GT(window.keyCount, 0);
}

} // namespace Teskar
