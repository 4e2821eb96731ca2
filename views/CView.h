#pragma once

#include "app/CMessenger.h"
#include "app/CMouse.h"
#include "foundation/CFlags.h"
#include "foundation/CRect.h"
#include "graphics/CRegion.h"
#include "views/CTip.h"
#include "views/ViewOptions.h"

#include <cstdint>
#include <functional>
#include <limits>
#include <memory>
#include <vector>

namespace Teskar {

class CBrush;
class CContext;
class CDrop;
class CFont;
class CPane;
class CSystemPort;
class CTracker;
class CViewState;
class CViewTracker;
class CWindow;

/// A node in a window's view tree. It shows a part of its own coordinate plane, which contains its children,
/// the frontmost first.
///
/// Its geometry consists of four values: its location in the enclosure, the view rectangle (the part of the
/// plane that is shown), the limit rectangle (the area within which the view rectangle can scroll) and the
/// bounds of the content. The binding (`EBinding`) determines how they adapt to each other and the enclosure.
class CView : public virtual CMessenger {
public:
    /// The options are `EViewOptions`. The content's size is only used for scrollable axes.
    CView(CMessenger* supervisor, CContext* context, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    ~CView() override;

    /// Called once, after all children have been initialised.
    virtual void InitializeView() { }
    virtual void InitializeHierarchy();
    virtual bool IsInitialized() const { return fState.Has(kInitialized); }

    // The tree
    virtual CView* GetParent() const { return nullptr; }
    CContext* GetContext() const { return fContext; }
    /// Null outside a window.
    CSystemPort* GetDrawPort() const { return fPort; }
    CExecutable* GetExecutable() const;
    CWindow* GetWindow() const;
    virtual uint32_t ChildCount() const { return uint32_t(fChildren.size()); }
    bool HasChildren() const { return ChildCount() != 0; }
    virtual CPane* GetChild(uint32_t index) const { return fChildren[index]; }
    /// Returns the number of children if the pane isn't one of them.
    virtual uint32_t GetChildIndex(const CPane* pane) const;
    const std::vector<CPane*>& Children() const { return fChildren; }
    CMessenger* SubLocate(CObjID id) override;
    virtual CView* FindParentView(CObjID id, ESearch search) const;
    /// The view's own children are checked before their descendants.
    virtual CPane* FindChildPane(CObjID id, ESearch search = ESearch::Descendants) const;
    /// Also null if the pane is of a different type.
    template <typename Type> Type* FindChild(CObjID id) const
    {
        return dynamic_cast<Type*>(FindChildPane(id));
    }
    /// If the pane already has a parent, it is removed from there first.
    virtual void InsertChild(uint32_t index, CPane* pane);
    void AppendChild(CPane* pane) { InsertChild(ChildCount(), pane); }
    void PrependChild(CPane* pane) { InsertChild(0, pane); }
    virtual void RemoveChild(CPane* pane);
    void RemoveAllChildren();
    void DeleteAllChildren();
    virtual void SetVacant();
    /// Updates the window, position and visibility of native controls.
    virtual void FixupSystemControls();

    // Tips
    virtual CTip* FindTip(uint32_t kind, uint32_t otherKind) const;
    virtual void AddTip(const CString& text, uint32_t kind);
    virtual void AddTipRect(const CString& text, const CRectL& hot, uint32_t kind);
    virtual void AddTipPlaced(const CString& text, ETipPlacement placement, uint32_t kind);
    virtual void PrependTip(std::unique_ptr<CTip> tip);
    virtual void DeleteAllTips();

    // Coordinates. Each conversion changes a point, rectangle or region in place.
    virtual CPointL LocalToNormalOffset() const { return { -fBounds.left, -fBounds.top }; }
    virtual CPointL LocalToEnclosureOffset() const { return fLocation - fView.TopLeft(); }
    virtual CPointL LocalToPortOffset() const = 0;
    virtual CPointL LocalToGlobalOffset() const;
    template <typename Shape> void LocalToNormal(Shape& shape) const { Move(shape, LocalToNormalOffset()); }
    template <typename Shape> void NormalToLocal(Shape& shape) const
    {
        MoveBack(shape, LocalToNormalOffset());
    }
    template <typename Shape> void LocalToEnclosure(Shape& shape) const
    {
        Move(shape, LocalToEnclosureOffset());
    }
    template <typename Shape> void EnclosureToLocal(Shape& shape) const
    {
        MoveBack(shape, LocalToEnclosureOffset());
    }
    template <typename Shape> void LocalToPort(Shape& shape) const { Move(shape, LocalToPortOffset()); }
    template <typename Shape> void PortToLocal(Shape& shape) const { MoveBack(shape, LocalToPortOffset()); }
    template <typename Shape> void LocalToGlobal(Shape& shape) const { Move(shape, LocalToGlobalOffset()); }
    template <typename Shape> void GlobalToLocal(Shape& shape) const
    {
        MoveBack(shape, LocalToGlobalOffset());
    }

    // Regions, in local coordinates
    virtual CRegion GetViewRegion() const { return CRegion(fView); }
    virtual CRegion GetContentRegion() const;
    virtual void SubtractChildRegions(CRegion& region, const CPane* except = nullptr) const;
    /// The part of the view that isn't clipped by its parents or covered by other panes.
    virtual CRegion GetVisibleView() const { return GetViewRegion(); }
    virtual CRegion GetVisibleContent() const;
    /// Whether the whole content is visible.
    bool IsFullyDrawable() const;

    // Options
    virtual bool BufferedDrawing() const { return false; }
    virtual bool SupportsMouseEvents() const { return !fState.Has(kIgnoresMouse); }
    virtual bool NoFocusOnClick() const { return fState.Has(kKeepsFocusOnClick); }
    virtual bool NoTabNavigate() const { return fState.Has(kIgnoresTab); }
    virtual bool DoesSupressSurrenders() const { return fState.Has(kForcesFocus); }
    virtual bool DrawBackToFront() const { return fState.Has(kDrawsBackToFront); }
    virtual void SetInvalidOnActivate(bool on) { fState.Set(kRepaintsOnActivate, on); }
    virtual void SetDrawBuffer(bool on) { fState.Set(kDrawsBuffered, on); }
    virtual void SetDrawContentParts(bool on) { fState.Set(kDrawsParts, on); }
    virtual void SetContextualClick(bool on) { fState.Set(kTakesContextClicks, on); }
    virtual void SetIgnoreMouseEvents(bool on) { fState.Set(kIgnoresMouse, on); }
    virtual void SetMultiOnMouseUp(bool on) { fState.Set(kCountsClicksOnMouseUp, on); }
    virtual void SetNoFocusOnClick(bool on) { fState.Set(kKeepsFocusOnClick, on); }
    virtual void SetNoTabNavigate(bool on) { fState.Set(kIgnoresTab, on); }
    virtual void SetSupressSurrenders(bool on) { fState.Set(kForcesFocus, on); }
    virtual EScrollMethod GetScrollMethod() const;
    virtual void SetScrollMethod(EScrollMethod method);

    // A view is visible if it and all its parents are shown.
    virtual bool IsVisible() const { return IsShown() && IsSeen(); }
    virtual bool IsShown() const { return fState.Has(kShown); }
    virtual bool IsSeen() const { return fState.Has(kSeen); }
    virtual void SetSeen(bool seen);
    virtual void SetVisible(bool visible) { visible ? Show() : Hide(); }
    virtual void Show();
    virtual void Hide();

    // A view is able if it and all its parents are enabled.
    virtual bool IsAble() const { return IsEnabled() && IsCapable(); }
    virtual bool IsEnabled() const { return fState.Has(kEnabled); }
    virtual bool IsCapable() const { return fState.Has(kCapable); }
    virtual void SetCapable(bool capable);
    virtual void SetAble(bool able) { able ? Enable() : Disable(); }
    virtual void Enable();
    virtual void Disable();

    /// Views are active while their window is.
    virtual bool IsActive() const { return fState.Has(kActive); }
    virtual void SetActive(bool active) { active ? Activate() : Deactivate(); }
    virtual void Activate();
    virtual void Deactivate();

    virtual bool IsNormalized() const { return !IsMinimized() && !IsMaximized(); }
    virtual void SetNormalized();
    virtual bool IsMinimized() const { return fState.Has(kMinimized); }
    virtual void SetMinimized();
    virtual bool IsMaximized() const { return fState.Has(kMaximized); }
    virtual void SetMaximized();

    // The keyboard focus
    virtual bool IsTargetView() const { return fState.Has(kMayTarget); }
    virtual bool IsBullseyeView() const { return fState.Has(kMayBullseye); }
    virtual bool IsTabStopView() const { return fState.Has(kMayTabStop); }
    virtual bool CanTabStop() const { return IsTabStopView() && CanBullseye(); }
    virtual bool HasTargetRing() const { return fState.Has(kShowsTargetRing); }
    /// `tabStop` implies `bullseye`, which implies `target`.
    virtual void SetTargeting(bool target, bool bullseye, bool tabStop);
    virtual void UpdateTargeting();
    virtual CView* InitTabStop() { return FirstTabStop(); }
    virtual CView* FirstTabStop();
    virtual CView* LastTabStop();
    /// Starts from a child, or from the view itself if `from` is null.
    virtual CView* NextTabStop(const CPane* from, ETabDirection direction);
    virtual bool PassFocusIn(ETabDirection direction);
    virtual bool PassFocusOut(ETabDirection direction);

    // Geometry. Changes to a rectangle are passed as the offsets of its four edges.
    virtual CFlags<uint32_t> GetBinding() const { return fBinding; }
    virtual void SetBinding(CFlags<uint32_t> binding) { fBinding = binding; }
    virtual void AdjustChildren(const CRectL& change);
    /// Adjusts the children after the content's bounds have changed.
    virtual void AdjustNewBounds(const CRectL& oldBounds);
    /// Adjusts the view after its rectangle in the enclosure has changed.
    virtual void AdjustView(const CRectL& change);
    virtual void AdjustEnclosure(const CRectL& change);
    virtual CRectL GetEnclosureBounds() const = 0;
    const CPointL& GetLocation() const { return fLocation; }
    virtual const CRectL& GetView() const { return fView; }
    virtual void SetViewSize(int32_t width, int32_t height);
    virtual CRectL GetEnclosureView() const;
    virtual void SetEnclosureView(const CRectL& rect);
    virtual void ChangeEnclosureView(const CRectL& change);
    virtual CPointL GetMinSize() const { return {}; }
    virtual CPointL GetMaxSize() const
    {
        return { std::numeric_limits<int32_t>::max(), std::numeric_limits<int32_t>::max() };
    }
    virtual CPointL GetDefaultSize() const { return GetMinSize(); }
    virtual const CRectL& GetBounds() const { return fBounds; }
    virtual void SetBounds(const CRectL& bounds, ERepaint repaint);
    /// Sets the bounds of scrollable axes, and scrolls so that `position` appears at the fractions `fx` and
    /// `fy` of the view.
    virtual void SetViewBounds(const CRectL& bounds, const CPointL& position, double fx, double fy,
        double (*round)(double), ERepaint repaint);
    virtual const CRectL& GetLimit() const { return fLimit; }
    /// The rectangle for a child that fills a part of the view.
    virtual void GetInterior(CRectL& interior, uint32_t part) const;
    CRectL Interior(uint32_t part) const;

    // Scrolling. Positions are relative to the limit rectangle.
    virtual bool XScrollable() const { return fBinding.Has(kBind_XScrollable); }
    virtual bool YScrollable() const { return fBinding.Has(kBind_YScrollable); }
    virtual bool ScrollingMovesView() const { return !ScrollingMovesBounds(); }
    virtual bool ScrollingMovesBounds() const { return fState.Has(kHasBigCoordinates); }
    CPointL GetScrollPosition() const { return fView.TopLeft() - fLimit.TopLeft(); }
    CPointL GetScrollPage() const { return fView.Size(); }
    CPointL GetScrollMax() const { return fLimit.Size() - fView.Size(); }
    virtual void PinScrollPosition(CPointL& position) const;
    /// Jumps to the position; the view is repainted later.
    virtual void SetScrollPosition(const CPointL& position);
    virtual void SetScrollBars(const CPointL& /*scrolled*/, const CPointL& /*position*/,
        const CPointL& /*maximum*/, const CPointL& /*page*/)
    {
    }
    /// Moves the pixels on the screen and paints the exposed area. Positive distances scroll towards larger
    /// coordinates.
    virtual void ScrollView(int32_t dx, int32_t dy, EScrollBars bars = EScrollBars::Update,
        EScrollArea area = EScrollArea::Visible);
    virtual void ScrollTo(const CPointL& position, EScrollBars bars = EScrollBars::Update,
        EScrollArea area = EScrollArea::Visible);
    virtual void ScrollToRect(
        const CRectL& rect, EScrollBars bars = EScrollBars::Update, EScrollArea area = EScrollArea::Visible);
    virtual void ScrollMinTo(
        const CRectL& rect, EScrollBars bars = EScrollBars::Update, EScrollArea area = EScrollArea::Visible);
    virtual void ScrollMinToExpose(const CRectL& rect, EExpose expose, EScrollBars bars = EScrollBars::Update,
        EScrollArea area = EScrollArea::Visible);
    virtual bool IsAutoScrollLocation(const CPointL& point, const CTracker& tracker) const;
    virtual void ScrollToRevealIfNecessary();

    // For setting up the port before drawing outside a paint pass
    virtual CPointL CalcOrigin() const;
    virtual void Orient();
    virtual void OrientChild(const CPane& pane);
    virtual void ClipView();
    virtual void ClipContent();
    virtual void ClipBounds();

    // Appearance
    /// The brush for the background. `origin` receives the origin of its pattern.
    virtual CBrush GetEraser(CPointL* origin = nullptr) const;
    virtual void ApplyEraser();
    virtual CFont LabelFont() const;
    virtual CFont BoldLabelFont() const;
    virtual CFont ControlFont() const;
    virtual CFont PushButtonFont() const;

    // Mark areas to be painted, or unmark them
    virtual void ValidateRegion(const CRegion& region);
    virtual void InvalidateRegion(const CRegion& region);
    virtual void InvalidateAll() { InvalidateView(); }
    virtual void InvalidateView();
    virtual void InvalidateView(const CRegion& region);
    virtual void InvalidateContent();
    virtual void InvalidateContent(const CRegion& region);
    // Paint marked areas immediately
    virtual void UpdateRegion(const CRegion& region);
    virtual void UpdateAll(ERepaint) { UpdateView(); }
    virtual void UpdateView();
    virtual void UpdateContent();
    // Paint areas whether they are marked or not
    virtual void RedrawAll(ERepaint when) { RedrawView(when); }
    virtual void RedrawView(ERepaint when);
    virtual void RedrawView(const CRegion& region, ERepaint when);
    virtual void RedrawContent(ERepaint when);
    virtual void RedrawContent(const CRegion& region, ERepaint when);
    virtual void RedrawBounds(ERepaint when);
    virtual void RedrawBounds(const CRegion& region, ERepaint when);

    // Each `Paint` function calls the matching `Draw` function: the tracker's if one is active in the view,
    // otherwise the view's.
    virtual void PaintView(const CViewState& state);
    virtual void PaintContent(const CViewState& state);
    virtual void PaintContentParts(const CViewState& state);
    virtual void Paint(const CViewState& state);
    virtual void PaintBounds(const CViewState& state);
    virtual void PaintBackground(const CViewState& state);
    /// Children and content
    virtual void DrawView(const CViewState& state);
    virtual void DrawContent(const CViewState& state);
    virtual void Draw(const CViewState& state);
    /// The areas inside and outside the content's bounds, for views that draw them separately
    virtual void DrawBounds(const CViewState& state);
    virtual void DrawBackground(const CViewState& state);

    // The mouse over the view. All points are local.
    virtual CView* FindViewByLocation(const CPointL& point);
    virtual void MouseInView(const CMouseState& state);
    virtual void MouseInContent(const CMouseState& state);
    virtual void MouseEnter(const CMouseState&) { }
    virtual void MouseMove(const CMouseState&) { }
    virtual void MouseMoveContextual(const CMouseState&) { }
    virtual void MouseLeave() { }
    virtual void SetCursor(const CMouseState& state);
    virtual void SetContextualCursor(const CMouseState& state);
    virtual void SetTip(const CMouseState& state);
    virtual void CalcTipRect(const CTip& tip, CRectL& rect) const;
    virtual void CalcTipText(const CTip&, CString&) const { }
    virtual void SetHelpText(const CMouseState& state);
    virtual void CalcHelpText(const CTip&, CString&) const { }

    // Clicks. Each mouse button has its own hooks.
    virtual bool ClickView(const CMouseClick& click);
    virtual bool ClickContent(const CMouseClick& click);
    virtual void Click(const CMouseClick&) { }
    virtual void ClickContextual(const CMouseClick&) { }
    virtual void ClickTertiary(const CMouseClick&) { }
    virtual void ClickBackward(const CMouseClick&) { }
    virtual void ClickForward(const CMouseClick&) { }
    virtual void MouseUpView(const CMouseClick& click);
    virtual void MouseUpContent(const CMouseClick& click);
    virtual void MouseUp(const CMouseClick&) { }
    virtual void MouseUpContextual(const CMouseClick&) { }
    virtual void MouseUpTertiary(const CMouseClick&) { }
    virtual void MouseUpBackward(const CMouseClick&) { }
    virtual void MouseUpForward(const CMouseClick&) { }
    // Called from the second click in the same place onwards. If they return false, it is handled as a single
    // click.
    virtual bool MultiClick(const CMouseClick&, uint32_t /*count*/) { return false; }
    virtual bool MultiClickContextual(const CMouseClick&, uint32_t) { return false; }
    virtual bool MultiClickTertiary(const CMouseClick&, uint32_t) { return false; }
    virtual bool MultiClickBackward(const CMouseClick&, uint32_t) { return false; }
    virtual bool MultiClickForward(const CMouseClick&, uint32_t) { return false; }
    virtual void ResetMultiClick();
    virtual void SetFirstClick(const CMouseClick& click);
    /// Waits until the mouse has moved that far or is released. Returns whether it has moved that far.
    virtual bool WaitMinDrag(const CMouseClick& click, const CPointL& distance);

    // Called while a `CViewTracker` is active in the view. Returning false ends the tracking.
    virtual void TrackInitialize(CViewTracker&) { }
    virtual bool TrackBegin(CViewTracker&) { return true; }
    virtual bool TrackChange(CViewTracker&, bool /*moved*/, bool /*modifiersChanged*/) { return true; }
    virtual bool TrackKeyboard(CViewTracker&, const CKeyboardMessage&) { return true; }
    virtual bool TrackClick(CViewTracker&, const CMouseClick&) { return true; }
    virtual bool TrackIdle(CViewTracker&, CSystemTime) { return true; }
    virtual void TrackEnd(CViewTracker&, bool /*cancelled*/) { }
    virtual void TrackDispose(CViewTracker&) { }
    virtual void SetWantsTrackIdleMessages(bool on) { fState.Set(kWantsTrackIdle, on); }
    bool WantsTrackIdleMessages() const { return fState.Has(kWantsTrackIdle); }

    // Called while something is being dragged over the view
    /// The view that accepts the drop, or null.
    virtual CView* DragTarget(CDrop&) { return nullptr; }
    virtual void DragEnter(CDrop&) { }
    virtual void DragMove(CDrop&) { }
    virtual bool DragConfirmLeave(CDrop&) { return true; }
    virtual void DragLeave(CDrop&) { }
    virtual void DragDrop(CDrop&) { }

    // Keyboard and mouse wheel
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    virtual bool ReceiveMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta);
    virtual bool HandleMouseWheel(const CMouseState&, EScrollWheelAxis, int32_t) { return false; }
    virtual bool ReceiveMouseScroll(const CMouseState& state, const CPointL& delta);
    virtual bool HandleMouseScroll(const CMouseState&, const CPointL&) { return false; }

