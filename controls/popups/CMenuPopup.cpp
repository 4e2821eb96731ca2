#include "controls/popups/CMenuPopup.h"

#include "layout/CViewBuilder.h"

namespace Teskar {

namespace {

const CPaneBuilder<CMenuPopup> gMenuPopupBuilder("CMenuPopup");

} // namespace

CMenuPopup::CMenuPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, CMenu* menu)
    : CHoverPane(parent, frame, options, binding, id)
    , fOpener(menu)
{
}

CMenuPopup::CMenuPopup(CView& parent, CJorvane& layout)
    : CHoverPane(parent, layout)
    , fOpener(layout)
{
}

void CMenuPopup::SetMenu(CMenu* menu)
{
    if (menu == GetMenu())
        return;
    fOpener.SetMenu(menu);
    RedrawContent(ERepaint::Later);
}

void CMenuPopup::SetState(bool isPressed, bool hasRollover)
{
    if (isPressed == fIsPressed && hasRollover == fHasRollover)
        return;
    fIsPressed = isPressed;
    fHasRollover = hasRollover;
    RedrawContent(ERepaint::Now);
}

void CMenuPopup::Click(const CMouseClick& click)
{
    fOpener.Open(*this, click, [this](bool isPressed) { SetState(isPressed, isPressed && fHasRollover); });
}

void CMenuPopup::ClickContextual(const CMouseClick& click)
{
    Click(click);
}

} // namespace Teskar
