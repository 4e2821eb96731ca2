/*
 * Feeds simulated mouse, key and gesture input into the application and checks what comes out at
 * the other end. Some tests take events from the queue with Next(); others let Serve() deliver
 * them and compare the calls that a Recorder has noted. The fixture puts a recording view into a
 * visible window and discards the calls from its own setup, so a test sees just its own input.
 * Positions are passed in screen coordinates and arrive relative to the window's bottom left
 * corner.
 */
#include "platform/Clock.h"
#include "platform/controls/NSTextField.h"
#include "platform/desktop/Keyboard.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"

#include <gmock/gmock.h>

#include <cstdio>
#include <fstream>
#include <stdexcept>

using namespace platform;
using platform::test::Serve;
using testing::ElementsAre;

namespace {

/// Records the events that it receives.
class Recorder : public NSView {
public:
    // Key events go to the first responder, so a view that declined this role wouldn't record any.
    bool acceptsFirstResponder() const override { return true; }
    void mouseDown(NSEvent* event) override { Record("down", event); }
    void mouseDragged(NSEvent* event) override { Record("drag", event); }
    void mouseUp(NSEvent* event) override { Record("up", event); }
    void rightMouseDown(NSEvent* event) override { Record("right down", event); }
    void mouseMoved(NSEvent* event) override { Record("move", event); }
    void scrollWheel(NSEvent* event) override
    {
        Record("scroll", event);
        lastTurn = event->deltaY();
    }
    void swipeWithEvent(NSEvent* event) override { Gesture("swipe", event->deltaX(), event->deltaY()); }
    void rotateWithEvent(NSEvent* event) override { Gesture("rotate", event->rotation()); }
    void magnifyWithEvent(NSEvent* event) override { Gesture("magnify", event->magnification()); }
    // Gestures are noted with their amounts, which std::to_string() prints with six decimals: 0.25
    // becomes "0.250000". Gestures with a single amount leave the second at 0.
    void Gesture(const std::string& what, double first, double second = 0)
    {
        calls.push_back(what + " " + std::to_string(first) + " " + std::to_string(second));
    }
    void keyDown(NSEvent* event) override { Record("key", event); }
    void flagsChanged(NSEvent* event) override { Record("flags", event); }

    // The point and the click count are overwritten by each call, so after several events they
    // describe the last one.
    void Record(const char* what, NSEvent* event)
    {
        calls.push_back(what);
        lastPoint = event->locationInWindow();
        lastClickCount = event->clickCount();
    }

    std::vector<std::string> calls;
    NSPoint lastPoint;
    int lastClickCount = 0;
    double lastTurn = 0;
};

/// A visible window of 300 by 200 points, with its bottom left corner at (100, 100).
class Input : public testing::Test {
protected:
    // Showing the window and moving the mouse into it can cause events of their own, which are
    // served and then forgotten. The mouse is left at (10, 20) in the window, so a click there
    // needs no movement first.
    Input()
    {
        window.setContentView(&view);
        window.makeKeyAndOrderFront();
        test::MoveMouse({ 110, 120 });
        Serve();
        view.calls.clear();
    }

    ~Input() override
    {
        window.release();
        view.release();
    }

    // Waits until an absolute time, hence the sum with the current time. The event is removed from
    // the queue; null means that none came in time.
    NSEvent* Next(double seconds = 1)
    {
        return app.nextEventMatchingMask(
            NSAnyEventMask, GetCurrentEventTime() + seconds, NSRunLoopMode::EventTracking, true);
    }

    // Declared first and therefore destroyed last, so events that the tests get from Next()
    // without releasing them stay valid throughout.
    NSAutoreleasePool pool;
    // Members are initialized in the order of their declaration, so the application exists before
    // the window is created.
    NSApplication& app = *NSApplication::sharedApplication();
    NSWindow& window = *new NSWindow({ { 100, 100 }, { 300, 200 } });
    Recorder& view = *new Recorder;
};

} // namespace

