/*
 * Divides each plane of a pixmap into equal tiles and turns a column, row and plane into an index
 * in a CVirtualData table, which holds the pixels. The tile dimensions follow from size class and
 * depth and stay fixed, while the numbers of tiles across and down must change together with the
 * width and height, because the indexes depend on them.
 */
#include "pixels/CVirtualPixmap.h"

#include "foundation/CException.h"

#include <algorithm>

namespace Teskar {

namespace {

constexpr uint8_t kMaximumDepth = 5;
constexpr uint8_t kPresetCount = 5;
/// A tile of class c and depth d holds 2^(kPixelPower + c - d) pixels.
constexpr int kPixelPower = 11;

// A preset gives the same tile dimensions at each depth: preset 0 is class 4 at depth 3, with 64 x
// 64 samples in 4096 bytes, and class 6 at depth 5, with as many samples of 4 bytes.
uint8_t TileClass(uint8_t depth, uint8_t classOrPreset)
{
    const bool isPreset = classOrPreset >= CVirtualPixmap::kPreset;
    const uint8_t preset = classOrPreset - CVirtualPixmap::kPreset;
    const int tileClass = isPreset ? 2 * preset + 1 + depth : classOrPreset;
    if (depth > kMaximumDepth || (isPreset && preset >= kPresetCount)
        || tileClass >= CVirtualHeap::kClassCount)
        throw CSystemError(platform::paramErr);
    return uint8_t(tileClass);
}

// Rounds up, in 64 bits so that the sum can't overflow: 130 samples take 3 tiles of 64.
int32_t Cover(int32_t length, int32_t tileLength)
{
    return int32_t((int64_t(length) + tileLength - 1) / tileLength);
}

} // namespace

CVirtualPixmap::CVirtualPixmap(uint8_t depth, int32_t width, int32_t height, int32_t planes,
    uint8_t classOrPreset, ETileOrder order, EAllocation allocation)
    : fDepth(depth)
    , fOrder(order)
    , fWidth(std::max(width, 0))
    , fHeight(std::max(height, 0))
    , fPlanes(std::max(planes, 0))
    , fTiles(TileClass(depth, classOrPreset))
{
    // Tiles are square, or twice as wide as they are high.
    const int power = kPixelPower + TileClass(depth, classOrPreset) - depth;
    fTileWidth = 1 << (power + 1) / 2;
    fTileHeight = 1 << power / 2;
    fTilesAcross = Cover(fWidth, fTileWidth);
    fTilesDown = Cover(fHeight, fTileHeight);
    fTiles.SetTileCount(TileCount(fWidth, fHeight));
    if (allocation == EAllocation::AtOnce)
        fTiles.Allocate();
}

void CVirtualPixmap::SetDimensions(int32_t width, int32_t height)
{
    width = std::max(width, 0);
    height = std::max(height, 0);
    if (width == fWidth && height == fHeight)
        return;
    const uint32_t formerCount = fTiles.GetTileCount();
    // The fields change only once the tiles are there, so a failure leaves the old dimensions with
    // a matching number of entries.
    try {
        fTiles.SetTileCount(TileCount(width, height));
        fTiles.Allocate();
    } catch (...) {
        fTiles.SetTileCount(formerCount);
        throw;
    }
    fWidth = width;
    fHeight = height;
    fTilesAcross = Cover(width, fTileWidth);
    fTilesDown = Cover(height, fTileHeight);
}

uint32_t CVirtualPixmap::TileCount(int32_t width, int32_t height) const
{
    const uint64_t count
        = uint64_t(Cover(width, fTileWidth)) * uint64_t(Cover(height, fTileHeight)) * uint64_t(fPlanes);
    if (count > UINT32_MAX)
        throw CSystemError(platform::memFullErr);
    return uint32_t(count);
}

uint32_t CVirtualPixmap::TileXYZToIndex(int32_t column, int32_t row, int32_t plane) const
{
    // With 4 tiles across, 3 down and 2 planes, column 1, row 2 is place 9; in plane 1 its index
    // is 19 if interleaved and 21 otherwise.
    const uint32_t place = uint32_t(row) * uint32_t(fTilesAcross) + uint32_t(column);
    return fOrder == ETileOrder::Interleaved
        ? place * uint32_t(fPlanes) + uint32_t(plane)
        : place + uint32_t(plane) * uint32_t(fTilesAcross) * uint32_t(fTilesDown);
}

uint8_t* CVirtualPixmap::CheckOutTile(int32_t column, int32_t row, int32_t plane, bool touch)
{
    return fTiles.CheckOut(TileXYZToIndex(column, row, plane), touch);
}

void CVirtualPixmap::CheckInTile(int32_t column, int32_t row, int32_t plane)
{
    // Reports no change, so a caller that has written to the tile must also call ChangedTile while
    // it is checked out, or the new pixels may be dropped when memory is needed.
    fTiles.CheckIn(TileXYZToIndex(column, row, plane), false, false);
}

void CVirtualPixmap::ChangedTile(int32_t column, int32_t row, int32_t plane)
{
    fTiles.ChangedTile(TileXYZToIndex(column, row, plane));
}

void CVirtualPixmap::TouchTile(int32_t column, int32_t row, int32_t plane)
{
    fTiles.TouchTile(TileXYZToIndex(column, row, plane));
}

void CVirtualPixmap::FlushTile(int32_t column, int32_t row, int32_t plane)
{
    fTiles.FlushTile(TileXYZToIndex(column, row, plane));
}

} // namespace Teskar