    // Shared by the whole process
    static CView* GetMouseView();
    static void SetMouseView(CView* view, const CMouseState& state);
    static void ClearMouseView();
    static void VoidMouseView(const CView* view);
    static CView* GetDragView();
    static void SetDragView(CView* view);
    /// The view at a point on the screen, or null.
    static CView* ViewFromPoint(const CPointL& global);
    static void VoidMultiClick();

    void PrepareDisposal() override;
    const CMessenger* DisposalHolder() const override;

protected:
    enum EState : uint32_t {
        kShown = 0x1,
        kSeen = 0x2,
        kEnabled = 0x4,
        kCapable = 0x8,
        kActive = 0x10,
        kMinimized = 0x20,
        kMaximized = 0x40,
        kMayTarget = 0x80,
        kMayBullseye = 0x100,
        kMayTabStop = 0x200,
        kShowsTargetRing = 0x400,
        kRepaintsOnActivate = 0x800,
        kDrawsBuffered = 0x1000,
        kDrawsParts = 0x2000,
        kScrollsInStrips = 0x4000,
        kScrollsByPainting = 0x8000,
        kHasBigCoordinates = 0x10000,
        kTakesContextClicks = 0x20000,
        kIgnoresMouse = 0x40000,
        kCountsClicksOnMouseUp = 0x80000,
        kKeepsFocusOnClick = 0x100000,
        kIgnoresTab = 0x200000,
        kForcesFocus = 0x400000,
        kInitialized = 0x800000,
        kDrawsBackToFront = 0x1000000,
        kWantsTrackIdle = 0x2000000,
    };

