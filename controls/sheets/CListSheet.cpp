#include "controls/sheets/CListSheet.h"

#include "app/CCursor.h"
#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/DisposeLater.h"
#include "controls/menus/OpenMenu.h"
#include "graphics/CBrush.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

const CPaneBuilder<CListSheet> gListSheetBuilder("CListSheet");

} // namespace

struct CListSheet::CHit {
    CListSheetSlot* row = nullptr;
    /// Relative to the row
    CPointL at;
};

CListSheet::CListSheet(
    CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id)
    : CSheet(parent, frame, options, binding, 0, 0, id)
{
}

CListSheet::CListSheet(CView& parent, CJorvane& layout)
    : CSheet(parent, layout)
{
}

CListSheet::~CListSheet()
{
    // An open edit field now sends its last messages, which rows must no longer receive.
    fSelected = fRollover = fContext = fClicked = nullptr;
    DestructPane();
}

void CListSheet::InitializeView()
{
    CSheet::InitializeView();
    GetRoot().SetOpen(true);
    UpdateSheet(ERepaint::Later);
}

// The tree

std::unique_ptr<CListSheetRoot> CListSheet::MakeRoot()
{
    return std::make_unique<CListSheetRoot>(*this);
}

CListSheetRoot& CListSheet::GetRoot()
{
    if (!fRoot)
        fRoot = MakeRoot();
    return *fRoot;
}

void CListSheet::VoidSlot(CListSheetSlot& row)
{
    for (CListSheetSlot** held : { &fSelected, &fRollover, &fContext, &fClicked }) {
        if (*held == &row)
            *held = nullptr;
    }
    if (!fRollover)
        fRolloverPart = 0;
}

void CListSheet::UpdateSheet(ERepaint when)
{
    if (fHasSize)
        return;
    const CPointL size = GetRoot().GetContentSize();
    SetBounds({ 0, 0, size.y > 0 ? size.x : 0, size.y }, ERepaint::Later);
    fHasSize = true;
    RedrawView(when);
}

bool CListSheet::UpdateNodeChildren(CListSheetNode& node, ERepaint when)
{
    if (!node.UpdateChildren())
        return false;
    UpdateSheet(when);
    return true;
}

bool CListSheet::RefreshNodeChildren(CListSheetNode& node, ERepaint when)
{
    if (fSelected && fSelected->PathContains(node))
        SelectNone(when);
    if (!node.RefreshChildren())
        return false;
    UpdateSheet(when);
    return true;
}

void CListSheet::SetNodeOpen(CListSheetNode& node, bool open, ERepaint when)
{
    if (node.IsOpen() == open)
        return;
    node.SetOpen(open);
    UpdateSheet(when);
    ScrollTreeIntoView(node, true);
}

void CListSheet::SetChildrenOpen(CListSheetNode& node, bool open, ERepaint when)
{
    node.UpdateChildren();
    for (uint32_t index = 0; index < node.GetChildCount(); ++index) {
        if (CListSheetNode* const child = node.GetChildByIndex(index)->AsNode())
            child->SetOpen(open);
    }
    UpdateSheet(when);
}

// The selection

bool CListSheet::SetSelectedSlot(CListSheetSlot* row, ERepaint when)
{
    if (row == fSelected)
        return false;
    const auto show = [=, this](CListSheetSlot* changed, bool isSelected) {
        if (!changed)
            return;
        changed->SetSelected(isSelected);
        CListSheetNode* const node = changed->AsNode();
        if (node && node->AutoSelectChildren())
            RedrawTree(*node, when);
        else
            RedrawSlot(*changed, when);
    };
    CListSheetSlot* const previous = std::exchange(fSelected, row);
    show(previous, false);
    show(row, true);
    SelectionChanged(when);
    return true;
}

void CListSheet::RevealSlot(CListSheetSlot& row, CFlags<uint32_t> how)
{
    const CEventScope event;
    if (how.Has(kReveal_Select)) {
        SetSelectedSlot(&row, ERepaint::Later);
        // Whatever responds to the change may have removed the row, or selected another one.
        if (fSelected != &row)
            return;
    }
    if (CListSheetNode* const node = how.Has(kReveal_Open) ? row.AsNode() : nullptr)
        node->SetOpen(true);
    if (!row.IsExposed())
        row.Expose();
    UpdateSheet(ERepaint::Later);
    if (how.Has(kReveal_Update) && IsVisible())
        UpdateView();
    if (how.Has(kReveal_Scroll))
        ScrollSlotIntoView(row, false);
}

void CListSheet::ScrollToPart(const std::optional<CRectL>& rect, bool onlyExpose)
{
    if (!rect)
        return;
    if (!onlyExpose) {
        ScrollToRect(*rect);
        return;
    }
    // Rows span the full width of the content, so this only scrolls vertically. If not all of them fit into
    // the view, the first ones are shown.
    const CRectL& view = GetView();
    ScrollMinToExpose({ view.left, rect->top, view.right, std::min(rect->bottom, rect->top + view.Height()) },
        EExpose::Whole);
}

