#include "pixels/CBasicPixmap.h"

#include "foundation/CBlock.h"
#include "foundation/CException.h"
#include "foundation/MemoryFunctions.h"

#include <algorithm>

namespace Teskar {

int64_t CBasicPixmap::CalcRowBytes(int32_t bits, int32_t width, int32_t rowAlign)
{
    const uint64_t bytes = (uint64_t(std::max(width, 0)) * uint64_t(bits) + 7) / 8;
    return int64_t(CBlock::Pad(bytes, uint64_t(std::max(rowAlign, 1))));
}

CBasicPixmap::CBasicPixmap(int32_t bits, int32_t width, int32_t height, int32_t planes, int32_t rowAlign)
    : fPixBits(bits)
    , fWidth(std::max(width, 0))
    , fHeight(std::max(height, 0))
    , fPlanes(std::max(planes, 0))
    , fRowAlign(rowAlign)
    , fRowBytes(CalcRowBytes(bits, width, rowAlign))
{
}

void CBasicPixmap::SetDimensions(int32_t width, int32_t height)
{
    width = std::max(width, 0);
    height = std::max(height, 0);
    if (width == fWidth && height == fHeight)
        return;
    ResizePixels(PixelBytes(width, height));
    fWidth = width;
    fHeight = height;
    fRowBytes = CalcRowBytes(fPixBits, width, fRowAlign);
}

uint64_t CBasicPixmap::PixelBytes(int32_t width, int32_t height) const
{
    const uint64_t rows = uint64_t(std::max(height, 0)) * uint64_t(fPlanes);
    return CheckedSize(rows, uint64_t(CalcRowBytes(fPixBits, width, fRowAlign)));
}

uint8_t* CBasicPixmap::CheckOutTile(int32_t, int32_t, int32_t plane, bool)
{
    // A pixmap can have a size but no pixels, for example after losing its port.
    RSThrowNull(Base());
    return Plane<uint8_t>(plane);
}

void CBasicPixmap::Pixels(CPixels& view)
{
    MakePixels(view, 0, 0, 0, 0, 0, -1);
}

void CBasicPixmap::MakePixels(CPixels& view, int32_t x, int32_t y, int32_t width, int32_t height,
    int32_t firstPlane, int32_t planeCount)
{
    const auto [first, count] = SelectPlanes(firstPlane, planeCount);
    uint8_t* const base = Base();
    if (count < 1 || !base) {
        view.SetEmpty();
        return;
    }
    const int64_t bits = int64_t(fPixBits) * x;
    const CPointL corner(x + fOrigin.x, y + fOrigin.y);
    view.SetBounds({ corner.x, corner.y, corner.x + (width < 1 ? fWidth - x : width),
        corner.y + (height < 1 ? fHeight - y : height) });
    view.SetBitOffset(int32_t(bits & 7));
    view.SetRowBytes(fRowBytes);
    view.SetColumnBits(fPixBits);
    view.SetPlanes(first, count);
    for (int32_t plane = 0; plane < count; ++plane)
        view.SetPtr(plane, base + (int64_t(first + plane) * fHeight + y) * fRowBytes + bits / 8);
}

void CBasicPixmap::MakeSubPixels(CPixels& view, const CRectL& area, int32_t firstPlane, int32_t planeCount)
{
    CRectL part;
    if (CRectL::_Intersect(area, Bounds(), part))
        MakePixels(view, part.left - fOrigin.x, part.top - fOrigin.y, part.Width(), part.Height(), firstPlane,
            planeCount);
    else
        view.SetEmpty();
}

} // namespace Teskar
