/*
 * Tests what ToneMap() makes of computed pictures, and that settings survive being stored as text.
 * Tone() fills three planes with light from a function of x, y and plane, runs ToneMap() with
 * settings that come from Method(), and returns one byte per pixel and plane, which At() looks up.
 * Many limits are loose because the same numbers have to hold for every method.
 */
#include "editor/Toning.h"
#include "editor/ToningText.h"

#include <gtest/gtest.h>

#include <array>
#include <cmath>
#include <cstring>
#include <limits>
#include <vector>

using namespace editor;

namespace {

constexpr int kWidth = 240;
constexpr int kHeight = 160;

using Levels = std::array<std::vector<uint8_t>, 3>;

/// Tones a picture that is defined by a function.
template <class Light> Levels Tone(const host::ToningVars& vars, Light light)
{
    std::vector<float> radiance[3];
    Levels levels;
    for (int plane = 0; plane < 3; ++plane) {
        for (int i = 0; i < kWidth * kHeight; ++i)
            radiance[plane].push_back(float(light(i % kWidth, i / kWidth, plane)));
        levels[size_t(plane)].resize(radiance[plane].size());
    }
    // The pointers are taken only now, since the vectors may move their contents while they grow.
    const float* const source[] = { radiance[0].data(), radiance[1].data(), radiance[2].data() };
    uint8_t* const destination[] = { levels[0].data(), levels[1].data(), levels[2].data() };
    ToneMap(vars, kWidth, kHeight, source, destination);
    return levels;
}

host::ToningVars Method(int32_t method)
{
    host::ToningVars vars = DefaultToning();
    vars.method = method;
    vars.radius = 24; // like real pictures, it is filtered in a smaller copy
    return vars;
}

int At(const std::vector<uint8_t>& levels, int x, int y)
{
    return levels[size_t(y * kWidth + x)];
}

} // namespace

TEST(Toning, MapsMoreLightToBrighterLevels)
{
    for (int32_t method = 0; method < host::kToningMethodCount; ++method) {
        SCOPED_TRACE(method);
        // The light grows by almost 12 stops from the top left to the bottom right corner. It is
        // the same in all planes, so checking one is enough.
        const std::vector<uint8_t> levels = Tone(Method(method),
            [](int x, int y, int) { return 1e-6 * std::exp2(12.0 * (x + y) / (kWidth + kHeight)); })[1];
        for (int x = 1; x < kWidth; ++x)
            EXPECT_GE(At(levels, x, 80), At(levels, x - 1, 80));
        for (int y = 1; y < kHeight; ++y)
            EXPECT_GE(At(levels, 120, y), At(levels, 120, y - 1));
        EXPECT_LT(levels.front(), 40);
        EXPECT_GT(levels.back(), 215);
    }
}

/// A dark room with a window that is 6 stops brighter
TEST(Toning, ShowsBothADarkRoomAndItsWindow)
{
    const auto isWindow = [](int x, int y) { return x >= 80 && x < 140 && y >= 40 && y < 100; };
    for (int32_t method = 0; method < host::kToningMethodCount; ++method) {
        SCOPED_TRACE(method);
        // The last factor is 3 at (22, 20) and 4 at (26, 20) in the room. In the window, it is 1
        // at (102, 60) and 2 at (106, 60), multiplied by 64.
        const Levels levels = Tone(Method(method),
            [&](int x, int y, int) { return 1e-3 * (isWindow(x, y) ? 64 : 1) * (1 + (x / 4 + y / 4) % 4); });
        // The pattern has four steps. The second and third are checked.
        EXPECT_GT(At(levels[0], 22, 20), 60);
        EXPECT_LT(At(levels[0], 26, 20), 160);
        EXPECT_GT(At(levels[0], 26, 20), At(levels[0], 22, 20) + 5);
        EXPECT_LT(At(levels[0], 106, 60), 250);
        EXPECT_GT(At(levels[0], 106, 60), At(levels[0], 102, 60));
    }
}

TEST(Toning, AvoidsHalosAroundEdges)
{
    const Levels levels
        = Tone(Method(host::kLocalAdaptation), [](int x, int, int) { return x < kWidth / 2 ? 0.01 : 1; });
    // Each pixel is compared with the outer end of its own half, far from the edge. A halo would
    // show as a difference near the middle.
    for (int x = 0; x < kWidth; ++x)
        EXPECT_NEAR(At(levels[0], x, 80), At(levels[0], x < kWidth / 2 ? 0 : kWidth - 1, 80), 6) << x;
}