void CListSheet::ScrollSlotIntoView(CListSheetSlot& row, bool onlyExpose)
{
    ScrollToPart(row.GetSlotRect(), onlyExpose);
}

void CListSheet::ScrollTreeIntoView(CListSheetNode& node, bool onlyExpose)
{
    ScrollToPart(node.GetTotalRect(), onlyExpose);
}

void CListSheet::GetScrollEnd(CPointL& end) const
{
    end = { GetScrollPosition().x, GetScrollMax().y };
}

CListSheetSlot* CListSheet::GetSlotByLocation(const CPointL& point, int32_t* top)
{
    int32_t y = GetBounds().top;
    CListSheetSlot* const row = GetRoot().IsOpen() ? GetRoot().FindContents(point.y, y) : nullptr;
    if (top)
        *top = y;
    return row;
}

// Drawing

void CListSheet::RedrawRect(const std::optional<CRectL>& rect, ERepaint when)
{
    CRectL shown;
    if (rect && CRectL::_Intersect(*rect, GetView(), shown))
        RedrawView(CRegion(shown), when);
}

void CListSheet::RedrawSlot(CListSheetSlot& row, ERepaint when)
{
    if (IsVisible())
        RedrawRect(row.GetSlotRect(), when);
}

void CListSheet::RedrawTree(CListSheetNode& node, ERepaint when)
{
    if (IsVisible())
        RedrawRect(node.GetTotalRect(), when);
}

void CListSheet::Draw(const CViewState& state)
{
    CRegion rest = state.GetDrawArea();
    const CRectL area = state.GetDrawBounds();
    if (GetRoot().IsOpen())
        GetRoot().DrawContents(rest, area.top, area.bottom, GetBounds().top, 0);
    if (!rest.IsEmpty())
        DrawSheetBackground(rest);
}

void CListSheet::DrawSheetBackground(const CRegion& region)
{
    GetDrawPort()->EraseRegion(region, GetEraser());
}

void CListSheet::EraseSlot(CListSheetSlot&, const CRegion&, const CRectL& rect, int32_t)
{
    GetDrawPort()->EraseRect(rect, GetEraser());
}

// The mouse

CListSheet::CHit CListSheet::FindUsable(const CPointL& point)
{
    if (!IsAble() || !IsActive())
        return {};
    int32_t top = 0;
    CListSheetSlot* const row = GetSlotByLocation(point, &top);
    return { row, { point.x - GetBounds().left, point.y - top } };
}

void CListSheet::SetRolloverSlot(CListSheetSlot* row, int32_t part, ERepaint when)
{
    if (row == fRollover && part == fRolloverPart)
        return;
    CListSheetSlot* const previous = std::exchange(fRollover, row);
    fRolloverPart = part;
    if (previous && previous != row)
        RedrawSlot(*previous, when);
    if (row)
        RedrawSlot(*row, when);
}

void CListSheet::HandleRollover(const CMouseState& state)
{
    const CHit hit = FindUsable(state.Where());
    int32_t part = 0;
    if (hit.row && hit.row->RolloverTest(hit.at, part))
        SetRolloverSlot(hit.row, part, ERepaint::Now);
    else
        SetRolloverSlot(nullptr, 0, ERepaint::Now);
}

void CListSheet::MouseLeave()
{
    SetRolloverSlot(nullptr, 0, ERepaint::Now);
}

void CListSheet::SetCursor(const CMouseState& state)
{
    int32_t top = 0;
    if (CListSheetSlot* const row = GetSlotByLocation(state.Where(), &top))
        row->SetSlotCursor(state, state.Where() - CPointL(GetBounds().left, top));
    else
        SetNothingCursor(state);
}

void CListSheet::SetContextualCursor(const CMouseState& state)
{
    int32_t top = 0;
    if (CListSheetSlot* const row = GetSlotByLocation(state.Where(), &top))
        row->SetSlotContextCursor(state, state.Where() - CPointL(GetBounds().left, top));
    else
        SetNothingContextCursor(state);
}

void CListSheet::SetSheetSlotCursor(CListSheetSlot&, const CMouseState&, const CPointL&)
{
    ArrowCursor()->Set();
}

void CListSheet::SetSheetSlotContextCursor(CListSheetSlot& row, const CMouseState& state, const CPointL& at)
{
    bool selectsFirst = false;
    if (row.GetSlotContextMenu(selectsFirst))
        ContextualCursor()->Set();
    else
        row.SetSlotCursor(state, at);
}

void CListSheet::Click(const CMouseClick& click)
{
    const CHit hit = FindUsable(click.Where());
    fClicked = hit.row;
    if (hit.row)
        hit.row->ClickSlot(click, hit.at);
    else if (IsAble() && IsActive())
        ClickNothing(click);
}

bool CListSheet::MultiClick(const CMouseClick& click, uint32_t count)
{
    const CHit hit = FindUsable(click.Where());
    if (std::exchange(fClicked, hit.row) == hit.row && hit.row)
        return hit.row->MultiClickSlot(click, count, hit.at);
    // Clicks on different rows don't count as a double click.
    if (hit.row)
        ResetMultiClick();
    return false;
}

void CListSheet::ClickNothing(const CMouseClick&)
{
    SelectNone(ERepaint::Now);
}

