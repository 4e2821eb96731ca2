/*
 * Feeds simulated photographs to PResponseCurves and compares the merged result with the light
 * they were made from, which is known exactly. Photographs turns a light function into 8-bit or
 * 16-bit pixmaps, one for each exposure; Estimator hands 8-bit ones to a new PResponseCurves, and
 * Merge has it combine a set of the chosen depth. SampledRows and MergeRow do the same for levels
 * written out by hand. Before each merge, a test computes a curve or sets one, and where moving
 * things matter, it also chooses a deghosting reference.
 */
#include "merge/PResponseCurves.h"

#include <gmock/gmock.h>

#include <cmath>
#include <limits>
#include <stdexcept>

using namespace Project;
using namespace Teskar;

namespace {

/// The response of the simulated camera, and the curve that reverses it.
float Develop(float light)
{
    // This solves light = 0.3 v + 0.7 v² for the level v. A light of 0.325 gives (√1 - 0.3) / 1.4
    // = 0.5, and a light of 1 gives exactly 1. Without the minimum, brighter light would exceed
    // white and overflow the samples in Shoot.
    return (std::sqrt(0.09f + 2.8f * std::min(1.0f, light)) - 0.3f) / 1.4f;
}
// Coefficients start with the constant one, so level 0.5 stands for 0.15 + 0.175 = 0.325, the
// light that Develop turns into 0.5.
const PCurve kCameraCurve = { 0, 0.3f, 0.7f };

/// The response of another camera. With a curve that doesn't fit it, photographs seem to disagree.
float DevelopLikeFilm(float light)
{
    // Light 1 becomes about 0.90 here, and more light approaches 1 gradually instead of being
    // clipped.
    return std::pow(1 - std::exp(-2 * light), 0.7f);
}
const PCurve kWrongCurve = { 0, 0, 1 };

/// Photographs of one scene.
struct Photographs {
    int32_t width = 512;
    int32_t height = 340;
    int32_t planes = 3;
    int32_t bits = 8;
    // These are powers of two, so the three shots get 4 times, once and a quarter of the light.
    // The first is the brightest.
    std::vector<float> logExposures = { 2, 0, -2 };
    float (*develop)(float light) = Develop;
    /// The light at a pixel; at exposure 0, a light of 1 or more is burnt out. It can differ between shots.
    std::function<float(int32_t x, int32_t y, int32_t plane, size_t shot)> light
        = [](int32_t x, int32_t y, int32_t plane, size_t) {
              // Blocks of 16 × 20 pixels take 32 brightness steps over 11 stops, from 2^-8 to
              // about 2^2.7, and each further plane is 0.3 stops darker. At the default width, a
              // row of blocks contains every step once; the next row is shifted by 7. At x = 16, y
              // = 20 the step is 1 + 7 = 8, which gives 2^-5.25 in plane 0.
              return std::exp2(float((x / 16 + y / 20 * 7) % 32) / 32 * 11 - 8 - 0.3f * float(plane));
          };

    std::unique_ptr<CMemoryPixmap> Shoot(size_t shot, int32_t depth) const
    {
        // The pixmap gets one plane more than there are colours, and the loop below leaves it
        // alone. Merge and MergeRow skip the last plane of their output in the same way.
        auto pixmap = std::make_unique<CMemoryPixmap>(depth, width, height, planes + 1, 1, 0);
        const float exposure = std::exp2(logExposures[shot]);
        for (int32_t c = 0; c < planes; ++c) {
            uint8_t* const plane = pixmap->Base() + c * pixmap->GetPlaneBytes();
            // One index runs through the whole plane, which relies on rows that follow each other
            // without padding.
            for (int32_t i = 0; i < width * height; ++i) {
                const float level = develop(exposure * light(i % width, i / width, c, shot));
                // White is 32768 in 16-bit pixmaps, not 65535, so half of the number range stays
                // free above it.
                if (depth == 16)
                    reinterpret_cast<uint16_t*>(plane)[i] = uint16_t(std::lround(32768 * level));
                else
                    plane[i] = uint8_t(std::lround(255 * level));
            }
        }
        return pixmap;
    }

