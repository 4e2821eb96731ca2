/*
 * Drives controls in a small window with simulated mouse, keys and answers, and checks their
 * values, actions and pixels. The fixture owns the window, adds controls to it and takes pictures.
 * A test sends input, calls Serve so that it is handled, and then looks at the recorded actions or
 * compares pictures. The alert tests work without the fixture, and input for an alert has to be
 * prepared before runModal, which returns only when it is answered.
 */
#include "platform/controls/NSAlert.h"
#include "platform/controls/NSButton.h"
#include "platform/controls/NSMenu.h"
#include "platform/controls/NSPopUpButton.h"
#include "platform/controls/NSProgressIndicator.h"
#include "platform/controls/NSScroller.h"
#include "platform/controls/NSTextField.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"

#include <gmock/gmock.h>

using namespace platform;
using platform::test::Serve;
using testing::ElementsAre;

namespace {

// With y growing downwards, frames are measured from the top left corner, as OnScreen expects.
class FlippedView : public NSView {
public:
    bool isFlipped() const override { return true; }
};

/// A window of 200 × 100 points with controls.
class Controls : public testing::Test {
protected:
    Controls()
    {
        auto* content = new FlippedView;
        window.setContentView(content);
        content->release();
        window.makeKeyAndOrderFront();
    }
    ~Controls() override
    {
        // The window goes first, so that objects autoreleased while it is destroyed are still
        // released by the pool.
        window.release();
        pool.drain();
    }

    // Creates a control that is kept alive by its superview. The reference returned is valid only
    // until the control is removed or the window is destroyed.
    template <typename Control> Control& Add(const NSRect& frame)
    {
        auto* control = new Control(frame);
        window.contentView()->addSubview(control);
        control->release();
        return *control;
    }

    /// Converts a point to screen coordinates. It is measured from the top left corner of the content.
    static NSPoint OnScreen(double x, double y) { return { 100 + x, 200 - y }; }

    std::vector<uint32_t> Picture() const
    {
        NSImage* picture = test::CreatePicture(window);
        std::vector<uint32_t> pixels = picture->pixels;
        picture->release();
        return pixels;
    }

    NSAutoreleasePool pool;
    // The top edge of the content is at y = 200 on the screen, so OnScreen(20, 10) gives (120,
    // 190).
    NSWindow& window = *new NSWindow({ { 100, 100 }, { 200, 100 } });
};

} // namespace

TEST_F(Controls, LookTheSameOnEveryDesktop)
{
    Add<NSButton>({ { 10, 10 }, { 80, 24 } }).setTitle("Button");
    Add<NSScroller>({ { 10, 50 }, { 180, 15 } }).setKnobProportion(0.2);
    const auto picture = Picture();
    for (const auto change : { test::DarkenDesktop, test::MirrorDesktop }) {
        change();
        // Without this, the pixels could be the same just because nothing was drawn again.
        for (NSView* each : window.contentView()->subviews())
            each->setNeedsDisplay(true);
        Serve();
        EXPECT_TRUE(Picture() == picture);
    }
}

TEST_F(Controls, ButtonsChangeBeforeTheirActionRuns)
{
    struct {
        NSButtonType type;
        int state;
        int changed;
    } cases[] = {
        { NSButtonType::MomentaryPushIn, NSOffState, NSOffState },
        { NSButtonType::Switch, NSOffState, NSOnState },
        { NSButtonType::Switch, NSOnState, NSOffState },
        { NSButtonType::Switch, NSMixedState, NSOnState },
        { NSButtonType::Radio, NSOffState, NSOnState },
        { NSButtonType::Radio, NSOnState, NSOnState },
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(testing::Message() << int(each.type) << " from " << each.state);
        NSButton& button = Add<NSButton>({ { 10, 10 }, { 100, 24 } });
        std::vector<int> seen;
        // Records the state at the time of the action, so a change that came after it would be
        // noticed.
        button.setAction([&] { seen.push_back(button.objectValue()); });
        button.setButtonType(each.type);
        button.setObjectValue(each.state);
        const auto before = Picture();
        test::Click(OnScreen(20, 20));
        Serve();
        EXPECT_THAT(seen, ElementsAre(each.changed));
        // The picture differs only if the state does: a push button must look as before once it is
        // released.
        EXPECT_EQ(Picture() == before, each.changed == each.state);

        // Nothing happens if the mouse is released outside the button, or if the button is disabled.
        test::PressMouse(OnScreen(20, 20));
        test::ReleaseMouse(OnScreen(150, 80));
        Serve();
        button.setEnabled(false);
        test::Click(OnScreen(20, 20));
        Serve();
        EXPECT_EQ(seen.size(), 1U);
        EXPECT_EQ(button.objectValue(), each.changed);
        button.removeFromSuperview();
    }
}

