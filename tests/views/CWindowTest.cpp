/*
 * These tests drive windows through a simulated desktop: they post input or closures, let the
 * queue run, then compare the state of the windows and panes with what is expected. Small
 * subclasses of windows and panes stand in for real ones, and several of them write what happens
 * to one shared list of steps, which the tests about order compare as a whole. A modal run doesn't
 * return until its window ends, so whatever should happen during it has to be posted beforehand.
 * The tests cover geometry, clicks, keys, nested modal runs, palettes, failures and closing in the
 * middle of a hook.
 */
#include "TestWindow.h"

#include "app/CApplication.h"
#include "app/CCommandMessage.h"
#include "app/CDocument.h"
#include "app/DisposeLater.h"
#include "platform/desktop/NSApplication.h"
#include "views/CButtonControl.h"
#include "views/CDesktop.h"
#include "views/ControlInterfaces.h"
#include "views/ViewIds.h"
#include "views/windows/CDocumentWindow.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr uint32_t kFeatures = kWin_CanMove | kWin_CanClose | kWin_CanBullseye;

// Shared by all tests in the file and never reset automatically, so a test that compares the list
// has to clear it first.
std::vector<std::string> gSteps;

/// A modal dialog that records when it is disposed of.
struct Dialog : CWindow {
    // The default owner is looked up at each call, so a process has to exist before a dialog is
    // created without an owner.
    explicit Dialog(const char* name, uint32_t features = kFeatures, CExecutable* owner = CProcess::Get())
        : CWindow(owner, kWin_Dialog, features, At(100, 100, 300, 200), name, false)
        , name(name)
    {
    }
    // DestructWindow has to be called here and not left to the base class: once this destructor
    // has finished, virtual calls no longer reach DoDispose below, and the members are gone.
    ~Dialog() override { DestructWindow(); }

    void DoBuild() override
    {
        // The callback is optional, and what it throws passes straight through DoBuild to whoever
        // is opening the window.
        if (onBuild)
            onBuild();
    }
    void DoDispose() override { gSteps.push_back(name + " disposed"); }

    std::string name;
    std::function<void()> onBuild;
};

/// A stand-in for a push button.
struct Button : ColoredPane, CButtonControl, CWindowButton {
    // Buttons differ only in their left edge. A left of 200 gives the frame 200, 150, 260, 170 in
    // the parent's coordinates, so buttons at 20, 100 and 200 don't overlap.
    Button(CView& parent, int32_t left, CObjID id)
        : ColoredPane(parent, { left, 150, left + 60, 170 }, 0xDDDDDD, kView_TabStop)
        , CButtonControl(EButtonKind::Push)
    {
        CPane::ID(id);
        // The window keeps track of its push buttons separately from its panes, so this
        // registration has to be undone in the destructor.
        GetWindow()->AddPushButton(this);
    }
    ~Button() override
    {
        // A button can outlive its place in a window, in which case there is nothing to unregister
        // from.
        if (GetWindow())
            GetWindow()->RemovePushButton(this);
    }

    CObjID ID() const override { return CPane::ID(); }
    void ID(CObjID id) override { CPane::ID(id); }
    bool SimulatePress() override
    {
        // The name is recorded before the callback runs, so the list stays in order even if the
        // callback records steps of its own.
        gSteps.push_back(std::string(ID().GetNameString().View()) + " pressed");
        if (onPress)
            onPress();
        return true;
    }
    EButtonValue GetValue() const override { return EButtonValue::Off; }
    void SetValue(EButtonValue) override { }

    bool IsOKButton() const override { return isOK; }
    bool IsCancelButton() const override { return isCancel; }
    void SetOKButton(bool on) override { isOK = on; }
    void SetCancelButton(bool on) override { isCancel = on; }
    // Only remembers the state, which lets a test see which button the window currently marks as
    // the default.
    void SetDefaultState(bool on) override { looksDefault = on; }
    CPane& ButtonPane() override { return *this; }
    CButtonControl& ButtonControl() override { return *this; }

    bool isOK = false;
    bool isCancel = false;
    bool looksDefault = false;
    std::function<void()> onPress;
};

} // namespace

