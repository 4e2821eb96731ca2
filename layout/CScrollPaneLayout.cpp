/*
 * Lets layout texts create scroll panes and scale panes, with settings read from layout variables.
 * Scroll panes go through the layout constructors of `CPane` and then attach to their scroller.
 * Scale panes are built by a constructor that gets no layout, so `FinishLayout` must read the
 * remaining settings afterwards.
 */
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/panes/CScalePane.h"

namespace Teskar {

namespace {

const CPaneBuilder<CScrollPane> gScrollPaneBuilder("CScrollPane");
const CPaneBuilder<CScalePane> gScalePaneBuilder("CScalePane");

} // namespace

CScrollPane::CScrollPane(CView& parent, CJorvane& layout)
    : CPane(parent, layout)
{
    AttachToScroller();
}

CScrollPane::CScrollPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id)
    : CPane(parent, layout, frame, options, binding, contentWidth, contentHeight, id)
{
    AttachToScroller();
}

CScalePane::CScalePane(CView& parent, CJorvane& layout)
    : CScalePane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}),
        KivViewBinding(layout, {}), KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0),
        KivViewID(layout, kID_NULL))
{
}

CScalePane::CScalePane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, int32_t baseWidth, int32_t baseHeight, CObjID id)
    : CScalePane(parent, frame, options, binding, baseWidth, baseHeight, id,
        { KivScaleX(layout, 1), KivScaleY(layout, 1) },
        { KivBaseResolutionX(layout, 72), KivBaseResolutionY(layout, 72) },
        { KivLocalResolutionX(layout, 72), KivLocalResolutionY(layout, 72) })
{
    FinishLayout(layout);
}

// The caller fixes the base size, scale and resolution, so this constructor doesn't read the
// text's variables for them. The one resolution serves as both the base and the local one.
CScalePane::CScalePane(CView& parent, CJorvane& layout, int32_t baseWidth, int32_t baseHeight,
    const CPointD& scale, const CPointD& resolution)
    : CScalePane(parent, KivFrame(layout, &parent), KivViewOptions(layout, {}), KivViewBinding(layout, {}),
        baseWidth, baseHeight, KivViewID(layout, kID_NULL), scale, resolution, resolution)
{
    FinishLayout(layout);
}

void CScalePane::FinishLayout(CJorvane& layout)
{
    // The constructors before this step had no layout to take the tips from, unlike those of
    // `CPane` that receive one.
    KivViewTips(layout, *this);
    fCushion = KivFitInViewCushion(layout, 0);
    fFitsInView = KivFitInView(layout, false);
    // Both fields are set first so that these calls can see the text's values. The calls name
    // their class because this runs during construction, when overrides of a derived class can't
    // be reached anyway.
    if (CScalePane::IsFitInView())
        CScalePane::SetScale({});
}

} // namespace Teskar
