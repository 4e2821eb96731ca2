/*
 * Draws a label, measures it and lets it act for other panes. A hot key is handed on to the pane
 * from GetHotKeyPane, and dragging across the label scrubs the one from GetScrubPane. GetMinSize
 * works out the size when it is first needed and keeps it in fMinSize. Changes to the text, font,
 * wrapping or hot key go through Resized, which drops that size, while alignment and trimming only
 * redraw.
 */
#include "controls/CStaticText.h"

#include "app/CCursor.h"
#include "app/CValueMessage.h"
#include "foundation/CTemporaryValue.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "views/CContext.h"
#include "views/CViewState.h"
#include "views/tracking/CViewTracker.h"

#include <algorithm>

namespace Teskar {

namespace {

const CPaneBuilder<CStaticText> gStaticTextBuilder("CStaticText");

/// Half of this is left free on either side of the text.
constexpr int32_t kSpaceAroundText = 2;
/// The width at which text is wrapped if the label has no width of its own, and the least width that counts
/// as one
constexpr int32_t kWrapWidth = 256;
constexpr int32_t kMinimumWrapWidth = 17;

CPointL WrappedSize(const CSystemPort& port, const CString& text, const CFont& font, int32_t width)
{
    const CPointL size = port.TextDimensions(text, font, width, kText_Wrap);
    // Text that takes less than a line, such as an empty label, still gets the height of one.
    return { size.x, std::max(size.y, font.Metrics().LineHeight()) };
}

/// Only labels with a hot key have a marked letter.
CString WithoutMark(CString text, CObjID hotKeyID)
{
    // The text is passed by value, so the caller's string keeps its mark.
    if (hotKeyID != kID_NULL)
        text.RemoveAccelerator();
    return text;
}

} // namespace

CStaticText::CStaticText(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CString& text, const CFont& font, ETextAlign alignX,
    ETextAlign alignY, bool wraps)
    : CPane(parent, frame, options.Bits() | kView_InvalidOnActivate, binding, id)
    , fText(text)
    , fFont(font)
    , fAlignX(alignX)
    , fAlignY(alignY)
    , fWraps(wraps)
{
    fText.ConvertZString();
}

CStaticText::CStaticText(CView& parent, CJorvane& layout)
    : CPane(parent, layout, KivFrame(layout, &parent), KivViewOptions(layout, {}, kView_InvalidOnActivate),
        KivViewBinding(layout, {}), KivBoundsWidth(layout, 0), KivBoundsHeight(layout, 0),
        KivViewID(layout, {}))
    , fText(KivText(layout, {}))
    , fFont(KivTextFont(layout))
    , fAlignX(KivTextAlignX(layout, ETextAlign::Default))
    , fAlignY(KivTextAlignY(layout, ETextAlign::Default))
    , fTrim(KivTextTrim(layout, ETextTrim::None))
    , fHotKeyID(layout.Get_TObjID("hotkey_id", kID_NULL))
    , fScrubID(layout.Get_TObjID("scrub_id", kID_NULL))
    , fWraps(KivStaticOptions(layout, {}).Has(kStatic_Wrap))
{
    fText.ConvertZString();
}

void CStaticText::Measure(CContext& context, CJorvane& layout)
{
    const CFont font = KivTextFont(layout);
    const bool wraps = KivStaticOptions(layout, {}).Has(kStatic_Wrap);
    CString text = KivText(layout, {});
    text = WithoutMark(text.ConvertZString(), layout.Get_TObjID("hotkey_id", kID_NULL));
    // Shared by both steps below: if the width is open, its step leaves the wrapped height here
    // for the other one.
    int32_t height = font.Metrics().LineHeight();
    SetOpenMeasure(layout.fWidth, [&] {
        CPointL size(0, height);
        if (wraps)
            size = WrappedSize(context, text, font, kWrapWidth);
        else
            size.x = context.StringWidth(text, font);
        height = size.y;
        return size.x + kSpaceAroundText + KivPadWidth(layout, 0);
    });
    SetOpenMeasure(layout.fHeight, [&] {
        const int32_t width = layout.fWidth - kSpaceAroundText;
        // A height of one line means that the width was given and nothing has been wrapped yet, or
        // that the text fits on a line. It is wrapped at the real width here, unless that has no
        // room for more than two of the widest characters.
        if (wraps && height == font.Metrics().LineHeight() && width > 2 * font.Metrics().widestAdvance)
            height = WrappedSize(context, text, font, width).y;
        return height + KivPadHeight(layout, 0);
    });
    CPane::Measure(context, layout);
}

void CStaticText::Resized(ERepaint when)
{
    fMinSize.reset();
    RedrawContent(when);
}

void CStaticText::SetText(const CString& text, ERepaint when)
{
    fText = text;
    fText.ConvertZString();
    Resized(when);
}

void CStaticText::SetFont(const CFont& font, ERepaint when)
{
    fFont = font;
    Resized(when);
}

void CStaticText::SetXAlign(ETextAlign align, ERepaint when)
{
    if (align != std::exchange(fAlignX, align))
        RedrawContent(when);
}

void CStaticText::SetYAlign(ETextAlign align, ERepaint when)
{
    if (align != std::exchange(fAlignY, align))
        RedrawContent(when);
}

void CStaticText::SetTrim(ETextTrim trim, ERepaint when)
{
    if (trim != std::exchange(fTrim, trim))
        RedrawContent(when);
}

void CStaticText::SetWrap(bool wraps, ERepaint when)
{
    fWraps = wraps;
    Resized(when);
}

void CStaticText::SetHotKeyID(CObjID id, ERepaint when)
{
    fHotKeyID = id;
    SetHotKey(0);
    // The marked letter is removed only if there is an ID, so the text may now have another width.
    Resized(when);
}

CPane* CStaticText::FindActedFor(CObjID id) const
{
    const CView* parent = GetParent();
    if (id == kID_NULL || !parent)
        return nullptr;
    // Falls back on the parent's child panes if nothing is found or the view that is found isn't a
    // pane.
    auto* pane = dynamic_cast<CPane*>(FindParentView(id, ESearch::Descendants));
    return pane ? pane : parent->FindChildPane(id);
}

bool CStaticText::HandleHotKey(const CKeyboardMessage& message)
{
    // Labels may refer to each other.
    if (fHandsOnHotKey)
        return false;
    // If two labels name each other, the key comes back to the first one while this is set. That
    // call returns false, which ends the loop.
    const CTemporaryValue handsOn(fHandsOnHotKey, true);
    CPane* pane = GetHotKeyPane();
    return pane && pane->HandleHotKey(message);
}

CPointL CStaticText::GetMinSize() const
{
    const CSystemPort* port = GetDrawPort();
    // Without a port, nothing can be measured. The result is then an empty size that isn't kept,
    // so a later call tries again.
    if (!fMinSize && port) {
        const CString text = WithoutMark(fText, fHotKeyID);
        const int32_t width = GetBounds().Width() - kSpaceAroundText;
        CPointL size(0, fFont.Metrics().LineHeight());
        // Bounds of 18 leave 16 for the text, which is less than 17, so it is wrapped at 256.
        // Bounds of 19 leave 17, which is used as it is.
        if (fWraps)
            size = WrappedSize(*port, text, fFont, width < kMinimumWrapWidth ? kWrapWidth : width);
        else
            size.x = port->StringWidth(text, fFont);
        fMinSize = CPointL(size.x + kSpaceAroundText, size.y);
    }
    return fMinSize.value_or(CPointL());
}

void CStaticText::Draw(const CViewState& state)
{
    PaintBehind(state);
    CSystemPort* port = state.GetDrawPort();
    if (!port)
        return;
    CRectL rect = GetBounds();
    // Leaves one pixel free on either side, which together are the two that GetMinSize adds.
    rect.Inset(CRectL(kSpaceAroundText / 2, 0, kSpaceAroundText / 2, 0));
    CString text = WithoutMark(fText, fHotKeyID);
    const CFlags<uint32_t> flags = IsActive() && IsAble() ? 0u : uint32_t(kText_Disabled);
    // Trimming and vertical alignment apply only to text that isn't wrapped.
    if (fWraps) {
        port->DrawTextBox(text, rect, fFont, fAlignX, flags.Bits() | kText_Wrap);
        return;
    }
    // Works on the local copy, so fText stays whole and can be trimmed to another width later.
    if (fTrim != ETextTrim::None)
        port->TrimStringToFit(text, fFont, rect.Width(), fTrim, flags);
    port->DrawString(text, rect, fFont, fAlignX, fAlignY, flags);
}

bool CStaticText::CanScrubPane() const
{
    const CPane* pane = GetScrubPane();
    // The pane must be usable itself; the callers check the label separately.
    return pane && pane->IsVisible() && pane->IsActive() && pane->IsAble() && pane->CanScrub();
}

void CStaticText::SetCursor(const CMouseState&)
{
    (IsActive() && IsAble() && CanScrubPane() ? ScrubCursor() : ArrowCursor())->Set();
}

void CStaticText::Click(const CMouseClick& click)
{
    // The tracker reports back through the four Track methods below, which pass the drag on to the
    // pane.
    if (IsActive() && IsAble() && CanScrubPane())
        CViewTracker(this, WantsTrackIdleMessages() ? uint32_t(kTrack_IdleEvents) : 0).TrackView(click);
}

bool CStaticText::TrackBegin(CViewTracker& tracker)
{
    // The pane is looked up again at each stage of the drag, so no pointer to it is held in
    // between.
    if (CPane* pane = GetScrubPane())
        pane->Scrub(tracker.CurrentState(), 0, kValue_TrackBegin);
    return true;
}

bool CStaticText::TrackChange(CViewTracker& tracker, bool, bool modifiersChanged)
{
    // Only sideways movement since the previous state counts: from x = 100 to 107 gives 7. A
    // changed modifier key is passed on even with a distance of 0.
    const int32_t dx = tracker.CurrentState().Where().x - tracker.PreviousState().Where().x;
    CPane* pane = GetScrubPane();
    if (pane && (dx || modifiersChanged))
        pane->Scrub(tracker.CurrentState(), dx, kValue_Tracking);
    return true;
}

bool CStaticText::TrackIdle(CViewTracker&, CSystemTime)
{
    // There is no movement to pass on here, so the pane gets a value message with the label as its
    // sender.
    if (CPane* pane = GetScrubPane())
        pane->SendValue(CValueMessage(this, ID(), kValue_TrackIdle));
    return true;
}

void CStaticText::TrackEnd(CViewTracker& tracker, bool)
{
    // The distance is 0 because TrackChange has already passed on the movement; this only marks
    // the end.
    if (CPane* pane = GetScrubPane())
        pane->Scrub(tracker.CurrentState(), 0, kValue_TrackEnd);
}

} // namespace Teskar
