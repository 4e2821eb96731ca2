/*
 * Computes where the tabs of a row go, and draws them, the line below them and the menu arrow.
 * PlaceTabs turns widths into overlapping rectangles, which the drawing functions take as given,
 * without keeping any state between calls. A back tab leaves its lowest pixel row free for
 * DrawTabBaseLine. The arrow's shape and the end of that line depend on the same two widths, so
 * they have to match.
 */
#include "controls/tabs/TabStrip.h"

#include "controls/buttons/CCustomButton.h"
#include "controls/menus/OpenMenu.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"

#include <algorithm>

namespace Teskar {

namespace {

// Widths of the pictures at the ends of a tab
constexpr int32_t kLeftWidth = 17;
constexpr int32_t kRightWidth = 28;
/// How much of them is beside the tab's outline, in the row of the line below the tabs
constexpr int32_t kBesideLeft = 3;
constexpr int32_t kBesideRight = 12;

constexpr int32_t kTitleLeft = 12;
constexpr int32_t kBesideTitle = 32;

constexpr int32_t kFlyoutWidth = 18;
constexpr int32_t kFlyoutHeight = 16;
/// How far the tab shape around the arrow extends to its left
constexpr int32_t kFlyoutShape = 19;

} // namespace

std::vector<CRectL> PlaceTabs(
    const std::vector<int32_t>& widths, const CRectL& header, const CTabMetrics& metrics)
{
    const int32_t start = header.left + metrics.leftInset;
    const int32_t end = header.right - metrics.rightInset;
    const int32_t top = header.top + metrics.topInset;
    const int32_t others = std::max(int32_t(widths.size()), 1) - 1;
    // No tab may be so wide that the others can't show one step each. With the default metrics,
    // three tabs in a header from 0 to 200 get at most 198 - 0 - 2 * 8 = 182.
    const int32_t space = std::max(metrics.minimumWidth, end - start - others * metrics.minimumStep);

    std::vector<CRectL> tabs;
    int32_t x = start;
    for (const int32_t width : widths) {
        const int32_t used = std::min(std::max(width, metrics.minimumWidth), space);
        tabs.push_back({ x, top, x + used, top + metrics.tabHeight });
        x += used - metrics.overlap;
    }
    const int32_t span = tabs.empty() ? 0 : tabs.back().left - start;
    // The distance between the first and last left edge after squeezing. In that header, three
    // widths of 100 put the tabs at 0, 76 and 152. The last one ends at 252, which is 54 too far,
    // so 152 shrinks to 98.
    const int32_t fit = tabs.empty() ? 0 : span - std::max(0, tabs.back().right - end);
    // A single tab has no span to divide by, and its width is already limited.
    if (span <= 0 || fit >= span)
        return tabs;

    // All tabs move closer together in proportion, but each stays at least one step from the previous one.
    int32_t least = start;
    for (CRectL& tab : tabs) {
        // Half the span is added for rounding; the example gives 0, 49 and 98. In a narrow header
        // fit can be negative, and then the least position keeps the tabs in order.
        const auto left = int32_t((int64_t(tab.left - start) * fit + span / 2) / span) + start;
        tab.Offset(std::max(left, least) - tab.left, 0);
        least += metrics.minimumStep;
    }
    // A wide tab in front of narrow ones can still extend past the end. This pass goes from right
    // to left and pulls such tabs back, so that a step of each later tab remains visible.
    int32_t limit = end;
    for (auto tab = tabs.rbegin(); tab != tabs.rend(); ++tab) {
        tab->Offset(std::min(tab->right, limit) - tab->right, 0);
        limit -= metrics.minimumStep;
    }
    return tabs;
}

CRectL TextTabHitRect(const CRectL& tab)
{
    return { tab.left + 5, tab.top, tab.right - 14, tab.bottom };
}

CColor TabTextColor(const CPane& pane, bool isFront, bool isOnDark)
{
    if (!pane.IsAble() || !pane.IsActive())
        return CDrawTools::Get()->Color_3DTextDisabled();
    const uint32_t color = isFront ? 0xFF000000 : 0xFF4B4B4B;
    // Flips the lower three bytes and keeps the top one: 0xFF4B4B4B becomes 0xFFB4B4B4.
    return CColor(isOnDark ? color ^ 0xFFFFFF : color);
}

void DrawTextTab(CSystemPort& port, const CRectL& tab, CString title, const CTextTabLook& look)
{
    CDrawTools& tools = *CDrawTools::Get();
    const struct {
        int32_t left;
        int32_t right;
        const CIconSet& frontFill;
        const CIconSet& front;
        const CIconSet& backFill;
        const CIconSet& back;
    } pieces[] = {
        { tab.left, tab.left + kLeftWidth, tools.IconSet_TabFrontLeftFill(),
            tools.IconSet_TabFrontLeftNoGrip(), tools.IconSet_TabBackLeftFill(),
            tools.IconSet_TabBackLeft() },
        { tab.left + kLeftWidth, tab.right - kRightWidth, tools.IconSet_TabFrontCenterFill(),
            tools.IconSet_TabFrontCenter(), tools.IconSet_TabBackCenterFill(),
            tools.IconSet_TabBackCenter() },
        { tab.right - kRightWidth, tab.right, tools.IconSet_TabFrontRightFill(),
            tools.IconSet_TabFrontRight(), tools.IconSet_TabBackRightFill(), tools.IconSet_TabBackRight() },
    };
    for (const auto& piece : pieces) {
        const CRectL rect(piece.left, tab.top, piece.right, tab.bottom - (look.isFront ? 0 : 1));
        // The face is stamped first, so that the outline stays on top of it.
        port.Stamp((look.isFront ? piece.frontFill : piece.backFill).Normal(), rect, look.face);
        port.Plot((look.isFront ? piece.front : piece.back).Normal(), rect);
    }
    // Trims the function's own copy of the title. A tab that is 100 wide leaves 68 for the text.
    port.TrimStringToFit(title, look.font, tab.Width() - kBesideTitle, ETextTrim::End);
    CFont font = look.font;
    font.SetForeground(look.text);
    port.DrawString(title, { tab.left + kTitleLeft, tab.bottom - look.baseline }, font, ETextAlign::Left,
        ETextPos::Baseline);
}

void DrawTabBaseLine(
    CSystemPort& port, const CRectL& header, const CRectL& tab, bool hasFlyout, const CBrush& brush)
{
    // The pictures also contain a part of the line, but on scaled desktops it is blurred.
    const int32_t end = header.right - (hasFlyout ? kFlyoutWidth + kFlyoutShape : 0);
    // For a tab from 49 to 149, the gap extends from 52 to 137. With an arrow in a header that
    // ends at 200, the line stops at 163.
    const int32_t left = tab.left + kBesideLeft;
    const int32_t right = tab.right - kBesideRight;
    port.FillRect({ header.left, tab.bottom - 1, left, tab.bottom }, brush);
    if (right < end)
        port.FillRect({ right, tab.bottom - 1, end, tab.bottom }, brush);
}

CRectL TabFlyoutBox(const CRectL& header)
{
    return { header.right - kFlyoutWidth, header.top, header.right, header.top + kFlyoutHeight };
}

void DrawTabFlyout(
    CSystemPort& port, const CPane& pane, const CRectL& box, const CBrush& face, CFlags<uint32_t> state)
{
    CDrawTools& tools = *CDrawTools::Get();
    const CRectL shape(box.left - kFlyoutShape, box.top + 3, box.right, box.bottom);
    port.Stamp(tools.IconSet_TabFlyoutShapeFill().Normal(), shape, face);
    port.Plot(tools.IconSet_TabFlyoutShape().Normal(), shape);
    const CIcon arrow = tools.IconSet_TabOptionFlyout().State(
        pane.IsAble(), pane.IsActive(), state.Has(kPress_Pressed), state.Has(kPress_Rollover));
    port.Plot(arrow, { box.left + 3, box.top + 5 }, 0, 0);
}

void OpenTabFlyout(CMenu& menu, CMessenger& page, const CPane& pane, const CRectL& box,
    const CMouseClick& click, const std::function<void(bool)>& showPressed)
{
    CMessenger& receiver = page.IsTarget() ? *CMessenger::Bullseye() : page;
    OpenMenu(menu, receiver, pane, { box.left + 1, box.bottom }, click, showPressed);
}

} // namespace Teskar
