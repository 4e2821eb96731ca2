/*
 * Blends 8-bit planes through a mask, with an image or a single colour on either side. The public
 * functions only choose the two sides, wrapping them with ImageRows or SolidRows, and Mix does the
 * work. The destination determines the size, so the mask and the images must cover its width and
 * height.
 */
#include "pixels/CompositeOps.h"

#include "foundation/CMemVector.h"
#include "pixels/PixelRows.h"

#include <algorithm>

namespace Teskar {

namespace {

// XORed with the mask: 255 turns 64 into 191, and 0 leaves it unchanged.
enum class EMask : uint8_t { Normal = 0, Inverted = 255 };

/// `front` and `back` return a row, indexed by x, for a plane and y.
template <typename Front, typename Back>
void Mix(int32_t planes, const CPixels& destination, const CPixels& mask, EMask kind, const uint8_t* table,
    Front front, Back back)
{
    // Copied, since the mask may be one of the planes that are written.
    CMemVector<uint8_t> coverage(size_t(std::max(destination.Width(), 0)));
    for (int32_t y = 0; y < destination.Height(); ++y) {
        std::copy_n(PixelRow<uint8_t>(mask, 0, y), coverage.size(), coverage.data());
        for (int32_t plane = 0; plane < planes; ++plane) {
            uint8_t* result = PixelRow<uint8_t>(destination, plane, y);
            const auto over = front(plane, y);
            const auto under = back(plane, y);
            for (int32_t x = 0; x < destination.Width(); ++x) {
                const int alpha = coverage[x] ^ int(kind);
                // Full and zero coverage take the sample directly. In between, the two weights add
                // up to 255: an alpha of 64 weighs the front by 64 and the back by 191.
                result[x] = alpha == 255 ? over[x]
                    : alpha == 0
                    ? under[x]
                    : uint8_t(table[alpha << 8 | over[x]] + table[(255 - alpha) << 8 | under[x]]);
            }
        }
    }
}

} // namespace

void Composite_8(int32_t planes, const CPixels& destination, const CPixels& source, const CPixels& mask,
    const uint8_t* table)
{
    // The destination is its own background: Mix reads each of its samples before overwriting it.
    Composite_8(planes, destination, destination, source, mask, table);
}

void Composite_8(int32_t planes, const CPixels& destination, const CPixels& background,
    const CPixels& foreground, const CPixels& mask, const uint8_t* table)
{
    Mix(planes, destination, mask, EMask::Normal, table, ImageRows(foreground), ImageRows(background));
}

void CompositeOnSolid_8(int32_t planes, const CPixels& destination, const CPixels& source,
    const CPixels& mask, const uint8_t* color, const uint8_t* table, bool invert)
{
    Mix(planes, destination, mask, invert ? EMask::Inverted : EMask::Normal, table, ImageRows(source),
        SolidRows(color));
}

void CompositeSolids_8(int32_t planes, const CPixels& destination, const CPixels& mask,
    const uint8_t* foreground, const uint8_t* background, const uint8_t* table)
{
    Mix(planes, destination, mask, EMask::Normal, table, SolidRows(foreground), SolidRows(background));
}

} // namespace Teskar
