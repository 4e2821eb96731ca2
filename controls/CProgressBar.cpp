/*
 * Draws a progress bar and decides when a new value is worth a repaint. The setters lead to
 * DoSetProgress, which limits the value and drops repeats, and then to DoChangeProgress, which
 * shows or hides the bar and redraws it if it would look different. The stripes for unknown
 * progress have no timer: they move only when the work reports again.
 */
#include "controls/CProgressBar.h"

#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CProgressBar> gProgressBarBuilder("CProgressBar");

constexpr CSystemTime kAnimationPeriod(0.05);
/// The distance between the moving stripes that are shown while the progress is unknown. They move by a pixel
/// per step, so the animation repeats after this many steps.
constexpr int32_t kStripePeriod = 8;

} // namespace

CProgressBar::CProgressBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, bool hidesItself)
    : CPane(parent, frame, options.Bits() | kView_InvalidOnActivate, binding, id)
    , fHidesItself(hidesItself)
{
}

CProgressBar::CProgressBar(CView& parent, CJorvane& layout)
    : CPane(parent, layout)
    , fHidesItself(KivProgressAutoHide(layout, false))
{
}

void CProgressBar::SetComplete(double done, double total, ERepaint when)
{
    // No work at all counts as finished, which also avoids dividing by zero.
    SetProgress(total == 0 ? 1 : done / total, when);
}

void CProgressBar::DoSetProgress(double fraction, ERepaint when)
{
    // NaN counts as finished.
    const double current = fraction <= 1 ? fraction : 1;
    const double old = fProgress;
    // Any two negative values mean the same state, so a repeated report moves the stripes, at most
    // once per 0.05 seconds.
    if (old < 0 && current < 0) {
        const CSystemTime now = CSystemTime::Now();
        if (now <= fStepTime + kAnimationPeriod)
            return;
        fStepTime = now;
        ++fAnimationStep;
    } else if (current == old) {
        return;
    }
    fProgress = current;
    DoChangeProgress(old, current, when);
}

void CProgressBar::DoChangeProgress(double old, double current, ERepaint when)
{
    if (fHidesItself && (old >= 1 || current >= 1))
        DoHide();
    else
        DoShow();
    if (!LooksTheSame(old, current))
        RedrawContent(when);
}

bool CProgressBar::LooksTheSame(double one, double other) const
{
    // In a bar 100 wide, 0.501 and 0.502 both fill 50 pixels and look the same. 0.999 and 1 both
    // fill 100, but count as different because only one is finished.
    return one >= 0 && other >= 0 && (one < 1) == (other < 1) && FilledWidth(one) == FilledWidth(other);
}

int32_t CProgressBar::FilledWidth(double fraction) const
{
    return Saturate<int32_t>(RoundF(GetBounds().Width() * fraction));
}

void CProgressBar::Draw(const CViewState& state)
{
    PaintBehind(state);
    if (CSystemPort* port = state.GetDrawPort(); port && !IsGone())
        DrawProgress(*port);
}

void CProgressBar::DrawProgress(CSystemPort& port)
{
    CDrawTools& tools = *CDrawTools::Get();
    const CRectL& bounds = GetBounds();
    port.FillRect(bounds, tools.Brush_WindowContent());
    const auto fill = [&](int32_t from, int32_t to) {
        port.FillRect({ from, bounds.top, to, bounds.bottom }, tools.Brush_3DSelect());
    };
    if (fProgress >= 0) {
        fill(bounds.left, bounds.left + FilledWidth(fProgress));
        return;
    }
    // Starts up to a period before the left edge, so a stripe can slide in: step 6 gives 6 - 8 =
    // -2, and half of the first stripe shows. The cast comes before the subtraction, which would
    // wrap round if unsigned.
    const int32_t shift = int32_t(fAnimationStep % kStripePeriod) - kStripePeriod;
    for (int32_t x = bounds.left + shift; x < bounds.right; x += kStripePeriod)
        fill(x, x + kStripePeriod / 2);
}

} // namespace Teskar
