/*
 * Checks pixmaps in plain memory, on a display port and in tiles, along with what works on top of
 * them: views of parts, iteration, copying, filling, grids and pooled buffers. Much of it concerns
 * edges: requests that reach beyond the bounds, empty areas, formats that do not match and memory
 * that runs out. The tiled pixmap counts the tiles checked out, which lets the tests see whether
 * each one is handed back.
 */
#include "foundation/CException.h"
#include "pixels/CDisplayPixmap.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/CPixBufPool.h"
#include "pixels/CPixScanner.h"
#include "pixels/PixmapOps.h"

#include "TiledPixmap.h"

#include <gtest/gtest.h>

#include <cstring>
#include <memory>
#include <vector>

using namespace Teskar;

namespace {

// Rows are padded to a multiple of 4 bytes, so the samples are addressed through RowBytes: a width
// of 10 gives rows of 12 bytes. Values wrap at 256, but direct neighbors still differ, so a copy
// that is off by one column or row shows up.
CMemoryPixmap Numbered(int32_t width, int32_t height, int32_t planes)
{
    CMemoryPixmap pixmap(8, width, height, planes, 4, 0);
    CPixels view;
    pixmap.Pixels(view);
    for (int32_t plane = 0; plane < planes; ++plane) {
        for (int32_t y = 0; y < height; ++y) {
            for (int32_t x = 0; x < width; ++x)
                view.GetPtr(plane)[y * view.RowBytes() + x] = uint8_t(x * 7 + y * 13 + plane * 50);
        }
    }
    return pixmap;
}

uint8_t SampleAt(CMemoryPixmap& pixmap, int32_t plane, int32_t x, int32_t y)
{
    CPixels view;
    // The view starts at the requested plane, which is why the sample is then read from plane 0 of
    // the view.
    pixmap.MakePixels(view, x, y, 1, 1, plane, 1);
    return *view.GetPtr(0);
}

} // namespace

TEST(CBasicPixmap, ShowsParts)
{
    CMemoryPixmap bits(1, 20, 4, 1, 4, 0);
    EXPECT_EQ(bits.GetRowBytes(), 4);
    CPixels view;
    // A size of 0 and a plane count of -1 mean everything up to the end. Pixel 13 of a row with
    // one bit per pixel is bit 5 of byte 1, and row 2 starts at 2 * 4.
    bits.MakePixels(view, 13, 2, 0, 0, 0, -1);
    EXPECT_EQ(view.GetPtr(0), bits.Base() + 2 * 4 + 1);
    EXPECT_EQ(view.BitOffset(), 5);
    EXPECT_EQ(view.GetBounds(), CRectL(13, 2, 20, 4));
    // The new area lies outside the current one, up and to the left, so the pointer has to move
    // back and the bit offset must be found anew.
    view.Readjust({ 2, 1, 4, 2 });
    EXPECT_EQ(view.GetPtr(0), bits.Base() + 4);
    EXPECT_EQ(view.BitOffset(), 2);

    CMemoryPixmap planes(CRectL(-5, -5, 5, 5), 8, 3, 4, 0);
    // Plane 7 does not exist; the view gets the last plane, 2, instead.
    planes.MakePixels(view, 0, 0, 0, 0, 7, -1);
    EXPECT_EQ(view.FirstPlane(), 2);
    EXPECT_EQ(view.PlaneCount(), 1);
    planes.MakeSubPixels(view, { -100, 4, 100, 100 });
    EXPECT_EQ(view.GetBounds(), CRectL(-5, 4, 5, 5));
    // A plane takes 10 rows of 12 bytes, 120 in all. The top is at -5, so y = 4 is the row with
    // index 9.
    EXPECT_EQ(view.GetPtr(1), planes.Base() + 120 + 9 * 12);
    planes.MakeSubPixels(view, { 5, 5, 9, 9 });
    EXPECT_EQ(view.PlaneCount(), 0);
}

