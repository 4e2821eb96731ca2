/*
 * Arranges tool buttons in cells of 25 by 21 and paints the lines around the cells. The measured
 * size, the cell positions and the lines are derived from the same size, spacing and margins, so a
 * change of these constants affects them together.
 */
#include "controls/tools/CToolGrid.h"

#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

/// Layouts can specify the kind of frame, but all of them look the same.
class CBuilder : public CPaneBuilder<CToolGrid> {
public:
    using CPaneBuilder::CPaneBuilder;

    // The values follow the order of the names, from 0 for kToolFrame_Normal to 4 for
    // kToolFrame_BDiv.
    void SetGlobals(CJorvane& layout) const override
    {
        int32_t value = 0;
        for (const char* name : { "kToolFrame_Normal", "kToolFrame_LDiv", "kToolFrame_TDiv",
                 "kToolFrame_RDiv", "kToolFrame_BDiv" })
            layout.SetGlobal_num32(name, value++);
    }
};

const CBuilder gToolGridBuilder("CToolGrid");

constexpr CPointL kCellSize(25, 21);
constexpr CPointL kSpacing(1, 1);
constexpr CRectL kMargins(1, 1, 1, 1);

} // namespace

CToolGrid::CToolGrid(CView& parent, const CPointL& origin, const CPointL& cellCount, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id)
    : CGridPane(parent, origin, cellCount, kCellSize, kSpacing, kMargins, options, binding, id)
    , fCellCount(cellCount)
{
}

CToolGrid::CToolGrid(CView& parent, CJorvane& layout)
    : CGridPane(parent, layout, KivCellCount(layout, CPointL(1, 1)), kCellSize, kSpacing, kMargins)
    , fCellCount(KivCellCount(layout, CPointL(1, 1)))
{
}

void CToolGrid::Measure(CContext& context, CJorvane& layout)
{
    const CPointL count = KivCellCount(layout, CPointL(1, 1));
    // The spacing after the last cell serves as the right margin, so only the left one is added:
    // three columns take 3 * 26 + 1 = 79.
    SetOpenMeasure(layout.fWidth, [&] { return count.x * (kCellSize.x + kSpacing.x) + kMargins.left; });
    SetOpenMeasure(layout.fHeight, [&] { return count.y * (kCellSize.y + kSpacing.y) + kMargins.top; });
    CGridPane::Measure(context, layout);
}

void CToolGrid::Draw(const CViewState& state)
{
    PaintBehind(state);
    CRegion cells;
    cells.SetGrid(GetBounds().TopLeft() + kMargins.TopLeft(), fCellCount, kCellSize, kSpacing);
    CRegion lines(GetBounds());
    // What is left of the bounds without the cells is the lines, so the fill doesn't touch the
    // cells.
    lines -= cells;
    if (CSystemPort* port = state.GetDrawPort())
        port->FillRegion(lines, CDrawTools::Get()->Brush_ActiveBorder());
}

} // namespace Teskar
