/*
 * Draws a zoom as a percentage in an arrow field, to the right of a minus and a plus button. Both
 * constructors settle whether the panel sits in a scroll bar gap before they build the buttons,
 * because that flag decides the offset of the icons. SetZoom, SetZoomPopup and SetPopupState store
 * a change and ask for a redraw of the affected part, and Draw reads the state when it paints. A
 * click in the field goes to fOpener, which reports back through SetPopupState. The rectangles for
 * field, arrow and button background all derive from GetZoomFrame, so that drawing and hit testing
 * agree.
 */
#include "controls/scrolling/CZoomPanel.h"

#include "controls/buttons/CIconButton.h"
#include "controls/popups/CArrowField.h"
#include "controls/scrolling/CScrollBar.h"
#include "foundation/text/NumberText.h"
#include "graphics/CBrush.h"
#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

namespace Teskar {

const CObjID kZoomPanel_IncButton("Teskar/ZoomPanel/IncButton");
const CObjID kZoomPanel_DecButton("Teskar/ZoomPanel/DecButton");

namespace {

constexpr int32_t kHeight = 18;
constexpr int32_t kButtonWidth = 19;
constexpr int32_t kButtonsWidth = 2 * kButtonWidth;

class CZoomPanelBuilder : public CPaneBuilder<CZoomPanel> {
public:
    using CPaneBuilder::CPaneBuilder;

