#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace Teskar {

class CPixIterator;

/// One axis of a lattice: a length divided into cells. The first and last can be smaller.
struct CPixSpans {
    int32_t start = 0;
    int32_t length = 0;
    int32_t count = 0;
    int32_t whole = 1;
    int32_t first = 0;
    /// 0 if there is only one.
    int32_t last = 0;

    /// Divides a range at the lines of the lattice that contains the given cell.
    static CPixSpans Cut(int32_t start, int32_t end, int32_t cellStart, int32_t cellEnd);

    int32_t CellStart(int32_t index) const;
    int32_t CellSize(int32_t index) const;
    /// The cell that contains a coordinate, or -1 if it is outside.
    int32_t CellAt(int32_t coordinate) const;
    /// Whether both are divided into the same sizes, regardless of position.
    bool AlignsWith(const CPixSpans& other) const;
};

/// Divides a rectangle into cells along a lattice, so that pixel work can be done and resumed cell by cell.
/// Cells are identified by column and row, which must be inside the grid.
class CPixGrid {
public:
    CPixGrid() = default;
    CPixGrid(const CRectL& bounds, const CRectL& tile) { LayGrid(bounds, tile); }
    virtual ~CPixGrid() = default;

    /// `tile` is one cell of the lattice, which determines the rest of it.
    virtual void DoSetGrid(const CRectL& bounds, const CRectL& tile) { LayGrid(bounds, tile); }
    virtual void DoSetEmpty();
    virtual void DoSetOrigin(int32_t x, int32_t y);

    void SetGrid(const CRectL& bounds, int32_t cellWidth, int32_t cellHeight);
    /// Divides `bounds` into as many cells as the larger of `bounds` and `area` needs if no cell may exceed
    /// the maximum size.
    void SetGrid(const CRectL& bounds, const CRectL& area, int32_t maxWidth, int32_t maxHeight);

    int32_t Columns() const { return fX.count; }
    int32_t Rows() const { return fY.count; }
    bool IsEmpty() const { return fX.count < 1 || fY.count < 1; }
    bool NotEmpty() const { return !IsEmpty(); }
    bool SinglePass() const { return fX.count == 1 && fY.count == 1; }
    bool MultiplePass() const { return NotEmpty() && !SinglePass(); }

    CRectL Bounds() const { return { fX.start, fY.start, fX.start + fX.length, fY.start + fY.length }; }
    CRectL CellRect(int32_t column, int32_t row) const;

    /// Sets the column or row to -1 if that coordinate is outside the bounds.
    bool PointToCell(int32_t x, int32_t y, int32_t& column, int32_t& row) const;
    /// The block of cells that a rectangle overlaps.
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
