/*
 * Shows one of several pages below a header, which holds either text tabs or a row of icons with a
 * title band under it. Pages are the cases of the base class, with indices from 1; index 0 selects
 * none. The pages store their tab rectangles, which UpdateTabGraphics brings up to date before hit
 * testing and painting, so changes to the visible pages have to invalidate them. One order of tabs
 * from front to back serves hit testing, painting in reverse, and finding a successor when the
 * selected page is hidden.
 */
#include "controls/tabs/CTabbedFrame.h"

#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "controls/buttons/CCustomButton.h"
#include "controls/menus/OpenMenu.h"
#include "controls/tabs/CTabbedPane.h"
#include "foundation/CTemporaryValue.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CContext.h"
#include "views/CViewState.h"
#include "views/tracking/CViewTracker.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CTabbedFrame> gTabbedFrameBuilder("CTabbedFrame");

/// The row of icons in an icon bar
constexpr int32_t kIconRowHeight = 25;
// The width of an icon tab. Titles count as 0 wide in an icon bar, so this padding makes up the
// whole width.
constexpr int32_t kIconTabSize = 22;
/// Space that the frame needs above its pages, in addition to the header
constexpr int32_t kAboveBody = 2;

} // namespace

// The buffer flag is added to whatever options the caller passes; the other constructor sets it in
// its body.
CTabbedFrame::CTabbedFrame(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, ETabStyle style, const CFont& labelFont, const CFont& boldLabelFont,
    CObjID caseID)
    : CSwitchPane(parent, frame, options.Bits() | kView_DrawBuffer, binding, id, caseID)
    , fStyle(style)
    , fLabelFont(labelFont)
    , fBoldLabelFont(boldLabelFont)
    , fMetrics(CalculateMetrics(style, boldLabelFont))
{
}

// The metrics are calculated from two other members. Members are initialized in the order of their
// declaration, so the style and the bold font have to be declared before fMetrics.
CTabbedFrame::CTabbedFrame(CView& parent, CJorvane& layout)
    : CSwitchPane(parent, layout)
    , fStyle(KivTabStyle(layout, ETabStyle::Default))
    , fLabelFont(KivLabelFont(layout))
    , fBoldLabelFont(KivBoldLabelFont(layout))
    , fMetrics(CalculateMetrics(fStyle, fBoldLabelFont))
{
    SetDrawBuffer(true);
}

CTabMetrics CTabbedFrame::CalculateMetrics(ETabStyle style, const CFont& boldFont)
{
    CTabMetrics metrics;
    if (style == ETabStyle::IconBar) {
        // The header holds the icon row and the title band. With a bold font 16 high it is 46: 25
        // for the icons, 20 for the title and 1 for the line below it.
        metrics.headerHeight = boldFont.Metrics().Height() + 30;
        metrics.leftInset = 2;
        metrics.tabHeight = kIconRowHeight - metrics.topInset;
        metrics.minimumStep = 10;
        metrics.titlePadding = metrics.minimumWidth = kIconTabSize;
        metrics.overlap = -2;
    }
    return metrics;
}

void CTabbedFrame::Measure(CContext& context, CJorvane& layout)
{
    // These defaults match GetInterior: an edge of 1 plus an inset of 1 make 2 on three sides, and
    // the header height plus 2 at the top. A change to one needs the same change to the other.
    const int32_t height
        = CalculateMetrics(KivTabStyle(layout, ETabStyle::Default), KivBoldLabelFont(layout)).headerHeight
        + kAboveBody;
    SetOpenMeasure(layout.fWidth, [] { return 4; });
    SetOpenMeasure(layout.fHeight, [&] { return height + 2; });
    // A general margin or one for both sides takes precedence, so the single sides get defaults
    // only if neither is given. The same goes for top and bottom below.
    if (layout.fMargin == kUndefinedMetric && layout.fMarginWidth == kUndefinedMetric) {
        SetOpenMeasure(layout.fMarginLeft, [] { return 2; });
        SetOpenMeasure(layout.fMarginRight, [] { return 2; });
    }
    if (layout.fMargin == kUndefinedMetric && layout.fMarginHeight == kUndefinedMetric) {
        SetOpenMeasure(layout.fMarginTop, [&] { return height; });
        SetOpenMeasure(layout.fMarginBottom, [] { return 2; });
    }
    // Comes last, so that the base class measures with the defaults in place.
    CSwitchPane::Measure(context, layout);
}

