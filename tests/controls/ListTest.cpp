/*
 * Tests list boxes, the band that selects their cells by dragging, and sheets of rows that open
 * and close, by sending clicks and keys and then checking the selection, the scroll position, the
 * rows drawn and the actions the window hears. Each test creates the process first, then the
 * window, then the control, so that they go away in the opposite order. Clicks are handled when
 * Serve runs, so checks come after it. Row keeps its drawing log and its command callback in
 * static members, which outlive a test.
 */
#include "TestControls.h"

#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenu.h"
#include "controls/sheets/CCellBandSelector.h"
#include "controls/sheets/CListBox.h"
#include "controls/sheets/CListSheet.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kList("test/list");
constexpr int32_t kRowHeight = 20;

/// A list box in which the user can drag a selection band.
class BandBox : public CListBox {
public:
    using CListBox::CListBox;
    // DestructPane runs here, while the object is still a BandBox, so that virtual calls from it
    // reach the overrides of this class. From the base destructor they no longer would.
    ~BandBox() override { DestructPane(); }

    void Click(const CMouseClick& click) override { CCellBandSelector(*this, 0).Track(click); }
};

/// A row with a name, which creates its child rows from a list of names.
class Row : public CListSheetNode {
public:
    // The names in below are only stored here. BuildChildren turns them into rows later, so a test
    // can still replace them before the node is opened.
    Row(CListSheetNode* parent, std::string name, std::vector<std::string> below = {})
        : CListSheetNode(parent)
        , name(std::move(name))
        , below(std::move(below))
    {
    }

    CPointL CalculateSlotSize() override { return { width, kRowHeight }; }
    void BuildChildren(CRows& rows) override
    {
        for (const std::string& each : below)
            rows.push_back(std::make_unique<Row>(this, each));
    }
    void DrawSlot(const CRegion& region, const CRectL& rect, int32_t depth) override
    {
        drawn.push_back(std::string(size_t(depth), ' ') + name);
        CListSheetNode::DrawSlot(region, rect, depth);
    }
    bool HandleCommand(const CCommandMessage&) override
    {
        // An empty std::function would throw when called. The callback may remove rows, this one
        // too, so no member is used after it.
        if (onCommand)
            onCommand();
        return true;
    }

    std::string name;
    std::vector<std::string> below;
    int32_t width = 50;
    static inline std::vector<std::string> drawn;
    static inline std::function<void()> onCommand;
};

class Tree : public CListSheet {
public:
    explicit Tree(CView& parent)
        : CListSheet(parent, { 10, 10, 110, 110 }, kView_Bullseye | kView_ContextClick,
            kBind_Scrollable | kBind_LimitTopLeft, kList)
    {
        // Called from this constructor because a virtual call in the constructor of CListSheet
        // wouldn't reach the BuildRoot of Tree.
        InitializeHierarchy();
    }
    ~Tree() override { DestructPane(); }

    void BuildRoot(CListSheetNode::CRows& rows) override
    {
        rows.push_back(std::make_unique<Row>(&GetRoot(), "a", std::vector<std::string>{ "a1", "a2" }));
        rows.push_back(std::make_unique<Row>(&GetRoot(), "b"));
        rows.push_back(std::make_unique<Row>(&GetRoot(), "c", std::vector<std::string>{ "c1", "c2", "c3" }));
    }

    std::string Selected() const
    {
        const auto* row = dynamic_cast<const Row*>(GetSelectedSlot());
        return row ? row->name : "";
    }
    platform::NSPoint PlaceOf(int32_t row) const
    {
        // Counts the rows that are showing, not the nodes: row 2 is c while a is closed and a2
        // once it is open. The point lies 5 pixels below the top of the row, at 45 for row 2,
        // which holds only while rows are kRowHeight high.
        return OnScreen(*this, { 20, GetBounds().top + row * kRowHeight + 5 });
    }
};

} // namespace

