/*
 * Tests popups and tips in open windows with simulated mouse input. A Stage is the window, and an
 * Opener in it makes its popup when it is first opened, keeps it for later openings and gets the
 * message when it closes. The open popups have a common order, which the static calls of CPopup
 * work on. Serve() lets queued input take effect before a test looks at the outcome, and Alerts()
 * shows whether errors came up on the way.
 */
#include "TestWindow.h"

#include "app/CCommandMessage.h"
#include "app/CTimer.h"
#include "views/CDesktop.h"
#include "views/ViewIds.h"
#include "views/windows/CPopup.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;

namespace {

struct Stage : CWindow {
    Stage()
        : CWindow(CProcess::Get(), kWin_Dialog, kWin_CanMove | kWin_CanBullseye, At(100, 100, 200, 100),
            "stage", false)
    {
        // Built here so that panes can be added as soon as the Stage exists.
        BuildWindow();
    }
    ~Stage() override { DestructWindow(); }
};

/// Opens a popup when it is clicked, and counts how often it was closed.
struct Opener : ColoredPane {
    using ColoredPane::ColoredPane;

    void Click(const CMouseClick&) override { Open(); }
    void Open()
    {
        if (!popup)
            popup = std::make_unique<CPopup>(*this, 0, CWindowState(), "popup");
        // `at` is a point on the desktop, and 0, 0 puts the top left corner of the popup there.
        popup->Popup(at, 0, 0, CastF);
    }
    bool HandleCommand(const CCommandMessage& message) override
    {
        // The popup was made with this pane as its supervisor, so the message arrives here.
        closed += message.ID() == kMsg_PopupClosed;
        return true;
    }

    CPointL at{ 150, 150 };
    std::unique_ptr<CPopup> popup;
    int closed = 0;
};

} // namespace

TEST(CPopup, OpensAboveAModalDialogAndClosesOnAClickOutside)
{
    TestDesktop process;
    // The outer call makes the window and blocks in Run(). The inner one, posted before that, runs
    // inside the modal loop. SetClosing(true) ends the loop, and without it RunQueue() wouldn't
    // return.
    Post([&] {
        Stage window;
        auto* opener = new Opener(window, { 0, 0, 50, 50 }, 0xCC3333);
        auto* other = new ColoredPane(window, { 0, 60, 20, 80 }, 0x33CC33);
        Post([&] {
            EXPECT_EQ(platform::NSApplication::sharedApplication()->modalWindow(), window.GetOSWindow());
            const auto click = [](const CView& view, const CPointL& at) {
                platform::test::Click(OnScreen(view, at));
                Serve();
            };
            click(*opener, { 10, 10 });
            ASSERT_EQ(CPopup::OpenPopupCount(), 1u);
            EXPECT_EQ(opener->popup->GetDesktopBounds(), CRectL(150, 150, 250, 250));
            EXPECT_NE(PixelAt(*opener->popup, 0, 50), PixelAt(*opener->popup, 50, 50)) << "its border";
            EXPECT_TRUE(window.IsActive());
            EXPECT_TRUE(window.GetOSWindow()->isKeyWindow());
            click(*opener->popup, { 10, 10 });
            EXPECT_EQ(CPopup::OpenPopupCount(), 1u);
            click(*other, { 10, 10 });
            EXPECT_EQ(CPopup::OpenPopupCount(), 0u);
            EXPECT_EQ(other->clicks.size(), 1u) << "the other view still gets the click";
            EXPECT_EQ(opener->closed, 1);

            // From here a popup of 100 by 100 would reach to 890, so it has to be moved if the
            // work region ends before that.
            opener->at = { 790, 790 };
            click(*opener, { 10, 10 });
            EXPECT_TRUE(CDesktop::Get()->GetWorkRegion().Contains(opener->popup->GetGlobalFrame()));
            opener->popup->Close();
            window.SetClosing(true);
        });
        window.Run();
    });
    process.RunQueue();
    EXPECT_THAT(Alerts(), testing::IsEmpty());
}

TEST(CPopup, KeepsTheSizeOfItsLayout)
{
    TestDesktop process;
    Stage window;
    window.Open();
    CPopup popup(&window, 0, At(300, 300, 80, 60), "popup");
    popup.BuildWindow(); // as layouts do
    // 0.5 puts the middle of the popup at the point: 150 - 80 / 2 = 110 and 150 - 60 / 2 = 120.
    // The size comes from the window state, but the position of 300,300 is not used.
    popup.Popup({ 150, 150 }, 0.5, 0.5, CastF);
    EXPECT_EQ(popup.GetDesktopBounds(), CRectL(110, 120, 190, 180));
}

