#pragma once

#include "foundation/CRect.h"
#include "graphics/CSharedData.h"
#include "pixels/CMemoryPixmap.h"

#include <cstdint>
#include <memory>

namespace Teskar {

class CContainer;
class CFile;
class CString;

struct CIconData {
    CIconData() = default;
    CIconData(const CIconData& other);

    /// Null if the icon is empty.
    std::unique_ptr<CMemoryPixmap> pixmap;
};

/// A small planar picture, read from PNG data in the module's resources or in a file. Copies are cheap and
/// independent. If the resource is missing or the file can't be read, the icon is empty. Damaged resources
/// throw.
class CIcon {
public:
    static constexpr uint32_t kPNGType = 'PNGf';

    CIcon() = default;
    explicit CIcon(const CString& path);
    explicit CIcon(const CFile& file);
    // From resources
    explicit CIcon(const char* name);
    explicit CIcon(int16_t id);
    CIcon(uint32_t type, const char* name);
    CIcon(uint32_t type, int16_t id);

    // Return whether the picture was found.
    bool SetPath(const CString& path);
    bool SetFile(const CFile& file);
    bool SetName(uint32_t type, const char* name);
    bool SetID(uint32_t type, int16_t id);
    bool SetPNGName(const char* name) { return SetName(kPNGType, name); }
    bool SetPNGID(int16_t id) { return SetID(kPNGType, id); }
    void Clear() { fData = {}; }

    const CMemoryPixmap* Pixmap() const { return fData->pixmap.get(); }
    int32_t Width() const { return Pixmap() ? Pixmap()->GetWidth() : 0; }
    int32_t Height() const { return Pixmap() ? Pixmap()->GetHeight() : 0; }
    CPointL Size() const { return { Width(), Height() }; }
    CRectL Bounds() const { return Pixmap() ? Pixmap()->Bounds() : CRectL(); }

    /// Makes the icon more transparent, if it has an alpha plane.
    void Dim(double factor);
    void Darken(double factor);

private:
    void Decode(CContainer& container);

    CSharedData<CIconData> fData;
};

} // namespace Teskar