TEST(CMemoryPixmap, IsUnchangedIfMemoryRunsOut)
{
    CMemoryPixmap pixmap = Numbered(10, 10, 2);
    const uint8_t sample = SampleAt(pixmap, 1, 9, 9);
    // The failing call must change neither the size nor the samples.
    EXPECT_THROW(pixmap.SetDimensions(INT32_MAX, INT32_MAX), CSystemError);
    EXPECT_EQ(pixmap.Size(), CPointL(10, 10));
    EXPECT_EQ(SampleAt(pixmap, 1, 9, 9), sample);

    CDisplayPixmap display(32, 4, 4);
    EXPECT_THROW(display.SetDimensions(INT32_MAX, INT32_MAX), CSystemError);
    EXPECT_EQ(display.GetWidth(), 4);
}

TEST(CMemoryPixmap, KeepsItsMemoryWhenItShrinks)
{
    CMemoryPixmap pixmap(8, 100, 100, 1, 1, 4096);
    const uint8_t* const base = pixmap.Base();
    pixmap.SetDimensions(10, 10);
    EXPECT_EQ(pixmap.Base(), base);
    pixmap.SetEmpty();
    EXPECT_EQ(pixmap.Base(), nullptr);
}

TEST(CDisplayPixmap, DetachesFromItsPort)
{
    // Records what the pixmap does to its port, so that the test can see who is attached.
    struct Port : CPixmapPort {
        int32_t GetPixmapDepth() const override { return 32; }
        CDisplayPixmap* GetPixmap() const override { return pixmap; }
        void SetPixmap(CDisplayPixmap* newPixmap) override { pixmap = newPixmap; }
        void DetachPixmap() override { isAttached = false; }
        void AttachPixmap() override { isAttached = true; }

        CDisplayPixmap* pixmap = nullptr;
        bool isAttached = true;
    } port;
    {
        // The port is declared outside this block because the pixmap still reaches it in its
        // destructor, which has to clear the port's pointer.
        CDisplayPixmap pixmap(port, 10, 10);
        const CDisplayPixmap copy(pixmap);
        EXPECT_EQ(copy.Port(), nullptr);
        EXPECT_THROW(pixmap.SetDimensions(INT32_MAX, INT32_MAX), CSystemError);
        // A failed change of size must still attach the port again and leave the pixmap in it.
        EXPECT_TRUE(port.isAttached);
        EXPECT_EQ(port.pixmap, &pixmap);

        CDisplayPixmap next(32, 10, 10);
        next.SetPort(&port);
        // The port now belongs to the other pixmap, and a change of size here must not take it
        // back.
        pixmap.SetDimensions(20, 20);
        EXPECT_EQ(port.pixmap, &next);
        next.SetPort(nullptr);
        EXPECT_THROW(next.Clear(), CSystemError);
        pixmap.SetPort(nullptr);
        pixmap.SetPort(&port);
    }
    EXPECT_EQ(port.pixmap, nullptr);
}

TEST(CPixIterator, SplitsARequestAtTileEdges)
{
    TiledPixmap pixmap(500, 300, 2, 128);
    // Tile edges at 128, 256 and 384 split the width into four parts, and the edge at 128 splits
    // the height into two, which makes 8 segments.
    CPixIterator iterator(pixmap, { 100, 50, 400, 250 }, 0, -1);
    std::vector<CRectL> segments;
    while (iterator.Next_LRTB(true)) {
        segments.push_back(iterator.SegBounds());
        // One tile for each of the two planes. The count stays at 2 only if a step returns the
        // tiles of the segment before.
        EXPECT_EQ(pixmap.checkedOut, 2);
    }
    EXPECT_EQ(pixmap.checkedOut, 0);
    EXPECT_EQ(segments,
        (std::vector<CRectL>{ { 100, 50, 128, 128 }, { 128, 50, 256, 128 }, { 256, 50, 384, 128 },
            { 384, 50, 400, 128 }, { 100, 128, 128, 250 }, { 128, 128, 256, 250 }, { 256, 128, 384, 250 },
            { 384, 128, 400, 250 } }));
    // Column 99 is far beyond the last of the four; the pass from right to left must still find
    // all 8 segments.
    iterator.SetPosition(99, 0, false);
    int backwards = 0;
    while (iterator.Next_RLTB(false))
        ++backwards;
    EXPECT_EQ(backwards, 8);
}

