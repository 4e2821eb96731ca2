#pragma once

#include "foundation/CRect.h"

#include <cstdint>
#include <vector>

namespace Teskar {

/// The data for a pixel loop: a pointer to the first sample of a rectangle in each selected plane, and the
/// strides. It doesn't own the pixels.
class CPixels {
public:
    CPixels() = default;
    CPixels(const CPixels& other, const CRectL& bounds)
        : CPixels(other)
    {
        Readjust(bounds);
    }

    int32_t X() const { return fBounds.left; }
    int32_t Y() const { return fBounds.top; }
    int32_t Width() const { return fBounds.Width(); }
    int32_t Height() const { return fBounds.Height(); }
    const CRectL& GetBounds() const { return fBounds; }
    void SetBounds(const CRectL& bounds) { fBounds = bounds; }

    int32_t FirstPlane() const { return fFirstPlane; }
    int32_t PlaneCount() const { return int32_t(fPlanes.size()); }
    /// Selects planes, with null pointers until they are set.
    void SetPlanes(int32_t first, int32_t count);

    uint8_t* GetPtr(int32_t plane) const { return fPlanes.empty() ? nullptr : fPlanes[plane]; }
    void SetPtr(int32_t plane, uint8_t* pointer)
    {
        if (!fPlanes.empty())
            fPlanes[plane] = pointer;
    }
    void ClearPointers();

    /// The position of the first sample within its byte, for samples smaller than a byte.
    int32_t BitOffset() const { return fBitOffset; }
    void SetBitOffset(int32_t bits) { fBitOffset = bits; }

    int64_t RowBytes() const { return fRowBits / 8; }
    int64_t RowBits() const { return fRowBits; }
    void SetRowBytes(int64_t bytes) { fRowBits = bytes * 8; }
    void SetRowBits(int64_t bits) { fRowBits = bits; }
    int32_t ColumnBits() const { return fColumnBits; }
    void SetColumnBytes(int32_t bytes) { fColumnBits = bytes * 8; }
    void SetColumnBits(int32_t bits) { fColumnBits = bits; }

    /// Moves the view to any other rectangle of the same planes.
    void Readjust(const CRectL& bounds);
    void SetEmpty() { *this = {}; }

private:
    std::vector<uint8_t*> fPlanes;
    CRectL fBounds;
    int64_t fRowBits = 0;
    int32_t fColumnBits = 0;
    int32_t fBitOffset = 0;
    int32_t fFirstPlane = 0;
};

} // namespace Teskar
