#include "controls/sheets/CTextRow.h"

#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"

namespace Teskar {

namespace {

/// Space before the icon, and before the text
constexpr int32_t kGap = 2;

} // namespace

void CTextRow::Draw(CSystemPort& port, const CRectL& rect) const
{
    CDrawTools& tools = *CDrawTools::Get();
    const int32_t middle = rect.top + rect.Height() / 2;
    if (isDivider) {
        port.FillRect({ rect.left, middle, rect.right, middle + 1 }, tools.Brush_DimBorder());
        return;
    }
    int32_t left = rect.left + indent;
    if (icon) {
        port.Plot(
            icon->State(isAble, isActive, IsHighlighted(), false), { left + kGap, middle }, 0, 0.5, CastF);
        left += kGap + iconSpace;
    }
    CFont colored = font;
    if (IsHighlighted())
        colored.SetForeground(tools.Color_3DTextInvert());
    CFlags<uint32_t> flags;
    flags.Set(kText_Disabled, !isAble || !isActive);
    port.DrawString(text, { left + kGap, middle }, colored, ETextAlign::Left, ETextPos::Middle, flags);
}

int32_t CTextRow::Width(const CSystemPort& port) const
{
    const int32_t iconWidth = icon ? kGap + iconSpace : 0;
    const int32_t textWidth = text.NotEmpty() ? kGap + port.StringWidth(text, font) : 0;
    return isDivider ? 0 : indent + iconWidth + textWidth + kGap;
}

} // namespace Teskar
