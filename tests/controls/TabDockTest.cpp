/*
 * Tests docks whose tabs can be dragged between docks, enclosures and windows. Hub owns the panels
 * and tells which one belongs at a place, and Panel stores what the docks tell it about its place,
 * size and pane. The enclosures get their docks and tabs from the hub, and a drag changes the
 * places in the panels. DockScene sets up three enclosures in two windows, and its Arrangement
 * method turns the docks into a short text and checks them against the panels.
 */
#include "TestControls.h"

#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenu.h"
#include "controls/tabs/CTabEnclosurePane.h"
#include "controls/tabs/CTabHub.h"
#include "controls/tabs/CTabPane.h"
#include "controls/tabs/CTabPanel.h"
#include "controls/tabs/CTabStack.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"

#include <gmock/gmock.h>

#include <optional>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;

struct Place {
    uint32_t enclosure;
    uint32_t dock;
    uint32_t tab;

    friend bool operator==(const Place&, const Place&) = default;
};

// Keeps what the docks set and gives it back, so a test can compare a panel's idea of its place
// and pane with what the docks really show.
class Panel : public CTabPanel {
public:
    Panel(const char* title, const Place& place, bool selected)
        : title(title)
        , place(place)
        , isSelected(selected)
    {
    }

    CString TabTitle() const override { return title; }
    CMenu* GetFlyoutMenu() override { return menu; }
    CTabPane* GetTabPane() const override { return pane; }
    CPointL GetPanelSize() const override { return size; }
    CPointL GetMinimumSize() const override { return minimum; }
    CPointL GetMaximumSize() const override { return maximum; }
    bool IsSelected() const override { return isSelected; }
    uint32_t GetDockIndex() const override { return place.dock; }
    uint32_t GetTabIndex() const override { return place.tab; }
    void SetTabPane(CTabPane* tabPane) override { pane = tabPane; }
    void SetDetachedPane(CTabPane* tabPane) override { isDetached = tabPane; }
    void SetDockIndex(uint32_t dock) override { place.dock = dock; }
    void SetTabIndex(uint32_t tab) override { place.tab = tab; }
    void SetLocation(uint32_t enclosure, uint32_t dock, uint32_t tab) override
    {
        place = { enclosure, dock, tab };
    }
    void SetSelected(bool selected) override
    {
        // The state is set before the hook runs, so a hook that throws or deletes something leaves
        // the panel selected.
        isSelected = selected;
        if (selected && react)
            react();
    }
    void SetPanelSize(const CPointL& panelSize) override { size = panelSize; }
    void SetPanelLimits(const CPointL& panelSize, const CPointL& least, const CPointL& most) override
    {
        size = panelSize;
        minimum = least;
        maximum = most;
    }
    CTabPane* MakeTabPane(CTabDock& dock) override { return new CTabPane(*this, dock, 0); }

    CString title;
    Place place;
    bool isSelected;
    bool isDetached = false;
    CTabPane* pane = nullptr;
    CMenu* menu = nullptr;
    CPointL size{ 200, 100 };
    CPointL minimum{ 100, 40 };
    CPointL maximum{ 400, 400 };
    // Runs inside SetSelected each time the panel is told to be selected, even if it already was,
    // so the caller's work isn't finished yet.
    std::function<void()> react;
};

class Hub : public CTabHub {
public:
    bool CanTearOff() const override { return canTearOff; }
    // The highest dock index in the enclosure plus one, or 0 if it has no panels. With panels at
    // (0, 0, 2) and (0, 1, 0) enclosure 0 has 2 docks.
    uint32_t DockCount(uint32_t enclosure) const override
    {
        uint32_t count = 0;
        for (const auto& panel : panels)
            count = std::max(count, panel->place.enclosure == enclosure ? panel->place.dock + 1 : 0);
        return count;
    }
    // Searches all panels, since their places change as they are dragged. Null means that there is
    // no tab at this place.
    Panel* GetPanel(uint32_t enclosure, uint32_t dock, uint32_t tab) const override
    {
        for (const auto& panel : panels) {
            if (panel->place == Place{ enclosure, dock, tab })
                return panel.get();
        }
        return nullptr;
    }
    // Different from 0, 1 and 2, the enclosures of DockScene, so the place of a torn-off tab can't
    // be mistaken for one of theirs.
    uint32_t NewEnclosureIndex() override { return 9; }
    void OpenEnclosure(uint32_t enclosure, const CPointL& topLeft) override
    {
        opened = { enclosure, topLeft };
    }

