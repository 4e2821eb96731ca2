#pragma once

#include "editor/Photograph.h"

#include <vector>

namespace editor {

class PhotographReader;

/// Takes the rows of a file in their stored order, and writes them to the planes of an upright photograph.
class PlaneWriter {
public:
    PlaneWriter(const PhotographReader&, int orientation, int depth);

    /// The buffer for the next row.
    std::byte* NextRow() { return fRow.data(); }
    void PlaceRow();

    Photograph Take() { return std::move(fPhotograph); }

private:
    template <class Sample> void Scatter(int rows);
    template <class Sample> void Turn(const Sample* band, Sample* target, int rows) const;

    int fWidth;
    int fHeight;
    bool fWiden;
    Photograph fPhotograph;
    std::vector<std::byte> fRow;

    // Distances within a plane, in samples: from its start to the file's first pixel, and from there to the
    // file's next pixel to the right and the one below.
    ptrdiff_t fOrigin = 0;
    ptrdiff_t fRight = 1;
    ptrdiff_t fDown = 0;

    /// Rows waiting to be rotated together, since rotating one at a time would touch a cache line for each
    /// pixel.
    std::vector<std::byte> fBand[3];
    int fBandRows = 1;
    int fPlaced = 0;
};

} // namespace editor
