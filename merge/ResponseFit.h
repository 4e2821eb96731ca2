#pragma once

#include "merge/LuminanceSampling.h"

#include <span>
#include <vector>

namespace Project {

/// The coefficients of a polynomial by ascending powers. It maps a level between 0 and 1 to the light
/// that caused it. Fewer than two coefficients are no curve.
using PCurve = std::vector<float>;

float EvalResponse(float x, std::span<const float> curve);
float EvalResponseDeriv(float x, std::span<const float> curve);

/// The curve of degree 1 to 5 under which the sources, most exposed first, agree best on the light of
/// their samples; empty when they don't agree well under any.
PCurve MitsunagaResponseCurve(std::span<const PSampledSource> sources);

/// Blends a new fit into the curve of an earlier run, at that curve's level.
PCurve AverageCurves(const PCurve& previous, const PCurve& fit);

/// Solves a * x = b for a matrix of n rows by n columns; false when the matrix is singular.
bool GJsolveLinearEq(int32_t n, const double* a, const double* b, double* x);

} // namespace Project