// Pages

std::vector<CTabbedPane*> CTabbedFrame::VisibleTabs() const
{
    std::vector<CTabbedPane*> pages;
    // Cases count from 1. Since hidden pages and cases of other types are skipped, a position in
    // the result is not a case index.
    for (uint32_t index = 1; index <= TabCount(); ++index) {
        CTabbedPane* const page = GetTabPane(index);
        if (page && page->IsTabVisible())
            pages.push_back(page);
    }
    return pages;
}

std::vector<CTabbedPane*> CTabbedFrame::TabsFromFront() const
{
    // The qualified name is needed because this method hides the function of the same name.
    return Teskar::TabsFromFront<CTabbedPane>(VisibleTabs(), GetSelectedPane(), fPressedPage);
}

uint32_t CTabbedFrame::VisibleTabCount() const
{
    return uint32_t(VisibleTabs().size());
}

CTabbedPane* CTabbedFrame::GetTabPane(uint32_t index) const
{
    // Null if the case isn't a tabbed page.
    return dynamic_cast<CTabbedPane*>(GetCaseByIndex(index));
}

CTabbedPane* CTabbedFrame::GetSelectedPane() const
{
    return dynamic_cast<CTabbedPane*>(GetCasePane());
}

void CTabbedFrame::SelectID(CObjID id)
{
    // Selecting the current page again sends no message.
    if (id == GetCaseID())
        return;
    SetCaseID(id);
    RedrawContent(ERepaint::Later);
    // Sent after the change, so a receiver that asks for the selected page gets the new one.
    SendValue(CValueMessage(this, ID(), kValue_Changed));
}

void CTabbedFrame::SelectIndex(uint32_t index)
{
    SelectID(CaseIndexToID(index));
}

void CTabbedFrame::SelectPane(CTabbedPane* page)
{
    if (page) {
        SelectID(page->ID());
        return;
    }
    // Clearing the selection this way sends no message, in contrast to SelectID with kID_NULL.
    SetCaseIndex(0);
    RedrawContent(ERepaint::Later);
}

void CTabbedFrame::SetTabVisibleID(CObjID id, bool visible)
{
    // An id that belongs to no tabbed page gives null, which SetTabVisiblePane ignores.
    SetTabVisiblePane(dynamic_cast<CTabbedPane*>(GetCaseByID(id)), visible);
}

void CTabbedFrame::SetTabVisibleIndex(uint32_t index, bool visible)
{
    SetTabVisiblePane(GetTabPane(index), visible);
}

void CTabbedFrame::SetTabVisiblePane(CTabbedPane* page, bool visible)
{
    if (!page || page->IsTabVisible() == visible)
        return;
    const CEventScope event;
    // The successor has to be chosen while the page still counts as visible; otherwise it would be
    // missing from the list, and the second entry would skip a tab. Showing a page doesn't select
    // it.
    if (!visible && GetCaseID() && GetCaseID() == page->ID()) {
        // The front-most tab is that of the page to hide.
        const std::vector<CTabbedPane*> pages = TabsFromFront();
        SelectID(pages.size() > 1 ? pages[1]->ID() : kID_NULL);
    }
    page->SetTabVisible(visible);
    // The other tabs move when one appears or goes, though the frame's bounds stay the same.
    InvalidateTabGraphics();
    RedrawContent(ERepaint::Later);
}

void CTabbedFrame::InsertChild(uint32_t index, CPane* pane)
{
    CSwitchPane::InsertChild(index, pane);
    InvalidateTabGraphics();
}

