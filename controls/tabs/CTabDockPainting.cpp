/*
 * Places and draws the tabs, body and drag bar of a dock, and the feedback for a tab dragged over
 * it. Draw first brings the tab rectangles up to date, then paints each part clipped to its own
 * rectangle. DrawView adds the drop feedback on top. DropModeAt and DropFeedback divide the dock
 * by the same band sizes and have to be changed together, or a drop would not match what is shown.
 */
#include "controls/Brightness.h"
#include "controls/scrolling/CSizeBar.h"
#include "controls/tabs/CTabDock.h"
#include "controls/tabs/CTabPane.h"
#include "controls/tabs/CTabPanel.h"
#include "controls/tabs/TabStrip.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CSystemPort.h"
#include "views/CContext.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

constexpr CTabMetrics kMetrics{ .titlePadding = 42 };
constexpr int32_t kBaseline = 4;

// Thickness of the band or ring that shows where a tab would be dropped
constexpr int32_t kBand = 7;
constexpr int32_t kRing = 6;

} // namespace

CFont CTabDock::LabelFont() const
{
    return CDrawTools::Get()->Font_UISmall();
}

CFont CTabDock::BoldLabelFont() const
{
    return CDrawTools::Get()->Font_UISmallBold();
}

CBrush CTabDock::BodyBrush() const
{
    const float brightness = InterfaceBrightness();
    return brightness < 1 ? CBrush(Gray(255 * brightness)) : CDrawTools::Get()->Brush_TabFaceFront();
}

CBrush CTabDock::GetEraser(CPointL* origin) const
{
    if (origin)
        *origin = {};
    // The same brush fills the body in DrawTabBody, so erased areas blend in with it.
    return BodyBrush();
}

void CTabDock::UpdateTabGraphics()
{
    const CRectL& view = GetView();
    // Titles and tabs aren't compared, only the view's rectangle. After a change to those,
    // fTabsBounds has to differ from the view, or the old places stay in use.
    if (view == fTabsBounds)
        return;
    fTabsBounds = view;
    std::vector<int32_t> widths;
    // With a padding of 42, a title 58 pixels wide asks for a tab width of 100.
    for (const CTabPane* tab : fTabs)
        widths.push_back(
            GetContext()->StringWidth(tab->GetPanel()->TabTitle(), LabelFont()) + kMetrics.titlePadding);
    const std::vector<CRectL> places = PlaceTabs(widths, HeaderRect(), kMetrics);
    for (size_t i = 0; i < fTabs.size(); ++i)
        fTabs[i]->PlaceTab(places[i]);
}

void CTabDock::DrawView(const CViewState& state)
{
    CPane::DrawView(state);
    if (fDropMode == ETabDrag::None)
        return;
    CDrawTools& tools = *CDrawTools::Get();
    state.GetDrawPort()->DrawRegion(DropFeedback(), tools.Brush_3DSelect(), tools.Pen_3DDark());
}

void CTabDock::Draw(const CViewState& state)
{
    UpdateTabGraphics();
    CSystemPort& port = *state.GetDrawPort();
    const auto draw = [&](const CRectL& part, void (CTabDock::*drawPart)()) {
        const CRegion area = state.GetDrawArea() & CRegion(part);
        // Parts outside the area to redraw are skipped. Otherwise the clip region lasts until
        // `saved` goes out of scope, so no part can paint over its neighbours.
        if (area.IsEmpty())
            return;
        const CSaveGraphicsPort saved(port);
        port.SetClipRegion(area);
        (this->*drawPart)();
    };
    draw(HeaderRect(), &CTabDock::DrawTabHeader);
    draw(BodyRect(), &CTabDock::DrawTabBody);
    draw(BarRect(), &CTabDock::DrawDragBar);
}

void CTabDock::DrawTabHeader()
{
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *GetDrawPort();
    const float brightness = InterfaceBrightness();
    const CRectL header = HeaderRect();
    port.FillRect(header, Dimmed(tools.Brush_TabBehind(), brightness));
    if (fTabs.empty())
        return;
    CMenu* const menu = ShownFlyoutMenu();
    const std::vector<CTabPane*> tabs = TabsFromFront<CTabPane>(fTabs, fSelectedTab, fPressedTab);
    // Runs from back to front, so that the front tab covers the edges of the others.
    for (auto tab = tabs.rbegin(); tab != tabs.rend(); ++tab)
        DrawTab(**tab, *tab == fSelectedTab, *tab == fSelectedTab && menu);
    // The base line is normally drawn along with the selected tab. Without one, a line one pixel
    // high closes the header instead.
    if (!fSelectedTab) {
        port.FillRect({ header.left, header.bottom - 1, header.right, header.bottom },
            Dimmed(tools.Brush_White(), brightness));
    }
    if (menu)
        DrawTabFlyout(
            port, *this, GetPopupBox(), Dimmed(tools.Brush_TabFaceFront(), brightness), fPopupState);
}

