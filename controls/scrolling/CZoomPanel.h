#pragma once

#include "controls/popups/CMenuOpener.h"
#include "graphics/CIconSet.h"
#include "views/CPane.h"

namespace Teskar {

class CIconButton;
class CMenu;

extern const CObjID kZoomPanel_IncButton;
extern const CObjID kZoomPanel_DecButton;

/// Shows a zoom as a percentage, with buttons to zoom out and in, and an arrow that opens a menu of zooms. It
/// doesn't change the zoom itself: buttons and menu report to its owner, which then sets the zoom to show.
class CZoomPanel : public CPane {
public:
    CZoomPanel(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, bool isInScrollGap);
    CZoomPanel(CView& parent, CJorvane& layout);
    ~CZoomPanel() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);
    static void SetDefaultWidth(int32_t width) { gDefaultWidth = width; }
    /// Whether a layout puts the panel into the gap next to a scroll bar.
    static bool IsInScrollGap(const CJorvane& layout);
    static int32_t DefaultWidth(bool isInScrollGap);
    static int32_t DefaultHeight(bool isInScrollGap);

    virtual double GetZoom() const { return fZoom; }
    virtual void SetZoom(double zoom);
    virtual CMenu* GetZoomPopup() const { return fOpener.GetMenu(); }
    /// Doesn't take ownership of the menu. Pass null before the menu is destroyed.
    virtual void SetZoomPopup(CMenu* menu);
    /// Underlines the number while the picture is still being rendered.
    virtual void SetInProgress(bool on) { fIsInProgress = on; }
    virtual bool GetInProgress() const { return fIsInProgress; }

    /// Whether the arrow looks pressed, as it does while the menu is open.
    virtual bool GetPopupState() const { return fIsPressed; }
    virtual void SetPopupState(bool isPressed, ERepaint when);

    // Null if the button is missing
    virtual CIconButton* GetIncButton() const;
    virtual CIconButton* GetDecButton() const;

    virtual CRectL GetZoomFrame() const { return GetBounds(); }
    /// The field and its arrow
    virtual CRectL GetZoomRect() const;
    virtual CRectL GetPopupRect() const;
    virtual CRectL GetButtonsRect() const;

    CPointL GetMinSize() const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;
    void PaintBehind(const CViewState& state) override;
    void Click(const CMouseClick& click) override;

private:
    void BuildButtons();
    void DrawText(CSystemPort& port, const CRectL& rect) const;
    void RedrawZoom();

    inline static int32_t gDefaultWidth = 112;

    double fZoom = 1;
    CMenuOpener fOpener;
    CIconSet fButtonsBack{ "ZoomBack.png" };
    bool fIsInScrollGap;
    bool fIsPressed = false;
    bool fIsInProgress = false;
};

} // namespace Teskar
