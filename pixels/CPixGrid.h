#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace Teskar {

class CPixIterator;

/// One axis of a lattice: a length cut into cells, of which the first and the last may be smaller.
struct CPixSpans {
    int32_t start = 0;
    int32_t length = 0;
    int32_t count = 0;
    int32_t whole = 1;
    int32_t first = 0;
    /// 0 when there is only one.
    int32_t last = 0;

    /// Cuts a range at the lines of a lattice, of which one cell is given.
    static CPixSpans Cut(int32_t start, int32_t end, int32_t cellStart, int32_t cellEnd);

    int32_t CellStart(int32_t index) const;
    int32_t CellSize(int32_t index) const;
    /// The cell that holds a coordinate, -1 outside.
    int32_t CellAt(int32_t coordinate) const;
    /// Whether both are cut into the same sizes, wherever they lie.
    bool AlignsWith(const CPixSpans& other) const;
};

/// Cuts a rectangle into cells along a lattice, so that pixel work can be done and resumed cell by cell.
/// Cells are named by column and row, which callers keep inside the grid.
class CPixGrid {
public:
    CPixGrid() = default;
    CPixGrid(const CRectL& bounds, const CRectL& tile) { LayGrid(bounds, tile); }
    virtual ~CPixGrid() = default;

    /// One cell of the lattice gives its lines and the size of its cells.
    virtual void DoSetGrid(const CRectL& bounds, const CRectL& tile) { LayGrid(bounds, tile); }
    virtual void DoSetEmpty();
    virtual void DoSetOrigin(int32_t x, int32_t y);

    void SetGrid(const CRectL& bounds, int32_t cellWidth, int32_t cellHeight);
    /// Chooses cells so that the bounds have as many as they or the area need when none is larger than
    /// the maximum.
    void SetGrid(const CRectL& bounds, const CRectL& area, int32_t maxWidth, int32_t maxHeight);

    int32_t Columns() const { return fX.count; }
    int32_t Rows() const { return fY.count; }
    bool IsEmpty() const { return fX.count < 1 || fY.count < 1; }
    bool NotEmpty() const { return !IsEmpty(); }
    bool SinglePass() const { return fX.count == 1 && fY.count == 1; }
    bool MultiplePass() const { return NotEmpty() && !SinglePass(); }

    CRectL Bounds() const { return { fX.start, fY.start, fX.start + fX.length, fY.start + fY.length }; }
    CRectL CellRect(int32_t column, int32_t row) const;

    /// An axis outside the bounds gives -1.
    bool PointToCell(int32_t x, int32_t y, int32_t& column, int32_t& row) const;
    /// The block of cells that a rectangle touches.
    bool CellArea(const CRectL& area, int32_t& column, int32_t& row, int32_t& columns, int32_t& rows) const;
    CRectL AlignedRect(const CRectL& area) const;

    bool AlignsWith(const CPixGrid& other) const
    {
        return fX.AlignsWith(other.fX) && fY.AlignsWith(other.fY);
    }
    bool AlignsWith(const CPixIterator& iterator) const;

protected:
    CPixGrid(const CPixGrid&) = default;
    CPixGrid& operator=(const CPixGrid&) = default;

private:
    void LayGrid(const CRectL& bounds, const CRectL& tile);

    CPixSpans fX;
    CPixSpans fY;
};

} // namespace Teskar
