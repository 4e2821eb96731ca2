/*
 * Opens windows, sends them simulated input and checks their order, their frames and what they
 * report. Tests of window behaviour share a fixture that owns the windows and gives them views
 * that record sizes and input, while delegates write into one global list that a test takes out
 * and compares. Changes by the program show at once, but typed text and clicks are queued, so a
 * test serves events before it looks. Alerts and file panels block while they run, so a timer set
 * up beforehand does the typing inside them. Further tests let callbacks delete their own window
 * and simulate several screens.
 */
#include "platform/Clock.h"
#include "platform/controls/NSAlert.h"
#include "platform/controls/NSButton.h"
#include "platform/controls/NSTextField.h"
#include "platform/controls/NSTextView.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSSavePanel.h"
#include "platform/desktop/NSScreen.h"
#include "platform/desktop/NSTimer.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"

#include <gmock/gmock.h>

#include <cstdio>
#include <fstream>

using namespace platform;
using platform::test::Serve;
using testing::ElementsAre;

namespace {

constexpr uint32_t kPlain = NSTitledWindowMask | NSClosableWindowMask | NSResizableWindowMask;

/// Records its sizes and the input that it receives.
class Content : public NSView {
public:
    bool acceptsFirstResponder() const override { return true; }
    void geometryChanged() override { sizes.push_back(frame().size); }
    void mouseDown(NSEvent*) override { calls.push_back("down"); }
    void keyDown(NSEvent*) override { calls.push_back("key"); }
    void mouseEntered(NSEvent*) override { calls.push_back("in"); }
    void mouseExited(NSEvent*) override { calls.push_back("out"); }

    std::vector<NSSize> sizes;
    std::vector<std::string> calls;
};

// One list for the delegates of several windows keeps the order between them, such as one window
// losing the key state before another gets it.
std::vector<std::string> gSteps;

/// Records the calls, with the window's name.
class Delegate : public NSWindowDelegate {
public:
    explicit Delegate(std::string name)
        : fName(std::move(name))
    {
    }

    bool windowShouldClose() override
    {
        Note("should close");
        return mayClose;
    }
    void windowWantsCancel() override { Note("wants cancel"); }
    void windowWillClose() override { Note("will close"); }
    void windowWillMove() override { Note("will move"); }
    void windowDidMove() override { Note("did move"); }
    // Enforces a width of at least 150, so a test can tell the size that the user asked for from
    // the one that the delegate chose: 120 × 200 becomes 150 × 200.
    NSSize windowWillResize(const NSSize& size) override
    {
        Note("will resize");
        return { std::max(size.width, 150.0), size.height };
    }
    void windowDidResize() override { Note("did resize"); }
    void windowDidBecomeKey() override { Note("key"); }
    void windowDidResignKey() override { Note("not key"); }
    void windowDidBecomeMain() override { Note("main"); }
    void windowDidResignMain() override { Note("not main"); }

    bool mayClose = true;

private:
    void Note(const char* what) { gSteps.push_back(fName + " " + what); }

    std::string fName;
};

// Hands over the list and leaves it empty, so an expectation sees just what happened since the
// last call.
std::vector<std::string> Steps()
{
    return std::exchange(gSteps, {});
}

/// Some notifications only come after nothing has happened to the window for a while.
void ServeFor(double seconds)
{
    NSApplication& app = *NSApplication::sharedApplication();
    // The end is fixed beforehand, so an event in between doesn't start the wait again. With 0
    // seconds the loop handles what is waiting and goes on, as a null event ends it.
    const double end = GetCurrentEventTime() + seconds;
    while (NSEvent* event = app.nextEventMatchingMask(NSAnyEventMask, end, NSRunLoopMode::Default, true))
        app.sendEvent(event);
    Serve();
}

class Window : public testing::Test {
protected:
    // The windows live until here, longer than the local delegates of a test. That is why tests
    // reset a window's delegate before they end.
    ~Window() override
    {
        for (NSWindow* window : fWindows)
            window->release();
    }

