#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/panes/CGridPane.h"
#include "views/panes/CSizeBox.h"

namespace Teskar {

namespace {

const CPaneBuilder<CGridPane> gGridPaneBuilder("CGridPane");
const CPaneBuilder<CSizeBox> gSizeBoxBuilder("CSizeBox");

constexpr CPointL kOne(1, 1);

/// Equal cells with gaps between them, between two margins
int32_t GridLength(int32_t cells, int32_t cell, int32_t gap, int32_t start, int32_t end)
{
    return Saturate<int32_t>(double(cells) * cell + (double(cells) - 1) * gap + start + end);
}

} // namespace

CGridPane::CGridPane(CView& parent, CJorvane& layout)
    : CGridPane(parent, layout, KivCellCount(layout, kOne), KivCellSize(layout, kOne),
        KivCellSpacing(layout, {}), KivFrameSize(layout, {}))
{
}

CGridPane::CGridPane(CView& parent, CJorvane& layout, const CPointL& count, const CPointL& size,
    const CPointL& spacing, const CRectL& margins)
    : CPane(parent, layout)
    , fMargins(margins)
    , fCount(count)
    , fSize(size)
    , fSpacing(spacing)
{
}

void CGridPane::Measure(CContext& context, CJorvane& layout)
{
    const CPointL count = KivCellCount(layout, kOne);
    const CPointL size = KivCellSize(layout, kOne);
    const CPointL spacing = KivCellSpacing(layout, {});
    const CRectL margins = KivFrameSize(layout, {});
    SetOpenMeasure(
        layout.fWidth, [&] { return GridLength(count.x, size.x, spacing.x, margins.left, margins.right); });
    SetOpenMeasure(
        layout.fHeight, [&] { return GridLength(count.y, size.y, spacing.y, margins.top, margins.bottom); });
    CPane::Measure(context, layout);
}

CSizeBox::CSizeBox(CView& parent, CJorvane& layout)
    : CPane(parent, layout)
    , fResizesLive(KivSizeLive(layout, false))
    , fIsFiller(KivSizeFiller(layout, false))
{
}

void CSizeBox::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, DefaultWidth);
    SetOpenMeasure(layout.fHeight, DefaultHeight);
    CPane::Measure(context, layout);
}

} // namespace Teskar