void CTabbedFrame::RemoveChild(CPane* pane)
{
    // A page can be removed while its tab is pressed, and the pointer must not outlive it.
    if (pane == fPressedPage)
        fPressedPage = nullptr;
    CSwitchPane::RemoveChild(pane);
    InvalidateTabGraphics();
}

// Geometry

CRectL CTabbedFrame::GetInnerBounds() const
{
    CRectL inner = GetView();
    inner.Inset(1);
    return inner;
}

void CTabbedFrame::GetInterior(CRectL& interior, uint32_t) const
{
    // The index is ignored, as all pages share the same area.
    interior = GetInnerBounds();
    interior.Inset({ 1, fMetrics.headerHeight + 1, 1, 1 });
}

CRectL CTabbedFrame::HeaderRect() const
{
    const CRectL inner = GetInnerBounds();
    // In an icon bar this covers the icons alone, while the header height in the metrics includes
    // the title band.
    const int32_t height = IsIconBar() ? kIconRowHeight : fMetrics.headerHeight;
    return { inner.left, inner.top, inner.right, inner.top + height };
}

CRectL CTabbedFrame::GetFlyoutBox() const
{
    CRectL box = TabFlyoutBox(HeaderRect());
    // In an icon bar, the flyout belongs to the title band, so the box keeps its horizontal place
    // but moves below the icons.
    if (IsIconBar()) {
        const CRectL inner = GetInnerBounds();
        box.top = inner.top + kIconRowHeight;
        box.bottom = inner.top + fMetrics.headerHeight - 1;
    }
    return box;
}

void CTabbedFrame::UpdateTabGraphics()
{
    const CRectL inner = GetInnerBounds();
    // The bounds tell whether the stored rectangles still apply. They don't reveal a change of
    // pages, which is why the methods that show, hide, insert or remove one call
    // InvalidateTabGraphics.
    if (inner == fTabsBounds)
        return;
    fTabsBounds = inner;
    const std::vector<CTabbedPane*> pages = VisibleTabs();
    std::vector<int32_t> widths;
    for (const CTabbedPane* page : pages) {
        // Measured in the bold font even for tabs that aren't selected, so that a selection
        // doesn't change the widths and shift the tabs.
        const int32_t title = IsIconBar() ? 0 : GetContext()->StringWidth(page->GetTitle(), fBoldLabelFont);
        widths.push_back(title + fMetrics.titlePadding);
    }
    const std::vector<CRectL> tabs = PlaceTabs(widths, HeaderRect(), fMetrics);
    for (size_t i = 0; i < pages.size(); ++i)
        pages[i]->PlaceTab(tabs[i]);
}

CTabbedPane* CTabbedFrame::PointToTab(const CPointL& point)
{
    CRectL band = HeaderRect();
    // The lowest row of pixels belongs to the line under the tabs and doesn't react.
    --band.bottom;
    if (!band.ContainsPixel(point))
        return nullptr;
    UpdateTabGraphics();
    // Where tabs overlap, the front one gets the point, as it is the one that is seen there.
    for (CTabbedPane* page : TabsFromFront()) {
        CRectL hot = TextTabHitRect(page->GetTabRect());
        if (IsIconBar()) {
            hot = page->GetTabRect();
            // Icon tabs react 2 pixels beyond each side, so a tab 22 wide has a target of 26.
            hot.Outset({ 2, 0, 2, 0 });
        }
        if (hot.ContainsPixel(point))
            return page;
    }
    return nullptr;
}

// The mouse

CMenu* CTabbedFrame::ShownFlyoutMenu() const
{
    const CTabbedPane* const page = GetSelectedPane();
    return page && page->IsTabVisible() ? page->GetFlyoutMenu() : nullptr;
}

void CTabbedFrame::MouseEnter(const CMouseState& state)
{
    HandleRollover(state);
}

void CTabbedFrame::MouseMove(const CMouseState& state)
{
    HandleRollover(state);
}

void CTabbedFrame::MouseMoveContextual(const CMouseState& state)
{
    HandleRollover(state);
}

