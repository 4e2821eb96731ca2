/*
 * Builds a piecewise cubic from knots and evaluates it. Solve has SolvePaths cut the knots into
 * paths at the corners, and a slope finder returns one slope per knot of a path, which is stored
 * in the knots. Localize goes through the same splitter but starts from the slopes already stored,
 * so it must follow Solve. EvaluateFloat reads just the positions and slopes.
 */
#include "merge/CSplineSolver.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace Project {

namespace {

constexpr size_t kMaximumKnots = 16;

/// How far a segment deviates from slope 1, as an angle.
double Departure(double rise)
{
    // 0 for a rise of 1, and a quarter of pi for a rise of 0 or 2.
    return std::atan(std::abs(rise - 1));
}

/// Solves for the slopes of the natural cubic spline, starting from estimates; `widths` are the segment
/// widths.
std::vector<double> NaturalSlopes(const std::vector<double>& estimates, const std::vector<double>& widths)
{
    const size_t last = estimates.size() - 1;
    std::vector<double> above(last + 1), right(last + 1);
    above[0] = 0.5;
    // A natural end needs m0 + m1 / 2 = 1.5 * rise. Solve makes the first two estimates add up to
    // 2 * rise, hence 0.75; the last row works the same way.
    right[0] = 0.75 * (estimates[0] + estimates[1]);
    for (size_t k = 1; k <= last; ++k) {
        double below = 0.5, value = 0.75 * (estimates[last - 1] + estimates[last]);
        if (k < last) {
            const double both = 2 * (widths[k - 1] + widths[k]);
            below = both > 0 ? widths[k] / both : 0;
            above[k] = both > 0 ? widths[k - 1] / both : 0;
            value = 1.5 * estimates[k];
        }
        // With widths that aren't negative, `above` stays within 0.5 and the pivot is at least
        // 0.75, so elimination needs no row exchanges.
        const double pivot = 1 - above[k - 1] * below;
        above[k] /= pivot;
        right[k] = (value - right[k - 1] * below) / pivot;
    }
    for (size_t k = last; k-- > 0;)
        right[k] -= above[k] * right[k + 1];
    return right;
}

} // namespace

void CSplineSolver::Add(double x, double y, bool smooth)
{
    if (fKnots.size() < kMaximumKnots)
        fKnots.push_back({ x, y, smooth });
}

template <class FindSlopes> void CSplineSolver::SolvePaths(FindSlopes findSlopes)
{
    // A corner ends one path and starts the next: with knots 0 to 4 and a corner at 2, the paths
    // are 0 to 2 and 2 to 4.
    for (size_t first = 0, last; first + 1 < fKnots.size(); first = last) {
        last = first + 1;
        while (last + 1 < fKnots.size() && fKnots[last].smooth)
            ++last;
        const std::vector<double> slopes = findSlopes(std::span(fKnots).subspan(first, last - first + 1));
        for (size_t k = first; k <= last; ++k) {
            if (k > first)
                fKnots[k].slopeBefore = slopes[k - first];
            if (k < last)
                fKnots[k].slopeAfter = slopes[k - first];
        }
    }
}

double CSplineSolver::Rise(std::span<const Knot> path, size_t segment)
{
    const double width = path[segment + 1].x - path[segment].x;
    return width != 0 ? (path[segment + 1].y - path[segment].y) / width : 0;
}

std::vector<double> CSplineSolver::InnerSlopes(std::span<const Knot> path)
{
    std::vector<double> slopes(path.size());
    for (size_t k = 1; k + 1 < path.size(); ++k) {
        const double before = path[k].x - path[k - 1].x, after = path[k + 1].x - path[k].x;
        // Each rise is weighted with the width of the other segment, so the shorter one counts
        // more: rises 1 and 4 over widths 1 and 2 give (1 * 2 + 4 * 1) / 3 = 2.
        if (before + after != 0)
            slopes[k] = (Rise(path, k - 1) * after + Rise(path, k) * before) / (before + after);
    }
    return slopes;
}

void CSplineSolver::Solve()
{
    SolvePaths([](std::span<const Knot> path) {
        const size_t last = path.size() - 1;
        if (last == 1)
            return std::vector(2, Rise(path, 0));
        std::vector<double> slopes = InnerSlopes(path), widths;
        slopes[last] = 2 * Rise(path, last - 1) - slopes[last - 1];
        slopes[0] = 2 * Rise(path, 0) - slopes[1];
        for (size_t k = 0; k < last; ++k)
            widths.push_back(path[k + 1].x - path[k].x);
        return NaturalSlopes(slopes, widths);
    });
}

void CKorvanSplineSolver::Solve()
{
    SolvePaths([](std::span<const Knot> path) {
        const size_t last = path.size() - 1;
        if (last == 1)
            return std::vector(2, Rise(path, 0));
        std::vector<double> slopes = InnerSlopes(path);
        // This makes the second derivative zero at the ends without solving a system of equations.
        slopes[last] = (3 * Rise(path, last - 1) - slopes[last - 1]) / 2;
        slopes[0] = (3 * Rise(path, 0) - slopes[1]) / 2;
        return slopes;
    });
}

void CSplineSolver::Localize()
{
    SolvePaths([](std::span<const Knot> path) {
        constexpr double kQuarter = std::numbers::pi / 4;
        const size_t last = path.size() - 1;
        std::vector<double> slopes;
        for (size_t k = 0; k <= last; ++k) {
            const double before = Departure(Rise(path, k > 0 ? k - 1 : 0));
            const double after = Departure(Rise(path, k < last ? k : last - 1));
            double kept = std::min(before / kQuarter, 1.0);
            // Departures of 0 on both sides would give 0 / 0. If just one is 0, the ratio is 0 and
            // the slope becomes exactly 1.
            if (k > 0 && k < last)
                kept = before == after && after == 0 ? 0 : std::min(before, after) / std::max(before, after);
            // The first knot of a path may be a corner, whose slopeBefore belongs to the previous
            // path.
            slopes.push_back(((k > 0 ? path[k].slopeBefore : path[k].slopeAfter) - 1) * kept + 1);
        }
        return slopes;
    });
}

double CSplineSolver::EvaluateFloat(double x) const
{
    if (fKnots.empty())
        return x;
    if (x <= fKnots.front().x)
        return fKnots.front().y;
    // Written as a negation so that NaN returns here too; the search below would find no knot for
    // it.
    if (!(x < fKnots.back().x))
        return fKnots.back().y;

    const auto next
        = std::find_if(fKnots.begin() + 1, fKnots.end(), [x](const Knot& knot) { return knot.x >= x; });
    const Knot &from = next[-1], &to = *next;
    if (x == to.x && !to.smooth)
        return to.y;
    // The search ensures from.x < x <= to.x, so the width isn't zero even if knots coincide.
    const double width = to.x - from.x, a = (x - from.x) / width, b = (to.x - x) / width;
    return (from.y * (2 - b + a) + from.slopeAfter * width * a) * b * b
        + (to.y * (2 - a + b) - to.slopeBefore * width * b) * a * a;
}

int Clamp8(double value)
{
    // Limiting before the conversion keeps it within the range of int; NaN gives 0.
    return value > 0 ? int(std::min(value + 0.5, 255.0)) : 0;
}

} // namespace Project
