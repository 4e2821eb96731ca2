#pragma once

#include "app/CExecutable.h"
#include "app/CProcess.h"
#include "graphics/CRetained.h"
#include "views/CContext.h"
#include "views/CMonitor.h"
#include "views/CWindowState.h"

#include <memory>
#include <vector>

namespace platform {
class CFRunLoopObserver;
class NSGraphicsContext;
class NSView;
class NSWindow;
struct NSSize;
} // namespace platform

namespace Teskar {

class CBlock;
class CButtonControl;
class CContentView;
class CEditedField;
class CFieldEditor;
class CMagnifyGesture;
class CRotateGesture;
class CSwipeGesture;
class CWindowButton;
class CWindowDelegate;

enum EWindowKind : int32_t {
    kWin_Document = 1,
    kWin_Alert = 2,
    kWin_Dialog = 3,
    kWin_Palette = 4,
    kWin_Toolbar = 5,
    kWin_Popup = 6,
    kWin_MDIFrame = 7,
    kWin_MDIDocument = 8,
    kWin_Utility = 11,
    kWin_DocumentSeamless = 12,
};

enum EWindowFeatures : uint32_t {
    kWin_NoFeatures = 0,
    kWin_CanClose = 0x1,
    kWin_CanMove = 0x2,
    /// Lets the user resize the window if it also has `kWin_HasSizeBox`. Except for dialogs, `kWin_CanZoom`
    /// does so on its own.
    kWin_CanSize = 0x4,
    /// Covers the bottom right corner of the content.
    kWin_HasSizeBox = 0x8,
    kWin_LiveResize = 0x10,
    kWin_CanZoom = 0x20,
    kWin_CanMaximize = 0x20,
    kWin_CanCollapse = 0x40,
    kWin_CanMinimize = 0x40,
    kWin_AllFeatures = 0x7F,
    kWin_CanTarget = 0x80,
    /// The window has the focus while no view in it does, so that it gets menu commands, and Tab leads to a
    /// view. Implies `kWin_CanTarget`
    kWin_CanBullseye = 0x100,
    /// Implies `kWin_CanBullseye`
    kWin_CanTabStop = 0x200,
    kWin_AllTargeting = 0x380,
    kWin_OpenHidden = 0x400,
    kWin_AutoDelete = 0x800,
    kWin_DisableOwner = 0x1000,
    kWin_DropFiles = 0x2000,
    kWin_ResolutionIndependent = 0x4000,
};

/// Where a search for a native window starts, and which kinds it finds. Without `kFind_OnScreen`, it searches
/// the hidden windows. A window is plain if it is of no other kind.
enum EFindWindows : uint32_t {
    kFind_FrontFirst = 0x1,
    kFind_OnScreen = 0x2,
    kFind_Foreign = 0x4,
    kFind_Popup = 0x8,
    kFind_Modal = 0x10,
    kFind_Floating = 0x20,
    kFind_Plain = 0x40,
    kFind_Front = kFind_FrontFirst | kFind_OnScreen,
    kFind_NoPopups = kFind_Foreign | kFind_Modal | kFind_Floating | kFind_Plain,
};

enum class EWindowPosition : int32_t { AsIs = 0, CenterOnScreen = 1, CenterOnOwner = 2 };

/// A window of the framework: the root of its views, and an executable that can be opened, run and closed.
/// Its native window exists from opening to closing; afterwards it can be opened again.
///
/// Bounds refer to the content, and frames include the title bar. Both are in global coordinates, which start
/// at the top left corner of the first screen, with y growing downwards.
class CWindow : public CContext, public CExecutable {
public:
    CWindow(CExecutable* owner, int32_t kind, CFlags<uint32_t> features, const CWindowState& state, CObjID id,
        bool autoOpen);
    CWindow(CExecutable* owner, CJorvane& layout);
    CWindow(CExecutable* owner, int32_t kind, CJorvane& layout);
    ~CWindow() override;

    int32_t GetKind() const { return fKind; }
    CFlags<uint32_t> GetFeatures() const { return fFeatures; }
    void SetFeatures(CFlags<uint32_t> features);

