#include "controls/popups/CFlyoutPopup.h"

#include "graphics/CButtonGraphic.h"
#include "graphics/CFlyoutGraphic.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

const CPaneBuilder<CFlyoutPopup> gFlyoutPopupBuilder("CFlyoutPopup");

} // namespace

CFlyoutPopup::CFlyoutPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, CMenu* menu, EControlSize size)
    : CMenuPopup(parent, frame, options, binding, id, menu)
    , fSize(size)
{
}

CFlyoutPopup::CFlyoutPopup(CView& parent, CJorvane& layout)
    : CMenuPopup(parent, layout)
    , fSize(KivControlSize(layout, EControlSize::Normal))
{
}

void CFlyoutPopup::Measure(CContext& context, CJorvane& layout)
{
    const EControlSize size = KivControlSize(layout, EControlSize::Normal);
    SetOpenMeasure(layout.fWidth, [=] { return CFlyoutGraphic::DefaultWidth(size); });
    SetOpenMeasure(layout.fHeight, [=] { return CFlyoutGraphic::DefaultHeight(size); });
    CMenuPopup::Measure(context, layout);
}

CPointL CFlyoutPopup::GetMinSize() const
{
    return { CFlyoutGraphic::DefaultWidth(fSize), CFlyoutGraphic::DefaultHeight(fSize) };
}

void CFlyoutPopup::Draw(const CViewState& state)
{
    PaintBehind(state);
    const EButtonState look = MakeButtonState(GetMenu() && IsAble(), IsActive(), IsPressed(), HasRollover());
    if (CSystemPort* port = state.GetDrawPort())
        port->DrawGraphic(CFlyoutGraphic(GetBounds(), look, fSize));
}

} // namespace Teskar
