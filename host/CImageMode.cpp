/*
 * Looks up the pixel format of an image mode in a fixed table.
 */
#include "host/CImageMode.h"

#include <cstddef>
#include <iterator>

namespace Teskar {

namespace {

// A mode's number is its position here, so entries can't be moved or removed.
constexpr CImageMode kModes[] = {
    { 1, 1, 4, true, false, true },
    { 1, 8, 4, true, false, true },
    { 1, 8, 0, true, true, false },
    { 3, 8, 0, true, true, false },
    { 4, 8, 2, false, true, false },
    { 3, 8, 5, false, true, false },
    { 3, 8, 1, false, true, false },
    { 1, 8, 4, true, false, true },
    { 1, 8, 4, true, false, true },
    { 3, 8, 3, false, true, false },
    { 1, 16, 4, false, false, true },
    { 3, 16, 0, false, true, false },
    { 3, 16, 3, false, true, false },
    { 4, 16, 2, false, true, false },
    { 1, 16, 4, false, false, true },
    { 1, 16, 4, false, false, true },
};
constexpr CImageMode kUnknownMode{ 1, 8, 0, false, false, false };

} // namespace

const CImageMode& CImageMode::At(int32_t mode)
{
    // The sign is tested before the conversion to size_t. Mode -1, which
    // CTamrishFilter::GetImageMode returns without a record, gets the fallback.
    return mode >= 0 && size_t(mode) < std::size(kModes) ? kModes[mode] : kUnknownMode;
}

} // namespace Teskar