// Closing destroys the native window but not the CWindow, which has to remember its position and
// size for the next time it opens.
TEST(CWindow, ReopensWhereItWasClosed)
{
    TestDesktop process;
    // At takes left, top, width and height, whereas CRectL takes four edges: At(100, 120, 300,
    // 200) becomes 100, 120, 400, 320.
    CWindow window(&process, kWin_Document, kWin_AllFeatures, At(100, 120, 300, 200), "window", false);
    window.SetTitle("Window");
    window.Open();
    EXPECT_EQ(window.GetDesktopBounds(), CRectL(100, 120, 400, 320));
    EXPECT_EQ(window.GetView().Size(), CPointL(300, 200));
    // The global frame includes the title bar, so it shares the bottom edge with the content but
    // starts above its top at 120.
    EXPECT_EQ(window.GetGlobalFrame().bottom, 320);
    EXPECT_LT(window.GetGlobalFrame().top, 120) << "the title bar";
    EXPECT_EQ(window.Title(), CString("Window"));
    window.Move({ 50, 60 });
    window.Size(400, 100);
    window.Close();
    EXPECT_EQ(window.GetOSWindow(), nullptr);
    window.Open();
    // Moving to 50, 60 and sizing to 400 by 100 gives the right edge 50 + 400 = 450 and the bottom
    // edge 60 + 100 = 160.
    EXPECT_EQ(window.GetDesktopBounds(), CRectL(50, 60, 450, 160)) << "where it was closed";
}

// The pane created first lies in front. Clicks are recorded in the coordinates of the pane that
// receives them.
TEST(CWindow, SendsClicksToTheFrontPaneThatAcceptsThem)
{
    TestDesktop process;
    CWindow window(&process, kWin_Document, kFeatures, At(100, 100, 300, 200), "window", false);
    // Building the window first lets panes be added before it opens.
    window.BuildWindow();
    auto* front = new ColoredPane(window, { 10, 10, 60, 60 }, 0xCC3333);
    auto* back = new ColoredPane(window, { 40, 40, 160, 160 }, 0x3333CC);
    // Lies inside the back pane, which should get the clicks that this one ignores.
    auto* deaf = new ColoredPane(*back, { 80, 80, 100, 100 }, 0x33CC33, kView_IgnoreMouseEvents);
    window.Open();
    // The point 50, 50 is inside both panes, and the front one gets it as 50 - 10 = 40. The next
    // point, 70, 70, is outside the front pane, so the back one gets it as 70 - 40 = 30.
    platform::test::Click(OnScreen(window, { 50, 50 }));
    platform::test::Click(OnScreen(window, { 70, 70 }));
    // The point 5, 5 in the deaf pane is 80 + 5 = 85 in the back pane, its parent.
    platform::test::Click(OnScreen(*deaf, { 5, 5 }));
    Serve();
    EXPECT_THAT(front->clicks, ElementsAre(CPointL(40, 40)));
    EXPECT_THAT(back->clicks, ElementsAre(CPointL(30, 30), CPointL(85, 85)));
    EXPECT_THAT(deaf->clicks, IsEmpty());
}

// The click has to arrive in both cases, but the pane may only end up with the focus if the window
// allows it.
TEST(CWindow, AcceptsClicksBeforeAnyOfItsPanesHasTheFocus)
{
    TestDesktop process;
    const struct {
        const char* what;
        uint32_t features;
        uint32_t options;
    } cases[] = {
        { "the pane takes the focus", kWin_CanTarget, kView_Bullseye },
        { "the window can't have it", kWin_NoFeatures, kView_Bullseye | kView_NoFocusOnClick },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CWindow window(&process, kWin_Dialog, c.features, At(100, 100, 200, 100), "test/window", false);
        window.Open();
        // Added after opening, so the window opens without any pane that could take the focus.
        auto* pane = new ColoredPane(window, { 0, 0, 50, 50 }, 0, c.options);
        Serve();
        platform::test::Click(OnScreen(*pane, { 5, 5 }));
        Serve();
        EXPECT_EQ(pane->clicks.size(), 1u);
        // True for the first case only, since the second window has no features at all.
        EXPECT_EQ(pane->IsBullseye(), c.features == kWin_CanTarget);
        window.Close();
    }
}