    bool canTearOff = true;
    std::vector<std::unique_ptr<Panel>> panels;
    std::optional<std::pair<uint32_t, CPointL>> opened;
};

/// An enclosure that takes its hub from the layout's client data.
class Enclosure : public CTabEnclosurePane {
public:
    // The cast relies on the client data having been passed in as a CTabHub pointer, which is why
    // DockScene converts its Hub to that type first.
    Enclosure(CView& parent, CJorvane& layout)
        : CTabEnclosurePane(parent, layout, *static_cast<CTabHub*>(layout.ClientData()))
    {
    }
    ~Enclosure() override { DestructPane(); }

    void StackEmpty() override { ++emptied; }
    void StackMove(const CPointL& topLeft) override { movedTo = topLeft; }

    int emptied = 0;
    std::optional<CPointL> movedTo;
};

// Lets layout text name this class as TestEnclosure, which is how DockScene makes its enclosures.
const CPaneBuilder<Enclosure> gBuilder("TestEnclosure");

/// An enclosure that always has the size of its stack.
class SnappingEnclosure : public CPane, public CTabEnclosure {
public:
    SnappingEnclosure(CView& parent, CTabHub& hub)
        : CPane(parent, { 10, 10, 210, 210 }, kView_Target, 0, {})
        , fHub(hub)
        , fStack(*new CTabStack(*this, GetBounds(), kView_Target, 0))
    {
        for (uint32_t count = hub.DockCount(0); count > 0; --count)
            fStack.AppendDock();
        fStack.Rearrange();
    }
    ~SnappingEnclosure() override { DestructPane(); }

    CTabHub* GetHub() const override { return &fHub; }
    CTabStack* GetStack() const override { return &fStack; }
    CView* GetStackParent() override { return this; }
    uint32_t EnclosureIndex() const override { return 0; }
    bool DoesSnap() const override { return true; }
    void SnapToStack() override
    {
        // The size is read before the enclosure changes and given to the stack again afterwards,
        // so both end up equal even if resizing the enclosure has resized the stack in it.
        const CPointL size = fStack.GetView().Size();
        SetViewSize(size.x, size.y);
        fStack.SetViewSize(size.x, size.y);
    }
    void DeltaStack(int32_t dx, int32_t dy) override
    {
        SetViewSize(GetView().Width() + dx, GetView().Height() + dy);
    }

private:
    CTabHub& fHub;
    CTabStack& fStack;
};

/// Enclosure 0 has the docks "a b c" and "d", enclosure 1 next to it has "e", and enclosure 2 in another
/// window has "f g".
struct DockScene {
    DockScene()
    {
        // The panels have to be in the hub before the enclosures are built, which get their docks
        // and tabs from it.
        for (const auto& [title, place, isSelected] :
            std::initializer_list<std::tuple<const char*, Place, bool>>{ { "a", { 0, 0, 0 }, true },
                { "b", { 0, 0, 1 }, false }, { "c", { 0, 0, 2 }, false }, { "d", { 0, 1, 0 }, true },
                { "e", { 1, 0, 0 }, true }, { "f", { 2, 0, 0 }, true }, { "g", { 2, 0, 1 }, false } })
            hub.panels.push_back(std::make_unique<Panel>(title, place, isSelected));
        for (uint32_t i = 0; i < 3; ++i) {
            const std::string text = "TestEnclosure(enclosure_index: " + std::to_string(i) + ");";
            CWindow& where = i < 2 ? window : other;
            enclosures[i]
                = dynamic_cast<Enclosure*>(MakeKivPane(text.c_str(), where, static_cast<CTabHub*>(&hub)));
            const int32_t left = i == 1 ? 220 : 10;
            enclosures[i]->SetEnclosureView({ left, 10, left + 200, i == 2 ? 160 : 310 });
        }
        // A drop is aimed at a place on the screen, so the two windows have to lie apart; the
        // first one is 430 wide.
        platform::test::MoveWindow(*other.GetOSWindow(), { 500, 200 });
        Serve();
    }

