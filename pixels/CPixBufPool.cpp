/*
 * Pairs a scratch image with a view into its memory and recycles such pairs by depth and plane
 * count. Changing the size, bounds or origin here also rebuilds the view, because it depends on
 * the image's memory and coordinates. A buffer belongs to the caller between Acquire and Release,
 * and afterwards to the pool if its kind is kept.
 */
#include "pixels/CPixBufPool.h"

namespace Teskar {

namespace {

constexpr int32_t kMaximumPlanes = 8;

bool IsKept(int32_t bits, int32_t planes)
{
    return planes >= 1 && planes <= kMaximumPlanes && (bits == 8 || bits == 16 || bits == 32 || bits == 64);
}

} // namespace

CPixBuffer::CPixBuffer(int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity)
    : CPixBuffer(CRectL(), bits, planes, rowAlign, granularity)
{
}

CPixBuffer::CPixBuffer(
    const CRectL& bounds, int32_t bits, int32_t planes, int32_t rowAlign, uint32_t granularity)
    : fPixmap(bounds, bits, planes, rowAlign, granularity)
{
    fPixmap.Pixels(fView);
}

CPixBuffer::CPixBuffer(const CPixBuffer& other)
    : fPixmap(other.fPixmap)
{
    // The view is rebuilt on this object's own pixels, since a copied one would point into the
    // other's memory.
    Readjust(other.fView.GetBounds(), other.fView.FirstPlane(), other.fView.PlaneCount());
}

CPixBuffer& CPixBuffer::operator=(const CPixBuffer& other)
{
    if (this != &other) {
        fPixmap = other.fPixmap;
        Readjust(other.fView.GetBounds(), other.fView.FirstPlane(), other.fView.PlaneCount());
    }
    return *this;
}

void CPixBuffer::SetSize(const CPointL& size)
{
    fPixmap.SetSize(size);
    // The view covers the whole image again; limits set by Readjust are lost.
    fPixmap.Pixels(fView);
}

void CPixBuffer::SetBounds(const CRectL& bounds)
{
    fPixmap.SetBounds(bounds);
    fPixmap.Pixels(fView);
}

void CPixBuffer::SetOrigin(const CPointL& origin)
{
    fPixmap.SetOrigin(origin);
    fPixmap.Pixels(fView);
}

void CPixBuffer::SetEmpty()
{
    fPixmap.SetEmpty();
    fView.SetEmpty();
}

void CPixBuffer::Make(CPixels& view, const CRectL& area, int32_t firstPlane, int32_t planeCount)
{
    fPixmap.MakeSubPixels(view, area, firstPlane, planeCount);
}

void CPixBuffer::Make(CPixels& view, int32_t firstPlane, int32_t planeCount)
{
    Make(view, fPixmap.Bounds(), firstPlane, planeCount);
}

void CPixBuffer::Readjust(const CRectL& area, int32_t firstPlane, int32_t planeCount)
{
    Make(fView, area, firstPlane, planeCount);
}

void CPixBuffer::Readjust(int32_t firstPlane, int32_t planeCount)
{
    // Copied first, because Make writes to the view the bounds come from.
    Readjust(CRectL(fView.GetBounds()), firstPlane, planeCount);
}

void CPixBuffer::Reset(const CRectL& area)
{
    Readjust(area, 0, -1);
}

void CPixBuffer::Reset(int32_t firstPlane, int32_t planeCount)
{
    Readjust(fPixmap.Bounds(), firstPlane, planeCount);
}

CPixBufPool::CPixBufPool(int32_t rowAlign, uint32_t granularity)
    : fRowAlign(rowAlign)
    , fGranularity(granularity)
{
}

std::unique_ptr<CPixBuffer> CPixBufPool::Acquire(int32_t bits, int32_t planes)
{
    // Row alignment and granularity aren't part of the key: a recycled buffer keeps those it was
    // created with.
    const auto kind = fFree.find({ bits, planes });
    if (kind == fFree.end() || kind->second.empty())
        return std::make_unique<CPixBuffer>(bits, planes, fRowAlign, fGranularity);
    std::unique_ptr<CPixBuffer> buffer = std::move(kind->second.back());
    // Only the emptied pointer is removed; the buffer has already moved out.
    kind->second.pop_back();
    return buffer;
}

void CPixBufPool::Release(std::unique_ptr<CPixBuffer> buffer)
{
    if (!buffer)
        return;
    const CMemoryPixmap& pixmap = buffer->Pixmap();
    // Other kinds are destroyed along with the parameter.
    if (IsKept(pixmap.GetPixBits(), pixmap.GetPlanes()))
        fFree[{ pixmap.GetPixBits(), pixmap.GetPlanes() }].push_back(std::move(buffer));
}

void CPixBufPool::DisposeAll()
{
    // Buffers still acquired aren't affected, as their callers own them.
    fFree.clear();
}

} // namespace Teskar
