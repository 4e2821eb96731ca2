#pragma once

#include "foundation/CRect.h"
#include "pixels/CPixIterator.h"

#include <functional>
#include <vector>

namespace Teskar {

class CPixScanner;

/// A pixel operation as an object.
class CScannerPixop {
public:
    virtual ~CScannerPixop() = default;

    /// Returns false to end the scan.
    virtual bool Execute(CPixScanner& scanner) = 0;
};

/// Runs a pixel operation over matching rectangles of several pixmaps, segment by segment. The operation gets
/// rectangles of equal size that each lie in a single tile, however the pixmaps are stored.
class CPixScanner {
public:
    using Operation = std::function<bool(CPixScanner& scanner)>;

    /// Adds a rectangle of a pixmap, clipped to the pixmap. Returns false without adding it if it is empty or
    /// differs in size from the first.
    bool Append(CPixmap& pixmap, const CRectL& area, int32_t firstPlane = 0, int32_t planeCount = -1);

    /// The operation returns false to end the scan.
    void Scan(const Operation& operation);
    void Scan(CScannerPixop& operation);

    // The current views, for the operation, in the order the pixmaps were added.
    const CPixels& View(size_t index) const { return fIterators[index].View(); }
    void Changed(size_t index) { fIterators[index].Changed(); }

private:
    bool ScanFrom(size_t index, const CRectL& part, const Operation& operation);

    std::vector<CPixIterator> fIterators;
    std::vector<CPointL> fCorners;
};

} // namespace Teskar
