#pragma once

#include "pixels/CPixmapScaler.h"

namespace Teskar {

// Resamples in a single call, with the same results as the stages of a CPixmapScaler.

void ScalePixels(CPixmap& destination, CPixmap& source, const CRectL& destinationArea,
    const CRectL& sourceArea, EPixSample sample, int32_t destinationFirst = 0, int32_t destinationCount = -1,
    int32_t sourceFirst = 0, int32_t sourceCount = -1);
void ScalePixels(CPixmap& destination, CPixmap& source, EPixSample sample, int32_t destinationFirst = 0,
    int32_t destinationCount = -1, int32_t sourceFirst = 0, int32_t sourceCount = -1);

} // namespace Teskar