void CTabbedFrame::HandleRollover(const CMouseState& state)
{
    const CTabbedPane* const page = PointToTab(state.Where());
    // Index 0 stands for no tab.
    SetTabRollover(page ? CaseIDToIndex(page->ID()) : 0, ERepaint::Now);
    // Starts from the current state, so that a change of the rollover leaves the pressed flag
    // alone.
    CFlags<uint32_t> flyout = fPopupState;
    flyout.Set(kPress_Rollover, ShownFlyoutMenu() && GetFlyoutBox().ContainsPixel(state.Where()));
    SetPopupState(flyout, ERepaint::Now);
}

void CTabbedFrame::MouseLeave()
{
    CFlags<uint32_t> flyout = fPopupState;
    flyout.Clear(kPress_Rollover);
    SetPopupState(flyout, ERepaint::Now);
    SetTabRollover(0, ERepaint::Now);
}

void CTabbedFrame::SetTabRollover(uint32_t index, ERepaint when)
{
    // Mouse moves arrive often, so the header is redrawn only when another tab is hit.
    if (std::exchange(fRolloverIndex, index) != index)
        RedrawContent(CRegion(HeaderRect()), when);
}

void CTabbedFrame::SetPopupState(CFlags<uint32_t> state, ERepaint when)
{
    if (std::exchange(fPopupState, state) != state)
        RedrawContent(CRegion(GetFlyoutBox()), when);
}

void CTabbedFrame::SetTip(const CMouseState& state)
{
    // Text tabs show their titles, so just the icon bar looks for a tip.
    const CTabbedPane* const page = IsIconBar() ? PointToTab(state.Where()) : nullptr;
    CTip::SetCurrentTip(page ? page->FindTip(IsAble() ? kTip_Enabled : kTip_Disabled, kTip_Any) : nullptr);
}

void CTabbedFrame::Click(const CMouseClick& click)
{
    if (!IsAble() || !IsActive())
        return;
    // Null unless the selected page is visible and has a menu, in which case the flyout box
    // doesn't react.
    CMenu* const menu = ShownFlyoutMenu();
    // A tab takes precedence over the flyout where the two overlap.
    if (CTabbedPane* const page = PointToTab(click.Where()))
        HandleTabClick(click, *page);
    else if (menu && GetFlyoutBox().ContainsPixel(click.Where()))
        HandleFlyoutClick(click, *menu);
}

void CTabbedFrame::HandleTabClick(const CMouseClick& click, CTabbedPane& page)
{
    const CEventScope event;
    // Taken up front, so the last redraw doesn't need the page, which may be gone by then.
    const CRegion tab(page.GetTabRect());
    {
        // The inner block ends the pressed state before the final redraw, which would otherwise
        // still show the tab as pressed.
        const CTemporaryValue pressed(fPressedPage, &page);
        RedrawContent(tab, ERepaint::Now);
        SelectPane(&page);
        UpdateAll(ERepaint::Now);
        // Selecting the page sends a message, and its receivers may take the frame out of its
        // window, so this is checked again before the tracking.
        if (GetWindow())
            CViewTracker(this, 0).TrackView(click);
    }
    RedrawContent(tab, ERepaint::Now);
}

void CTabbedFrame::HandleFlyoutClick(const CMouseClick& click, CMenu& menu)
{
    // The selected page can't be null here, because Click got the menu from it.
    OpenTabFlyout(menu, *GetSelectedPane(), *this, GetFlyoutBox(), click, [this](bool isPressed) {
        CFlags<uint32_t> flyout = fPopupState;
        flyout.Set(kPress_Pressed, isPressed);
        // Cleared both when the menu opens and when it closes; the next mouse move sets it again
        // if the mouse is over the box.
        flyout.Clear(kPress_Rollover);
        SetPopupState(flyout, ERepaint::Now);
    });
}

// Drawing

CBrush CTabbedFrame::GetEraser(CPointL* origin) const
{
    if (origin)
        *origin = {};
    return CDrawTools::Get()->Brush_TabFaceFront();
}

