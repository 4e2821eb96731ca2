/*
 * Checks which mouse, activation and visibility calls reach a pane, and in what order. A Recorder
 * writes each call as a word into a list that the test owns; the test plays mouse events at screen
 * positions, calls Serve and compares the list. The list is cleared once the window is open, so
 * that the steps of opening don't count. It has to be declared before the window, since the panes
 * hold a reference to it.
 */
#include "TestWindow.h"

#include "views/CFrameBorder.h"

#include <gmock/gmock.h>

using namespace Teskar;
using namespace Teskar::test;
using testing::ElementsAre;
using testing::ElementsAreArray;

namespace {

using Steps = std::vector<std::string>;

/// Records the mouse events that it receives.
struct Recorder : CPane {
    Recorder(CView& parent, const CRectL& frame, Steps& steps, const char* name, uint32_t options = 0)
        : CPane(parent, frame, options, 0, {})
        , steps(steps)
        , name(name)
    {
    }
    // DestructPane runs here and not in a base class, so that any calls it causes still reach the
    // overrides below.
    ~Recorder() override { DestructPane(); }

    void Click(const CMouseClick&) override { Tell("click"); }
    void ClickContextual(const CMouseClick&) override { Tell("context"); }
    void MouseUp(const CMouseClick&) override { Tell("up"); }
    // The answer decides what follows: after false, the same press also arrives as a plain Click.
    bool MultiClick(const CMouseClick&, uint32_t count) override
    {
        Tell(std::to_string(count));
        return takesMulti;
    }
    void MouseEnter(const CMouseState&) override { Tell("enter"); }
    void MouseLeave() override { Tell("leave"); }
    void DoShow() override { Tell("show"); }
    void DoHide() override { Tell("hide"); }
    void DoActivate() override { Tell("activate"); }
    void DoDeactivate() override { Tell("deactivate"); }

    void Tell(const std::string& what) { steps.push_back(name.empty() ? what : name + " " + what); }

    Steps& steps;
    std::string name;
    bool takesMulti = true;
};

} // namespace

TEST(CView, CountsClicks)
{
    TestDesktop process;
    // With kView_MultiOnMouseUp the count comes in place of MouseUp: the second click gives
    // "click", "2" instead of "2", "up".
    const struct {
        const char* what;
        uint32_t options;
        bool takesMulti;
        Steps steps;
    } cases[] = {
        { "as the button goes down", 0, true, { "click", "up", "2", "up", "3", "up" } },
        { "nobody takes them", 0, false, { "click", "up", "2", "click", "up", "3", "click", "up" } },
        { "as the button comes up", kView_MultiOnMouseUp, true,
            { "click", "up", "click", "2", "click", "3" } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Steps steps;
        ShownWindow window;
        auto* pane = new Recorder(window, { 10, 10, 60, 60 }, steps, "", c.options);
        pane->takesMulti = c.takesMulti;
        window.Open();
        Serve();
        platform::test::MoveMouse(OnScreen(*pane, { 5, 5 }));
        Serve();
        steps.clear();
        platform::test::Click(OnScreen(*pane, { 5, 5 }), 3);
        Serve();
        EXPECT_THAT(steps, ElementsAreArray(c.steps));

        steps.clear();
        // Button 1 gives the contextual click alone; its release is not told as "up", whatever the
        // options.
        platform::test::PressMouse(OnScreen(*pane, { 5, 5 }), 1);
        platform::test::ReleaseMouse(OnScreen(*pane, { 5, 5 }), 1);
        Serve();
        EXPECT_THAT(steps, ElementsAre("context"));
        window.Close();
    }
}

TEST(CPane, DoesNotCountClicksOnFrameAndViewTogether)
{
    TestDesktop process;
    Steps steps;
    ShownWindow window;
    auto* pane = new Recorder(window, { 10, 10, 60, 60 }, steps, "");
    pane->GiveBorder(std::make_unique<CFrameBorder>(EFrameStyle::TargetRing), ERepaint::Later);
    window.Open();
    Serve();
    // Pressed in the view, released on the frame around it. If this were counted, the click that
    // follows would give "2" instead of "click".
    platform::test::PressMouse(OnScreen(*pane, { 1, 1 }));
    platform::test::ReleaseMouse(OnScreen(*pane, { -1, -1 }));
    Serve();
    steps.clear();
    platform::test::Click(OnScreen(*pane, { 1, 1 }));
    Serve();
    EXPECT_THAT(steps, ElementsAre("click", "up"));
}

TEST(CView, IsNotifiedOfTheMouseOverIt)
{
    TestDesktop process;
    Steps steps;
    ShownWindow window;
    auto* outer = new Recorder(window, { 0, 0, 100, 100 }, steps, "outer");
    auto* inner = new Recorder(*outer, { 10, 10, 50, 50 }, steps, "inner");
    window.Open();
    Serve();
    steps.clear();
    const auto moveTo = [&](const CPointL& at) {
        platform::test::MoveMouse(OnScreen(*outer, at));
        Serve();
    };
    moveTo({ 60, 60 });
    // Inner covers outer here, so outer is left although the mouse is still within its frame.
    // While inner is disabled, outer gets the mouse back.
    moveTo({ 20, 20 });
    moveTo({ 21, 20 });
    inner->Disable();
    moveTo({ 22, 20 });
    inner->Enable();
    moveTo({ 23, 20 });
    inner->Hide();
    moveTo({ 150, 20 });
    EXPECT_THAT(steps,
        ElementsAre("outer enter", "outer leave", "inner enter", "inner leave", "outer enter", "outer leave",
            "inner enter", "inner leave", "inner hide"));
}

TEST(CPane, MovesToAnotherWindowWithItsChildren)
{
    TestDesktop process;
    Steps steps;
    ShownWindow former;
    ShownWindow next;
    auto* pane = new Recorder(former, { 0, 0, 50, 50 }, steps, "pane");
    auto* child = new Recorder(*pane, { 0, 0, 50, 50 }, steps, "child");
    new ColoredPane(*child, { 0, 0, 50, 50 }, 0xCC3333);
    former.Open();
    next.Open();
    Serve();
    steps.clear();
    // Detaches the pane without deleting it. Its child is told at once, without Serve, and
    // deactivate comes before hide; the pane itself tells nothing.
    former.RemoveChild(pane);
    EXPECT_THAT(steps, ElementsAre("child deactivate", "child hide"));
    EXPECT_EQ(child->GetWindow(), nullptr);
    EXPECT_FALSE(child->IsVisible());
    EXPECT_NE(former.Pixel(20, 20), 0xCC3333u);

    next.AppendChild(pane);
    EXPECT_EQ(child->GetWindow(), &next);
    EXPECT_EQ(next.Pixel(20, 20), 0xCC3333u);
    // The pane no longer depends on its former window, so closing that one leaves the child
    // visible.
    former.Close();
    EXPECT_TRUE(child->IsVisible());
}