TEST_F(Input, EventsHaveAPositionAndATime)
{
    const double before = GetCurrentEventTime();
    test::PressMouse({ 110, 120 });
    const NSEvent* press = Next();
    ASSERT_TRUE(press);
    EXPECT_EQ(press->type(), NSEventType::LeftMouseDown);
    EXPECT_EQ(press->window(), &window);
    EXPECT_EQ(press->locationInWindow(), (NSPoint{ 10, 20 }));
    EXPECT_GE(press->timestamp(), before);
    EXPECT_TRUE(CGEventSourceButtonState(0));

    // With the button held, a movement arrives as a drag. It still goes to the window where the
    // press happened, although (50, 50) lies outside it; relative to the corner at (100, 100) that
    // is (-50, -50).
    test::MoveMouse({ 50, 50 });
    test::ReleaseMouse({ 50, 50 });
    const NSEvent* drag = Next();
    ASSERT_TRUE(drag);
    EXPECT_EQ(drag->type(), NSEventType::LeftMouseDragged);
    EXPECT_EQ(drag->locationInWindow(), (NSPoint{ -50, -50 }));
    const NSEvent* release = Next();
    ASSERT_TRUE(release) << "even outside the window";
    EXPECT_EQ(release->type(), NSEventType::LeftMouseUp);
    EXPECT_EQ(NSEvent::mouseLocation(), (NSPoint{ 50, 50 }));
    EXPECT_FALSE(CGEventSourceButtonState(0));
}

TEST(InputAcrossScreens, IsWhereTheWindowShowsTheMouse)
{
    // The screens and their scales have to be in place before the application starts, which is why
    // the fixture isn't used here.
    test::SetScreens({ { 800, 800 }, { 900, 900 } });
    setenv("QT_SCREEN_SCALE_FACTORS", "1;1.5", 1);
    // Its left part is on the first screen.
    NSWindow& window = *new NSWindow({ { 700, 300 }, { 400, 200 } });
    auto& view = *new Recorder;
    window.setContentView(&view);
    window.makeKeyAndOrderFront();
    // The first click, at 730, is on the first screen, which ends at 800; the second, at 1000, is
    // on the one scaled by 1.5. Both have to arrive at their distance from the window's corner at
    // (700, 300).
    for (const double x : { 30, 300 }) {
        test::Click({ 700 + x, 320 });
        Serve();
        EXPECT_EQ(view.lastPoint, (NSPoint{ x, 20 }));
        EXPECT_EQ(NSEvent::mouseLocation(), (NSPoint{ 700 + x, 320 }));
    }
    view.release();
    window.release();
}

TEST_F(Input, GesturesReachTheViewUnderThem)
{
    // Covers the view's bottom left corner, so the pinch at (10, 20) in the window lands on the
    // field and has to get through to the view behind it. The view keeps the field alive after its
    // release below.
    auto& field = *new NSTextField({ { 0, 0 }, { 100, 100 } });
    view.addSubview(&field);
    field.release();
    test::Pinch({ 110, 120 }, 0.25, 10);
    // Only the larger component of a swipe counts, reduced to its sign: (-40, 8) becomes (-1, 0),
    // and (3, 30) becomes (0, 1). The last swipe is left of the window and has to reach nobody.
    test::Swipe({ 250, 120 }, { -40, 8 });
    test::Swipe({ 250, 120 }, { 3, 30 });
    test::Swipe({ 50, 120 }, { 3, 30 });
    Serve();
    // The pinch yields two calls, one for its scale and one for its rotation, whose sign is
    // reversed: 10 arrives as -10.
    EXPECT_THAT(view.calls,
        ElementsAre("magnify 0.250000 0.000000", "rotate -10.000000 0.000000", "swipe -1.000000 0.000000",
            "swipe 0.000000 1.000000"));
}