// Return presses the default button and Escape the cancel button. The default follows the focus,
// so after a Tab, Return presses whichever button has just been reached.
TEST(CWindow, HandlesReturnEscapeAndTab)
{
    TestDesktop process;
    Dialog dialog("dialog");
    dialog.BuildWindow();
    auto* ok = new Button(dialog, 200, "OK");
    auto* cancel = new Button(dialog, 100, "Cancel");
    auto* other = new Button(dialog, 20, "Other");
    dialog.SetDefaultOKButton(ok);
    dialog.SetDefaultCancelButton(cancel);
    dialog.Open();
    Serve();
    EXPECT_TRUE(ok->IsBullseye());
    EXPECT_TRUE(ok->looksDefault);
    // Drops what earlier tests have left in the list.
    gSteps.clear();
    // Each key is served before the next one is sent, because Return depends on the focus that the
    // preceding Tab has moved.
    const auto press = [](uint16_t key, uint32_t modifiers = 0) {
        platform::test::PressKey(key, modifiers);
        platform::test::ReleaseKey(key, modifiers);
        Serve();
    };
    press(kCode_Return);
    press(kCode_Escape);
    press(kCode_Tab);
    // Two tabs lead from OK past Cancel to Other. The next Tab wraps around to OK, and Shift-Tab
    // goes back from there to Other.
    press(kCode_Tab);
    EXPECT_TRUE(other->IsBullseye());
    EXPECT_TRUE(other->looksDefault);
    EXPECT_FALSE(ok->looksDefault);
    press(kCode_Return);
    press(kCode_Tab);
    press(kCode_Return);
    press(kCode_Tab, platform::NSShiftKeyMask);
    press(kCode_Return);
    EXPECT_THAT(
        gSteps, ElementsAre("OK pressed", "Cancel pressed", "Other pressed", "OK pressed", "Other pressed"));
}

// Each posted closure runs inside the modal run started just after it was posted, so the closures
// nest as the dialogs do. Both ways of ending the upper dialog have to give the same order.
TEST(CWindow, ModalRunsCanBeNested)
{
    TestDesktop process;
    auto& application = *platform::NSApplication::sharedApplication();
    void (*const ways[])(CWindow&)
        = { [](CWindow& window) { window.SetClosing(true); }, [](CWindow& window) { window.Close(); } };
    for (const auto end : ways) {
        gSteps.clear();
        // Capturing by reference works because RunQueue below finishes within the same pass of the
        // loop, while the captured variables still exist.
        Post([&] {
            Dialog lower("lower");
            // Has to be posted before lower.Run(), which doesn't return until the dialog has
            // ended.
            Post([&] {
                EXPECT_EQ(application.modalWindow(), lower.GetOSWindow());
                EXPECT_EQ(CExecutable::GetRunning(), &lower);
                Dialog upper("upper");
                Post([&] {
                    EXPECT_EQ(application.modalWindow(), upper.GetOSWindow());
                    // Both dialogs cover 100, 100 to 400, 300, so the point lies in each of them
                    // and the upper one has to win.
                    EXPECT_EQ(CWindow::WindowFromPoint({ 150, 150 }), &upper);
                    EXPECT_TRUE(CDesktop::Get()->InModalState());
                    // The lower dialog can't end before the upper one.
                    lower.SetClosing(true);
                    // Posted and not called directly, so that the lower dialog's request to close
                    // is already pending when the upper one ends.
                    Post([&] { end(upper); });
                });
                upper.Run();
                gSteps.push_back("upper ended");
                // The lower dialog was asked to close first but has to stay open until control
                // returns to its own run.
                EXPECT_TRUE(lower.IsOpen());
            });
            lower.Run();
            gSteps.push_back("lower ended");
        });
        process.RunQueue();
        // Each dialog is disposed of before its Run returns, and the upper one is completely
        // finished before the lower one starts to go.
        EXPECT_THAT(gSteps, ElementsAre("upper disposed", "upper ended", "lower disposed", "lower ended"));
        EXPECT_FALSE(CDesktop::Get()->InModalState());
        EXPECT_EQ(application.modalWindow(), nullptr);
        EXPECT_THAT(Alerts(), IsEmpty());
    }
}

