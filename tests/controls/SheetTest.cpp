/*
 * Checks cell sheets: where cells lie, which are drawn, and how clicks, keys, menus and an edit
 * field act on them. Sheet builds one Cell for each entry of its lengths and counts drawn and
 * discarded cells; tests set drawn to 0 before the step they measure. Cell passes clicks and
 * commands on to two static handlers, which a test sets to check or disturb the sheet from inside.
 * Selections are compared as strings of indexes, and RecordingWindow hears the changes.
 */
#include "TestControls.h"

#include "controls/fields/CEditString.h"
#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenu.h"
#include "controls/sheets/CCellSheet.h"
#include "controls/sheets/CCellSheetItem.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kSheet("test/sheet");
// The values are left at 0, as RecordingWindow leaves them for value types that it doesn't
// convert.
const Heard kSheetChange{ .id = kSheet, .action = kValue_Changed };

/// A cell with a given length.
class Cell : public CCellSheetItem {
public:
    Cell(CCellSheet& sheet, int32_t length)
        : CCellSheetItem(sheet)
        , length(length)
    {
    }

    // The handler comes last, since it may remove this very cell. It is static, so reading it
    // doesn't need the cell.
    void ClickCell(const CMouseClick& click, int32_t index, const CPointL& at) override
    {
        CCellSheetItem::ClickCell(click, index, at);
        if (onClick)
            onClick();
    }
    bool HandleCommand(const CCommandMessage&) override
    {
        if (onCommand)
            onCommand(GetIndex());
        return true;
    }
    // Gives the length in both directions. In a single row the width is taken from here, while the
    // height is that of the sheet.
    CPointL CalculateSize(const CPointL&) override { return { length, length }; }

    int32_t length;
    // Shared by the cells of a sheet, so they also hold for cells made anew by RebuildCells. The
    // destructor of Sheet clears them, or they would reach into the next test with dead
    // references.
    static inline std::function<void()> onClick;
    static inline std::function<void(int32_t index)> onCommand;
};

class Sheet : public CCellSheet {
public:
    Sheet(CView& parent, const CRectL& frame, const CCellInfo& info, std::vector<int32_t> lengths)
        : CCellSheet(parent, frame, kView_Bullseye | kView_ContextClick,
            kBind_Scrollable | kBind_LimitTopLeft, kSheet, info)
        , lengths(std::move(lengths))
    {
        // Has to be called here and not in the base constructor, where BuildCells would not yet
        // reach the override and lengths would not exist.
        RebuildCells(ERepaint::Never);
    }
    ~Sheet() override
    {
        // Comes first, while VoidCell and the other overrides of Sheet are still in force.
        DestructPane();
        Cell::onClick = nullptr;
        Cell::onCommand = nullptr;
    }

    int32_t BuildCells() override
    {
        for (const int32_t length : lengths)
            AppendCell(std::make_unique<Cell>(*this, length));
        return int32_t(lengths.size());
    }
    void VoidCell(CCellSheetItem&) override { ++voided; }
    void DrawSheetCell(
        int32_t index, const CRectL& cell, const CRectL& frame, CSheetRegions& regions) override
    {
        ++drawn;
        CCellSheet::DrawSheetCell(index, cell, frame, regions);
    }

    /// The indexes of the selected cells, one digit each
    std::string Selected() const
    {
        std::string cells;
        const CSelection selection = GetSelection();
        // An index from 10 on adds two digits, so "29" in the keyboard test is cell 29.
        for (size_t i = 0; i < selection.size(); ++i) {
            if (selection[i])
                cells += std::to_string(i);
        }
        return cells;
    }
    void ClickCell(int32_t index)
    {
        // Two pixels inside the corner, so that the click falls on the cell and not on its edge.
        ClickAt(*this, GetCellRect(IndexToCell(index)).TopLeft() + CPointL(2, 2));
    }
    static void ClickAt(const CView& view, const CPointL& at)
    {
        platform::test::Click(OnScreen(view, at));
        Serve();
    }

