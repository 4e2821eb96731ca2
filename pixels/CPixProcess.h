#pragma once

#include "pixels/CPixState.h"

#include <functional>

namespace Teskar {

/// Pixel work that is done cell by cell and each cell in stages, so that it can be interrupted and taken
/// up again. The state of a cell counts its finished stages.
class CPixProcess : public CPixState {
public:
    /// Called with 1 after each stage. Answering false stops the work there; none never stops it.
    using Progress = std::function<bool(uint32_t stages)>;

    // Cells are worked on row by row. `Continue` works until the progress callback stops it, adds the
    // stages to the count and answers whether it got to the end; `Process` does the next stage, `Finish`
    // all that are left, and both answer how many they did.

    bool ContinueRange(const CPixCells& cells, uint32_t& count, const Progress& progress);
    uint32_t ProcessRange(const CPixCells& cells);
    uint32_t FinishRange(const CPixCells& cells);
    uint32_t RangeDone(const CPixCells& cells) const;
    uint32_t RangeToDo(const CPixCells& cells) const { return RangeTotal(cells) - RangeDone(cells); }
    uint32_t RangeTotal(const CPixCells& cells) const;

    // All cells, and then the work that belongs to none.
    bool ContinueAll(uint32_t& count, const Progress& progress);
    uint32_t ProcessAll();
    uint32_t FinishAll() { return FinishRange(AllCells()) + FinishOther(); }
    uint32_t AllDone() const { return RangeDone(AllCells()) + OtherDone(); }
    uint32_t AllToDo() const { return RangeToDo(AllCells()) + OtherToDo(); }
    uint32_t AllTotal() const { return RangeTotal(AllCells()) + OtherTotal(); }

protected:
    CPixProcess() = default;

    /// How many stages every cell has.
    void SetStageCount(uint32_t count) { fStageCount = count; }

    /// Does one stage of a cell. A stage that throws isn't counted.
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
