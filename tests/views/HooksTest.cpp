/*
 * Checks that a window survives whatever its hooks do to it. A first pass sends a fixed series of
 * input to a window with nested panes and collects the names of the hooks that run. The series is
 * then repeated once for each collected hook, and that hook closes the window, disposes of
 * something or throws. Every overridden hook reports to one function, which runs the pending
 * action when the name matches. The globals carry the action, the names and the current window
 * between the posted steps and the hooks.
 */
#include "TestWindow.h"

#include "app/CCommandMessage.h"
#include "app/CKeyboardMessage.h"
#include "app/CTimer.h"
#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "views/CDesktop.h"
#include "views/tracking/CDrop.h"
#include "views/tracking/CViewTracker.h"

#include <gtest/gtest.h>

#include <set>

using namespace Teskar;
using namespace Teskar::test;

namespace {

/// The names of the hooks that have run, and an action that one of them runs once.
std::set<std::string> gHooks;
// Holds a full name such as "pane Draw". It has no effect while gEnd is empty.
std::string gFatalHook;
std::function<void()> gEnd;
// Set by the window's constructor and cleared by its destructor, so a null pointer tells the steps
// that the window is gone.
CWindow* gWindow = nullptr;

void Hook(const std::string& name)
{
    gHooks.insert(name);
    // The action is moved out of gEnd before it is called, so hooks that it sets off, even the
    // same one, can't start it again.
    if (name == gFatalHook && gEnd)
        std::exchange(gEnd, nullptr)();
}

/// Records each call of a hook, then does what the hook usually does.
template <typename Base> struct Hooked : Base {
    using Base::Base;

    // The name ends in a space, so "pane " and "Draw" make "pane Draw", and the same hook counts
    // separately for each pane and the window.
    void Tell(const char* hook) const { Hook(name + hook); }

    // In these overrides the hook is reported first, so an action that throws keeps the base class
    // from being called, and one that closes the window does so before the usual work.
    void InitializeView() override { Tell("InitializeView"), Base::InitializeView(); }
    void DoShow() override { Tell("DoShow"), Base::DoShow(); }
    void DoHide() override { Tell("DoHide"), Base::DoHide(); }
    void DoEnable() override { Tell("DoEnable"), Base::DoEnable(); }
    void DoDisable() override { Tell("DoDisable"), Base::DoDisable(); }
    void DoActivate() override { Tell("DoActivate"), Base::DoActivate(); }
    void DoDeactivate() override { Tell("DoDeactivate"), Base::DoDeactivate(); }
    void Target_Activate() override { Tell("Target_Activate"), Base::Target_Activate(); }
    void Target_Deactivate() override { Tell("Target_Deactivate"), Base::Target_Deactivate(); }
    void Bullseye_Activate() override { Tell("Bullseye_Activate"), Base::Bullseye_Activate(); }
    void Bullseye_Deactivate() override { Tell("Bullseye_Deactivate"), Base::Bullseye_Deactivate(); }
    void AdjustView(const CRectL& change) override { Tell("AdjustView"), Base::AdjustView(change); }
    void Draw(const CViewState& state) override { Tell("Draw"), Base::Draw(state); }
    void MouseEnter(const CMouseState& state) override { Tell("MouseEnter"), Base::MouseEnter(state); }
    void MouseMove(const CMouseState& state) override { Tell("MouseMove"), Base::MouseMove(state); }
    void MouseLeave() override { Tell("MouseLeave"), Base::MouseLeave(); }
    void SetCursor(const CMouseState& state) override { Tell("SetCursor"), Base::SetCursor(state); }
    void SetTip(const CMouseState& state) override { Tell("SetTip"), Base::SetTip(state); }
    void MouseUp(const CMouseClick& click) override { Tell("MouseUp"), Base::MouseUp(click); }
    bool HandleKeyboard(const CKeyboardMessage& message) override
    {
        Tell("HandleKeyboard");
        return Base::HandleKeyboard(message);
    }
    bool HandleCommand(const CCommandMessage& message) override
    {
        Tell("HandleCommand");
        return Base::HandleCommand(message);
    }
    bool HandleMouseScroll(const CMouseState& state, const CPointL& delta) override
    {
        Tell("HandleMouseScroll");
        return Base::HandleMouseScroll(state, delta);
    }
    void PreScroll(int32_t dx, int32_t dy) override { Tell("PreScroll"), Base::PreScroll(dx, dy); }
    bool PostScroll(int32_t dx, int32_t dy) override
    {
        Tell("PostScroll");
        return Base::PostScroll(dx, dy);
    }
    void AfterScroll(int32_t dx, int32_t dy) override { Tell("AfterScroll"), Base::AfterScroll(dx, dy); }

    // Filled in after the base class has been constructed.
    std::string name;
};

struct HookedPane : Hooked<ColoredPane> {
    HookedPane(CView& parent, const CRectL& frame, const char* name)
        : Hooked(parent, frame, 0x808080, kView_TabStop | kView_TargetRing, kBind_Scrollable | kBind_Sizeable)
    {
        this->name = name;
        // Much larger than the frames of 200 by 200 and 100 by 100, which leaves room to scroll.
        SetBounds({ 0, 0, 500, 500 }, ERepaint::Never);
        // The tip has no text of its own, so the text comes from CalcTipText below.
        AddTip("", kTip_Any);
    }
    // Called here while the overrides are still in place, so hooks that run during destruction are
    // reported too.
    ~HookedPane() override { DestructPane(); }

