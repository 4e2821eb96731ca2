/*
 * Loads PNG pictures into planar pixmaps and changes their opacity or brightness. Each setter
 * empties the icon, finds the data in a file or a resource and passes them to Decode, so a failed
 * load doesn't leave the previous picture behind. The pixels are in shared data: they are read
 * through Pixmap and altered through fData.Change.
 */
#include "graphics/CIcon.h"

#include "foundation/CContainer.h"
#include "foundation/files/CFile.h"
#include "foundation/files/CFilePort.h"
#include "foundation/files/CResourcePort.h"
#include "foundation/files/Paths.h"
#include "graphics/CPNGDecoder.h"
#include "pixels/CBlendTable.h"
#include "pixels/PlaneOps.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Teskar {

namespace {

// Grey or colour samples come first, so in both cases alpha is the last plane.
bool HasAlpha(const CMemoryPixmap& pixmap)
{
    return pixmap.GetPlanes() == 2 || pixmap.GetPlanes() == 4;
}

/// Searches the module's resources, then those of files opened earlier.
CResourcePort Resources()
{
    return { GetModuleResourcePort(), true };
}

} // namespace

// Copies the pixels themselves, so that a change to one icon's data doesn't show in another's.
CIconData::CIconData(const CIconData& other)
    : pixmap(other.pixmap ? std::make_unique<CMemoryPixmap>(*other.pixmap) : nullptr)
{
}

CIcon::CIcon(const CString& path)
{
    SetPath(path);
}

CIcon::CIcon(const CFile& file)
{
    SetFile(file);
}

CIcon::CIcon(const char* name)
    : CIcon(kPNGType, name)
{
}

CIcon::CIcon(int16_t id)
    : CIcon(kPNGType, id)
{
}

CIcon::CIcon(uint32_t type, const char* name)
{
    SetName(type, name);
}

CIcon::CIcon(uint32_t type, int16_t id)
{
    SetID(type, id);
}

bool CIcon::SetPath(const CString& path)
{
    Clear();
    CFile file;
    return PathToFile(path, file, EMissing::Fails) && SetFile(file);
}

bool CIcon::SetFile(const CFile& file)
{
    Clear();
    // Errors from opening and from decoding both become a false result here, whereas SetName and
    // SetID let decoding errors through.
    try {
        CFileContainer container(file, EFileAccess::Read, EFilePort::Data);
        Decode(container);
        return true;
    } catch (...) {
        return false;
    }
}

bool CIcon::SetName(uint32_t type, const char* name)
{
    Clear();
    CMemoryBlock data;
    if (!Resources().GetByName(data, type, name, true))
        return false;
    CBlockContainer container(data);
    Decode(container);
    return true;
}

bool CIcon::SetID(uint32_t type, int16_t id)
{
    Clear();
    CMemoryBlock data;
    if (!Resources().GetByID(data, type, id, true))
        return false;
    CBlockContainer container(data);
    Decode(container);
    return true;
}

void CIcon::Decode(CContainer& container)
{
    fData.Change().pixmap = CPNGDecoder().ContainerToPixmap(container);
}

void CIcon::Dim(double factor)
{
    if (!Pixmap() || !HasAlpha(*Pixmap()))
        return;
    CMemoryPixmap& pixmap = *fData.Change().pixmap;
    const double amount = std::round(factor * 255);
    CPixels alpha;
    pixmap.MakePixels(alpha, 0, 0, 0, 0, pixmap.GetPlanes() - 1, 1);
    // The range is checked before the conversion, which is undefined for doubles that don't fit. A
    // factor of 0.4 gives 102; negative factors and those from 1 upwards give 255.
    DimPix_8(alpha, CBlendTable::Get()->Pointer(), amount >= 0 && amount < 255 ? uint32_t(amount) : 255);
}

void CIcon::Darken(double factor)
{
    if (!Pixmap())
        return;
    CMemoryPixmap& pixmap = *fData.Change().pixmap;
    std::array<uint8_t, 256> table;
    // Adding 0.5 rounds to the nearest value: with a factor of 0.5, 255 becomes 128.
    for (int value = 0; value < 256; ++value)
        table[value] = uint8_t(int64_t(value * factor + 0.5));
    CPixels colors;
    // HasAlpha counts as 1 here, which leaves out the last plane and so keeps the transparency as
    // it was.
    pixmap.MakePixels(colors, 0, 0, 0, 0, 0, pixmap.GetPlanes() - HasAlpha(pixmap));
    MapLUT_8(colors, table.data());
}

} // namespace Teskar
