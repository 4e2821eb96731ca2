#pragma once

#include "graphics/CBrush.h"
#include "graphics/CIconSet.h"

namespace Teskar {

// Interfaces can be darker than usual. Drawn controls follow.

/// From 0 to 1, the usual brightness
float InterfaceBrightness();
bool IsInterfaceDark();
/// The second one when it isn't empty and the interface is dark
const CIconSet& BestIconSet(const CIconSet& icons, const CIconSet& onDark);
/// The brush's colour, darker by a factor
CBrush Dimmed(const CBrush& brush, double factor);
CColor Gray(double level);

} // namespace Teskar
