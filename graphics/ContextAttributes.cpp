/*
 * Translates the framework's rectangles, colours, draw modes and dashes into platform values, and
 * sets all but the rectangles on a context that the caller passes in.
 */
#include "graphics/ContextAttributes.h"

#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSColor.h"

#include <cmath>

namespace Teskar {

platform::NSRect OSRect(const CRectL& rect)
{
    // Converting before subtracting avoids integer overflow for very wide or tall rectangles.
    return { { double(rect.left), double(rect.top) },
        { double(rect.right) - rect.left, double(rect.bottom) - rect.top } };
}

CColor ColorOf(const platform::NSColor& color)
{
    // Rounds to the nearest step, so 0.5 becomes 128 and a byte divided by 255 comes back
    // unchanged. Parts must lie between 0 and 1 to fit a byte.
    const auto byte = [](double part) { return uint8_t(std::lround(part * 255)); };
    return CColor(byte(color.redComponent()), byte(color.greenComponent()), byte(color.blueComponent()));
}

void SetFillColor(platform::CGContext& context, const CColor& color)
{
    // Bytes from 0 to 255 become parts from 0 to 1; the final 1 makes the colour opaque.
    CGContextSetRGBFillColor(&context, color.Red() / 255.0, color.Green() / 255.0, color.Blue() / 255.0, 1);
}

void SetStrokeColor(platform::CGContext& context, const CColor& color)
{
    CGContextSetRGBStrokeColor(&context, color.Red() / 255.0, color.Green() / 255.0, color.Blue() / 255.0, 1);
}

void SetFillColor(platform::CGContext& context, const platform::NSColor* color)
{
    if (color)
        SetFillColor(context, ColorOf(*color));
}

void SetStrokeColor(platform::CGContext& context, const platform::NSColor* color)
{
    if (color)
        SetStrokeColor(context, ColorOf(*color));
}

void SetBlendMode(platform::CGContext& context, EDrawMode mode)
{
    CGContextSetBlendMode(&context, platform::CGBlendMode(penModeToBlendMode(OSDrawMode(mode))));
}

void SetLineDash(platform::CGContext& context, const CTexture& texture)
{
    if (texture.dashLengths.size() >= 2)
        CGContextSetLineDash(&context, texture.dashPhase, texture.dashLengths);
}

} // namespace Teskar
