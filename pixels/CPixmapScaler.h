#pragma once

#include "foundation/CMemVector.h"
#include "pixels/CPixProcess.h"
#include "pixels/CPixWindow.h"
#include "pixels/ScaleKernels.h"

namespace Teskar {

/// The samples of the pixmaps that are scaled: unsigned ones of 8 and 16 bits, and floats.
enum EPixSample { kPixSample_U8, kPixSample_U16, kPixSample_F32 };

/// Resamples a rectangle of one pixmap into a rectangle of another: by area where it gets smaller, by linear
/// interpolation where it gets larger. It has no cells, and so writes nothing, when a rectangle is empty or
/// leaves its pixmap, or when a pixmap has other samples. Both pixmaps outlive it and keep their size.
class CPixmapScaler : public CPixProcess {
public:
    /// Square cells bound what one stage reads; whole rows take less time in all.
    enum class ECells { Square, WholeRows };

    CPixmapScaler(CPixmap& destination, CPixmap& source, const CRectL& destinationArea,
        const CRectL& sourceArea, EPixSample sample, ECells cells, int32_t destinationFirst = 0,
        int32_t destinationCount = -1, int32_t sourceFirst = 0, int32_t sourceCount = -1);

protected:
    void ComputeCell(int32_t column, int32_t row, uint32_t stage) override;

private:
    /// One axis, in the coordinates of the pixmaps.
    struct CAxis {
        CAxis() = default;
        CAxis(int32_t start, int32_t count, int32_t sourceStart, int32_t sourceCount);

        /// From this destination sample on.
        CScaleAxis From(int32_t position) const;
        // Where the part of the source begins and ends that a destination sample needs.
        int32_t SourceStart(int32_t position) const;
        int32_t SourceEnd(int32_t position) const;

        int32_t start = 0;
        int32_t sourceStart = 0;
        EScaleMode mode = EScaleMode::Copy;
        double scale = 1;
        CMemVector<FScaleHint> hints;
        /// How many stages a cell takes along this axis.
        int32_t stages = 1;
    };

    void Scale(const CRectL& area);

    CPixWindow fDestination;
    CPixWindow fSource;
    EPixSample fSample;
    CAxis fX;
    CAxis fY;
    CPointL fStageSize;
    CMemVector<double> fWorkspace;
};

} // namespace Teskar
