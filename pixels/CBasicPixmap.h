#pragma once

#include "pixels/CPixels.h"
#include "pixels/CPixmap.h"

namespace Teskar {

/// A pixmap in a single block of memory, plane after plane.
class CBasicPixmap : public CPixmap {
public:
    /// The bytes in a row, rounded up to the alignment.
    static int64_t CalcRowBytes(int32_t bits, int32_t width, int32_t rowAlign);

    void GetOrigin(CPointL& origin) const override { origin = fOrigin; }
    void SetOriginXY(int32_t x, int32_t y) override { fOrigin = { x, y }; }
    void SetDimensions(int32_t width, int32_t height) override;

    int32_t GetWidth() const override { return fWidth; }
    int32_t GetHeight() const override { return fHeight; }
    int32_t GetPlanes() const override { return fPlanes; }
    int32_t GetPixBits() const override { return fPixBits; }
    int64_t GetRowBytes() const override { return fRowBytes; }
    int64_t GetPlaneBytes() const override { return fPlanes < 2 ? 0 : fHeight * fRowBytes; }
    int32_t GetTileWidth() const override { return fWidth; }
    int32_t GetTileHeight() const override { return fHeight; }
    int32_t XTileToPix(int32_t) const override { return fOrigin.x; }
    int32_t YTileToPix(int32_t) const override { return fOrigin.y; }
    int32_t XPixToTile(int32_t) const override { return 0; }
    int32_t YPixToTile(int32_t) const override { return 0; }
    int32_t XPixToOffset(int32_t x) const override { return x - fOrigin.x; }
    int32_t YPixToOffset(int32_t y) const override { return y - fOrigin.y; }

    uint8_t* CheckOutTile(int32_t column, int32_t row, int32_t plane, bool touch) override;

    int64_t Area() const { return int64_t(fWidth) * fHeight; }
    virtual uint8_t* Base() = 0;
    const uint8_t* Base() const { return const_cast<CBasicPixmap*>(this)->Base(); }
    /// The samples of a plane, row after row.
    template <typename Sample> Sample* Plane(int32_t plane)
    {
        return reinterpret_cast<Sample*>(Base() + plane * GetPlaneBytes());
    }
    template <typename Sample> const Sample* Plane(int32_t plane) const
    {
        return const_cast<CBasicPixmap*>(this)->Plane<Sample>(plane);
    }

    /// The whole pixmap.
    void Pixels(CPixels& view);
    /// A part, relative to the top left pixel. A width or height below 1 extends to the edge, and planes that
    /// don't exist are ignored.
    void MakePixels(CPixels& view, int32_t x, int32_t y, int32_t width, int32_t height, int32_t firstPlane,
        int32_t planeCount);
    /// The part of the pixmap inside a rectangle.
    void MakeSubPixels(CPixels& view, const CRectL& area, int32_t firstPlane = 0, int32_t planeCount = -1);

protected:
    CBasicPixmap(int32_t bits, int32_t width, int32_t height, int32_t planes, int32_t rowAlign);

    /// Allocates memory for the pixels, uninitialised. The size only changes after this has returned.
    virtual void ResizePixels(uint64_t bytes) = 0;

    uint64_t PixelBytes() const { return PixelBytes(fWidth, fHeight); }
    /// Throws the out-of-memory error if the number overflows.
    uint64_t PixelBytes(int32_t width, int32_t height) const;

private:
    CPointL fOrigin;
    int32_t fPixBits;
    int32_t fWidth;
    int32_t fHeight;
    int32_t fPlanes;
    int32_t fRowAlign;
    int64_t fRowBytes;
};

} // namespace Teskar
