#pragma once

#include "platform/NSObject.h"

#include <cstdint>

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

/// What the first byte of a 32-bit pixel means.
enum CGImageAlphaInfo {
    kCGImageAlphaNone = 0,
    kCGImageAlphaFirst = 4,
    kCGImageAlphaNoneSkipFirst = 6,
};

/// A picture over pixels that somebody else owns and keeps while it is used. They are read when it is
/// drawn.
class CGImage : public NSObject {
public:
    CGImage(const uint8_t* pixels, int width, int height, int bitsPerPixel, int64_t rowBytes,
        CGColorSpace* colorSpace, CGImageAlphaInfo alphaInfo);

    const uint8_t* pixels() const { return fPixels; }
    int width() const { return fWidth; }
    int height() const { return fHeight; }
    int bitsPerPixel() const { return fBitsPerPixel; }
    int64_t rowBytes() const { return fRowBytes; }
    CGColorSpace* colorSpace() const { return fColorSpace; }
    CGImageAlphaInfo alphaInfo() const { return fAlphaInfo; }

private:
    ~CGImage() override;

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

} // namespace platform