TEST_F(Input, ReachesTheContentView)
{
    test::Click({ 110, 120 }, 3);
    Serve();
    EXPECT_THAT(view.calls, ElementsAre("down", "up", "down", "up", "down", "up"));
    EXPECT_EQ(view.lastClickCount, 3);

    view.calls.clear();
    // Button 1 is the right one. Its release leaves no trace in the list, as Recorder doesn't
    // override a method for it.
    test::PressMouse({ 110, 120 }, 1);
    test::ReleaseMouse({ 110, 120 }, 1);
    test::MoveMouse({ 111, 120 });
    test::PressKey(kCode_Command);
    test::PressKey(kCode_A, NSCommandKeyMask);
    Serve();
    test::Scroll({ 111, 120 }, 1);
    Serve();
    EXPECT_THAT(view.calls, ElementsAre("right down", "move", "flags", "key", "scroll"));
    // A turn by 1 arrives as 0.3, not as a whole unit.
    EXPECT_DOUBLE_EQ(view.lastTurn, 0.3);
}

TEST_F(Input, MovementsAreCombinedByDefault)
{
    for (const bool isCoalescing : { true, false }) {
        NSEvent::setMouseCoalescingEnabled(isCoalescing);
        view.calls.clear();
        // Ten movements from 110 to 119 arrive as one event or as ten. Either way the last
        // position counts: 119 - 100 = 19.
        for (int x = 110; x < 120; ++x)
            test::MoveMouse({ double(x), 120 });
        Serve();
        EXPECT_EQ(view.calls.size(), isCoalescing ? 1 : 10);
        EXPECT_EQ(view.lastPoint, (NSPoint{ 19, 20 }));
    }
}

TEST_F(Input, ReachesTheContentViewInQtsOwnLoops)
{
    // Replaces the recording of the press, so "down" is absent from the calls below. Ending the
    // loop from here also proves that the press was delivered inside it: otherwise
    // RunDesktopLoop() wouldn't return.
    class Ender : public Recorder {
        void mouseDown(NSEvent*) override { test::EndDesktopLoop(); }
    };
    auto& ender = *new Ender;
    window.setContentView(&ender);
    test::PressMouse({ 110, 120 });
    test::RunDesktopLoop();
    test::ReleaseMouse({ 110, 120 });
    Serve();
    EXPECT_THAT(ender.calls, ElementsAre("up"));
    ender.release();
}

TEST_F(Input, ModalWindowsBlockInputToOthers)
{
    // Starts at x = 500, to the right of the other window's edge at 400, so each click can belong
    // to one window only.
    NSWindow& dialog = *new NSWindow({ { 500, 100 }, { 100, 100 } });
    auto& dialogView = *new Recorder;
    dialog.setContentView(&dialogView);
    ModalSession* session = app.beginModalSessionForWindow(&dialog);
    // Both clicks are waiting before the session runs. The one outside the dialog has to vanish,
    // not be kept for later.
    test::Click({ 110, 120 });
    test::Click({ 510, 120 });
    app.runModalSession(session);
    EXPECT_THAT(view.calls, ElementsAre());
    EXPECT_THAT(dialogView.calls, ElementsAre("move", "down", "up"));
    // Asking for the key status during the session must not take it away from the dialog.
    window.makeKeyAndOrderFront();
    EXPECT_EQ(app.keyWindow(), &dialog);
    app.endModalSession(session);
    test::Click({ 110, 120 });
    Serve();
    // There is a "move" this time because the mouse was last over the dialog.
    EXPECT_THAT(view.calls, ElementsAre("move", "down", "up"));
    dialogView.release();
    dialog.release();
}

TEST_F(Input, HandlersMayThrow)
{
    class Thrower : public NSView {
        // Qt doesn't support exceptions that pass through its event loop, so this one has to be
        // caught on the way, and Serve() has to return normally.
        void mouseDown(NSEvent*) override { throw std::runtime_error("down"); }
    };
    auto& thrower = *new Thrower;
    window.setContentView(&thrower);
    test::Click({ 110, 120 });
    EXPECT_NO_THROW(Serve());
    thrower.release();
}

