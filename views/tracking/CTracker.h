#pragma once

#include "app/CMouse.h"
#include "foundation/CFlags.h"
#include "graphics/CRegion.h"

#include <cstdint>
#include <functional>

namespace platform {
class NSEvent;
}

namespace Teskar {

class CContext;
class CKeyboardMessage;
class CView;
class CViewState;

enum ETrackOptions : uint32_t {
    kTrack_AutoScrollX = 1,
    kTrack_AutoScrollY = 2,
    kTrack_KeyEvents = 4,
    kTrack_ClickEvents = 8,
    kTrack_IdleEvents = 16,
    kTrack_PinToBounds = 32,
    kTrack_SmoothMouse = 64,
};

/// Follows the mouse from a click until the button is released, and notifies subclasses through hooks.
/// Meanwhile it draws instead of its view, and scrolls the view when the mouse leaves it. Whatever happens, a
/// successful `TrackInitialize` is followed by `TrackDispose`, and a successful `TrackBegin` by `TrackEnd`.
class CTracker {
public:
    CTracker(CFlags<uint32_t> options, CContext* context);
    CTracker(CView* view, CFlags<uint32_t> options, const CPointL& minimumScroll = {});
    CTracker(const CTracker&) = delete;
    CTracker& operator=(const CTracker&) = delete;
    virtual ~CTracker();

    /// The active tracker, or null. A tracker's hook can run another tracker; the first one continues
    /// afterwards.
    static CTracker* Get();
    /// Runs the application's event loop for one event. Returns whether there was one.
    static bool ExecuteTracker(CTracker& tracker);
    /// Cancels the trackers in a window or view that is going away, or in its descendants.
    static void CancelIn(const CView& view);

    virtual void Track(const CMouseClick& click);
    virtual void Cancel();

    CView* GetView() const { return fView; }
    CContext* GetContext() const { return fContext; }
    bool IsRunning() const { return fState.Has(kRunning); }
    bool IsCancelled() const { return fState.Has(kCancelled); }
    bool WantsKeyEvents() const;
    bool WantsClickEvents() const { return fState.Has(kWantsClicks); }
    bool WantsIdleEvents() const { return fState.Has(kWantsIdle); }
    void SetAutoScroll(bool x, bool y);
    void SetAutoScrollMin(const CPointL& least) { fMinimumScroll = least; }
    void SetPinMouseToBounds(bool pin);
    void SetKeyEvents(bool on) { fState.Set(kWantsKeys, on); }
    void SetClickEvents(bool on) { fState.Set(kWantsClicks, on); }
    void SetIdleEvents(bool on) { fState.Set(kWantsIdle, on); }
    void SetSmoothMouse(bool on) { fState.Set(kIsSmooth, on); }

    // In the view's coordinates, or in global ones if there is no view
    const CMouseClick& OriginalClick() const { return fClick; }
    const CMouseState& CurrentState() const { return fCurrent; }
    /// At the last change that was reported to the hooks
    const CMouseState& PreviousState() const { return fPrevious; }
    const CPointL& SavedOrigin() const { return fOrigin; }
    const CRegion& SavedClip() const { return fClip; }
    const CRegion& VisibleRegion() const { return fVisible; }

    virtual bool IsAutoScrollLocation(const CPointL& point) const;
    virtual bool WouldAutoScroll(const CPointL& global) const;
    /// Returns whether a change was reported to the hooks.
    virtual bool HandleMouse(const CMouseState& state);
    virtual void HandleKeyboard(const CKeyboardMessage& message);
    virtual void HandleClick(const CMouseClick& click);
    virtual void HandleIdle(CSystemTime now);
    virtual void MouseUp() { fState.Clear(kRunning); }

    // These draw what the view itself would draw.
    virtual void DrawPane(const CViewState& state);
    virtual void DrawFrame(const CViewState& state);
    virtual void DrawView(const CViewState& state);
    virtual void DrawContent(const CViewState& state);
    virtual void Draw(const CViewState& state);
    virtual void DrawBounds(const CViewState& state);
    virtual void DrawBackground(const CViewState& state);

protected:
    virtual void PreAutoScroll(int32_t, int32_t) { }
    virtual void PostAutoScroll(int32_t, int32_t) { }
    /// Called when scrolling has shifted the content's coordinates.
    virtual void OffsetLocalCoordinates(int32_t, int32_t) { }
    virtual void ReleaseMouseCapture();

    // Returning false ends the tracking.
    virtual void TrackInitialize() { }
    virtual bool TrackBegin() { return true; }
    virtual bool TrackChange(bool /*moved*/, bool /*modifiersChanged*/) { return true; }
    virtual bool TrackKeyboard(const CKeyboardMessage&) { return true; }
    virtual bool TrackClick(const CMouseClick&) { return true; }
    virtual bool TrackIdle(CSystemTime) { return true; }
    virtual void TrackEnd(bool /*cancelled*/) { }
    virtual void TrackDispose() { }

    /// Calls a hook with the port set up for the view. If it returns false, the tracking ends.
    void Ask(const std::function<bool()>& hook);
    /// Scrolls the view on the screen, and updates where the tracker draws.
    void ScrollView(const CPointL& step);
    /// Sets up the port for drawing in the view.
    void Refocus();
    /// Repaints a part of the view, including what the tracker draws on it.
    void RepaintView(const CRectL& rect);

    enum EState : uint32_t {
        kRunning = 0x1,
        kInitialized = 0x2,
        kBegun = 0x4,
        kCaptured = 0x8,
        kPinsToBounds = 0x10,
        kScrollsX = 0x20,
        kScrollsY = 0x40,
        kWantsKeys = 0x100,
        kWantsClicks = 0x200,
        kWantsIdle = 0x400,
        kCancelled = 0x1000,
        kIsSmooth = 0x2000,
    };

    CView* fView = nullptr;
    CContext* fContext;
    CFlags<uint32_t> fState;
    CPointL fMinimumScroll;
    CPointL fOrigin;
    CRegion fClip;
    CRegion fVisible;
    CMouseClick fClick;
    CMouseState fCurrent;
    CMouseState fPrevious;

private:
    void InitOptions(CFlags<uint32_t> options);
    void Enter();
    void Leave();
    void UpdateWindowTracker() const;
    void TakePlace(const CMouseClick& click);
    void EndTracking(bool cancelled);
    CPointL AutoScrollStep(const CPointL& point) const;
    bool AutoScroll(const CPointL& point);
    void TakeEvent(platform::NSEvent& event);
    void TakeKey(platform::NSEvent& event);
    bool HasLostRelease() const;
    bool HandleQuiet();

    /// The tracker in whose hook this one runs
    CTracker* fOuter = nullptr;
    int fHookDepth = 0;
};

} // namespace Teskar