    // Takes over the caller's reference to the window, which must not be null. The window keeps
    // its own reference to the content, so the one from new is given up here.
    NSWindow& Add(NSWindow* window)
    {
        auto* content = new Content;
        window->setContentView(content);
        content->release();
        return *fWindows.emplace_back(window);
    }
    // The rectangle is that of the content. A title bar of 28 points comes on top, so a plain
    // window has a frame 128 high.
    NSWindow& Make(double x, uint32_t mask = kPlain)
    {
        return Add(new NSWindow({ { x, 100 }, { 100, 100 } }, mask));
    }

    // Valid for windows that still have the content view from Add(). The cast isn't checked, so a
    // window without one must not be passed.
    static Content& ContentOf(const NSWindow& window) { return static_cast<Content&>(*window.contentView()); }

    NSAutoreleasePool pool;
    NSApplication& app = *NSApplication::sharedApplication();

private:
    std::vector<NSWindow*> fWindows;
};

} // namespace

TEST_F(Window, FrameIncludesTheTitleBarAndChangesImmediately)
{
    // The constructor takes the rectangle of the content, but setFrame() the one with the title
    // bar. With 28 points above, the height of 108 that is set below leaves 80 for the content,
    // and the origin is the same for both.
    const struct {
        uint32_t mask;
        double above;
    } cases[] = { { NSBorderlessWindowMask, 0 }, { NSTitledWindowMask, 28 }, { kPlain, 28 } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.mask);
        NSWindow& window = Make(100, c.mask);
        EXPECT_EQ(window.frame(), (NSRect{ { 100, 100 }, { 100, 100 + c.above } }));
        for (const bool isShown : { false, true }) {
            if (isShown)
                window.orderFront();
            // The widths differ so that the size really changes in both rounds, hidden and shown.
            const double width = isShown ? 250 : 200;
            ContentOf(window).sizes.clear();
            window.setFrame({ { 50, 60 }, { width, 80 + c.above } });
            EXPECT_THAT(ContentOf(window).sizes, ElementsAre(NSSize{ width, 80 }));
            EXPECT_EQ(window.convertBaseToScreen({ 1, 2 }), (NSPoint{ 51, 62 }));
            Serve();
            EXPECT_EQ(window.frame(), (NSRect{ { 50, 60 }, { width, 80 + c.above } }));
        }
    }
    EXPECT_EQ(NSScreen::screens().front().frame.origin, NSPoint());
}

TEST_F(Window, OrderDependsOnLevelsAndChildren)
{
    NSWindow& a = Make(100);
    NSWindow& b = Make(100);
    NSWindow& child = Make(100);
    NSWindow& popup = Make(100, NSBorderlessWindowMask);
    // The popup is ordered to the front before the others and still ends up first, as levels count
    // before order.
    popup.setLevel(CGWindowLevelForKey(kCGStatusWindowLevelKey));
    for (NSWindow* window : { &popup, &a, &b })
        window->orderFront();
    EXPECT_THAT(NSWindowList(), ElementsAre(&popup, &b, &a));

    // The child hasn't been shown itself. Joining a visible parent shows it, directly in front of
    // that parent.
    b.addChildWindow(&child, NSWindowOrderingMode::Above);
    a.orderFront();
    EXPECT_THAT(NSWindowList(), ElementsAre(&popup, &a, &child, &b));
    b.orderFront();
    EXPECT_THAT(NSWindowList(), ElementsAre(&popup, &child, &b, &a));
    // Just b goes behind a, while its child keeps its place in front of both.
    b.orderWindow(NSWindowOrderingMode::Below, a.windowNumber());
    EXPECT_THAT(NSWindowList(), ElementsAre(&popup, &child, &a, &b));
    // From now on a has a higher level, so bringing b to the front stops behind it.
    a.setLevel(CGWindowLevelForKey(kCGFloatingWindowLevelKey));
    b.orderFront();
    EXPECT_THAT(NSWindowList(), ElementsAre(&popup, &a, &child, &b));

    b.setFrameOrigin({ 150, 90 });
    EXPECT_EQ(child.frame().origin, (NSPoint{ 150, 90 })) << "moves with its parent";
    b.orderOut();
    EXPECT_THAT(NSWindowList(), ElementsAre(&popup, &a));
}