    PResponseCurves::Pixmaps Sources(int32_t depth) const
    {
        PResponseCurves::Pixmaps pixmaps;
        for (size_t shot = 0; shot < logExposures.size(); ++shot)
            pixmaps.push_back(Shoot(shot, depth));
        return pixmaps;
    }

    // The curve is estimated from 8-bit samples even if bits is 16; that member affects only what
    // Merge passes on.
    PResponseCurves Estimator() const { return { logExposures, 0, planes, Sources(8) }; }

    std::vector<std::vector<float>> Merge(
        PResponseCurves& curves, const PResponseCurves::Progress& progress = {}) const
    {
        CMemoryPixmap out(32, width, height, planes + 1, 1, 0);
        curves.ApplyResponseCurves(Sources(bits), out, progress);
        std::vector<std::vector<float>> result;
        for (int32_t c = 0; c < planes; ++c) {
            const auto* plane = reinterpret_cast<const float*>(out.Base() + c * out.GetPlaneBytes());
            result.emplace_back(plane, plane + out.Area());
        }
        return result;
    }
};

/// Pixmaps with a single row, each given as the levels of its planes.
PResponseCurves::Pixmaps SampledRows(
    int32_t bits, const std::vector<std::vector<std::vector<int32_t>>>& sources)
{
    PResponseCurves::Pixmaps pixmaps;
    for (const auto& planes : sources) {
        // The first plane determines the width, so each source needs at least one plane, and the
        // other planes need at least as many levels.
        const auto width = int32_t(planes[0].size());
        auto& pixmap = pixmaps.emplace_back(
            std::make_unique<CMemoryPixmap>(bits, width, 1, int32_t(planes.size()) + 1, 1, 0));
        for (size_t c = 0; c < planes.size(); ++c) {
            uint8_t* const plane = pixmap->Base() + int64_t(c) * pixmap->GetPlaneBytes();
            for (int32_t x = 0; x < width; ++x) {
                if (bits == 16)
                    reinterpret_cast<uint16_t*>(plane)[x] = uint16_t(planes[c][x]);
                else
                    plane[x] = uint8_t(planes[c][x]);
            }
        }
    }
    return pixmaps;
}

std::vector<float> MergeRow(PResponseCurves& curves, const PResponseCurves::Pixmaps& sources)
{
    CMemoryPixmap out(32, sources[0]->GetWidth(), 1, sources[0]->GetPlanes(), 1, 0);
    curves.ApplyResponseCurves(sources, out);
    const auto* samples = reinterpret_cast<const float*>(out.Base());
    // The planes come back one behind the other, so pixel x of plane c is at c × width + x. This
    // works because the planes of a one-row pixmap adjoin in memory.
    return { samples, samples + out.Area() * (out.GetPlanes() - 1) };
}

/// Merges photographs of a single colour, which is another one in the reference.
std::vector<std::vector<float>> MergeColors(
    const float (&inReference)[3], const float (&inOthers)[3], int32_t reference)
{
    Photographs photographs;
    photographs.width = 64;
    photographs.height = 64;
    // Every pixel of a shot has the same colour, so callers need to look at the first one only.
    // The lambda refers to the parameters, which outlive the merge below.
    photographs.light = [&](int32_t, int32_t, int32_t plane, size_t shot) {
        return (int32_t(shot) == reference ? inReference : inOthers)[plane];
    };
    PResponseCurves curves = photographs.Estimator();
    curves.SetPreviousResponseCurves(kCameraCurve);
    EXPECT_EQ(curves.SetDeghostingReference(reference), reference);
    return photographs.Merge(curves);
}

constexpr float kNaN = std::numeric_limits<float>::quiet_NaN();

} // namespace

