#pragma once

#include "foundation/CRect.h"
#include "graphics/CTexture.h"
#include "graphics/ThemeColors.h"
#include "platform/desktop/NSGeometry.h"

namespace platform {
class CGContext;
}

/// How ports, brushes, pens and fonts speak with a context.
namespace Teskar {

platform::NSRect OSRect(const CRectL& rect);

/// What the platform's colour looks like; its transparency is dropped.
CColor ColorOf(const platform::NSColor& color);

void SetFillColor(platform::CGContext& context, const CColor& color);
void SetStrokeColor(platform::CGContext& context, const CColor& color);
// Null leaves the context as it is.
void SetFillColor(platform::CGContext& context, const platform::NSColor* color);
void SetStrokeColor(platform::CGContext& context, const platform::NSColor* color);

void SetBlendMode(platform::CGContext& context, EDrawMode mode);
/// A dash needs two lengths at least; without them the context keeps the one it has.
void SetLineDash(platform::CGContext& context, const CTexture& texture);

} // namespace Teskar
