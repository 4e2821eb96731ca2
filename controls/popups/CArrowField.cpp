#include "controls/popups/CArrowField.h"

#include "controls/fields/CEditString.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CSystemPort.h"
#include "graphics/ThemeMetrics.h"
#include "views/CPane.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

constexpr int32_t kRoundEnd = 4;

} // namespace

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
    {
        const CSaveGraphicsPort save(*port);
        CRegion clip;
        port->GetClipRegion(clip);
        if (CRegion::IntersectF(clip, CRegion(arrow), clip)) {
            port->SetClipRegion(clip);
            // The button's round end is cut off: both parts share one square frame.
            PlotDropDownButton(*port, { arrow.left, arrow.top, arrow.right + kRoundEnd, arrow.bottom },
                look(isArrowPressed));
        }
    }
    port->DrawThemeFrame({ arrow.left - 1, arrow.top, arrow.right, arrow.bottom }, EThemeFrame::EditText,
        look(false), EThemeRect::Outside);
    port->EraseRect(field, Background(pane));
    port->DrawThemeFrame(field, EThemeFrame::EditText, look(false), EThemeRect::Outside);
    port->EraseRect(interior, Background(pane));
}

const CBrush& CArrowField::Background(const CPane& pane)
{
    CDrawTools& tools = *CDrawTools::Get(true);
    return pane.IsAble() && pane.IsActive() ? tools.Brush_White() : tools.Brush_WindowFace();
}

} // namespace Teskar