TEST(PResponseCurves, RecoversTheRadianceOfAScene)
{
    for (const int32_t planes : { 1, 3, 4 }) {
        for (const int32_t bits : { 8, 16 }) {
            SCOPED_TRACE(testing::Message() << planes << " planes of " << bits << " bits");
            Photographs photographs;
            photographs.planes = planes;
            photographs.bits = bits;
            PResponseCurves curves = photographs.Estimator();
            curves.ComputeResponseCurves();
            ASSERT_TRUE(curves.CheckResponseCurves());
            const auto merged = photographs.Merge(curves);

            // An estimated curve may be off by a constant factor, so the ratio of merged to true
            // light needn't be 1, just the same everywhere. Ratios from 0.98 to 1.03, for example,
            // give 0.05 / 2.01 = 0.025 and pass.
            double least = 1e9;
            double most = 0;
            for (int32_t c = 0; c < planes; ++c) {
                for (int32_t i = 0; i < photographs.width * photographs.height; ++i) {
                    const float light = photographs.light(i % photographs.width, i / photographs.width, c, 0);
                    int32_t wellExposed = 0;
                    for (const float exposure : photographs.logExposures) {
                        const float level = 255 * Develop(light * std::exp2(exposure));
                        // Levels near black or white carry little information. A light of 0.325
                        // has levels of about 255, 128 and 48 in the three shots, so it counts as
                        // well exposed twice.
                        wellExposed += level >= 30 && level <= 225;
                    }
                    // Where fewer than two shots are usable, the merged value isn't expected to be
                    // exact, and the pixel is left out.
                    if (wellExposed >= 2) {
                        least = std::min(least, double(merged[c][i] / light));
                        most = std::max(most, double(merged[c][i] / light));
                    }
                }
            }
            EXPECT_LT((most - least) / (most + least), 0.03);
        }
    }
}

TEST(PResponseCurves, ShowsWhatMovedAsTheReferenceDoes)
{
    const struct {
        const char* what;
        float inReference;
        float inOthers;
    } cases[] = {
        { "a bright thing", 0.12f, 0.04f },
        { "a thing almost too dark for the reference, in front of a window", 0.004f, 0.5f },
        { "a black coat in front of a lawn", 0.004f, 0.03f },
        { "a window that is white in the reference, with somebody in front of it", 1, 0.03f },
    };
    // The object fills the lower right corner of the 300 × 200 picture, and the usual scene
    // surrounds it.
    const auto isObject = [](int32_t x, int32_t y) { return x >= 200 && x < 300 && y >= 100 && y < 200; };
    for (const auto& c : cases) {
        for (const int32_t bits : { 8, 16 }) {
            SCOPED_TRACE(testing::Message() << c.what << ", " << bits << " bits");
            Photographs photographs;
            photographs.width = 300;
            photographs.height = 200;
            photographs.bits = bits;
            // This has to be a copy, made before the member is replaced; through a reference, the
            // new function would call itself without end.
            const auto scene = photographs.light;
            photographs.light = [&](int32_t x, int32_t y, int32_t plane, size_t shot) {
                return isObject(x, y) ? (shot == 1 ? c.inReference : c.inOthers) : scene(x, y, plane, shot);
            };
            PResponseCurves curves = photographs.Estimator();
            curves.SetPreviousResponseCurves(kCameraCurve);

            // Column 250 of row 150 is the centre of the object, far from its edges.
            const int32_t middle = 150 * photographs.width + 250;
            // Each call merges anew, so the same expression measures the error before and after
            // the reference is set.
            const auto error = [&] { return std::abs(photographs.Merge(curves)[0][middle] - c.inReference); };
            const float tolerance = 0.05f * c.inReference + 0.001f; // The darkest levels are inexact.
            // Without a reference the result must be wrong, or the case would prove nothing about
            // deghosting.
            EXPECT_GT(error(), tolerance);
            EXPECT_EQ(curves.SetDeghostingReference(1), 1);
            EXPECT_LT(error(), tolerance);
        }
    }
}

