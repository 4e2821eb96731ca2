/*
 * Keeps the radio buttons among the pane's children mutually exclusive, and moves the focus
 * between its buttons. The command of a clicked radio button arrives in `HandleCommand`,
 * `HandleButton` then switches the others off and reports the change, and the command travels on
 * to the base class. The station isn't stored but read from the buttons whenever it is needed.
 */
#include "controls/buttons/CGroupPane.h"

#include "app/CCommandMessage.h"
#include "app/CValueMessage.h"
#include "layout/CViewBuilder.h"
#include "views/ViewIds.h"

namespace Teskar {

namespace {

const CPaneBuilder<CGroupPane> gGroupPaneBuilder("CGroupPane");

} // namespace

// Visits direct children only, and passes each one both as a control, for its id and value, and as
// a pane, for its focus.
template <typename Visit> void CGroupPane::ForEachRadioButton(Visit visit) const
{
    ForEachChild([&](CPane* child) {
        auto* button = dynamic_cast<CButtonControl*>(child);
        if (button && button->IsRadioKind())
            visit(*button, *child);
    });
}

CObjID CGroupPane::GetStation() const
{
    CObjID station;
    ForEachRadioButton([&](const CButtonControl& button, CPane&) {
        // If several buttons are on, the first child wins.
        if (station == kID_NULL && button.IsOn())
            station = button.ID();
    });
    return station;
}

void CGroupPane::SetStation(CObjID id)
{
    ForEachRadioButton([=](CButtonControl& button, CPane& pane) {
        const bool isStation = button.ID() == id;
        // A button that isn't the station must not keep the focus. An id that no button has turns
        // all of them off.
        if (!isStation && pane.IsBullseye())
            pane.RetireBullseye(kForce);
        button.Set(isStation);
    });
}

void CGroupPane::HandleButton(CButtonControl& pressed)
{
    CObjID old;
    CObjID current;
    ForEachRadioButton([&](CButtonControl& button, CPane&) {
        // A button in the middle of its action may be on because of this very click, so it can't
        // count as the old station.
        if (button.IsOn() && !button.IsPerformingAction())
            old = button.ID();
        if (&button == &pressed)
            current = button.ID();
        button.Set(&button == &pressed);
    });
    InvalidateView();
    // With button 10 on and 11 clicked, this reports 11 as new and 10 as old. Clicking the current
    // station again sends nothing, nor does a click when no other button was on.
    if (current != old && old != kID_NULL)
        SendValue(CValMsg<CObjID>(this, ID(), kValue_Changed, current, old, old));
}

bool CGroupPane::HandleCommand(const CCommandMessage& message)
{
    // A pane that is being disposed of no longer counts as a button.
    if (message.ID() != kMsg_DisposePane) {
        auto* button = dynamic_cast<CButtonControl*>(message.Sender());
        // Only a command that carries the button's own id counts as its click.
        if (button && button->IsRadioKind() && button->ID() == message.ID())
            HandleButton(*button);
    }
    // Whoever was notified of the new station may have closed the window.
    return !GetWindow() || CFramePane::HandleCommand(message);
}

CPane* CGroupPane::FirstButtonStop() const
{
    return FindButtonStop(0, ETabDirection::Forward);
}

CPane* CGroupPane::LastButtonStop() const
{
    // Without children this wraps to the largest index, so the search ends at once with null.
    return FindButtonStop(ChildCount() - 1, ETabDirection::Backward);
}

CPane* CGroupPane::NextButtonStop(const CPane* from, ETabDirection direction) const
{
    const bool isForward = direction == ETabDirection::Forward;
    const uint32_t index = GetChildIndex(from);
    CPane* next
        = index < ChildCount() ? FindButtonStop(isForward ? index + 1 : index - 1, direction) : nullptr;
    // With three children, going forward from index 2 starts at 3, finds nothing and continues
    // with the first stop. A pane that isn't a child leads there too, or to the last stop when
    // going backward.
    return next ? next : isForward ? FirstButtonStop() : LastButtonStop();
}

/// Going backward from 0, the index wraps around and ends the loop.
CPane* CGroupPane::FindButtonStop(uint32_t from, ETabDirection direction) const
{
    if (!CanTarget())
        return nullptr;
    const uint32_t step = direction == ETabDirection::Forward ? 1 : uint32_t(-1);
    for (uint32_t index = from; index < ChildCount(); index += step) {
        CPane* child = GetChild(index);
        // Any kind of button can be a stop here, not just radio buttons.
        if (dynamic_cast<CButtonControl*>(child) && child->CanBullseye())
            return child;
    }
    return nullptr;
}

} // namespace Teskar
