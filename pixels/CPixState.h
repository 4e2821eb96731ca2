#pragma once

#include "foundation/CMemVector.h"
#include "pixels/CPixGrid.h"

namespace Teskar {

/// A block of grid cells; a single one by default.
struct CPixCells {
    int32_t column = 0;
    int32_t row = 0;
    int32_t columns = 1;
    int32_t rows = 1;
};

/// A grid that stores a number for each cell and, optionally, which part of the cell is invalid.
class CPixState : public CPixGrid {
public:
    explicit CPixState(bool useInvalid = false)
        : fUsesInvalid(useInvalid)
    {
    }
    CPixState(const CRectL& bounds, const CRectL& tile, uint32_t initialState, bool useInvalid = false);

    /// All cells start at 0, with nothing invalid.
    void DoSetGrid(const CRectL& bounds, const CRectL& tile) override;
    void DoSetEmpty() override;
    void DoSetOrigin(int32_t x, int32_t y) override;

    CPixCells AllCells() const { return { 0, 0, Columns(), Rows() }; }
    /// The cells that a rectangle overlaps, if any.
    CPixCells CellsIn(const CRectL& area) const;

    uint32_t GetState(int32_t column, int32_t row) const { return fStates[Index(column, row)]; }
    void SetState(const CPixCells& cells, uint32_t value);
    /// Lowers states above the value to it.
    void MaxState(const CPixCells& cells, uint32_t value);
    /// Raises states below the value to it.
    void MinState(const CPixCells& cells, uint32_t value);
    /// Replaces each state with the value minus that state, at least 0.
    void InvState(const CPixCells& cells, uint32_t value);

    // Invalid parts, which are always inside their cells. While they are off, nothing is invalid.
    void UseInvalid(bool use);
    CRectL InvalidRect(int32_t column, int32_t row) const;
    void NoneInvalid(const CPixCells& cells) { SetInvalid(cells, {}); }
    void AllInvalid(const CPixCells& cells) { SetInvalid(cells, Bounds()); }
    void SetInvalid(const CPixCells& cells, const CRectL& area);
    void IntersectInvalid(const CPixCells& cells, const CRectL& area);
    void UnionInvalid(const CPixCells& cells, const CRectL& area);
    void UnionInvalid(const CRectL& area) { UnionInvalid(CellsIn(area), area); }

private:
    size_t Index(int32_t column, int32_t row) const { return size_t(row) * Columns() + column; }
    size_t CellCount() const { return IsEmpty() ? 0 : Index(0, Rows()); }
    template <typename Change> void ChangeStates(const CPixCells& cells, Change change);
    template <typename Change> void ChangeInvalid(const CPixCells& cells, Change change);

    CMemVector<uint32_t> fStates;
    CMemVector<CRectL> fInvalid;
    bool fUsesInvalid;
};

} // namespace Teskar
