#pragma once

#include "graphics/CTexture.h"
#include "graphics/ThemeColors.h"

namespace platform {
class CGContext;
}

/// How brushes, pens and fonts tell a context what they are.
namespace Teskar {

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