TEST(PixmapOps, CopyBetweenTilesThatDoNotAlign)
{
    CMemoryPixmap source = Numbered(200, 150, 3);
    TiledPixmap tiles(300, 200, 3, 64);
    TiledPixmap otherTiles(300, 200, 3, 48);
    CMemoryPixmap back(8, 200, 150, 3, 1, 0);
    // The offsets and the tile sizes 64 and 48 make the tile edges of source and target fall in
    // different places, so a segment has to end at whichever edge comes first. The last copy
    // brings the samples back for comparison.
    CopyPixels(tiles, source, { 31, 17, 231, 167 }, source.Bounds());
    CopyPixels(otherTiles, tiles, { 5, 9, 205, 159 }, { 31, 17, 231, 167 });
    CopyPixels(back, otherTiles, back.Bounds(), { 5, 9, 205, 159 });
    EXPECT_EQ(tiles.checkedOut + otherTiles.checkedOut, 0);
    EXPECT_GT(otherTiles.changes, 0);
    for (int32_t plane = 0; plane < 3; ++plane) {
        for (int32_t y = 0; y < 150; ++y) {
            for (int32_t x = 0; x < 200; ++x)
                ASSERT_EQ(SampleAt(back, plane, x, y), SampleAt(source, plane, x, y)) << x << " " << y;
        }
    }
}

TEST(PixmapOps, IgnorePixmapsThatDoNotMatch)
{
    CMemoryPixmap small = Numbered(8, 8, 1);
    CMemoryPixmap large = Numbered(10, 10, 1);
    CMemoryPixmap wide(16, 10, 10, 1, 1, 0);
    wide.Clear();
    // Both numbered pixmaps hold the same value at the same position, 60 at (3, 3). Without the
    // inversion to 195 a wrong copy from the small one would go unnoticed.
    InvertPixels(large);
    const uint8_t before = SampleAt(large, 0, 3, 3);
    CopyPixels(large, small);
    CopyPixels(large, wide);
    CopyPixels(large, small, { 20, 20, 30, 30 }, { 0, 0, 8, 8 });
    CDisplayPixmap gray(8, 10, 10);
    MakeARGBDisplayPixels(gray, large);
    EXPECT_EQ(SampleAt(large, 0, 3, 3), before);
}

TEST(PixmapOps, FillEachPlaneWithItsOwnValue)
{
    CMemoryPixmap pixmap(16, 4, 4, 4, 1, 0);
    pixmap.Clear();
    const uint16_t values[] = { 7, 9 };
    FillPlanes(pixmap, CRectL(1, 1, 3, 3), values, 1, 2);
    const auto* samples = reinterpret_cast<const uint16_t*>(pixmap.Base());
    // A plane holds 16 samples, and index 5 is pixel (1, 1). Index 11 in plane 2 is (3, 2), just
    // right of the rectangle, and plane 3 follows the two filled ones; both must stay 0.
    EXPECT_EQ(samples[16 + 5], 7);
    EXPECT_EQ(samples[32 + 10], 9);
    EXPECT_EQ(samples[32 + 11], 0);
    EXPECT_EQ(samples[48 + 5], 0);
}

