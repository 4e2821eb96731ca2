#pragma once

#include "foundation/CRect.h"
#include "pixels/CPixels.h"
#include "pixels/CPixGrid.h"

#include <cstdint>
#include <vector>

namespace Teskar {

class CPixmap;

/// Iterates over a rectangle of a pixmap in segments, each of which lies in a single tile. While positioned
/// on a segment, the tiles of the selected planes are checked out and accessible through a view. Call
/// `Changed` after writing to them.
class CPixIterator {
public:
    CPixIterator() = default;
    CPixIterator(CPixmap& pixmap, int32_t firstPlane, int32_t planeCount);
    CPixIterator(CPixmap& pixmap, const CRectL& area, int32_t firstPlane, int32_t planeCount);
    /// The copy has the same request, but starts before its first segment.
    CPixIterator(const CPixIterator& other);
    CPixIterator& operator=(const CPixIterator& other);
    ~CPixIterator();

    CPixmap* Pixmap() const { return fPixmap; }
    void SetPixmap(CPixmap* pixmap, int32_t firstPlane, int32_t planeCount);
    void SetPlanes(int32_t firstPlane, int32_t planeCount);
    int32_t FirstPlane() const { return fFirstPlane; }
    int32_t PlaneCount() const { return int32_t(fTiles.size()); }

    /// Requests a rectangle, which is clipped to the pixmap, and moves before its first segment.
    void SetRequest(const CRectL& area);
    void SetEmpty() { SetRequest({}); }
    const CRectL& ReqBounds() const { return fRequest; }
    const CPixSpans& ColumnSpans() const { return fColumns; }
    const CPixSpans& RowSpans() const { return fRows; }

    bool IsEmpty() const { return fColumns.count < 1 || fRows.count < 1; }
    bool NotEmpty() const { return !IsEmpty(); }
    bool SinglePass() const { return fColumns.count == 1 && fRows.count == 1; }
    bool MultiplePass() const { return NotEmpty() && !SinglePass(); }
    bool AlignsWith(const CPixIterator& other) const;
    bool AlignsWith(const CPixGrid& grid) const { return grid.AlignsWith(*this); }

    /// Releases the tiles and moves before the first segment.
    void SetNULL();
    bool IsNULL() const { return !NotNULL(); }
    bool NotNULL() const
    {
        return fColumn >= 0 && fRow >= 0 && fColumn < fColumns.count && fRow < fRows.count;
    }

    /// Moves to a segment, or just outside the request, and returns whether there is one.
    bool SetPosition(int32_t column, int32_t row, bool touch);

    // Moves to the next segment. The first pair of letters is the inner direction: LRTB goes from left to
    // right, then from top to bottom. It also finds the first segment; for the other orders, use
    // `SetPosition`.
    bool Next_LRTB(bool touch) { return Next(EAxis::X, 1, 1, touch); }
    bool Next_LRBT(bool touch) { return Next(EAxis::X, 1, -1, touch); }
    bool Next_RLTB(bool touch) { return Next(EAxis::X, -1, 1, touch); }
    bool Next_RLBT(bool touch) { return Next(EAxis::X, -1, -1, touch); }
    bool Next_TBLR(bool touch) { return Next(EAxis::Y, 1, 1, touch); }
    bool Next_TBRL(bool touch) { return Next(EAxis::Y, 1, -1, touch); }
    bool Next_BTLR(bool touch) { return Next(EAxis::Y, -1, 1, touch); }
    bool Next_BTRL(bool touch) { return Next(EAxis::Y, -1, -1, touch); }

    const CRectL& SegBounds() const { return fSegment; }
    /// The view last set by `CalcPixels`.
    const CPixels& View() const { return fView; }
    /// Sets the view to a part of the segment, relative to its top left corner. A width or height below 1
    /// extends to the edge.
    void CalcPixels(int32_t x, int32_t y, int32_t width, int32_t height);
    void MakePixels(CPixels& view, int32_t x, int32_t y, int32_t width, int32_t height) const;

    void Changed();
    void Changed(int32_t plane);
    void Touch();
    void Touch(int32_t plane);

private:
    enum class EAxis { X, Y };

    bool Next(EAxis fast, int32_t fastStep, int32_t slowStep, bool touch);
    void Acquire(bool touch);
    void Release();
    int32_t TileColumn() const { return fFirstTile.x + fColumn; }
    int32_t TileRow() const { return fFirstTile.y + fRow; }

    CPixmap* fPixmap = nullptr;
    CRectL fRequest;
    CPointL fFirstTile;
    CPixSpans fColumns;
    CPixSpans fRows;
    int32_t fFirstPlane = 0;
    int32_t fColumn = -1;
    int32_t fRow = 0;
    CRectL fSegment;
    /// The first byte of the tile in each selected plane, or null while it isn't checked out.
    std::vector<uint8_t*> fTiles;
    CPixels fView;
};

} // namespace Teskar
