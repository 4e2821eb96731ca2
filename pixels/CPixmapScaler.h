#pragma once

#include "foundation/CMemVector.h"
#include "pixels/CPixProcess.h"
#include "pixels/CPixWindow.h"
#include "pixels/ScaleKernels.h"

namespace Teskar {

/// The sample types that can be scaled: unsigned 8 and 16 bits, and floats.
enum EPixSample { kPixSample_U8, kPixSample_U16, kPixSample_F32 };

/// Resamples a rectangle of one pixmap into a rectangle of another: by area averaging along an axis that
/// shrinks, by linear interpolation along one that grows. If a rectangle is empty or extends outside its
/// pixmap, or if a sample type doesn't match, there are no cells and nothing is written. Both pixmaps must
/// outlive the scaler and keep their size.
class CPixmapScaler : public CPixProcess {
public:
    /// Square cells limit how much a stage reads; whole rows take less time overall.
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

        /// The axis starting at this destination sample.
        CScaleAxis From(int32_t position) const;
        // The start and end of the source samples needed for a destination sample.
        int32_t SourceStart(int32_t position) const;
        int32_t SourceEnd(int32_t position) const;

        int32_t start = 0;
        int32_t sourceStart = 0;
        EScaleMode mode = EScaleMode::Copy;
        double scale = 1;
        CMemVector<FScaleHint> hints;
        /// The number of stages per cell along this axis.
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
