#pragma once

#include "controls/CHoverPane.h"
#include "controls/popups/CMenuOpener.h"

namespace Teskar {

/// A pane that opens a menu when clicked. It doesn't draw anything itself.
class CMenuPopup : public CHoverPane {
public:
    CMenuPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CMenu* menu);
    CMenuPopup(CView& parent, CJorvane& layout);
    ~CMenuPopup() override { DestructPane(); }

    CMenu* GetMenu() const { return fOpener.GetMenu(); }
    /// The menu isn't owned. Set null before deleting it.
    virtual void SetMenu(CMenu* menu);
    /// Where the menu opens, as fractions of the pane's width and height
    virtual void SetPosition(double x, double y) { fOpener.SetPosition(x, y); }

    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;

protected:
    void ShowHover(bool isOver) override { SetState(fIsPressed, isOver); }
    bool IsPressed() const { return fIsPressed; }
    bool HasRollover() const { return fHasRollover; }

private:
    void SetState(bool isPressed, bool hasRollover);

    CMenuOpener fOpener;
    bool fIsPressed = false;
    bool fHasRollover = false;
};

} // namespace Teskar