TEST_F(Window, FloatingPanelsStayInFrontOfDocumentsButNotOfDialogs)
{
    NSWindow& first = Make(100);
    NSWindow& second = Make(300);
    NSWindow& dialog = Make(500);
    auto* const panel = new NSPanel({ { 120, 120 }, { 50, 50 } }, NSTitledWindowMask);
    panel->setFloatingPanel(true);
    Add(panel);
    panel->orderFront();
    first.makeKeyAndOrderFront();
    second.makeKeyAndOrderFront();
    EXPECT_THAT(NSWindowList(), ElementsAre(panel, &second, &first));
    // The panel is in front and has just been asked to be key, yet hiding the second document
    // hands both roles to the first one, not to the panel.
    panel->makeKeyWindow();
    second.orderOut();
    EXPECT_EQ(app.keyWindow(), &first);
    EXPECT_EQ(app.mainWindow(), &first);
    ModalSession* const session = app.beginModalSessionForWindow(&dialog);
    // Even ordering the panel to the front again during the session doesn't lift it above the
    // modal window.
    panel->orderOut();
    panel->orderFront();
    EXPECT_THAT(NSWindowList(), ElementsAre(&dialog, panel, &first));
    app.endModalSession(session);
}

TEST_F(Window, IsNotShownBeforeItHasAPosition)
{
    // Neither ordering the window at this far-off position nor giving it a proper frame afterwards
    // shows it. It takes another order to the front.
    NSWindow& window = Add(new NSWindow({ { -32000, -32000 }, { 1, 1 } }, kPlain));
    window.orderWindow(NSWindowOrderingMode::Below, 0);
    window.setFrame({ { 100, 100 }, { 100, 128 } });
    EXPECT_FALSE(window.isVisible());
    window.orderFront();
    EXPECT_TRUE(window.isVisible());
}

TEST_F(Window, ReportsWhichWindowIsKey)
{
    Delegate a("a"), b("b"), p("panel");
    NSWindow& first = Make(100);
    NSWindow& second = Make(300);
    NSWindow& panel = Add(new NSPanel({ { 500, 100 }, { 100, 100 } }, NSTitledWindowMask));
    first.setDelegate(&a);
    second.setDelegate(&b);
    panel.setDelegate(&p);
    gSteps.clear();

    first.makeKeyAndOrderFront();
    EXPECT_THAT(Steps(), ElementsAre("a key", "a main"));
    second.makeKeyAndOrderFront();
    EXPECT_THAT(Steps(), ElementsAre("a not key", "a not main", "b key", "b main"));
    panel.makeKeyAndOrderFront();
    // A panel takes the key state but leaves the main window as it is, so there is no "b not
    // main".
    EXPECT_THAT(Steps(), ElementsAre("b not key", "panel key"));
    EXPECT_EQ(app.mainWindow(), &second);

    // Typed text goes to the key window, whichever window the desktop has activated in the meantime.
    Serve();
    test::Type(u"x");
    Serve();
    EXPECT_THAT(ContentOf(panel).calls, ElementsAre("key"));
    EXPECT_THAT(Steps(), ElementsAre());

    // The point is inside the first window, whose content covers 100 to 200 in both directions.
    // The click makes it key and main and brings it to the front.
    test::Click({ 150, 150 });
    Serve();
    EXPECT_THAT(Steps(), ElementsAre("panel not key", "b not main", "a key", "a main"));
    EXPECT_EQ(NSWindowList().front(), &first);
    // runModal() doesn't return until the alert is answered, so Return has to be pressed by a
    // timer that fires within its event loop.
    NSTimer::scheduledTimerWithTimeInterval(0, false, [](NSTimer*) { test::PressKey(kCode_Return); });
    NSAlert::alertWithMessageText("Message", "OK", "", "", "")->runModal();
    EXPECT_THAT(Steps(), ElementsAre("a not key", "a key")) << "an alert is never the main window";
    first.orderOut();
    EXPECT_EQ(app.keyWindow(), &panel) << "the frontmost window";
    for (NSWindow* window : { &first, &second, &panel })
        window->setDelegate(nullptr);
}

