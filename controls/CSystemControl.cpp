#include "controls/CSystemControl.h"

#include "app/CCursor.h"
#include "app/MessageIds.h"
#include "controls/NativeViews.h"
#include "graphics/CSaveGraphicsPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "platform/desktop/NSEvent.h"
#include "platform/drawing/NSFont.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <string>

namespace Teskar {

namespace {

const CPaneBuilder<CSystemControl> gSystemControlBuilder("CSystemControl");

CRectL Grown(CRectL frame, const CRectL& insets)
{
    frame.Outset(insets);
    return frame;
}

} // namespace

bool IsSmallControlFont(const CFont& font)
{
    return font.GetSize() <= platform::NSFont::smallSystemFontSize();
}

CSystemControl::CSystemControl(CView& parent, const CRectL& frame, const CRectL& insets,
    CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id, const CFont& font)
    : CPane(parent, Grown(frame, insets), options.Bits() | kView_InvalidOnActivate,
        binding.Bits() | kBind_PortCoordinates, id)
    , fInsets(insets)
    , fFont(font)
{
}

CSystemControl::CSystemControl(CView& parent, CJorvane& layout, const CRectL& insets)
    : CSystemControl(parent, layout, insets, KivControlFont(layout))
{
}

CSystemControl::CSystemControl(CView& parent, CJorvane& layout, const CRectL& insets, const CFont& font)
    : CPane(parent, layout, Grown(KivFrame(layout, &parent), insets),
        KivViewOptions(layout, {}, kView_InvalidOnActivate),
        KivViewBinding(layout, {}, kBind_PortCoordinates), KivViewID(layout, {}))
    , fInsets(insets)
    , fFont(font)
{
}

CSystemControl::~CSystemControl()
{
    DestructPane();
}

void CSystemControl::DestructPane() noexcept
{
    DisposeControl();
    CPane::DestructPane();
}

void CSystemControl::InitializeControl(CRetained<platform::NSControl> control)
{
    fControl = std::move(control);
    fControl->setControlSize(
        IsSmallControlFont(fFont) ? platform::NSControlSize::Small : platform::NSControlSize::Regular);
    fControl->setFont(fFont.GetOSFont());
    PlaceControl();
}

void CSystemControl::DisposeControl()
{
    if (!fControl)
        return;
    fControl->setAction({});
    fControl->removeFromSuperview();
    fControl = {};
}

void CSystemControl::FixupSystemControls()
{
    CPane::FixupSystemControls();
    PlaceControl();
}

CRectL CSystemControl::GetControlFrame() const
{
    CRectL frame = GetBounds();
    frame.Inset(fInsets);
    frame.right = std::max(frame.left, frame.right);
    frame.bottom = std::max(frame.top, frame.bottom);
    return frame;
}

void CSystemControl::PlaceControl()
{
    if (!fControl)
        return;
    const platform::NSRect oldFrame = fControl->frame();
    const bool wasHidden = fControl->isHidden();
    const CRectL frame = GetControlFrame();
    PlaceNativeView(*fControl.Get(), *this, frame);
    if (fControl->isHidden() != wasHidden || fControl->frame() != oldFrame)
        fControl->setNeedsDisplay(true);
}

CRectL CSystemControl::GetEnclosureView() const
{
    CRectL rect = CPane::GetEnclosureView();
    rect.Inset(fInsets);
    return rect;
}

void CSystemControl::SetTitle(const CString& title)
{
    if (!fControl)
        return;
    CString shown = title;
    shown.ConvertZString();
    if (shown == fTitle)
        return;
    fTitle = shown;
    fControl->setTitle(std::string(fTitle.View()));
    if (IsVisible())
        InvalidateContent();
}

CString CSystemControl::Title() const
{
    CString title;
    if (fControl)
        title.AssignUTF8(fControl->title());
    return title;
}

void CSystemControl::InvalidateContent()
{
    if (fControl)
        fControl->setNeedsDisplay(true);
    else
        CPane::InvalidateContent();
}

void CSystemControl::InvalidateContent(const CRegion& region)
{
    if (fControl)
        fControl->setNeedsDisplay(true);
    else
        CPane::InvalidateContent(region);
}

void CSystemControl::UpdateContent()
{
    if (fControl)
        fControl->setNeedsDisplay(true);
    else
        CPane::UpdateContent();
}

void CSystemControl::Draw(const CViewState& state)
{
    PaintBehind(state);
    DrawControl();
}

void CSystemControl::DrawControl()
{
    // When the window draws itself, the platform draws the control after the content view.
    const CWindow* window = GetWindow();
    if (fControl && window && !window->IsDrawing())
        fControl->displayIfNeededIgnoringOpacity();
}

void CSystemControl::SetCursor(const CMouseState&)
{
    ArrowCursor()->Set();
}

void CSystemControl::DoHide()
{
    if (fControl)
        fControl->setHidden(true);
    CPane::DoHide();
}

void CSystemControl::DoEnable()
{
    CPane::DoEnable();
    if (fControl)
        fControl->setEnabled(true);
}

void CSystemControl::DoDisable()
{
    if (fControl)
        fControl->setEnabled(false);
    CPane::DoDisable();
}

void CSystemControl::DoActivate()
{
    CPane::DoActivate();
    if (fControl && IsAble())
        fControl->setEnabled(true);
}

void CSystemControl::DoDeactivate()
{
    if (fControl)
        fControl->setEnabled(false);
    CPane::DoDeactivate();
}

THandlerStatus CSystemControl::HandleControlDraw(const CViewState&)
{
    if (CSystemPort* port = GetDrawPort()) {
        ApplyEraser();
        port->DefaultDrawState();
    }
    return kEventNotHandled;
}

THandlerStatus CSystemControl::HandleControlClick(const THandlerInfo& info)
{
    CSystemPort* port = GetDrawPort();
    if (!port || !IsVisible() || !SupportsMouseEvents())
        return kEventHandled;
    const CMouseClick click(info.event, kMsg_MouseDown);
    CPointL where = click.Where();
    GlobalToLocal(where);
    const CSaveGraphicsPort saved(*port);
    Orient();
    ClipView();
    ClickView(click.At(where));
    return kEventHandled;
}

} // namespace Teskar
