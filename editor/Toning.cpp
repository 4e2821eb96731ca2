/*
 * Turns planes of linear light into 8- or 16-bit levels. A toning method, prepared from the whole
 * picture, tones one row at a time. Colours that are still too bright for the screen are then
 * desaturated, and a single light curve combines the sRGB encoding, the user's curve, the
 * profile's curve and the scaling to the sample type. Ranges of rows run in parallel: they share
 * the method and the curves, but write to separate parts of the destination.
 */
#include "editor/Toning.h"

#include "editor/LightCurve.h"
#include "editor/ToningCurve.h"
#include "editor/ToningMethods.h"
#include "platform/Parallel.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

namespace editor {

namespace {

/// Desaturates colours that are too bright for a screen, without changing their brightness.
Color FitScreen(const Color& c)
{
    const float most = std::max({ c.red, c.green, c.blue });
    if (most <= 1)
        return c;
    const float light = c.Light();
    if (light >= 1)
        return { 1, 1, 1 };
    // Brings the largest part to exactly 1. With a brightness of 0.5 and a largest part of 2,
    // `keep` is 0.5 / 1.5 = 1/3, and 2 becomes 0.5 + 1.5 / 3 = 1.
    const float keep = (1 - light) / (most - light);
    const auto pale = [=](float part) { return light + (part - light) * keep; };
    return { pale(c.red), pale(c.green), pale(c.blue) };
}

/// Converts linear light to sRGB levels.
float Encode(float light)
{
    return light <= 0.0031308f ? 12.92f * light : 1.055f * std::pow(light, 1 / 2.4f) - 0.055f;
}

/// Converts sRGB levels to those of a profile.
class ProfileCurve {
public:
    explicit ProfileCurve(const ColorProfile& profile)
    {
        if (profile != ColorProfile())
            fLevels = profile.LevelsForSrgb();
    }

    float operator()(float level) const
    {
        if (fLevels.empty())
            return level;
        const float place = std::clamp(level, 0.0f, 1.0f) * float(fLevels.size() - 1);
        // At a level of 1, `place` is the last index, and `before + 1` would be beyond the end
        // without this limit.
        const size_t before = std::min(size_t(place), fLevels.size() - 2);
        return std::lerp(fLevels[before], fLevels[before + 1], place - float(before));
    }

private:
    std::vector<float> fLevels;
};

} // namespace

template <class Sample>
void ToneMap(const host::ToningVars& vars, int width, int height, const float* const source[3],
    Sample* const destination[3], const ColorProfile& profile)
{
    const Radiance picture{ width, height, source };
    const auto method = MakeToningMethod(vars, picture);
    // The other methods get a curve without points, which returns levels unchanged.
    const ToningCurve curve(vars.method == host::kLocalAdaptation ? vars.curve : host::SplineCurve{});
    const ProfileCurve inProfile(profile);
    const LightCurve levels([&](float light) {
        // With the 0.5, the conversion to `Sample` rounds instead of truncating: in 8 bits, 0.25
        // gives 64.25 and so 64, and 1 gives 255.5 and so 255.
        return inProfile(curve(Encode(std::min(light, 1.0f)))) * std::numeric_limits<Sample>::max() + 0.5f;
    });
    // Extreme settings can result in any amount of light, or even NaN.
    const auto level = [&](float light) { return Sample(levels(std::max(0.0f, std::min(1.0f, light)))); };
    platform::InParallel(height, [&](int first, int last) {
        std::vector<Color> row(static_cast<size_t>(width));
        for (int y = first; y < last; ++y) {
            // Widened before multiplying, since the pixels of a very large picture can exceed the
            // range of `int`.
            const int64_t start = int64_t(y) * width;
            for (int x = 0; x < width; ++x)
                row[x] = picture.At(start + x);
            method->ToneRow(y, row.data());
            for (int x = 0; x < width; ++x) {
                const Color c = FitScreen(row[x]);
                destination[0][start + x] = level(c.red);
                destination[1][start + x] = level(c.green);
                destination[2][start + x] = level(c.blue);
            }
        }
    });
}

// The template is defined only here, so each sample type in use needs its own instantiation.
template void ToneMap(const host::ToningVars&, int, int, const float* const source[3],
    uint8_t* const destination[3], const ColorProfile&);
template void ToneMap(const host::ToningVars&, int, int, const float* const source[3],
    uint16_t* const destination[3], const ColorProfile&);

host::ToningVars DefaultToning()
{
    host::ToningVars vars{};
    vars.method = host::kLocalAdaptation;
    vars.gamma = 1;
    vars.radius = 16;
    vars.threshold = 0.5f;
    vars.contrast = 1;
    vars.smooth = 1;
    // `ToningCurve` only bends at inner points, so two points result in a straight line.
    vars.curve.count = 2;
    vars.curve.points[1] = { 255, 255 };
    vars.curve.continuity[0] = vars.curve.continuity[1] = 1;
    return vars;
}

} // namespace editor
