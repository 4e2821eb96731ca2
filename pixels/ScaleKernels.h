#pragma once

#include "foundation/CMemVector.h"
#include "pixels/CPixels.h"

#include <vector>

namespace Teskar {

/// What one destination sample takes from the source along one axis. Samples between the first and the
/// last count fully; when both are the same, only the first weight holds.
struct FScaleHint {
    float firstWeight;
    float lastWeight;
    int32_t first;
    int32_t last;
};

/// Hints that make `count` samples out of `sourceCount`, which start at `origin`: by linear interpolation
/// from the first sample to the last.
void FCalcIntScaleHints(CMemVector<FScaleHint>& hints, int32_t count, int32_t sourceCount, int32_t origin);
/// By area, for fewer samples than there were. Answers the factor that makes the weighted sum a mean.
float FCalcAveScaleHints(CMemVector<FScaleHint>& hints, int32_t count, int32_t sourceCount, int32_t origin);

enum class EScaleMode { Copy, Shrink, Grow };

/// One axis of a resampling step. A copied axis has no hints.
struct CScaleAxis {
    EScaleMode mode = EScaleMode::Copy;
    const FScaleHint* hints = nullptr;
    double scale = 1;
};

/// How many doubles ScalePix works in.
size_t ScaleWorkspace(int32_t width, int32_t sourceWidth);

/// Makes the destination's samples from the rows and columns of the source that the hints name; the source
/// view starts at the first of them, and planes without a partner stay. Integer samples are rounded after
/// each axis, x before y. Sample is uint8_t, uint16_t or float.
template <typename Sample>
void ScalePix(const CPixels& destination, const CPixels& source, const CScaleAxis& x, const CScaleAxis& y,
    double* workspace);

} // namespace Teskar