TEST_F(Input, KeysHaveTheRightCodesAndCharacters)
{
    // Shift changes the expected character, while Command, Option and Control don't: control-C
    // stays "c" and doesn't become a control character. Arrow and function keys have characters in
    // the private range from U+F700, as in AppKit. Return and the keypad's Enter differ, and an
    // unmapped key still sends an event, with an empty string.
    const struct {
        const char* what;
        uint16_t code;
        uint32_t flags;
        std::u16string characters;
    } cases[] = {
        { "a letter", 8, 0, u"c" },
        { "a capital", 8, NSShiftKeyMask, u"C" },
        { "command-C", 8, NSCommandKeyMask, u"c" },
        { "option-C", 8, NSAlternateKeyMask, u"c" },
        { "control-C", 8, NSControlKeyMask, u"c" },
        { "plus", 24, NSShiftKeyMask, u"+" },
        { "a digit", 18, 0, u"1" },
        { "a keypad digit", 83, NSNumericPadKeyMask, u"1" },
        { "return", 36, 0, u"\r" },
        { "keypad enter", 76, NSNumericPadKeyMask, u"\x3" },
        { "escape", 53, 0, u"\x1B" },
        { "up", 126, 0, u"\xF700" },
        { "F1", 122, 0, u"\xF704" },
        { "an unmapped key", kUnmappedKey, 0, u"" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        test::PressKey(c.code, c.flags);
        const NSEvent* event = Next();
        ASSERT_TRUE(event);
        EXPECT_EQ(event->type(), NSEventType::KeyDown);
        EXPECT_EQ(event->keyCode(), c.code);
        EXPECT_EQ(event->modifierFlags(), c.flags);
        EXPECT_EQ(event->charactersIgnoringModifiers(), c.characters);
    }
}

TEST_F(Input, TheKeyMapShowsHeldKeys)
{
    // The map has one bit for each key code, lowest bit first. Key 57 is in byte 57 / 8 = 7, at
    // bit 57 % 8 = 1.
    const auto isHeld = [](int key) { return GetKeys()[size_t(key / 8)] >> key % 8 & 1; };
    for (const int key : { 49, 55, 56, 57, 58, 59 }) {
        SCOPED_TRACE(key);
        EXPECT_FALSE(isHeld(key));
        test::PressKey(uint16_t(key));
        Serve();
        EXPECT_TRUE(isHeld(key));
        test::ReleaseKey(uint16_t(key));
        Serve();
        // Caps Lock is a toggle, so releasing the key leaves its bit set. The keys after it in the
        // list aren't affected, as each check looks at its own bit.
        EXPECT_EQ(isHeld(key), key == 57) << "Caps Lock stays on";
    }
}

TEST(Keyboard, UsesTheCurrentLayout)
{
    EXPECT_EQ(UCKeyTranslate(6), u'z');
    // Arrow keys and unmapped keys give 0, as they have no printable character.
    EXPECT_EQ(UCKeyTranslate(126), 0);
    EXPECT_EQ(UCKeyTranslate(kUnmappedKey), 0);
    KeyboardLayout layout = GetKeyboardLayout();
    // The layout is indexed by key code, the same number that UCKeyTranslate() takes.
    layout[6] = u'y';
    SetKeyboardLayout(layout);
    EXPECT_EQ(UCKeyTranslate(6), u'y');
}

TEST_F(Input, ScreenshotsShowTheWindow)
{
    const std::string path = testing::TempDir() + "lumifuse-window.png";
    ASSERT_TRUE(test::SaveScreenshot(window, path));
    // The first 24 bytes of a PNG file are its signature (8), the length and type of the first
    // chunk (4 each), and the width and height (4 each, highest byte first). 0x12C is 300 and 0xC8
    // is 200.
    std::ifstream file(path, std::ios::binary);
    std::string start(24, ' ');
    file.read(start.data(), 24);
    EXPECT_EQ(start.substr(1, 3), "PNG");
    EXPECT_EQ(start.substr(16), std::string("\0\0\x01\x2C\0\0\0\xC8", 8)) << "300 by 200";
    std::remove(path.c_str());
}

// Answers are taken in the order in which they were queued, one at a time. An empty queue gives a
// result that tests as false.
TEST(TestSeam, GivesAnswersInOrder)
{
    test::QueueAnswer({ 1, {} });
    test::QueueAnswer({ 0, { "/a" } });
    EXPECT_EQ(test::TakeAnswer()->choice, 1);
    EXPECT_THAT(test::TakeAnswer()->paths, ElementsAre("/a"));
    EXPECT_FALSE(test::TakeAnswer());
}