    CTabDock& Dock(uint32_t enclosure, uint32_t dock)
    {
        return *enclosures[enclosure]->GetStack()->GetDock(dock);
    }
    Panel& Find(const char* title)
    {
        return **std::find_if(hub.panels.begin(), hub.panels.end(),
            [&](const auto& panel) { return panel->title == CString(title); });
    }
    CPointL OnTab(const char* title)
    {
        const CTabPane& pane = *Find(title).pane;
        pane.GetDock()->UpdateTabGraphics();
        return { pane.GetTabRect().left + 12, pane.GetTabRect().top + 8 };
    }
    /// Drags a tab to a place in a view, in two steps.
    void Carry(const char* title, const CView& to, const CPointL& at)
    {
        // The mouse events are given relative to the dock the tab comes from, so the end is
        // converted from the target's coordinates over global ones to those of that dock. This
        // works from one window to another too.
        CTabDock& from = *Find(title).pane->GetDock();
        CPointL end = at;
        to.LocalToGlobal(end);
        from.GlobalToLocal(end);
        Drag(from, OnTab(title), { end + CPointL(0, 1), end });
        Serve();
    }

    /// Lists the tabs in the docks of all enclosures. Capital letters are the visible tabs.
    std::string Arrangement() const
    {
        std::string text;
        for (const Enclosure* enclosure : enclosures) {
            text += text.empty() ? "" : " | ";
            const CTabStack& stack = *enclosure->GetStack();
            for (uint32_t dock = 0; dock < stack.DockCount(); ++dock) {
                text += dock ? " " : "";
                const CTabDock& tabs = *stack.GetDock(dock);
                for (uint32_t tab = 0; tab < tabs.TabCount(); ++tab) {
                    const CTabPane& pane = *tabs.GetTab(tab);
                    const auto* const panel = static_cast<const Panel*>(pane.GetPanel());
                    // Each listing also checks that docks and panels agree: the place, the pane,
                    // nothing left detached, and just the selected tab visible.
                    EXPECT_EQ(panel->place, (Place{ enclosure->EnclosureIndex(), dock, tab }));
                    EXPECT_EQ(panel->pane, &pane);
                    EXPECT_FALSE(panel->isDetached);
                    EXPECT_EQ(pane.IsVisible(), tabs.SelectedTab() == &pane);
                    const char letter = panel->title.View()[0];
                    text += char(pane.IsVisible() ? letter - 'a' + 'A' : letter);
                }
            }
        }
        return text;
    }

    // Members are destroyed in reverse order, so the windows go before the hub and its panels,
    // which the panes in the windows refer to.
    ControlsProcess process;
    Hub hub;
    RecordingWindow window{ &process, { 430, 320 } };
    RecordingWindow other{ &process, { 220, 170 } };
    Enclosure* enclosures[3];
};

} // namespace

