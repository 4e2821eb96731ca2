#include "views/panes/CGridPane.h"

namespace Teskar {

namespace {

/// The length of a row or column of cells, including the gaps between them.
int32_t LengthOf(int32_t count, int32_t size, int32_t spacing)
{
    return Saturate<int32_t>(double(count) * size + (double(count) - 1) * spacing);
}

} // namespace

CGridPane::CGridPane(CView& parent, const CPointL& origin, const CPointL& count, const CPointL& size,
    const CPointL& spacing, const CRectL& margins, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id)
    : CPane(parent,
        CRectL(origin.x - margins.left, origin.y - margins.top,
            origin.x + margins.right + LengthOf(count.x, size.x, spacing.x),
            origin.y + margins.bottom + LengthOf(count.y, size.y, spacing.y)),
        options, binding, 0, 0, id)
    , fMargins(margins)
    , fCount(count)
    , fSize(size)
    , fSpacing(spacing)
{
}

CRectL CGridPane::GetCellBounds(const CPointL& cell) const
{
    const int32_t left = GetBounds().left + fMargins.left + (fSize.x + fSpacing.x) * cell.x;
    const int32_t top = GetBounds().top + fMargins.top + (fSize.y + fSpacing.y) * cell.y;
    return { left, top, left + fSize.x, top + fSize.y };
}

void CGridPane::GetInterior(CRectL& interior, uint32_t part) const
{
    if (fCount.x >= 1 && fCount.y >= 1)
        interior = GetCellBounds({ int32_t(part % uint32_t(fCount.x)), int32_t(part / uint32_t(fCount.x)) });
    else
        interior = CRectL(GetCellBounds({}).TopLeft());
}

} // namespace Teskar