    // Open the window with the views described by a layout text. If it can't be built, they throw and nothing
    // opens.
    void OpenFromResourceName(const char* name);
    void OpenFromResourceID(int16_t id);
    void OpenFromBlock(const CBlock& block);
    void OpenFromDefinition(const char* text);
    /// Creates the native window, unless it already exists.
    virtual void BuildWindow();
    virtual void DisposeWindow();
    virtual void OpenDisplay();

    // The native side
    platform::NSWindow* GetOSWindow() const override { return fOSWindow; }
    virtual platform::NSWindow* GetOSOwner() const { return fOSOwner.Get(); }
    platform::NSGraphicsContext* GetOSPort() const override { return fOSPort; }
    void SetOSPort(platform::NSGraphicsContext* port) override;
    platform::NSView* GetOSContentView() const;
    platform::NSView* GetOSFrameView() const { return GetOSContentView(); }
    bool LockFocus() override;
    void UnlockFocus() override;
    virtual CWindow* GetOwnerWindow() const;
    /// The editor shared by the window's text fields, created by the first call.
    CFieldEditor* GetFieldEditor(CEditedField* field, bool attach);
    /// Null for windows that aren't the framework's.
    static CWindow* OSWinToWindow(const platform::NSWindow* window);

    // Kinds
    bool IsPopup() const { return fStateBits.Has(kIsPopup); }
    bool IsModal() const { return fStateBits.Has(kIsModal); }
    bool IsFloating() const { return fStateBits.Has(kIsFloating); }
    bool IsUtility() const { return fStateBits.Has(kIsUtility); }
    virtual void SetModal(bool modal);
    virtual bool CanDropFiles() const { return fStateBits.Has(kTakesFiles); }
    virtual void SetDropFiles(bool drop);
    /// Paints only the window's own content, not its children.
    virtual bool IsFillOnlyMode() const { return fStateBits.Has(kFillsOnly); }
    virtual void SetFillOnlyMode(bool on);

    // Positions and sizes
    virtual CPointL GetDesktopOrigin() const { return GetGlobalOrigin(); }
    virtual CRectL GetScreenBounds(EMonitor monitor) const;
    virtual CRectL GetMaxIntersectingScreenBounds() const;
    virtual CRectL GetGlobalFrame() const;
    virtual CRectL GetDesktopFrame() const { return GetGlobalFrame(); }
    virtual CRectL GetDesktopBounds() const { return GetGlobalBounds(); }
    virtual CRectL GetDefaultBounds() { return fPlacement.GetDefaultBounds(*this); }
    /// The offsets of the frame's edges from the content's.
    virtual CRectL GetFrameDelta();
    virtual CPointL GetFrameSize() const { return GetGlobalFrame().Size(); }
    virtual CPointL GetBoundsSize() const { return GetGlobalBounds().Size(); }
    virtual CPointL GetZoomSize() const { return GetMaxSize(); }
    virtual CRectL GetZoomSlop() const { return { 2, 2, 2, 2 }; }
    virtual CRectL GetZoomArea() const { return GetMaxIntersectingScreenBounds(); }
    /// Returns whether the window already has these bounds.
    virtual bool GetZoomBounds(CRectL& bounds);
    const CWindowState& GetWindowState() const { return fPlacement; }
    virtual void SetWindowState(const CWindowState& state) { fPlacement = state; }
    virtual void ApplyWindowState();
    virtual void SaveDisplay();
    virtual void AutoPosition(EWindowPosition position);
    /// Moves the window onto a screen. Its saved place may have been on a larger one, or on one that is gone.
    virtual void ConfirmOnScreen(bool shrink);
    virtual void ConfirmDimensions();
    virtual void Place(double fx, double fy);
    virtual void Position(const CRectL& bounds);
    virtual void PositionFrame(const CRectL& frame);
    virtual void PositionDelta(const CRectL& change);
    virtual void Size(int32_t width, int32_t height);
    virtual void SizeDelta(int32_t dx, int32_t dy);
    /// Adapts the views to the native window's size.
    virtual void UpdateSize();
    virtual void Move(const CPointL& topLeft);
    virtual void MoveFrame(const CPointL& topLeft);
    virtual void MoveOffset(const CPointL& distance);
    static CWindow* WindowFromPoint(const CPointL& global);
    static platform::NSRect TranslateTeskarRectToCGRect(const CRectL& rect);