void CListSheet::ClickSheetSlot(CListSheetSlot& row, const CMouseClick&, const CPointL&)
{
    SetSelectedSlot(&row, ERepaint::Now);
}

bool CListSheet::MultiClickSheetSlot(CListSheetSlot& row, const CMouseClick&, uint32_t count, const CPointL&)
{
    CListSheetNode* const node = row.AsNode();
    if (count < 2 || !node)
        return false;
    ToggleNode(*node, ERepaint::Now);
    return true;
}

void CListSheet::ClickContextual(const CMouseClick& click)
{
    fClicked = nullptr;
    const CHit hit = FindUsable(click.Where());
    if (hit.row)
        hit.row->ClickSlotContext(click, hit.at);
    else if (IsAble() && IsActive())
        ClickNothingContext(click);
}

void CListSheet::ClickSheetSlotContext(CListSheetSlot& row, const CMouseClick& click, const CPointL& at)
{
    bool selectsFirst = false;
    CMenu* const menu = row.GetSlotContextMenu(selectsFirst);
    if (!menu) {
        row.ClickSlot(click, at);
        return;
    }
    if (selectsFirst)
        SetSelectedSlot(&row, ERepaint::Now);
    ClickContextMenu(click, *menu, row);
}

void CListSheet::PositionSheetSlotContextMenu(CListSheetSlot&, CPointL& at)
{
    at.x += kMenuDistance;
}

void CListSheet::ClickContextMenu(const CMouseClick& click, CMenu& menu, CListSheetSlot& row)
{
    CPointL at = click.Where();
    row.PositionSlotContextMenu(at);
    OpenContextMenu(menu, *this, *this, at, click, [&](bool isOpen) {
        if (isOpen)
            fContext = &row;
        // The row may have been removed by the time the menu closes; `fContext` is null then.
        if (CListSheetSlot* const held = isOpen ? &row : std::exchange(fContext, nullptr))
            RedrawSlot(*held, ERepaint::Now);
    });
}

// Messages and keys

template <typename Message>
bool CListSheet::OfferToRows(const Message& message, bool (CListSheetSlot::*handle)(const Message&))
{
    return (fContext && (fContext->*handle)(message)) || (fSelected && (fSelected->*handle)(message));
}

bool CListSheet::HandleMenu(const CMenuMessage& message)
{
    return OfferToRows(message, &CListSheetSlot::HandleMenu) || HandleSheetMenu(message)
        || CSheet::HandleMenu(message);
}

bool CListSheet::HandleCommand(const CCommandMessage& message)
{
    return OfferToRows(message, &CListSheetSlot::HandleCommand) || HandleSheetCommand(message)
        || CSheet::HandleCommand(message);
}

bool CListSheet::HandleValue(const CValueMessage& message)
{
    return OfferToRows(message, &CListSheetSlot::HandleValue) || HandleSheetValue(message)
        || CSheet::HandleValue(message);
}

bool CListSheet::HandleKeyboard(const CKeyboardMessage& message)
{
    const bool isUsable = IsVisible() && IsActive() && IsAble();
    return (isUsable
               && (OfferToRows(message, &CListSheetSlot::HandleKeyboard) || HandleSheetKeyboard(message)))
        || CSheet::HandleKeyboard(message);
}

bool CListSheet::HandleSheetKeyboard(const CKeyboardMessage& message)
{
    return HandleKeyNavigation(message) || CSheet::HandleSheetKeyboard(message);
}

bool CListSheet::HandleKeyNavigation(const CKeyboardMessage& message)
{
    if (message.MatchesKey(kKey_Down)) {
        NavigateDown();
        return true;
    }
    if (message.MatchesKey(kKey_Up)) {
        NavigateUp();
        return true;
    }
    const bool opens = message.MatchesKeyCommand(kKey_Right, CKeyboardMod::kCommand, false);
    if (!opens && !message.MatchesKeyCommand(kKey_Left, CKeyboardMod::kCommand, false))
        return false;
    CListSheetNode* const node = fSelected ? fSelected->AsNode() : nullptr;
    if (node && opens)
        node->UpdateChildren();
    if (node && (!opens || node->HasChildren()))
        SetNodeOpen(*node, opens, ERepaint::Later);
    return true;
}

void CListSheet::GoTo(CListSheetSlot* row)
{
    if (row && !row->AsRoot())
        RevealSlot(*row, kReveal_Scroll | kReveal_Select);
}

void CListSheet::NavigateToTop()
{
    GetRoot().UpdateChildren();
    GoTo(GetRoot().GetChildByIndex(0));
}

void CListSheet::NavigateToBottom()
{
    GetRoot().UpdateChildren();
    GoTo(GetRoot().LastSeen());
}

void CListSheet::NavigateDown()
{
    if (fSelected)
        GoTo(fSelected->GetNeighborBelow(kNeighbor_Seen));
    else
        NavigateToTop();
}

void CListSheet::NavigateUp()
{
    if (fSelected)
        GoTo(fSelected->GetNeighborAbove(kNeighbor_Seen));
    else
        NavigateToBottom();
}

} // namespace Teskar
