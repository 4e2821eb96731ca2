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

/// Follows the mouse from a click until the button is released, and tells subclasses by its hooks. Meanwhile
/// it draws in place of its view, and scrolls that when the mouse leaves it. Whatever happens, what has begun
/// is ended: `TrackInitialize` by `TrackDispose`, `TrackBegin` by `TrackEnd`.
class CTracker {
public:
    CTracker(CFlags<uint32_t> options, CContext* context);
    CTracker(CView* view, CFlags<uint32_t> options, const CPointL& leastScroll = {});
    CTracker(const CTracker&) = delete;
    CTracker& operator=(const CTracker&) = delete;
    virtual ~CTracker();

    /// The one that is at work, or null. One may run within a hook of another, which goes on afterwards.
    static CTracker* Get();
    /// Runs the application's loop for one event. Answers whether there was one.
    static bool ExecuteTracker(CTracker& tracker);
    /// Ends trackers that work in a window or below a view that is going.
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
    void SetAutoScrollMin(const CPointL& least) { fLeastScroll = least; }
    void SetPinMouseToBounds(bool pin);
    void SetKeyEvents(bool on) { fState.Set(kWantsKeys, on); }
    void SetClickEvents(bool on) { fState.Set(kWantsClicks, on); }
    void SetIdleEvents(bool on) { fState.Set(kWantsIdle, on); }
    void SetSmoothMouse(bool on) { fState.Set(kIsSmooth, on); }

    // In the view's coordinates; without a view, in global ones
    const CMouseClick& OriginalClick() const { return fClick; }
    const CMouseState& CurrentState() const { return fCurrent; }
    /// At the last change that was told
    const CMouseState& PreviousState() const { return fPrevious; }
    const CPointL& SavedOrigin() const { return fOrigin; }
    const CRegion& SavedClip() const { return fClip; }
    const CRegion& VisibleRegion() const { return fVisible; }

    virtual bool IsAutoScrollLocation(const CPointL& point) const;
    virtual bool WouldAutoScroll(const CPointL& global) const;
    /// Answer whether something was told.
    virtual bool HandleMouse(const CMouseState& state);
    virtual void HandleKeyboard(const CKeyboardMessage& message);
    virtual void HandleClick(const CMouseClick& click);
    virtual void HandleIdle(CSystemTime now);
    virtual void MouseUp() { fState.Clear(kRunning); }

    // What the tracked view would draw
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
    /// The content's coordinates have moved under the tracker.
    virtual void OffsetLocalCoordinates(int32_t, int32_t) { }
    virtual void ReleaseMouseCapture();

    // Those that answer false end the tracking.
    virtual void TrackInitialize() { }
    virtual bool TrackBegin() { return true; }
    virtual bool TrackChange(bool /*moved*/, bool /*modifiersChanged*/) { return true; }
    virtual bool TrackKeyboard(const CKeyboardMessage&) { return true; }
    virtual bool TrackClick(const CMouseClick&) { return true; }
    virtual bool TrackIdle(CSystemTime) { return true; }
    virtual void TrackEnd(bool /*cancelled*/) { }
    virtual void TrackDispose() { }

    /// Calls a hook, focused on the view. The tracking ends when it answers false.
    void Ask(const std::function<bool()>& hook);
    /// Scrolls the view on the screen, and goes on drawing where it does.
    void ScrollView(const CPointL& step);
    /// Draws where the view does from now on.
    void Refocus();
    /// Has a part of the view painted anew, with what the tracker draws on it.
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
        kProceeding = 0x800,
        kCancelled = 0x1000,
        kIsSmooth = 0x2000,
    };

    CView* fView = nullptr;
    CContext* fContext;
    CFlags<uint32_t> fState;
    CPointL fLeastScroll;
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
    void TellWindow() const;
    void TakePlace(const CMouseClick& click);
    void EndTracking(bool cancelled);
    CPointL AutoScrollStep(const CPointL& point) const;
    bool AutoScroll(const CPointL& point);
    void TakeEvent(platform::NSEvent& event);
    void TakeKey(platform::NSEvent& event);
    bool HasLostRelease() const;
    bool HandleQuiet();

    /// Within whose hook it runs
    CTracker* fOuter = nullptr;
    int fHookDepth = 0;
};

} // namespace Teskar