    std::vector<int32_t> lengths;
    int voided = 0;
    int drawn = 0;
};

// Cells of 20 with gaps of 5 repeat every 25 pixels. A width of 100 holds four of them, as 4 * 20
// + 3 * 5 = 95.
CCellInfo Grid(uint32_t options = 0)
{
    return { .count = 10, .size = { 20, 20 }, .spacing = { 5, 5 }, .margin = {}, .options = options };
}

} // namespace

TEST(CCellSheet, LaysOutItsCells)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    // With four columns, cell 9 is in column 1 of row 2, at 25, 50. To fill the rows, the 85
    // pixels without gaps are divided by four, giving 21 per cell and a width of 99; the odd pixel
    // stays empty. Flowing to the right, a height of 60 holds two rows of five. With one
    // dimension, cells take the sheet's full width or height.
    const struct {
        const char* what;
        CCellInfo info;
        CPointL lastCell;
        CRectL lastRect;
        CPointL bounds;
    } cases[] = {
        { "columns that fit", Grid(), { 1, 2 }, { 25, 50, 45, 70 }, { 95, 70 } },
        { "wider, to fill the rows", Grid(kCellSheet_FillEmpty), { 1, 2 }, { 26, 50, 47, 70 }, { 99, 70 } },
        { "to the right", Grid(kCellSheet_FlowRight), { 4, 1 }, { 100, 25, 120, 45 }, { 120, 45 } },
        { "one column", Grid(kCellSheet_OneDimension), { 0, 9 }, { 0, 225, 100, 245 }, { 100, 245 } },
        { "one row", Grid(kCellSheet_OneDimension | kCellSheet_FlowRight), { 9, 0 }, { 225, 0, 245, 60 },
            { 245, 60 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const bool isFlat = c.info.options.Has(kCellSheet_FlowRight);
        CCellSheet sheet(window, { 0, 0, 100, isFlat ? 60 : 100 }, 0, kBind_Scrollable | kBind_LimitTopLeft,
            kSheet, c.info);
        EXPECT_EQ(sheet.IndexToCell(9), c.lastCell);
        EXPECT_EQ(sheet.GetCellRect(c.lastCell), c.lastRect);
        EXPECT_EQ(sheet.GetBounds().Size(), c.bounds);
        EXPECT_EQ(sheet.GetCellByLocation(c.lastRect.TopLeft()), 9);
        // The right end of the range is the last column itself, not the one after it.
        EXPECT_EQ(sheet.DrawRectToCellRange(c.lastRect)->right, c.lastCell.x);
    }
    CCellSheet sheet(window, { 0, 0, 100, 100 }, 0, kBind_Scrollable | kBind_LimitTopLeft, kSheet, Grid());
    // The gap lies between 20 and 25. Point 60, 60 below would be cell 10, but the indexes end at
    // 9.
    EXPECT_EQ(sheet.GetCellByLocation({ 22, 3 }), 0) << "the gap is divided between the neighbours";
    EXPECT_EQ(sheet.GetCellByLocation({ 23, 3 }), 1);
    EXPECT_EQ(sheet.GetCellByLocation({ 60, 60 }), std::nullopt) << "the last row isn't full";
    // A width of 0 must not be divided by when columns are counted or points are looked up.
    sheet.SetCellSize({ 0, 20 }, ERepaint::Later);
    EXPECT_TRUE(sheet.GetBounds().IsEmpty());
    EXPECT_EQ(sheet.GetCellByLocation({}), std::nullopt);
}

// The sizes fit an int32_t, which ends at 2,147,483,647, but their sums and products don't. Two
// margins make 4,000,000,000, and nine cells of the last case would take more than 18,000,000,000.
// Cell 9 must still be found at its own corner.
TEST(CCellSheet, HandlesHugeSizes)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    constexpr int32_t kHuge = 2'000'000'000;
    const CCellInfo cases[] = {
        { 10, { 20, 20 }, {}, { kHuge, kHuge, kHuge, kHuge }, {} },
        { 10, { 20, 20 }, { kHuge, kHuge }, {}, {} },
        { kHuge, { kHuge, kHuge }, { 5, 5 }, {}, {} },
    };
    for (CCellInfo info : cases) {
        // The casts give the braced list a single type, which the loop needs.
        for (const uint32_t options : { 0, int(kCellSheet_OneDimension), int(kCellSheet_FillEmpty) }) {
            info.options = options;
            CCellSheet sheet(
                window, { 10, 10, 110, 110 }, 0, kBind_Scrollable | kBind_LimitTopLeft, kSheet, info);
            sheet.ScrollCellIntoView(9, false);
            const CRectL cell = sheet.GetCellRect(sheet.IndexToCell(9));
            EXPECT_EQ(sheet.GetCellByLocation(cell.TopLeft()), 9);
            // The picture isn't compared; the sheet just has to get through drawing at these
            // sizes.
            Pixels(window);
        }
    }
}

