/*
 * Holds the settings of a fill and transfers them to a port's graphics context. The constructors
 * and setters write to data that copies of a brush can share, and the three Apply methods pass it
 * to DoApply with a purpose and, for one of them, a pen. Apply has to come before the fill, which
 * then uses the returned context. DoApply doesn't restore what it sets, so the settings outlast
 * the call.
 */
#include "graphics/CBrush.h"

#include "graphics/CPen.h"
#include "graphics/CSystemPort.h"
#include "graphics/ContextAttributes.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/HITheme.h"
#include "platform/drawing/NSGraphicsContext.h"

namespace Teskar {

namespace {

enum class EPurpose { Paint, Erase };

/// Makes the theme's background the context's fill. `HIThemeApplyBackground` only does so for a few kinds.
void ApplyThemeBackground(platform::CGContext& context, const CSystemPort& port, const CBrushData& brush)
{
    // The colour comes first so that the theme call can replace it. The other way round, it would
    // overwrite the fill that the theme has just set.
    SetFillColor(context, ThemeBackgroundKindToNSColor(brush.themeBackground));
    CRectL bounds;
    port.GetDrawBounds(bounds);
    HIThemeApplyBackground(OSRect(bounds), brush.themeBackground, brush.themeState, &context);
}

void ApplyThemeColors(
    platform::CGContext& context, const CSystemPort& port, const CBrushData& brush, EPurpose purpose)
{
    if (brush.themeBackground)
        ApplyThemeBackground(context, port, brush);
    // Erasing skips the brush colour if there is a background, where 0 means none. The order
    // matters, since a later colour replaces an earlier one; GetColor looks the three up in
    // reverse, so the two have to change together.
    if (purpose == EPurpose::Paint || !brush.themeBackground)
        SetFillColor(context, ThemeBrushToNSColor(brush.themeBrush));
    SetFillColor(context, ThemeTextColorToNSColor(brush.themeTextColor));
}

platform::NSGraphicsContext* DoApply(
    const CBrushData& brush, const CSystemPort& port, EPurpose purpose, const CPen* pen)
{
    platform::NSGraphicsContext* graphicsContext = port.GetOSPort();
    if (!graphicsContext)
        return nullptr;
    platform::CGContext& context = *graphicsContext->graphicsPort();
    // Any theme value besides these two leaves the context's fill colour and dash as they are.
    if (brush.theme == EDrawTheme::Theme) {
        ApplyThemeColors(context, port, brush, purpose);
    } else if (brush.theme == EDrawTheme::OwnColors) {
        SetFillColor(context, brush.foreground);
        SetLineDash(context, brush.texture);
    }
    if (pen)
        CGContextSetLineWidth(&context, pen->LineWidth());
    // Erasing leaves the context's blend mode as it is.
    if (purpose == EPurpose::Paint)
        SetBlendMode(context, brush.mode);
    return graphicsContext;
}

} // namespace

CBrush::CBrush(EDrawMode mode)
{
    fData.Change().mode = mode;
}

CBrush::CBrush(const CColor& color, EDrawMode mode)
    : CBrush(mode)
{
    fData.Change().foreground = color;
}

CBrush::CBrush(const CTexture& texture, EDrawMode mode)
    : CBrush(mode)
{
    fData.Change().texture = texture;
}

CBrush::CBrush(const CTexture& texture, const CColor& foreground, const CColor& background, EDrawMode mode)
    : CBrush(texture, mode)
{
    // No copy shares the data yet, so this change keeps the texture's dash.
    SetColors(foreground, background);
}

CBrush::CBrush(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor, uint32_t themeBackground,
    uint32_t themeState, EDrawMode mode)
    : CBrush(mode)
{
    SetTheme(theme, themeBrush, themeTextColor, themeBackground, themeState);
}

void CBrush::SetTheme(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor, uint32_t themeBackground,
    uint32_t themeState)
{
    // The brush's own foreground stays, and GetColor falls back on it if the theme yields no
    // colour.
    CBrushData& data = Change();
    data.theme = theme;
    data.themeBrush = themeBrush;
    data.themeTextColor = themeTextColor;
    data.themeBackground = themeBackground;
    data.themeState = themeState;
}

void CBrush::SetColors(const CColor& foreground, const CColor& background)
{
    CBrushData& data = Change();
    data.foreground = foreground;
    data.background = background;
}

CColor CBrush::GetColor() const
{
    if (fData->theme != EDrawTheme::Theme)
        return fData->foreground;
    // The last one that is set wins.
    for (const platform::NSColor* color : { ThemeTextColorToNSColor(fData->themeTextColor),
             ThemeBrushToNSColor(fData->themeBrush), ThemeBackgroundKindToNSColor(fData->themeBackground) })
        if (color)
            return ColorOf(*color);
    return fData->foreground;
}

platform::NSGraphicsContext* CBrush::Apply(CSystemPort& port) const
{
    return DoApply(*fData, port, EPurpose::Paint, nullptr);
}

platform::NSGraphicsContext* CBrush::ApplyWithPen(CSystemPort& port, const CPen& pen) const
{
    return DoApply(*fData, port, EPurpose::Paint, &pen);
}

platform::NSGraphicsContext* CBrush::ApplyErase(CSystemPort& port) const
{
    return DoApply(*fData, port, EPurpose::Erase, nullptr);
}

} // namespace Teskar
