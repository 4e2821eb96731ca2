/*
 * Checks where windows end up on the screen, how they change their state and what they report.
 * Placed notes the move and size messages that it gets, while the tests drive the window, the
 * process and the desktop directly or move the platform's window. TestDesktop comes first in each
 * test, so that it is there before the windows and outlasts them. Where a window has to return to
 * its place, the bounds are kept from before the change.
 */
#include "TestWindow.h"

#include "app/CValueMessage.h"
#include "views/CDesktop.h"
#include "views/ViewIds.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

namespace {

/// A window on a screen of 800 × 800 without a menu bar
struct Placed : CWindow {
    explicit Placed(uint32_t features = kWin_AllFeatures, int32_t kind = kWin_Document)
        : CWindow(CProcess::Get(), kind, features, At(100, 100, 300, 200), "placed", false)
    {
    }
    ~Placed() override { DestructWindow(); }

    bool HandleValue(const CValueMessage& message) override
    {
        // The action goes in as its number, so the expected texts depend on the values of that
        // type. An ID other than kMsg_WindowMove is noted as a size.
        values.push_back(
            (message.ID() == kMsg_WindowMove ? "move " : "size ") + std::to_string(int(message.Action())));
        return true;
    }

    std::vector<std::string> values;
};

} // namespace