// Cell 1 begins after the first length and the gap, at 30 + 4 = 34, and ends at 84. After the
// rebuild the width is 80 + 4 + 90 = 174.
TEST(CCellSheet, SupportsCellsOfDifferentLengths)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CCellInfo info = Grid(kCellSheet_OneDimension | kCellSheet_FlowRight | kCellSheet_SizeVariable);
    info.spacing = { 4, 0 };
    Sheet sheet(window, { 0, 0, 100, 60 }, info, { 30, 50 });
    EXPECT_EQ(sheet.GetCellRect({ 1, 0 }), CRectL(34, 0, 84, 60));
    EXPECT_EQ(sheet.GetBounds().Width(), 84);
    EXPECT_EQ(sheet.GetCellByLocation({ 36, 0 }), 0);
    EXPECT_EQ(sheet.GetCellByLocation({ 70, 0 }), 1);
    EXPECT_EQ(sheet.DrawRectToCellRange({ 40, 0, 50, 9 }), CRectL(1, 0, 1, 0));
    sheet.lengths = { 80, 90 };
    // The new lengths have no effect until BuildCells reads them. The two old cells are voided on
    // the way, which the last check counts.
    sheet.RebuildCells(ERepaint::Later);
    EXPECT_EQ(sheet.GetBounds().Width(), 174) << "the same number of cells, but longer ones";
    EXPECT_EQ(sheet.voided, 2);
}

TEST(CCellSheet, DrawsOnlyVisibleCells)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CCellInfo info = Grid();
    Sheet sheet(window, { 0, 0, 100, 100 }, info, std::vector<int32_t>(10000, 20));
    // Gets the first painting out of the way, so that the count below is for one full repaint.
    Pixels(window);
    sheet.drawn = 0;
    sheet.InvalidateAll();
    Pixels(window);
    // Four rows of four cells are in view, which makes 16. The limit leaves room for one more row.
    EXPECT_LE(sheet.drawn, 20);
    sheet.drawn = 0;
    sheet.SelectAll(0, ERepaint::Now);
    EXPECT_LE(sheet.drawn, 20);
}