    /// Makes the limit, view and bounds consistent with each other.
    virtual void CalcBounds();
    /// These search the children from an index onwards, or before it.
    CView* FirstTabStopFrom(uint32_t index) const;
    CView* LastTabStopBefore(uint32_t index) const;
    /// The tracker that draws instead of this view, or null.
    CTracker* DrawingTracker() const;
    /// Paints or marks, depending on `when`. Does nothing if the view isn't visible.
    template <typename PaintIt, typename MarkIt> void Redraw(ERepaint when, PaintIt paint, MarkIt mark);
    /// Paints a part of the view immediately, in its own coordinates, and flushes it to the screen.
    void PaintNow(const CRegion& region, const std::function<void(const CViewState&)>& paint);

    // Called before and after scrolling
    virtual void PreScroll(int32_t, int32_t) { }
    virtual void PreScrollView(int32_t dx, int32_t dy);
    /// Returns whether there is anything left to paint.
    virtual bool PostScroll(int32_t, int32_t) { return false; }
    virtual bool PostScrollView(int32_t dx, int32_t dy);
    virtual void AfterScroll(int32_t, int32_t) { }
    /// Can reduce the area that is moved on the screen.
    virtual void AdjustScrollRegion(CRegion&, int32_t, int32_t) { }

    virtual void DoShow() { }
    virtual void DoHide() { }
    virtual void DoEnable() { }
    virtual void DoDisable() { }
    virtual void DoActivate() { }
    virtual void DoDeactivate() { }
    virtual void DoNormalize() { }
    virtual void DoMinimize() { }
    virtual void DoMaximize() { }