// The reference is the brightest shot, at 4 times the light. Red 2 and blue 0.8 are burnt out in
// it, while its other colours are not and contradict the other shots. Those shots must still
// supply the burnt-out colour, although the pixel seems to have changed.
TEST(PResponseCurves, TakesBurntOutColorsFromOtherPhotographs)
{
    const struct {
        const char* what;
        float inReference[3];
        float inOthers[3];
        int32_t burntOut;
    } cases[] = {
        { "a red lamp whose blue is lost in the noise of others", { 2, 0.05f, 0.01f }, { 2, 0.05f, 0 }, 0 },
        { "a blue sky through which clouds move", { 0.03f, 0.03f, 0.8f }, { 0.05f, 0.05f, 0.8f }, 2 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const auto merged = MergeColors(c.inReference, c.inOthers, 0);
        EXPECT_NEAR(merged[c.burntOut][0] / c.inOthers[c.burntOut], 1, 0.1f);
    }
}

// The reference is the middle shot, where red 1.5 is burnt out but green is usable. If the grey
// wall showed through, red would sink to 0.4. The brighter clothes would pass the check of red,
// but raise green from 0.3 to 0.6, so both checks are needed.
TEST(PResponseCurves, ShowsNothingThroughThingsWhoseRedIsBurntOut)
{
    const struct {
        const char* what;
        float light[3];
        float behind[3];
    } cases[] = {
        { "red clothes in front of brighter ones", { 1.5f, 0.3f, 0.2f }, { 3, 0.6f, 0.4f } },
        { "a face in front of a grey wall", { 1.5f, 0.7f, 0.4f }, { 0.4f, 0.4f, 0.4f } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const auto merged = MergeColors(c.light, c.behind, 1);
        EXPECT_GT(merged[0][0], 0.95f);
        EXPECT_NEAR(merged[1][0] / c.light[1], 1, 0.1f);
    }
}

TEST(PResponseCurves, DrawsNoEdgesIntoSkiesAndClothes)
{
    const struct {
        const char* what;
        float (*light)(float position, int32_t plane, size_t shot);
    } cases[] = {
        { "a clear sky whose blue is burnt out first",
            [](float position, int32_t plane, size_t) {
                // Blue is plane 2 and three stops brighter than red, so it runs from 2^-5 to 2^6
                // and burns out first.
                return std::exp2(11 * position - 8 + 1.5f * float(plane));
            } },
        { "a dark sleeve that catches light in one photograph",
            [](float position, int32_t, size_t shot) {
                // The first shot rises from 0.004 to about 0.128 along the row while the others
                // stay at 0.004, so the contradiction grows gradually from nothing.
                return 0.004f * (shot == 0 ? std::exp2(5 * position) : 1);
            } },
    };
    for (const auto& c : cases) {
        Photographs photographs;
        photographs.width = 440;
        photographs.height = 8;
        photographs.light = [&](int32_t x, int32_t, int32_t plane, size_t shot) {
            return c.light(float(x) / 440, plane, shot);
        };
        photographs.develop = DevelopLikeFilm;
        PResponseCurves curves = photographs.Estimator();
        // With the unsuitable curve, shots disagree even in the clear sky, which tempts deghosting
        // to switch sources somewhere along the gradient.
        curves.SetPreviousResponseCurves(kWrongCurve);
        for (const int32_t reference : { 0, 1, 2 }) {
            curves.SetDeghostingReference(reference);
            const std::vector<float> blue = photographs.Merge(curves)[2];
            float steepest = 1;
            for (int32_t x = 1; x < photographs.width; ++x)
                steepest = std::max({ steepest, blue[x] / blue[x - 1], blue[x - 1] / blue[x] });
            EXPECT_LT(steepest, 1.1f) << c.what << ", reference " << reference;
        }
    }
}

TEST(PResponseCurves, DoesNotDarkenWhatStandsStill)
{
    Photographs photographs;
    photographs.develop = DevelopLikeFilm;
    PResponseCurves curves = photographs.Estimator();
    curves.SetPreviousResponseCurves(kWrongCurve);
    // This merge must come before a reference is chosen, as it is the standard for the others.
    const auto plain = photographs.Merge(curves);
    for (const int32_t reference : { 0, 1, 2 }) {
        curves.SetDeghostingReference(reference);
        const auto merged = photographs.Merge(curves);
        float least = 1;
        for (size_t c = 0; c < plain.size(); ++c) {
            for (size_t i = 0; i < plain[c].size(); ++i)
                least = std::min(least, merged[c][i] / plain[c][i]);
        }
        // Some loss is allowed, since the curve alone makes single shots differ: 0.82 against 1.08
        // is a factor of about 0.75. Brightening isn't checked.
        EXPECT_GT(least, 0.72f) << "reference " << reference;
    }
}

TEST(PResponseCurves, ReplaysARecordedCurve)
{
    const Photographs photographs;
    PResponseCurves first = photographs.Estimator();
    first.ComputeResponseCurves();
    PCurve recorded;
    ASSERT_TRUE(first.GetResponseCurves(recorded));

    PResponseCurves second = photographs.Estimator();
    second.SetPreviousResponseCurves(recorded);
    // The comparison is exact, so the recorded coefficients must contain everything from the
    // computation that affects a merge.
    EXPECT_EQ(photographs.Merge(second), photographs.Merge(first));
}

TEST(PResponseCurves, BlendsInThePreviousCurveOrFallsBackToIt)
{
    Photographs photographs;
    PResponseCurves curves = photographs.Estimator();
    curves.SetPreviousResponseCurves({ 0, 2 });
    curves.ComputeResponseCurves();
    PCurve curve;
    curves.GetResponseCurves(curve);
    // The previous curve gives 2 × 0.5 = 1 and counts for 0.6. The camera's curve is doubled so
    // that it also reaches 2 at level 1, and counts for 0.4: 0.6 + 0.4 × 2 × 0.325 = 0.86.
    EXPECT_NEAR(EvalResponse(0.5f, curve), 0.6f * 1 + 0.4f * 2 * EvalResponse(0.5f, kCameraCurve), 0.01f);

    // One photograph has no partner to compare levels with, so nothing can be estimated. The
    // result is then a plain square, or the previous curve, unblended, if one was set.
    photographs.logExposures = { 0 };
    PResponseCurves single = photographs.Estimator();
    single.ComputeResponseCurves();
    single.GetResponseCurves(curve);
    EXPECT_EQ(curve, PCurve({ 0, 0, 1 }));
    single.SetPreviousResponseCurves({ 0, 2 });
    single.ComputeResponseCurves();
    single.GetResponseCurves(curve);
    EXPECT_EQ(curve, PCurve({ 0, 2 }));
}

TEST(PResponseCurves, RecognizesPlausibleCurves)
{
    // Fewer than two coefficients have no gamma, which is reported as -1. The gamma doesn't depend
    // on scale: the lines with slopes 0.00001 and 2000 both have 1, though neither is plausible.
    const struct {
        PCurve curve;
        bool plausible;
        float gamma;
    } cases[] = {
        { {}, false, -1 },
        { { 1 }, false, -1 },
        { { 0, 1 }, true, 1 },
        { { 0.5f, 0.5f }, true, 1 },
        { { 0, 0.00001f }, false, 1 },
        { { 0, 2000 }, false, 1 },
        { { 0, 0, 1 }, true, 2 },
        { { 0, 2, -1 }, false, 0.75f },
        // Zero or less up to level 16, and up to level 27
        { { -0.011f, 0.1f, 0.911f }, true, 2.1f },
        { { -0.0215f, 0.1f, 0.9215f }, false, 2.3f },
        { { 0, kNaN }, false, 1 },
        { { 0, kNaN, 1 }, false, kNaN },
        { { 0, std::numeric_limits<float>::infinity(), 1 }, false, kNaN },
    };
    PResponseCurves curves({}, 0, 3, {});
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::PrintToString(c.curve));
        curves.SetPreviousResponseCurves(c.curve);
        EXPECT_EQ(curves.CheckResponseCurves(), c.plausible);
        // NaN marks the cases in which the gamma isn't checked.
        if (!std::isnan(c.gamma)) {
            EXPECT_NEAR(curves.GetResponseGamma(), c.gamma, 0.2f);
        }
    }
}