TEST_F(Window, OnlyTheTopmostModalWindowGetsInput)
{
    NSWindow& main = Make(100);
    NSWindow& dialog = Make(300);
    NSWindow& question = Make(500);
    NSWindow& popup = Add(new NSPanel({ { 320, 120 }, { 50, 50 } }, NSBorderlessWindowMask));
    popup.setLevel(CGWindowLevelForKey(kCGStatusWindowLevelKey));
    popup.setWorksWhenModal(true);

    main.makeKeyAndOrderFront();
    ModalSession* outer = app.beginModalSessionForWindow(&dialog);
    popup.orderFront();
    EXPECT_EQ(app.keyWindow(), &dialog) << "popups never get the keyboard focus";
    test::Click({ 330, 130 });
    Serve();
    EXPECT_THAT(ContentOf(popup).calls, ElementsAre("in", "down"));
    popup.orderOut();

    ModalSession* inner = app.beginModalSessionForWindow(&question);
    // Aimed at the main window and the dialog, which are both blocked by the question now.
    for (const double x : { 150, 350 })
        test::Click({ x, 150 });
    test::Type(u"x");
    Serve();
    EXPECT_THAT(ContentOf(question).calls, ElementsAre("key"));
    EXPECT_THAT(ContentOf(dialog).calls, testing::Not(testing::Contains("down")));
    // A window that closes during its own run is hidden while it is still the modal window.
    question.orderOut();
    app.endModalSession(inner);
    EXPECT_EQ(app.keyWindow(), &dialog);
    test::Type(u"x");
    Serve();
    EXPECT_THAT(ContentOf(dialog).calls, testing::Contains("key"));
    app.endModalSession(outer);
    EXPECT_THAT(ContentOf(main).calls, ElementsAre());
}

TEST_F(Window, IsBlockedByAFilePanel)
{
    NSWindow& window = Make(100);
    window.makeKeyAndOrderFront();
    FSRef directory;
    ASSERT_EQ(FSPathMakeRef("/", &directory), noErr);
    const NSWindow* panel = nullptr;
    NSTimer::scheduledTimerWithTimeInterval(0, false, [&](NSTimer*) {
        panel = app.modalWindow();
        EXPECT_TRUE(dynamic_cast<NSTextView*>(app.keyWindow()->firstResponder()))
            << "editing commands must reach its text";
        EXPECT_EQ(app.keyWindow(), panel);
        EXPECT_EQ(NSWindowList().front(), panel);
        // The typed text replaces the suggested "x" instead of extending it, as the name checked
        // below is "new".
        test::Type(u"new");
        test::PressKey(kCode_Return);
    });
    NSSavePanel question;
    question.directory = directory;
    question.name = "x";
    FSRef folder;
    std::string name;
    ASSERT_TRUE(question.runModal(&folder, &name));
    EXPECT_EQ(name, "new");
    EXPECT_TRUE(panel);
    EXPECT_EQ(app.modalWindow(), nullptr);
    EXPECT_EQ(app.keyWindow(), &window);
}

TEST_F(Window, FilePanelStaysOpenIfTheTypedFolderIsMissing)
{
    NSTimer::scheduledTimerWithTimeInterval(0, false, [&](NSTimer*) {
        // The question about the missing folder comes up during the first Return, so its answer
        // has to be waiting before that.
        test::QueueAnswer({ 0, {} });
        test::Type(u"missing/a");
        test::PressKey(kCode_Return);
        // Selects the rejected text, so that "b" replaces it and the second Return can succeed.
        test::PressKey(kCode_A, NSCommandKeyMask);
        test::Type(u"b");
        test::PressKey(kCode_Return);
    });
    NSSavePanel panel;
    ASSERT_EQ(FSPathMakeRef("/", &panel.directory), noErr);
    FSRef folder;
    std::string name;
    EXPECT_TRUE(panel.runModal(&folder, &name));
    EXPECT_EQ(name, "b");
    EXPECT_EQ(test::LastQuestion().information, "/missing");
}