    void Click(const CMouseClick& click) override
    {
        Tell("Click");
        // Tracking the mouse from here is what sets off the Track hooks below, and the scrolling
        // options let a drag beyond the edge scroll the pane.
        CViewTracker(this, kTrack_AutoScrollX | kTrack_AutoScrollY).TrackView(click);
    }
    bool MultiClick(const CMouseClick&, uint32_t) override
    {
        Tell("MultiClick");
        return false;
    }
    void CalcTipText(const CTip& tip, CString& text) const override
    {
        Tell("CalcTipText");
        ColoredPane::CalcTipText(tip, text);
        text = "Tip";
    }
    void TrackInitialize(CViewTracker&) override { Tell("TrackInitialize"); }
    bool TrackBegin(CViewTracker&) override
    {
        Tell("TrackBegin");
        return true;
    }
    bool TrackChange(CViewTracker&, bool, bool) override
    {
        Tell("TrackChange");
        return true;
    }
    void TrackEnd(CViewTracker&, bool) override { Tell("TrackEnd"); }
    void TrackDispose(CViewTracker&) override { Tell("TrackDispose"); }
    CView* DragTarget(CDrop&) override
    {
        Tell("DragTarget");
        // Offers this pane as the target, so that the drag hooks below are called on it.
        return this;
    }
    void DragEnter(CDrop&) override { Tell("DragEnter"); }
    void DragMove(CDrop&) override { Tell("DragMove"); }
    void DragDrop(CDrop& drop) override { Tell("DragDrop"), drop.SetDropAction(kDrop_Copy); }
    void DragLeave(CDrop&) override { Tell("DragLeave"); }
};

struct HookedWindow : Hooked<CWindow> {
    explicit HookedWindow(int32_t kind)
        : Hooked(CProcess::Get(), kind, kWin_AllFeatures | kWin_AllTargeting | kWin_DropFiles,
            At(100, 100, 200, 200), "window", false)
    {
        name = "window ";
        gWindow = this;
    }
    ~HookedWindow() override
    {
        // Comes before gWindow is cleared, so an action started by a hook during destruction still
        // finds the window.
        DestructWindow();
        gWindow = nullptr;
    }

