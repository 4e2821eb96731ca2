#pragma once

#include "foundation/CFlags.h"
#include "foundation/CRect.h"
#include "graphics/CBrush.h"
#include "graphics/CFont.h"

#include <algorithm>
#include <cstdint>
#include <functional>
#include <vector>

namespace Teskar {

class CMenu;
class CMessenger;
class CMouseClick;
class CPane;

// What all rows of tabs have in common: where the tabs lie and overlap, and how those with a title look.

/// How the tabs of a row lie
struct CTabMetrics {
    int32_t headerHeight = 16;
    int32_t leftInset = 0;
    int32_t rightInset = 2;
    int32_t topInset = 1;
    int32_t tabHeight = 15;
    /// At least so much of each tab shows when they are squeezed.
    int32_t leastStep = 8;
    int32_t titlePadding = 37;
    int32_t leastWidth = 43;
    int32_t overlap = 24;
};

/// Where tabs of these widths lie in a header; squeezed when there is too little room.
std::vector<CRectL> PlaceTabs(
    const std::vector<int32_t>& widths, const CRectL& header, const CTabMetrics& metrics);

/// The tabs in the order in which they cover each other, the front-most first: the selected one, the one that
/// is pressed, those before the selected one and those behind it.
template <typename Tab>
std::vector<Tab*> TabsFromFront(const std::vector<Tab*>& tabs, const Tab* selected, const Tab* pressed)
{
    std::vector<Tab*> ordered(tabs);
    auto others = ordered.begin();
    if (const auto front = std::find(others, ordered.end(), selected); front != ordered.end())
        std::reverse(others++, front + 1);
    if (const auto found = std::find(others, ordered.end(), pressed); found != ordered.end())
        std::rotate(others, found, found + 1);
    return ordered;
}

/// The part of a tab with a title that answers clicks: its ends are slanted.
CRectL TextTabHitRect(const CRectL& tab);

struct CTextTabLook {
    CFont font;
    CBrush face;
    CColor text;
    /// How far the title stands above the lower edge
    int32_t baseline = 3;
    bool isFront = false;
};

/// Of a tab's title. Those of a pane that can't be used are grey.
CColor TabTextColor(const CPane& pane, bool isFront, bool isOnDark = false);
void DrawTextTab(CSystemPort& port, const CRectL& tab, CString title, const CTextTabLook& look);
/// Draws the line below the tabs, which the selected one interrupts. Where there is an arrow it stops before.
void DrawTabBaseLine(
    CSystemPort& port, const CRectL& header, const CRectL& tab, bool hasFlyout, const CBrush& brush);

/// The arrow at the right end of a header that opens a menu. Its state holds bits of `EPressState`.
CRectL TabFlyoutBox(const CRectL& header);
void DrawTabFlyout(
    CSystemPort& port, const CPane& pane, const CRectL& box, const CBrush& face, CFlags<uint32_t> state);
/// Opens a menu below the arrow. The page that shows gets the command, or whoever has the focus on it.
void OpenTabFlyout(CMenu& menu, CMessenger& page, const CPane& pane, const CRectL& box,
    const CMouseClick& click, const std::function<void(bool)>& showPressed);

} // namespace Teskar