TEST(PResponseCurves, CreatesACurveFromAGamma)
{
    // Gammas below 1 give the same line as 1. Between whole numbers, two neighbouring powers are
    // mixed: 3.5 becomes 0.3 v³ + 0.7 v⁴. The coefficients add up to 1, so level 1 keeps the value
    // 1.
    const struct {
        float gamma;
        PCurve curve;
    } cases[] = {
        { 0.5f, { 0, 1 } },
        { 1, { 0, 1 } },
        { 2, { 0, 0, 1 } },
        { 3.5f, { 0, 0, 0, 0.3f, 0.7f } },
    };
    PResponseCurves curves({}, 0, 3, {});
    for (const auto& c : cases) {
        PCurve curve;
        curves.SetPreviousResponseGamma(c.gamma);
        curves.GetResponseCurves(curve);
        EXPECT_THAT(curve, testing::Pointwise(testing::FloatNear(1e-6f), c.curve)) << c.gamma;
    }
}

TEST(PResponseCurves, KeepsTheReferenceWhenOtherSourcesAreExcluded)
{
    Photographs photographs;
    photographs.width = 64;
    photographs.height = 48;
    // The first two photographs are burnt out, and the last one is dark.
    photographs.logExposures = { 6, 3, 0, -3, -6 };
    photographs.light = [](int32_t x, int32_t, int32_t, size_t) { return std::exp2(float(x % 16) / 8 - 2); };
    // References are positions in the full list of sources, so 3 remains 3 when source 0 leaves.
    // With just two sources left, the reference is given up although it is still in use.
    const struct {
        const char* what;
        int32_t reference;
        std::vector<bool> used;
        int32_t after;
    } cases[] = {
        { "a source before it leaves", 3, { false, true, true, true, true }, 3 },
        { "it leaves itself", 1, { true, false, true, true, true }, 3 },
        { "two are left", 1, { true, true, false, false, false }, -1 },
        { "there was none", -1, { true, true, true, true, false }, -1 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        PResponseCurves curves = photographs.Estimator();
        EXPECT_EQ(curves.GetDeghostingReference(), -1);
        EXPECT_EQ(curves.SetDeghostingReference(c.reference), c.reference);
        curves.ResetLayerList(c.used);
        EXPECT_EQ(curves.GetDeghostingReference(), c.after);
    }

    PResponseCurves curves = photographs.Estimator();
    // Here the exclusion comes first, and a source that is not in use is refused as a reference.
    curves.ResetLayerList({ true, false, true, true, true });
    EXPECT_EQ(curves.SetDeghostingReference(1), -1);
}

TEST(PResponseCurves, ChoosesAWellExposedReference)
{
    Photographs photographs;
    photographs.width = 64;
    photographs.height = 48;
    // Sixteen columns rise in half stops from 2^-7 to 2^0.5. At exposure 4, columns 6 to 15 are
    // burnt out, at 2 columns 10 to 15, and at 0 just 14 and 15. The first case expects exposure
    // 2, so the fewest burnt-out pixels alone don't decide.
    photographs.light = [](int32_t x, int32_t, int32_t, size_t) { return std::exp2(float(x % 16) / 2 - 7); };
    const struct {
        std::vector<float> logExposures;
        int32_t reference;
    } cases[] = {
        { { 4, 2, 0, -2 }, 1 },
        { { 4, 0, 0, -8 }, 1 },
        { { 0, -4, -8 }, 0 },
    };
    for (const auto& c : cases) {
        photographs.logExposures = c.logExposures;
        EXPECT_EQ(photographs.Estimator().SetDeghostingReference(PResponseCurves::kAutomaticReference),
            c.reference);
    }
}

TEST(PResponseCurves, LeavesOutUnusedSources)
{
    PResponseCurves curves({ 1, 0, -1 }, 0, 1, SampledRows(8, { { { 0 } }, { { 0 } }, { { 0 } } }));
    curves.SetPreviousResponseCurves({ 0, 1 });
    const auto sources = SampledRows(8, { { { 128 } }, { { 250 } }, { { 64 } } });
    curves.ResetLayerList({ false, false, true });
    // Level 64 counts as (64 + 0.5) / 256, and exposure -1 is undone by the factor 2, which gives
    // about 0.504. The unused levels 128 and 250 would have shifted this.
    EXPECT_FLOAT_EQ(MergeRow(curves, sources)[0], 2 * 64.5f / 256);
}

TEST(PResponseCurves, UsesTheMeanIfNoSourceIsUsable)
{
    const auto sources = SampledRows(8, { { { 255 } }, { { 0 } } });
    PResponseCurves curves({ 1, -1 }, 0, 1, sources);
    curves.SetPreviousResponseCurves({ 0, 1 });
    // White and black are both unusable, so each is scaled by its exposure and they are averaged:
    // 0.5 × 255.5 / 256 is about 0.499, 2 × 0.5 / 256 about 0.004, and the mean about 0.251.
    EXPECT_FLOAT_EQ(MergeRow(curves, sources)[0], (0.5f * 255.5f + 2 * 0.5f) / 256 / 2);
}

TEST(PResponseCurves, MergesSinglePixelsLikeWholeRows)
{
    // All combinations of dark, medium and burnt-out levels, including sources that contradict each other
    for (const int32_t bits : { 8, 16 }) {
        const std::vector<int32_t> levels = bits == 8 ? std::vector<int32_t>{ 0, 14, 120, 255 }
                                                      : std::vector<int32_t>{ 0, 1800, 15500, 40000 };
        for (const size_t planes : { 1, 3, 4 }) {
            // The first 64 pixels contain every combination, and five more make the row 69 long,
            // so that blocks of 4, 8 or 16 pixels would leave a remainder.
            std::vector<std::vector<std::vector<int32_t>>> pixels(
                3, { planes, std::vector<int32_t>(4 * 4 * 4 + 5) });
            for (size_t i = 0; i < pixels[0][0].size(); ++i) {
                for (size_t c = 0; c < planes; ++c) {
                    pixels[0][c][i] = levels[i % 4];
                    // The plane shifts the level, so the second source is coloured while the
                    // others are grey. At pixel 27 its levels have the indices 2, 3 and 0 in the
                    // first three planes.
                    pixels[1][c][i] = levels[(i / 4 + c) % 4];
                    pixels[2][c][i] = levels[i / 16 % 4];
                }
            }
            PResponseCurves curves({ 2, 0, -2 }, 0, int32_t(planes), SampledRows(bits, pixels));
            curves.SetPreviousResponseCurves({ 0, 0, 1 });
            for (const int32_t reference : { -1, 1 }) {
                SCOPED_TRACE(
                    testing::Message() << bits << " bits, " << planes << " planes, reference " << reference);
                curves.SetDeghostingReference(reference);
                const auto together = MergeRow(curves, SampledRows(bits, pixels));
                for (size_t i = 0; i < pixels[0][0].size(); ++i) {
                    // The copy is needed because the planes are cut down to a single level, while
                    // later pixels still need the whole row.
                    auto one = pixels;
                    for (auto& source : one) {
                        for (auto& plane : source)
                            plane = { plane[i] };
                    }
                    const auto alone = MergeRow(curves, SampledRows(bits, one));
                    for (size_t c = 0; c < planes; ++c) {
                        // Even black in all sources must give more than zero, thanks to the half
                        // level that is added to each sample.
                        EXPECT_GT(alone[c], 0);
                        EXPECT_EQ(alone[c], together[c * pixels[0][0].size() + i]) << "pixel " << i;
                    }
                }
            }
        }
    }
}

TEST(PResponseCurves, TreatsSamplesAboveWhiteAsWhite)
{
    PResponseCurves curves({ 0 }, 0, 1, SampledRows(16, { { { 0 } } }));
    curves.SetPreviousResponseCurves({ 0, 1 });
    const auto merged = MergeRow(curves, SampledRows(16, { { { 32768, 32769, 65535 } } }));
    // White is 32768 of 32769 levels, plus the half level. Larger samples must give the very same
    // value, not a brighter one.
    EXPECT_FLOAT_EQ(merged[0], 32768.5f / 32769);
    EXPECT_EQ(merged[1], merged[0]);
    EXPECT_EQ(merged[2], merged[0]);
}

TEST(PResponseCurves, MergesAnyNumberOfSources)
{
    std::vector<float> exposures;
    std::vector<std::vector<std::vector<int32_t>>> pixels;
    for (int32_t i = 0; i < 100; ++i) {
        // Exposures fall from 1 to -0.98, so the levels of the one grey pixel run from 200 down to
        // 51. Undoing the exposures brings them all back to about 100; the tolerance covers
        // rounding and the added half level.
        exposures.push_back(float(50 - i) / 50);
        pixels.push_back({ { int32_t(std::lround(100 * std::exp2(exposures[i]))) } });
    }
    PResponseCurves curves(exposures, 0, 1, SampledRows(8, pixels));
    curves.SetPreviousResponseCurves({ 0, 1 });
    EXPECT_NEAR(MergeRow(curves, SampledRows(8, pixels))[0], 100.0f / 256, 0.005f);
}

TEST(PResponseCurves, CopesWithTinySamplePixmaps)
{
    // The sizes include a single pixel as well as pictures that are very narrow or very flat.
    // However little they offer, the curve must end up plausible; whether it was estimated or is a
    // fallback isn't distinguished.
    for (const CPointL size :
        { CPointL(1, 1), CPointL(7, 500), CPointL(512, 3), CPointL(8, 8), CPointL(40, 16) }) {
        Photographs photographs;
        photographs.width = size.x;
        photographs.height = size.y;
        PResponseCurves curves = photographs.Estimator();
        curves.ComputeResponseCurves();
        EXPECT_TRUE(curves.CheckResponseCurves()) << size.x << " by " << size.y;
    }
}

TEST(PResponseCurves, ReportsProgressInTenths)
{
    const Photographs photographs;
    PResponseCurves curves = photographs.Estimator();
    curves.SetPreviousResponseCurves({ 0, 0, 1 });
    int32_t held = 0;
    curves.CurveApplyProgressIndicator([&] { ++held; });
    photographs.Merge(curves);
    EXPECT_EQ(held, 10);

    int32_t own = 0;
    // The indicator is set again because it serves for one merge only. The callback passed to
    // Merge takes precedence over it, so held must stay at 10 while own counts.
    curves.CurveApplyProgressIndicator([&] { ++held; });
    EXPECT_THROW(photographs.Merge(curves,
                     [&] {
                         if (++own == 3)
                             throw std::runtime_error("cancelled");
                     }),
        std::runtime_error);
    // The exception passes through the merge, and the callback isn't called again after it.
    EXPECT_EQ(own, 3);
    photographs.Merge(curves);
    EXPECT_EQ(held, 10) << "also ends with a merge that fails";
}
