#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace Teskar {

/// Some of a pixmap's planes.
struct CPlaneRange {
    int32_t first = 0;
    int32_t count = 0;
};

/// A planar image. Its pixels are stored in tiles; a pixmap in one piece has one tile. Plane ranges
/// are given as a first plane and a count, where a negative count means all the planes that follow.
class CPixmap {
public:
    virtual ~CPixmap() = default;

    CPointL Origin() const;
    virtual void GetOrigin(CPointL& origin) const = 0;
    void SetOrigin(const CPointL& origin) { SetOriginXY(origin.x, origin.y); }
    virtual void SetOriginXY(int32_t x, int32_t y) = 0;

    CRectL Bounds() const;
    void GetBounds(CRectL& bounds) const { bounds = Bounds(); }
    void SetBounds(const CRectL& bounds);

    CPointL Size() const { return { GetWidth(), GetHeight() }; }
    void GetSize(CPointL& size) const { size = Size(); }
    void SetSize(const CPointL& size) { SetDimensions(size.x, size.y); }
    /// Every change of size goes through here. When it fails, the old size and pixels stay.
    virtual void SetDimensions(int32_t width, int32_t height) = 0;
    virtual void SetEmpty();

    /// Zeroes every sample, where samples have 8, 16 or 32 bits.
    void Clear();

    virtual int32_t GetWidth() const = 0;
    virtual int32_t GetHeight() const = 0;
    virtual int32_t GetPlanes() const = 0;
    /// The planes that a range names, without those that don't exist.
    CPlaneRange SelectPlanes(int32_t first, int32_t count) const;
    virtual int32_t GetPixBits() const = 0;
    int32_t GetPixBytes() const { return GetPixBits() / 8; }
    int64_t GetRowBits() const { return GetRowBytes() * 8; }
    virtual int64_t GetRowBytes() const = 0;
    int64_t GetPlaneBits() const { return GetPlaneBytes() * 8; }
    /// From one plane to the next; 0 where there is no such distance.
    virtual int64_t GetPlaneBytes() const = 0;

    virtual int32_t GetTileWidth() const = 0;
    virtual int32_t GetTileHeight() const = 0;
    virtual int32_t XTileToPix(int32_t column) const = 0;
    virtual int32_t YTileToPix(int32_t row) const = 0;
    virtual int32_t XPixToTile(int32_t x) const = 0;
    virtual int32_t YPixToTile(int32_t y) const = 0;
    virtual int32_t XPixToOffset(int32_t x) const = 0;
    virtual int32_t YPixToOffset(int32_t y) const = 0;
    /// The place of a sample, by its position inside the tile.
    int64_t GetOffsetBits(int32_t x, int32_t y) const;
    int64_t GetOffsetBytes(int32_t x, int32_t y) const;

    /// The first byte of a tile, which stays in memory until it is checked in. A touched tile counts as
    /// just used when memory runs short.
    virtual uint8_t* CheckOutTile(int32_t column, int32_t row, int32_t plane, bool touch) = 0;
    virtual void CheckInTile(int32_t, int32_t, int32_t) { }
    virtual void ChangedTile(int32_t, int32_t, int32_t) { }
    virtual void TouchTile(int32_t, int32_t, int32_t) { }
};

} // namespace Teskar
