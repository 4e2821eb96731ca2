#pragma once

#include "graphics/CBrush.h"
#include "graphics/CIconSet.h"

namespace Teskar {

// The interface can be darker than usual. Controls that the framework draws itself adapt to it.

/// From 0 to 1, which is the usual brightness
float InterfaceBrightness();
bool IsInterfaceDark();
/// Returns `onDark` if the interface is dark and that set isn't empty, otherwise `icons`.
const CIconSet& BestIconSet(const CIconSet& icons, const CIconSet& onDark);
/// A brush with the colour multiplied by a factor
CBrush Dimmed(const CBrush& brush, double factor);
CColor Gray(double level);

} // namespace Teskar