// A plain document window is run between two modal dialogs. Each closure ends its window only
// after the run above it has returned, so the three end from top to bottom.
TEST(CWindow, CanRunAboveAModalWindow)
{
    TestDesktop process;
    gSteps.clear();
    Post([&] {
        Dialog lower("lower");
        Post([&] {
            CWindow upper(&process, kWin_Document, kFeatures, At(150, 150, 100, 100), "upper", false);
            Post([&] {
                Dialog top("top");
                Post([&] {
                    // The point 200, 200 lies in all three windows: the dialogs span 100 to 400 by
                    // 100 to 300, and the document 150 to 250 both ways.
                    EXPECT_EQ(CWindow::WindowFromPoint({ 200, 200 }), &top);
                    top.SetClosing(true);
                });
                top.Run();
                upper.SetClosing(true);
            });
            upper.Run();
            gSteps.push_back("upper ended");
            lower.SetClosing(true);
        });
        lower.Run();
    });
    process.RunQueue();
    // The upper window is a plain CWindow that doesn't record its disposal, so only the end of its
    // run appears in the list.
    EXPECT_THAT(gSteps, ElementsAre("top disposed", "upper ended", "lower disposed"));
}

// Opens three overlapping windows, one of them hidden, and checks which one each combination of
// search flags finds. The search yields a native window, which is then mapped back to its CWindow.
TEST(CWindow, IsFoundAmongNativeWindows)
{
    TestDesktop process;
    CWindow document(&process, kWin_Document, kFeatures, At(100, 100, 300, 200), "document", false);
    CWindow palette(&process, kWin_Palette, kFeatures, At(150, 150, 100, 100), "palette", false);
    CWindow hidden(
        &process, kWin_Document, kFeatures | kWin_OpenHidden, At(100, 100, 300, 200), "hidden", false);
    for (CWindow* window : { &document, &palette, &hidden })
        window->Open();
    Serve();
    const struct {
        const char* what;
        uint32_t which;
        CWindow* window;
    } cases[] = {
        { "in front", kFind_Front | kFind_NoPopups, &palette },
        { "in front, as a document", kFind_Front | kFind_Plain, &document },
        { "at the back", kFind_OnScreen | kFind_NoPopups, &document },
        { "not on the screen", kFind_FrontFirst | kFind_NoPopups, &hidden },
        { "none of that kind", kFind_Front | kFind_Modal, nullptr },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(CWindow::OSWinToWindow(CWindow::FindMacWindow(c.which)), c.window);
    }
}

// A palette stays active while a document is the key window, and only a modal state deactivates
// it, until that state is left.
TEST(CWindow, KeepsPalettesActiveWhileADocumentHasTheFocus)
{
    TestDesktop process;
    CWindow document(&process, kWin_Document, kFeatures, At(100, 100, 300, 200), "document", false);
    CWindow palette(&process, kWin_Palette, kFeatures, At(450, 100, 100, 100), "palette", false);
    document.Open();
    palette.Open();
    // A drag by no distance is enough to make the clicked window the key window.
    Drag(palette, { 50, 50 }, {});
    // An assertion that stops the test, as the checks below mean nothing if the palette never had
    // the keyboard.
    ASSERT_TRUE(palette.GetOSWindow()->isKeyWindow());
    Drag(document, { 50, 50 }, {});
    ASSERT_TRUE(document.GetOSWindow()->isKeyWindow());
    EXPECT_TRUE(palette.IsActive());
    CDesktop::Get()->EnterModalState();
    EXPECT_FALSE(palette.IsActive());
    CDesktop::Get()->LeaveModalState();
    EXPECT_TRUE(palette.IsActive());
}

// The palette lacks kWin_CanBullseye, so no click in it should take the keyboard away from the
// document, whichever button is used.
TEST(CWindow, KeepsTheKeyboardWhenThereIsNothingToTypeIntoInTheClickedPalette)
{
    // Declared first and therefore destroyed last, after the windows, the application and the
    // resources.
    const platform::NSAutoreleasePool pool;
    const PluginResources resources;
    CApplication application;
    CWindow palette(&application, kWin_Palette, kWin_CanMove, At(450, 100, 100, 100), "palette", false);
    CWindow document(&application, kWin_Document, kFeatures, At(100, 100, 300, 200), "document", false);
    palette.Open();
    // Opened after the palette, so that the document starts out with the keyboard.
    document.Open();
    for (const int button : { 0, 1 }) {
        platform::test::PressMouse(OnScreen(palette, { 50, 50 }), button);
        platform::test::ReleaseMouse(OnScreen(palette, { 50, 50 }), button);
        Serve();
        EXPECT_TRUE(document.GetOSWindow()->isKeyWindow()) << "after a click with button " << button;
    }
}

