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

// Shared by all rows of tabs: how the tabs are placed and overlap, and how tabs with a title are drawn.

/// The layout of a row of tabs
struct CTabMetrics {
    int32_t headerHeight = 16;
    int32_t leftInset = 0;
    int32_t rightInset = 2;
    int32_t topInset = 1;
    int32_t tabHeight = 15;
    /// The least width that stays visible of each tab when they are squeezed together
    int32_t minimumStep = 8;
    int32_t titlePadding = 37;
    int32_t minimumWidth = 43;
    int32_t overlap = 24;
};

/// Returns the positions of tabs with these widths in a header. They are squeezed together if there isn't
/// enough space.
std::vector<CRectL> PlaceTabs(
    const std::vector<int32_t>& widths, const CRectL& header, const CTabMetrics& metrics);

/// The tabs in the order in which they overlap, the front-most first: the selected one, the pressed one,
/// those before the selected one, and those after it.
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

/// The clickable part of a tab with a title, whose ends are slanted.
CRectL TextTabHitRect(const CRectL& tab);

struct CTextTabLook {
    CFont font;
    CBrush face;
    CColor text;
    /// Distance of the title's baseline from the lower edge
    int32_t baseline = 3;
    bool isFront = false;
};

/// The colour of a tab's title, which is grey if the pane is disabled or inactive.
CColor TabTextColor(const CPane& pane, bool isFront, bool isOnDark = false);
void DrawTextTab(CSystemPort& port, const CRectL& tab, CString title, const CTextTabLook& look);
/// Draws the line below the tabs, with a gap at the selected one. If there is an arrow, the line ends before
/// it.
void DrawTabBaseLine(
    CSystemPort& port, const CRectL& header, const CRectL& tab, bool hasFlyout, const CBrush& brush);

/// The arrow at the right end of a header, which opens a menu. Its state consists of `EPressState` bits.
CRectL TabFlyoutBox(const CRectL& header);
void DrawTabFlyout(
    CSystemPort& port, const CPane& pane, const CRectL& box, const CBrush& face, CFlags<uint32_t> state);
/// Opens a menu below the arrow. The command is sent to the current page, or to whatever has the focus on it.
void OpenTabFlyout(CMenu& menu, CMessenger& page, const CPane& pane, const CRectL& box,
    const CMouseClick& click, const std::function<void(bool)>& showPressed);

} // namespace Teskar
