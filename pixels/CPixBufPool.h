#pragma once

#include "pixels/CMemoryPixmap.h"
#include "pixels/CPixels.h"

#include <cstdint>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace Teskar {

/// A scratch image with a view of it that is updated when its size changes.
class CPixBuffer {
public:
    CPixBuffer(int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity);
    CPixBuffer(const CRectL& bounds, int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity);
    CPixBuffer(const CPixBuffer& other);
    CPixBuffer& operator=(const CPixBuffer& other);

    CMemoryPixmap& Pixmap() { return fPixmap; }
    const CPixels& View() const { return fView; }

    void SetSize(const CPointL& size);
    void SetBounds(const CRectL& bounds);
    void SetOrigin(const CPointL& origin);
    void SetEmpty();

    /// Makes a separate view of a part.
    void Make(CPixels& view, const CRectL& area, int32_t firstPlane = 0, int32_t planeCount = -1);
    void Make(CPixels& view, int32_t firstPlane, int32_t planeCount);

    // Limits the image's own view to a part or to some planes.
    void Readjust(const CRectL& area, int32_t firstPlane, int32_t planeCount);
    void Readjust(int32_t firstPlane, int32_t planeCount);
    void Reset(const CRectL& area);
    void Reset(int32_t firstPlane, int32_t planeCount);

private:
    CMemoryPixmap fPixmap;
    CPixels fView;
};

/// Recycles scratch images, so that repeated work uses the same memory. Keeps images of 8, 16, 32 or 64 bits
/// with up to 8 planes.
class CPixBufPool {
public:
    CPixBufPool(int32_t rowAlign, uint32_t granularity);

    /// The most recently released image, with its old size and contents, or a new, empty one.
    std::unique_ptr<CPixBuffer> Acquire(int32_t bits, int32_t planes);
    void Release(std::unique_ptr<CPixBuffer> buffer);
    void DisposeAll();

private:
    int32_t fRowAlign;
    uint32_t fGranularity;
    std::map<std::pair<int32_t, int32_t>, std::vector<std::unique_ptr<CPixBuffer>>> fFree;
};

} // namespace Teskar
