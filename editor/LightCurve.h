#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <limits>
#include <vector>

namespace editor {

/// A function of light, stored as a table with 128 steps per stop and interpolated linearly. That is more
/// precise than 16 bits can show, and much faster than calculating the function for each pixel.
class LightCurve {
public:
    template <class Function> explicit LightCurve(Function function)
    {
        fValues.reserve(kSteps + 1);
        for (int step = 0; step < kSteps; ++step)
            fValues.push_back(function(Start(step)));
        fValues.push_back(fValues.back());
    }

    /// `light` must be finite and not negative.
    float operator()(float light) const
    {
        constexpr uint32_t kWithin = (1u << kShift) - 1;
        const float* const value = &fValues[size_t(Step(light))];
        const float part = float(std::bit_cast<uint32_t>(light) & kWithin) / (1u << kShift);
        return value[0] + (value[1] - value[0]) * part;
    }

    /// The step that contains an amount of light, and the lowest light in a step.
    static int Step(float light) { return int(std::bit_cast<uint32_t>(light) >> kShift); }
    static float Start(int step) { return std::bit_cast<float>(uint32_t(step) << kShift); }

    static constexpr int kStepsPerStop = 128;
    static constexpr int kSteps = 255 * kStepsPerStop;

private:
    static_assert(std::numeric_limits<float>::is_iec559);
    /// A step's number consists of a float's exponent and the first 7 bits of its mantissa.
    static constexpr int kShift = 16;

    std::vector<float> fValues;
};

} // namespace editor
