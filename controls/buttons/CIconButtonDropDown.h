#pragma once

#include "controls/buttons/CIconButton.h"
#include "controls/popups/CMenuOpener.h"

namespace Teskar {

/// An icon button with an arrow that opens a menu. It sends no message of its own.
class CIconButtonDropDown : public CIconButton {
public:
    CIconButtonDropDown(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CIconSet& icons, const CPointL& iconOffset,
        EButtonStyle style, EButtonKind kind, EButtonValue value);
    CIconButtonDropDown(CView& parent, CJorvane& layout);

    CMenu* GetMenu() const { return fOpener.GetMenu(); }
    /// The menu isn't owned. Set null before deleting it.
    virtual void SetMenu(CMenu* menu);
    /// Where the menu opens, as fractions of the button's width and height
    virtual void SetPosition(double x, double y) { fOpener.SetPosition(x, y); }

    void Click(const CMouseClick& click) override;

protected:
    void DrawInterior(CSystemPort& port, const CRectL& interior) override;

private:
    CMenuOpener fOpener;
    CIconSet fArrow;
    CIconSet fArrowOnDark;
};

} // namespace Teskar
