#pragma once

#include "views/CBorder.h"
#include "views/CView.h"

#include <memory>

namespace Teskar {

class CJorvane;

/// Every view below a window's root. It may have a border around its view, and is transparent unless it
/// draws something else. A pane that is made stands in its parent at once, behind its siblings where
/// nothing else is said.
class CPane : public CView {
public:
    CPane(CView& parent, uint32_t index, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    CPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t contentWidth, int32_t contentHeight, CObjID id);
    CPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id);
    // From a layout, whole or but for what is given
    CPane(CView& parent, CJorvane& layout);
    CPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id);
    CPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    ~CPane() override;

    /// For builders: adds what the pane itself needs to the measures of a layout.
    static void Measure(CContext& context, CJorvane& layout);

    CView* GetParent() const override { return fParent; }
    virtual void SetParent(CView* parent);
    virtual void VoidParent(CView* parent);
    virtual uint32_t GetPaneIndex() const;

    // Regions. The pane is its view and, around it, its frame; the plane is what its parent shows of it.
    CRegion GetViewRegion() const override;
    CRegion GetVisibleView() const override;
    virtual CRegion GetPaneRegion() const;
    virtual CRegion GetFrameRegion() const;
    virtual CRegion GetVisiblePlane() const;
    virtual CRegion GetVisiblePane() const;
    virtual CRegion GetVisibleFrame() const;
    /// The rectangle around the pane, without making a region.
    CRectL GetPaneBounds() const;
    /// Whether the pane covers a local point.
    bool PaneContains(const CPointL& point) const;

    bool HasBorder() const { return fBorder != nullptr; }
    virtual void GiveBorder(std::unique_ptr<CBorder> border, ERepaint when);

    virtual bool HasHotKey() const { return fHotKey != 0; }
    virtual uint32_t GetHotKey() const { return fHotKey; }
    virtual void SetHotKey(uint32_t key);
    virtual bool HandleHotKey(const CKeyboardMessage& message);

    /// Whether the pane's value changes when the mouse is dragged across it, as over a label beside it.
    virtual bool CanScrub() const { return false; }
    virtual void Scrub(const CMouseState& /*state*/, int32_t /*dx*/, int32_t /*action*/) { }

    virtual void OrientParent();
    virtual void ClipPane();
    virtual void ClipFrame();

    virtual void InvalidatePlane();
    virtual void InvalidatePlane(const CRegion& region);
    virtual void InvalidatePane();
    virtual void InvalidatePane(const CRegion& region);
    virtual void InvalidateFrame();
    virtual void InvalidateFrame(const CRegion& region);
    virtual void UpdatePlane();
    virtual void UpdatePane();
    virtual void UpdateFrame();
    virtual void RedrawPane(ERepaint when);
    virtual void RedrawPane(const CRegion& region, ERepaint when);
    virtual void RedrawFrame(ERepaint when);
    virtual void RedrawFrame(const CRegion& region, ERepaint when);

    virtual void PaintPane(const CViewState& state);
    virtual void PaintFrame(const CViewState& state);
    virtual void DrawPane(const CViewState& state);
    virtual void DrawFrame(const CViewState& state);
    virtual void DrawBorder(const CViewState& state);
    /// Paints what shows through, unless that is there already.
    virtual void EraseBehind(const CViewState& state);
    virtual void PaintBehind(const CViewState& state);
    /// The same, but what the window itself has there.
    virtual void PaintWindow(const CViewState& state);

    virtual void MouseInPane(const CMouseState& state);
    virtual void MouseInFrame(const CMouseState& state);
    virtual void ClickPane(const CMouseClick& click);
    virtual void ClickFrame(const CMouseClick&) { }
    virtual void MouseUpPane(const CMouseClick& click);
    virtual void MouseUpFrame(const CMouseClick&) { }

    CPointL LocalToPortOffset() const override;
    CRectL GetEnclosureBounds() const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    CFont LabelFont() const override;
    CFont BoldLabelFont() const override;
    CFont ControlFont() const override;
    CFont PushButtonFont() const override;
    CView* NextTabStop(const CPane* from, ETabDirection direction) override;
    void InvalidateAll() override { InvalidatePane(); }
    void UpdateAll(ERepaint) override { UpdatePane(); }
    void RedrawAll(ERepaint when) override { RedrawPane(when); }
    void Draw(const CViewState& state) override { EraseBehind(state); }
    CView* FindViewByLocation(const CPointL& point) override;
    CView* DragTarget(CDrop& drop) override;
    bool ReceiveMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta) override;
    bool ReceiveMouseScroll(const CMouseState& state, const CPointL& delta) override;

    void PrepareDisposal() override;
    /// One that is ending, and whose supervisor disposes of it meanwhile, isn't deleted once more.
    bool CanBeDeleted() const override { return !fIsDestructed; }

protected:
    /// To be called first by the destructor of every class that overrides a hook: tells the supervisor, ends
    /// the children and leaves the parent. A second call does nothing.
    void DestructPane() noexcept;

    // The regions of a pane without a border
    virtual CRegion MakeBorderRegion() const { return CRegion(fView); }
    virtual CRegion MakeViewRegion() const { return CRegion(fView); }
    virtual CRegion MakeFrameRegion() const { return {}; }

    void DoActivate() override;
    void DoDeactivate() override;
    void Target_Activate() override;
    void Target_Deactivate() override;

private:
    void TellDisposal();
    void LeaveContext();
    void JoinContext();
    void LeaveWindow(CWindow& window);
    void JoinWindow(CWindow& window);
    void SetContext(CContext* context);
    void ShowTargetRing(bool shown);
    CRegion VisiblePart(CRegion part) const;
    bool ClipForClick(const CMouseClick& click);
    void PaintOther(CView& other, const CPointL& offset, const CViewState& state);

    CView* fParent;
    std::unique_ptr<CBorder> fBorder;
    uint32_t fHotKey = 0;
    bool fHasToldDisposal = false;
    bool fIsDestructed = false;
};

/// Gives each of two panes the other's place.
void SwapPaneLocations(CPane& one, CPane& other);

} // namespace Teskar
