/*
 * Shows an arrow cursor over the box and reports a click on it as a begin command followed at once
 * by an end command, if the window can be resized.
 */
#include "views/panes/CSizeBox.h"

#include "app/CCommandMessage.h"
#include "app/CCursor.h"
#include "views/ViewIds.h"
#include "views/windows/CWindow.h"

namespace Teskar {

CSizeBox::CSizeBox(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
    CObjID id, bool liveResize, bool isFiller)
    : CPane(parent, frame, options.Bits() | kView_InvalidOnActivate, binding, id)
    , fResizesLive(liveResize)
    , fIsFiller(isFiller)
{
}

bool CSizeBox::CanResize() const
{
    const CWindow* const window = GetWindow();
    return window && !window->IsFullScreen() && IsActive() && IsAble();
}

void CSizeBox::SetCursor(const CMouseState&)
{
    ArrowCursor()->Set();
}

void CSizeBox::Click(const CMouseClick&)
{
    // A missing window, full screen mode or an inactive or disabled box also makes the click do
    // nothing.
    if (fIsFiller || !CanResize())
        return;
    SendCommand(CCommandMessage(this, kMsg_SizeBoxBegin));
    SendCommand(CCommandMessage(this, kMsg_SizeBoxEnd));
}

} // namespace Teskar