void CTabDock::DrawTab(const CTabPane& tab, bool isSelected, bool hasFlyout)
{
    const float brightness = InterfaceBrightness();
    // A pressed tab looks like a front tab before it is selected, but the base line still belongs
    // to the selected one.
    const bool isFront = isSelected || &tab == fPressedTab;
    DrawTextTab(*GetDrawPort(), tab.GetTabRect(), tab.GetPanel()->TabTitle(),
        { .font = LabelFont(),
            .face = CBrush(Gray(255 * brightness)),
            .text = TabTextColor(*this, isFront, IsInterfaceDark()),
            .baseline = kBaseline,
            .isFront = isFront });
    if (isSelected) {
        // The gray runs from 146 at brightness 0 to 236 at brightness 1; at 0.5 it is 146 + 45 =
        // 191.
        DrawTabBaseLine(*GetDrawPort(), HeaderRect(), tab.GetTabRect(), hasFlyout,
            CBrush(Gray(146 + int32_t(90 * brightness))));
    }
}

void CTabDock::DrawTabBody()
{
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *GetDrawPort();
    const CRectL body = BodyRect();
    if (!fSelectedTab) {
        port.FillRect(body,
            Dimmed(
                fTabs.empty() ? tools.Brush_TabBehind() : tools.Brush_TabFaceBack(), InterfaceBrightness()));
        return;
    }
    port.FillRect(body, BodyBrush());
    const CRectL& tab = fSelectedTab->GetTabRect();
    // The right and bottom edges of a rectangle lie just outside it, so the last pixels are one
    // less.
    const int32_t right = body.right - 1;
    const int32_t bottom = body.bottom - 1;
    // The top line leaves a gap under the selected tab, which makes the tab and body look joined.
    // For a tab from 20 to 80, the pieces end at 21 and start again at 79.
    port.DrawLine(body.left, body.top, tab.left + 1, body.top, tools.Pen_TabBodyLight());
    port.DrawLine(tab.right - 1, body.top, right, body.top);
    port.DrawLine(body.left, body.top + 1, body.left, bottom);
    port.DrawLine(body.left + 1, bottom, right, bottom, tools.Pen_TabBodyShadow());
    port.DrawLine(right, body.top + 1, right, bottom - 1);
}

void CTabDock::DrawDragBar()
{
    CSizeBar::DrawRidge(*GetDrawPort(), BarRect(), CSizeBar::EOrientation::Horizontal, CanDragBar());
}

/// A ring in the dock, or a band where a new dock would be inserted. The outermost bands of the stack are
/// inside its first and last docks.
CRegion CTabDock::DropFeedback() const
{
    CRectL area = GetView();
    // For a dock from 0 to 100 in the middle of the stack, the ring spans 0 to 93 and the band
    // below it 93 to 100. If the dock is also the top one, the band above takes 0 to 7 and the
    // ring starts at 7. If it is the bottom one, the band below is 86 to 93 and the ring ends at
    // 86.
    const int32_t top = area.top + (IsTopDock() ? kBand : 0);
    const int32_t bottom = area.bottom - (IsBottomDock() ? kBand : 0);
    if (fDropMode == ETabDrag::NewDockAbove)
        return CRegion(area.left, area.top, area.right, top);
    if (fDropMode == ETabDrag::NewDockBelow)
        return CRegion(area.left, bottom - kBand, area.right, bottom);
    area.top = top;
    area.bottom = bottom - kBand;
    CRectL inner = area;
    inner.Inset(kRing);
    CRegion ring;
    ring.SetFrame(area, inner);
    return ring;
}

ETabDrag CTabDock::DropModeAt(const CPointL& point) const
{
    const CRectL& view = GetView();
    // An empty stack has nothing to insert a dock next to, so the whole dock accepts the tab.
    if (IsOnlyDock() && fTabs.empty())
        return ETabDrag::IntoDock;
    // Other docks need no zone at the top, since the lower band of the dock above them covers that
    // position.
    if (IsTopDock() && point.y < view.top + kBand)
        return ETabDrag::NewDockAbove;
    // In a dock from 0 to 100, the zone for a new dock below starts at 93, or at 86 in the bottom
    // dock.
    return point.y < view.bottom - (IsBottomDock() ? 2 * kBand : kBand) ? ETabDrag::IntoDock
                                                                        : ETabDrag::NewDockBelow;
}

} // namespace Teskar
