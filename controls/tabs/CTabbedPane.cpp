/*
 * Keeps a page's icon, tab visibility and tab rectangle, and ties its tips to the tab instead of
 * the page's area. PlaceTab stores the rectangle, and CalcTipRect later converts it for the tip.
 */
#include "controls/tabs/CTabbedPane.h"

#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"

namespace Teskar {

namespace {

const CPaneBuilder<CTabbedPane> gTabbedPaneBuilder("CTabbedPane");

} // namespace

CTabbedPane::CTabbedPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CString& title, const CIconSet& icon, bool isTabVisible)
    : CCasePane(parent, frame, options, binding, id, title)
    , fIcon(icon)
    , fIsTabVisible(isTabVisible)
{
    CTabbedPane::SetDefaultTips();
}

CTabbedPane::CTabbedPane(CView& parent, CJorvane& layout)
    : CCasePane(parent, layout)
    , fIcon(KivIconSet(layout))
{
    // In addition to any tips that the layout has for other states
    if (!FindTip(kTip_Any, kTip_Enabled))
        AddTip(GetTitle(), kTip_Any);
}

void CTabbedPane::SetDefaultTips()
{
    DeleteAllTips();
    AddTip(GetTitle(), kTip_Any);
}

void CTabbedPane::SetTabVisible(bool visible)
{
    if (visible == fIsTabVisible)
        return;
    fIsTabVisible = visible;
    // Only hiding acts on the page; making the tab visible again leaves the page as it is.
    if (!visible)
        Hide();
}

void CTabbedPane::SetTip(const CMouseState&)
{
    CTip::ClearCurrentTip();
}

void CTabbedPane::CalcTipRect(const CTip&, CRectL& rect) const
{
    rect = fTabRect;
    // The rectangle is relative to the enclosing frame, not to this page.
    EnclosureToLocal(rect);
}

} // namespace Teskar
