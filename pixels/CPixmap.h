#pragma once

#include "foundation/CRect.h"

#include <cstdint>

namespace Teskar {

/// A range of a pixmap's planes.
struct CPlaneRange {
    int32_t first = 0;
    int32_t count = 0;
};

/// A planar image, stored in one or more tiles. Plane ranges are given as a first plane and a count; a
/// negative count means all the remaining planes.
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
    /// All size changes go through here. Afterwards, the pixels are undefined, as in a new pixmap. If it
    /// fails, the old size and pixels are kept.
    virtual void SetDimensions(int32_t width, int32_t height) = 0;
    virtual void SetEmpty();

    /// Sets every sample to zero, if samples have 8, 16 or 32 bits.
    void Clear();

    virtual int32_t GetWidth() const = 0;
    virtual int32_t GetHeight() const = 0;
    virtual int32_t GetPlanes() const = 0;
    /// The planes in a range, without those that don't exist.
    CPlaneRange SelectPlanes(int32_t first, int32_t count) const;
    virtual int32_t GetPixBits() const = 0;
    int32_t GetPixBytes() const { return GetPixBits() / 8; }
    int64_t GetRowBits() const { return GetRowBytes() * 8; }
    virtual int64_t GetRowBytes() const = 0;
    int64_t GetPlaneBits() const { return GetPlaneBytes() * 8; }
    /// The distance between planes, or 0 if it isn't constant.
    virtual int64_t GetPlaneBytes() const = 0;

    virtual int32_t GetTileWidth() const = 0;
    virtual int32_t GetTileHeight() const = 0;
    virtual int32_t XTileToPix(int32_t column) const = 0;
    virtual int32_t YTileToPix(int32_t row) const = 0;
    virtual int32_t XPixToTile(int32_t x) const = 0;
    virtual int32_t YPixToTile(int32_t y) const = 0;
    virtual int32_t XPixToOffset(int32_t x) const = 0;
    virtual int32_t YPixToOffset(int32_t y) const = 0;
    /// The offset of a sample at a position within the tile.
    int64_t GetOffsetBits(int32_t x, int32_t y) const;
    int64_t GetOffsetBytes(int32_t x, int32_t y) const;

    /// Returns the first byte of a tile, which stays in memory until it is checked in. `touch` marks the tile
    /// as recently used, so that it is swapped out later.
    virtual uint8_t* CheckOutTile(int32_t column, int32_t row, int32_t plane, bool touch) = 0;
    virtual void CheckInTile(int32_t, int32_t, int32_t) { }
    virtual void ChangedTile(int32_t, int32_t, int32_t) { }
    virtual void TouchTile(int32_t, int32_t, int32_t) { }
};

} // namespace Teskar