TEST_F(Window, AsksBeforeTheUserChangesIt)
{
    Delegate delegate("a");
    NSWindow& window = Make(100);
    window.setDelegate(&delegate);
    window.makeKeyAndOrderFront();
    Serve();
    gSteps.clear();

    // Two moves in quick succession count as one: the start is reported once, and the end once the
    // window has been still for a while.
    test::MoveWindow(window, { 120, 130 });
    test::MoveWindow(window, { 140, 150 });
    EXPECT_EQ(window.frame().origin, (NSPoint{ 140, 150 }));
    ServeFor(0.3);
    EXPECT_THAT(Steps(), ElementsAre("a will move", "a did move"));

    test::ResizeWindow(window, { 120, 200 });
    // The top edge stays at 150 + 128 = 278, so a height of 200 puts the origin at 278 - 200 = 78.
    // The content gets 200 - 28 = 172.
    EXPECT_EQ(window.frame(), (NSRect{ { 140, 78 }, { 150, 200 } })) << "the delegate chose the width";
    EXPECT_EQ(window.contentView()->frame().size, (NSSize{ 150, 172 }));
    ServeFor(0.3);
    EXPECT_THAT(Steps(), ElementsAre("a will resize", "a did resize"));

    window.setFrameOrigin({ 100, 100 });
    ServeFor(0.3);
    EXPECT_THAT(Steps(), ElementsAre()) << "changes by the program aren't reported";

    // The first attempt is refused and leaves just "a should close". The second goes through, and
    // the window gives up the key and main states after it has announced that it closes.
    delegate.mayClose = false;
    test::CloseWindow(window);
    EXPECT_TRUE(window.isVisible());
    delegate.mayClose = true;
    test::CloseWindow(window);
    EXPECT_FALSE(window.isVisible());
    EXPECT_THAT(
        Steps(), ElementsAre("a should close", "a should close", "a will close", "a not key", "a not main"));

    window.setDelegate(nullptr);
}

TEST_F(Window, CanAlwaysBeCancelledWhileItIsModal)
{
    Delegate delegate("a");
    // The mask doesn't make the window closable. While it is modal, a request to close it still
    // reaches the delegate, as a wish to cancel, and the window stays until the session is ended.
    NSWindow& window = Make(100, NSTitledWindowMask);
    window.orderFront();
    window.setDelegate(&delegate);
    ModalSession* const session = app.beginModalSessionForWindow(&window);
    gSteps.clear();
    test::CloseWindow(window);
    EXPECT_THAT(Steps(), ElementsAre("a wants cancel"));
    EXPECT_TRUE(window.isVisible());
    app.endModalSession(session);
    window.setDelegate(nullptr);
}

TEST_F(Window, WorksWithoutAContentView)
{
    Delegate delegate("a");
    NSWindow& window = Make(100);
    window.setDelegate(&delegate);
    // Takes away the content from Add(), so ContentOf() can't be used here. Keys and clicks have
    // no receiver now and must pass without harm.
    window.setContentView(nullptr);
    window.makeKeyAndOrderFront();
    EXPECT_EQ(window.firstResponder(), nullptr);
    test::Type(u"x");
    test::Click({ 150, 150 });
    Serve();
    delegate.mayClose = false;
    test::CloseWindow(window);
    EXPECT_TRUE(window.isVisible()) << "its delegate is still asked";
    window.setDelegate(nullptr);
}

/// Otherwise, the desktop could activate another program in between.
TEST_F(Window, ActivatesTheNextOneBeforeItDisappears)
{
    struct Delegate : NSWindowDelegate {
        void windowDidBecomeKey() override { wasThere = closing && test::IsShown(*closing); }
        NSWindow* closing = nullptr;
        bool wasThere = false;
    } delegate;
    NSWindow& next = Make(100);
    NSWindow& dialog = Make(300);
    next.makeKeyAndOrderFront();
    dialog.makeKeyAndOrderFront();
    // Set after both windows have been key, so that just the change caused by orderOut() is noted.
    next.setDelegate(&delegate);
    delegate.closing = &dialog;
    dialog.orderOut();
    EXPECT_TRUE(delegate.wasThere);
    EXPECT_FALSE(test::IsShown(dialog));
    next.setDelegate(nullptr);
}