void CTabbedFrame::Draw(const CViewState& state)
{
    // The bounds or pages may have changed since the last use, and the drawing methods below read
    // the stored rectangles.
    UpdateTabGraphics();
    CSystemPort& port = *state.GetDrawPort();
    CDrawTools& tools = *CDrawTools::Get();
    // On high-resolution screens, the line is narrower than the space around the tabs.
    port.DrawRect(GetView(), tools.Brush_TabFaceFront(), tools.Pen_TabBorderFront());
    const CRectL inner = GetInnerBounds();
    const int32_t middle = inner.top + fMetrics.headerHeight;
    const auto draw = [&](const CRectL& rect, void (CTabbedFrame::*drawPart)(const CRegion&)) {
        // A part outside the area to draw is skipped. The clipping is restored after each part, so
        // the header's doesn't affect the body.
        const CRegion area = state.GetDrawArea() & CRegion(rect);
        if (area.IsEmpty())
            return;
        const CSaveGraphicsPort saved(port);
        port.SetClipRegion(area);
        (this->*drawPart)(CRegion(rect));
    };
    draw({ inner.left, inner.top, inner.right, middle }, &CTabbedFrame::DrawTabHeader);
    draw({ inner.left, middle, inner.right, inner.bottom }, &CTabbedFrame::DrawTabBody);
}

void CTabbedFrame::DrawTabHeader(const CRegion& region)
{
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *GetDrawPort();
    const CTabbedPane* selected = GetSelectedPane();
    // A hidden page can still be the selected case. It has no tab, so the header is drawn as if
    // nothing were selected.
    if (selected && !selected->IsTabVisible())
        selected = nullptr;
    if (IsIconBar())
        DrawTitleBand(selected);
    else
        port.FillRegion(region, tools.Brush_TabBehind());

    const std::vector<CTabbedPane*> pages = TabsFromFront();
    if (pages.empty())
        return;
    CMenu* const menu = ShownFlyoutMenu();
    // Goes from back to front, so that the front tab covers the edges of its neighbors.
    for (auto page = pages.rbegin(); page != pages.rend(); ++page)
        DrawTab(**page, *page == selected, *page == selected && menu);
    // DrawTitleBand has already drawn the line and the flyout of an icon bar.
    if (IsIconBar())
        return;
    const CRectL header = HeaderRect();
    // With a selected tab, DrawTab draws this line together with the tab.
    if (!selected)
        port.FillRect({ header.left, header.bottom - 1, header.right, header.bottom }, tools.Brush_White());
    if (menu)
        DrawTabFlyout(port, *this, GetFlyoutBox(), tools.Brush_TabFaceFront(), fPopupState);
}

void CTabbedFrame::DrawTab(const CTabbedPane& page, bool isSelected, bool hasFlyout)
{
    if (IsIconBar()) {
        DrawIconTab(page, isSelected);
        return;
    }
    CDrawTools& tools = *CDrawTools::Get();
    // A pressed tab looks like a front tab at once, but it gets the bold font only when it is
    // selected.
    const bool isFront = isSelected || &page == fPressedPage;
    DrawTextTab(*GetDrawPort(), page.GetTabRect(), page.GetTitle(),
        { .font = isSelected ? fBoldLabelFont : fLabelFont,
            .face = tools.Brush_TabFaceFront(),
            .text = TabTextColor(*this, isFront),
            .isFront = isFront });
    if (isSelected)
        DrawTabBaseLine(*GetDrawPort(), HeaderRect(), page.GetTabRect(), hasFlyout, tools.Brush_White());
}

