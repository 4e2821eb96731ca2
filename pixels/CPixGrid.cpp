/*
 * Divides a rectangle into cells by treating its two axes independently. CPixSpans::Cut reduces an
 * axis to a start, a count and a few sizes, from which cell positions and lookups are computed
 * without storing cells. CPixGrid combines the column and row results, and its SetGrid methods go
 * through the virtual DoSetGrid or DoSetEmpty.
 */
#include "pixels/CPixGrid.h"

#include "pixels/CPixIterator.h"

#include <algorithm>

namespace Teskar {

namespace {

// Divides length by the number of cells the longer of both needs: 900 with an areaLength of 3000
// and a maximum of 1024 needs 3, so a cell is 300.
int32_t ChooseCell(int32_t length, int32_t areaLength, int32_t maximum)
{
    if (maximum <= 0)
        return length;
    const int64_t longest = std::max(length, areaLength);
    return int32_t(std::max<int64_t>(1, length / ((longest + maximum - 1) / maximum)));
}

} // namespace

// For example, 10 to 100 with a cell from 0 to 32 is cut at 32, 64 and 96: first is 22, whole 32,
// last 4 and count 4.
CPixSpans CPixSpans::Cut(int32_t start, int32_t end, int32_t cellStart, int32_t cellEnd)
{
    CPixSpans spans;
    spans.start = start;
    spans.length = std::max(0, end - start);
    spans.whole = std::max(1, cellEnd - cellStart);
    if (spans.length == 0)
        return spans;
    // The distance to the next lattice line, or a whole cell if already on one.
    int64_t toLine = (int64_t(cellStart) - start) % spans.whole;
    // The remainder has the sign of the dividend, so one addition brings it into the range 1 to
    // whole.
    if (toLine <= 0)
        toLine += spans.whole;
    spans.first = int32_t(std::min<int64_t>(toLine, spans.length));
    const int32_t rest = spans.length - spans.first;
    spans.count = 1 + (rest + spans.whole - 1) / spans.whole;
    spans.last = rest == 0 ? 0 : (rest - 1) % spans.whole + 1;
    return spans;
}

int32_t CPixSpans::CellStart(int32_t index) const
{
    return index == 0 ? start : start + first + (index - 1) * whole;
}

int32_t CPixSpans::CellSize(int32_t index) const
{
    // The first test also covers a single cell, for which last is 0.
    return index == 0 ? first : index == count - 1 ? last : whole;
}

int32_t CPixSpans::CellAt(int32_t coordinate) const
{
    const int64_t offset = int64_t(coordinate) - start;
    if (offset < 0 || offset >= length)
        return -1;
    return offset < first ? 0 : int32_t((offset - first) / whole) + 1;
}

bool CPixSpans::AlignsWith(const CPixSpans& other) const
{
    // With fewer than three cells, first and last already describe them all.
    return count == other.count && first == other.first && last == other.last
        && (count < 3 || whole == other.whole);
}

void CPixGrid::LayGrid(const CRectL& bounds, const CRectL& tile)
{
    fX = CPixSpans::Cut(bounds.left, bounds.right, tile.left, tile.right);
    fY = CPixSpans::Cut(bounds.top, bounds.bottom, tile.top, tile.bottom);
}

void CPixGrid::DoSetEmpty()
{
    fX = {};
    fY = {};
}

void CPixGrid::DoSetOrigin(int32_t x, int32_t y)
{
    // Moves the lattice along, so the cell sizes stay the same.
    fX.start = x;
    fY.start = y;
}

void CPixGrid::SetGrid(const CRectL& bounds, int32_t cellWidth, int32_t cellHeight)
{
    // The lattice starts at the top left corner, so only the last column and row can be smaller.
    DoSetGrid(bounds, { bounds.left, bounds.top, bounds.left + cellWidth, bounds.top + cellHeight });
}

void CPixGrid::SetGrid(const CRectL& bounds, const CRectL& area, int32_t maxWidth, int32_t maxHeight)
{
    if (bounds.IsEmpty() || area.IsEmpty())
        DoSetEmpty();
    else
        SetGrid(bounds, ChooseCell(bounds.Width(), area.Width(), maxWidth),
            ChooseCell(bounds.Height(), area.Height(), maxHeight));
}

CRectL CPixGrid::CellRect(int32_t column, int32_t row) const
{
    const int32_t left = fX.CellStart(column);
    const int32_t top = fY.CellStart(row);
    return { left, top, left + fX.CellSize(column), top + fY.CellSize(row) };
}

bool CPixGrid::PointToCell(int32_t x, int32_t y, int32_t& column, int32_t& row) const
{
    column = fX.CellAt(x);
    row = fY.CellAt(y);
    return column >= 0 && row >= 0;
}

bool CPixGrid::CellArea(
    const CRectL& area, int32_t& column, int32_t& row, int32_t& columns, int32_t& rows) const
{
    CRectL part;
    if (!CRectL::_Intersect(area, Bounds(), part)) {
        column = row = -1;
        columns = rows = 0;
        return false;
    }
    PointToCell(part.left, part.top, column, row);
    // For now, columns and rows receive the last cell; the next lines turn them into counts, so
    // columns 1 to 3 make 3. Right and bottom are exclusive, hence the - 1.
    PointToCell(part.right - 1, part.bottom - 1, columns, rows);
    columns += 1 - column;
    rows += 1 - row;
    return true;
}

CRectL CPixGrid::AlignedRect(const CRectL& area) const
{
    int32_t column, row, columns, rows;
    if (!CellArea(area, column, row, columns, rows))
        return {};
    const CRectL first = CellRect(column, row);
    const CRectL last = CellRect(column + columns - 1, row + rows - 1);
    return { first.left, first.top, last.right, last.bottom };
}

bool CPixGrid::AlignsWith(const CPixIterator& iterator) const
{
    return fX.AlignsWith(iterator.ColumnSpans()) && fY.AlignsWith(iterator.RowSpans());
}

} // namespace Teskar
