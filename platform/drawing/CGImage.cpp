#include "platform/drawing/CGImage.h"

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

CGImage::~CGImage()
{
    fColorSpace->release();
}

CGImage* CGImageCreate(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo)
{
    if (bitsPerPixel != 8 && bitsPerPixel != 24 && bitsPerPixel != 32)
        return nullptr;
    const bool isGray = bitsPerPixel == 8;
    CGColorSpace* const space = colorSpace && !isGray ? static_cast<CGColorSpace*>(colorSpace->retain())
        : isGray                                      ? CGColorSpaceCreateDeviceGray()
                                                      : CGColorSpaceCreateDeviceRGB();
    auto* image = new CGImage(pixels, width, height, bitsPerPixel, rowBytes, space, alphaInfo);
    space->release();
    return image;
}

} // namespace platform
