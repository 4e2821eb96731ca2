#pragma once

#include "foundation/CMemVector.h"
#include "pixels/CPixels.h"

#include <vector>

namespace Teskar {

/// The source samples that contribute to a destination sample along one axis. Samples between the first and
/// the last have full weight; if both are the same, only the first weight applies.
struct FScaleHint {
    float firstWeight;
    float lastWeight;
    int32_t first;
    int32_t last;
};

/// Hints for scaling `sourceCount` samples, starting at `origin`, to `count` by linear interpolation from the
/// first sample to the last.
void FCalcIntScaleHints(CMemVector<FScaleHint>& hints, int32_t count, int32_t sourceCount, int32_t origin);
/// By area averaging, for fewer samples than in the source. Returns the factor that turns the weighted sum
/// into a mean.
float FCalcAveScaleHints(CMemVector<FScaleHint>& hints, int32_t count, int32_t sourceCount, int32_t origin);

enum class EScaleMode { Copy, Shrink, Grow };

/// One axis of a resampling step. If the axis is only copied, there are no hints.
struct CScaleAxis {
    EScaleMode mode = EScaleMode::Copy;
    const FScaleHint* hints = nullptr;
    double scale = 1;
};

/// The number of doubles in ScalePix's workspace.
size_t ScaleWorkspace(int32_t width, int32_t sourceWidth);

/// Computes the destination's samples from the source rows and columns named by the hints; the source view
/// starts at the first of them. Planes without a counterpart are left unchanged. Integer samples are rounded
/// after each axis, x before y. Sample is uint8_t, uint16_t or float.
template <typename Sample>
void ScalePix(const CPixels& destination, const CPixels& source, const CScaleAxis& x, const CScaleAxis& y,
    double* workspace);

} // namespace Teskar
