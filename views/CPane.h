#pragma once

#include "views/CBorder.h"
#include "views/CView.h"

#include <memory>

namespace Teskar {

class CJorvane;

/// The base class of all views below a window's root. A pane can have a border around its view, and is
/// transparent unless it overrides `Draw`. The constructor adds it to its parent, behind its siblings unless
/// an index is given.
class CPane : public CView {
public:
    CPane(CView& parent, uint32_t index, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    CPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t contentWidth, int32_t contentHeight, CObjID id);
    CPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id);
    // From a layout, except for the settings that are passed
    CPane(CView& parent, CJorvane& layout);
    CPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id);
    CPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    ~CPane() override;

    /// For builders: adds the pane's cushions to the layout's measures.
    static void Measure(CContext& context, CJorvane& layout);

    CView* GetParent() const override { return fParent; }
    virtual void SetParent(CView* parent);
    virtual void VoidParent(CView* parent);
    virtual uint32_t GetPaneIndex() const;

    // Regions. A pane consists of its view and the frame around it. Its plane is the visible area of its
    // parent that isn't covered by siblings.
    CRegion GetViewRegion() const override;
    CRegion GetVisibleView() const override;
    virtual CRegion GetPaneRegion() const;
    virtual CRegion GetFrameRegion() const;
    virtual CRegion GetVisiblePlane() const;
    virtual CRegion GetVisiblePane() const;
    virtual CRegion GetVisibleFrame() const;
    /// The pane's bounding rectangle. Only creates a region if there is a border.
    CRectL GetPaneBounds() const;
    /// The point is in local coordinates.
    bool PaneContains(const CPointL& point) const;

    bool HasBorder() const { return fBorder != nullptr; }
    virtual void GiveBorder(std::unique_ptr<CBorder> border, ERepaint when);

    virtual bool HasHotKey() const { return fHotKey != 0; }
    virtual uint32_t GetHotKey() const { return fHotKey; }
    virtual void SetHotKey(uint32_t key);
    virtual bool HandleHotKey(const CKeyboardMessage& message);

    /// Whether dragging the mouse across a label next to the pane changes its value.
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
    /// Paints the parent's content behind the pane, unless the parent has already done so.
    virtual void EraseBehind(const CViewState& state);
    virtual void PaintBehind(const CViewState& state);
    /// Paints the window's own content behind the pane instead of the parent's.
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
    /// False during destruction, so that the pane isn't deleted again if its supervisor disposes of it.
    bool CanBeDeleted() const override { return !fIsDestructed; }

protected:
    /// Must be called first by the destructor of every class that overrides a hook. Notifies the supervisor,
    /// deletes the children and removes the pane from its parent. Further calls do nothing.
    void DestructPane() noexcept;

    // The regions to use if there is no border
    virtual CRegion MakeBorderRegion() const { return CRegion(fView); }
    virtual CRegion MakeViewRegion() const { return CRegion(fView); }
    virtual CRegion MakeFrameRegion() const { return {}; }

    void DoActivate() override;
    void DoDeactivate() override;
    void Target_Activate() override;
    void Target_Deactivate() override;

private:
    void ReportDisposal();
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
    bool fHasReportedDisposal = false;
    bool fIsDestructed = false;
};

/// Swaps the positions and sizes of two panes.
void SwapPaneLocations(CPane& one, CPane& other);

} // namespace Teskar
