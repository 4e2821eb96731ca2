#pragma once

#include "foundation/files/CFile.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Teskar {
class CMemoryPixmap;
}

namespace Project {

/// The file through which the host gets the merged picture: a portable float map with its rows from the top
/// down. Unless it is handed over, it goes away with this object.
class PTempFloatMap {
public:
    /// Makes a new file that only the user can read.
    PTempFloatMap(int32_t width, int32_t height);
    PTempFloatMap(const PTempFloatMap&) = delete;
    PTempFloatMap& operator=(const PTempFloatMap&) = delete;
    ~PTempFloatMap();

    const std::string& Path() const { return fFile.Ref().path; }

    /// Appends the rows of a 32-bit pixmap. Fewer than three colour planes make gray.
    void Append(const Teskar::CMemoryPixmap& rows, int32_t colourPlanes);
    /// Every row is there.
    void Finish();
    void HandOver() { fIsHandedOver = true; }

private:
    PTempFloatMap();
    void Write(const void* bytes, size_t count);

    Teskar::CFile fFile;
    int16_t fFork = -1;
    std::vector<float> fPixels;
    bool fIsHandedOver = false;
};

} // namespace Project
