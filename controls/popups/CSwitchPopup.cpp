/*
 * Keeps the list of a popup in step with the pages of a CSwitchPane, which is looked up by its ID
 * on each use and not stored. InitializeView fills the list with the page titles and then takes
 * the station from the pane. After that, a choice made by the user goes through StationChanged to
 * the pane, while SetCaseID and SetCaseIndex change the pane first and then the station.
 */
#include "controls/popups/CSwitchPopup.h"

#include "layout/CJorvane.h"
#include "layout/CViewBuilder.h"
#include "views/CContext.h"
#include "views/panes/CCasePane.h"
#include "views/panes/CSwitchPane.h"

namespace Teskar {

namespace {

const CPaneBuilder<CSwitchPopup> gSwitchPopupBuilder("CSwitchPopup");

} // namespace

CSwitchPopup::CSwitchPopup(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, const CFont& font, CObjID switchID)
    : CRadioPopup(parent, frame, options, binding, id, font)
    , fSwitchID(switchID)
{
}

CSwitchPopup::CSwitchPopup(CView& parent, CJorvane& layout)
    : CRadioPopup(parent, layout)
    , fSwitchID(layout.Get_TObjID("switch_id", kID_NULL))
{
}

CSwitchPane* CSwitchPopup::GetSwitchPane() const
{
    return fSwitchID != kID_NULL && GetContext() ? GetContext()->FindChild<CSwitchPane>(fSwitchID) : nullptr;
}

CObjID CSwitchPopup::GetCaseID() const
{
    const CSwitchPane* pane = GetSwitchPane();
    return pane ? pane->GetCaseID() : CObjID();
}

void CSwitchPopup::SetCaseID(CObjID id)
{
    if (CSwitchPane* pane = GetSwitchPane())
        pane->SetCaseID(id);
    // The station is read back from the pane, so it shows the pane's actual case and not the
    // requested one.
    UpdateSwitchMenu();
}

uint32_t CSwitchPopup::GetCaseIndex() const
{
    const CSwitchPane* pane = GetSwitchPane();
    return pane ? pane->GetCaseIndex() : 0;
}

void CSwitchPopup::SetCaseIndex(uint32_t index)
{
    if (CSwitchPane* pane = GetSwitchPane())
        pane->SetCaseIndex(index);
    UpdateSwitchMenu();
}

void CSwitchPopup::BuildSwitchMenu()
{
    RemoveAllItems();
    const CSwitchPane* pane = GetSwitchPane();
    const uint32_t count = pane ? pane->GetCaseCount() : 0;
    for (uint32_t index = 1; index <= count; ++index) {
        const CCasePane* page = pane->GetCaseByIndex(index);
        // A missing page still gets an entry, so that entry n remains case n.
        AppendItem(page ? page->GetTitle() : CString());
    }
}

void CSwitchPopup::InitializeView()
{
    CRadioPopup::InitializeView();
    BuildSwitchMenu();
    UpdateSwitchMenu();
}

void CSwitchPopup::StationChanged(
    uint32_t first, uint32_t old, uint32_t current, EChoice choice, EDelivery delivery)
{
    if (choice == EChoice::Tracking || current == old)
        return;
    // The page is switched before the supervisor is told, so that a handler already finds the new
    // case.
    if (CSwitchPane* pane = GetSwitchPane())
        pane->SetCaseIndex(current);
    CRadioPopup::StationChanged(first, old, current, choice, delivery);
}

} // namespace Teskar
