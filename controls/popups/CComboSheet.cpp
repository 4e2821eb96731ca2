#include "controls/popups/CComboSheet.h"

#include "app/CKeyboard.h"
#include "app/CKeyboardMessage.h"
#include "app/DisposeLater.h"
#include "controls/popups/CComboBox.h"
#include "controls/popups/CComboPopdown.h"
#include "graphics/CBrush.h"
#include "graphics/CSystemPort.h"
#include "views/tracking/CViewTracker.h"

#include <algorithm>

namespace Teskar {

CComboSheet::CComboSheet(CComboBox& comboBox, CComboPopdown& popdown, CView& parent, const CRectL& frame)
    : CCellSheet(parent, frame, kView_Bullseye, kBind_Sizeable | kBind_YScrollable | kBind_LimitTopLeft,
        kComboPopdown_Sheet,
        { .count = 0,
            .size = comboBox.GetItemRect().Size(),
            .spacing = {},
            .margin = {},
            .options = kCellSheet_OneDimension })
    , fComboBox(comboBox)
    , fPopdown(popdown)
    , fOpeningStation(comboBox.GetStation())
    , fOpeningText(comboBox.GetString())
    , fTrackStation(fOpeningStation)
    , fStation(fOpeningStation)
{
}

void CComboSheet::InitializeView()
{
    CCellSheet::InitializeView();
    ShowRow(fStation);
}

int32_t CComboSheet::BuildCells()
{
    return int32_t(fComboBox.ItemCount());
}

void CComboSheet::DrawSheetCell(int32_t index, const CRectL& cell, const CRectL&, CSheetRegions& regions)
{
    const auto position = uint32_t(index + 1);
    if (const CComboItem* const item = fComboBox.GetItemByPosition(position))
        item->Draw(fComboBox, this, cell, GetEraser(), position == fComboBox.GetStation());
    else
        GetDrawPort()->EraseRect(cell, GetEraser());
    regions.rest -= CRegion(cell);
}

void CComboSheet::ChangeStation(uint32_t position, EPointer pointer)
{
    if (position != fStation) {
        fComboBox.SetStation(position, ERepaint::Now);
        // Otherwise, typed text that isn't an entry would be lost.
        if (position == 0)
            fComboBox.SetString(fOpeningText);
        const uint32_t old = std::exchange(fStation, position);
        RedrawRow(old);
        RedrawRow(position);
        if (pointer == EPointer::Keys)
            ShowRow(position);
        fComboBox.StationChanged(fOpeningStation, old, position, EChoice::Tracking,
            pointer == EPointer::Keys ? EDelivery::Posted : EDelivery::Now);
    } else if (pointer == EPointer::Keys) {
        ShowRow(position);
    }
}

void CComboSheet::Click(const CMouseClick& click)
{
    if (!IsAble() || !IsActive())
        return;
    const CEventScope event;
    CViewTracker(this, kTrack_AutoScrollY).TrackView(click);
    if (fWasEntered)
        fPopdown.Close();
}

bool CComboSheet::TrackBegin(CViewTracker& tracker)
{
    fTrackStation = fStation = fComboBox.GetStation();
    TrackList(tracker.OriginalClick());
    return true;
}

bool CComboSheet::TrackChange(CViewTracker& tracker, bool, bool)
{
    TrackList(tracker.CurrentState());
    return true;
}

void CComboSheet::TrackList(const CMouseState& state)
{
    fWasEntered = fWasEntered || GetView().ContainsPixel(state.Where());
    uint32_t target = fTrackStation;
    if (fWasEntered) {
        const std::optional<int32_t> index = GetCellByLocation(state.Where());
        if (index && fComboBox.IsItemSelectable(uint32_t(*index + 1)))
            target = uint32_t(*index + 1);
    }
    ChangeStation(target, EPointer::Mouse);
}

void CComboSheet::TrackEnd(CViewTracker&, bool)
{
    ReportChoice();
}

/// The only message for supervisors that ignore tracking and just want the final choice.
void CComboSheet::ReportChoice()
{
    fComboBox.StationChanged(fOpeningStation, fOpeningStation, fStation, EChoice::Made, EDelivery::Posted);
}

bool CComboSheet::IsAutoScrollLocation(const CPointL& point, const CTracker&) const
{
    return fWasEntered && !GetView().ContainsPixel(point);
}

bool CComboSheet::NudgeStation(uint32_t target, bool backward)
{
    if (fComboBox.ConfirmNudgePosition(target, backward))
        ChangeStation(target, EPointer::Keys);
    return true;
}

bool CComboSheet::HandleKeyboard(const CKeyboardMessage& message)
{
    if (IsVisible() && IsActive() && IsAble()) {
        const CEventScope event;
        if (message.MatchesKey(kKey_Up))
            return NudgeStation(std::max(fStation, 2u) - 1, true);
        if (message.MatchesKey(kKey_Down))
            return NudgeStation(fStation + 1, false);
        if (message.MatchesKey(kKey_Home))
            return NudgeStation(1, false);
        if (message.MatchesKey(kKey_End))
            return NudgeStation(fComboBox.ItemCount(), true);
        if (message.IsOK() || message.IsCancel()) {
            if (message.IsOK())
                ReportChoice();
            else
                ChangeStation(fOpeningStation, EPointer::Keys);
            fPopdown.Close();
            return true;
        }
    }
    // `CCellSheet` uses the keys for its selection, so it is skipped.
    return CView::HandleKeyboard(message);
}

} // namespace Teskar
