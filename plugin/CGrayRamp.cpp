/*
 * Paints a ramp of grays along the longer side of the pane, with an arrow icon in the top middle
 * if the layout asks for one. The ramp keeps its own direction: Reverse flips it and has it
 * redrawn, while Click merely sends a message, so the direction changes only when other code calls
 * Reverse.
 */
#include "plugin/CGrayRamp.h"

#include "app/CValueMessage.h"
#include "graphics/CBrush.h"
#include "graphics/CSystemPort.h"
#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "views/CViewState.h"

#include <algorithm>

namespace Project {

namespace {

const Teskar::CPaneBuilder<CGrayRamp> gGrayRampBuilder("CGrayRamp");

constexpr int32_t kReverseReport = 2;

} // namespace

CGrayRamp::CGrayRamp(Teskar::CView& parent, Teskar::CJorvane& layout)
    : CPane(parent, layout)
    , fHasSwitch(layout.Get_bool("switch_control", false))
{
    if (fHasSwitch) {
        fIcon.SetPNGName("SwapAxisR.png");
        fReversedIcon.SetPNGName("SwapAxisL.png");
    }
}

void CGrayRamp::Reverse()
{
    fIsReversed = !fIsReversed;
    InvalidateAll();
}

Teskar::CRectL CGrayRamp::GetIconRect() const
{
    const int32_t left = GetBounds().Width() / 2 - fIcon.Width() / 2;
    return { left, 0, left + fIcon.Width(), fIcon.Height() };
}

void CGrayRamp::Draw(const Teskar::CViewState& state)
{
    Teskar::CSystemPort* const port = state.GetDrawPort();
    if (!port)
        return;
    const int32_t width = GetBounds().Width();
    const int32_t height = GetBounds().Height();
    const int32_t length = std::max(width, height);
    for (int32_t i = 0; i < length; ++i) {
        // Adding 0.5 rounds to the nearest level: in a ramp of 100 pixels, step 50 gives 127.5 +
        // 0.5 = 128.
        const auto level = uint8_t(255.0f * float(i) / float(length) + 0.5f);
        const uint8_t gray = fIsReversed ? 255 - level : level;
        const Teskar::CBrush brush(Teskar::CColor(gray, gray, gray));
        // A tall pane is filled from the bottom row up, so black is at the bottom until the ramp
        // is reversed.
        if (width < height)
            port->FillRect({ 0, height - 1 - i, width, height - i }, brush);
        else
            port->FillRect({ i, 0, i + 1, height }, brush);
    }
    port->Plot(fIsReversed ? fReversedIcon : fIcon, GetIconRect().TopLeft(), 0, 0);
}

void CGrayRamp::Click(const Teskar::CMouseClick& click)
{
    if (fIcon.Pixmap() && GetIconRect().Contains(click.Where()))
        SendValue(Teskar::CValueMessage(this, ID(), kReverseReport));
}

} // namespace Project
