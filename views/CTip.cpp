/*
 * Keeps one tip current at a time and drives it with a single timer. `SetCurrentTip` hides the
 * former tip and calls `Show` on the new one, which either starts a waiting period or opens the
 * window; when the timer fires, it shows a waiting tip or hides a visible one. The current help
 * text is tracked separately and goes to the process as text instead of a window. Both live in one
 * `TipState`, which queries look up without creating it.
 */
#include "views/CTip.h"

#include "app/CProcess.h"
#include "app/CTimer.h"
#include "foundation/CService.h"
#include "foundation/ScreenPoints.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"
#include "views/CView.h"
#include "views/windows/CToolTip.h"
#include "views/windows/CWindow.h"

#include <memory>
#include <optional>

namespace Teskar {

namespace {

// Also the longest gap after a visible tip in which the next one still appears without waiting.
constexpr CSystemTime kDelay(1);
constexpr CSystemTime kShown(5);

/// The state shared by all tips. It is destroyed with the framework, so that its timer doesn't outlive the
/// list of timers.
struct TipState {
    static TipState* Get(bool create = true)
    {
        static CServiceT<TipState> service;
        return service.Get(create);
    }

    TipState();

    void StartClock(CSystemTime period)
    {
        clock.SetPeriod(period);
        clock.StartTicking();
    }
    // Stops the clock together with the flags, so that no later tick acts on a closed window.
    void CloseWindow()
    {
        isWaiting = isVisible = false;
        clock.StopTicking();
        window.reset();
    }