TEST(CCellSheet, RepaintsOnlyIfVisibleCellsChange)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    // In a view of 100 by 60, rows begin at 0, 25 and 50, so 12 cells can be seen. Cell 8 opens
    // the third row and shows, while cells from 40 on are far below. Flowing to the right, 40
    // cells make two rows of 20. One more makes them 21 long, so the second row begins with
    // another cell.
    const struct {
        const char* what;
        uint32_t options;
        int32_t count;
        int32_t newCount;
        bool repaints;
    } cases[] = {
        { "new cells in view", 0, 8, 9, true },
        { "new cells below", 0, 40, 50, false },
        { "fewer cells", 0, 8, 7, true },
        { "the first ones", 0, 0, 1, true },
        { "two rows become longer", kCellSheet_FlowRight, 40, 41, true },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        Sheet sheet(window, { 0, 0, 100, 60 }, Grid(c.options), std::vector<int32_t>(c.count, 20));
        Serve();
        sheet.drawn = 0;
        // The second argument is the first index at which the old and new counts differ: 8 for a
        // change from 8 to 9, and 7 from 8 to 7.
        sheet.SetCellCount(c.newCount, std::min(c.count, c.newCount), ERepaint::Later);
        Serve();
        EXPECT_EQ(sheet.drawn > 0, c.repaints);
    }
}

TEST(CCellSheet, TracksTheCellUnderTheMouse)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Sheet sheet(window, { 10, 10, 110, 110 }, Grid(), std::vector<int32_t>(10, 20));
    Serve();
    // Counts the drawing caused by this one move. Point 30, 30 is in column 1 of row 1, which is
    // cell 5, and 32, 32 is in the same cell, so nothing needs to be drawn. At 90, 90 there would
    // be a fourth row, but ten cells fill less than three.
    const auto moveTo = [&](const CPointL& at) {
        sheet.drawn = 0;
        platform::test::MoveMouse(OnScreen(sheet, at));
        Serve();
        return sheet.GetRolloverCell();
    };
    EXPECT_EQ(moveTo({ 30, 30 }), 5);
    EXPECT_GT(sheet.drawn, 0) << "the cell may look different now";
    EXPECT_EQ(moveTo({ 32, 32 }), 5);
    EXPECT_EQ(sheet.drawn, 0);
    EXPECT_EQ(moveTo({ 90, 90 }), -1);
    EXPECT_EQ(moveTo({ 5, 5 }), 0);
    EXPECT_EQ(moveTo({ 150, 150 }), -1) << "the mouse has left the sheet";
}

TEST(CCellSheet, OffersAMenuForEachCell)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Sheet sheet(window, { 10, 10, 110, 110 }, Grid(), std::vector<int32_t>(10, 20));
    CMenu menu(CMenuID("test/menu"), kMenuItem_EnabledByDefault);
    const CItemID command("test/delete");
    menu.Append(std::make_unique<CCommandItem>("Delete", command, kMenuItem_EnabledByDefault));
    sheet.SetSheetContextMenu(&menu);
    Serve();
    // The answer is queued before the press, because the menu opens while the click is being
    // handled. Button 1 is the one for context menus.
    const auto choose = [&](const CPointL& at) {
        platform::test::QueueAnswer({ .choice = 0, .paths = {} });
        platform::test::PressMouse(OnScreen(sheet, at), 1);
        platform::test::ReleaseMouse(OnScreen(sheet, at), 1);
        Serve();
    };
    std::vector<int32_t> asked;
    Cell::onCommand = [&](int32_t index) {
        EXPECT_EQ(sheet.GetContextCell(), index);
        asked.push_back(index);
    };
    const CPointL fifthCell(30, 30);
    choose(fifthCell);
    EXPECT_THAT(asked, ElementsAre(5));
    // The cell has handled the command, so it doesn't go on to the window.
    EXPECT_THAT(window.Take(), IsEmpty());
    choose({ 90, 90 });
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ .id = command })) << "it was chosen outside the cells";

    // Both handlers end the command in an unusual way, by throwing or by removing the cell that is
    // handling it. The sheet must forget its context cell all the same, so it refuses the command
    // afterwards. The removal comes last, since it leaves no cell to choose from.
    const std::function<void(int32_t)> ends[] = {
        [](int32_t) { throw CError("cell", "", false, true); },
        [&](int32_t) { sheet.RemoveAllCells(ERepaint::Now); },
    };
    for (const auto& end : ends) {
        Cell::onCommand = end;
        choose(fifthCell);
        EXPECT_FALSE(sheet.HandleCommand(CCommandMessage(command))) << "the menu is closed";
    }
}