TEST(CTabDock, AcceptsTabsFromOtherDocksAndWindows)
{
    // A y of 50 is well inside a dock and adds the tab to it, while places near its upper or lower
    // end make a new dock there. The lowest dock reaches 7 pixels past its enclosure, the height
    // of its bar, so -11 is 4 pixels above the visible end. In the upper dock -4 is on the bar
    // between the two.
    const struct {
        const char* what;
        const char* tab;
        uint32_t enclosure;
        uint32_t dock;
        /// Distance from the top, or from the bottom if it is negative
        int32_t y;
        const char* arrangement;
    } cases[] = {
        { "a click", "b", 0, 0, 0, "aBc D | E | Fg" },
        { "its own dock", "b", 0, 0, 50, "aBc D | E | Fg" },
        { "the dock below", "b", 0, 1, 50, "Ac dB | E | Fg" },
        { "the one that shows, to the dock below", "a", 0, 1, 50, "Bc dA | E | Fg" },
        { "a new dock at the top", "c", 0, 0, 3, "C Ab D | E | Fg" },
        { "a new dock in the middle", "c", 0, 0, -4, "Ab C D | E | Fg" },
        { "a new dock at the bottom", "c", 0, 1, -11, "Ab D C | E | Fg" },
        { "a dock goes with its tab", "d", 0, 0, 50, "abcD | E | Fg" },
        { "a dock goes above another", "d", 0, 0, 3, "D Abc | E | Fg" },
        { "a dock stays below another", "d", 0, 0, -4, "Abc D | E | Fg" },
        { "another enclosure", "a", 1, 0, 50, "Bc D | eA | Fg" },
        { "the last one of an enclosure", "e", 0, 1, 50, "Abc dE |  | Fg" },
        { "another window", "a", 2, 0, 50, "Bc D | E | fgA" },
        { "a new dock in another window", "d", 2, 0, -11, "Abc | E | Fg D" },
        { "the last one of an enclosure, to another window", "e", 2, 0, 3, "Abc D |  | E Fg" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        DockScene scene;
        EXPECT_EQ(scene.Arrangement(), "Abc D | E | Fg");
        CTabDock& dock = scene.Dock(c.enclosure, c.dock);
        if (c.y == 0)
            Drag(dock, scene.OnTab(c.tab), {});
        else
            scene.Carry(c.tab, dock, { 100, c.y < 0 ? dock.GetView().bottom + c.y : c.y });
        EXPECT_EQ(scene.Arrangement(), c.arrangement);
        // StackEmpty has to be called once if the last tab has gone and not at all otherwise. The
        // empty enclosure still has a dock, without tabs.
        EXPECT_EQ(scene.enclosures[1]->emptied, scene.enclosures[1]->GetStack()->GetDock(0)->TabCount() == 0);
        for (CWindow* window : { &scene.window, &scene.other }) {
            const std::vector<uint32_t> shown = Pixels(*window);
            window->InvalidateAll();
            EXPECT_EQ(Pixels(*window), shown) << "nothing is left where docks have moved";
        }
    }
}

TEST(CTabDock, TabsCanBeDraggedOutOfTheWindow)
{
    DockScene scene;
    // The window is 320 high, so this is 30 pixels below it.
    const CPointL outside(100, 350);
    scene.hub.canTearOff = false;
    scene.Carry("b", scene.window, outside);
    EXPECT_FALSE(scene.hub.opened);
    scene.hub.canTearOff = true;
    // The next press is on the same tab as the last one and must not count as a double click.
    CView::VoidMultiClick();
    CTabDock& dock = scene.Dock(0, 0);
    platform::test::PressMouse(OnScreen(dock, scene.OnTab("b")));
    // Both run while the press is being served, so they arrive in the middle of the drag, first
    // the move and then the key.
    Post([at = OnScreen(scene.window, outside)] { platform::test::MoveMouse(at); });
    Post([] { platform::test::PressKey(kCode_Escape); });
    Serve();
    EXPECT_FALSE(scene.hub.opened) << "Escape cancels the drag";
    // The simulated key and button are still down after the cancelled drag, and the next one has
    // to start with both up.
    platform::test::ReleaseKey(kCode_Escape);
    platform::test::ReleaseMouse(OnScreen(scene.window, outside));
    Serve();
    scene.Carry("e", scene.window, outside);
    EXPECT_TRUE(scene.enclosures[1]->movedTo) << "an enclosure moves with its only tab";
    EXPECT_FALSE(scene.hub.opened);

    // Has to be read before the drag, as the panel has no pane afterwards.
    const CPointL grip = scene.OnTab("c");
    scene.Carry("c", scene.window, outside);
    ASSERT_TRUE(scene.hub.opened);
    CPointL corner = outside;
    scene.window.LocalToGlobal(corner);
    // The new corner is as far from the mouse as the dock's corner was from the grip, so the tab
    // stays under the mouse.
    EXPECT_EQ(scene.hub.opened, std::pair(9u, corner - grip));
    EXPECT_EQ(scene.Find("c").place, (Place{ 9, 0, 0 }));
    EXPECT_EQ(scene.Find("c").pane, nullptr);
    // The earlier presses on b have selected it, so it is the one that shows and not a.
    EXPECT_EQ(scene.Arrangement(), "aB D | E | Fg");
}

TEST(CTabDock, OpensTheMenuOfItsPanel)
{
    DockScene scene;
    const CItemID item("test/item");
    CMenu menu(CMenuID("test/menu"), kMenuItem_EnabledByDefault);
    menu.Append(std::make_unique<CCommandItem>("Item", item, kMenuItem_EnabledByDefault));
    scene.Find("a").menu = &menu;
    // Has to be queued before the click, which opens the menu and needs the answer then. Choice 0
    // is its only item.
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    CTabDock& dock = scene.Dock(0, 0);
    Drag(dock, dock.GetPopupBox().TopLeft() + CPointL(9, 9), {});
    EXPECT_THAT(scene.window.Take(), ElementsAre(Heard{ .id = item }));
}

TEST(CTabDock, SharesItsSpaceWithOtherDocks)
{
    DockScene scene;
    CTabDock& upper = scene.Dock(0, 0);
    CTabDock& lower = scene.Dock(0, 1);
    const auto heights = [&] { return CPointL(upper.GetView().Height(), lower.GetView().Height()); };
    // The bar of the lower dock lies past the end of the enclosure, so both docks together are 300
    // + 7 high.
    const int32_t total = 300 + CTabDock::kBarHeight;
    EXPECT_EQ(heights(), CPointL(153, 154)) << "panels of the same height share the space equally";

    const auto dragBar = [&](int32_t distance) {
        const CPointL at(50, upper.GetView().bottom - 3);
        Drag(upper, at, { at + CPointL(0, distance) });
        return heights();
    };
    EXPECT_EQ(dragBar(-40), CPointL(113, 194));
    // The 63 are the panel's minimum height of 40 and the 23 that remain of a closed dock.
    EXPECT_EQ(dragBar(300), CPointL(total - 63, 63)) << "the lower panel keeps its minimum height";

    const auto doubleClick = [&](const char* tab) {
        platform::test::Click(OnScreen(*scene.Find(tab).pane->GetDock(), scene.OnTab(tab)), 2);
        Serve();
        return heights();
    };
    EXPECT_EQ(doubleClick("a"), CPointL(23, total - 23));
    EXPECT_EQ(doubleClick("d"), CPointL(23, total - 23)) << "one panel has to fill the space";
    EXPECT_EQ(doubleClick("a"), CPointL(total - 63, 63)) << "the same height as before";

    // 100 + 7 is less than the 2 * 63 that both docks need, so they reach past the end.
    scene.enclosures[0]->SetViewSize(200, 100);
    EXPECT_EQ(heights(), CPointL(63, 63)) << "docks never get smaller than their panels need";
}

TEST(CTabStack, ResizesAnEnclosureThatSnaps)
{
    ControlsProcess process;
    Hub hub;
    RecordingWindow window(&process);
    hub.panels.push_back(std::make_unique<Panel>("a", Place{ 0, 0, 0 }, true));
    hub.panels.push_back(std::make_unique<Panel>("b", Place{ 0, 1, 0 }, true));
    hub.panels[1]->size.y = 60;
    auto& enclosure = *new SnappingEnclosure(window, hub);
    // The docks take 100 + 23 and 60 + 23, and the bar of the last one, 7 high, lies outside the
    // enclosure.
    EXPECT_EQ(enclosure.GetView().Size(), CPointL(200, 123 + 83 - 7));

    CTabDock& dock = *enclosure.GetStack()->GetDock(0);
    const CPointL bar(50, 120);
    Drag(dock, bar, { bar + CPointL(0, 30) });
    // The lower panel can go from 60 to its minimum of 40, which leaves 10 of the 30 for the
    // enclosure: 199 + 10.
    EXPECT_EQ(enclosure.GetView().Height(), 209)
        << "the dock below shrinks by 20, its limit, and the enclosure grows by the rest";
    for (int i = 0; i < 2; ++i) {
        enclosure.GetStack()->GetDock(uint32_t(i))->Collapse();
        Serve();
    }
    // Here both docks can be closed, as an enclosure that snaps has no fixed space that one of
    // them must fill.
    EXPECT_EQ(enclosure.GetView().Height(), 2 * 23 - 7);
}

TEST(CTabDock, SurvivesTheHooksOfItsPanels)
{
    // Each hook acts from within SetSelected, while the click or drag is still being handled, and
    // takes away something that is in use or throws. The checks after it keep away from the
    // enclosures, which may be gone by then.
    const struct {
        const char* what;
        std::function<void(DockScene&)> act;
    } cases[] = {
        { "the tab goes", [](DockScene& scene) { DisposeLater(scene.Find("b").pane); } },
        { "its dock goes", [](DockScene& scene) { scene.enclosures[0]->GetStack()->RemoveDock(0); } },
        { "the enclosure goes", [](DockScene& scene) { DisposeLater(scene.enclosures[0]); } },
        { "the window closes", [](DockScene& scene) { scene.window.Close(); } },
        { "it fails", [](DockScene&) { throw CError("tab", "", false, true); } },
    };
    for (const auto& c : cases) {
        for (const bool isDragged : { false, true }) {
            SCOPED_TRACE(testing::Message() << c.what << (isDragged ? ", dragged" : ", clicked"));
            DockScene scene;
            bool hasHeard = false;
            scene.Find("b").react = [&] {
                // The mark is set before the hook acts, so selecting the panel again, even from
                // within the action, doesn't repeat it.
                if (!std::exchange(hasHeard, true))
                    c.act(scene);
            };
            if (isDragged)
                scene.Carry("b", scene.Dock(0, 1), { 100, 50 });
            else
                Drag(scene.Dock(0, 0), scene.OnTab("b"), {});
            EXPECT_TRUE(hasHeard);
            if (!Alerts().empty()) {
                EXPECT_TRUE(scene.Find("b").pane->IsVisible()) << "an error in the panel doesn't hide it";
            }
            if (scene.window.IsOpen())
                Pixels(scene.window);
        }
    }
}

} // namespace Teskar
