/*
 * Puts an icon into the middle of a styled button. `CButton::Draw` hands the interior to
 * `DrawInterior`, which picks one of the two icon sets, and `PlotIcon` then chooses the icon for
 * the button's state and draws it. The setters replace their value first and then redraw, at the
 * time the caller asks for.
 */
#include "controls/buttons/CIconButton.h"

#include "controls/Brightness.h"
#include "graphics/CSystemPort.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"

namespace Teskar {

namespace {

const CPaneBuilder<CIconButton> gIconButtonBuilder("CIconButton");

} // namespace

CIconButton::CIconButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CIconSet& icons, const CPointL& iconOffset, EButtonStyle style,
    EButtonKind kind, EButtonValue value)
    : CButton(parent, frame, options, binding, id, style, kind, value)
    , fIcons(icons)
    , fIconOffset(iconOffset)
{
}

CIconButton::CIconButton(CView& parent, CJorvane& layout)
    : CButton(parent, layout)
    , fIcons(KivIconSet(layout))
    , fIconOffset(KivIconOffset(layout, {}))
{
    // The other constructor has no parameter for this set, so buttons made there get it through
    // `SetIconDBG`.
    layout.Find_CIconSet("icon_dbg", fIconsOnDark);
}

void CIconButton::SetIcon(const CIconSet& icons, ERepaint when)
{
    fIcons = icons;
    RedrawContent(when);
}

void CIconButton::SetIconDBG(const CIconSet& icons, ERepaint when)
{
    fIconsOnDark = icons;
    RedrawContent(when);
}

void CIconButton::SetIconOffset(const CPointL& offset, ERepaint when)
{
    fIconOffset = offset;
    RedrawContent(when);
}

const CIconSet& CIconButton::GetBestIconSet() const
{
    return BestIconSet(fIcons, fIconsOnDark);
}

CPointL CIconButton::GetMinSize() const
{
    // Counts neither the offset nor the set for dark interfaces, so a shifted or larger icon can
    // reach beyond the interior.
    return Face().SizeAround(fIcons.Size());
}

void CIconButton::DrawInterior(CSystemPort& port, const CRectL& interior)
{
    PlotIcon(port, GetBestIconSet(), interior, fIconOffset);
}

// The state comes from this button, but icons and area are parameters, so a subclass can plot
// other icons that follow the same state.
void CIconButton::PlotIcon(
    CSystemPort& port, const CIconSet& icons, const CRectL& area, const CPointL& offset) const
{
    // A button that is on looks as if the mouse were over it.
    const CIcon icon = icons.State(
        IsAble(), IsActive(), GetState().Has(kPress_Pressed), IsOn() || GetState().Has(kPress_Rollover));
    // An area that starts at 10 and is 20 wide has its middle at 20, and an offset of 3 moves the
    // icon to 23.
    const CPointL middle(area.left + area.Width() / 2, area.top + area.Height() / 2);
    port.Plot(icon, middle + offset, 0.5, 0.5);
}

} // namespace Teskar
