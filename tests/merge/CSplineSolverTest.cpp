/*
 * Checks that the curve solved from control points passes through them, bends smoothly except at
 * corners and matches the curve that the editor applies. Solved adds the points in the given
 * order, solves and hands back the solver, so most tests only evaluate it. The solver works from 0
 * to 255 and the editor's curve from 0 to 1, so one is scaled before they are compared.
 */
#include "merge/CSplineSolver.h"

#include "editor/ToningCurve.h"

#include <gtest/gtest.h>

#include <algorithm>
#include <cmath>

using namespace Project;

namespace {

struct Point {
    double x, y;
    bool smooth = true;
};

template <class Solver = CSplineSolver> Solver Solved(std::initializer_list<Point> points)
{
    Solver solver;
    for (const Point& point : points)
        solver.Add(point.x, point.y, point.smooth);
    solver.Solve();
    return solver;
}

// A negative step measures the slope on the left of x: at 60 with -1e-4, it compares 59.9999 with
// 60.
double SlopeAt(const CSplineSolver& solver, double x, double step)
{
    return (solver.EvaluateFloat(x + step) - solver.EvaluateFloat(x)) / step;
}

} // namespace

TEST(CSplineSolver, StraightPointsGiveAStraightCurve)
{
    // Without points, the curve is y = x. The array holds CSplineSolver objects, so what
    // CKorvanSplineSolver computed is evaluated through that type.
    const CSplineSolver curves[] = { Solved({}), Solved({ { 0, 0 }, { 255, 255 } }),
        Solved({ { 0, 0 }, { 60, 60 }, { 200, 200, false }, { 255, 255 } }),
        Solved<CKorvanSplineSolver>({ { 0, 0 }, { 60, 60 }, { 70, 70 }, { 255, 255 } }) };
    for (const CSplineSolver& curve : curves) {
        for (int x = 0; x < 256; ++x)
            ASSERT_EQ(Clamp8(curve.EvaluateFloat(x)), x);
    }
}

TEST(CSplineSolver, RunsSmoothlyThroughItsPoints)
{
    const CSplineSolver curve = Solved({ { 10, 40 }, { 60, 90 }, { 150, 100 }, { 240, 230 } });
    EXPECT_DOUBLE_EQ(curve.EvaluateFloat(60), 90);
    EXPECT_DOUBLE_EQ(curve.EvaluateFloat(150), 100);
    // Outside the points, the curve keeps the output of the nearest end: 0 gives the 40 of the
    // point at 10.
    EXPECT_EQ(curve.EvaluateFloat(0), 40);
    EXPECT_EQ(curve.EvaluateFloat(255), 230);
    // The slope and its change are the same on both sides of a point. At the ends, the curve is straight.
    const auto bend = [&](double x, double step) {
        return (SlopeAt(curve, x + step, step) - SlopeAt(curve, x, step)) / step;
    };
    EXPECT_NEAR(SlopeAt(curve, 60, -1e-4), SlopeAt(curve, 60, 1e-4), 1e-4);
    EXPECT_NEAR(bend(60, -0.01), bend(60, 0.01), 1e-3);
    // The steps at the ends go inwards, since the curve is constant beyond them.
    EXPECT_NEAR(bend(10, 0.01), 0, 1e-3);
    EXPECT_NEAR(bend(240, -0.01), 0, 1e-3);
}

TEST(CSplineSolver, CornersSplitTheCurve)
{
    CSplineSolver curve = Solved({ { 0, 0 }, { 50, 80 }, { 100, 100, false }, { 200, 110 }, { 255, 255 } });
    const CSplineSolver left = Solved({ { 0, 0 }, { 50, 80 }, { 100, 100 } });
    const CSplineSolver right = Solved({ { 100, 100 }, { 200, 110 }, { 255, 255 } });
    curve.Solve(); // solving again changes nothing
    for (int x = 0; x < 256; ++x)
        ASSERT_DOUBLE_EQ(curve.EvaluateFloat(x), (x < 100 ? left : right).EvaluateFloat(x));
}

TEST(CSplineSolver, DrawsTheCurveThatTheEditorApplies)
{
    const std::initializer_list<Point> cases[] = {
        { { 100, 30 } },
        { { 20, 20 }, { 230, 230 } },
        { { 20, 0 }, { 120, 60 }, { 122, 190 }, { 230, 255 } },
        { { 0, 0, false }, { 60, 90 }, { 80, 100 }, { 120, 40, false }, { 200, 60 }, { 255, 255 } },
    };
    for (const auto& points : cases) {
        SCOPED_TRACE(testing::Message() << points.size() << " points");
        host::SplineCurve curve{};
        for (const Point& point : points) {
            // The host's points hold the output first, then the input. The count may go up only
            // after both arrays are filled at the same index.
            curve.points[curve.count] = { int32_t(point.y), int32_t(point.x) };
            curve.continuity[curve.count++] = point.smooth;
        }
        const editor::ToningCurve applied(curve);
        const CSplineSolver drawn = Solved(points);
        for (int x = 0; x < 256; ++x)
            ASSERT_NEAR(applied(float(x) / 255) * 255, std::clamp(drawn.EvaluateFloat(x), 0.0, 255.0), 0.01)
                << x;
    }
}

TEST(CSplineSolver, HandlesPointsWithTheSameInput)
{
    EXPECT_EQ(Solved({ { 100, 30 } }).EvaluateFloat(7), 30);
    // Equal inputs leave intervals of width 0, which must not end in a division by 0. No
    // particular value is expected at 100.
    const CSplineSolver curve
        = Solved({ { 0, 0 }, { 100, 30 }, { 100, 60 }, { 100, 90 }, { 100, 100, false }, { 255, 255 } });
    for (int x = 0; x < 256; ++x)
        ASSERT_TRUE(std::isfinite(curve.EvaluateFloat(x)));
}

TEST(CSplineSolver, UsesOnlySixteenPoints)
{
    CSplineSolver curve;
    // Points 16 to 19 are dropped, so the curve ends at (15, 15) and input 19 gives 15.
    for (int i = 0; i < 20; ++i)
        curve.Add(i, i, false);
    curve.Solve();
    EXPECT_EQ(curve.EvaluateFloat(19), 15);
}

TEST(CSplineSolver, LevelsStayInRange)
{
    // Halves round up. The limits have to apply before the conversion to an integer, because 1e300
    // doesn't fit one.
    const struct {
        double value;
        int level;
    } cases[]
        = { { -0.7, 0 }, { 0.4, 0 }, { 0.5, 1 }, { 254.6, 255 }, { 300, 255 }, { 1e300, 255 }, { NAN, 0 } };
    for (const auto& c : cases)
        EXPECT_EQ(Clamp8(c.value), c.level) << c.value;
}