TEST(CCellSheet, SelectsByClicks)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    // Keeps the keys down during the click. They are served first, so that the click finds the
    // modifiers set.
    const auto clickWith = [](std::vector<uint16_t> keys, auto click) {
        for (const uint16_t key : keys)
            platform::test::PressKey(key);
        Serve();
        click();
        for (const uint16_t key : keys)
            platform::test::ReleaseKey(key);
        Serve();
    };
    const struct {
        const char* what;
        uint32_t options;
        struct {
            int32_t cell;
            std::vector<uint16_t> keys;
            const char* selected;
        } clicks[4];
    } cases[] = {
        { "one", 0, { { 2, {}, "2" }, { 4, { kCode_Shift }, "4" }, { 5, { kCode_Command }, "5" } } },
        { "several", kCellSheet_MultiSelect,
            { { 7, {}, "7" }, { 2, { kCode_Command }, "27" }, { 5, { kCode_Shift, kCode_Command }, "23457" },
                { 1, { kCode_Shift }, "1234567" } } },
        { "a run", kCellSheet_MultiSelect | kCellSheet_ContiguousSelect,
            { { 3, {}, "3" }, { 5, { kCode_Shift }, "345" }, { 8, { kCode_Command }, "8" },
                { 6, { kCode_Shift, kCode_Command }, "678" } } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        auto& sheet = *new Sheet(window, { 10, 10, 110, 110 }, Grid(c.options), std::vector<int32_t>(10, 20));
        Serve();
        for (const auto& click : c.clicks) {
            // The first case has three clicks, and the fourth is filled with a null string.
            if (!click.selected)
                continue;
            SCOPED_TRACE(click.selected);
            clickWith(click.keys, [&] { sheet.ClickCell(click.cell); });
            EXPECT_EQ(sheet.Selected(), click.selected);
            EXPECT_THAT(window.Take(), ElementsAre(kSheetChange));
        }
        Sheet::ClickAt(sheet, { 90, 90 });
        EXPECT_THAT(window.Take(), IsEmpty());
        // Removed by hand, as the next sheet takes the same place in the same window.
        delete &sheet;
    }
}

TEST(CCellSheet, MovesTheSelectionWithTheKeyboard)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    Sheet sheet(window, { 10, 10, 110, 80 }, Grid(kCellSheet_MultiSelect), std::vector<int32_t>(30, 20));
    Serve();
    ASSERT_TRUE(sheet.BecomeBullseye());
    // The steps build on one another. Down with nothing selected starts at 0. Shift and Down go
    // from 2 to 6, one row of four further, and select the cells between. Left then leaves the run
    // at its first cell, 1, and reaches 0. Down from 26 would be 30, which doesn't exist, so it
    // goes to the last cell, 29.
    const struct {
        uint16_t key;
        uint32_t modifiers;
        const char* selected;
    } steps[] = {
        { kCode_Down, 0, "0" },
        { kCode_Right, 0, "1" },
        { kCode_Right, platform::NSShiftKeyMask, "12" },
        { kCode_Down, platform::NSShiftKeyMask, "123456" },
        { kCode_Left, 0, "0" },
        { kCode_Up, 0, "0" },
        { kCode_End, 0, "29" },
        { kCode_Up, 0, "25" },
        { kCode_Right, 0, "26" },
        { kCode_Down, 0, "29" },
        { kCode_Home, 0, "0" },
    };
    for (const auto& step : steps) {
        SCOPED_TRACE(step.selected);
        PressKey(step.key, step.modifiers);
        EXPECT_EQ(sheet.Selected(), step.selected);
        const CRectL frame = sheet.GetCellRect(sheet.IndexToCell(sheet.GetSelected().last));
        // The view shows less than three rows, so the sheet has to scroll along with the
        // selection.
        EXPECT_TRUE(sheet.GetView().Contains(frame.TopLeft()));
    }
    sheet.SetCellCount(0, 0, ERepaint::Later);
    PressKey(kCode_Right);
    EXPECT_EQ(sheet.Selected(), "0") << "there is no cell to move to";
}