/// Every callback can delete the window, with everything in it.
TEST(Callbacks, CanDeleteTheirWindow)
{
    struct Ender : NSWindowDelegate {
        void End()
        {
            // Clears the pointer before the release, so callbacks during the release can't release
            // the window a second time. The loop over the steps also reads it to see whether the
            // window is gone.
            if (NSWindow* const ended = std::exchange(window, nullptr)) {
                ended->setDelegate(nullptr);
                ended->release();
            }
        }
        void On(const char* call)
        {
            if (wanted == call)
                End();
        }
        void windowWillClose() override { On("will close"); }
        void windowDidResignKey() override { On("not key"); }
        void windowDidResignMain() override { On("not main"); }
        void windowDidBecomeKey() override { On("key"); }
        NSSize windowWillResize(const NSSize& size) override
        {
            On("will resize");
            return size;
        }
        void windowDidResize() override { On("did resize"); }

        NSWindow* window = nullptr;
        std::string wanted;
    };
    struct View : NSView {
        explicit View(Ender& ender)
            : ender(ender)
        {
        }
        void drawRect(const NSRect&) override { ender.On("draw"); }
        void geometryChanged() override { ender.On("geometry"); }
        void keyDown(NSEvent*) override { ender.On("key down"); }
        void scrollWheel(NSEvent*) override { ender.On("wheel"); }
        Ender& ender;
    };
    struct Field : NSTextField {
        Field(const NSRect& frame, Ender& ender)
            : NSTextField(frame)
            , ender(ender)
        {
        }
        void textDidChange() override { ender.On("text"); }
        bool textShouldEndEditing() override
        {
            ender.On("should end editing");
            return true;
        }
        bool becomeFirstResponder() override
        {
            ender.On("becomes first");
            return true;
        }
        Ender& ender;
    };
    NSApplication& app = *NSApplication::sharedApplication();
    for (const char* call : { "will close", "not key", "not main", "key", "will resize", "did resize", "draw",
             "geometry", "key down", "wheel", "text", "should end editing", "becomes first", "action" }) {
        SCOPED_TRACE(call);
        NSAutoreleasePool pool;
        Ender ender;
        auto* const window = new NSWindow({ { 100, 100 }, { 200, 100 } }, kPlain);
        auto* const view = new View(ender);
        auto* const field = new Field({ { 0, 0 }, { 100, 30 } }, ender);
        auto* const button = new NSButton({ { 100, 0 }, { 100, 30 } });
        button->setAction([&] { ender.On("action"); });
        window->setContentView(view);
        view->addSubview(field);
        view->addSubview(button);
        // From here on the views are held by the window, directly or through its content view, so
        // releasing the window deletes them too.
        for (NSObject* each : std::initializer_list<NSObject*>{ view, field, button })
            each->release();
        window->setDelegate(&ender);
        // Set last, because callbacks during the setup find wanted still empty and must not end
        // anything.
        ender.window = window;
        ender.wanted = call;

        // The content covers 100 to 300 by 100 to 200. The scroll at (150, 180) is above the
        // field, the click at (150, 110) inside it and the one at (250, 110) on the button. The
        // first text is typed before the field is clicked, the second goes into the field.
        const std::function<void()> steps[] = {
            [&] { window->makeKeyAndOrderFront(); },
            [&] { test::Type(u"x"); },
            [&] { test::Scroll({ 150, 180 }, 1); },
            [&] { test::Click({ 150, 110 }); },
            [&] { test::Type(u"x"); },
            [&] { window->makeFirstResponder(nullptr); },
            [&] { test::Click({ 250, 110 }); },
            [&] { test::ResizeWindow(*window, { 300, 300 }); },
            [&] { window->setFrame({ { 50, 50 }, { 300, 200 } }); },
            [&] { test::CloseWindow(*window); },
        };
        for (const auto& step : steps) {
            if (!ender.window)
                break;
            step();
            // The end of a resize is reported after a quiet while, so just this round has to wait.
            ServeFor(ender.wanted == "did resize" ? 0.25 : 0);
        }
        // The callback that was picked is what clears the pointer, so null shows that it really
        // came during the steps.
        EXPECT_EQ(ender.window, nullptr) << "it was never called";
        EXPECT_TRUE(app.windows().empty());
        EXPECT_EQ(app.keyWindow(), nullptr);
        EXPECT_EQ(app.mainWindow(), nullptr);
        ender.End();
    }
}

