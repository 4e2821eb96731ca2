#include "merge/RadianceMerge.h"

#include "platform/Parallel.h"

#include <algorithm>
#include <atomic>
#include <bit>
#include <cmath>
#include <cstring>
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
    /// From this level on, a pixel can be burnt out, which means that there was at least that much light.
    static constexpr uint8_t kBurntOut = 230;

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
    static constexpr uint16_t kBurntOut = 128 * Levels<uint8_t>::kBurntOut;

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
        if (merge.reference >= 0)
            fInverseBurntOut = 1 / fLevels[merge.reference][Levels<Sample>::kBurntOut].radiance;
    }

    void Run(int64_t first, int64_t last) const
    {
        if (!(fMerge.reference >= 0 ? MergeWidest<true>(first, last) : MergeWidest<false>(first, last)))
            FillGaps(first, last);
    }

private:
    /// What the reference tells about a group of pixels.
    template <int lanes> struct Expected {
        /// The range in which the radiance can be; the inverse is 0 if there is no upper limit.
        typename Vector<lanes>::Floats least[planes];
        typename Vector<lanes>::Floats inverseMost[planes];
        /// How far another source can be outside it
        typename Vector<lanes>::Floats tolerance;
        /// The least light that a source that disagrees can contribute, and the most that any can
        typename Vector<lanes>::Floats lowest[planes];
        typename Vector<lanes>::Floats highest[planes];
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

    /// Starts the sums with the reference itself.
    template <int lanes, typename Floats>
    INLINE void ReadReference(int64_t pixel, Expected<lanes>& expected, Floats (&radianceSum)[planes],
        Floats (&weightSum)[planes]) const
    {
        const Floats one = Floats{} + 1;
        const float noise = fNoise[fMerge.reference];
        Floats weight[planes];
        Floats radiance[planes];
        Floats light[planes]; // From 1 on, a pixel can be burnt out.
        Floats certainty[planes];
        Floats largest{};
        Floats leastCertain = one;
        Floats mostCertain{};
        for (size_t c = 0; c < planes; ++c) {
            Find<lanes>(
                fLevels[fMerge.reference], fSamples[fMerge.reference][c] + pixel, weight[c], radiance[c]);
            largest = Max(largest, weight[c]);
            light[c] = radiance[c] * fInverseBurntOut;
            // The upper limits disappear gradually; otherwise, there would be edges in clear skies.
            certainty[c] = Max(Min(4 * (1 - light[c]), one), Floats{});
            leastCertain = Min(leastCertain, certainty[c]);
            mostCertain = Max(mostCertain, certainty[c]);
            expected.least[c] = radiance[c] - noise;
            expected.inverseMost[c] = certainty[c] / (radiance[c] + noise);
            // This leaves room for an inexact response curve. With more room for noise, bright things would
            // show through dark clothes; with less, dark walls would have specks.
            expected.lowest[c] = (1 - 0.3f * certainty[c]) * expected.least[c];
            expected.highest[c] = 1.5f * (radiance[c] + 0.5f * noise) / certainty[c];
        }
        // Where others provide a burnt-out colour, the rest comes from them, too, or the hue would change.
        const Floats share = Max(1 - (mostCertain - leastCertain), Floats{} + 0.15f);
        for (size_t c = 0; c < planes; ++c) {
            weightSum[c] = share * Max(weight[c], 0.05f * largest * certainty[c]);
            radianceSum[c] = radiance[c] * weightSum[c];
        }
        Floats luminance = light[0];
        if constexpr (planes == 3)
            luminance = 0.3f * light[0] + 0.59f * light[1] + 0.11f * light[2];
        // The response curve is least exact in the shadows and highlights. Where only some colours are burnt
        // out, others need more room, or evening skies would have grey arcs; with too much, things would show
        // through red clothes.
        expected.tolerance
            = Square(0.06f + 0.4f * Square(luminance - 0.5f) + 0.15f * (mostCertain - leastCertain));
    }

    /// The factor that reduces a source's weight where it disagrees with the reference. Its light is limited,
    /// too, since bright things show through even with little weight.
    template <int lanes, typename Floats>
    INLINE static void WeightAdjust(
        const Expected<lanes>& expected, Floats (&radiance)[planes], float noise, Floats& factor)
    {
        Floats ratio = Floats{} + 1;
        for (size_t c = 0; c < planes; ++c) {
            ratio = Max((radiance[c] - noise) * expected.inverseMost[c], ratio);
            ratio = Max(expected.least[c] / (radiance[c] + noise), ratio);
        }
        // Small differences can be due to the curve, but large ones can't, so it falls faster for them.
        const Floats difference = Square(ratio - 1);
        factor = expected.tolerance / (difference + 2 * difference * Square(difference) + expected.tolerance);
        // Where a colour is burnt out, only sources that roughly agree need room for an inexact curve. With
        // more for ghosts, faces could turn green; with less for drifting clouds, skies would have edges.
        const Floats inexact = Max(1 - 0.6f * factor, Floats{} + 0.7f);
        for (size_t c = 0; c < planes; ++c) {
            const Floats lowest = Min(expected.lowest[c], inexact * expected.least[c]);
            radiance[c] = Max(lowest, Min(radiance[c], expected.highest[c]));
        }
    }

    /// Merges as many pixels as there are lanes. Where no source has any weight, the result is 0 / 0.
    template <bool ghosts, int lanes>
    INLINE void MergePixels(int64_t pixel, typename Vector<lanes>::Masks& gaps) const
    {
        using Floats = typename Vector<lanes>::Floats;
        Floats radianceSum[planes]{};
        Floats weightSum[planes]{};
        [[maybe_unused]] Expected<lanes> expected;
        if constexpr (ghosts)
            ReadReference(pixel, expected, radianceSum, weightSum);

        for (size_t s = 0; s < fLevels.size(); ++s) {
            if (ghosts && int32_t(s) == fMerge.reference)
                continue;
            Floats weight[planes];
            Floats radiance[planes];
            for (size_t c = 0; c < planes; ++c) {
                // Comparing sources takes so long that the processor doesn't always fetch these in time.
                if constexpr (ghosts)
                    __builtin_prefetch(fSamples[s][c] + pixel + 512);
                Find<lanes>(fLevels[s], fSamples[s][c] + pixel, weight[c], radiance[c]);
            }
            if constexpr (ghosts) {
                Floats factor;
                WeightAdjust(expected, radiance, fNoise[s], factor);
                for (Floats& w : weight)
                    w *= factor;
            }
            Floats largest = weight[0];
            for (size_t c = 1; c < planes; ++c)
                largest = Max(largest, weight[c]);
            [[maybe_unused]] const auto usable = largest > kMinimumSum;
            for (size_t c = 0; c < planes; ++c) {
                Floats w = Max(weight[c], 0.05f * largest);
                if constexpr (!ghosts)
                    w = usable ? w : Floats{};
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
    /// The noise of each source, as radiance
    std::vector<float> fNoise;
    /// The inverse of the radiance from which on the reference can be burnt out
    float fInverseBurntOut = 0;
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
