/*
 * Steps through a rectangle of a pixmap along its tile edges, holding the tiles of one segment at
 * a time. A pixmap must be set before a request, since the spans are cut from its tile layout.
 * Next works out the following column and row, and SetPosition swaps the tiles and the view. Tile
 * numbers are derived from the current position, so Release has to come before that changes. The
 * destructor also releases, so the pixmap must still exist while tiles are held.
 */
#include "pixels/CPixIterator.h"

#include "pixels/CPixmap.h"

#include <algorithm>

namespace Teskar {

CPixIterator::CPixIterator(CPixmap& pixmap, int32_t firstPlane, int32_t planeCount)
{
    SetPixmap(&pixmap, firstPlane, planeCount);
}

CPixIterator::CPixIterator(CPixmap& pixmap, const CRectL& area, int32_t firstPlane, int32_t planeCount)
    : CPixIterator(pixmap, firstPlane, planeCount)
{
    SetRequest(area);
}

CPixIterator::CPixIterator(const CPixIterator& other)
{
    *this = other;
}

CPixIterator& CPixIterator::operator=(const CPixIterator& other)
{
    if (this != &other) {
        const CRectL request = other.fRequest;
        SetPixmap(other.fPixmap, other.fFirstPlane, other.PlaneCount());
        SetRequest(request);
    }
    return *this;
}

CPixIterator::~CPixIterator()
{
    Release();
}

void CPixIterator::SetPixmap(CPixmap* pixmap, int32_t firstPlane, int32_t planeCount)
{
    // Returns held tiles to the old pixmap before the pointer changes. The request is dropped too,
    // so a new one has to follow.
    SetEmpty();
    fPixmap = pixmap;
    SetPlanes(firstPlane, planeCount);
}

void CPixIterator::SetPlanes(int32_t firstPlane, int32_t planeCount)
{
    // Tiles are checked in under the old plane numbers. The request stays.
    SetNULL();
    const CPlaneRange planes = fPixmap ? fPixmap->SelectPlanes(firstPlane, planeCount) : CPlaneRange();
    fFirstPlane = planes.first;
    fTiles.assign(size_t(planes.count), nullptr);
}

void CPixIterator::SetRequest(const CRectL& area)
{
    SetNULL();
    fColumns = fRows = {};
    if (!fPixmap || !CRectL::_Intersect(area, fPixmap->Bounds(), fRequest)) {
        fRequest = {};
        return;
    }
    fFirstTile = { fPixmap->XPixToTile(fRequest.left), fPixmap->YPixToTile(fRequest.top) };
    const CPointL corner(fPixmap->XTileToPix(fFirstTile.x), fPixmap->YTileToPix(fFirstTile.y));
    // With tiles 256 wide from 0, a request from 300 to 700 starts in tile 1 at 256 and is cut at
    // 512 into columns of 212 and 188.
    fColumns = CPixSpans::Cut(fRequest.left, fRequest.right, corner.x, corner.x + fPixmap->GetTileWidth());
    fRows = CPixSpans::Cut(fRequest.top, fRequest.bottom, corner.y, corner.y + fPixmap->GetTileHeight());
}

bool CPixIterator::AlignsWith(const CPixIterator& other) const
{
    return fColumns.AlignsWith(other.fColumns) && fRows.AlignsWith(other.fRows);
}

void CPixIterator::SetNULL()
{
    Release();
    fSegment = {};
    // One step before column 0 of row 0, where Next_LRTB starts.
    fColumn = -1;
    fRow = 0;
}

bool CPixIterator::SetPosition(int32_t column, int32_t row, bool touch)
{
    // One position outside on each side is allowed, which is how the end is represented.
    column = std::clamp(column, -1, fColumns.count);
    row = std::clamp(row, -1, fRows.count);
    // Staying in place keeps the tiles held, if there are any, and at most touches them.
    if (column == fColumn && row == fRow) {
        if (touch)
            Touch();
        return NotNULL();
    }
    Release();
    fColumn = column;
    fRow = row;
    fSegment = {};
    if (IsNULL())
        return false;
    const CPointL corner(fColumns.CellStart(column), fRows.CellStart(row));
    fSegment = { corner.x, corner.y, corner.x + fColumns.CellSize(column), corner.y + fRows.CellSize(row) };
    try {
        Acquire(touch);
    } catch (...) {
        // Checks in the planes that were obtained before the exception.
        SetNULL();
        throw;
    }
    return true;
}

bool CPixIterator::Next(EAxis fast, int32_t fastStep, int32_t slowStep, bool touch)
{
    const int32_t count = fast == EAxis::X ? fColumns.count : fRows.count;
    const int32_t slowCount = fast == EAxis::X ? fRows.count : fColumns.count;
    int32_t quick = (fast == EAxis::X ? fColumn : fRow) + fastStep;
    int32_t slow = fast == EAxis::X ? fRow : fColumn;
    // With 3 columns and 2 rows in LRTB order, column 3 of row 0 becomes column 0 of row 1, while
    // column 3 of row 1 stays and makes SetPosition return false.
    const bool isPastLine = fastStep > 0 ? quick >= count : quick < 0;
    const bool isLastLine = slowStep > 0 ? slow >= slowCount - 1 : slow <= 0;
    // After the last segment, the position is just past the end of the last line.
    if (isPastLine && !isLastLine) {
        quick = fastStep > 0 ? 0 : count - 1;
        slow += slowStep;
    }
    return fast == EAxis::X ? SetPosition(quick, slow, touch) : SetPosition(slow, quick, touch);
}

void CPixIterator::Acquire(bool touch)
{
    for (int32_t plane = 0; plane < PlaneCount(); ++plane)
        fTiles[plane] = fPixmap->CheckOutTile(TileColumn(), TileRow(), fFirstPlane + plane, touch);
    // Zero sizes extend the view to the whole segment.
    CalcPixels(0, 0, 0, 0);
}

void CPixIterator::Release()
{
    for (int32_t plane = 0; plane < PlaneCount(); ++plane) {
        if (fTiles[plane])
            fPixmap->CheckInTile(TileColumn(), TileRow(), fFirstPlane + plane);
        // Cleared so that a second call checks nothing in.
        fTiles[plane] = nullptr;
    }
}

void CPixIterator::CalcPixels(int32_t x, int32_t y, int32_t width, int32_t height)
{
    MakePixels(fView, x, y, width, height);
}

void CPixIterator::MakePixels(CPixels& view, int32_t x, int32_t y, int32_t width, int32_t height) const
{
    const CPointL corner(fSegment.left + x, fSegment.top + y);
    view.SetBounds({ corner.x, corner.y, width < 1 ? fSegment.right : corner.x + width,
        height < 1 ? fSegment.bottom : corner.y + height });
    view.SetRowBytes(fPixmap->GetRowBytes());
    view.SetColumnBits(fPixmap->GetPixBits());
    if (view.PlaneCount() != PlaneCount() || view.FirstPlane() != fFirstPlane)
        view.SetPlanes(fFirstPlane, PlaneCount());
    const int64_t bits
        = fPixmap->GetOffsetBits(fPixmap->XPixToOffset(corner.x), fPixmap->YPixToOffset(corner.y));
    // Pixels can start inside a byte: an offset of 13 bits becomes byte 1 and bit 5.
    view.SetBitOffset(int32_t(bits & 7));
    for (int32_t plane = 0; plane < PlaneCount(); ++plane)
        view.SetPtr(plane, fTiles[plane] ? fTiles[plane] + bits / 8 : nullptr);
}

void CPixIterator::Changed()
{
    for (int32_t plane = 0; plane < PlaneCount(); ++plane)
        Changed(plane);
}

void CPixIterator::Changed(int32_t plane)
{
    // The plane counts from the first selected one, and numbers outside the selection are ignored.
    if (NotNULL() && plane >= 0 && plane < PlaneCount())
        fPixmap->ChangedTile(TileColumn(), TileRow(), fFirstPlane + plane);
}

void CPixIterator::Touch()
{
    for (int32_t plane = 0; plane < PlaneCount(); ++plane)
        Touch(plane);
}

void CPixIterator::Touch(int32_t plane)
{
    if (NotNULL() && plane >= 0 && plane < PlaneCount())
        fPixmap->TouchTile(TileColumn(), TileRow(), fFirstPlane + plane);
}

} // namespace Teskar
