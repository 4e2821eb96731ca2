#pragma once

#include "Solids.h"

/// How a surface answers light at one place.
struct Surface {
    Vec colour; // the part of the light that it scatters
    Vec glow{}; // the light of its own
    float gloss = 0; // the part that it mirrors when seen from the front
    float blur = 0; // how far the mirror image is spread
};

/// The window's opening in the wall, through which all daylight comes.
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

/// A reader's room on a bright day: a window on the sea, a lamp, and a bookshelf in the shade.
std::vector<Solid> FurnishedRoom();

Surface SurfaceOf(const Solid&, Vec place);

/// What stands outside the window, by direction.
Vec Outside(Vec along);

/// Its light without the detail, for what it shines upon.
Vec Daylight(Vec along);
