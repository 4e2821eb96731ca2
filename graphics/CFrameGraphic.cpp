/*
 * Maps each frame style to the way it is drawn, the widths of its sides and the fill of its
 * interior. ThemeFrameOf divides the styles into those the platform's theme draws and those
 * painted here with a brush. Drawing, sizes and transparency all ask it first, so moving a style
 * from one group to the other changes all three. The inner and outer rectangles follow from
 * FrameSize.
 */
#include "graphics/CFrameGraphic.h"

#include "app/CProcess.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "graphics/ThemeMetrics.h"

#include <optional>

namespace Teskar {

namespace {

constexpr uint32_t kActiveState = 1;
constexpr uint32_t kPlacardBackground = 2;
constexpr uint32_t kSecondaryGroupBackground = 5;

/// The theme frame for a style, if the platform's theme draws it.
std::optional<EThemeFrame> ThemeFrameOf(EFrameStyle style)
{
    switch (style) {
    case EFrameStyle::PrimaryGroup:
        return EThemeFrame::PrimaryGroup;
    case EFrameStyle::SecondaryGroup:
        return EThemeFrame::SecondaryGroup;
    case EFrameStyle::TargetRing:
        return EThemeFrame::FocusRing;
    case EFrameStyle::Placard:
        return EThemeFrame::Well;
    default:
        return {};
    }
}

// Depends on the order of the enumeration: a style inserted between these two would count as well.
bool StandsOut(EFrameStyle style)
{
    return style >= EFrameStyle::DividerLeftUIK && style <= EFrameStyle::DividerBottomUIK;
}

/// A grey that stands out against the process's interface brightness.
CBrush ContrastBrush()
{
    CProcess* process = CProcess::Get();
    // Without a process the brightness counts as 1.
    const float brightness = process ? process->GetBrightness() : 1;
    // The grey moves away from the nearer end of the scale, so it stays between 0 and 1 for any
    // brightness in that range. Brightness 0.2 gives 0.44 and grey 112; brightness 1 gives 0.76
    // and grey 193.
    const float contrast = brightness < 0.47f ? brightness + 0.24f : brightness - 0.24f;
    const uint8_t gray = uint8_t(int32_t(contrast * 255));
    return CBrush(CColor(gray, gray, gray));
}

CBrush BrushOf(EFrameStyle style)
{
    CDrawTools& tools = *CDrawTools::Get();
    switch (style) {
    case EFrameStyle::SolidDark:
        return tools.Brush_Black();
    case EFrameStyle::SolidLight:
        return tools.Brush_White();
    case EFrameStyle::DimBorder:
        return tools.Brush_DimBorder();
    case EFrameStyle::ActiveBorder:
    case EFrameStyle::Out3D:
    case EFrameStyle::In3D:
    case EFrameStyle::ScrollerWell:
    case EFrameStyle::Etched:
        return tools.Brush_ActiveBorder();
    default:
        return StandsOut(style) ? ContrastBrush() : tools.Brush_3DShadow();
    }
}

CBrush ThemeBackground(uint32_t kind)
{
    return CBrush(EDrawTheme::Theme, 0, 0, kind, kActiveState);
}

} // namespace

CFrameGraphic::CFrameGraphic(EFrameStyle style)
    : fStyle(style)
{
}

CFrameGraphic::CFrameGraphic(const CRectL& bounds, EFrameStyle style)
    : fBounds(bounds)
    , fStyle(style)
{
}

void CFrameGraphic::Draw(CSystemPort& port) const
{
    DrawFrame(port, fBounds, fStyle);
}

bool CFrameGraphic::TransparentFrame() const
{
    return FrameIsTransparent(fStyle);
}

void CFrameGraphic::DrawFrame(CSystemPort& port, const CRectL& rect, EFrameStyle style)
{
    if (const std::optional<EThemeFrame> frame = ThemeFrameOf(style)) {
        port.DrawThemeFrame(rect, *frame, kActiveState, EThemeRect::Outside);
        return;
    }
    // Styles without a frame have to leave here, since BrushOf has a fallback brush even for them.
    const CRectL sides = FrameSize(style);
    if (sides == CRectL())
        return;
    const CBrush brush = BrushOf(style);
    port.Frame(rect, sides, brush);
}

CRectL CFrameGraphic::FrameSize(EFrameStyle style)
{
    if (const std::optional<EThemeFrame> frame = ThemeFrameOf(style))
        return ThemeFrameSize(*frame);
    // This too depends on the order of the enumeration: the styles from SolidDark to Etched must
    // stay together, as each gets one pixel on every side.
    if (style >= EFrameStyle::SolidDark && style <= EFrameStyle::Etched)
        return { 1, 1, 1, 1 };
    // The widths are in the order left, top, right, bottom.
    switch (style) {
    case EFrameStyle::DividerLeft:
    case EFrameStyle::DividerLeftUIK:
        return { 1, 0, 0, 0 };
    case EFrameStyle::DividerTop:
    case EFrameStyle::DividerTopUIK:
        return { 0, 1, 0, 0 };
    case EFrameStyle::DividerRight:
    case EFrameStyle::DividerRightUIK:
        return { 0, 0, 1, 0 };
    case EFrameStyle::DividerBottom:
    case EFrameStyle::DividerBottomUIK:
        return { 0, 0, 0, 1 };
    case EFrameStyle::DividerLeftRight:
        return { 1, 0, 1, 0 };
    case EFrameStyle::DividerTopBottom:
        return { 0, 1, 0, 1 };
    default:
        return {};
    }
}

CRectL CFrameGraphic::InnerFrame(const CRectL& rect, EFrameStyle style)
{
    // FrameInset changes its argument, hence the copy.
    CRectL inner = rect;
    FrameInset(inner, style);
    return inner;
}

CRectL CFrameGraphic::OuterFrame(const CRectL& rect, EFrameStyle style)
{
    CRectL outer = rect;
    FrameOutset(outer, style);
    return outer;
}

bool CFrameGraphic::FrameIsTransparent(EFrameStyle style)
{
    // SecondaryGroup and Placard count as transparent although FrameFillBrush has a brush for
    // them, so callers can't derive one answer from the other.
    return ThemeFrameOf(style).has_value();
}

bool CFrameGraphic::FrameFillBrush(EFrameStyle style, CBrush& brush)
{
    // PrimaryGroup and TargetRing are drawn by the theme too, but have no fill and end up in the
    // last branch. The UIK dividers are filled with the same contrast grey that BrushOf uses for
    // their line.
    if (style == EFrameStyle::SecondaryGroup)
        brush = ThemeBackground(kSecondaryGroupBackground);
    else if (style == EFrameStyle::Placard)
        brush = ThemeBackground(kPlacardBackground);
    else if (StandsOut(style))
        brush = ContrastBrush();
    else
        return false;
    return true;
}

} // namespace Teskar