    virtual bool IsZoomed() const;
    virtual bool IsCollapsed() const;
    virtual void Zoom();
    virtual void Collapse();
    virtual void Maximize();
    virtual void Minimize();
    virtual void Normalize();
    virtual void NormalScreen();
    virtual void FullScreen(bool hideAll);
    virtual void ToggleScreen(bool hideAll);
    bool IsFullScreen() const { return fStateBits.Has(kIsFullScreen); }
    virtual bool IsResizing() const { return fStateBits.Has(kIsResizing); }
    virtual bool IsMoving() const { return fStateBits.Has(kIsMoving); }
    virtual void SetResizing(bool resizing);
    virtual void SetMoving(bool moving);

    // Title and help
    virtual CString GetTitle() const;
    CString Title() const { return GetTitle(); }
    virtual void SetTitle(const CString& title);
    virtual void ChangeHelpText(const CString&, CView*) { }

    // Activation and focus
    virtual void Select();
    virtual bool IsSelected() const;
    virtual bool ShouldBeActive() const;
    virtual void ShareActivation(bool active);
    /// Palettes are active while the user can work on documents, whichever window has the focus.
    static void UpdatePalettes();
    virtual void ActivateAndFocus();
    virtual bool TargetOnActivate() const;
    virtual bool WantsSelectClicks() const;
    virtual void UpdateMenuBar(EMenuUpdate update);
    virtual void GestureSwipe(const CSwipeGesture&) { }
    virtual void GestureRotate(const CRotateGesture&) { }
    virtual void GestureMagnify(const CMagnifyGesture&) { }

    // The buttons that Return and Escape press
    virtual void AddPushButton(CWindowButton* button);
    virtual void RemovePushButton(CWindowButton* button);
    virtual CButtonControl* GetOKButton() const;
    virtual CButtonControl* GetCancelButton() const;
    virtual CButtonControl* GetDefaultButton() const;
    virtual void SetDefaultOKButton(const CWindowButton* button);
    virtual void SetDefaultCancelButton(const CWindowButton* button);
    /// Highlights the given button as the default one. Null highlights the actual default button.
    virtual void HighlightDefaultButton(const CWindowButton* button);
    virtual void UpdateDefaultButton() { HighlightDefaultButton(nullptr); }
    virtual void SwapOKCancelButtons();

    // Hot keys
    virtual void AddHotKey(CPane* pane);
    virtual void RemoveHotKey(CPane* pane);
    /// Hot keys only work in windows that return true, while no text is being edited.
    virtual bool AreHotKeysShown() const { return false; }
    virtual void SetHotKeysShown(bool) { }
    virtual bool IsFocusShown() const { return true; }
    virtual void SetFocusShown(bool) { }

    // The tracker that is active in this window
    CTracker* GetTracker() const { return fTracker; }
    void SetTracker(CTracker* tracker) { fTracker = tracker; }
    /// Whether the window is being painted at the platform's request.
    bool IsDrawing() const { return fIsDrawing; }

