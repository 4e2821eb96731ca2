#pragma once

#include "foundation/CBlock.h"
#include "pixels/CBasicPixmap.h"

namespace Teskar {

/// An ordinary image in memory. With a granularity, its memory grows in steps of that size and only shrinks
/// when the pixmap is emptied; without one, it always has the exact size.
class CMemoryPixmap : public CBasicPixmap {
public:
    CMemoryPixmap(int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity);
    CMemoryPixmap(
        int32_t bits, int32_t width, int32_t height, int32_t planes, int32_t rowAlign, uint32_t granularity);
    CMemoryPixmap(int32_t bits, int32_t x, int32_t y, int32_t width, int32_t height, int32_t planes,
        int32_t rowAlign, uint32_t granularity);
    CMemoryPixmap(const CRectL& bounds, int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity);
    CMemoryPixmap(const CMemoryPixmap&) = default;
    /// If there isn't enough memory for the other's pixels, this pixmap is unchanged.
    CMemoryPixmap& operator=(const CMemoryPixmap& other);

    void SetEmpty() override;
    using CBasicPixmap::Base;
    uint8_t* Base() override { return fPixels.Pointer(); }

    void AllocatePixels(uint64_t bytes) { ResizePixels(bytes); }
    void FreePixels() { fPixels.BaseFree(); }

protected:
    void ResizePixels(uint64_t bytes) override;

private:
    CMemoryBlock fPixels;
    uint32_t fGranularity;
};

} // namespace Teskar