/// Draws an icon bar's background, and the title of the current page below its tabs.
void CTabbedFrame::DrawTitleBand(const CTabbedPane* selected)
{
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *GetDrawPort();
    const CRectL icons = HeaderRect();
    const int32_t bottom = icons.top + fMetrics.headerHeight - 1;
    CRectL band(icons.left, icons.bottom, icons.right, bottom);
    // Fills, lines and text turn to their dimmed look if the frame is either disabled or inactive.
    const bool isUsable = IsAble() && IsActive();
    port.Plot(isUsable ? tools.Icon_IconTabFillTop() : tools.Icon_IconTabFillTopFront(), icons);
    port.Plot(isUsable ? tools.Icon_IconTabFillBottom() : tools.Icon_IconTabFillTopFront(), band);
    const CPen line(CColor(isUsable ? 0xFF505050 : 0xFF808080));
    port.DrawLine(icons.left, icons.bottom - 1, icons.right - 1, icons.bottom - 1, line);
    port.DrawLine(icons.left, bottom, icons.right - 1, bottom, line);
    if (!selected)
        return;
    if (selected->GetFlyoutMenu()) {
        const CRectL box = GetFlyoutBox();
        const CIcon arrow = tools.IconSet_IconTabFlyout().State(
            IsAble(), IsActive(), fPopupState.Has(kPress_Pressed), fPopupState.Has(kPress_Rollover));
        port.Plot(arrow, { (box.left + box.right) / 2, (box.top + box.bottom) / 2 }, 0.5, 0.5, RoundF);
        // The title is trimmed and centered in what is left beside the flyout. If the box starts
        // 20 before the right edge of a band 200 wide, 180 remain, and the text may take 176.
        band.right = box.left;
    }
    CString title = selected->GetTitle();
    port.TrimStringToFit(title, fBoldLabelFont, band.Width() - 4, ETextTrim::End);
    CFont font = fBoldLabelFont;
    font.SetForeground(CColor(isUsable ? 0xFF202020 : 0xFF808080));
    port.DrawString(title, band, font, ETextAlign::Center, ETextAlign::Center);
}

void CTabbedFrame::DrawIconTab(const CTabbedPane& page, bool isSelected)
{
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *GetDrawPort();
    const CRectL& tab = page.GetTabRect();
    const CRectL box(tab.left, tab.top, tab.right, tab.bottom - 2);
    const bool isPressed = &page == fPressedPage;
    // The selected tab's background extends 2 pixels to both sides and 1 above, and has to be
    // drawn before the box and the icon that lie on it.
    if (isSelected)
        port.Plot(tools.Icon_IconTabFillTopFront(), { tab.left - 2, tab.top - 1, tab.right + 2, tab.bottom });
    // The box looks pressed as long as the tab is selected, whereas the icon does so only during
    // the click.
    port.Plot(tools.IconSet_IconTabBox().State(IsAble(), IsActive(), isSelected || isPressed, false), box);
    // The test for 0 keeps a page without a valid index from matching the value for no rollover.
    const bool hasRollover = fRolloverIndex != 0 && fRolloverIndex == CaseIDToIndex(page.ID());
    port.Plot(page.GetIcon().State(IsAble(), IsActive(), isPressed, hasRollover),
        { box.left + box.Width() / 2, box.top + box.Height() / 2 }, 0.5, 0.5, CastF);
}

void CTabbedFrame::DrawTabBody(const CRegion& region)
{
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *GetDrawPort();
    const CTabbedPane* const page = GetSelectedPane();
    if (!page || !page->IsTabVisible()) {
        // Without any visible tabs, the body looks like the space behind the tabs; with tabs but
        // no visible selection, it has the face of a back tab.
        port.FillRegion(region, VisibleTabs().empty() ? tools.Brush_TabBehind() : tools.Brush_TabFaceBack());
        return;
    }
    port.FillRegion(region, tools.Brush_TabFaceFront());
    const CRectL inner = GetInnerBounds();
    const int32_t top = inner.top + fMetrics.headerHeight;
    // The ends are chosen so that the lines meet without overlapping: the left one takes the lower
    // left corner, and the bottom one takes the lower right corner.
    port.DrawLine(inner.left, top, inner.left, inner.bottom - 1, tools.Pen_TabBodyLight());
    port.DrawLine(
        inner.left + 1, inner.bottom - 1, inner.right - 1, inner.bottom - 1, tools.Pen_TabBodyShadow());
    port.DrawLine(inner.right - 1, top, inner.right - 1, inner.bottom - 2, tools.Pen_TabBodyShadow());
}

} // namespace Teskar