TEST_F(Controls, PopupsShowTheEndsOfLongTitles)
{
    // The titles differ only in their last word and are too long for 150 points. If their ends
    // were cut off, both pictures would be the same.
    auto& popup = Add<NSPopUpButton>({ { 0, 0 }, { 150, 24 } });
    auto* const menu = new NSMenu;
    for (const char* title : { "Evening light at the lake, first", "Evening light at the lake, second" })
        menu->insertItemWithTitle(
            title, [] {}, {}, menu->numberOfItems());
    popup.setMenu(menu);
    menu->release();
    popup.selectItemAtIndex(0);
    const auto first = Picture();
    popup.selectItemAtIndex(1);
    EXPECT_NE(Picture(), first);
}

TEST_F(Controls, EachRunsItsActionOnceAfterAChange)
{
    auto& field = Add<NSTextField>({ { 0, 0 }, { 100, 24 } });
    auto& button = Add<NSButton>({ { 0, 25 }, { 100, 24 } });
    button.setButtonType(NSButtonType::Switch);
    auto& popup = Add<NSPopUpButton>({ { 100, 0 }, { 100, 24 } });
    auto* const menu = new NSMenu;
    for (const char* title : { "One", "Two" })
        menu->insertItemWithTitle(
            title, [] {}, {}, menu->numberOfItems());
    popup.setMenu(menu);
    menu->release();
    auto& scroller = Add<NSScroller>({ { 0, 80 }, { 200, 15 } });
    scroller.setKnobProportion(0.5);

    std::vector<std::string> actions;
    field.setAction([&] { actions.push_back(field.stringValue()); });
    button.setAction([&] { actions.push_back("on: " + std::to_string(button.objectValue())); });
    popup.setAction([&] { actions.push_back("item: " + std::to_string(popup.objectValue())); });
    scroller.setAction([&] { actions.push_back(scroller.doubleValue() == 1 ? "at the end" : "elsewhere"); });

    const struct {
        std::function<void()> use;
        const char* action;
    } cases[] = {
        { [&] {
             test::Click(OnScreen(20, 10));
             test::Type(u"ab");
             test::PressKey(kCode_Return);
         },
            "ab" },
        { [&] { test::Click(OnScreen(10, 37)); }, "on: 1" },
        { [&] {
             // The answer has to be there before the click opens the menu. Index 1 is "Two".
             test::QueueAnswer({ 1, {} });
             test::Click(OnScreen(120, 10));
         },
            "item: 1" },
        { [&] {
             // The knob fills half the slot, so it has at most 100 points to move. The drag of 150
             // goes past the end, and the value must still be exactly 1.
             test::PressMouse(OnScreen(40, 87));
             test::ReleaseMouse(OnScreen(190, 87));
         },
            "at the end" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.action);
        const auto before = Picture();
        actions.clear();
        c.use();
        Serve();
        // A second entry would mean that an action ran twice or that another control ran its own,
        // such as the text field when the next control is clicked.
        EXPECT_THAT(actions, ElementsAre(c.action));
        EXPECT_NE(Picture(), before);
    }
}

TEST_F(Controls, AButtonCanDeleteItsWindow)
{
    NSWindow& other = *new NSWindow({ { 400, 100 }, { 50, 50 } });
    auto* button = new NSButton({ { 0, 0 }, { 50, 50 } });
    other.contentView()->addSubview(button);
    button->release();
    other.makeKeyAndOrderFront();
    // The window holds the last reference to the button, so both are destroyed while the click is
    // still being handled. Nothing may use them after the action.
    button->setAction([&] { other.release(); });
    test::Click({ 420, 120 });
    Serve();
    EXPECT_EQ(NSApplication::sharedApplication()->windows().size(), 1U);
}

TEST_F(Controls, TheScrollersKnobCanBeDragged)
{
    NSScroller& scroller = Add<NSScroller>({ { 0, 80 }, { 200, 15 } });
    scroller.setKnobProportion(0.25);
    const NSRect slot = scroller.rectForPart(NSScrollerPart::KnobSlot);
    const NSRect knob = scroller.rectForPart(NSScrollerPart::Knob);
    EXPECT_EQ(knob.origin.x, slot.origin.x);
    EXPECT_NEAR(knob.size.width, slot.size.width / 4, 1);

    std::vector<double> values;
    scroller.setAction([&] { values.push_back(scroller.doubleValue()); });
    const NSPoint start{ knob.origin.x + 10, 87 };
    test::PressMouse(OnScreen(start.x, start.y));
    // The knob can move by the slot's width minus its own, and half of that gives the value 0.5.
    // In a slot of 160 points, for example, the knob would take 40, and a drag of 60 out of 120
    // would put it in the middle.
    test::ReleaseMouse(OnScreen(start.x + (slot.size.width - knob.size.width) / 2, start.y));
    Serve();
    ASSERT_FALSE(values.empty());
    EXPECT_NEAR(values.back(), 0.5, 0.01);

    // The scroller's part at a point in the window's base coordinates.
    const auto part = [&](double x) { return scroller.testPart({ x, 12 }); };
    // Base coordinates grow upwards, so y = 12 is 88 points from the top, inside the scroller at
    // 80 to 95. The knob is still in the middle after the drag, with a page area on either side
    // and a line button at each end.
    EXPECT_EQ(part(3), NSScrollerPart::DecrementLine);
    EXPECT_EQ(part(20), NSScrollerPart::DecrementPage);
    EXPECT_EQ(part(100), NSScrollerPart::Knob);
    EXPECT_EQ(part(180), NSScrollerPart::IncrementPage);
    EXPECT_EQ(part(197), NSScrollerPart::IncrementLine);
    EXPECT_EQ(scroller.testPart({ 100, 50 }), NSScrollerPart::None);

    scroller.setKnobProportion(1);
    EXPECT_EQ(scroller.rectForPart(NSScrollerPart::Knob).size.width, slot.size.width);
}