    /// Visits the current children, except those that are removed in the meantime.
    template <typename Visit> void ForEachChild(Visit visit) const;
    template <typename Visit> void ForEachChildFromLast(Visit visit) const;
    bool HasChild(const CPane* pane) const { return GetChildIndex(pane) < fChildren.size(); }

    CContext* fContext;
    CSystemPort* fPort = nullptr;
    CPointL fLocation;
    CRectL fView;
    CRectL fLimit;
    CRectL fBounds;
    CFlags<uint32_t> fState;
    CFlags<uint32_t> fBinding;

private:
    template <typename Shape> static void Move(Shape& shape, const CPointL& by) { shape.Offset(by.x, by.y); }
    template <typename Shape> static void MoveBack(Shape& shape, const CPointL& by)
    {
        shape.Offset(-by.x, -by.y);
    }

    static CFlags<uint32_t> StateFor(CFlags<uint32_t> options);
    static void VoidView(const CView* view);
    void ForgetSubtree();

    void MoveContent(const CPointL& distance);
    void ScrollOnScreen(const CPointL& distance, EScrollArea area);
    std::vector<CRegion> MovePixels(const CRegion& area, const CPointL& origin, const CPointL& distance);
    CRectL ShownBounds() const;
    void PaintThroughBuffer(const CViewState& state);

    CPane* FindClickedChild(const CMouseClick& click, CRegion& area) const;
    template <typename Content>
    void RouteClick(const CMouseClick& click, void (CPane::*toChild)(const CMouseClick&), Content toContent);
    bool TakeFocusForClick();
    CObjID ButtonOf(const CMouseClick& click) const;

    std::vector<CPane*> fChildren;
    /// Newest first
    std::vector<std::unique_ptr<CTip>> fTips;
};

template <typename PaintIt, typename MarkIt> void CView::Redraw(ERepaint when, PaintIt paint, MarkIt mark)
{
    if (!IsVisible())
        return;
    if (when == ERepaint::Now)
        paint();
    else if (when == ERepaint::Later)
        mark();
}

template <typename Visit> void CView::ForEachChild(Visit visit) const
{
    const std::vector<CPane*> children(fChildren);
    for (CPane* child : children) {
        if (HasChild(child))
            visit(child);
    }
}

template <typename Visit> void CView::ForEachChildFromLast(Visit visit) const
{
    const std::vector<CPane*> children(fChildren.rbegin(), fChildren.rend());
    for (CPane* child : children) {
        if (HasChild(child))
            visit(child);
    }
}

} // namespace Teskar
