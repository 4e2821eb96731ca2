#include "editor/ToningCurve.h"

#include <algorithm>
#include <cmath>

namespace editor {

namespace {

constexpr int kLevels = 1024;

struct Knot {
    float x, y;
    bool isSmooth;
};

std::vector<Knot> Knots(const host::SplineCurve& curve)
{
    std::vector<Knot> knots;
    for (int i = 0; i < std::clamp(curve.count, 0, host::SplineCurve::kMaximumPoints); ++i)
        knots.push_back({ float(std::clamp(curve.points[i].input, 0, 255)) / 255,
            float(std::clamp(curve.points[i].output, 0, 255)) / 255, curve.continuity[i] != 0 });
    std::ranges::stable_sort(knots, {}, &Knot::x);
    // If several points have the same x, the last one counts.
    const auto doubled = [](const Knot& one, const Knot& next) { return one.x == next.x; };
    knots.erase(knots.begin(), std::unique(knots.rbegin(), knots.rend(), doubled).base());
    return knots;
}

float Rise(const std::vector<Knot>& knots, size_t segment)
{
    return (knots[segment + 1].y - knots[segment].y) / (knots[segment + 1].x - knots[segment].x);
}

/// The slope at one end of a segment. At a corner, the curve follows the segment itself.
float Slope(const std::vector<Knot>& knots, size_t knot, size_t segment)
{
    if (!knots[knot].isSmooth || knot == 0 || knot + 1 == knots.size())
        return Rise(knots, segment);
    const float before = Rise(knots, knot - 1);
    const float after = Rise(knots, knot);
    return before * after > 0 ? 2 * before * after / (before + after) : 0;
}

} // namespace

ToningCurve::ToningCurve(const host::SplineCurve& curve)
{
    const std::vector<Knot> knots = Knots(curve);
    if (knots.empty() || std::ranges::all_of(knots, [](const Knot& knot) { return knot.x == knot.y; }))
        return;
    fLevels.resize(kLevels + 1);
    size_t segment = 0;
    for (int i = 0; i <= kLevels; ++i) {
        const float x = std::clamp(float(i) / kLevels, knots.front().x, knots.back().x);
        while (segment + 2 < knots.size() && x > knots[segment + 1].x)
            ++segment;
        if (knots.size() == 1) {
            fLevels[i] = knots[0].y;
            continue;
        }
        const Knot& from = knots[segment];
        const Knot& to = knots[segment + 1];
        const float width = to.x - from.x;
        const float t = (x - from.x) / width;
        const float start = Slope(knots, segment, segment) * width;
        const float end = Slope(knots, segment + 1, segment) * width;
        const float rise = to.y - from.y;
        fLevels[i] = from.y + t * (start + t * (3 * rise - 2 * start - end + t * (start + end - 2 * rise)));
    }
}

float ToningCurve::operator()(float level) const
{
    if (fLevels.empty())
        return level;
    const float at = std::clamp(level, 0.0f, 1.0f) * kLevels;
    const int below = std::min(int(at), kLevels - 1);
    return fLevels[below] + (fLevels[below + 1] - fLevels[below]) * (at - float(below));
}

} // namespace editor