    void DoBuild() override
    {
        Tell("DoBuild");
        // Created first and therefore in front. The last pane has the same frame and lies behind
        // it, and takes its place if this one is disposed of.
        auto* const parent = new HookedPane(*this, { 0, 0, 200, 200 }, "parent ");
        new HookedPane(*parent, { 20, 20, 120, 120 }, "pane ");
        new HookedPane(*this, { 0, 0, 200, 200 }, "behind ");
    }
    void DoDispose() override { Tell("DoDispose"); }
    bool ConfirmClose() override
    {
        Tell("ConfirmClose");
        return CWindow::ConfirmClose();
    }
    bool HandleValue(const CValueMessage&) override
    {
        Tell("HandleValue");
        return true;
    }
};

CPane* FrontPane(CWindow& window)
{
    // Null if the window has no panes, as after it has been closed.
    return window.HasChildren() ? window.GetChild(0) : nullptr;
}

/// The front pane's first child, or the front pane if it has none.
CPane* DeepPane(CWindow& window)
{
    CPane* const parent = FrontPane(window);
    return parent && parent->HasChildren() ? parent->GetChild(0) : parent;
}

platform::NSPoint InWindow(int32_t x, int32_t y)
{
    // The window opens at 100, 100, so 50, 50 becomes 150, 150 on the screen, which is 30, 30 in
    // the inner pane at 20, 20.
    return TranslateScreenCPointToCG({ 100 + x, 100 + y });
}

using Step = void (*)(CWindow& window, CPane& pane);

/// Together, these steps run every hook.
const Step kSteps[] = {
    [](CWindow&, CPane&) { platform::test::MoveMouse(InWindow(50, 50)); },
    [](CWindow&, CPane&) { platform::test::MoveMouse(InWindow(60, 50)); },
    [](CWindow&, CPane&) { CTimer::PollTimers(CSystemTime::Now() + CSystemTime(1.1)); },
    [](CWindow&, CPane&) { platform::test::Click(InWindow(50, 50), 2); },
    [](CWindow&, CPane&) {
        platform::test::PressMouse(InWindow(50, 50));
        // The inner pane ends at 120 in the window, so 130 is 10 below its edge and makes the
        // tracker scroll.
        platform::test::MoveMouse(InWindow(50, 130));
        platform::test::ReleaseMouse(InWindow(50, 130));
    },
    [](CWindow&, CPane&) { platform::test::PressKey(kCode_Tab); },
    [](CWindow&, CPane&) { platform::test::Scroll(InWindow(50, 50), -1); },
    [](CWindow&, CPane&) { platform::test::DropFiles(InWindow(50, 50), { "/tmp/a.tif" }); },
    [](CWindow&, CPane& pane) { pane.ScrollView(0, 10); },
    [](CWindow&, CPane& pane) { pane.Disable(); },
    [](CWindow&, CPane& pane) { pane.Enable(); },
    [](CWindow&, CPane& pane) { pane.Hide(); },
    [](CWindow&, CPane& pane) { pane.Show(); },
    [](CWindow& window, CPane&) { window.Disable(); },
    [](CWindow& window, CPane&) { window.Enable(); },
    [](CWindow& window, CPane&) {
        platform::test::ResizeWindow(*window.GetOSWindow(), { 250, 250 });
    },
    [](CWindow& window, CPane&) { platform::test::CloseWindow(*window.GetOSWindow()); },
};

/// Runs the steps one by one, each after the previous step's input has arrived, while the window exists.
void PostSteps(const Step* next = std::begin(kSteps))
{
    Post([=] {
        // Looked up again for each step, because the previous one may have disposed of it. If the
        // inner pane is gone, its parent takes over.
        CPane* const pane = gWindow && gWindow->IsOpen() ? DeepPane(*gWindow) : nullptr;
        if (!pane || next == std::end(kSteps)) {
            // Ends the window's run when the steps are used up or no pane is left, since UseWindow
            // would otherwise wait forever.
            if (gWindow)
                gWindow->SetClosing(true);
            return;
        }
        HandleEvent([=] { (*next)(*gWindow, *pane); });
        // Posted after the step, so the input that the step has sent is handled before the next
        // one begins.
        Post([=] { PostSteps(next + 1); });
    });
}

void UseWindow(TestProcess& process, int32_t kind)
{
    Post([=] {
        new HookedWindow(kind);
        // Has to come before Run, which only returns when the window ends. The steps are served
        // from within it.
        PostSteps();
        HandleEvent([] { gWindow->Run(); });
    });
    process.RunQueue();
    // Disarms an action whose hook hasn't run, so that it can't interfere with the reopening and
    // disposal below.
    gEnd = nullptr;
    // A window that was only closed, or lost a pane, still exists and has to open again with a
    // complete set of panes.
    if (gWindow) {
        gWindow->Open();
        EXPECT_EQ(gWindow->ChildCount(), 3u) << "two panes and the size box";
        EXPECT_TRUE(gWindow->IsActive() && DeepPane(*gWindow)->IsVisible()) << "as good as new";
        DisposeLater(gWindow);
    }
    // Holds whether the action has already disposed of the window or the line above has.
    EXPECT_EQ(gWindow, nullptr);
    EXPECT_FALSE(CDesktop::Get()->InModalState());
}

/// What happens in a hook, and the expected alerts.
struct HookCase {
    const char* name;
    void (*act)(CWindow& window);
    std::vector<std::string> alerts;
};

// GoogleTest calls this to print the parameter and would otherwise show its raw bytes.
void PrintTo(const HookCase& hookCase, std::ostream* stream)
{
    *stream << hookCase.name;
}

class AnyHook : public testing::TestWithParam<HookCase> { };

TEST_P(AnyHook, CanCloseTheWindowOrThrow)
{
    TestDesktop process;
    for (const int32_t kind : { kWin_Document, kWin_Dialog }) {
        gHooks.clear();
        // A rehearsal: gEnd is empty here, so the hooks are only collected.
        UseWindow(process, kind);
        // A copy, since the runs below keep adding to gHooks while this set is being iterated.
        const std::set<std::string> hooks = gHooks;
        // Guards against steps that quietly stop reaching the hooks, which would leave little to
        // test below.
        EXPECT_GT(hooks.size(), 80u);
        for (const std::string& hook : hooks) {
            SCOPED_TRACE(hook);
            gFatalHook = hook;
            gEnd = [] {
                if (gWindow)
                    GetParam().act(*gWindow);
            };
            // Each run is compared with its own alerts only.
            Alerts().clear();
            UseWindow(process, kind);
            EXPECT_EQ(Alerts(), GetParam().alerts);
        }
    }
}

// Only the failing hook should lead to an alert, with the text of its error. The last argument
// names each test after its case, so that "Fails" appears in the test's name in place of an index.
INSTANTIATE_TEST_SUITE_P(, AnyHook,
    testing::Values(HookCase{ "ClosesTheWindow", [](CWindow& window) { window.Close(); }, {} },
        HookCase{ "DisposesOfTheWindow", [](CWindow& window) { DisposeLater(&window); }, {} },
        HookCase{ "DisposesOfAPane", [](CWindow& window) { DisposeLater(DeepPane(window)); }, {} },
        HookCase{ "DisposesOfItsParent", [](CWindow& window) { DisposeLater(FrontPane(window)); }, {} },
        HookCase{ "Fails", [](CWindow&) { throw CError("hook", "", false, true); }, { "hook" } }),
    [](const auto& info) { return info.param.name; });

} // namespace
