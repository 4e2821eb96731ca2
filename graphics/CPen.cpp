/*
 * Keeps a pen's settings in shared data and transfers them to a graphics context when the pen is
 * applied. The constructors set size and mode first, then whatever else they were given, through
 * the same setters that callers use. The setters go through Change, which gives a copy its own
 * data before writing. Nothing reaches a context until Apply, so a pen changed afterwards must be
 * applied again.
 */
#include "graphics/CPen.h"

#include "graphics/CBrush.h"
#include "graphics/CSystemPort.h"
#include "graphics/ContextAttributes.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <algorithm>

namespace Teskar {

CPen::CPen(int32_t width, int32_t height, EDrawMode mode)
{
    SetSize(width, height);
    SetMode(mode);
}

CPen::CPen(const CColor& color, int32_t width, int32_t height, EDrawMode mode)
    : CPen(width, height, mode)
{
    SetColor(color);
}

// The pattern is ignored; only size and mode count.
CPen::CPen(const CPattern&, int32_t width, int32_t height, EDrawMode mode)
    : CPen(width, height, mode)
{
}

CPen::CPen(const CTexture& texture, int32_t width, int32_t height, EDrawMode mode)
    : CPen(width, height, mode)
{
    SetTexture(texture);
}

CPen::CPen(const CTexture& texture, const CColor& foreground, const CColor& background, int32_t width,
    int32_t height, EDrawMode mode)
    : CPen(texture, width, height, mode)
{
    SetColors(foreground, background);
}

CPen::CPen(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor, int32_t width, int32_t height,
    EDrawMode mode)
    : CPen(width, height, mode)
{
    SetTheme(theme, themeBrush, themeTextColor);
}

// Copies the data itself instead of sharing it. If it were shared, SetSize would drop the dash.
CPen::CPen(const CPen& other, int32_t width, int32_t height)
    : fData(*other.fData)
{
    SetSize(width, height);
}

CPen::CPen(const CBrush& brush, int32_t width, int32_t height)
    : CPen(width, height, brush.Data().mode)
{
    const CBrushData& source = brush.Data();
    SetTexture(source.texture);
    // The texture brings the brush's dash along, so it has to be cleared after SetTexture.
    fData.Change().texture.ClearDash();
    SetColors(source.foreground, source.background);
    SetTheme(source.theme, source.themeBrush, source.themeTextColor);
}

void CPen::SetTheme(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor)
{
    CPenData& data = Change();
    data.theme = theme;
    data.themeBrush = themeBrush;
    data.themeTextColor = themeTextColor;
}

void CPen::SetSize(int32_t width, int32_t height)
{
    CPenData& data = Change();
    data.width = width;
    // A pen made with width 3 and the default height of -1 becomes 3 by 3.
    data.height = height < 0 ? width : height;
}

void CPen::SetColors(const CColor& foreground, const CColor& background)
{
    CPenData& data = Change();
    data.foreground = foreground;
    data.background = background;
}

// Falls back to the foreground if the theme has no colour for the brush.
CColor CPen::GetColor() const
{
    if (fData->theme == EDrawTheme::Theme)
        if (const platform::NSColor* color = ThemeBrushToNSColor(fData->themeBrush))
            return ColorOf(*color);
    return fData->foreground;
}

double CPen::LineWidth() const
{
    // A pen of 4 by 2 gives 2.0, the default pen 0.5.
    return std::max(fData->width, fData->height) * 0.5;
}

platform::NSGraphicsContext* CPen::Apply(CSystemPort& port) const
{
    platform::NSGraphicsContext* graphicsContext = port.GetOSPort();
    if (!graphicsContext)
        return nullptr;
    platform::CGContext& context = *graphicsContext->graphicsPort();
    // Theme pens stroke with the brush colour and fill with the text colour. The pen's own
    // foreground and texture, which holds the dash, are used only with OwnColors. Width and mode
    // apply in either case.
    if (fData->theme == EDrawTheme::Theme) {
        SetStrokeColor(context, ThemeBrushToNSColor(fData->themeBrush));
        SetFillColor(context, ThemeTextColorToNSColor(fData->themeTextColor));
    } else if (fData->theme == EDrawTheme::OwnColors) {
        SetStrokeColor(context, fData->foreground);
        SetLineDash(context, fData->texture);
    }
    CGContextSetLineWidth(&context, LineWidth());
    SetBlendMode(context, fData->mode);
    return graphicsContext;
}

} // namespace Teskar