// One palette deletes another and then throws, all while the desktop is going through its palettes
// to deactivate them. That pass has to survive both the missing window and the error.
TEST(CWindow, PalettesCanDeleteEachOtherOrFailWhenADialogOpens)
{
    struct Palette : CWindow {
        explicit Palette(int32_t x)
            : CWindow(CProcess::Get(), kWin_Palette, kFeatures, At(x, 100, 100, 100), "palette", false)
        {
        }
        ~Palette() override { DestructWindow(); }
        void DoDeactivate() override
        {
            CWindow::DoDeactivate();
            // The callback is taken out of the member before it is called, so it runs once at
            // most, and later deactivations do nothing extra.
            if (const auto act = std::exchange(onDeactivate, nullptr))
                act();
        }
        std::function<void()> onDeactivate;
    };
    TestDesktop process;
    auto behind = std::make_unique<Palette>(100);
    Palette front(300);
    behind->Open();
    front.Open();
    front.onDeactivate = [&] {
        behind.reset();
        throw CError("failed", false, true);
    };
    CDesktop::Get()->EnterModalState();
    EXPECT_EQ(behind, nullptr);
    CDesktop::Get()->LeaveModalState();
    EXPECT_TRUE(front.IsActive());
    // The error has to be reported as a single alert and must not come out of EnterModalState,
    // which would end the test.
    EXPECT_THAT(Alerts(), testing::SizeIs(1));
}

// The palette is the key window, so it gets the key press, yet the cursor belongs to the pane
// under the mouse in the other window. That pane has to be told about the modifier.
TEST(CWindow, ShowsTheCursorForHeldKeysWhileAPaletteHasTheFocus)
{
    struct Canvas : ColoredPane {
        using ColoredPane::ColoredPane;
        // Keeps only the modifiers of the latest call, so the final check sees the state after the
        // Option key went down.
        void SetCursor(const CMouseState& state) override { mods = state.Mods(); }
        CKeyboardMod mods;
    };
    TestDesktop process;
    CWindow document(&process, kWin_Document, kFeatures, At(100, 100, 300, 200), "document", false);
    CWindow palette(&process, kWin_Palette, kFeatures, At(450, 100, 100, 100), "palette", false);
    document.BuildWindow();
    auto* canvas = new Canvas(document, { 0, 0, 300, 200 }, 0xFFFFFF);
    document.Open();
    palette.Open();
    Drag(palette, { 50, 50 }, {});
    ASSERT_TRUE(palette.GetOSWindow()->isKeyWindow());
    // The mouse has to be over the canvas before the key is pressed, or the canvas wouldn't be
    // asked for a cursor.
    platform::test::MoveMouse(OnScreen(*canvas, { 50, 50 }));
    Serve();
    platform::test::PressKey(platform::kCode_Option, platform::NSAlternateKeyMask);
    Serve();
    EXPECT_TRUE(canvas->mods.Option());
    EXPECT_EQ(CView::GetMouseView(), canvas);
}

