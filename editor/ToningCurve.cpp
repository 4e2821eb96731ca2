#include "editor/ToningCurve.h"

#include <algorithm>

namespace editor {

ToningCurve::ToningCurve(const host::SplineCurve& curve)
{
    for (int i = 0; i < std::clamp(curve.count, 0, host::SplineCurve::kMaximumPoints); ++i)
        fKnots.push_back({ float(std::clamp(curve.points[i].input, 0, 255)) / 255,
            float(std::clamp(curve.points[i].output, 0, 255)) / 255, curve.continuity[i] != 0 });
    std::ranges::stable_sort(fKnots, {}, &Knot::x);
    // If several points have the same x, the last one counts.
    const auto doubled = [](const Knot& one, const Knot& next) { return one.x == next.x; };
    fKnots.erase(fKnots.begin(), std::unique(fKnots.rbegin(), fKnots.rend(), doubled).base());
    FindBends();
}

/// The slope must be the same on both sides of a smooth knot. That gives an equation for its bend and those
/// of its neighbours, so they are eliminated one after the other.
void ToningCurve::FindBends()
{
    std::vector<float> shares(fKnots.size()); // what the next bend takes away from each
    for (size_t k = 1; k + 1 < fKnots.size(); ++k) {
        const Knot &last = fKnots[k - 1], &next = fKnots[k + 1];
        Knot& knot = fKnots[k];
        if (!knot.isSmooth)
            continue;
        const float before = knot.x - last.x, after = next.x - knot.x;
        const float turn = (next.y - knot.y) / after - (knot.y - last.y) / before;
        const float pivot = 2 * (before + after) - before * shares[k - 1];
        knot.bend = (6 * turn - before * last.bend) / pivot;
        shares[k] = after / pivot;
    }
    for (size_t k = fKnots.size(); k-- > 1;)
        fKnots[k - 1].bend -= shares[k - 1] * fKnots[k].bend;
}

float ToningCurve::operator()(float level) const
{
    if (fKnots.empty())
        return level;
    const auto next = std::ranges::lower_bound(fKnots, level, {}, &Knot::x);
    if (next == fKnots.begin())
        return next->y;
    const Knot& from = next[-1];
    if (next == fKnots.end())
        return from.y;
    const float width = next->x - from.x, b = (level - from.x) / width, a = 1 - b;
    const float sag = a * b * ((1 + a) * from.bend + (1 + b) * next->bend) * width * width / 6;
    return std::clamp(a * from.y + b * next->y - sag, 0.0f, 1.0f);
}

} // namespace editor
