#pragma once

#include <span>
#include <vector>

namespace Project {

/// Interpolates a smooth curve through the points of the toning curve. A corner point splits it into paths
/// that meet there with independent slopes; outside its points the curve is flat.
class CSplineSolver {
public:
    virtual ~CSplineSolver() = default;

    /// Points must be added in order of increasing x. Only the first 16 are used.
    void Add(double x, double y, bool smooth);

    /// Calculates the slopes; call this before `EvaluateFloat`.
    virtual void Solve();

    /// Without points the curve is the identity.
    double EvaluateFloat(double x) const;

    /// Pulls the slopes towards 1, more strongly where the curve is already close to it.
    void Localize();

protected:
    struct Knot {
        double x, y;
        bool smooth;
        double slopeBefore = 0, slopeAfter = 0; // different at a corner
    };

    /// Passes each path to `findSlopes`, which returns a slope for each of its knots.
    template <class FindSlopes> void SolvePaths(FindSlopes findSlopes);

    static double Rise(std::span<const Knot> path, size_t segment);
    /// The slopes of the parabolas through each inner knot and its neighbours; 0 at the ends.
    static std::vector<double> InnerSlopes(std::span<const Knot> path);

private:
    std::vector<Knot> fKnots;
};

/// Calculates each slope from just the neighbouring points.
class CKorvanSplineSolver : public CSplineSolver {
public:
    void Solve() override;
};

/// The nearest level from 0 to 255.
int Clamp8(double value);

} // namespace Project
