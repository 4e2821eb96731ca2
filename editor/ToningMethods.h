#pragma once

#include "host/HostProtocol.h"

#include <algorithm>
#include <cstdint>
#include <limits>
#include <memory>

namespace editor {

/// A colour in linear light, where 1 is white.
struct Color {
    float red, green, blue;

    float Light() const { return 0.3f * red + 0.59f * green + 0.11f * blue; }
    friend Color operator*(const Color& c, float factor)
    {
        return { c.red * factor, c.green * factor, c.blue * factor };
    }
};

/// A merged picture. Samples that are negative or not a number count as 0.
struct Radiance {
    int width;
    int height;
    const float* const* planes;

    Color At(int64_t pixel) const
    {
        return { Valid(planes[0][pixel]), Valid(planes[1][pixel]), Valid(planes[2][pixel]) };
    }

private:
    static float Valid(float sample)
    {
        return sample > 0 ? std::min(sample, std::numeric_limits<float>::max() / 4) : 0;
    }
};

/// Analyses the whole picture, and then tones it row by row, in any order.
class ToningMethod {
public:
    virtual ~ToningMethod() = default;

    /// Replaces a row of the picture with its toned colours.
    virtual void ToneRow(int y, Color* row) const = 0;
};

std::unique_ptr<ToningMethod> MakeToningMethod(const host::ToningVars& vars, const Radiance& picture);

} // namespace editor
