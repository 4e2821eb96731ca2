/*
 * Resamples in one call by setting up a CPixmapScaler and having it finish at once; the overload
 * without rectangles passes on the bounds of both pixmaps.
 */
#include "pixels/ScalePixels.h"

namespace Teskar {

void ScalePixels(CPixmap& destination, CPixmap& source, const CRectL& destinationArea,
    const CRectL& sourceArea, EPixSample sample, int32_t destinationFirst, int32_t destinationCount,
    int32_t sourceFirst, int32_t sourceCount)
{
    // The scaler is local, so no state is carried over from one call to the next.
    CPixmapScaler scaler(destination, source, destinationArea, sourceArea, sample,
        CPixmapScaler::ECells::WholeRows, destinationFirst, destinationCount, sourceFirst, sourceCount);
    scaler.FinishAll();
}

void ScalePixels(CPixmap& destination, CPixmap& source, EPixSample sample, int32_t destinationFirst,
    int32_t destinationCount, int32_t sourceFirst, int32_t sourceCount)
{
    ScalePixels(destination, source, destination.Bounds(), source.Bounds(), sample, destinationFirst,
        destinationCount, sourceFirst, sourceCount);
}

} // namespace Teskar
