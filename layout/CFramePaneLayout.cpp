#include "graphics/CFrameGraphic.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/panes/CCasePane.h"
#include "views/panes/CFrameInsert.h"
#include "views/panes/CFramePane.h"
#include "views/panes/CSwitchPane.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CFramePane> gFramePaneBuilder("CFramePane");
const CPaneBuilder<CFrameInsert> gFrameInsertBuilder("CFrameInsert");
const CPaneBuilder<CSwitchPane> gSwitchPaneBuilder("CSwitchPane");
const CPaneBuilder<CCasePane> gCasePaneBuilder("CCasePane");

ESide SideOfAlignment(const CJorvane& layout)
{
    if (layout.fVertical == EKivAlignment::LeftOrTop)
        return ESide::Top;
    if (layout.fVertical == EKivAlignment::RightOrBottom)
        return ESide::Bottom;
    if (layout.fHorizontal == EKivAlignment::LeftOrTop)
        return ESide::Left;
    if (layout.fHorizontal == EKivAlignment::RightOrBottom)
        return ESide::Right;
    return ESide::Top;
}

/// The combined width of a frame's border on two opposite sides
int32_t Sum(int32_t start, int32_t end)
{
    return Saturate<int32_t>(double(start) + end);
}

} // namespace

// Panes that contain others can be targets, so that those can be as well.

CFramePane::CFramePane(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}, kView_Target),
        KivViewBinding(layout, {}), KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0),
        KivViewID(layout, kID_NULL))
    , fStyle(KivFrameStyle(layout, EFrameStyle::Empty))
    , fInsets(KivFrameSize(layout, {}))
{
}

void CFramePane::Measure(CContext& context, CJorvane& layout)
{
    const CRectL line = CFrameGraphic::FrameSize(KivFrameStyle(layout, EFrameStyle::Empty));
    const CRectL size = KivFrameSize(layout, {});
    const CRectL band(std::max(line.left, size.left), std::max(line.top, size.top),
        std::max(line.right, size.right), std::max(line.bottom, size.bottom));
    SetOpenMeasure(layout.fWidth, [&] { return Sum(band.left, band.right); });
    SetOpenMeasure(layout.fHeight, [&] { return Sum(band.top, band.bottom); });
    if (layout.fMargin == kUndefinedMetric && layout.fMarginWidth == kUndefinedMetric) {
        SetOpenMeasure(layout.fMarginLeft, [&] { return band.left; });
        SetOpenMeasure(layout.fMarginRight, [&] { return band.right; });
    }
    if (layout.fMargin == kUndefinedMetric && layout.fMarginHeight == kUndefinedMetric) {
        SetOpenMeasure(layout.fMarginTop, [&] { return band.top; });
        SetOpenMeasure(layout.fMarginBottom, [&] { return band.bottom; });
    }
    CPane::Measure(context, layout);
}

CFrameInsert::CFrameInsert(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}, kView_Target),
        KivViewBinding(layout, {}), KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0),
        KivViewID(layout, kID_NULL))
{
    SetParentFrameInset(SideOfAlignment(layout));
}

CSwitchPane::CSwitchPane(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}, kView_Target),
        KivViewBinding(layout, {}), KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0),
        KivViewID(layout, kID_NULL))
    , fCaseID(layout.Get_TObjID("case_id", kID_NULL))
{
}

CCasePane::CCasePane(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}, kView_Target),
        KivViewBinding(layout, {}), KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0),
        KivViewID(layout, kID_NULL))
    , fTitle(KivTitle(layout, {}).ConvertZString())
{
}

} // namespace Teskar