    // Platform events. The content view passes mouse and keyboard events to the first function, which
    // dispatches them to the others.
    virtual THandlerStatus HandleWindowEvent(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowHandleContentClick(const THandlerInfo& info);
    virtual THandlerStatus HandleMouseUp(const THandlerInfo& info);
    virtual THandlerStatus HandleMouseScrollEvent(const THandlerInfo& info);
    virtual THandlerStatus HandleRawKeyDown(const THandlerInfo& info);
    virtual THandlerStatus HandleRawKeyRepeat(const THandlerInfo& info) { return HandleRawKeyDown(info); }
    virtual THandlerStatus HandleRawKeyUp(const THandlerInfo& info) { return HandleRawKeyDown(info); }
    virtual THandlerStatus HandleTextInputUnicodeForKeyEvent(const THandlerInfo& info);
    // Changes to the window itself, reported by its `CWindowDelegate`.
    virtual THandlerStatus HandleWindowBoundsChanged(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowClose(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowCollapsed(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowExpanded(const THandlerInfo& info);
    // Not called by the framework, since the delegate does the same work on its own. They are for code that
    // receives such events.
    virtual THandlerStatus HandleMouseWheelMoved(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowShown(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowHidden(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowActivated(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowDeactivated(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowFocusAcquired(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowFocusRelinquish(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowCursorChange(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowResizeStarted(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowResizeCompleted(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowDragStarted(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowDragCompleted(const THandlerInfo& info);
    virtual THandlerStatus HandleWindowZoomed(const THandlerInfo& info);

    // Painting. These paint a rectangle, and everything else that is marked. `HandleUpdate` paints the whole
    // content.
    virtual THandlerStatus HandleWindowDrawContent(const platform::NSRect& rect);
    virtual THandlerStatus HandleWindowUpdate(const platform::NSRect& rect);
    void HandleUpdate();
    /// Calls `HandleUpdate` once, when the event loop is about to wait.
    void UpdateBeforeWaiting();
    // Between these calls, which can be nested, the window only remembers what the platform asks it to paint.
    void StartPostponeUpdates();
    void EndPostponeUpdates();
    bool PostponeUpdates() const;
    void PostponeRect(platform::NSView* view, const platform::NSRect& rect);
    /// Fills a region in somebody else's context with the window's background. `done` is always set to empty.
    void PaintWindowContent(
        void* device, platform::NSGraphicsContext* port, const CRegion& update, CRegion& done);
    static void UpdateAllWindows();

    // Searches the native windows, including those that aren't the framework's
    /// Takes `EFindWindows`. Returns null if there is no such window.
    static platform::NSWindow* FindMacWindow(CFlags<uint32_t> which);
    static platform::NSWindow* MacWindowInFront(const platform::NSWindow* window, bool visibleOnly);
    static platform::NSWindow* MacWindowBehind(const platform::NSWindow* window, bool visibleOnly);
    static bool MacWindowIsInFront(const platform::NSWindow* window, const platform::NSWindow* other);
    static CWindow* GetTopNonFloater(bool includeModal);
    /// The frontmost window on the screen that is neither floating nor a popup. Null if that isn't one of the
    /// framework's.
    static CWindow* GetFrontWindow();
    /// Ends the innermost modal run if its window has been closed in the meantime. Must be called when the
    /// run above it has returned.
    static void EndFinishedRun();

    // For the native window and its content view. Points and mouse states are in global coordinates.
    bool IsKeyForced() const { return fIsKeyForced; }
    bool IsHiddenBySuspend() const { return fStateBits.Has(kWasHiddenBySuspend); }
    platform::NSSize LimitFrameSize(const platform::NSSize& proposed) const;
    void DrawOSRect(const platform::NSRect& rect);
    /// Whether the view at this point can have the keyboard focus.
    bool TakesKeysAt(const CPointL& global);
    bool TakesMouse() const { return IsActive() && SupportsMouseEvents(); }
    void HoverEntered(const CMouseState& state);
    void HoverMoved(const CMouseState& state);

    // As a view
    CMessenger* SubLocate(CObjID id) override;
    void Show() override;
    void Hide() override;
    void Activate() override;
    CPointL GetMinSize() const override { return { 16, 16 }; }
    CPointL GetMaxSize() const override { return CView::GetMaxSize(); }
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void DrawView(const CViewState& state) override;
    void InvalidateContext(const CRegion& region) override;
    void ValidateContext(const CRegion& region) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    bool HandleCommand(const CCommandMessage& command) override;

    // As an executable. Opening and closing both count as events, since their hooks may dispose of the
    // window.
    void Open() override;
    void Close() override;
    CExecutable* DefaultWindowOwner() override { return this; }
    void SetClosing(bool closing) override;
    /// Closes a dialog without accepting it, even if its fields contain invalid values.
    virtual void Cancel();
    bool EndTyping() override { return fIsCancelled || CExecutable::EndTyping(); }
    bool ConfirmClose() override;
    void RunExecute() override;
    platform::NSWindow* OSWindowTarget() const override;
    platform::NSWindow* OSWindowOwner() const override;

    void PrepareDisposal() override;
    const CMessenger* DisposalHolder() const override { return nullptr; }

protected:
    enum EWindowStateBits : uint32_t {
        kIsPopup = 0x1,
        kIsModal = 0x2,
        kIsFloating = 0x4,
        kIsUtility = 0x8,
        kHasCloseBox = 0x20,
        kIsMovable = 0x40,
        kIsSizeable = 0x80,
        kHasSizeBoxPane = 0x100,
        kResizesLive = 0x200,
        kIsZoomable = 0x400,
        kIsCollapsible = 0x800,
        kDisablesOwner = 0x4000,
        kCountsAsModal = 0x8000,
        kIsResizing = 0x20000,
        kIsMoving = 0x40000,
        kWasHiddenBySuspend = 0x100000,
        kWasActiveAtSuspend = 0x200000,
        kFillsOnly = 0x2000000,
        kTakesFiles = 0x4000000,
        kIsFullScreen = 0x8000000,
        kIsFullScreenOnMain = 0x10000000,
        kIsOverlay = 0x20000000,
    };

    /// Must be called first by the destructor of every class that overrides a hook.
    void DestructWindow() noexcept;

    // For subclasses: called after the native window has been created, and before it is disposed of
    virtual void DoBuild() { }
    virtual void DoDispose() { }
    virtual void DisableOwner() { }
    virtual void EnableOwner() { }
    virtual void MakeWindow(int32_t kind, CFlags<uint32_t> features);
    virtual void DisposeOSWindow();
    virtual void CalcFrameDelta();
    virtual CWindowButton* FindDefaultButton(bool usableOnly) const;
    virtual bool HandleHotKeys(const CKeyboardMessage& message);

    virtual void ResizeBegin();
    virtual void ResizeTracking();
    virtual void ResizeEnd();
    virtual void MoveBegin();
    virtual void MoveTracking();
    virtual void MoveEnd();

    void DoShow() override;
    void DoEnable() override;
    void DoDisable() override;
    void DoActivate() override;
    void DoDeactivate() override;
    void DoOpen() override;
    void DoClose() override;
    void DoSuspend() override;
    void DoResume(bool flag) override;
    void Target_Deactivate() override;
    void Bullseye_Changed() override;

    CFlags<uint32_t> fStateBits;

private:
    static CFlags<uint32_t> WithImplied(CFlags<uint32_t> features);
    static CFlags<uint32_t> StateOf(int32_t kind, CFlags<uint32_t> features);
    static bool IsFound(const platform::NSWindow* window, CFlags<uint32_t> kinds);

    void MakeOSWindow();
    void AddSizeBox();
    void EndModalRun();
    void MarkRect(const platform::NSRect& rect);
    void ReportPaintFailure();
    void PaintNow();
    void RemoveUpdateObserver();
    void ForgetUpdates();
    bool FollowPortSize();
    void ReportNewPlace();
    platform::NSSize MinimumFrameSize() const;
    bool WantsTarget() const;
    template <typename Fits> CWindowButton* FindButton(Fits fits) const;
    template <typename Act> void PassClick(const CMouseClick& click, Act act);
    template <typename State> State LocalState(const State& state) const;

    THandlerStatus DispatchEvent(const THandlerInfo& info);
    THandlerStatus DispatchKey(const THandlerInfo& info);
    std::pair<CView*, CMouseState> WheelTarget(const THandlerInfo& info);

    int32_t fKind;
    CFlags<uint32_t> fFeatures;
    CWindowState fPlacement;
    platform::NSWindow* fOSWindow = nullptr;
    CContentView* fContentView = nullptr;
    CRetained<platform::NSWindow> fOSOwner;
    platform::NSGraphicsContext* fOSPort = nullptr;
    std::unique_ptr<CWindowDelegate> fDelegate;
    CFieldEditor* fFieldEditor = nullptr;
    /// The native views whose focus is locked. They may have lost their window in the meantime.
    std::vector<CRetained<platform::NSView>> fLockedViews;
    CRectL fNormalScreen;
    CRectL fFrameDelta;
    std::vector<CPane*> fHotKeys;
    std::vector<CWindowButton*> fPushButtons;
    CTracker* fTracker = nullptr;
    platform::CFRunLoopObserver* fUpdateObserver = nullptr;
    /// The fraction of a step that is left over from turning the wheel.
    CPointD fScrollRest;
    bool fIsDrawing = false;
    bool fHasPainted = true;
    bool fIsKeyForced = false;
    bool fRunsModally = false;
    bool fIsCancelled = false;
    CString fTitle;
};

} // namespace Teskar
