#pragma once

#include "foundation/CRect.h"
#include "platform/desktop/NSGeometry.h"

namespace Teskar {

// Between the framework's screen, whose origin is the top left of the primary monitor with y growing
// downwards, and the platform's, which begins at the bottom left and grows upwards.

platform::NSPoint TranslateScreenCPointToCG(const CPointL& point);
CPointL TranslateScreenCGToCPoint(const platform::NSPoint& point);
platform::NSRect TranslateScreenCRecttoCG(const CRectL& rect);
CRectL TranslateScreenCGtoCRect(const platform::NSRect& rect);

} // namespace Teskar
