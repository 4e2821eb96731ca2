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
constexpr uint32_t kAnimationSteps = 8;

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
    SetProgress(total == 0 ? 1 : done / total, when);
}

void CProgressBar::DoSetProgress(double fraction, ERepaint when)
{
    // What is no number counts as finished.
    const double current = fraction <= 1 ? fraction : 1;
    const double old = fProgress;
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
    RedrawContent(when);
}

void CProgressBar::Draw(const CViewState& state)
{
    PaintBehind(state);
    if (CSystemPort* port = state.GetDrawPort(); port && !IsGone())
        DrawProgress(*port);
}

void CProgressBar::DrawProgress(CSystemPort& port)
{
    CDrawTools& tools = *CDrawTools::Get(true);
    const CRectL& bounds = GetBounds();
    if (fProgress < 0) {
        CTexture dashes{ .upperRows = 0, .lowerRows = 0, .dashPhase = 0, .dashLengths = { 4, 4, 4 } };
        dashes.dashPhase = kAnimationSteps - 1 - fAnimationStep % kAnimationSteps;
        port.FillRect(bounds, CBrush(dashes, tools.Color_3DSelect(), CColor(0x00FFFFFF)));
        return;
    }
    const int32_t edge = bounds.left + Saturate<int32_t>(RoundF(bounds.Width() * fProgress));
    port.FillRect({ bounds.left, bounds.top, edge, bounds.bottom }, tools.Brush_3DSelect());
    port.FillRect({ edge, bounds.top, bounds.right, bounds.bottom }, tools.Brush_WindowContent());
}

} // namespace Teskar
