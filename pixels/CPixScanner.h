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

    /// Answers false to end the scan.
    virtual bool Execute(CPixScanner& scanner) = 0;
};

/// Runs one pixel operation over matching rectangles of several pixmaps, segment by segment, so that the
/// operation sees rectangles of one size that lie in one tile of each, whatever holds the pixels.
class CPixScanner {
public:
    using Operation = std::function<bool(CPixScanner& scanner)>;

    /// Adds a rectangle of a pixmap, cut to the pixmap. An empty one, or one that differs in size from the
    /// first, isn't added, and the answer is false.
    bool Append(CPixmap& pixmap, const CRectL& area, int32_t firstPlane = 0, int32_t planeCount = -1);

    /// The operation answers false to end the scan.
    void Scan(const Operation& operation);
    void Scan(CScannerPixop& operation);

    // For the operation: the pixmaps in the order in which they were added.
    const CPixels& View(size_t index) const { return fIterators[index].View(); }
    void Changed(size_t index) { fIterators[index].Changed(); }

private:
    bool ScanFrom(size_t index, const CRectL& part, const Operation& operation);

    std::vector<CPixIterator> fIterators;
    std::vector<CPointL> fCorners;
};

} // namespace Teskar
