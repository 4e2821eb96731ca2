/*
 * Backs an image with one memory block and decides in ResizePixels when to reallocate it. The
 * constructors end up in one that makes the first allocation.
 */
#include "pixels/CMemoryPixmap.h"

#include <algorithm>

namespace Teskar {

CMemoryPixmap::CMemoryPixmap(int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity)
    : CMemoryPixmap(bits, 0, 0, planes, rowAlign, granularity)
{
}

CMemoryPixmap::CMemoryPixmap(
    int32_t bits, int32_t width, int32_t height, int32_t planes, int32_t rowAlign, uint32_t granularity)
    : CBasicPixmap(bits, width, height, planes, rowAlign)
    , fPixels(0, granularity)
    , fGranularity(granularity)
{
    // Needs fGranularity, which is set by then.
    ResizePixels(PixelBytes());
}

CMemoryPixmap::CMemoryPixmap(int32_t bits, int32_t x, int32_t y, int32_t width, int32_t height,
    int32_t planes, int32_t rowAlign, uint32_t granularity)
    : CMemoryPixmap(bits, width, height, planes, rowAlign, granularity)
{
    SetOriginXY(x, y);
}

CMemoryPixmap::CMemoryPixmap(
    const CRectL& bounds, int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity)
    : CMemoryPixmap(
        bits, bounds.left, bounds.top, bounds.Width(), bounds.Height(), planes, rowAlign, granularity)
{
}

CMemoryPixmap& CMemoryPixmap::operator=(const CMemoryPixmap& other)
{
    // Copied before the dimensions, so these stay as they were if it throws.
    fPixels = other.fPixels;
    CBasicPixmap::operator=(other);
    return *this;
}

void CMemoryPixmap::SetEmpty()
{
    CBasicPixmap::SetEmpty();
    // Needed with a granularity, as ResizePixels then never shrinks the block.
    FreePixels();
}

void CMemoryPixmap::ResizePixels(uint64_t bytes)
{
    // With a granularity of 4096, 5000 bytes allocate 8192, and 8000 bytes afterwards reuse them.
    if (fGranularity == 0)
        fPixels.BaseAlloc(bytes, false);
    else if (bytes > fPixels.Size())
        fPixels.BaseAlloc(CBlock::Pad(bytes, fGranularity), false);
}

} // namespace Teskar
