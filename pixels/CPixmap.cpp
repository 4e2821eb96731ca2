/*
 * Derives bounds, plane ranges and sample offsets from the virtual getters, so that the storage
 * classes needn't.
 */
#include "pixels/CPixmap.h"

#include "pixels/PixmapOps.h"

#include <algorithm>

namespace Teskar {

CPointL CPixmap::Origin() const
{
    CPointL origin;
    GetOrigin(origin);
    return origin;
}

CRectL CPixmap::Bounds() const
{
    const CPointL origin = Origin();
    return { origin.x, origin.y, origin.x + GetWidth(), origin.y + GetHeight() };
}

void CPixmap::SetBounds(const CRectL& bounds)
{
    // Comes first, so that the origin stays the same if resizing throws.
    SetDimensions(bounds.Width(), bounds.Height());
    SetOriginXY(bounds.left, bounds.top);
}

void CPixmap::SetEmpty()
{
    SetDimensions(0, 0);
    SetOriginXY(0, 0);
}

void CPixmap::Clear()
{
    // Zeros are the same at any depth.
    FillPixels(*this, uint32_t(0));
}

CPlaneRange CPixmap::SelectPlanes(int32_t first, int32_t count) const
{
    // Without planes, the inner maximum keeps the upper limit of the clamp from falling below 0.
    first = std::clamp(first, 0, std::max(GetPlanes() - 1, 0));
    const int32_t rest = GetPlanes() - first;
    // Of 4 planes, first 1 with count -1 gives 3 planes, and first 3 with count 5 gives 1.
    return { first, count < 0 ? rest : std::min(count, rest) };
}

int64_t CPixmap::GetOffsetBits(int32_t x, int32_t y) const
{
    return int64_t(x) * GetPixBits() + y * GetRowBits();
}

int64_t CPixmap::GetOffsetBytes(int32_t x, int32_t y) const
{
    return int64_t(x) * GetPixBytes() + y * GetRowBytes();
}

} // namespace Teskar
