#pragma once

#include "controls/buttons/CCustomButton.h"
#include "controls/popups/CMenuOpener.h"

namespace Teskar {

/// A framed well that acts as a push button, with an arrow beside it that opens a menu. Subclasses draw the
/// contents of the well.
class CWellPopup : public CCustomButton {
public:
    CWellPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CMenu* menu);
    CWellPopup(CView& parent, CJorvane& layout);

    static void Measure(CContext& context, CJorvane& layout) { CPane::Measure(context, layout); }
    /// The size of a pane whose well can hold contents of this size
    static CPointL CalcDefaultSize(const CPointL& content);

    CMenu* GetMenu() const { return fOpener.GetMenu(); }
    /// The menu isn't owned. Set null before deleting it.
    virtual void SetMenu(CMenu* menu);
    /// Where the menu opens, as fractions of the pane's width and height
    virtual void SetPosition(double x, double y) { fOpener.SetPosition(x, y); }

    bool IsPressLocation(const CPointL& point) const override;
    void Click(const CMouseClick& click) override;
    void Draw(const CViewState& state) override;

protected:
    /// The well's background has already been drawn.
    virtual void DrawWell(const CViewState&, const CRectL& /*interior*/) { }

private:
    CMenuOpener fOpener;
};

} // namespace Teskar