TEST(Toning, KeepsDetailInShadowsAndHighlights)
{
    // A dark and a bright half, 8 stops apart, with the same fine pattern
    const Levels levels = Tone(Method(host::kLocalAdaptation),
        [](int x, int y, int) { return (x < kWidth / 2 ? 1 : 256) * ((x / 2 + y / 2) % 2 ? 1 : 1.3); });
    // At x = 60 the factor is 1.3, as 30 + 40 is even, and at x = 62 it is 1, as 31 + 40 is odd.
    // The same holds for 180 and 182.
    for (const int x : { 60, 180 })
        EXPECT_GT(std::abs(At(levels[0], x, 80) - At(levels[0], x + 2, 80)), 8) << "at " << x;
}

TEST(Toning, IsStoredCompletely)
{
    const host::SplineCurve curve{ 3, { { 0, 10 }, { 150, 100 }, { 255, 255 } }, { 1, 0, 1 } };
    for (int32_t method = 0; method < host::kToningMethodCount; ++method) {
        // Every setting differs from its default.
        const host::ToningVars stored{ method, -1.5f, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, curve, 0, 1, 0, {} };
        host::ToningVars read = DefaultToning();
        EXPECT_TRUE(ReadToning(ToningText(stored), read));
        // All bytes are compared, so a setting that the text leaves out is noticed because it
        // keeps its default.
        EXPECT_EQ(std::memcmp(&read, &stored, sizeof read), 0) << ToningText(stored) << ToningText(read);
    }
}

TEST(Toning, HandlesInvalidSamples)
{
    const double samples[] = { std::numeric_limits<double>::quiet_NaN(), -1, 0,
        std::numeric_limits<float>::infinity(), std::numeric_limits<float>::max(), 1 };
    for (int32_t method = 0; method < host::kToningMethodCount; ++method) {
        SCOPED_TRACE(method);
        const Levels levels
            = Tone(Method(method), [&](int x, int y, int) { return samples[size_t(x / 20 + y / 20) % 6]; });
        // Blocks of 20 pixels take the samples in turn. (10, 10) gets sample 0, which is NaN and
        // has to be dark, and (70, 10) gets sample 3, which is infinity and has to be bright.
        EXPECT_LT(At(levels[0], 10, 10), 5);
        EXPECT_GT(At(levels[0], 70, 10), 200);
        EXPECT_EQ(
            Tone(Method(method), [](int, int, int) { return 0; })[0], std::vector<uint8_t>(kWidth * kHeight));
        for (const float extreme : { -1e30f, 1e30f }) {
            host::ToningVars vars = Method(method);
            for (const auto& [name, field, methods] : host::kToningValues)
                vars.*field = extreme;
            // The result is not checked. The call only has to return, with valid and invalid
            // samples side by side.
            Tone(vars, [&](int x, int, int) { return samples[size_t(x) % 6]; });
        }
    }
}

TEST(Toning, FollowsItsSettings)
{
    // Red gets 3 times the light of blue: at x = 120 this is 2^4 * 3 = 48 against 16.
    const auto sunset = [](int x, int, int plane) { return std::exp2(x / 30.0) * (3 - plane); };
    const auto middle = [&](void (*change)(host::ToningVars&)) {
        host::ToningVars vars = Method(host::kLocalAdaptation);
        change(vars);
        const Levels levels = Tone(vars, sunset);
        return std::array{ At(levels[0], 120, 80), At(levels[2], 120, 80) };
    };
    const auto [red, blue] = middle([](auto&) {});
    const auto gray = middle([](auto& vars) { vars.saturation = -100; });
    EXPECT_GT(red, blue + 50);
    EXPECT_EQ(gray[0], gray[1]);
    EXPECT_GT(middle([](auto& vars) { vars.brightness = 1; })[0], red);
    EXPECT_GT(
        middle([](auto& vars) { vars.vibrance = 50; })[0] - middle([](auto& vars) { vars.vibrance = 50; })[1],
        red - blue);
    // Turns the curve upside down, so that a level of 200 becomes 55. Rounding may make a
    // difference of 1.
    const auto turned = middle([](auto& vars) {
        vars.curve.points[0] = { 255, 0 };
        vars.curve.points[1] = { 0, 255 };
    });
    EXPECT_NEAR(turned[0], 255 - red, 1);
    EXPECT_NEAR(turned[1], 255 - blue, 1);
}
