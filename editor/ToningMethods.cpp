#include "editor/ToningMethods.h"

#include "editor/LightCurve.h"
#include "editor/LightHistogram.h"
#include "editor/LocalBase.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>
#include <vector>

namespace editor {

namespace {

/// Middle grey on a screen, in stops relative to white.
constexpr float kMiddleGray = -2.4f;

/// The range of a picture's brightness, in stops.
struct Range {
    explicit Range(const LightHistogram& histogram)
        : dark(histogram.Below(0.005))
        , middle(histogram.Below(0.5))
        , light(histogram.Below(0.995)) // ignores a few lamps and reflections
    {
    }

    float dark, middle, light;
};

/// Rolls light off towards white instead of clipping it. It reaches pure white at `white`.
float Bend(float light, float white)
{
    return light * (1 + light / (white * white)) / (1 + light);
}

/// For methods that only depend on the brightness of a pixel.
class ToneByLight : public ToningMethod {
public:
    template <class Tone>
    ToneByLight(int width, Tone tone)
        : fWidth(width)
        , fGain([&](float light) { return tone(light) / std::max(light, std::numeric_limits<float>::min()); })
    {
    }

    void ToneRow(int, Color* row) const override
    {
        for (int x = 0; x < fWidth; ++x)
            row[x] = row[x] * fGain(row[x].Light());
    }

private:
    int fWidth;
    LightCurve fGain;
};

/// Compresses the range, most strongly in the highlights, until the midtones are bright enough.
std::unique_ptr<ToningMethod> CompressHighlights(const Radiance& picture)
{
    const Range range{ LightHistogram(picture) };
    const auto press
        = [](float light, float strength) { return std::log1p(strength * light) / std::log1p(strength); };
    const float middle = std::exp2(range.middle - range.light);
    float strength = 0.1f;
    while (strength < 1000 && press(middle, strength) < std::exp2(kMiddleGray))
        strength *= 1.1f;
    const float white = std::exp2(range.light);
    return std::make_unique<ToneByLight>(
        picture.width, [=](float light) { return press(light / white, strength); });
}

/// Simulates a longer or shorter exposure of a camera.
std::unique_ptr<ToningMethod> Expose(const Radiance& picture, float exposure, float gamma)
{
    constexpr float kMaximumOverWhite = 3.5f;
    const Range range{ LightHistogram(picture) };
    const float overWhite = std::clamp(range.light - range.middle + kMiddleGray, 0.0f, kMaximumOverWhite);
    const float white = std::exp2(overWhite);
    const float scale = std::exp2(exposure + overWhite - range.light);
    const float power = 1 / std::clamp(gamma, 0.01f, 100.0f);
    return std::make_unique<ToneByLight>(
        picture.width, [=](float light) { return std::pow(Bend(light * scale, white), power); });
}

/// Gives each brightness as much of the result's range as it takes up in the picture.
std::unique_ptr<ToningMethod> EqualizeHistogram(const Radiance& picture)
{
    const LightHistogram histogram(picture);
    const Range range(histogram);
    const float screenStops = std::min(6.5f, (range.light - range.dark) * 1.3f);
    const auto first = histogram.Counts().begin();
    std::vector<double> shares(first, first + LightCurve::Step(std::exp2(range.light)) + 1);
    // Otherwise, large uniform areas would take range away from all others, and show their noise.
    double total = 0;
    for (int round = 0; round < 5; ++round) {
        total = std::accumulate(shares.begin(), shares.end(), 0.0);
        for (double& part : shares)
            part = std::min(part, total / (screenStops * LightCurve::kStepsPerStop));
    }
    total = std::accumulate(shares.begin(), shares.end(), std::numeric_limits<double>::min());
    std::vector<float> tones;
    double sum = 0;
    for (const double part : shares) {
        tones.push_back(float(std::exp2((sum / total - 1) * screenStops)));
        sum += part;
    }
    return std::make_unique<ToneByLight>(picture.width,
        [&](float light) { return tones[std::min(size_t(LightCurve::Step(light)), tones.size() - 1)]; });
}

/// Compresses large differences in brightness and keeps small ones, so that both shadows and highlights show
/// detail.
class LocalAdaptation : public ToningMethod {
public:
    LocalAdaptation(const Radiance& picture, const host::ToningVars& vars)
        : LocalAdaptation(picture, vars, Range(LightHistogram(picture)))
    {
    }

