#pragma once

#include "pixels/CPixState.h"

#include <functional>

namespace Teskar {

/// Pixel work that is done cell by cell, and in stages within each cell, so that it can be interrupted and
/// resumed. The state of a cell is the number of finished stages.
class CPixProcess : public CPixState {
public:
    /// Called with 1 after each stage. Returning false stops the work; without a callback it never stops.
    using Progress = std::function<bool(uint32_t stages)>;

    // Cells are processed row by row. `Continue` works until the progress callback stops it, adds the
    // finished stages to the count and returns whether it reached the end. `Process` does the next stage and
    // `Finish` all remaining ones; both return how many they did.

    bool ContinueRange(const CPixCells& cells, uint32_t& count, const Progress& progress);
    uint32_t ProcessRange(const CPixCells& cells);
    uint32_t FinishRange(const CPixCells& cells);
    uint32_t RangeDone(const CPixCells& cells) const;
    uint32_t RangeToDo(const CPixCells& cells) const { return RangeTotal(cells) - RangeDone(cells); }
    uint32_t RangeTotal(const CPixCells& cells) const;

    // Processes all cells, and then the work that doesn't belong to any cell.
    bool ContinueAll(uint32_t& count, const Progress& progress);
    uint32_t ProcessAll();
    uint32_t FinishAll() { return FinishRange(AllCells()) + FinishOther(); }
    uint32_t AllDone() const { return RangeDone(AllCells()) + OtherDone(); }
    uint32_t AllToDo() const { return RangeToDo(AllCells()) + OtherToDo(); }
    uint32_t AllTotal() const { return RangeTotal(AllCells()) + OtherTotal(); }

protected:
    CPixProcess() = default;

    /// The number of stages per cell.
    void SetStageCount(uint32_t count) { fStageCount = count; }

    /// Performs one stage of a cell. If it throws, the stage isn't counted.
    virtual void ComputeCell(int32_t column, int32_t row, uint32_t stage) = 0;

    virtual bool ContinueOther(uint32_t&, const Progress&) { return true; }
    virtual uint32_t ProcessOther() { return 0; }
    virtual uint32_t FinishOther() { return 0; }
    virtual uint32_t OtherDone() const { return 0; }
    virtual uint32_t OtherToDo() const { return 0; }
    virtual uint32_t OtherTotal() const { return 0; }

private:
    uint32_t fStageCount = 0;
};

} // namespace Teskar