TEST(CWindow, StaysOnTheScreen)
{
    TestDesktop process;
    Placed window;
    window.Open();
    const CRectL screen = window.GetScreenBounds(EMonitor::Main);
    // The height of the frame above the content. The bounds are those of the content, so at the
    // top of the screen they start here and not at 0.
    const int32_t title = -window.GetFrameDelta().top;
    // A window that fits keeps its size when it is moved back, 200 × 100 here. For one that is too
    // large, shrinks decides: with true it is cut at the screen, with false it goes to 0 and hangs
    // over on the right, 2000 - 10 = 1990 wide.
    const struct {
        const char* what;
        CRectL bounds;
        bool shrinks;
        CRectL confirmed;
    } cases[] = {
        { "inside", { 50, 60, 250, 160 }, true, { 50, 60, 250, 160 } },
        { "too small", { 50, 60, 55, 65 }, true, { 50, 60, 66, 76 } },
        { "beyond the right and the bottom", { 700, 750, 900, 850 }, false,
            { screen.right - 200, screen.bottom - 100, screen.right, screen.bottom } },
        { "beyond the left and the top", { -50, -50, 150, 50 }, false, { 0, title, 200, title + 100 } },
        { "too large", { 0, 60, 2000, 160 }, true, { 0, 60, screen.right, 160 } },
        { "too large, and stays so", { 10, 60, 2000, 160 }, false, { 0, 60, 1990, 160 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        window.Position(c.bounds);
        window.ConfirmOnScreen(c.shrinks);
        EXPECT_EQ(window.GetDesktopBounds(), c.confirmed);
    }
}

TEST(CWindow, OpensOnTheScreenDespiteInvalidRecords)
{
    TestDesktop process;
    const CRectL screen = CDesktop::Get()->GetMonitorsBounds();
    // So close to the limit that adding more than 5 overflows, and that the width from -kFar to
    // kFar doesn't fit into 32 bits.
    constexpr int32_t kFar = INT32_MAX - 5;
    const struct {
        const char* what;
        CWindowState state;
        bool isKept;
    } cases[] = {
        { "as it was left", At(-100, 60, 300, 200), true },
        { "huge", At(10, 60, 40000, 40000), false },
        { "at the end of all numbers", { kWinState_Normal, { kFar, kFar, INT32_MAX, INT32_MAX } }, false },
        { "from end to end", { kWinState_Normal, { -kFar, -kFar, kFar, kFar } }, false },
        { "upside down", { kWinState_Normal, { kFar, kFar, -kFar, -kFar } }, false },
        { "a huge screen", { kWinState_FullScreen, {}, { -kFar, 5, kFar, 9 } }, false },
        { "a first size", { 0, { kFar, kFar }, { kFar, kFar } }, false },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Placed window;
        // Set before BuildWindow, which places the window from this record; hence a new window for
        // each case.
        window.SetWindowState(c.state);
        window.BuildWindow();
        const CRectL frame = window.GetGlobalFrame();
        if (c.isKept) {
            // Partly off the screen is still accepted, exactly as recorded.
            EXPECT_EQ(window.GetDesktopBounds(), c.state.fLast);
        } else {
            EXPECT_TRUE(CRegion(screen).Contains(frame));
        }
    }
}

TEST(CWindow, CanFillTheScreenAndReturn)
{
    TestDesktop process;
    Placed window;
    window.Open();
    const CRectL bounds = window.GetDesktopBounds();
    const CRectL screen = CDesktop::Get()->GetMainMonitor().GetBounds();
    window.FullScreen(true);
    EXPECT_TRUE(CDesktop::Get()->InFullScreenState());
    EXPECT_EQ(window.GetDesktopBounds(), screen);
    window.Close();
    // Closing ends the full screen state of the desktop, but the window remembers its own.
    EXPECT_FALSE(CDesktop::Get()->InFullScreenState());
    window.Open();
    EXPECT_TRUE(window.IsFullScreen()) << "the same as when it was closed";
    EXPECT_EQ(window.GetDesktopBounds(), screen);
    window.ToggleScreen(true);
    EXPECT_FALSE(CDesktop::Get()->InFullScreenState());
    // The bounds from before FullScreen have survived Close and Open.
    EXPECT_EQ(window.GetDesktopBounds(), bounds);
}

TEST(CWindow, ReportsMovesAndSizeChanges)
{
    TestDesktop process;
    Placed window;
    window.Open();
    Serve();
    window.values.clear();
    // The desktop needs a moment to notice that the user has finished.
    const auto finish = [&] {
        while (window.IsMoving() || window.IsResizing())
            Serve();
    };
    platform::test::MoveWindow(*window.GetOSWindow(), { 150, 150 });
    finish();
    EXPECT_THAT(window.values, ElementsAre("move 6", "move 8", "move 2"));
    window.values.clear();
    // Below the minimum, so the window ends at GetMinSize. No move is reported with it.
    platform::test::ResizeWindow(*window.GetOSWindow(), { 5, 5 });
    finish();
    EXPECT_THAT(window.values, ElementsAre("size 6", "size 8", "size 2"));
    EXPECT_EQ(window.GetView().Size(), window.GetMinSize());
}

TEST(CWindow, ZoomsAndCollapses)
{
    TestDesktop process;
    Placed window;
    window.Open();
    Serve();
    const CRectL bounds = window.GetDesktopBounds();
    window.Zoom();
    EXPECT_TRUE(window.IsZoomed());
    EXPECT_GT(window.GetView().Width(), bounds.Width());
    window.Normalize();
    EXPECT_EQ(window.GetDesktopBounds(), bounds);
    window.Collapse();
    Serve();
    EXPECT_TRUE(window.IsCollapsed() && window.IsMinimized());
    window.Normalize();
    Serve();
    EXPECT_TRUE(window.IsNormalized());
    EXPECT_EQ(window.GetDesktopBounds(), bounds);

    CRectL zoomed;
    // False, but zoomed is filled all the same; the result tells whether the window already has
    // these bounds.
    EXPECT_FALSE(window.GetZoomBounds(zoomed));
    window.Position(zoomed);
    EXPECT_TRUE(window.GetZoomBounds(zoomed)) << "already zoomed";
}

TEST(CWindow, HasASizeBoxOnlyWithTheFeature)
{
    TestDesktop process;
    Placed window;
    window.Open();
    EXPECT_TRUE(window.FindChildPane(kID_SizeBox));
    // kWin_CanSize alone gives neither the size box nor the resizable style, and both follow a
    // change while the window is open.
    window.SetFeatures(kWin_CanMove | kWin_CanSize);
    EXPECT_FALSE(window.FindChildPane(kID_SizeBox));
    EXPECT_FALSE(window.GetOSWindow()->styleMask() & platform::NSResizableWindowMask);
    window.SetFeatures(kWin_AllFeatures);
    EXPECT_TRUE(window.FindChildPane(kID_SizeBox));
    EXPECT_TRUE(window.GetOSWindow()->styleMask() & platform::NSResizableWindowMask);
}

TEST(CWindow, PalettesHideWhileTheProcessIsSuspended)
{
    TestDesktop process;
    Placed document;
    // Palette and utility differ in their kind alone, so the kind decides which one is hidden.
    Placed palette(kWin_CanMove, kWin_Palette);
    Placed utility(kWin_CanMove, kWin_Utility);
    process.Open();
    for (CWindow* window : { &document, &palette, &utility })
        window->Open();
    Serve();
    const auto visible = [&] {
        return std::vector<bool>{ document.IsVisible(), palette.IsVisible(), utility.IsVisible() };
    };
    const CRectL place = palette.GetDesktopBounds();
    process.Suspend();
    EXPECT_THAT(visible(), ElementsAre(true, false, true));
    EXPECT_FALSE(document.IsActive());
    // Some window managers do this when a window is hidden.
    platform::test::MoveWindow(*palette.GetOSWindow(), { 100, 510 });
    // The palette returns to its place from before Suspend, not to where it was moved while
    // hidden.
    process.Resume(false);
    EXPECT_THAT(visible(), ElementsAre(true, true, true));
    EXPECT_TRUE(document.IsActive());
    EXPECT_EQ(palette.GetDesktopBounds(), place);

    // What counts is the modal state at Resume, not the one at Suspend: below, it ends in between,
    // and the palette becomes active again.
    CDesktop::Get()->EnterModalState();
    process.Suspend();
    process.Resume(false);
    EXPECT_TRUE(palette.IsVisible()) << "a dialog is open";
    EXPECT_FALSE(palette.IsActive()) << "a dialog is open";
    process.Suspend();
    CDesktop::Get()->LeaveModalState();
    process.Resume(false);
    EXPECT_TRUE(palette.IsActive()) << "a dialog was closed meanwhile";

    process.Suspend();
    // Resume brings back the palette that Suspend has hidden, unless the program hides it in the
    // meantime.
    palette.Hide();
    process.Resume(false);
    EXPECT_FALSE(palette.IsVisible()) << "the program has hidden it meanwhile";

    palette.Show();
    // Declared after the palette, its parent, and so destroyed before it.
    CWindow dialog(&palette, kWin_Dialog, kWin_CanMove, At(100, 100, 300, 200), "dialog", false);
    dialog.Open();
    process.Suspend();
    process.Resume(false);
    EXPECT_TRUE(dialog.GetOSWindow()->isVisible()) << "a palette has opened it";
    dialog.Close();
    EXPECT_TRUE(palette.IsActive());
}
