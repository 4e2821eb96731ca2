#pragma once

#include "foundation/files/CFile.h"

#include <cstdint>
#include <string>
#include <vector>

namespace Teskar {
class CMemoryPixmap;
}

namespace Project {

/// The file that passes the merged picture to the host: a portable float map with its rows from top to
/// bottom. The destructor deletes it unless it has been handed over.
class PTempFloatMap {
public:
    /// Creates a new file that only the user can read.
    PTempFloatMap(int32_t width, int32_t height);
    PTempFloatMap(const PTempFloatMap&) = delete;
    PTempFloatMap& operator=(const PTempFloatMap&) = delete;
    ~PTempFloatMap();

    const std::string& Path() const { return fFile.Ref().path; }

    /// Appends the rows of a 32-bit pixmap, as grey if there are fewer than three colour planes.
    void Append(const Teskar::CMemoryPixmap& rows, int32_t colorPlanes);
    /// Call this after the last row.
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
