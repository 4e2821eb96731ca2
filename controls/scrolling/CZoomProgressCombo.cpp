/*
 * Puts a zoom panel and a system progress bar side by side in one outlined pane. Its sizes build
 * on those of the zoom panel, with gDefaultWidth added for the bar, and it reads the gap flag from
 * a layout in the same way. Both constructors store that flag before they call BuildChildren,
 * which needs it to place and create the zoom panel. The children aren't kept in fields but looked
 * up by ID, so callers must be ready for null. Draw paints just the background and the outline.
 */
#include "controls/scrolling/CZoomProgressCombo.h"

#include "controls/CSystemProgress.h"
#include "controls/scrolling/CZoomPanel.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

namespace Teskar {

const CObjID kZoomCombo_Zoom("Teskar/ZoomProgressCombo/Zoom");
const CObjID kZoomCombo_Progress("Teskar/ZoomProgressCombo/Progress");

namespace {

class CZoomProgressComboBuilder : public CPaneBuilder<CZoomProgressCombo> {
public:
    using CPaneBuilder::CPaneBuilder;

    void SetGlobals(CJorvane& layout) const override
    {
        // By default 232: 112 for the zoom panel and 120 for the part with the bar.
        layout.SetGlobal_num32("kZoomCombo_DefaultWidth", CZoomProgressCombo::DefaultWidth(true));
    }
};

const CZoomProgressComboBuilder gZoomProgressComboBuilder("CZoomProgressCombo");

} // namespace

// kView_Target is added to whatever options the caller passes. The other constructor requests it
// too.
CZoomProgressCombo::CZoomProgressCombo(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, bool isInScrollGap)
    : CPane(parent, frame, options.Bits() | kView_Target, binding, id)
    , fIsInScrollGap(isInScrollGap)
{
    BuildChildren();
}

CZoomProgressCombo::CZoomProgressCombo(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}, kView_Target),
        KivViewBinding(layout, {}), KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0),
        KivViewID(layout, kID_NULL))
    , fIsInScrollGap(CZoomPanel::IsInScrollGap(layout))
{
    BuildChildren();
}

int32_t CZoomProgressCombo::DefaultWidth(bool isInScrollGap)
{
    return CZoomPanel::DefaultWidth(isInScrollGap) + gDefaultWidth;
}

int32_t CZoomProgressCombo::DefaultHeight(bool isInScrollGap)
{
    return CZoomPanel::DefaultHeight(isInScrollGap);
}

void CZoomProgressCombo::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, [&] { return DefaultWidth(CZoomPanel::IsInScrollGap(layout)); });
    SetOpenMeasure(layout.fHeight, [&] { return DefaultHeight(CZoomPanel::IsInScrollGap(layout)); });
    CPane::Measure(context, layout);
}

void CZoomProgressCombo::BuildChildren()
{
    const CRectL& bounds = GetBounds();
    // The zoom panel is bound to the left and the bar can stretch, so extra width goes to the bar.
    // In a gap, with the default width of 232, the split is at 112 and the bar runs from 113 to
    // 230.
    const int32_t middle = bounds.left + CZoomPanel::DefaultWidth(fIsInScrollGap);
    new CZoomPanel(*this, { bounds.left, bounds.top, middle, bounds.bottom }, 0, kBind_Left | kBind_YSizeable,
        kZoomCombo_Zoom, fIsInScrollGap);
    auto* const progress = new CSystemProgress(*this,
        { middle + 1, bounds.top + 2, bounds.right - 2, bounds.top + 2 + CSystemProgress::DefaultHeight() },
        0, kBind_Top | kBind_XSizeable, kZoomCombo_Progress, true);
    // No work is in progress yet.
    progress->SetFinished(ERepaint::Later);
}

CZoomPanel* CZoomProgressCombo::GetZoomPanel() const
{
    return FindChild<CZoomPanel>(kZoomCombo_Zoom);
}

CSystemProgress* CZoomProgressCombo::GetProgressBar() const
{
    return FindChild<CSystemProgress>(kZoomCombo_Progress);
}

CRectL CZoomProgressCombo::GetComboFrame() const
{
    CRectL frame = GetBounds();
    // In a gap, two edges of the outline move one pixel outward, beyond the bounds of the pane.
    if (fIsInScrollGap)
        frame.Outset({ 1, 0, 0, 1 });
    return frame;
}

CPointL CZoomProgressCombo::GetMinSize() const
{
    return { DefaultWidth(fIsInScrollGap), DefaultHeight(fIsInScrollGap) };
}

CBrush CZoomProgressCombo::GetEraser(CPointL* origin) const
{
    // The origin is optional, and callers that don't need it can pass null, as Draw does by
    // default.
    if (origin)
        *origin = {};
    return CDrawTools::Get()->Brush_WindowFace();
}

void CZoomProgressCombo::Draw(const CViewState& state)
{
    state.GetDrawPort()->DrawRect(GetComboFrame(), GetEraser(), CDrawTools::Get()->Pen_3DShadow());
}

} // namespace Teskar
