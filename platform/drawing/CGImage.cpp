/*
 * Wraps pixel memory with its size, depth, row stride and colour space, without copying it.
 * CGImageCreate points at the caller's bytes, and CGImageCreateWithImageInRect makes a smaller
 * image that points into the same memory. Reference counts keep this valid: an image holds its
 * colour space, and a part also holds the image it came from, until the destructor releases them.
 */
#include "platform/drawing/CGImage.h"

#include <algorithm>
#include <cmath>

namespace platform {

CGColorSpace* CGColorSpaceCreateDeviceRGB()
{
    return new CGColorSpace(CGColorSpace::Model::RGB);
}

CGColorSpace* CGColorSpaceCreateDeviceGray()
{
    return new CGColorSpace(CGColorSpace::Model::Gray);
}

CGImage::CGImage(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo)
    : fPixels(pixels)
    , fWidth(width)
    , fHeight(height)
    , fBitsPerPixel(bitsPerPixel)
    , fRowBytes(rowBytes)
    , fColorSpace(colorSpace)
    , fAlphaInfo(alphaInfo)
{
    fColorSpace->retain();
}

CGImage::CGImage(std::vector<uint8_t> pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo)
    : CGImage(nullptr, width, height, bitsPerPixel, rowBytes, colorSpace, alphaInfo)
{
    // The delegated constructor stored null, because fPixels must point into this object's own
    // vector, which is only filled here.
    fOwnPixels = std::move(pixels);
    fPixels = fOwnPixels.data();
}

CGImage::~CGImage()
{
    fColorSpace->release();
    if (fWhole)
        fWhole->release();
}

CGImage* CGImageCreate(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo)
{
    if (bitsPerPixel != 8 && bitsPerPixel != 24 && bitsPerPixel != 32)
        return nullptr;
    const bool isGray = bitsPerPixel == 8;
    // `space` holds a reference of its own, either retained or new, so that the release below fits
    // both cases. Grey images ignore the caller's colour space.
    CGColorSpace* const space = colorSpace && !isGray ? static_cast<CGColorSpace*>(colorSpace->retain())
        : isGray                                      ? CGColorSpaceCreateDeviceGray()
                                                      : CGColorSpaceCreateDeviceRGB();
    auto* image = new CGImage(pixels, width, height, bitsPerPixel, rowBytes, space, alphaInfo);
    space->release();
    return image;
}

CGImage* CGImageCreateWithImageInRect(CGImage* image, const NSRect& rect)
{
    // Edges are rounded outwards and clamped to the image: x = 1.2 with a width of 2.5 ends at
    // 3.7, so columns 1 to 3 are kept.
    const auto from
        = [](double edge, int size) { return int(std::clamp(std::floor(edge), 0.0, double(size))); };
    const auto to = [](double edge, int size) { return int(std::clamp(std::ceil(edge), 0.0, double(size))); };
    const int left = from(rect.origin.x, image->fWidth);
    const int top = from(rect.origin.y, image->fHeight);
    const int right = to(rect.origin.x + rect.size.width, image->fWidth);
    const int bottom = to(rect.origin.y + rect.size.height, image->fHeight);
    if (left >= right || top >= bottom)
        return nullptr;
    const uint8_t* first
        = image->fPixels + top * image->fRowBytes + int64_t(left) * (image->fBitsPerPixel / 8);
    // The stride stays that of the whole image, since the part's rows are still that far apart in
    // memory.
    auto* part = new CGImage(first, right - left, bottom - top, image->fBitsPerPixel, image->fRowBytes,
        image->fColorSpace, image->fAlphaInfo);
    part->fWhole = static_cast<CGImage*>(image->retain());
    return part;
}

} // namespace platform