TEST(CListBox, ListsItsItems)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CListBox list(window, { 10, 10, 110, 110 }, 0, kBind_YScrollable, kList, 0, window.ControlFont());
    for (const char* text : { "one", "three", "a much longer item than all others" })
        list.AppendTextItem(text);
    const int32_t widest = list.GetCellSize().x;
    EXPECT_EQ(widest, list.GetItemByPosition(3)->GetSize().x);
    list.GetItemByPosition(3)->SetIndent(10);
    EXPECT_EQ(list.GetCellSize().x, widest + 10);
    list.GetItemByPosition(3)->SetIndent(0);
    list.InsertTextItem("two", 2);
    list.SetSelectedPosition(3);
    list.PrependTextItem("zero");
    EXPECT_EQ(list.GetSelectedPosition(), 4u) << "the selection stays with its item";
    // A position past the end removes the last item. Here that is the long one, so the cells get
    // narrower and four items remain.
    list.RemoveItem(99);
    EXPECT_EQ(list.ItemCount(), 4u);
    EXPECT_LT(list.GetCellSize().x, widest);
    EXPECT_EQ(list.GetBounds().Height(), 4 * list.GetItemsHeight());
    EXPECT_THAT(window.Take(), IsEmpty());
    Serve();
    // Cells count from 0 but positions from 1, so the cell in row 1 is the item at position 2.
    const CRectL second = list.GetCellRect({ 0, 1 });
    platform::test::Click(OnScreen(list, { second.left + 5, second.top + 5 }));
    Serve();
    EXPECT_EQ(list.GetItemByPosition(list.GetSelectedPosition())->GetText(), CString("one"));
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ .id = kList, .action = kValue_Changed }));

    EXPECT_FALSE(list.SelectCell(-1, kSelect_Only, 0, ERepaint::Later)) << "there is no such cell";
    list.SelectRange(2, 99, ERepaint::Later);
    EXPECT_EQ(list.GetSelected().last, 3);
}

TEST(CListBox, ScrollsToTheEndOfTheRowsThatItBuilds)
{
    class Box : public CListBox {
    public:
        using CListBox::CListBox;
        ~Box() override { DestructPane(); }
        void BuildList() override
        {
            AppendCell(std::make_unique<CListBoxItem>(*this, "a much longer item than the list can show"));
        }
    };
    ControlsProcess process;
    RecordingWindow window(&process);
    Box list(window, { 10, 10, 60, 110 }, 0, kBind_Scrollable, kList, 0, window.ControlFont());
    list.RebuildList(ERepaint::Later);
    EXPECT_EQ(list.GetBounds().Width(), list.GetItemByPosition(1)->GetSize().x);
}

TEST(CListBox, ExtendsTheSelectionOverNewRows)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CListBox list(window, { 10, 10, 110, 110 }, 0, kBind_YScrollable, kList, kListBox_MultiSelect,
        window.ControlFont());
    for (const char* text : { "one", "two" })
        list.AppendTextItem(text);
    list.SetSelectedPosition(2);
    for (int count = 0; count < 100; ++count)
        list.PrependTextItem("new", ERepaint::Later, EItemUpdate::Later);
    EXPECT_EQ(list.GetCellCount(), 2);
    Serve();
    {
        // The key is down until the block ends, so the click has to be served inside it. The
        // selected item has moved from row 1 to row 101, and extending from there to row 0 covers
        // 102 rows.
        const HeldKey shift(kCode_Shift);
        platform::test::Click(OnScreen(list, list.GetCellRect({ 0, 0 }).TopLeft() + CPointL(5, 5)));
        Serve();
    }
    EXPECT_EQ(list.GetSelected().first, 0);
    EXPECT_EQ(list.GetSelected().count, 102);
    list.UpdateItems();
    EXPECT_EQ(list.GetCellCount(), 102);
}

TEST(CCellBandSelector, SelectsTheCellsItTouches)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    BandBox list(window, { 10, 10, 110, 150 }, 0, kBind_YScrollable, kList, kListBox_MultiSelect,
        window.ControlFont());
    for (const char* text : { "0", "1", "2", "3", "4" })
        list.AppendTextItem(text);
    Serve();
    const int32_t height = list.GetItemsHeight();
    // Drags between two rows, 4 pixels below their tops, and returns the selected rows as digits
    // counted from 0: a band over rows 1 and 2 gives 12.
    const auto drag = [&](int32_t from, int32_t to) {
        Drag(list, { 20, from * height + 4 }, { { 60, to * height + 4 } });
        std::string selected;
        for (uint32_t position = 1; position <= list.ItemCount(); ++position) {
            if (list.GetItemByPosition(position)->IsSelected())
                selected += std::to_string(position - 1);
        }
        return selected;
    };
    const auto heard = [](int32_t action) { return Heard{ .id = kList, .action = action }; };
    EXPECT_EQ(drag(1, 2), "12");
    EXPECT_THAT(window.Take(),
        ElementsAre(heard(kValue_TrackBegin), heard(kValue_Tracking), heard(kValue_Tracking),
            heard(kValue_TrackEnd), heard(kValue_Changed)));
    // Kept before the full redraw: if the band had left traces, drawing the window anew would give
    // different pixels.
    const std::vector<uint32_t> before = Pixels(window);
    window.InvalidateAll();
    Serve();
    EXPECT_EQ(Pixels(window), before) << "the band is gone";
    {
        const HeldKey shift(kCode_Shift);
        EXPECT_EQ(drag(4, 3), "1234");
    }
    EXPECT_EQ(drag(0, 0), "0");
    // Adds items while the drag is being reported, so the list grows under a band that is pulled
    // to row 6, past the five rows it began with.
    window.react = [&] { list.AppendTextItem("late"); };
    EXPECT_EQ(drag(0, 6), "01234") << "items added during the drag aren't selected";
}

