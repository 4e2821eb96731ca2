/*
 * Draws the titles of a menu bar side by side in a pane and opens the menu whose title is clicked.
 * `UpdateLayout` measures the titles once and keeps their positions relative to the view in
 * `fItems`, from which drawing, hit tests and redraws derive their rectangles. `InvalidateMenuBar`
 * only marks these positions as outdated, and the next `Draw` or `Click` measures again. While a
 * menu is open, `fPressedItem` holds its index, and its title is highlighted.
 */
#include "controls/menus/CMenuBarPane.h"

#include "controls/menus/CMenuBar.h"
#include "controls/menus/OpenMenu.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CContext.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

const CPaneBuilder<CMenuBarPane> gMenuBarPaneBuilder("CMenuBarPane");

} // namespace

CMenuBarPane::CMenuBarPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, CMenuBar* menuBar)
    : CPane(parent, frame, options.Bits() | kView_InvalidOnActivate, binding, id)
    , fMenuBar(menuBar)
    , fFont(font)
{
}

CMenuBarPane::CMenuBarPane(CView& parent, CJorvane& layout)
    : CPane(parent, layout)
    , fFont(KivMenuBarFont(layout))
{
    // `Draw` shows the titles of an inactive pane as disabled, so activation must repaint it. The
    // other constructor gets this from `kView_InvalidOnActivate`.
    SetInvalidOnActivate(true);
}

void CMenuBarPane::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, DefaultWidth);
    SetOpenMeasure(layout.fHeight, DefaultHeight);
    CPane::Measure(context, layout);
}

void CMenuBarPane::SetMenuBar(CMenuBar* menuBar, ERepaint when)
{
    if (std::exchange(fMenuBar, menuBar) != menuBar)
        InvalidateMenuBar(when);
}

void CMenuBarPane::InvalidateMenuBar(ERepaint when)
{
    fIsLaidOut = false;
    RedrawContent(when);
}

void CMenuBarPane::UpdateLayout()
{
    const CContext* const context = GetContext();
    // Text can't be measured without a context. The flag stays unset then, so the next call tries
    // again.
    if (fIsLaidOut || !context)
        return;
    fIsLaidOut = true;
    fItems.clear();
    fGap = context->StringWidth("0", fFont);
    // With a gap of 7 and titles 30 and 40 wide, the titles start at 14 and 14 + 30 + 14 = 58.
    // Their frames, widened by 7 on both sides, span 7 to 51 and 51 to 105, so they touch without
    // overlapping.
    int32_t left = 2 * fGap;
    for (uint32_t index = 0; fMenuBar && index < fMenuBar->MenuCount(); ++index) {
        const int32_t width = context->StringWidth(fMenuBar->GetMenu(index)->GetText(), fFont);
        fItems.push_back({ left, width });
        left += width + 2 * fGap;
    }
}

CRectL CMenuBarPane::GetItemBox(uint32_t index) const
{
    const CRectL& view = GetView();
    const CItem item = index < fItems.size() ? fItems[index] : CItem{};
    const int32_t height = fFont.Metrics().Height();
    const int32_t left = view.left + item.left;
    const int32_t top = view.top + (view.Height() - height) / 2;
    return { left, top, left + item.width, top + height };
}

CRectL CMenuBarPane::GetItemFrame(uint32_t index) const
{
    if (index >= fItems.size())
        return {};
    const CRectL box = GetItemBox(index);
    return { box.left - fGap, GetView().top, box.right + fGap, GetView().bottom };
}

int32_t CMenuBarPane::HitTestItem(const CPointL& point) const
{
    for (uint32_t index = 0; index < fItems.size(); ++index) {
        if (GetItemFrame(index).ContainsPixel(point))
            return int32_t(index);
    }
    return -1;
}

void CMenuBarPane::RedrawItem(uint32_t index, ERepaint when)
{
    RedrawContent(CRegion(GetItemFrame(index)), when);
}

void CMenuBarPane::SetState(int32_t pressedItem, ERepaint when)
{
    const int32_t former = std::exchange(fPressedItem, pressedItem);
    if (former == pressedItem)
        return;
    // -1 turns into an index beyond the end, whose frame is empty, so it stands for no title here.
    RedrawItem(uint32_t(former), when);
    RedrawItem(uint32_t(pressedItem), when);
}

CBrush CMenuBarPane::GetEraser(CPointL* origin) const
{
    if (origin)
        *origin = {};
    return CDrawTools::Get()->Brush_WindowFace();
}

void CMenuBarPane::Draw(const CViewState& state)
{
    UpdateLayout();
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *state.GetDrawPort();
    port.EraseRegion(state.GetDrawArea(), GetEraser());
    const bool isUsable = IsActive() && IsAble();
    for (uint32_t index = 0; index < fItems.size(); ++index) {
        // Menus may have been removed since the layout was updated.
        const CMenu* const menu = fMenuBar ? fMenuBar->GetMenu(index) : nullptr;
        if (!menu)
            break;
        const bool isPressed = isUsable && int32_t(index) == fPressedItem;
        CFont font = fFont;
        if (isPressed) {
            port.FillRect(GetItemFrame(index), tools.Brush_3DSelect());
            font.SetForeground(CColor(0xFFFFFFFF));
        }
        CFlags<uint32_t> flags;
        // A pressed title never looks disabled, as it is drawn white on the selection colour.
        flags.Set(kText_Disabled, !isPressed && !(isUsable && menu->IsEnabled()));
        port.DrawString(menu->GetText(), GetItemBox(index), font, ETextAlign::Left, ETextAlign::Top, flags);
    }
}

void CMenuBarPane::Click(const CMouseClick& click)
{
    // The hit test reads `fItems`, which may be outdated or still empty if nothing has been drawn
    // since the last change.
    UpdateLayout();
    const int32_t index = HitTestItem(click.Where());
    CMenu* const menu = fMenuBar && index >= 0 ? fMenuBar->GetMenu(uint32_t(index)) : nullptr;
    if (!menu || !IsActive() || !IsAble())
        return;
    CMessenger* const receiver = GetMenuReceiver();
    const CRectL frame = GetItemFrame(uint32_t(index));
    // The callback sets the clicked index while the title is to look pressed, and puts this former
    // state back afterwards.
    const int32_t before = GetState();
    OpenMenu(*menu, receiver ? *receiver : *Bullseye(), *this, { frame.left, frame.bottom + 1 }, click,
        [=, this](bool isPressed) { SetState(isPressed ? index : before, ERepaint::Now); });
}

void CMenuBarPane::ClickContextual(const CMouseClick& click)
{
    Click(click);
}

} // namespace Teskar
