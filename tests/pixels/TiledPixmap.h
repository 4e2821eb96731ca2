/*
 * Splits a picture into square tiles that each have their own memory, so neighbouring tiles don't
 * form one continuous block. Code under test gets tiles through CheckOutTile and returns them with
 * CheckInTile, and the tests look at the counters afterwards, while At reaches samples without
 * touching the counters.
 */
#pragma once

#include "foundation/CException.h"
#include "pixels/CPixmap.h"

#include <memory>
#include <vector>

/// An 8-bit pixmap that allocates each tile separately, and counts the tiles that are checked out.
class TiledPixmap : public Teskar::CPixmap {
public:
    // Sizes are rounded up to whole tiles: 60 x 40 pixels with a tile size of 16 take 4 x 3 tiles.
    // Tiles at the edges have their full size, and samples start at zero.
    TiledPixmap(int32_t width, int32_t height, int32_t planes, int32_t tileSize)
        : fWidth(width)
        , fHeight(height)
        , fPlanes(planes)
        , fTileSize(tileSize)
        , fColumns((width + tileSize - 1) / tileSize)
        , fTiles(size_t(fColumns) * ((height + tileSize - 1) / tileSize) * planes)
    {
        for (auto& tile : fTiles)
            tile = std::make_unique<uint8_t[]>(size_t(tileSize) * tileSize);
    }

    uint8_t& At(int32_t plane, int32_t x, int32_t y)
    {
        // With tiles of 16, (20, 5) is in column 1, at offset 5 * 16 + 4 = 84.
        return Tile(x / fTileSize, y / fTileSize, plane)[y % fTileSize * fTileSize + x % fTileSize];
    }

    void GetOrigin(Teskar::CPointL& origin) const override { origin = {}; }
    void SetOriginXY(int32_t, int32_t) override { }
    void SetDimensions(int32_t, int32_t) override { }
    int32_t GetWidth() const override { return fWidth; }
    int32_t GetHeight() const override { return fHeight; }
    int32_t GetPlanes() const override { return fPlanes; }
    int32_t GetPixBits() const override { return 8; }
    int64_t GetRowBytes() const override { return fTileSize; }
    int64_t GetPlaneBytes() const override { return 0; }
    int32_t GetTileWidth() const override { return fTileSize; }
    int32_t GetTileHeight() const override { return fTileSize; }
    int32_t XTileToPix(int32_t column) const override { return column * fTileSize; }
    int32_t YTileToPix(int32_t row) const override { return row * fTileSize; }
    int32_t XPixToTile(int32_t x) const override { return x / fTileSize; }
    int32_t YPixToTile(int32_t y) const override { return y / fTileSize; }
    int32_t XPixToOffset(int32_t x) const override { return x % fTileSize; }
    int32_t YPixToOffset(int32_t y) const override { return y % fTileSize; }
    uint8_t* CheckOutTile(int32_t column, int32_t row, int32_t plane, bool) override
    {
        // Throwing before the tile is counted keeps the counter right, as a failed check-out isn't
        // followed by a check-in.
        if (isBroken)
            throw Teskar::CSystemError(platform::ioErr);
        ++checkedOut;
        return Tile(column, row, plane);
    }
    void CheckInTile(int32_t, int32_t, int32_t) override { --checkedOut; }
    void ChangedTile(int32_t, int32_t, int32_t) override { ++changes; }

    int checkedOut = 0;
    int changes = 0;
    bool isBroken = false;

private:
    uint8_t* Tile(int32_t column, int32_t row, int32_t plane)
    {
        return fTiles[(size_t(row) * fColumns + column) * fPlanes + plane].get();
    }

    // The constructor sizes fTiles from fColumns, so fColumns has to stay declared before it.
    int32_t fWidth, fHeight, fPlanes, fTileSize, fColumns;
    std::vector<std::unique_ptr<uint8_t[]>> fTiles;
};
