#include "views/panes/CFrameInsert.h"

#include "graphics/CBrush.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CSystemPort.h"
#include "views/CViewState.h"
#include "views/panes/CFramePane.h"

#include <algorithm>

namespace Teskar {

namespace {

/// The gap between the line and the children.
constexpr int32_t kGap = 2;

} // namespace

CFrameInsert::CFrameInsert(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, ESide side)
    : CPane(parent, frame, options.Bits() | kView_Target, binding, id)
{
    SetParentFrameInset(side);
}

void CFrameInsert::SetParentFrameInset(ESide side)
{
    auto* const frame = dynamic_cast<CFramePane*>(GetParent());
    if (!frame)
        return;
    CRectL insets = frame->GetInset();
    const CPointL size = GetBounds().Size();
    switch (side) {
    case ESide::Left:
        insets.left = std::max(insets.left, size.x);
        break;
    case ESide::Top:
        insets.top = std::max(insets.top, size.y);
        break;
    case ESide::Right:
        insets.right = std::max(insets.right, size.x);
        break;
    case ESide::Bottom:
        insets.bottom = std::max(insets.bottom, size.y);
        break;
    }
    frame->SetInset(insets);
}

void CFrameInsert::GetInsertRegions(CRegion& own, CRegion& children) const
{
    const CRegion view(GetView());
    children.SetEmpty();
    for (const CPane* child : Children()) {
        if (!child->IsVisible())
            continue;
        CRectL around = child->GetPaneBounds();
        child->LocalToEnclosure(around);
        around.Inset(-kGap);
        children += CRegion(around);
    }
    children &= view;
    own = view;
    own -= children;
}

CBrush CFrameInsert::GetEraser(CPointL* origin) const
{
    const CView* const behind = GetParent() ? GetParent()->GetParent() : nullptr;
    if (!behind)
        return CPane::GetEraser(origin);
    const CBrush eraser = behind->GetEraser(origin);
    if (origin)
        *origin = *origin - GetParent()->LocalToEnclosureOffset() - LocalToEnclosureOffset();
    return eraser;
}

void CFrameInsert::Draw(const CViewState& state)
{
    CRegion own;
    CRegion children;
    GetInsertRegions(own, children);
    const CRegion withLine = own & state.GetDrawArea();
    if (!withLine.IsEmpty())
        PaintBehind(CViewState(state, withLine));
    CRegion withoutLine = children & state.GetDrawArea();
    auto* const parent = dynamic_cast<CPane*>(GetParent());
    if (withoutLine.IsEmpty() || !parent)
        return;
    // The children are drawn on the background of the frame pane's parent.
    CSystemPort& port = *state.GetDrawPort();
    const CSaveGraphicsPort saved(port);
    LocalToEnclosure(withoutLine);
    port.AddOrigin(LocalToEnclosureOffset());
    port.SetClipRegion(withoutLine);
    parent->PaintBehind(CViewState(state, withoutLine));
}

} // namespace Teskar
