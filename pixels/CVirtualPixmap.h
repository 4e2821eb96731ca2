#pragma once

#include "pixels/CPixmap.h"
#include "pixels/CVirtualHeap.h"

namespace Teskar {

/// A pixmap stored in tiles of the virtual heap, so it can be larger than memory. Each tile holds a rectangle
/// of one plane.
class CVirtualPixmap : public CPixmap {
public:
    enum class ETileOrder { PlaneByPlane, Interleaved };
    enum class EAllocation { WhenUsed, AtOnce };

    /// The depth is the binary logarithm of the bits per sample: 0 for 1 bit to 5 for 32. Tiles have a size
    /// class, or one of five presets (kPreset plus its number) that fit their dimensions to the depth.
    static constexpr uint8_t kPreset = 128;

    CVirtualPixmap(uint8_t depth, int32_t width, int32_t height, int32_t planes, uint8_t classOrPreset,
        ETileOrder order, EAllocation allocation);

    void GetOrigin(CPointL& origin) const override { origin = fOrigin; }
    void SetOriginXY(int32_t x, int32_t y) override { fOrigin = { x, y }; }
    /// The pixels are lost.
    void SetDimensions(int32_t width, int32_t height) override;

    int32_t GetWidth() const override { return fWidth; }
    int32_t GetHeight() const override { return fHeight; }
    int32_t GetPlanes() const override { return fPlanes; }
    int32_t GetPixBits() const override { return 1 << fDepth; }
    int64_t GetRowBytes() const override { return (int64_t(fTileWidth) << fDepth) / 8; }
    int64_t GetPlaneBytes() const override { return 0; }
    int32_t GetTileWidth() const override { return fTileWidth; }
    int32_t GetTileHeight() const override { return fTileHeight; }
    int32_t XTileToPix(int32_t column) const override { return column * fTileWidth + fOrigin.x; }
    int32_t YTileToPix(int32_t row) const override { return row * fTileHeight + fOrigin.y; }
    int32_t XPixToTile(int32_t x) const override { return (x - fOrigin.x) / fTileWidth; }
    int32_t YPixToTile(int32_t y) const override { return (y - fOrigin.y) / fTileHeight; }
    int32_t XPixToOffset(int32_t x) const override { return (x - fOrigin.x) % fTileWidth; }
    int32_t YPixToOffset(int32_t y) const override { return (y - fOrigin.y) % fTileHeight; }

    uint32_t TileXYZToIndex(int32_t column, int32_t row, int32_t plane) const;
    void Allocate() { fTiles.Allocate(); }

    uint8_t* CheckOutTile(int32_t column, int32_t row, int32_t plane, bool touch) override;
    void CheckInTile(int32_t column, int32_t row, int32_t plane) override;
    void ChangedTile(int32_t column, int32_t row, int32_t plane) override;
    void TouchTile(int32_t column, int32_t row, int32_t plane) override;
    void FlushTile(int32_t column, int32_t row, int32_t plane);

private:
    uint32_t TileCount(int32_t width, int32_t height) const;

    uint8_t fDepth;
    ETileOrder fOrder;
    CPointL fOrigin;
    int32_t fWidth;
    int32_t fHeight;
    int32_t fPlanes;
    int32_t fTileWidth;
    int32_t fTileHeight;
    int32_t fTilesAcross;
    int32_t fTilesDown;
    CVirtualData fTiles;
};

} // namespace Teskar
