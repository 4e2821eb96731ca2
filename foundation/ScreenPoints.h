#pragma once

#include "foundation/CRect.h"
#include "platform/desktop/NSGeometry.h"

namespace Teskar {

// Conversions between the framework's screen coordinates, with the origin at the top left of the primary
// monitor and y growing downwards, and the platform's, with the origin at the bottom left and y growing
// upwards.

platform::NSPoint TranslateScreenCPointToCG(const CPointL& point);
CPointL TranslateScreenCGToCPoint(const platform::NSPoint& point);
platform::NSRect TranslateScreenCRecttoCG(const CRectL& rect);
CRectL TranslateScreenCGtoCRect(const platform::NSRect& rect);

} // namespace Teskar
