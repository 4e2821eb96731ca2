/*
 * Estimates which light caused each level, as a polynomial, from samples of the same places in
 * differently exposed sources. For each degree, pairs of sources yield a linear system; the curve
 * that solves it is then judged by how much neighbouring sources still disagree, and the degree
 * with the smallest error wins. Sources are expected from most to least exposed, with samples at
 * the same index belonging together. An empty curve means failure.
 */
#include "merge/ResponseFit.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numeric>

namespace Project {

namespace {

constexpr int32_t kMaximumDegree = 5;
using Powers = std::array<double, kMaximumDegree + 1>;

/// The powers of every normalised 8-bit level.
std::array<Powers, 256> MakePowers()
{
    std::array<Powers, 256> powers;
    for (int32_t level = 0; level < 256; ++level) {
        const double x = (level + 0.5) / 256;
        powers[level][0] = 1;
        for (int32_t m = 1; m <= kMaximumDegree; ++m)
            powers[level][m] = powers[level][m - 1] * x;
    }
    return powers;
}

/// Least squares fit over all pairs of sources, with the constraint that the curve is 1 at 1.
PCurve FindPoly(
    std::span<const PSampledSource> sources, const std::array<Powers, 256>& powers, int32_t degree)
{
    std::array<double, kMaximumDegree * kMaximumDegree> a{};
    std::array<double, kMaximumDegree> b{};
    for (size_t i = sources.size(); i-- > 1;) {
        for (size_t j = i; j-- > 0;) {
            // How many times more light the brighter source received, such as 2 if it is one stop
            // ahead. With a perfect curve, the light of `bright` is this many times that of
            // `dark`.
            const double ratio = std::exp2(double(sources[j].logExposure - sources[i].logExposure));
            for (size_t k = sources[0].samples.size(); k-- > 0;) {
                const uint8_t bright = sources[j].samples[k];
                const uint8_t dark = sources[i].samples[k];
                if (bright == 0 || dark == 0)
                    continue;
                Powers d;
                for (int32_t m = 0; m <= degree; ++m)
                    d[m] = powers[bright][m] - ratio * powers[dark][m];
                // With the last coefficient replaced by 1 minus the others, the mismatch of a pair
                // is d[degree] plus the sum of x[s] * (d[s] - d[degree]), which leaves `degree`
                // unknowns. Rows are `degree` apart, not kMaximumDegree, because the solver
                // expects a matrix without gaps.
                for (int32_t r = 0; r < degree; ++r) {
                    for (int32_t s = 0; s < degree; ++s)
                        a[r * degree + s] += d[r] * (d[s] - d[degree]);
                    b[r] -= d[r] * d[degree];
                }
            }
        }
    }

    std::array<double, kMaximumDegree> x;
    if (!GJsolveLinearEq(degree, a.data(), b.data(), x.data()))
        return {};
    PCurve curve(x.begin(), x.begin() + degree);
    // The constraint gives the highest coefficient: for degree 2, 0.2 and 0.3 leave 0.5.
    float last = 1;
    for (int32_t m = degree; m-- > 0;)
        last -= curve[m];
    curve.push_back(last);
    return curve;
}

/// How much neighbouring sources disagree about the light of their samples; not-a-number if there are none.
double CompErr(std::span<const PSampledSource> sources, const PCurve& curve)
{
    std::array<float, 256> response;
    for (int32_t level = 0; level < 256; ++level)
        response[level] = EvalResponse((float(level) + 0.5f) / 256, curve);

    double sum = 0;
    int64_t count = 0;
    for (size_t i = sources.size(); i-- > 1;) {
        const auto ratio = float(std::exp2(double(sources[i - 1].logExposure - sources[i].logExposure)));
        for (size_t k = sources[0].samples.size(); k-- > 0;) {
            const uint8_t bright = sources[i - 1].samples[k];
            const uint8_t dark = sources[i].samples[k];
            if (bright == 0 || dark == 0)
                continue;
            const float a = response[bright];
            const float b = response[dark] * ratio;
            // Relative to the mean of both, so that dark and bright samples count alike: 1 and 1.1
            // give about 0.095.
            const double error = double(2 * (b - a)) / double(b + a);
            sum += error * error;
            ++count;
        }
    }
    return std::sqrt(sum / double(count));
}

} // namespace

float EvalResponse(float x, std::span<const float> curve)
{
    float value = 0;
    // Horner's scheme: at 2, the coefficients 1, 2 and 3 lead from 3 over 8 to 17. Without
    // coefficients, the result is 0.
    for (size_t m = curve.size(); m-- > 0;)
        value = value * x + curve[m];
    return value;
}

float EvalResponseDeriv(float x, std::span<const float> curve)
{
    float value = 0;
    for (size_t m = curve.size(); m-- > 1;)
        value = value * x + float(m) * curve[m];
    return value;
}

PCurve MitsunagaResponseCurve(std::span<const PSampledSource> sources)
{
    const auto powers = MakePowers();
    PCurve best;
    double least = 0.3;
    for (int32_t degree = 1; degree <= kMaximumDegree; ++degree) {
        const PCurve curve = FindPoly(sources, powers, degree);
        if (curve.empty())
            continue;
        const double error = CompErr(sources, curve);
        // Also false for not-a-number, so such a curve can't win. A tie keeps the lower degree,
        // and an error of 0.3 or more is never accepted.
        if (error < least) {
            least = error;
            best = curve;
        }
    }
    return best;
}

PCurve AverageCurves(const PCurve& previous, const PCurve& fit)
{
    constexpr float kPreviousShare = 0.6f;
    // The sum is the previous curve's value at 1. As a fit is 1 there, the blend keeps that value:
    // 2 becomes 1.2 + 0.8.
    const float share = std::accumulate(previous.begin(), previous.end(), 0.0f) * (1 - kPreviousShare);
    PCurve curve(std::max(previous.size(), fit.size()));
    for (size_t m = 0; m < previous.size(); ++m)
        curve[m] += kPreviousShare * previous[m];
    for (size_t m = 0; m < fit.size(); ++m)
        curve[m] += share * fit[m];
    return curve;
}

bool GJsolveLinearEq(int32_t n, const double* a, const double* b, double* x)
{
    std::vector<std::vector<double>> rows(n);
    for (int32_t r = 0; r < n; ++r) {
        rows[r].assign(a + r * n, a + (r + 1) * n);
        rows[r].push_back(b[r]);
    }
    for (int32_t c = 0; c < n; ++c) {
        // Dividing by the largest value limits rounding errors. Swapping rows only reorders the
        // equations, so the unknowns keep their places.
        const auto pivot = std::max_element(rows.begin() + c, rows.end(),
            [c](const auto& r, const auto& s) { return std::abs(r[c]) < std::abs(s[c]); });
        if ((*pivot)[c] == 0)
            return false;
        std::swap(*pivot, rows[c]);
        // Downwards, because column c holds the divisor and must change last; the same goes for
        // the factor in the elimination below.
        for (int32_t k = n; k >= c; --k)
            rows[c][k] /= rows[c][c];
        for (int32_t r = 0; r < n; ++r) {
            if (r == c)
                continue;
            for (int32_t k = n; k >= c; --k)
                rows[r][k] -= rows[r][c] * rows[c][k];
        }
    }
    for (int32_t r = 0; r < n; ++r)
        x[r] = rows[r][n];
    return true;
}

} // namespace Project
