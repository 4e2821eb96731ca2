#include "app/CCursor.h"
#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/CValueMessage.h"
#include "app/DisposeLater.h"
#include "controls/menus/OpenMenu.h"
#include "controls/sheets/CCellSheet.h"
#include "controls/sheets/CCellSheetItem.h"

namespace Teskar {

namespace {

constexpr uint32_t kCommandKeys = CKeyboardMod::kCommand | CKeyboardMod::kOption | CKeyboardMod::kControl;

} // namespace

CPointL CCellSheet::InCell(const CPointL& point, int32_t index) const
{
    return point - GetCellRect(IndexToCell(index)).TopLeft();
}

void CCellSheet::SetRolloverCell(int32_t index, int32_t part, ERepaint when)
{
    if (index == fRolloverCell && part == fRolloverPart)
        return;
    const int32_t previous = std::exchange(fRolloverCell, index);
    fRolloverPart = part;
    if (previous != index)
        RedrawCell(previous, when);
    RedrawCell(index, when);
}

bool CCellSheet::TestCellRollover(int32_t, const CPointL&, int32_t& part)
{
    part = 0;
    return true;
}

void CCellSheet::HandleRollover(const CMouseState& state)
{
    const std::optional<int32_t> index
        = IsAble() && IsActive() ? GetCellByLocation(state.Where()) : std::nullopt;
    int32_t part = 0;
    bool isOver = false;
    if (index) {
        const CPointL at = InCell(state.Where(), *index);
        CCellSheetItem* const item = GetCellItem(*index);
        isOver = item ? item->TestRollover(*index, at, part) : TestCellRollover(*index, at, part);
    }
    SetRolloverCell(isOver ? *index : -1, isOver ? part : 0, ERepaint::Now);
}

void CCellSheet::MouseLeave()
{
    SetRolloverCell(-1, 0, ERepaint::Now);
}

void CCellSheet::SetCursor(const CMouseState& state)
{
    const std::optional<int32_t> index = GetCellByLocation(state.Where());
    CCellSheetItem* const item = index ? GetCellItem(*index) : nullptr;
    if (item)
        item->SetCellCursor(state, *index, InCell(state.Where(), *index));
    else if (index)
        SetSheetCellCursor(state, *index, InCell(state.Where(), *index));
    else
        SetNothingCursor(state);
}

void CCellSheet::SetContextualCursor(const CMouseState& state)
{
    const std::optional<int32_t> index = GetCellByLocation(state.Where());
    CCellSheetItem* const item = index ? GetCellItem(*index) : nullptr;
    if (item)
        item->SetCellContextCursor(state, *index, InCell(state.Where(), *index));
    else if (index)
        SetSheetCellContextCursor(state, *index, InCell(state.Where(), *index));
    else
        SetNothingContextCursor(state);
}

void CCellSheet::SetSheetCellCursor(const CMouseState&, int32_t, const CPointL&)
{
    ArrowCursor()->Set();
}

void CCellSheet::SetSheetCellContextCursor(const CMouseState& state, int32_t index, const CPointL& at)
{
    bool selectsFirst = false;
    CCellSheetItem* const item = GetCellItem(index);
    if (item ? item->GetCellContextMenu(index, at, selectsFirst)
             : GetSheetCellContextMenu(index, at, selectsFirst))
        ContextualCursor()->Set();
    else if (item)
        item->SetCellCursor(state, index, at);
    else
        SetSheetCellCursor(state, index, at);
}

void CCellSheet::Click(const CMouseClick& click)
{
    const std::optional<int32_t> index
        = IsAble() && IsActive() ? GetCellByLocation(click.Where()) : std::nullopt;
    if (!index) {
        fLastClickedCell = -1;
        if (IsAble() && IsActive())
            ClickNothing(click);
        return;
    }
    if (fLastClickedCell != *index) {
        // Clicks on different cells don't count as a double click.
        fLastClickedCell = *index;
        SetFirstClick(click);
    }
    const CPointL at = InCell(click.Where(), *index);
    if (CCellSheetItem* const item = GetCellItem(*index))
        item->ClickCell(click, *index, at);
    else
        ClickSheetCell(click, *index, at);
}

bool CCellSheet::MultiClick(const CMouseClick& click, uint32_t count)
{
    const std::optional<int32_t> index
        = IsAble() && IsActive() ? GetCellByLocation(click.Where()) : std::nullopt;
    const int32_t previous = std::exchange(fLastClickedCell, index.value_or(-1));
    if (!index)
        return false;
    if (previous != *index) {
        ResetMultiClick();
        return false;
    }
    const CPointL at = InCell(click.Where(), *index);
    CCellSheetItem* const item = GetCellItem(*index);
    return item ? item->MultiClickCell(click, count, *index, at)
                : MultiClickSheetCell(click, count, *index, at);
}

void CCellSheet::ClickNothing(const CMouseClick&)
{
    if (fInfo.options.Has(kCellSheet_DeselectOutside))
        SelectNone(kValue_Changed, ERepaint::Now);
}

void CCellSheet::ClickSheetCell(const CMouseClick& click, int32_t index, const CPointL&)
{
    const bool isMulti = fInfo.options.Has(kCellSheet_MultiSelect);
    CFlags<uint32_t> how;
    how.Set(kSelect_Extend, isMulti && click.Mods().Shift());
    how.Set(
        kSelect_Add, isMulti && !fInfo.options.Has(kCellSheet_ContiguousSelect) && click.Mods().Command());
    SelectCell(index, how, kValue_Changed, ERepaint::Later);
}

void CCellSheet::ClickContextual(const CMouseClick& click)
{
    fLastClickedCell = -1;
    if (!IsAble() || !IsActive())
        return;
    const std::optional<int32_t> index = GetCellByLocation(click.Where());
    CCellSheetItem* const item = index ? GetCellItem(*index) : nullptr;
    if (item)
        item->ClickCellContext(click, *index, InCell(click.Where(), *index));
    else if (index)
        ClickSheetCellContext(click, *index, InCell(click.Where(), *index));
    else
        ClickNothingContext(click);
}

CMenu* CCellSheet::GetSheetCellContextMenu(int32_t, const CPointL&, bool&)
{
    return GetSheetContextMenu();
}

void CCellSheet::ClickSheetCellContext(const CMouseClick& click, int32_t index, const CPointL& at)
{
    bool selectsFirst = false;
    CCellSheetItem* const item = GetCellItem(index);
    CMenu* const menu = item ? item->GetCellContextMenu(index, at, selectsFirst)
                             : GetSheetCellContextMenu(index, at, selectsFirst);
    if (menu) {
        if (selectsFirst)
            SelectCell(index, kSelect_Only, kValue_Changed, ERepaint::Now);
        ClickContextMenu(click, *menu, index);
    } else if (item) {
        item->ClickCell(click, index, at);
    } else {
        ClickSheetCell(click, index, at);
    }
}

void CCellSheet::ClickContextMenu(const CMouseClick& click, CMenu& menu, int32_t index)
{
    const auto showOpen = [=, this](bool isOpen) {
        if (isOpen)
            fContextCell = index;
        // The cell's index may have changed while the menu was open.
        RedrawCell(isOpen ? index : std::exchange(fContextCell, -1), ERepaint::Now);
    };
    OpenContextMenu(menu, *this, *this, click.Where() + CPointL(kMenuDistance, 0), click, showOpen);
}

bool CCellSheet::HandleMenu(const CMenuMessage& message)
{
    CCellSheetItem* const item = ContextItem();
    return (item && item->HandleMenu(message)) || HandleSheetMenu(message) || CSheet::HandleMenu(message);
}

bool CCellSheet::HandleCommand(const CCommandMessage& message)
{
    CCellSheetItem* const item = ContextItem();
    return (item && item->HandleCommand(message)) || HandleSheetCommand(message)
        || CSheet::HandleCommand(message);
}

bool CCellSheet::HandleValue(const CValueMessage& message)
{
    CCellSheetItem* const item = ContextItem();
    return (item && item->HandleValue(message)) || HandleSheetValue(message) || CSheet::HandleValue(message);
}

bool CCellSheet::HandleKeyboard(const CKeyboardMessage& message)
{
    if (IsVisible() && IsActive() && IsAble()) {
        CCellSheetItem* const item = ContextItem();
        if ((item && item->HandleKeyboard(message)) || HandleSheetKeyboard(message))
            return true;
    }
    return CSheet::HandleKeyboard(message);
}

bool CCellSheet::HandleSheetKeyboard(const CKeyboardMessage& message)
{
    constexpr struct {
        uint32_t key;
        void (CCellSheet::*move)(bool extend);
    } kArrows[] = {
        { kKey_Right, &CCellSheet::SelectItemToRight },
        { kKey_Left, &CCellSheet::SelectItemToLeft },
        { kKey_Down, &CCellSheet::SelectItemBelow },
        { kKey_Up, &CCellSheet::SelectItemAbove },
    };
    const CKeyboardMod& held = message.Mods();
    if (!IsVisible() || !IsActive() || !IsAble() || IsEditFieldOpen() || (held.Bits() & kCommandKeys))
        return CSheet::HandleSheetKeyboard(message);
    for (const auto& arrow : kArrows) {
        if (message.MatchesKey(arrow.key)) {
            (this->*arrow.move)(held.Shift());
            return true;
        }
    }
    if (held.NotShift() && message.MatchesKey(kKey_Home)) {
        SelectFirstItem();
        return true;
    }
    if (held.NotShift() && message.MatchesKey(kKey_End)) {
        SelectLastItem();
        return true;
    }
    return CSheet::HandleSheetKeyboard(message);
}

} // namespace Teskar