TEST(Screens, CanBeSimulated)
{
    test::SetScreens({ { 1440, 900 }, { 1000, 700 } });
    const auto displays = CGGetActiveDisplayList();
    ASSERT_EQ(displays.size(), 2);
    EXPECT_EQ(displays[0], CGMainDisplayID());
    EXPECT_EQ(CGDisplayBounds(displays[1]), (NSRect{ { 1440, 0 }, { 1000, 700 } }));
    // Display bounds count down from the top of the first screen, but screen frames count up from
    // its bottom. The tops are level, so the second screen starts at 900 - 700 = 200.
    EXPECT_EQ(NSScreen::screens()[1].frame, (NSRect{ { 1440, 200 }, { 1000, 700 } }));
}

TEST(Screens, CanHaveDifferentScalesWithoutCuttingOffWindowsOfFixedSize)
{
    test::SetScreens({ { 800, 800 }, { 900, 900 } });
    // Gives the factors in the order of the screens. The second one starts at x = 800, so at 1000
    // the window's 200 points take 200 * 1.5 = 300 pixels, and back at 100 they take 200 again.
    setenv("QT_SCREEN_SCALE_FACTORS", "1;1.5", 1);
    NSWindow& window = *new NSWindow({ { 100, 400 }, { 200, 100 } }, NSTitledWindowMask);
    Delegate delegate("window");
    window.setDelegate(&delegate);
    window.orderFront();
    for (const double x : { 1000, 100 }) {
        test::MoveWindow(window, { x, 400 });
        ServeFor(0.25);
        NSImage* picture = test::CreatePicture(window);
        EXPECT_EQ(picture->width, x > 800 ? 300 : 200);
        picture->release();
    }
    window.release();
}

TEST(Screens, CoordinatesStartAtTheFirstScreen)
{
    const std::string path = testing::TempDir() + "lumifuse-screens.json";
    std::ofstream(path) << R"({ "screens": [
        { "name": "1", "x": 1000, "y": 200, "width": 1440, "height": 900,
          "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 1 },
        { "name": "2", "x": 0, "y": 0, "width": 1000, "height": 700,
          "logicalDpi": 96, "logicalBaseDpi": 96, "dpr": 1 } ] })";
    // Has to be set before the displays are first asked for, as that makes the platform read the
    // file. The file can be removed after that.
    setenv("QT_QPA_PLATFORM", ("offscreen:configfile=" + path).c_str(), 1);
    const auto displays = CGGetActiveDisplayList();
    std::remove(path.c_str());
    ASSERT_EQ(displays.size(), 2);
    EXPECT_EQ(CGDisplayBounds(displays[0]), (NSRect{ { 0, 0 }, { 1440, 900 } }));
    // The configuration puts the first screen at (1000, 200), and positions are relative to it: 0
    // - 1000 and 0 - 200. Counted from the bottom of the first screen, the second one starts at
    // 900 + 200 - 700 = 400.
    EXPECT_EQ(CGDisplayBounds(displays[1]), (NSRect{ { -1000, -200 }, { 1000, 700 } }));
    EXPECT_EQ(NSScreen::screens()[0].frame, (NSRect{ { 0, 0 }, { 1440, 900 } }));
    EXPECT_EQ(NSScreen::screens()[1].frame, (NSRect{ { -1000, 400 }, { 1000, 700 } }));
}
