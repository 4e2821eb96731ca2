#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <vector>

namespace platform {

class CGColorSpace : public NSObject {
public:
    enum class Model { RGB, Gray };

    explicit CGColorSpace(Model model)
        : fModel(model)
    {
    }

    Model model() const { return fModel; }

private:
    Model fModel;
};

CGColorSpace* CGColorSpaceCreateDeviceRGB();
CGColorSpace* CGColorSpaceCreateDeviceGray();

/// The meaning of the first byte of a 32-bit pixel, or the highest bit of a 16-bit one.
enum CGImageAlphaInfo {
    kCGImageAlphaNone = 0,
    kCGImageAlphaPremultipliedFirst = 2,
    kCGImageAlphaFirst = 4,
    kCGImageAlphaNoneSkipFirst = 6,
};

/// An image, starting with the top row. Unless it owns its pixels, the caller must keep them while the image
/// is in use; they are read when it is drawn.
class CGImage : public NSObject {
public:
    CGImage(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
        CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);
    /// Owns the pixels.
    CGImage(std::vector<uint8_t> pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
        CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);

    const uint8_t* pixels() const { return fPixels; }
    int width() const { return fWidth; }
    int height() const { return fHeight; }
    int bitsPerPixel() const { return fBitsPerPixel; }
    int64_t rowBytes() const { return fRowBytes; }
    CGColorSpace* colorSpace() const { return fColorSpace; }
    CGImageAlphaInfo alphaInfo() const { return fAlphaInfo; }

private:
    friend CGImage* CGImageCreateWithImageInRect(CGImage* image, const NSRect& rect);

    ~CGImage() override;

    std::vector<uint8_t> fOwnPixels;
    CGImage* fWhole = nullptr;
    const uint8_t* fPixels;
    int fWidth;
    int fHeight;
    int fBitsPerPixel;
    int64_t fRowBytes;
    CGColorSpace* fColorSpace;
    CGImageAlphaInfo fAlphaInfo;
};

/// Pixels can have 8, 24 or 32 bits; returns null for others. If the colour space is null, it is derived from
/// the depth.
CGImage* CGImageCreate(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);

/// The part of an image inside a rectangle, which is relative to the top left pixel. Null if there is none.
CGImage* CGImageCreateWithImageInRect(CGImage* image, const NSRect& rect);

} // namespace platform
