/*
 * Keeps a number and, if enabled, an invalid rectangle for each grid cell, in vectors ordered row
 * by row. Changes to the grid resize or shift this data together with the base class, and the
 * block operations apply one small function to each cell through two shared loops.
 */
#include "pixels/CPixState.h"

#include <algorithm>

namespace Teskar {

// The base is constructed first, so the cell count is already known here. The sizes use the
// parameter because fUsesInvalid is declared after the vectors and isn't set yet.
CPixState::CPixState(const CRectL& bounds, const CRectL& tile, uint32_t initialState, bool useInvalid)
    : CPixGrid(bounds, tile)
    , fStates(CellCount(), initialState)
    , fInvalid(useInvalid ? CellCount() : 0)
    , fUsesInvalid(useInvalid)
{
}

void CPixState::DoSetGrid(const CRectL& bounds, const CRectL& tile)
{
    // Must come first, because CellCount() depends on the new grid.
    CPixGrid::DoSetGrid(bounds, tile);
    fStates.assign(CellCount(), 0);
    fInvalid.assign(fUsesInvalid ? CellCount() : 0, {});
}

void CPixState::DoSetEmpty()
{
    fStates = {};
    fInvalid = {};
    CPixGrid::DoSetEmpty();
}

void CPixState::DoSetOrigin(int32_t x, int32_t y)
{
    // Read before the base class changes the origin, since the rectangles move by the difference.
    const CPointL former = Bounds().TopLeft();
    CPixGrid::DoSetOrigin(x, y);
    for (CRectL& invalid : fInvalid) {
        if (!invalid.IsEmpty())
            invalid.Offset(x - former.x, y - former.y);
    }
}

CPixCells CPixState::CellsIn(const CRectL& area) const
{
    CPixCells cells;
    CellArea(area, cells.column, cells.row, cells.columns, cells.rows);
    return cells;
}

// The block isn't clipped here, so it must lie inside the grid. A block without columns or rows
// changes nothing.
template <typename Change> void CPixState::ChangeStates(const CPixCells& cells, Change change)
{
    for (int32_t row = cells.row; row < cells.row + cells.rows; ++row) {
        for (int32_t column = cells.column; column < cells.column + cells.columns; ++column) {
            uint32_t& state = fStates[Index(column, row)];
            state = change(state);
        }
    }
}

void CPixState::SetState(const CPixCells& cells, uint32_t value)
{
    ChangeStates(cells, [value](uint32_t) { return value; });
}

void CPixState::MaxState(const CPixCells& cells, uint32_t value)
{
    // The value is an upper limit: with 4, the states 1, 4 and 6 become 1, 4 and 4.
    ChangeStates(cells, [value](uint32_t state) { return std::min(state, value); });
}

void CPixState::MinState(const CPixCells& cells, uint32_t value)
{
    ChangeStates(cells, [value](uint32_t state) { return std::max(state, value); });
}

void CPixState::InvState(const CPixCells& cells, uint32_t value)
{
    // With 5, state 2 becomes 3 and state 7 becomes 0. The test prevents the unsigned subtraction
    // from wrapping around.
    ChangeStates(cells, [value](uint32_t state) { return state <= value ? value - state : 0; });
}

void CPixState::UseInvalid(bool use)
{
    if (use == fUsesInvalid)
        return;
    // Turning this off drops the rectangles, so turning it on again doesn't bring them back.
    fInvalid = CMemVector<CRectL>(use ? CellCount() : 0);
    fUsesInvalid = use;
}

CRectL CPixState::InvalidRect(int32_t column, int32_t row) const
{
    return fUsesInvalid ? fInvalid[Index(column, row)] : CRectL();
}

template <typename Change> void CPixState::ChangeInvalid(const CPixCells& cells, Change change)
{
    if (!fUsesInvalid)
        return;
    for (int32_t row = cells.row; row < cells.row + cells.rows; ++row) {
        for (int32_t column = cells.column; column < cells.column + cells.columns; ++column)
            change(fInvalid[Index(column, row)], CellRect(column, row));
    }
}

void CPixState::SetInvalid(const CPixCells& cells, const CRectL& area)
{
    ChangeInvalid(
        cells, [&](CRectL& invalid, const CRectL& cell) { CRectL::_Intersect(cell, area, invalid); });
}

void CPixState::IntersectInvalid(const CPixCells& cells, const CRectL& area)
{
    // The result can only shrink, so it stays inside the cell without further clipping.
    ChangeInvalid(cells, [&](CRectL& invalid, const CRectL&) { invalid.Intersect(area); });
}

void CPixState::UnionInvalid(const CPixCells& cells, const CRectL& area)
{
    // The cell is passed by value because it is cut down to its overlap with the area. One
    // rectangle has to hold the result, so it can also cover pixels between the old and the new
    // part.
    ChangeInvalid(cells, [&](CRectL& invalid, CRectL cell) {
        if (cell.Intersect(area))
            CRectL::_Union(invalid, cell, invalid);
    });
}

} // namespace Teskar
