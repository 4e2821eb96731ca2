#pragma once

#include "platform/NSObject.h"

#include <array>
#include <cstdint>
#include <string_view>

namespace platform {

struct RGBColor {
    uint16_t red = 0;
    uint16_t green = 0;
    uint16_t blue = 0;

    friend bool operator==(const RGBColor&, const RGBColor&) = default;
};

/// Eight rows of eight bits, the top one first.
struct Pattern {
    std::array<uint8_t, 8> pat{};

    friend bool operator==(const Pattern&, const Pattern&) = default;
};

/// A colour with red, green, blue and opacity from 0 to 1. Colours returned by functions exist at least until
/// the innermost pool is drained.
class NSColor : public NSObject {
public:
    NSColor(double red, double green, double blue, double alpha);

    static NSColor* colorWithCalibratedRed(double red, double green, double blue, double alpha);
    static NSColor* colorWithDeviceRed(double red, double green, double blue, double alpha);
    static NSColor* whiteColor();
    static NSColor* blackColor();
    static NSColor* clearColor();

    double redComponent() const { return fRed; }
    double greenComponent() const { return fGreen; }
    double blueComponent() const { return fBlue; }
    double alphaComponent() const { return fAlpha; }

    // Set the colours of the current context. Without one, they have no effect.
    void set() const;
    void setFill() const;
    void setStroke() const;

private:
    double fRed;
    double fGreen;
    double fBlue;
    double fAlpha;
};

/// Named colours. The only list is "System", with the colours of controls.
class NSColorList : public NSObject {
public:
    /// Null for any other list.
    static NSColorList* colorListNamed(std::string_view name);

    /// Null for an unknown name.
    NSColor* colorWithKey(std::string_view name) const;
};

} // namespace platform
