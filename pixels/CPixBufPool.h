#pragma once

#include "pixels/CMemoryPixmap.h"
#include "pixels/CPixels.h"

#include <cstdint>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace Teskar {

/// A scratch image with a view of itself that follows every change of its size.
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

    /// Another view of a part.
    void Make(CPixels& view, const CRectL& area, int32_t firstPlane = 0, int32_t planeCount = -1);
    void Make(CPixels& view, int32_t firstPlane, int32_t planeCount);

    // The own view, of a part or of some planes.
    void Readjust(const CRectL& area, int32_t firstPlane, int32_t planeCount);
    void Readjust(int32_t firstPlane, int32_t planeCount);
    void Reset(const CRectL& area);
    void Reset(int32_t firstPlane, int32_t planeCount);

private:
    CMemoryPixmap fPixmap;
    CPixels fView;
};

/// Keeps scratch images that are done with and hands them out again, so that work that is repeated uses
/// the same memory. Images of 8, 16, 32 or 64 bits with up to 8 planes are kept.
class CPixBufPool {
public:
    CPixBufPool(int32_t rowAlign, uint32_t granularity);

    /// The image released last, with the size and contents that it had, or a new empty one.
    std::unique_ptr<CPixBuffer> Acquire(int32_t bits, int32_t planes);
    void Release(std::unique_ptr<CPixBuffer> buffer);
    void DisposeAll();

private:
    int32_t fRowAlign;
    uint32_t fGranularity;
    std::map<std::pair<int32_t, int32_t>, std::vector<std::unique_ptr<CPixBuffer>>> fFree;
};

} // namespace Teskar
