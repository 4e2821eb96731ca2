/*
 * Scales a rectangle of one pixmap to a rectangle of another, in cells and stages that can run one
 * at a time. The constructor checks the input and prepares a mapping for each axis. Each stage
 * then works out its destination area, looks up the source area in the mappings and scales between
 * two pixel windows.
 */
#include "pixels/CPixmapScaler.h"

namespace Teskar {

namespace {

constexpr int32_t kCellSize = 128;

// Other sample types count as 32 bits, which agrees with the float case in Scale.
int32_t SampleBits(EPixSample sample)
{
    return sample == kPixSample_U8 ? 8 : sample == kPixSample_U16 ? 16 : 32;
}

bool LiesIn(const CRectL& area, const CRectL& bounds)
{
    return area.left >= bounds.left && area.top >= bounds.top && area.right <= bounds.right
        && area.bottom <= bounds.bottom;
}

} // namespace

CPixmapScaler::CAxis::CAxis(int32_t destinationStart, int32_t count, int32_t otherStart, int32_t sourceCount)
    : start(destinationStart)
    , sourceStart(otherStart)
{
    if (count > sourceCount) {
        mode = EScaleMode::Grow;
        FCalcIntScaleHints(hints, count, sourceCount, sourceStart);
    } else if (count < sourceCount) {
        mode = EScaleMode::Shrink;
        scale = FCalcAveScaleHints(hints, count, sourceCount, sourceStart);
        // More stages keep the source area of each stage small. Starting from 1, scaling 1000
        // samples to 300 doubles the stages to 4, as 300 * 4 is the first product to reach 1000.
        // The limit leaves each stage at least one sample of a cell.
        while (stages < kCellSize && int64_t(count) * stages < sourceCount)
            stages *= 2;
    }
}

// Hints are stored per destination sample, counted from the start of the area. Copying needs none,
// so the pointer is null.
CScaleAxis CPixmapScaler::CAxis::From(int32_t position) const
{
    return { mode, mode == EScaleMode::Copy ? nullptr : &hints[position - start], scale };
}

int32_t CPixmapScaler::CAxis::SourceStart(int32_t position) const
{
    return mode == EScaleMode::Copy ? position - start + sourceStart : hints[position - start].first;
}

int32_t CPixmapScaler::CAxis::SourceEnd(int32_t position) const
{
    // The last source sample is inclusive, so 1 is added to get an exclusive end like that of a
    // rectangle.
    return 1 + (mode == EScaleMode::Copy ? position - start + sourceStart : hints[position - start].last);
}

CPixmapScaler::CPixmapScaler(CPixmap& destination, CPixmap& source, const CRectL& destinationArea,
    const CRectL& sourceArea, EPixSample sample, ECells cells, int32_t destinationFirst,
    int32_t destinationCount, int32_t sourceFirst, int32_t sourceCount)
    : fDestination(destination, destinationFirst, destinationCount, kEdgeFill_Value)
    , fSource(source, sourceFirst, sourceCount, kEdgeFill_Value)
    , fSample(sample)
{
    const int32_t bits = SampleBits(sample);
    // Unsuitable input leaves the stage count at 0, so no stage is ever run.
    if (destinationArea.IsEmpty() || sourceArea.IsEmpty() || !LiesIn(destinationArea, destination.Bounds())
        || !LiesIn(sourceArea, source.Bounds()) || destination.GetPixBits() != bits
        || source.GetPixBits() != bits)
        return;

    fX = CAxis(destinationArea.left, destinationArea.Width(), sourceArea.left, sourceArea.Width());
    fY = CAxis(destinationArea.top, destinationArea.Height(), sourceArea.top, sourceArea.Height());
    int32_t cellWidth = kCellSize;
    if (cells == ECells::WholeRows) {
        cellWidth = destinationArea.Width();
        // The width can be any number here, and dividing it could lose columns: 301 in 2 stages
        // would give 150 each.
        fX.stages = 1;
    }
    SetGrid(destinationArea, cellWidth, kCellSize);
    fStageSize = { cellWidth / fX.stages, kCellSize / fY.stages };
    SetStageCount(fX.stages * fY.stages);
}

void CPixmapScaler::ComputeCell(int32_t column, int32_t row, uint32_t stage)
{
    const CRectL cell = CellRect(column, row);
    CRectL area(cell.TopLeft());
    // Stages run from left to right, then down. With 4 stages across and a stage size of 32 by 64,
    // stage 6 is offset by 2 * 32 = 64 and 1 * 64 = 64.
    area.Offset(int32_t(stage) % fX.stages * fStageSize.x, int32_t(stage) / fX.stages * fStageSize.y);
    area.SetSize(fStageSize);
    // Cells at the right and bottom can be smaller, so a stage may fall outside its cell. It then
    // does nothing but still counts as done.
    if (area.Intersect(cell))
        Scale(area);
}

void CPixmapScaler::Scale(const CRectL& area)
{
    // The end is looked up for the last sample inside the area, as the right and bottom edges are
    // exclusive and may have no hint.
    const CRectL sourceArea(fX.SourceStart(area.left), fY.SourceStart(area.top), fX.SourceEnd(area.right - 1),
        fY.SourceEnd(area.bottom - 1));
    fDestination.SetWindow(area);
    fSource.SetWindow(sourceArea);
    fWorkspace.resize(ScaleWorkspace(area.Width(), sourceArea.Width()));

    const auto scale = fSample == kPixSample_U8 ? ScalePix<uint8_t>
        : fSample == kPixSample_U16             ? ScalePix<uint16_t>
                                                : ScalePix<float>;
    scale(fDestination.View(), fSource.View(), fX.From(area.left), fY.From(area.top), fWorkspace.data());
    // Emptying the window writes back only a buffer that is marked as changed, so this has to come
    // first.
    fDestination.Changed();
    // Writes back the buffered pixels, so that no tiles are held between stages.
    fDestination.SetEmpty();
    fSource.SetEmpty();
}

} // namespace Teskar