// A pane's click handler ends the dialog that contains the pane, either by a request or
// immediately, and then still uses the pane.
TEST(CWindow, CanCloseInTheHooksOfItsPanes)
{
    TestDesktop process;
    const struct {
        const char* what;
        void (*end)(CWindow& window);
    } cases[] = {
        { "asks to be closed", [](CWindow& window) { window.SetClosing(true); } },
        { "closes at once", [](CWindow& window) { window.Close(); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Post([&] {
            Dialog dialog("dialog");
            dialog.onBuild = [&] {
                auto* pane = new ColoredPane(dialog, { 0, 0, 300, 200 }, 0x888888);
                // The pane pointer is captured by value because the handler runs long after the
                // build callback and its local variable are gone.
                pane->onClick = [&c, &dialog, pane] {
                    c.end(dialog);
                    // The pane still exists, although its window may be gone.
                    pane->color = 0;
                };
            };
            Post([&] { platform::test::Click(OnScreen(dialog, { 50, 50 })); });
            dialog.Run();
            // Checked while the dialog object still exists, so it is the end of the run that has
            // removed the panes, not the destructor.
            EXPECT_EQ(dialog.ChildCount(), 0u);
        });
        process.RunQueue();
    }
    EXPECT_THAT(Alerts(), IsEmpty());
}

// The window closes itself as soon as it hears that one of its panes is being disposed of, so
// closing starts while that pane is on its way out.
TEST(CWindow, CanCloseWhenAPaneIsDisposedOf)
{
    struct Closing : CWindow {
        Closing()
            : CWindow(CProcess::Get(), kWin_Document, kFeatures, At(100, 100, 300, 200), "closing", false)
        {
        }
        ~Closing() override { DestructWindow(); }
        bool HandleCommand(const CCommandMessage& message) override
        {
            if (message.ID() == kMsg_DisposePane)
                Close();
            return true;
        }
    };
    TestDesktop process;
    for (const bool isAtOnce : { true, false }) {
        SCOPED_TRACE(isAtOnce);
        Closing window;
        window.BuildWindow();
        auto* pane = new ColoredPane(window, { 0, 0, 10, 10 }, 0);
        // A second pane, so that closing still has something to remove besides the pane that
        // started it.
        new ColoredPane(window, { 0, 0, 10, 10 }, 0);
        window.Open();
        if (isAtOnce)
            delete pane;
        else
            DisposeLater(pane);
        // Nothing is served before this check, so the window has to be closed by the time delete
        // or DisposeLater returns.
        EXPECT_TRUE(window.IsClosed());
        EXPECT_EQ(window.ChildCount(), 0u);
    }
}

// Moves a page with its children between two open windows and follows one child through it,
// checking that the page's OK button changes windows too.
TEST(CWindow, PanesCanMoveToAnotherWindow)
{
    struct Recorder : ColoredPane {
        using ColoredPane::ColoredPane;
        void DoShow() override { Tell("show"); }
        void DoHide() override { Tell("hide"); }
        void DoActivate() override { Tell("activate"); }
        void DoDeactivate() override { Tell("deactivate"); }
        void FixupSystemControls() override { Tell("fix"); }
        void Tell(const char* what)
        {
            // Empty while the pane belongs to no window, so a hook called between the two windows
            // is recorded as plain "fix", and one called in the first as "fix in first".
            const std::string place = GetWindow() ? " in " + std::string(GetWindow()->Title().View()) : "";
            gSteps.push_back(what + place);
        }
    };
    TestDesktop process;
    CWindow first(&process, kWin_Document, kFeatures, At(100, 100, 300, 200), "first", false);
    CWindow second(&process, kWin_Document, kFeatures, At(100, 400, 300, 200), "second", false);
    first.SetTitle("first");
    second.SetTitle("second");
    second.Open();
    first.BuildWindow();
    auto* page = new ColoredPane(first, { 0, 0, 300, 200 }, 0x888888);
    auto* button = new Button(*page, 10, "OK");
    button->isOK = true;
    new Recorder(*page, { 0, 0, 10, 10 }, 0);
    // Opened last, which makes this the active window. The second one isn't active when the page
    // arrives, so no "activate" is expected.
    first.Open();
    Serve();
    gSteps.clear();
    // Takes the page out of the first window as well, so no separate removal is needed.
    second.AppendChild(page);
    EXPECT_EQ(first.ChildCount(), 0u);
    EXPECT_THAT(gSteps,
        ElementsAre("deactivate in first", "hide in first", "fix", "show in second", "fix in second"));
    EXPECT_EQ(first.GetOKButton(), nullptr);
    second.Select();
    Serve();
    EXPECT_EQ(second.GetOKButton(), button);
}

// The build callback fails after it has already added a pane. Opening has to undo everything,
// including the pane, and leave a window that can be opened again.
TEST(CWindow, CleansUpIfBuildingFails)
{
    TestDesktop process;
    Dialog dialog("dialog");
    dialog.onBuild = [&] {
        new ColoredPane(dialog, { 0, 0, 10, 10 }, 0);
        throw CError("build", "", false, true);
    };
    EXPECT_THROW(dialog.Open(), CError);
    EXPECT_EQ(dialog.GetOSWindow(), nullptr);
    EXPECT_EQ(dialog.ChildCount(), 0u);
    EXPECT_FALSE(CDesktop::Get()->InModalState());
    // Without the failing callback, the same dialog object has to open normally at its original
    // position.
    dialog.onBuild = nullptr;
    dialog.Open();
    EXPECT_EQ(dialog.GetDesktopBounds(), CRectL(100, 100, 400, 300));
}

// Settings made before opening have to wait: the desktop enters the modal state only in Open.
TEST(CWindow, DoesNotChangeTheDesktopsStateBeforeItOpens)
{
    TestDesktop process;
    {
        // The inner scope destroys the window while it is still open, which has to take the
        // desktop out of the modal state.
        CWindow window(&process, kWin_Document, kWin_CanMove, At(100, 100, 300, 200), "early", false);
        window.SetModal(true);
        window.Show();
        window.FullScreen(false);
        EXPECT_FALSE(CDesktop::Get()->InModalState());
        window.Open();
        EXPECT_TRUE(CDesktop::Get()->InModalState());
        EXPECT_TRUE(window.GetOSWindow()->isVisible());
    }
    EXPECT_FALSE(CDesktop::Get()->InModalState());
    EXPECT_FALSE(CDesktop::Get()->InFullScreenState());
}

// Tries to close a document's window and a window without a document, each twice. The first
// attempt is refused and the second accepted.
TEST(CWindow, StaysUntilWhoeverIsAskedAgreesToClose)
{
    const platform::NSAutoreleasePool pool;
    const PluginResources resources;
    CApplication application;
    struct AskedDocument : CDocument {
        using CDocument::CDocument;
        CWindow* GetDocumentWindow() const override { return window.get(); }
        bool ConfirmClose() override { return ask(); }

        std::function<bool()> ask;
        // Declared after the callback, so it is destroyed before it.
        std::unique_ptr<CWindow> window
            = std::make_unique<CDocumentWindow>(this, kFeatures, At(100, 100, 300, 200), "window", true);
    } document("document", true);
    struct AskedWindow : CWindow {
        using CWindow::CWindow;
        ~AskedWindow() override { DestructWindow(); }
        // The callback is asked only if the base class agrees, so a refusal there wouldn't count
        // as a question.
        bool ConfirmClose() override { return CWindow::ConfirmClose() && ask(); }

        std::function<bool()> ask;
    } alone(&application, kWin_Document, kFeatures, At(500, 100, 300, 200), "alone", true);

    int questions = 0;
    // Counts the questions and agrees to every second one: 1 % 2 is 1, so the first answer is no,
    // and 2 % 2 is 0, so the second is yes. Both windows share the count.
    document.ask = alone.ask = [&] { return ++questions % 2 == 0; };
    for (CWindow* const window : { document.window.get(), static_cast<CWindow*>(&alone) }) {
        for (const bool agrees : { false, true }) {
            Post([=] {
                window->BecomeBullseye();
                // As text fields do when they lose the focus
                window->GetOSWindow()->makeFirstResponder(nullptr);
                window->GetOSWindow()->performClose();
            });
            // The loop variables are captured by value because these closures only run in
            // application.Run, after the loops have ended. The count is captured by reference to
            // see its value at that time.
            Post([&, window, agrees] {
                EXPECT_EQ(questions, agrees ? 2 : 1) << window->ID().GetNameString().View();
                // The native window is only touched if the window is open, since a closed one has
                // none.
                EXPECT_EQ(window->IsOpen() && window->GetOSWindow()->isVisible(), !agrees);
            });
        }
        // Posted like the rest, so the count is reset between the two windows and not while the
        // closures are still being queued.
        Post([&] { questions = 0; });
    }
    // Goes last in the queue, so that all the attempts to close have been made before the
    // application ends.
    Post([&] { application.Close(); });
    application.Run();
}

// Creating the application and the window has to work without a display. Only opening the window
// fails, with an error that can be caught.
TEST(CWindow, CannotBeOpenedByAProgramWithoutADisplay)
{
    // Cleared before the application is created, so that neither a chosen Qt platform nor an X11
    // or Wayland display is named when it starts.
    for (const char* name : { "QT_QPA_PLATFORM", "DISPLAY", "WAYLAND_DISPLAY" })
        unsetenv(name);
    const platform::NSAutoreleasePool pool;
    CApplication program;
    CWindow window(&program, kWin_Document, kFeatures, At(100, 100, 300, 200), "window", false);
    EXPECT_THROW(window.Open(), CError);
    EXPECT_FALSE(window.IsOpen());
}