TEST_F(Controls, ProgressIsVisibleWithoutARunLoop)
{
    NSProgressIndicator& bar = Add<NSProgressIndicator>({ { 0, 0 }, { 200, 18 } });
    bar.setIndeterminate(false);
    bar.setDoubleValue(50);
    // Serve isn't called after the value changes: a program that is busy and handles no events
    // must still show its progress.
    const auto half = Picture();
    bar.setDoubleValue(100);
    EXPECT_NE(Picture(), half);
}

TEST_F(Controls, ProgressIsOnlyDrawnIfItLooksDifferent)
{
    struct Bar : NSProgressIndicator {
        using NSProgressIndicator::NSProgressIndicator;
        void drawRect(const NSRect& rect) override
        {
            ++drawings;
            NSProgressIndicator::drawRect(rect);
        }
        int drawings = 0;
    };
    Bar& bar = Add<Bar>({ { 0, 0 }, { 100, 18 } });
    bar.setIndeterminate(false);
    // The first drawing happens here and isn't counted.
    Serve();
    bar.drawings = 0;
    // These are 20001 values, 0.005 apart. The bar is 100 points wide, so it takes 200 steps to
    // fill one more point, and only 100 of the calls may draw.
    for (int step = 0; step <= 20000; ++step)
        bar.setDoubleValue(step / 200.0);
    EXPECT_EQ(bar.drawings, 100);
}

TEST(NSAlert, ReturnsThePressedButton)
{
    NSAutoreleasePool pool;
    // The texts contain format characters and markup. The information, at least, is expected back
    // exactly as written.
    NSAlert* alert
        = NSAlert::alertWithMessageText("50 % <b>done</b>", "Save", "Cancel", "Don't Save", "%s & more");
    alert->setTitle("Merge");
    const struct {
        int choice;
        int result;
    } cases[] = { { 0, NSAlertDefaultReturn }, { 1, NSAlertAlternateReturn }, { 2, NSAlertOtherReturn },
        { -1, NSAlertAlternateReturn } };
    // The choice -1 isn't the index of a button and gives the same result as the second one,
    // Cancel.
    for (const auto& each : cases) {
        test::QueueAnswer({ each.choice, {} });
        EXPECT_EQ(alert->runModal(), each.result);
    }
    EXPECT_THAT(test::LastQuestion().choices, ElementsAre("Save", "Cancel", "Don't Save"));
    EXPECT_EQ(test::LastQuestion().information, "%s & more");
}

TEST(NSAlert, IsTheModalWindowWhileItRuns)
{
    NSAutoreleasePool pool;
    NSApplication& application = *NSApplication::sharedApplication();
    const struct {
        uint16_t key;
        int result;
    } cases[] = { { kCode_Return, NSAlertDefaultReturn }, { kCode_Escape, NSAlertAlternateReturn } };
    for (const auto& each : cases) {
        NSAlert* alert = NSAlert::alertWithMessageText("Replace it?", "Replace", "Cancel", "", "It exists.");
        NSWindow* modal = nullptr;
        // The timer can only fire once runModal runs the loop, and runModal returns only after a
        // key is pressed. So the timer must be scheduled first, and the variables it refers to
        // still exist when it fires.
        NSTimer::scheduledTimerWithTimeInterval(0, false, [&](NSTimer*) {
            modal = application.modalWindow();
            EXPECT_EQ(application.keyWindow(), modal);
            test::PressKey(each.key);
            test::ReleaseKey(each.key);
        });
        EXPECT_EQ(alert->runModal(), each.result);
        EXPECT_NE(modal, nullptr);
        EXPECT_EQ(application.modalWindow(), nullptr);
        EXPECT_TRUE(application.windows().empty());
    }
}
