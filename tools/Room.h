#pragma once

#include "Solids.h"

/// How a surface responds to light at one point.
struct Surface {
    Vec color; // the part of the light that it scatters
    Vec glow{}; // the light that it emits
    float gloss = 0; // the part that it reflects like a mirror when seen from the front
    float blur = 0; // how blurred that reflection is
};

/// The window opening in the wall, through which all daylight enters.
struct Window {
    float left = -1.62f, right = 0.38f, low = 0.92f, high = 2.28f, depth = 2.85f;
};

constexpr Window kWindow;
constexpr Vec kToSun{ -0.5f, 0.66f, 1.f };
constexpr Vec kSunlight{ 19.f, 17.2f, 14.f };
constexpr Vec kBulb{ -2.02f, 1.2f, 1.5f };
constexpr float kBulbRadius = 0.035f;
constexpr Vec kBulbGlow{ 60, 44, 26 };
constexpr Vec kShadeGlow{ 1.9f, 1.15f, 0.52f };

/// A reading room on a bright day: a window with a view of the sea, a lamp, and a bookshelf in the shade.
std::vector<Solid> FurnishedRoom();

Surface SurfaceOf(const Solid&, Vec place);

/// What can be seen outside the window in a direction.
Vec Outside(Vec along);

/// The same light without the details, for illuminating the room.
Vec Daylight(Vec along);
