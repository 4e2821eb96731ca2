#pragma once

#include <span>
#include <vector>

namespace Project {

/// Draws a smooth curve through the points of the toning curve. A corner point splits it into paths that
/// meet there with slopes of their own; outside its points the curve is flat.
class CSplineSolver {
public:
    virtual ~CSplineSolver() = default;

    /// Points come in ascending x. The seventeenth and later ones are ignored.
    void Add(double x, double y, bool smooth);

    /// Finds the slopes, which `EvaluateFloat` needs.
    virtual void Solve();

    /// Without points the curve is the identity.
    double EvaluateFloat(double x) const;

    /// Pulls the slopes towards 1, the more the closer the curve already runs to it.
    void Localize();

protected:
    struct Knot {
        double x, y;
        bool smooth;
        double slopeBefore = 0, slopeAfter = 0; // they differ at a corner
    };

    /// Hands each path to `findSlopes`, which answers a slope for each of its knots.
    template <class FindSlopes> void SolvePaths(FindSlopes findSlopes);

    static double Rise(std::span<const Knot> path, size_t segment);
    /// The slopes of the parabolas through each inner knot and its neighbours; 0 at the ends.
    static std::vector<double> InnerSlopes(std::span<const Knot> path);

private:
    std::vector<Knot> fKnots;
};

/// Takes each slope from the neighbouring points alone.
class CKorvanSplineSolver : public CSplineSolver {
public:
    void Solve() override;
};

/// The nearest level from 0 to 255.
int Clamp8(double value);

} // namespace Project
