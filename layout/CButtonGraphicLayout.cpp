/*
 * Chooses a button graphic by the layout's button_style_class, or the default style if there is
 * none; StyleCushion builds a temporary one to read its cushion.
 */
#include "graphics/CButtonGraphic.h"
#include "layout/CJorvane.h"
#include "layout/LayoutVariables.h"

namespace Teskar {

std::unique_ptr<CButtonGraphic> CButtonGraphic::MakeStyle(CJorvane& layout)
{
    CString name;
    return layout.Find_CString("button_style_class", name)
        ? MakeStyle(name.AsUTF8())
        : MakeStyle(KivButtonStyle(layout, EButtonStyle::Default));
}

CRectL CButtonGraphic::StyleCushion(CJorvane& layout)
{
    return MakeStyle(layout)->Cushion();
}

} // namespace Teskar