TEST(CListSheet, OpensAndClosesItsRows)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Tree tree(window);
    Serve();
    // Logs one complete drawing. Without the invalidation, rows that haven't changed might not be
    // drawn again and would be absent from the log.
    const auto drawn = [&] {
        Row::drawn.clear();
        tree.InvalidateAll();
        Pixels(window);
        return Row::drawn;
    };
    EXPECT_THAT(drawn(), ElementsAre("a", "b", "c"));
    platform::test::Click(tree.PlaceOf(0), 2);
    Serve();
    EXPECT_EQ(tree.Selected(), "a");
    EXPECT_THAT(drawn(), ElementsAre("a", " a1", " a2", "b", "c"));
    EXPECT_EQ(tree.GetBounds().Height(), 5 * kRowHeight);
    platform::test::Click(tree.PlaceOf(2));
    Serve();
    EXPECT_EQ(tree.Selected(), "a2");
    platform::test::Click(tree.PlaceOf(0), 2);
    Serve();
    EXPECT_THAT(drawn(), ElementsAre("a", "b", "c"));
}

TEST(CListSheet, IsNavigatedWithTheKeyboard)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Tree tree(window);
    Serve();
    ASSERT_TRUE(tree.BecomeBullseye());
    constexpr uint32_t kCommand = platform::NSCommandKeyMask;
    // Each step starts from the selection that the one before it left, so their order matters. Up
    // with nothing selected goes to the last row, c. Command-Right opens c and Command-Left closes
    // it, and the selection stays on c both times. While c is open, Down walks through its rows
    // and stays at c3; once it is closed, Down from c has nowhere to go.
    const struct {
        uint16_t key;
        uint32_t modifiers;
        const char* selected;
    } steps[] = {
        { kCode_Up, 0, "c" },
        { kCode_Right, kCommand, "c" },
        { kCode_Down, 0, "c1" },
        { kCode_Down, 0, "c2" },
        { kCode_Down, 0, "c3" },
        { kCode_Down, 0, "c3" },
        { kCode_Up, 0, "c2" },
        { kCode_Up, 0, "c1" },
        { kCode_Up, 0, "c" },
        { kCode_Left, kCommand, "c" },
        { kCode_Down, 0, "c" },
        { kCode_Up, 0, "b" },
        { kCode_Up, 0, "a" },
        { kCode_Up, 0, "a" },
    };
    for (const auto& step : steps) {
        PressKey(step.key, step.modifiers);
        EXPECT_EQ(tree.Selected(), step.selected);
    }
}

