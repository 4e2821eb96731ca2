#pragma once

#include <cstdint>

namespace platform {
struct RGBColor;
}

namespace Teskar {

class CStream;

/// A colour as a single number, 0xAARRGGBB. The top byte is kept, but drawing is always opaque.
class CColor {
public:
    constexpr CColor() = default;
    constexpr explicit CColor(uint32_t argb)
        : fValue(argb)
    {
    }
    constexpr CColor(uint32_t argb, bool)
        : fValue(argb)
    {
    }
    constexpr CColor(uint8_t red, uint8_t green, uint8_t blue)
        : fValue(PackRGB(red, green, blue))
    {
    }
    explicit CColor(const platform::RGBColor& color) { SetOSColor(color); }

    static constexpr uint32_t PackARGB(uint8_t top, uint8_t red, uint8_t green, uint8_t blue)
    {
        return uint32_t(top) << 24 | uint32_t(red) << 16 | uint32_t(green) << 8 | blue;
    }
    static constexpr uint32_t PackRGB(uint8_t red, uint8_t green, uint8_t blue)
    {
        return PackARGB(255, red, green, blue);
    }

    constexpr uint32_t Value() const { return fValue; }
    constexpr uint8_t Red() const { return uint8_t(fValue >> 16); }
    constexpr uint8_t Green() const { return uint8_t(fValue >> 8); }
    constexpr uint8_t Blue() const { return uint8_t(fValue); }

    void SetOSColor(const platform::RGBColor& color);
    void GetOSColor(platform::RGBColor& color) const;
    platform::RGBColor GetOSColor() const;

    CStream& PutStream(CStream& stream) const;
    CStream& GetStream(CStream& stream);

    friend constexpr bool operator==(const CColor&, const CColor&) = default;

private:
    uint32_t fValue = 0;
};

} // namespace Teskar