    void ToneRow(int y, Color* row) const override
    {
        std::vector<float> stops(static_cast<size_t>(fWidth));
        std::vector<float> base(static_cast<size_t>(fWidth));
        for (int x = 0; x < fWidth; ++x)
            stops[x] = fStops(row[x].Light());
        fBase.ReadRow(y, stops.data(), base.data());
        for (int x = 0; x < fWidth; ++x) {
            const float light = row[x].Light();
            if (light > 0)
                row[x] = Saturate(row[x] * (1 / light)) * Tone(base[x], stops[x] - base[x]);
        }
    }

private:
    static constexpr float kFull = 100;
    static constexpr float kStopsPerLog = 1.442695f;

    LocalAdaptation(const Radiance& picture, const host::ToningVars& vars, const Range& range)
        : fWidth(picture.width)
        // Keeps nearly black pixels from affecting their surroundings.
        , fStops([&](float light) { return std::max(std::log2(light), range.dark - 3); })
        , fBase(picture.width, picture.height,
              { std::clamp(vars.radius, 1.0f, float(std::max(picture.width, picture.height))),
                  std::max(vars.threshold, 0.01f) * kStopsPerLog, vars.smooth ? 2 : 1 },
              [&](int y, float* stops) {
                  for (int x = 0; x < fWidth; ++x)
                      stops[x] = fStops(picture.At(int64_t(y) * fWidth + x).Light());
              })
        , fMiddle(range.middle)
        , fRange(Compression(range, vars.contrast))
        , fDetail(1 + vars.detail / kFull)
        , fShade(vars.shallow / kFull)
        , fHighlights(vars.highlights / kFull)
        , fSaturation(std::max(1 + vars.saturation / kFull, 0.0f))
        , fVibrance(vars.vibrance / kFull)
    {
        // The highlights should be bright in the result, too, but not washed out. Clouds need some headroom.
        constexpr float kMinimumLight = 0;
        constexpr float kMaximumLight = 1.2f;
        constexpr float kHeadroom = 0.6f;
        const float light = (range.light - range.middle) * fRange + kMiddleGray;
        const float lift = std::clamp(std::clamp(light, kMinimumLight, kMaximumLight) - light, -1.5f, 2.0f);
        fWhite = std::exp2(std::max(light + lift + kHeadroom, 0.0f));
        fExposure = vars.brightness + kMiddleGray + lift;
    }

    /// The factor for the picture's range. At a contrast of 1, the range fits the screen; at 0, it is
    /// unchanged.
    static float Compression(const Range& range, float contrast)
    {
        constexpr float kScreenStops = 5.8f;
        const float excess = std::max((range.light - range.dark) / kScreenStops - 1, 0.0f);
        return 1 / std::max(1 + contrast * excess, 0.1f);
    }

    float Tone(float base, float detail) const
    {
        // Keeps black at black, however much the shadows are lifted.
        constexpr float kToe = 0.015f;
        const float shape = (base - fMiddle) * fRange;
        // From 0 in deep shadows to 1 in highlights
        const float place = 1 / (1 + std::exp2(-2 * shape));
        const float lift = fShade * (1 - place) + fHighlights * place;
        const float light = std::exp2(shape + detail * fDetail + lift + fExposure);
        return Bend(light, fWhite) * light / (light + kToe);
    }

    /// The colour must have a brightness of 1.
    Color Saturate(const Color& c) const
    {
        const float most = std::max({ c.red, c.green, c.blue });
        const float least = std::min({ c.red, c.green, c.blue });
        const float strength = fSaturation * (1 + fVibrance * least / most);
        const auto away = [=](float part) { return std::max(0.0f, 1 + (part - 1) * strength); };
        return { away(c.red), away(c.green), away(c.blue) };
    }

    int fWidth;
    LightCurve fStops;
    LocalBase fBase;
    float fMiddle;
    float fRange;
    float fDetail;
    float fShade;
    float fHighlights;
    float fSaturation;
    float fVibrance;
    float fWhite;
    float fExposure;
};

} // namespace

std::unique_ptr<ToningMethod> MakeToningMethod(const host::ToningVars& vars, const Radiance& picture)
{
    switch (vars.method) {
    case host::kHighlightCompression:
        return CompressHighlights(picture);
    case host::kExposureAndGamma:
        return Expose(picture, vars.exposure, vars.gamma);
    case host::kEqualizeHistogram:
        return EqualizeHistogram(picture);
    default:
        return std::make_unique<LocalAdaptation>(picture, vars);
    }
}

} // namespace editor