TEST(CPopup, TakesInputAgainAfterBeingHidden)
{
    TestDesktop process;
    Stage window;
    window.Open();
    CPopup popup(&window, 0, CWindowState(), "popup");
    popup.Open();
    CPopup::HideAllPopups();
    CPopup::ShowAllPopups();
    EXPECT_TRUE(popup.IsActive());
}

TEST(CPopup, ClosesFromTheTopDown)
{
    TestDesktop process;
    Stage window;
    std::vector<Opener*> openers;
    for (int i = 0; i < 3; ++i)
        openers.push_back(new Opener(window, { i * 20, 0, i * 20 + 20, 20 }, 0));
    window.Open();
    const auto open = [&] {
        return std::vector<bool>{ openers[0]->popup->IsOpen(), openers[1]->popup->IsOpen(),
            openers[2]->popup->IsOpen() };
    };
    const auto openAll = [&] {
        for (Opener* opener : openers)
            opener->Open();
    };
    openAll();
    EXPECT_EQ(CPopup::TopmostPopup(), openers[2]->popup.get());
    CPopup::ClosePopupsAbove(openers[0]->popup.get(), false);
    EXPECT_THAT(open(), ElementsAre(true, false, false));
    openAll();
    // Closing one popup directly leaves those above it open. ClosePopupsTo below also closes the
    // popup it is given, which ClosePopupsAbove spares.
    openers[1]->popup->Close();
    EXPECT_THAT(open(), ElementsAre(true, false, true));
    CPopup::ClosePopupsTo(openers[0]->popup.get(), true);
    EXPECT_THAT(open(), ElementsAre(false, false, false));
}

TEST(CPopup, OutlivesTheViewThatOpenedIt)
{
    TestDesktop process;
    for (const bool isOpen : { true, false }) {
        SCOPED_TRACE(isOpen);
        Stage window;
        auto* opener = new Opener(window, { 0, 0, 50, 50 }, 0);
        window.Open();
        opener->Open();
        // Taken from the opener, which would otherwise destroy it. As it is declared after the
        // window, it also goes before the window does.
        const std::unique_ptr<CPopup> popup = std::move(opener->popup);
        if (!isOpen)
            popup->Close();
        // The popup loses its supervisor here and must pass to the next one up, the window,
        // whether it is open or not.
        delete opener;
        EXPECT_EQ(popup->Supervisor(), &window);
        popup->Open();
        popup->Close();
        EXPECT_TRUE(window.IsOpen());
    }
    EXPECT_THAT(Alerts(), testing::IsEmpty());
}

TEST(CTip, AppearsWhenTheMouseRests)
{
    TestDesktop process;
    Stage window;
    auto* pane = new ColoredPane(window, { 10, 10, 60, 60 }, 0xCC3333);
    pane->AddTip("Red", kTip_Any);
    auto* able = new ColoredPane(window, { 70, 10, 90, 60 }, 0x33CC33);
    able->AddTip("Green", kTip_Enabled);
    window.Open();
    Serve();
    const auto moveTo = [](const CView& view) {
        platform::test::MoveMouse(OnScreen(view, { 5, 5 }));
        Serve();
    };
    moveTo(*pane);
    ASSERT_NE(CTip::GetCurrentTip(), nullptr);
    EXPECT_FALSE(CTip::GetCurrentTip()->IsVisible()) << "only after a delay";
    // Tells the timers that 1.1 seconds have passed, so the test needn't wait.
    CTimer::PollTimers(CSystemTime::Now() + CSystemTime(1.1));
    EXPECT_TRUE(CTip::GetCurrentTip()->IsVisible());
    const platform::NSRect frame = CTip::GetFrame();
    EXPECT_GT(frame.size.width, 12);
    // Screen coordinates count upwards here, so the top of the tip is its origin plus its height.
    // It must not be above the lower edge of the pane, which is 50 high.
    EXPECT_LE(frame.origin.y + frame.size.height, OnScreen(*pane, { 0, 50 }).y);
    moveTo(*able);
    EXPECT_TRUE(CTip::GetCurrentTip()->IsVisible()) << "the next tip appears immediately";
    platform::test::MoveWindow(*window.GetOSWindow(), { 120, 120 });
    EXPECT_EQ(CTip::GetCurrentTip(), nullptr) << "its pane has moved";
    able->Disable();
    // The mouse has to leave the pane and enter it again to ask for a tip. The pane is now
    // disabled and its tip has kTip_Enabled, so none appears.
    moveTo(window);
    moveTo(*able);
    EXPECT_EQ(CTip::GetCurrentTip(), nullptr);
}
