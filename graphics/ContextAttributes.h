#pragma once

#include "foundation/CRect.h"
#include "graphics/CTexture.h"
#include "graphics/ThemeColors.h"
#include "platform/desktop/NSGeometry.h"

namespace platform {
class CGContext;
}

/// Helpers for ports, brushes, pens and fonts to set up a context.
namespace Teskar {

platform::NSRect OSRect(const CRectL& rect);

/// Converts a platform colour; its transparency is dropped.
CColor ColorOf(const platform::NSColor& color);

void SetFillColor(platform::CGContext& context, const CColor& color);
void SetStrokeColor(platform::CGContext& context, const CColor& color);
// Null leaves the context unchanged.
void SetFillColor(platform::CGContext& context, const platform::NSColor* color);
void SetStrokeColor(platform::CGContext& context, const platform::NSColor* color);

void SetBlendMode(platform::CGContext& context, EDrawMode mode);
/// With fewer than two lengths, the context keeps its current dash.
void SetLineDash(platform::CGContext& context, const CTexture& texture);

} // namespace Teskar
