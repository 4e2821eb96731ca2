#pragma once

#include "editor/Photograph.h"

#include <vector>

namespace editor {

class PhotographReader;

/// Takes a file's rows in their stored order and lays them into the planes of an upright photograph.
class PlaneWriter {
public:
    PlaneWriter(const PhotographReader&, int orientation, int depth);

    /// Where the next row is to be read to.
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

    // Distances in samples: from the plane's start to the place of the file's first pixel, and from
    // there to that of its right and its lower neighbour.
    ptrdiff_t fOrigin = 0;
    ptrdiff_t fRight = 1;
    ptrdiff_t fDown = 0;

    /// Rows that wait to be turned together, since one alone would touch a cache line for each pixel.
    std::vector<std::byte> fBand[3];
    int fBandRows = 1;
    int fPlaced = 0;
};

} // namespace editor
