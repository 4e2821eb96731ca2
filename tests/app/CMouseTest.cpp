/*
 * Feeds simulated mouse and key events to the platform's event queue and checks what the mouse
 * classes make of them. The fixture opens a window, puts the mouse at kStart and empties the
 * queue, so the next event in a test is the one that the test has caused. Events taken with Next
 * are gone from the queue, while tracking leaves some behind, so the order of the calls matters.
 * Two tests need no window and check conversions alone.
 */
#include "TestProcess.h"

#include "app/CGesture.h"
#include "app/CMouse.h"
#include "app/MessageIds.h"
#include "foundation/ScreenPoints.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"

#include <gtest/gtest.h>

using namespace Teskar;
using namespace Teskar::test;

namespace {

// Both points lie inside the fixture's window, which covers 100 to 400 across and 100 to 300 in
// height.
constexpr platform::NSPoint kStart{ 110, 120 };
constexpr platform::NSPoint kOther{ 150, 130 };

class Mouse : public testing::Test {
protected:
    Mouse()
    {
        window.makeKeyAndOrderFront();
        platform::test::MoveMouse(kStart);
        // Events from showing the window and moving the mouse are handled here, or Next would
        // return them in place of the test's own.
        while (Turn()) { }
    }
    ~Mouse() override { window.release(); }

    static const platform::NSEvent* Next()
    {
        // Waits for up to 5 seconds, and the last argument takes the event out of the queue.
        return platform::NSApplication::sharedApplication()->nextEventMatchingMask(platform::NSAnyEventMask,
            platform::GetCurrentEventTime() + 5, platform::NSRunLoopMode::EventTracking, true);
    }

    platform::NSAutoreleasePool pool;
    // The window is reference counted, so it is created with new and given up with release, not
    // with delete.
    platform::NSWindow& window = *new platform::NSWindow({ { 100, 100 }, { 300, 200 } });
};

} // namespace

TEST_F(Mouse, ClicksReportPositionAndButton)
{
    const CObjID buttons[] = { kID_PrimaryButton, kID_ContextButton, kID_TertiaryButton };
    for (int button = 0; button < 3; ++button) {
        SCOPED_TRACE(button);
        platform::test::PressMouse(kStart, button);
        const CMouseClick press(Next(), kMsg_MouseDown);
        EXPECT_EQ(press.Button(), buttons[button]);
        EXPECT_EQ(press.Where(), TranslateScreenCGToCPoint(kStart));
        EXPECT_TRUE(CMouse::ButtonDown());

        platform::test::ReleaseMouse(kStart, button);
        const CMouseClick release(Next(), kMsg_MouseUp);
        EXPECT_EQ(release.Button(), buttons[button]);
        // Equals also compares the time, which differs between press and release. The qualified
        // call below uses the comparison of the base class instead.
        EXPECT_FALSE(release.Equals(press));
        EXPECT_TRUE(release.CMouseState::Equals(press)) << "the time is ignored";
    }
}

TEST(CMouseState, ConvertsToAClassicEventRecord)
{
    const CMouseState state({ 12, 34 }, CKeyboardMod::kShift, CSystemTime(2));
    platform::EventRecord record;
    state.MakeMacMouseUpEvent(record);
    EXPECT_EQ(record.what, 2);
    // The classic record counts time in ticks of 1/60 second, so 2 seconds are 120.
    EXPECT_EQ(record.when, 120u);
    // The classic point has its vertical part first: y = 34 goes to v and x = 12 to h.
    EXPECT_EQ(record.v, 34);
    EXPECT_EQ(record.h, 12);
    EXPECT_EQ(record.modifiers, 0x200);
}

TEST_F(Mouse, KeyEventsUseItsCurrentPosition)
{
    platform::test::PressKey(kCode_A);
    const platform::NSEvent* key = Next();
    // The key was pressed at kStart, but the state has to give the position at the time it is
    // made.
    platform::test::MoveMouse(kOther);
    Next();
    EXPECT_EQ(CMouseState(key).Where(), TranslateScreenCGToCPoint(kOther));
    EXPECT_EQ(CMouseState(nullptr).Where(), CMouse::Location());
}

TEST_F(Mouse, IsTrackedUntilTheButtonIsReleased)
{
    CPointL where;
    EXPECT_FALSE(CMouse::TrackMouseLocation(0.001, where)) << "no button is down";
    EXPECT_EQ(where, TranslateScreenCGToCPoint(kStart));
    platform::test::PressMouse(kStart);
    // The press has to leave the queue before tracking starts.
    Next();
    EXPECT_TRUE(CMouse::TrackMouseLocation(0.001, where)) << "the mouse rests while the button is down";
    platform::test::MoveMouse(kOther);
    EXPECT_TRUE(CMouse::TrackMouseLocation(5, where));
    EXPECT_EQ(where, TranslateScreenCGToCPoint(kOther));
    platform::test::ReleaseMouse(kOther);
    // Tracking ends at the release but doesn't take it, so Next still finds it below.
    EXPECT_FALSE(CMouse::TrackMouseLocation(5, where));
    EXPECT_EQ(Next()->type(), platform::NSEventType::LeftMouseUp) << "the release is left for others";
    platform::test::MoveMouse(kStart);
    // Next has removed the release, so no event is left to end the tracking. It must end because
    // the button is up, and must leave the new move in the queue.
    EXPECT_FALSE(CMouse::TrackMouseLocation(5, where)) << "the release is gone";
    EXPECT_EQ(Next()->type(), platform::NSEventType::MouseMoved);
}

TEST(CGesture, ReportsItsDirectionAndEnd)
{
    const struct {
        float dx, dy;
        CSwipeGesture::EDirection direction;
    } cases[] = {
        { -1, 0, CSwipeGesture::kLeft },
        { 0, 1, CSwipeGesture::kUp },
        { 1, 0, CSwipeGesture::kRight },
        { 0, 0, CSwipeGesture::kDown },
        { 0, -1, CSwipeGesture::kDown },
        { -1, 1, CSwipeGesture::kUpLeft },
        { 1, 1, CSwipeGesture::kUpRight },
        { 1, -1, CSwipeGesture::kDownRight },
        { -1, -1, CSwipeGesture::kDownLeft },
    };
    for (const auto& c : cases)
        EXPECT_EQ(CSwipeGesture::ToDirection(c.dx, c.dy), c.direction) << c.dx << ", " << c.dy;
    // A rotation of 0 marks the end of the gesture, and it counts as clockwise.
    EXPECT_TRUE(CRotateGesture(0.0f).Ended());
    EXPECT_TRUE(CRotateGesture(0.0f).IsCW());
    EXPECT_FALSE(CMagnifyGesture(0.01f).Ended());
}