    // Neither pointer owns its tip. The tip's destructor clears them, so they don't dangle.
    CTip* tip = nullptr;
    CTip* helpText = nullptr;
    bool isWaiting = false;
    bool isVisible = false;
    /// When the last visible tip was replaced or cleared.
    std::optional<CSystemTime> leftAt;
    bool isDisabled = false;
    std::unique_ptr<CToolTip> window;
    CTimer clock;
};

// Serves both periods; the flags tell which one has ended.
void HandleTimer(CTimer&, const CSystemTime&, const CSystemTime&, void*)
{
    TipState& state = *TipState::Get();
    // Each period ends with its first tick. `Show` starts the clock again for the time the tip
    // stays visible.
    state.clock.StopTicking();
    if (!state.tip)
        return;
    if (state.isWaiting)
        state.tip->Show(true);
    else if (state.isVisible)
        state.tip->Hide();
}

TipState::TipState()
    : clock(&HandleTimer, nullptr, nullptr)
{
}

/// The screen of the window under the mouse, or otherwise of the key window.
platform::NSScreen TipScreen()
{
    const platform::NSWindow* window = platform::NSApplication::sharedApplication()->keyWindow();
    if (const CView* const view = CView::GetMouseView(); view && view->GetWindow())
        window = view->GetWindow()->GetOSWindow();
    const std::optional<platform::NSScreen> screen = window ? window->screen() : std::nullopt;
    return screen ? *screen : platform::NSScreen::screens().front();
}

} // namespace

CTip::CTip(CView& view, const CString& text, uint32_t kind)
    : CTip(view, text, {}, kind)
{
}

CTip::CTip(CView& view, const CString& text, const CRectL& hot, uint32_t kind)
    : CTip(view, text, hot, ETipPlacement::Default, kind)
{
}

CTip::CTip(CView& view, const CString& text, const CRectL& hot, ETipPlacement placement, uint32_t kind)
    : fView(&view)
    , fText(text)
    , fHot(hot)
    , fPlacement(placement)
    , fKind(kind)
{
}

// Calls to `Hide` from here reach this class's version, as any derived part of the tip is already
// gone.
CTip::~CTip()
{
    VoidTip(this);
    if (TipState* const state = TipState::Get(false)) {
        if (state->helpText == this)
            SetCurrentHelpText(nullptr);
        state->window.reset();
    }
}

void CTip::Show(bool now)
{
    TipState& state = *TipState::Get();
    state.clock.StopTicking();
    state.isWaiting = state.isVisible = false;
    state.leftAt.reset();
    CString text = CString(fText).ConvertZString();
    CRectL hot = fHot;
    if (fView) {
        // The view is asked for a rectangle in its local coordinates, since the conversion
        // follows. Without a view, `fHot` is used as it is.
        if (hot.IsEmpty())
            fView->CalcTipRect(*this, hot);
        fView->LocalToGlobal(hot);
        if (text.IsEmpty())
            fView->CalcTipText(*this, text);
    }
    // The tip stays current without a window or a running clock. Making it current again doesn't
    // retry, because `SetCurrentTip` ignores an unchanged tip.
    if (hot.IsEmpty() || text.IsEmpty())
        return;
    // The text and rectangle are worked out again when the timer calls `Show(true)`, so the view's
    // answer at that moment counts.
    if (!now) {
        state.isWaiting = true;
        state.StartClock(kDelay);
        return;
    }
    state.window = std::make_unique<CToolTip>();
    state.window->Show(std::string(text.View()), TranslateScreenCRecttoCG(hot), fPlacement, TipScreen());
    state.isVisible = true;
    state.StartClock(kShown);
}

void CTip::Hide()
{
    TipState& state = *TipState::Get();
    // A tip that timed out gives the next one no head start; it has to wait the full delay.
    state.leftAt.reset();
    state.CloseWindow();
}

// A visible tip is hidden but remains current, so it doesn't reappear while the same tip is set.
// One that isn't visible stops being current.
void CTip::Cancel()
{
    if (GetCurrentTip() != this)
        return;
    if (IsVisible())
        Hide();
    else
        SetCurrentTip(nullptr);
}

bool CTip::IsVisible() const
{
    const TipState* const state = TipState::Get(false);
    return state && state->isVisible && state->tip == this;
}

CTip* CTip::GetCurrentTip()
{
    const TipState* const state = TipState::Get(false);
    return state ? state->tip : nullptr;
}

void CTip::SetCurrentTip(CTip* tip)
{
    TipState* const state = TipState::Get(tip != nullptr);
    if (state && state->isDisabled)
        tip = nullptr;
    // Repeated calls with the same tip don't restart its delay.
    if (!state || tip == state->tip)
        return;
    if (state->tip) {
        // Must be read before `Hide`, which clears the flag. `leftAt` is likewise set afterwards,
        // because `Hide` resets it.
        const bool wasVisible = state->isVisible;
        state->tip->Hide();
        if (wasVisible)
            state->leftAt = CSystemTime::Now();
    }
    state->tip = tip;
    // There is no delay when the mouse goes from one tip to the next.
    if (tip)
        tip->Show(state->leftAt && CSystemTime::Now() - *state->leftAt <= kDelay);
}

void CTip::VoidTip(const CTip* tip)
{
    if (tip && tip == GetCurrentTip())
        SetCurrentTip(nullptr);
}

bool CTip::TipsEnabled()
{
    const TipState* const state = TipState::Get(false);
    return !state || !state->isDisabled;
}

void CTip::SetTipsEnabled(bool enabled)
{
    if (enabled == TipsEnabled())
        return;
    SetCurrentTip(nullptr);
    // Creates the state if necessary, so tips can be disabled before the first one is used.
    TipState::Get()->isDisabled = !enabled;
}

CTip* CTip::GetCurrentHelpText()
{
    const TipState* const state = TipState::Get(false);
    return state ? state->helpText : nullptr;
}

void CTip::SetCurrentHelpText(CTip* tip)
{
    TipState* const state = TipState::Get(tip != nullptr);
    if (!state || tip == state->helpText)
        return;
    // Recorded even if there is no process to receive the text.
    state->helpText = tip;
    CProcess* const process = CProcess::Get();
    if (!process)
        return;
    CString text = tip ? CString(tip->fText).ConvertZString() : CString();
    if (tip && tip->fView && text.IsEmpty())
        tip->fView->CalcHelpText(*tip, text);
    process->ChangeHelpText(text, tip ? tip->fView : nullptr);
}

void CTip::VoidHelpText(const CTip* tip)
{
    if (tip && tip == GetCurrentHelpText())
        SetCurrentHelpText(nullptr);
}

platform::NSRect CTip::GetFrame()
{
    const TipState* const state = TipState::Get(false);
    return state && state->window ? state->window->Frame() : platform::NSRect();
}

} // namespace Teskar
