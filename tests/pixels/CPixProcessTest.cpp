/*
 * Runs CPixProcess and CPixState on small grids of cells whose results can be counted by hand. The
 * process hands out work one stage of one cell at a time, and a subclass records the order;
 * CPixState keeps a number and an invalid rectangle for each cell. CellsIn translates pixel
 * rectangles into the cell ranges that both work with.
 */
#include "pixels/CPixProcess.h"

#include <gmock/gmock.h>

using namespace Teskar;
using testing::ElementsAre;

namespace {

/// Records which cells are computed. There are 2 × 2 cells, with three stages each.
class CNotingProcess : public CPixProcess {
public:
    CNotingProcess()
    {
        SetGrid({ 0, 0, 20, 20 }, 10, 10);
        SetStageCount(3);
    }

    std::vector<int32_t> cells;

protected:
    // Cells are numbered 0 and 1 in the upper row, 2 and 3 in the lower one. A cell appears once
    // for each of its stages.
    void ComputeCell(int32_t column, int32_t row, uint32_t) override { cells.push_back(row * 2 + column); }
};

} // namespace

TEST(CPixProcess, WorksThroughTheCellsInOrder)
{
    CNotingProcess process;
    EXPECT_EQ(process.AllTotal(), 12u);
    for (int i = 0; i < 4; ++i)
        EXPECT_EQ(process.ProcessAll(), 1u);
    EXPECT_THAT(process.cells, ElementsAre(0, 0, 0, 1));
    // Pixel row 12 belongs to the lower cells, so cells 2 and 3 with three stages each overtake
    // the unfinished cell 1. Its two remaining stages come last.
    EXPECT_EQ(process.FinishRange(process.CellsIn({ 0, 12, 20, 13 })), 6u);
    EXPECT_EQ(process.AllToDo(), 2u);
    EXPECT_EQ(process.FinishAll(), 2u);
    EXPECT_EQ(process.ProcessAll(), 0u);
    EXPECT_THAT(process.cells, ElementsAre(0, 0, 0, 1, 2, 2, 2, 3, 3, 3, 1, 1));
    EXPECT_EQ(process.FinishRange(process.CellsIn({ 30, 30, 40, 40 })), 0u);
}

TEST(CPixProcess, StopsAndContinues)
{
    CNotingProcess process;
    uint32_t count = 0;
    // The callback returns false once five steps are done, which ends the run early. The next call
    // goes on from there, and count grows from 5 to 12.
    EXPECT_FALSE(process.ContinueAll(count, [&](uint32_t) { return process.AllDone() < 5; }));
    EXPECT_EQ(count, 5u);
    EXPECT_TRUE(process.ContinueAll(count, nullptr));
    EXPECT_EQ(count, 12u);
}

TEST(CPixState, KeepsANumberForEachCell)
{
    CPixState state({ 0, 0, 30, 20 }, { 0, 0, 10, 10 }, 7);
    EXPECT_EQ(state.GetState(2, 1), 7u);
    // The ranges are in cells. MaxState lowers 7 to the limit 4, MinState raises 7 to 9, and
    // InvState gives 9 - 7 = 2.
    state.MaxState({ 0, 0, 1, 1 }, 4);
    state.MinState({ 1, 0, 1, 1 }, 9);
    state.InvState({ 2, 0, 1, 1 }, 9);
    state.SetState(state.CellsIn({ 5, 15, 15, 16 }), 1);
    std::vector<uint32_t> states;
    for (int32_t cell = 0; cell < 6; ++cell)
        states.push_back(state.GetState(cell % 3, cell / 3));
    EXPECT_THAT(states, ElementsAre(4, 9, 2, 1, 1, 7));
    // A new grid discards the old numbers.
    state.SetGrid({ 0, 0, 10, 10 }, 5, 5);
    EXPECT_EQ(state.GetState(1, 1), 0u);
}

TEST(CPixState, KeepsInvalidPartsInTheirCells)
{
    CPixState state({ 0, 0, 20, 20 }, { 0, 0, 10, 10 }, 0);
    state.AllInvalid(state.AllCells());
    EXPECT_EQ(state.InvalidRect(0, 0), CRectL()) << "not in use";
    // Until this call, invalid parts aren't recorded, so AllInvalid above has no effect.
    state.UseInvalid(true);
    state.UnionInvalid({ 8, 8, 12, 12 });
    EXPECT_EQ(state.InvalidRect(0, 0), CRectL(8, 8, 10, 10));
    EXPECT_EQ(state.InvalidRect(1, 1), CRectL(10, 10, 12, 12));
    // The union is the rectangle around both parts, so it also covers the gap between them.
    state.UnionInvalid({ 1, 1, 2, 2 });
    EXPECT_EQ(state.InvalidRect(0, 0), CRectL(1, 1, 10, 10));
    state.IntersectInvalid(state.AllCells(), { 0, 0, 5, 5 });
    EXPECT_EQ(state.InvalidRect(0, 0), CRectL(1, 1, 5, 5));
    EXPECT_EQ(state.InvalidRect(1, 1), CRectL());
    state.DoSetOrigin(100, -100);
    EXPECT_EQ(state.InvalidRect(0, 0), CRectL(101, -99, 105, -95));
    // An empty rectangle stays at zero instead of moving with the origin.
    EXPECT_EQ(state.InvalidRect(1, 1), CRectL());
}
