#include "controls/popups/CArrowField.h"

#include "controls/fields/CEditString.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "graphics/ThemeMetrics.h"
#include "views/CPane.h"
#include "views/CViewState.h"

namespace Teskar {

CArrowField::CArrowField(const CRectL& bounds)
    : arrow(bounds)
    , field(bounds)
{
    field.right = arrow.left = bounds.right - DropDownButtonWidth(bounds.Height());
    interior = field;
    interior.Inset(CEditString::DefaultFrameSize());
}

void CArrowField::Draw(CPane& pane, const CViewState& state, bool isArrowPressed) const
{
    CSystemPort* port = state.GetDrawPort();
    if (!port)
        return;
    const auto look = [&](bool isPressed) {
        return MakeThemeDrawState(pane.IsActive(), pane.IsAble(), isPressed, false);
    };
    CRegion behind;
    if (CRegion::IntersectF(state.GetDrawArea(), CRegion(arrow), behind))
        pane.PaintBehind(CViewState(state, behind));
    PlotDropDownButton(
        *port, { arrow.left, arrow.top, arrow.right - 1, arrow.bottom - 2 }, look(isArrowPressed));
    port->EraseRect(field, CDrawTools::Get(true)->Brush_White());
    port->DrawThemeFrame(field, EThemeFrame::EditText, look(false), EThemeRect::Outside);
    port->EraseRect(interior, CDrawTools::Get(true)->Brush_White());
}

} // namespace Teskar