TEST(CListSheet, FindsTheNeighborsOfARow)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Tree tree(window);
    CListSheetRoot& root = tree.GetRoot();
    CListSheetNode& a = *root.GetChildByIndex(0)->AsNode();
    CListSheetSlot& b = *root.GetChildByIndex(1);
    a.SetOpen(true);
    CListSheetSlot& a1 = *a.GetChildByIndex(0);
    CListSheetSlot& a2 = *a.GetChildByIndex(1);
    // With a open, the order is root, a, a1, a2, b, c. Sibling stays among the children of one
    // parent. Outer may leave for the parent's level but doesn't enter an open node, so above b is
    // a. Inner enters open nodes but doesn't leave the parent, so above b is a2 and below a2 is
    // nothing. Seen does both.
    const struct {
        CListSheetSlot& row;
        uint32_t neighbors;
        CListSheetSlot* above;
        CListSheetSlot* below;
    } cases[] = {
        { a, kNeighbor_Sibling, nullptr, &b },
        { a, kNeighbor_Seen, &root, &a1 },
        { a1, kNeighbor_Sibling, nullptr, &a2 },
        { a1, kNeighbor_Outer, &a, &a2 },
        { a2, kNeighbor_Inner, &a1, nullptr },
        { a2, kNeighbor_Outer, &a1, &b },
        { b, kNeighbor_Outer, &a, root.GetChildByIndex(2) },
        { b, kNeighbor_Inner, &a2, root.GetChildByIndex(2) },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(dynamic_cast<const Row&>(c.row).name + ", " + std::to_string(c.neighbors));
        EXPECT_EQ(c.row.GetNeighborAbove(c.neighbors), c.above);
        EXPECT_EQ(c.row.GetNeighborBelow(c.neighbors), c.below);
    }
}

TEST(CListSheet, ScrollsOnlyToShowTheRowsOfAnOpenedNode)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Tree tree(window);
    CListSheetRoot& root = tree.GetRoot();
    auto& first = dynamic_cast<Row&>(*root.GetChildByIndex(0));
    auto& last = dynamic_cast<Row&>(*root.GetChildByIndex(2));
    first.below = last.below = std::vector<std::string>(20, "more");
    first.width = 300;
    first.InvalidateSlotSize();
    tree.SetNodeOpen(last, true, ERepaint::Later);
    EXPECT_EQ(tree.GetScrollPosition(), CPointL(0, 2 * kRowHeight));
    // Hides the upper half of a, 10 pixels. Opening a scrolls back just those 10 and leaves the
    // horizontal position at 30.
    tree.ScrollTo({ 30, kRowHeight / 2 });
    tree.SetNodeOpen(first, true, ERepaint::Later);
    EXPECT_EQ(tree.GetScrollPosition(), CPointL(30, 0)) << "its first rows are visible";
}

TEST(CListSheet, ForgetsARowThatIsRemovedWhenSelected)
{
    struct RemovingTree : Tree {
        using Tree::Tree;
        ~RemovingTree() override { DestructPane(); }
        // Deletes the row in the middle of RevealSlot, which was asked to open, update and scroll
        // to it as well. Whatever it does after the selection must not touch the row.
        void SelectionChanged(ERepaint) override
        {
            if (GetSelectedSlot())
                GetRoot().RemoveChild(GetSelectedSlot(), ERepaint::Later);
        }
    };
    ControlsProcess process;
    RecordingWindow window(&process);
    RemovingTree tree(window);
    tree.RevealSlot(
        *tree.GetRoot().GetChildByIndex(0), kReveal_Select | kReveal_Open | kReveal_Update | kReveal_Scroll);
    EXPECT_EQ(tree.GetSelectedSlot(), nullptr);
    EXPECT_EQ(tree.GetRoot().GetChildCount(), 2u);
}

TEST(CListSheet, ForgetsRemovedRows)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Tree tree(window);
    Serve();
    CMenu menu(CMenuID("test/menu"), kMenuItem_EnabledByDefault);
    menu.Append(std::make_unique<CCommandItem>("Delete", CItemID("test/delete"), kMenuItem_EnabledByDefault));
    tree.SetSheetContextMenu(&menu);
    CListSheetNode& root = tree.GetRoot();
    Row::onCommand = [&] { root.RemoveIndex(0, ERepaint::Now); };
    platform::test::Click(tree.PlaceOf(0));
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    platform::test::PressMouse(tree.PlaceOf(0), 1);
    platform::test::ReleaseMouse(tree.PlaceOf(0), 1);
    Serve();
    EXPECT_EQ(root.GetChildCount(), 2u);
    EXPECT_EQ(tree.Selected(), "");
    EXPECT_EQ(tree.GetContextSlot(), nullptr);
    // The callback is static and refers to the local root, so left in place it would outlive the
    // tree.
    Row::onCommand = nullptr;

    root.RemoveAllChildren(ERepaint::Now);
    EXPECT_TRUE(tree.GetBounds().IsEmpty());
    root.AppendChild(std::make_unique<Row>(&root, "late"), ERepaint::Now);
    EXPECT_EQ(tree.GetBounds().Height(), kRowHeight) << "an empty list shows rows that are added later";
}

} // namespace Teskar
