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

/// What the first byte of a 32-bit pixel means, and the highest bit of a 16-bit one.
enum CGImageAlphaInfo {
    kCGImageAlphaNone = 0,
    kCGImageAlphaPremultipliedFirst = 2,
    kCGImageAlphaFirst = 4,
    kCGImageAlphaNoneSkipFirst = 6,
};

/// A picture, its top row first. Unless it has pixels of its own, they belong to somebody else who keeps
/// them while it is used, and are read when it is drawn.
class CGImage : public NSObject {
public:
    CGImage(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
        CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);
    /// Keeps the pixels itself.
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

/// Pixels of 8, 24 or 32 bits; null for others. Without a colour space the depth tells it.
CGImage* CGImageCreate(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
    CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);

/// The part of an image that lies in a rectangle, which counts from the top left pixel. Null when there is
/// none.
CGImage* CGImageCreateWithImageInRect(CGImage* image, const NSRect& rect);

} // namespace platform
