#pragma once

#include "merge/LuminanceSampling.h"

#include <span>
#include <vector>

namespace Project {

/// The coefficients of a polynomial, by ascending powers, that maps a level between 0 and 1 to the light that
/// caused it. With fewer than two coefficients, there is no curve.
using PCurve = std::vector<float>;

float EvalResponse(float x, std::span<const float> curve);
float EvalResponseDeriv(float x, std::span<const float> curve);

/// The curve of degree 1 to 5 with which the sources, from most to least exposed, agree best about the light
/// of their samples; empty if they don't agree well enough with any.
PCurve MitsunagaResponseCurve(std::span<const PSampledSource> sources);

/// Blends a new fit with the curve from an earlier run, scaled to that curve.
PCurve AverageCurves(const PCurve& previous, const PCurve& fit);

/// Solves a * x = b for an n by n matrix; returns false if the matrix is singular.
bool GJsolveLinearEq(int32_t n, const double* a, const double* b, double* x);

} // namespace Project