    void SetGlobals(CJorvane& layout) const override
    {
        // The width inside a scroll bar gap, which is 112 unless SetDefaultWidth was called
        // earlier.
        layout.SetGlobal_num32("kZoomPanel_DefaultWidth", CZoomPanel::DefaultWidth(true));
    }
};

const CZoomPanelBuilder gZoomPanelBuilder("CZoomPanel");

} // namespace

CZoomPanel::CZoomPanel(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, bool isInScrollGap)
    : CPane(parent, frame, options, binding, id)
    , fIsInScrollGap(isInScrollGap)
{
    BuildButtons();
}

CZoomPanel::CZoomPanel(CView& parent, CJorvane& layout)
    : CPane(parent, layout)
    , fIsInScrollGap(IsInScrollGap(layout))
{
    BuildButtons();
}

bool CZoomPanel::IsInScrollGap(const CJorvane& layout)
{
    return layout.Get_bool("in_scroll_gap", false);
}

int32_t CZoomPanel::DefaultWidth(bool isInScrollGap)
{
    // Outside a gap the panel is one pixel wider, for example 113 instead of 112.
    return gDefaultWidth + (isInScrollGap ? 0 : 1);
}

int32_t CZoomPanel::DefaultHeight(bool isInScrollGap)
{
    return isInScrollGap ? CScrollBar::DefaultThickness() : kHeight;
}

void CZoomPanel::Measure(CContext& context, CJorvane& layout)
{
    // There is no panel to ask in a static method, so the gap flag is read from the layout, by the
    // same function as in the constructor. That way the measured size fits the panel that is
    // built.
    SetOpenMeasure(layout.fWidth, [&] { return DefaultWidth(IsInScrollGap(layout)); });
    SetOpenMeasure(layout.fHeight, [&] { return DefaultHeight(IsInScrollGap(layout)); });
    CPane::Measure(context, layout);
}

void CZoomPanel::BuildButtons()
{
    fOpener.SetPosition(1, 0);
    const CRectL& bounds = GetBounds();
    const int32_t middle = bounds.left + kButtonWidth;
    const int32_t down = fIsInScrollGap ? 1 : 0;
    // The pointer isn't kept: the button gets this panel as its parent, and GetIncButton and
    // GetDecButton look it up by its ID. With bounds that start at 0, the minus button covers 0 to
    // 19 and the plus button 19 to 38, where the field begins.
    const auto make = [&](int32_t left, uint32_t binding, CObjID id, const char* icon, int32_t right) {
        new CIconButton(*this, { left, bounds.top, left + kButtonWidth, bounds.bottom }, 0, binding, id,
            CIconSet(icon), { right, down }, EButtonStyle::None, EButtonKind::Push, EButtonValue::Off);
    };
    make(bounds.left, kBind_FixedBottomLeft, kZoomPanel_DecButton, "ZoomMinus.png", 2);
    make(middle, kBind_FixedBottomLeft, kZoomPanel_IncButton, "ZoomPlus.png", 0);
}

CIconButton* CZoomPanel::GetIncButton() const
{
    return FindChild<CIconButton>(kZoomPanel_IncButton);
}

CIconButton* CZoomPanel::GetDecButton() const
{
    return FindChild<CIconButton>(kZoomPanel_DecButton);
}

void CZoomPanel::RedrawZoom()
{
    RedrawContent(CRegion(GetZoomRect()), ERepaint::Later);
}

void CZoomPanel::SetZoom(double zoom)
{
    // Setting the same zoom again causes no redraw.
    if (zoom == fZoom)
        return;
    fZoom = zoom;
    RedrawZoom();
}

void CZoomPanel::SetZoomPopup(CMenu* menu)
{
    fOpener.SetMenu(menu);
    RedrawZoom();
}

void CZoomPanel::SetPopupState(bool isPressed, ERepaint when)
{
    // The new state is stored before the redraw, so that a redraw with ERepaint::Now already shows
    // it.
    if (std::exchange(fIsPressed, isPressed) != isPressed)
        RedrawContent(CRegion(GetPopupRect()), when);
}

CRectL CZoomPanel::GetZoomRect() const
{
    CRectL rect = GetZoomFrame();
    // At a width of 112, this leaves 74 pixels for the number and its arrow.
    rect.left += kButtonsWidth;
    return rect;
}

CRectL CZoomPanel::GetPopupRect() const
{
    return CArrowField(GetZoomRect()).arrow;
}

CRectL CZoomPanel::GetButtonsRect() const
{
    const CRectL frame = GetZoomFrame();
    return { frame.left, frame.top, frame.left + kButtonsWidth, frame.top + kHeight };
}

CPointL CZoomPanel::GetMinSize() const
{
    return { DefaultWidth(fIsInScrollGap), DefaultHeight(fIsInScrollGap) };
}

CBrush CZoomPanel::GetEraser(CPointL* origin) const
{
    if (origin)
        *origin = {};
    return CDrawTools::Get()->Brush_WindowFace();
}

/// In the gap next to a scroll bar, there is nothing behind the panel.
void CZoomPanel::PaintBehind(const CViewState& state)
{
    if (fIsInScrollGap)
        state.GetDrawPort()->FillRegion(state.GetDrawArea(), CDrawTools::Get()->Brush_3DFace());
    else
        CPane::PaintBehind(state);
}

void CZoomPanel::Draw(const CViewState& state)
{
    CDrawTools& tools = *CDrawTools::Get();
    CSystemPort& port = *state.GetDrawPort();
    CRegion behind;
    // The background of the buttons is painted only where the area to draw touches it, so a redraw
    // of just the field skips it.
    if (CRegion::IntersectF(state.GetDrawArea(), CRegion(GetButtonsRect()), behind)) {
        PaintBehind(CViewState(state, behind));
        port.Plot(fButtonsBack.Normal(), GetButtonsRect());
    }
    const CArrowField field(GetZoomRect());
    field.Draw(*this, state, fIsPressed);
    // In a gap, a line along the top of the arrow replaces the frame around the panel.
    if (fIsInScrollGap)
        port.DrawLine(
            field.arrow.left, field.arrow.top, field.arrow.right - 1, field.arrow.top, tools.Pen_3DShadow());
    else
        port.StrokeRect(GetZoomFrame(), tools.Pen_3DShadow());
    DrawText(port, field.interior);
}

void CZoomPanel::DrawText(CSystemPort& port, const CRectL& rect) const
{
    CString text("$$$/Teskar/ZoomPanel/ZoomStr=^0%");
    text.ConvertZString();
    // The number goes in after the conversion, so the string to convert is the same for every
    // zoom. A zoom of 0.5 is passed on as 50.
    text.ReplaceHatParam(0, FloatToLocalizedString(fZoom * 100, 1, false));
    CFont font = CDrawTools::Get()->Font_UISmall();
    if (fIsInProgress)
        font.SetStyle(kFontStyle_Underline);
    CFlags<uint32_t> flags;
    flags.Set(kText_Disabled, !IsAble() || !IsActive());
    port.DrawString(text, rect, font, ETextAlign::Center, ETextAlign::Center, flags);
}

void CZoomPanel::Click(const CMouseClick& click)
{
    // The rectangle includes the number as well as the arrow, so a click on either opens the menu.
    if (!GetZoomRect().ContainsPixel(click.Where()))
        return;
    fOpener.Open(*this, click, [this](bool isPressed) { SetPopupState(isPressed, ERepaint::Now); });
}

} // namespace Teskar