TEST(CCellSheet, SurvivesItsClickHandlers)
{
    ControlsProcess process;
    // These run in the middle of a click, while the sheet and the cell are still on the call
    // stack.
    const struct {
        const char* what;
        std::function<void(Sheet&)> act;
    } cases[] = {
        { "the cell goes", [](Sheet& sheet) { sheet.RemoveAllCells(ERepaint::Now); } },
        { "the cells are made anew", [](Sheet& sheet) { sheet.RebuildCells(ERepaint::Now); } },
        { "the sheet goes", [](Sheet& sheet) { DisposeLater(&sheet); } },
        { "the window closes",
            [](Sheet& sheet) {
                // The same act is set for the window's message and for the cell's click, so it can
                // run again when the sheet has already lost its window.
                if (CWindow* const window = sheet.GetWindow())
                    window->Close();
            } },
        { "it fails", [](Sheet&) { throw CError("cell", "", false, true); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        RecordingWindow window(&process);
        // Made with new, because some of the acts dispose of the sheet or close its window.
        auto& sheet = *new Sheet(window, { 10, 10, 110, 110 }, Grid(), std::vector<int32_t>(10, 20));
        Serve();
        window.react = [&] { c.act(sheet); };
        Cell::onClick = [&] { c.act(sheet); };
        sheet.ClickCell(3);
        // Whatever the handlers do, the change of selection is reported once.
        EXPECT_THAT(window.Take(), ElementsAre(kSheetChange));
    }
}

TEST(CSheet, RenamesInPlace)
{
    ControlsProcess process;
    CWindow window(&process, kWin_Document, kWin_CanBullseye, CWindowState(0, { 200, 200 }, { 20, 20 }),
        kID_NULL, false);
    window.Open();
    Sheet sheet(window, { 10, 10, 110, 110 }, Grid(), std::vector<int32_t>(30, 20));
    Serve();
    const auto open = [&] {
        CEditString* const field
            = sheet.OpenEditField({ 80, 20, 120, 40 }, sheet.LabelFont(), "cell", ETextAlign::Left, true);
        Serve();
        return field;
    };
    CEditString* const field = open();
    ASSERT_TRUE(field);
    // The frame is the given one with a pixel added on each side, 79, 19, 121, 41, and its right
    // edge is then cut at the sheet's width of 100.
    EXPECT_EQ(field->GetEnclosureView(), CRectL(79, 19, 100, 41)) << "within the view";
    EXPECT_TRUE(field->IsBullseye());
    platform::test::Type(u"new");
    Serve();
    EXPECT_EQ(sheet.GetEditField()->GetString(), CString("new"));
    PressKey(kCode_Return);
    EXPECT_FALSE(sheet.IsEditFieldOpen());
    // Closing leaves the field object and its text in place, so the pointer from before can still
    // be read.
    EXPECT_EQ(field->GetString(), CString("new"));

    // Scrolling, resizing and moving the keyboard focus to the window or the sheet would each
    // leave the field in the wrong place or without keys, so they close it. The field is opened
    // again for every closer.
    const std::function<void()> closers[] = {
        [&] { sheet.ScrollView(0, 10); },
        [&] { sheet.SetViewSize(90, 100); },
        [&] { window.BecomeBullseye(kForce); },
        [&] { sheet.BecomeBullseye(kForce); },
    };
    for (const auto& close : closers) {
        open();
        EXPECT_TRUE(sheet.IsEditFieldOpen());
        close();
        EXPECT_FALSE(sheet.IsEditFieldOpen());
    }
}

} // namespace Teskar
