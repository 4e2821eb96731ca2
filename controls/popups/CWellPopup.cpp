/*
 * Splits a button into a well that can be pressed and an arrow that opens a menu. CArrowField,
 * computed afresh from the bounds, gives both areas to the hit test, Click and Draw, so they
 * agree. Clicks in the well go on to CCustomButton, and those on the arrow go to fOpener.
 */
#include "controls/popups/CWellPopup.h"

#include "controls/fields/CEditString.h"
#include "controls/popups/CArrowField.h"
#include "graphics/ThemeMetrics.h"
#include "layout/CViewBuilder.h"

namespace Teskar {

namespace {

const CPaneBuilder<CWellPopup> gWellPopupBuilder("CWellPopup");

} // namespace

CWellPopup::CWellPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, CMenu* menu)
    : CCustomButton(parent, frame, options, binding, id, EButtonKind::Push, EButtonValue::Off)
    , fOpener(menu)
{
}

CWellPopup::CWellPopup(CView& parent, CJorvane& layout)
    : CCustomButton(parent, layout)
    , fOpener(layout)
{
}

CPointL CWellPopup::CalcDefaultSize(const CPointL& content)
{
    const CRectL frame = CEditString::DefaultFrameSize();
    // The height comes first because the arrow's width depends on it. With margins of 3 on each
    // side, contents of 20 by 16 give a height of 22 and a width of 26 + DropDownButtonWidth(22).
    const int32_t height = frame.top + content.y + frame.bottom;
    return { frame.left + content.x + frame.right + DropDownButtonWidth(height), height };
}

void CWellPopup::SetMenu(CMenu* menu)
{
    if (menu == GetMenu())
        return;
    fOpener.SetMenu(menu);
    RedrawContent(ERepaint::Later);
}

bool CWellPopup::IsPressLocation(const CPointL& point) const
{
    return CArrowField(GetBounds()).interior.ContainsPixel(point);
}

void CWellPopup::Click(const CMouseClick& click)
{
    if (IsPressLocation(click.Where()))
        CCustomButton::Click(click);
    else if (CArrowField(GetBounds()).arrow.ContainsPixel(click.Where()))
        fOpener.Open(*this, click, [this](bool isOpen) { ShowOpen(isOpen); });
}

void CWellPopup::Draw(const CViewState& state)
{
    const CArrowField look(GetBounds());
    look.Draw(*this, state, GetState().Has(kPress_Pressed));
    DrawWell(state, look.interior);
}

} // namespace Teskar
