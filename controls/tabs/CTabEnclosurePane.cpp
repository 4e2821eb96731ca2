/*
 * Fills a pane with a stack of docks and fits the docks again when the pane's size changes. The
 * stack is created only if a hub is passed in; otherwise fHub and fStack stay null and only the
 * background is drawn.
 */
#include "controls/tabs/CTabEnclosurePane.h"

#include "controls/tabs/CTabHub.h"
#include "controls/tabs/CTabStack.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CTabEnclosurePane> gTabEnclosurePaneBuilder("CTabEnclosurePane");

} // namespace

CTabEnclosurePane::CTabEnclosurePane(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, kView_NoOptions, kView_Target),
        KivViewBinding(layout, kBind_Fixed), KivViewID(layout, kID_NULL))
    , fIndex(uint32_t(KivEnclosureIndex(layout, 0)))
{
}

CTabEnclosurePane::CTabEnclosurePane(CView& parent, CJorvane& layout, CTabHub& hub)
    : CTabEnclosurePane(parent, layout)
{
    fHub = &hub;
    fStack = new CTabStack(*this, GetBounds(), kView_Target, fIndex);
    // A hub that reports no docks still gets one, so there is a place to drop tabs.
    for (uint32_t count = std::max(1u, hub.DockCount(fIndex)); count > 0; --count)
        fStack->AppendDock();
    fStack->Rearrange();
}

void CTabEnclosurePane::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, [] { return CTabDock::kDefaultWidth; });
    CPane::Measure(context, layout);
}

void CTabEnclosurePane::RemoveChild(CPane* pane)
{
    // Forgotten before the base class removes it, so that AdjustView can't reach a stack that is
    // gone.
    if (pane == fStack)
        fStack = nullptr;
    CPane::RemoveChild(pane);
}

void CTabEnclosurePane::AdjustView(const CRectL& change)
{
    CPane::AdjustView(change);
    // An enclosure that snaps follows its stack instead, so it must not fit the docks to itself.
    if (fStack && !DoesSnap())
        fStack->SnapDocks();
}

void CTabEnclosurePane::Draw(const CViewState& state)
{
    state.GetDrawPort()->FillRegion(state.GetDrawArea(), CDrawTools::Get()->Brush_Workspace());
}

} // namespace Teskar
