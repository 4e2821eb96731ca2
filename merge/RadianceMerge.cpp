#include "merge/RadianceMerge.h"

#include "platform/Parallel.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <cmath>
#include <cstring>
#include <optional>
#include <utility>

// Vectors wider than the target processor supports are only returned by functions that are always inlined.
#pragma GCC diagnostic ignored "-Wpsabi"
#define INLINE [[gnu::always_inline]] inline

namespace Project {

namespace {

/// The number of pixels merged at a time, so that gaps can be filled while they are still in the cache
constexpr int64_t kRun = 4096;
/// Without a reference, a source is ignored at a pixel if none of its weights there exceeds this.
constexpr float kMinimumSum = 0.0001f;
/// The noise that a photograph can have in its shadows, relative to white.
constexpr float kNoise = 0.004f;
/// From this level on, a pixel can be burnt out, which means that there was at least that much light.
constexpr float kBurntOut = 230;

/// The values of neighbouring pixels, one in each lane of a register, or a plain number if there is only one
/// lane. With ordinary loops, the compiler doesn't keep the lookups and sums in registers.
template <int lanes> struct Vector {
    using Floats [[gnu::vector_size(4 * lanes)]] = float;
    using Masks [[gnu::vector_size(4 * lanes)]] = int32_t;
    using Pairs [[gnu::vector_size(4 * lanes)]] = double;
};
template <> struct Vector<1> {
    using Floats = float;
    using Masks = int32_t;
};

template <typename T> INLINE T Min(const T& a, const T& b)
{
    return a < b ? a : b;
}
template <typename T> INLINE T Max(const T& a, const T& b)
{
    return a > b ? a : b;
}
template <typename T> INLINE T Square(const T& a)
{
    return a * a;
}

/// The weight and radiance of a sample.
struct Level {
    float weight;
    float radiance;
};

/// Maps the levels of a source to weights and radiances.
template <typename Sample> class Levels;

template <> class Levels<uint8_t> {
public:
    Levels(const std::array<float, kLevels8>& weights, const std::vector<float>& radiance, float exposure)
    {
        for (int32_t k = 0; k < kLevels8; ++k)
            fPairs[k] = std::bit_cast<double>(Level{ weights[k], radiance[k] * exposure });
    }

    Level operator[](uint8_t sample) const { return std::bit_cast<Level>(fPairs[sample]); }
    static bool IsBright(uint8_t sample) { return sample > 128; }

    template <int lanes, typename Floats>
    INLINE void Find(const uint8_t* samples, Floats& weight, Floats& radiance) const
    {
        FindPairs<lanes>(samples, weight, radiance, std::make_index_sequence<lanes / 2>(),
            std::make_integer_sequence<int32_t, lanes>());
    }

private:
    template <int lanes, typename Floats, size_t... k, int32_t... lane>
    INLINE void FindPairs(const uint8_t* samples, Floats& weight, Floats& radiance, std::index_sequence<k...>,
        std::integer_sequence<int32_t, lane...>) const
    {
        // In this order, one shuffle extracts the weights and another the radiances.
        using Pairs = typename Vector<lanes>::Pairs;
        const Pairs a{ fPairs[samples[k / 2 * 4 + k % 2]]... };
        const Pairs b{ fPairs[samples[k / 2 * 4 + k % 2 + 2]]... };
        constexpr auto weightAt
            = [](int32_t at) { return at / 4 * 4 + at % 2 * 2 + (at % 4 < 2 ? 0 : lanes); };
        weight = __builtin_shufflevector(Floats(a), Floats(b), weightAt(lane)...);
        radiance = __builtin_shufflevector(Floats(a), Floats(b), (weightAt(lane) + 1)...);
    }

    /// Weight and radiance are packed into a double, so that a single load gets both.
    std::array<double, kLevels8> fPairs;
};

template <> class Levels<uint16_t> {
public:
    Levels(const std::array<float, kLevels8>& weights, const std::vector<float>& radiance, float exposure)
        : fRadiance(radiance.data())
        , fExposure(exposure)
    {
        std::copy(weights.begin(), weights.end(), fWeights.begin());
        fWeights.back() = weights.back();
    }

    Level operator[](uint16_t sample) const { return { Weight(sample), Radiance(sample) * fExposure }; }
    static bool IsBright(uint16_t sample) { return sample > 16384; }

    template <int lanes, typename Floats>
    INLINE void Find(const uint16_t* samples, Floats& weight, Floats& radiance) const
    {
        FindEach(samples, weight, radiance, std::make_index_sequence<lanes>());
    }

private:
    static int32_t Clamp(uint16_t sample) { return std::min<int32_t>(sample, kLevels16 - 1); }
    float Weight(uint16_t sample) const { return fWeights[Clamp(sample) >> 7]; }
    float Radiance(uint16_t sample) const { return fRadiance[Clamp(sample)]; }

    template <typename Floats, size_t... k>
    INLINE void FindEach(
        const uint16_t* samples, Floats& weight, Floats& radiance, std::index_sequence<k...>) const
    {
        weight = Floats{ Weight(samples[k])... };
        radiance = Floats{ Radiance(samples[k])... } * fExposure;
    }

    /// One for every 128 levels, and one for white, which is just above them
    std::array<float, kLevels8 + 1> fWeights;
    const float* fRadiance;
    float fExposure;
};

template <typename Sample, size_t planes> class Merger {
public:
    explicit Merger(const PMerge& merge)
        : fMerge(merge)
    {
        for (size_t s = 0; s < merge.sources.size(); ++s) {
            const float exposure = ExposureFactor(merge.sources[s]);
            fLevels.emplace_back(merge.tables.weights[s], merge.tables.radiance, exposure);
            fNoise.push_back(kNoise * merge.tables.radiance.back() * exposure);
            auto& samples = fSamples.emplace_back();
            for (size_t c = 0; c < planes; ++c)
                samples[c] = reinterpret_cast<const Sample*>(merge.planes[s][c]);
        }
        if (merge.reference >= 0) {
            const auto& source = merge.sources[merge.reference];
            std::array<float, kLevels8> positions;
            for (int32_t k = 0; k < kLevels8; ++k)
                positions[k] = std::min(float(k) / kBurntOut, 1.0f);
            fReference.emplace(positions, merge.tables.radiance, ExposureFactor(source));
        }
    }

    void Run(int64_t first, int64_t last) const
    {
        if (!(fReference ? MergeWidest<true>(first, last) : MergeWidest<false>(first, last)))
            FillGaps(first, last);
    }

private:
    /// What the reference tells about a group of pixels.
    template <int lanes> struct Expected {
        /// How much it counts: 1, but less where only some of its colours are burnt out
        typename Vector<lanes>::Floats share;
        /// The range in which the radiance can be; the inverse is 0 if there is no upper limit.
        typename Vector<lanes>::Floats least[planes];
        typename Vector<lanes>::Floats inverseMost[planes];
        /// How far another source can be outside it
        typename Vector<lanes>::Floats tolerance;
    };

    template <int lanes, typename Floats>
    INLINE static void Find(
        const Levels<Sample>& levels, const Sample* samples, Floats& weight, Floats& radiance)
    {
        if constexpr (lanes == 1) {
            const Level level = levels[*samples];
            weight = level.weight;
            radiance = level.radiance;
        } else {
            levels.template Find<lanes>(samples, weight, radiance);
        }
    }

    template <int lanes> INLINE void ReadReference(int64_t pixel, Expected<lanes>& expected) const
    {
        using Floats = typename Vector<lanes>::Floats;
        const Floats one = Floats{} + 1;
        const float noise = fNoise[fMerge.reference];
        Floats position[planes];
        Floats lowest = one;
        Floats highest{};
        for (size_t c = 0; c < planes; ++c) {
            Floats radiance;
            Find<lanes>(*fReference, fSamples[fMerge.reference][c] + pixel, position[c], radiance);
            // The upper limit disappears gradually; otherwise, there would be edges in clear skies.
            const Floats certainty = Min(8 * (1 - position[c]), one);
            expected.least[c] = radiance - noise;
            expected.inverseMost[c] = certainty / (radiance + noise);
            lowest = Min(lowest, certainty);
            highest = Max(highest, certainty);
        }
        // Where others provide a burnt-out colour, the rest comes from them, too, or the hue would change.
        expected.share = Max(1 - (highest - lowest), Floats{} + 0.05f);
        Floats luminance = position[0];
        if constexpr (planes == 3)
            luminance = 0.3f * position[0] + 0.59f * position[1] + 0.11f * position[2];
        const Floats deviation
            = luminance <= 0.85f ? 0.04f + 0.12f * (1 - luminance) : 0.058f + 0.68f * (luminance - 0.85f);
        expected.tolerance = Square(deviation);
    }

    /// The factor that reduces a source's weight where it disagrees with the reference. Its light is limited
    /// to what the reference allows, if that counts; otherwise, there would be edges in dark clothes.
    template <int lanes, typename Floats>
    INLINE static void WeightAdjust(
        const Expected<lanes>& expected, Floats (&radiance)[planes], float noise, Floats& factor)
    {
        const Floats one = Floats{} + 1;
        Floats ratio = one;
        for (size_t c = 0; c < planes; ++c) {
            const Floats excess = Max((radiance[c] - noise) * expected.inverseMost[c], one);
            ratio = Max(expected.least[c] / (radiance[c] + noise), Max(excess, ratio));
            radiance[c] /= 1 + expected.share * (excess - 1);
        }
        // Bright things show through even with little weight, so it falls faster for large differences.
        const Floats difference = Square(ratio - 1);
        factor = expected.tolerance / (difference + 2 * difference * Square(difference) + expected.tolerance);
    }

    /// Merges as many pixels as there are lanes. Where no source has any weight, the result is 0 / 0.
    template <bool ghosts, int lanes>
    INLINE void MergePixels(int64_t pixel, typename Vector<lanes>::Masks& gaps) const
    {
        using Floats = typename Vector<lanes>::Floats;
        [[maybe_unused]] Expected<lanes> expected;
        if constexpr (ghosts)
            ReadReference(pixel, expected);

        Floats radianceSum[planes]{};
        Floats weightSum[planes]{};
        for (size_t s = 0; s < fLevels.size(); ++s) {
            Floats weight[planes];
            Floats radiance[planes];
            for (size_t c = 0; c < planes; ++c)
                Find<lanes>(fLevels[s], fSamples[s][c] + pixel, weight[c], radiance[c]);
            if constexpr (ghosts) {
                Floats factor = expected.share;
                if (int32_t(s) != fMerge.reference)
                    WeightAdjust(expected, radiance, fNoise[s], factor);
                for (Floats& w : weight)
                    w *= factor;
            }
            Floats largest = weight[0];
            for (size_t c = 1; c < planes; ++c)
                largest = Max(largest, weight[c]);
            for (size_t c = 0; c < planes; ++c) {
                Floats w = Max(weight[c], 0.05f * largest);
                if constexpr (!ghosts)
                    w = largest > kMinimumSum ? w : Floats{};
                radianceSum[c] += radiance[c] * w;
                weightSum[c] += w;
            }
        }
        for (size_t c = 0; c < planes; ++c) {
            const Floats result = radianceSum[c] / weightSum[c];
            std::memcpy(fMerge.result[c] + pixel, &result, sizeof result);
            gaps |= result != result;
        }
    }

    /// Returns whether there is a usable source for every pixel.
    template <bool ghosts, int lanes> INLINE bool Merge(int64_t first, int64_t last) const
    {
        typename Vector<lanes>::Masks gaps{};
        int32_t gap = 0;
        int64_t pixel = first;
        for (; pixel + lanes <= last; pixel += lanes)
            MergePixels<ghosts, lanes>(pixel, gaps);
        for (; pixel < last; ++pixel)
            MergePixels<ghosts, 1>(pixel, gap);
        for (int32_t k = 0; k < lanes; ++k)
            gap |= gaps[k];
        return gap == 0;
    }

#ifdef __x86_64__
    template <bool ghosts> [[gnu::target("avx2")]] bool MergeAvx2(int64_t first, int64_t last) const
    {
        return Merge<ghosts, 8>(first, last);
    }
#endif

    template <bool ghosts> bool MergeWidest(int64_t first, int64_t last) const
    {
#ifdef __x86_64__
        if (__builtin_cpu_supports("avx2"))
            return MergeAvx2<ghosts>(first, last);
#endif
        return Merge<ghosts, 4>(first, last);
    }

    void FillGaps(int64_t first, int64_t last) const
    {
        for (int64_t pixel = first; pixel < last; ++pixel) {
            if (std::isnan(fMerge.result[0][pixel]))
                FillGap(pixel);
        }
    }

    /// Uses half the radiance of the darkest source, or the mean of the two sources between which the pixel
    /// crosses the middle of the range.
    void FillGap(int64_t pixel) const
    {
        std::array<float, planes> radiance{};
        for (size_t s = 0; s < fLevels.size(); ++s) {
            Sample trusted = 0;
            float largest = -1;
            for (const Sample* samples : fSamples[s]) {
                const float weight = fLevels[s][samples[pixel]].weight;
                if (weight > largest) {
                    largest = weight;
                    trusted = samples[pixel];
                }
            }
            const bool bright = Levels<Sample>::IsBright(trusted);
            for (size_t c = 0; c < planes; ++c)
                radiance[c] = (bright ? 0 : radiance[c]) + 0.5f * fLevels[s][fSamples[s][c][pixel]].radiance;
            if (!bright)
                break;
        }
        for (size_t c = 0; c < planes; ++c)
            fMerge.result[c][pixel] = radiance[c];
    }

    const PMerge& fMerge;
    std::vector<Levels<Sample>> fLevels;
    std::vector<std::array<const Sample*, planes>> fSamples;
    /// The reference again, but the weights are the positions of its levels between black and burnt out
    std::optional<Levels<Sample>> fReference;
    /// The noise of each source, as radiance
    std::vector<float> fNoise;
};

template <typename Sample, size_t planes>
void MergeAll(const PMerge& merge, const std::function<void()>& progress)
{
    const Merger<Sample, planes> merger(merge);
    const int64_t tenth = std::max<int64_t>(1, merge.area / 10);
    int64_t reported = 0;
    std::atomic<int64_t> next = 0;
    std::atomic<int64_t> done = 0;
    std::atomic<bool> isEnded = false;
    const auto report = [&] {
        for (; progress && reported + tenth <= done; reported += tenth)
            progress();
    };
    const int64_t runs = (merge.area + kRun - 1) / kRun;
    platform::InParallel(int(runs), [&](int share, int) {
        for (int64_t first; !isEnded && (first = next.fetch_add(kRun)) < merge.area;) {
            const int64_t last = std::min(first + kRun, merge.area);
            merger.Run(first, last);
            done += last - first;
            if (share != 0)
                continue;
            // The first thread is the caller's.
            try {
                report();
            } catch (...) {
                isEnded = true;
                throw;
            }
        }
    });
    report();
}

template <typename Sample> void MergePlanes(const PMerge& merge, const std::function<void()>& progress)
{
    switch (merge.result.size()) {
    case 1:
        return MergeAll<Sample, 1>(merge, progress);
    case 3:
        return MergeAll<Sample, 3>(merge, progress);
    case 4:
        return MergeAll<Sample, 4>(merge, progress);
    }
}

} // namespace

void MergeRadiance(const PMerge& merge, const std::function<void()>& progress)
{
    if (merge.sixteenBit)
        MergePlanes<uint16_t>(merge, progress);
    else
        MergePlanes<uint8_t>(merge, progress);
}

} // namespace Project
