#include "views/CFrameBorder.h"

#include "graphics/CFrameGraphic.h"
#include "graphics/CSystemPort.h"
#include "views/CPane.h"
#include "views/CViewState.h"

namespace Teskar {

CRegion CFrameBorder::GetBorderRegion(const CRectL& view) const
{
    return CRegion(CFrameGraphic::OuterFrame(view, fStyle));
}

CRegion CFrameBorder::GetViewRegion(const CRectL& view) const
{
    return CRegion(view);
}

CRegion CFrameBorder::GetFrameRegion(const CRectL& view) const
{
    CRegion frame = GetBorderRegion(view);
    frame -= CRegion(view);
    return frame;
}

void CFrameBorder::Draw(const CViewState& state, const CRectL& view)
{
    const CFrameGraphic frame(CFrameGraphic::OuterFrame(view, fStyle), fStyle);
    if (Owner() && frame.TransparentFrame())
        Owner()->PaintBehind(state);
    state.GetDrawPort()->DrawGraphic(frame);
}

} // namespace Teskar
