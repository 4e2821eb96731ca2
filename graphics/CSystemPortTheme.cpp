/*
 * Draws graphics and the platform's themed buttons and frames into a port, and sets theme colours
 * on it. Each drawing method keeps the device prepared until it returns, and the themed ones add a
 * clip context inside that. For frames, ThemeRect first adapts the rectangle, then DrawFrame picks
 * the platform call. The colour methods make the port's context current, set one colour and return
 * that context.
 */
#include "graphics/CSystemPort.h"

#include "graphics/CCurrentContext.h"
#include "graphics/CGraphic.h"
#include "graphics/CTemporaryClipContext.h"
#include "graphics/ContextAttributes.h"
#include "graphics/ThemeMetrics.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/HITheme.h"

namespace Teskar {

namespace {

/// Prepares the port's device for drawing during its lifetime.
class PreparedDevice {
public:
    explicit PreparedDevice(CSystemPort& port)
        : fPort(port)
        , fState(port.PrepareDevice())
    {
    }
    // Gives back the value from PrepareDevice, so all drawing must happen while this object
    // exists.
    ~PreparedDevice() { fPort.RestoreDevice(fState); }

private:
    // A reference, so the port must outlive this object.
    CSystemPort& fPort;
    void* fState;
};

/// The rectangle that the theme expects: the interior for frames that surround something, the outside for
/// those that are surfaces themselves.
CRectL ThemeRect(CRectL rect, EThemeFrame frame, EThemeRect meaning)
{
    // With a frame size of 2, an outside rectangle from 0 to 100 becomes 2 to 98 for a Well, while
    // an interior one from 2 to 98 becomes 0 to 100 for a Placard. If the meaning already suits
    // the frame, the rectangle stays as it is.
    switch (frame) {
    case EThemeFrame::FocusRing:
    case EThemeFrame::EditText:
    case EThemeFrame::Well:
    case EThemeFrame::ListBox:
        if (meaning == EThemeRect::Outside)
            rect.Inset(ThemeFrameSize(frame));
        break;
    case EThemeFrame::Placard:
    case EThemeFrame::PrimaryGroup:
    case EThemeFrame::SecondaryGroup:
        if (meaning == EThemeRect::Interior)
            rect.Outset(ThemeFrameSize(frame));
        break;
    // Inset by 1 whichever meaning the caller gives.
    case EThemeFrame::Window:
        rect.Inset(1);
        break;
    default:
        break;
    }
    return rect;
}

void DrawFrame(platform::CGContext* context, EThemeFrame frame, const platform::NSRect& rect, uint32_t state)
{
    // Values outside the enumeration draw nothing. FocusRing is the one frame that ignores
    // `state`.
    switch (frame) {
    case EThemeFrame::FocusRing:
        HIThemeDrawFocusRect(rect, true, context);
        break;
    case EThemeFrame::EditText:
        HIThemeDrawFrame(rect, platform::HIThemeFrameKind::TextFieldSquare, state, false, context);
        break;
    case EThemeFrame::Placard:
        HIThemeDrawPlacard(rect, state, context);
        break;
    case EThemeFrame::Well:
        HIThemeDrawGenericWell(rect, state, context);
        break;
    case EThemeFrame::ListBox:
        HIThemeDrawFrame(rect, platform::HIThemeFrameKind::ListBox, state, false, context);
        break;
    case EThemeFrame::PrimaryGroup:
    case EThemeFrame::SecondaryGroup:
        HIThemeDrawGroupBox(rect, state, context);
        break;
    case EThemeFrame::Separator:
        HIThemeDrawSeparator(rect, state, context);
        break;
    case EThemeFrame::Window:
        HIThemeDrawWindowFrame(rect, state, context);
        break;
    }
}

} // namespace

void CSystemPort::DrawGraphic(const CGraphic& graphic)
{
    const PreparedDevice device(*this);
    graphic.Draw(*this);
}

void CSystemPort::DrawThemeButton(
    const CRectL& rect, uint16_t kind, uint16_t value, uint32_t state, uint16_t adornment)
{
    // The order matters: the clip context reads the transformation of the prepared device, and
    // being destroyed first, it restores the context before the device is restored.
    const PreparedDevice device(*this);
    const CTemporaryClipContext clip(*this);
    if (clip)
        HIThemeDrawButton(OSRect(rect), kind, { state, value, adornment }, clip.Context());
}

void CSystemPort::DrawThemeFrame(const CRectL& rect, EThemeFrame frame, uint32_t state, EThemeRect meaning)
{
    const PreparedDevice device(*this);
    const CTemporaryClipContext clip(*this);
    if (clip)
        DrawFrame(clip.Context(), frame, OSRect(ThemeRect(rect, frame, meaning)), state);
}

platform::NSGraphicsContext* CSystemPort::SetThemeBackground(int16_t color)
{
    platform::NSGraphicsContext* context = SetCurrent();
    // Lives until the return, so the colour is set while the port's context is current.
    const CCurrentContext current(context);
    SetFillColor(color);
    return context;
}

// Works like SetThemeBackground, but for the stroke colour.
platform::NSGraphicsContext* CSystemPort::SetThemeForeground(int16_t color)
{
    platform::NSGraphicsContext* context = SetCurrent();
    const CCurrentContext current(context);
    SetStrokeColor(color);
    return context;
}

platform::NSGraphicsContext* CSystemPort::SetThemeTextColor(int16_t color)
{
    platform::NSGraphicsContext* context = SetCurrent();
    const CCurrentContext current(context);
    SetTextColor(color);
    return context;
}

} // namespace Teskar
