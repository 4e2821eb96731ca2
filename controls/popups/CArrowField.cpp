#include "controls/popups/CArrowField.h"

#include "controls/fields/CEditString.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CSystemPort.h"
#include "graphics/ThemeMetrics.h"
#include "platform/drawing/HITheme.h"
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
    DrawArrow(*port, pane, look(isArrowPressed), isArrowPressed);
    port->DrawThemeFrame({ arrow.left - 1, arrow.top, arrow.right, arrow.bottom }, EThemeFrame::EditText,
        look(false), EThemeRect::Outside);
    port->EraseRect(field, Background(pane));
    port->DrawThemeFrame(field, EThemeFrame::EditText, look(false), EThemeRect::Outside);
    port->EraseRect(interior, Background(pane));
}

/// Cuts off the button's round ends, because the arrow and the field share a rectangular frame.
void CArrowField::DrawArrow(CSystemPort& port, const CPane& pane, uint32_t look, bool isPressed) const
{
    const CSaveGraphicsPort save(port);
    CRegion clip;
    port.GetClipRegion(clip);
    if (!CRegion::IntersectF(clip, CRegion(arrow), clip))
        return;
    port.SetClipRegion(clip);
    // On scaled desktops, the button can leave out a row of pixels.
    port.EraseRect(arrow, CDrawTools::Get()->Brush_WindowFace());
    port.DrawThemeButton({ arrow.left - kRoundEnd, arrow.top, arrow.right + kRoundEnd, arrow.bottom },
        platform::kThemePushButton, 0, look, 0);
    const CIcon icon
        = CDrawTools::Get()->IconSet_PopupDnArrowMd().State(pane.IsAble(), pane.IsActive(), isPressed, false);
    // The frame covers the last column. On the left, the field's frame ends before the first one.
    const CPointL middle((arrow.left + arrow.right - 1) / 2, (arrow.top + arrow.bottom) / 2);
    port.Plot(icon, { middle.x - icon.Width() / 2, middle.y - icon.Height() / 2 }, 0, 0);
}

const CBrush& CArrowField::Background(const CPane& pane)
{
    CDrawTools& tools = *CDrawTools::Get();
    return pane.IsAble() && pane.IsActive() ? tools.Brush_White() : tools.Brush_WindowFace();
}

} // namespace Teskar
