/*
 * Runs staged work over blocks of grid cells, with each cell's stored state naming its next stage.
 * Stepping, finishing and callback-driven calls share one loop, so work resumes from the states
 * alone after a stop.
 */
#include "pixels/CPixProcess.h"

namespace Teskar {

bool CPixProcess::ContinueRange(const CPixCells& cells, uint32_t& count, const Progress& progress)
{
    for (int32_t row = cells.row; row < cells.row + cells.rows; ++row) {
        for (int32_t column = cells.column; column < cells.column + cells.columns; ++column) {
            for (uint32_t stage = GetState(column, row); stage < fStageCount; ++stage) {
                ComputeCell(column, row, stage);
                // Stored only after the stage returns, so a stage that throws is run again by the
                // next call.
                SetState({ column, row }, stage + 1);
                ++count;
                if (progress && !progress(1))
                    return false;
            }
        }
    }
    return true;
}

uint32_t CPixProcess::ProcessRange(const CPixCells& cells)
{
    uint32_t count = 0;
    // The callback stops the loop after one stage, so the count is 1, or 0 if no cell has a stage
    // left.
    ContinueRange(cells, count, [](uint32_t) { return false; });
    return count;
}

uint32_t CPixProcess::FinishRange(const CPixCells& cells)
{
    uint32_t count = 0;
    ContinueRange(cells, count, nullptr);
    return count;
}

uint32_t CPixProcess::RangeDone(const CPixCells& cells) const
{
    uint32_t done = 0;
    for (int32_t row = cells.row; row < cells.row + cells.rows; ++row) {
        for (int32_t column = cells.column; column < cells.column + cells.columns; ++column)
            done += GetState(column, row);
    }
    return done;
}

uint32_t CPixProcess::RangeTotal(const CPixCells& cells) const
{
    return cells.columns < 1 || cells.rows < 1 ? 0 : cells.columns * cells.rows * fStageCount;
}

bool CPixProcess::ContinueAll(uint32_t& count, const Progress& progress)
{
    // A stop at the very last cell stage also returns false; the next call then finds no cell work
    // and goes on to the other work.
    return ContinueRange(AllCells(), count, progress) && ContinueOther(count, progress);
}

uint32_t CPixProcess::ProcessAll()
{
    const uint32_t count = ProcessRange(AllCells());
    return count > 0 ? count : ProcessOther();
}

} // namespace Teskar