TEST(PixmapOps, FillWithTheLowestBitsOfAValue)
{
    // The bytes are listed with the lowest first, as they lie in memory on a little-endian
    // machine.
    const struct {
        int32_t depth;
        std::vector<uint8_t> bytes;
    } cases[] = { { 8, { 0x34 } }, { 16, { 0x34, 0x12 } }, { 32, { 0x34, 0x12, 0xFF, 0xFF } } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.depth);
        CMemoryPixmap pixmap(c.depth, 1, 1, 3, 1, 0);
        FillPixels(pixmap, int32_t(0xFFFF1234));
        for (int32_t plane = 0; plane < 3; ++plane)
            EXPECT_EQ(0, std::memcmp(pixmap.Plane<uint8_t>(plane), c.bytes.data(), c.bytes.size()));
    }
}

TEST(CPixGrid, DividesBoundsAlongALattice)
{
    // The tile gives the position and the spacing of the lines. From 10 to 210 they fall at 64,
    // 128 and 192, leaving 54 at the start and 18 at the end. Cells without a size are treated as
    // one pixel wide.
    struct {
        const char* what;
        CRectL bounds, tile;
        std::vector<int32_t> widths;
    } cases[] = {
        { "off the lines", { 10, 0, 210, 50 }, { 0, 0, 64, 64 }, { 54, 64, 64, 18 } },
        { "on the lines", { 0, 0, 192, 64 }, { 0, 0, 64, 64 }, { 64, 64, 64 } },
        { "left of the lattice", { -10, 0, 20, 10 }, { 0, 0, 64, 64 }, { 10, 20 } },
        { "cells without a size", { 0, 0, 3, 1 }, { 0, 0, 0, 0 }, { 1, 1, 1 } },
        { "nothing", { 5, 0, 5, 9 }, { 0, 0, 64, 64 }, {} },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const CPixGrid grid(c.bounds, c.tile);
        std::vector<int32_t> widths;
        for (int32_t column = 0; column < grid.Columns(); ++column)
            widths.push_back(grid.CellRect(column, 0).Width());
        EXPECT_EQ(widths, c.widths);
        int32_t column, row, columns, rows;
        EXPECT_EQ(grid.CellArea({ -999, -999, 999, 999 }, column, row, columns, rows), !widths.empty());
        EXPECT_EQ(columns, grid.NotEmpty() ? grid.Columns() : 0);
        // The right edge is not part of the bounds, so the point is in no cell and the column
        // becomes -1.
        EXPECT_FALSE(grid.PointToCell(c.bounds.right, c.bounds.top, column, row));
        EXPECT_EQ(column, -1);
    }
    CPixGrid grid;
    grid.SetGrid({ 0, 0, 1000, 10 }, { 0, 0, 2000, 10 }, 128, 0);
    // The cells are 62 wide: 16 of them reach 992, and a 17th takes the remaining 8. The area from
    // 61 to 63 touches the first two and grows to 124.
    EXPECT_EQ(grid.Columns(), 17);
    EXPECT_EQ(grid.AlignedRect({ 61, 0, 63, 1 }), CRectL(0, 0, 124, 10));
}

TEST(CPixBuffer, HasAViewOfItsOwnPixels)
{
    CPixBufPool pool(4, 4096);
    std::unique_ptr<CPixBuffer> buffer = pool.Acquire(16, 3);
    buffer->SetBounds({ 10, 10, 110, 110 });
    buffer->Reset({ 20, 20, 30, 30 });
    // The copy must show the same part but have memory of its own, or writing to one would change
    // the other.
    const CPixBuffer copy(*buffer);
    EXPECT_EQ(copy.View().GetBounds(), buffer->View().GetBounds());
    EXPECT_NE(copy.View().GetPtr(0), buffer->View().GetPtr(0));

    const CPixBuffer* const released = buffer.get();
    pool.Release(std::move(buffer));
    EXPECT_EQ(pool.Acquire(16, 3).get(), released);
    // The reused buffer was deleted with its temporary pointer, not released, so the pool has to
    // supply one that has no pixels yet.
    EXPECT_EQ(pool.Acquire(16, 3)->Pixmap().GetWidth(), 0);
}
