/*
 * Walks several pixmaps in step, cutting a common area into pieces that each lie in one segment of
 * each pixmap. Appending records the corner of each clipped request; scanning uses coordinates
 * relative to those corners and recurses one pixmap per level before it calls the operation.
 */
#include "pixels/CPixScanner.h"

namespace Teskar {

namespace {

CRectL Moved(CRectL rect, const CPointL& by)
{
    rect.Offset(by.x, by.y);
    return rect;
}

} // namespace

bool CPixScanner::Append(CPixmap& pixmap, const CRectL& area, int32_t firstPlane, int32_t planeCount)
{
    const CPixIterator added(pixmap, area, firstPlane, planeCount);
    const CRectL& request = added.ReqBounds();
    if (added.IsEmpty() || (!fIterators.empty() && request.Size() != fIterators[0].ReqBounds().Size()))
        return false;
    fCorners.push_back(request.TopLeft());
    fIterators.push_back(added);
    return true;
}

void CPixScanner::Scan(const Operation& operation)
{
    if (fIterators.empty())
        return;
    const CRectL whole(0, 0, fIterators[0].ReqBounds().Width(), fIterators[0].ReqBounds().Height());
    // Scanning narrows the requests of the later pixmaps to pieces, so they get their full areas
    // back, even after an exception.
    const auto reset = [&] {
        for (size_t i = 0; i < fIterators.size(); ++i)
            fIterators[i].SetRequest(Moved(whole, fCorners[i]));
    };
    try {
        ScanFrom(0, whole, operation);
    } catch (...) {
        reset();
        throw;
    }
    reset();
}

void CPixScanner::Scan(CScannerPixop& operation)
{
    Scan([&operation](CPixScanner& scanner) { return operation.Execute(scanner); });
}

/// Divides a part of the area at the tile edges of one pixmap, and each piece at those of the following
/// pixmaps.
bool CPixScanner::ScanFrom(size_t index, const CRectL& part, const Operation& operation)
{
    if (index == fIterators.size()) {
        // The segments of the outer levels can be larger than the final part, so each view is cut
        // down to it. With a corner at 100 and a segment from 128, a part from 30 starts 100 + 30
        // - 128 = 2 samples into the segment.
        for (size_t i = 0; i < index; ++i) {
            const CRectL& segment = fIterators[i].SegBounds();
            fIterators[i].CalcPixels(part.left + fCorners[i].x - segment.left,
                part.top + fCorners[i].y - segment.top, part.Width(), part.Height());
        }
        return operation(*this);
    }
    CPixIterator& iterator = fIterators[index];
    const CPointL corner = fCorners[index];
    iterator.SetRequest(Moved(part, corner));
    while (iterator.Next_LRTB(true)) {
        // Subtracting the corner makes the segment relative again: 128 becomes 28 for a corner at
        // 100. A false result ends the loops of all levels.
        if (!ScanFrom(index + 1, Moved(iterator.SegBounds(), { -corner.x, -corner.y }), operation))
            return false;
    }
    return true;
}

} // namespace Teskar
