/*
 * Draws an icon button with an arrow beside its icon and opens a menu when clicked. Click() hands
 * the whole click to fOpener, which holds the menu and reports back through a callback, so that
 * the button can show itself as open. The layout constructor can supply arrow icons of its own,
 * and DrawInterior() uses the standard popup arrows where there are none.
 */
#include "controls/buttons/CIconButtonDropDown.h"

#include "controls/Brightness.h"
#include "graphics/CDrawTools.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"

namespace Teskar {

namespace {

const CPaneBuilder<CIconButtonDropDown> gIconButtonDropDownBuilder("CIconButtonDropDown");

constexpr int32_t kDropDownArrowWidth = 12;

} // namespace

CIconButtonDropDown::CIconButtonDropDown(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CIconSet& icons, const CPointL& iconOffset, EButtonStyle style,
    EButtonKind kind, EButtonValue value)
    : CIconButton(parent, frame, options, binding, id, icons, iconOffset, style, kind, value)
{
}

CIconButtonDropDown::CIconButtonDropDown(CView& parent, CJorvane& layout)
    : CIconButton(parent, layout)
    , fOpener(layout)
{
    layout.Find_CIconSet("arrow", fArrow);
    layout.Find_CIconSet("arrow_dbg", fArrowOnDark);
}

void CIconButtonDropDown::SetMenu(CMenu* menu)
{
    if (menu == GetMenu())
        return;
    fOpener.SetMenu(menu);
    RedrawContent(ERepaint::Later);
}

void CIconButtonDropDown::Click(const CMouseClick& click)
{
    fOpener.Open(*this, click, [this](bool isPressed) { ShowOpen(isPressed); });
}

// The arrow gets a fixed strip on the right, and the icon gets the rest. An interior from 0 to 40
// that is 20 high has its edge at 40 - 12 = 28.
void CIconButtonDropDown::DrawInterior(CSystemPort& port, const CRectL& interior)
{
    CDrawTools& tools = *CDrawTools::Get();
    const CIconSet& own = BestIconSet(fArrow, fArrowOnDark);
    // A square button only has space for the arrow.
    if (interior.Width() <= interior.Height()) {
        // A width of 0 means that the button has no arrow set of its own.
        PlotIcon(port, own.Width() ? own : tools.IconSet_PopupDnArrowLg(), interior, {});
        return;
    }
    const int32_t edge = interior.right - kDropDownArrowWidth;
    PlotIcon(port, GetBestIconSet(), { interior.left, interior.top, edge, interior.bottom }, IconOffset());
    PlotIcon(port, own.Width() ? own : tools.IconSet_PopupDnArrowMd(),
        { edge, interior.top, interior.right, interior.bottom }, {});
}

} // namespace Teskar
