/*
 * Shows the case panes that match an ID or index and hides the others. The list of cases is
 * rebuilt from the children at each lookup, so added or removed panes need no bookkeeping. Both
 * setters end in ShowCases, which updates visibility and fCaseID together.
 */
#include "views/panes/CSwitchPane.h"

#include "views/CLayoutScope.h"
#include "views/panes/CCasePane.h"

#include <algorithm>

namespace Teskar {

CSwitchPane::CSwitchPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, CObjID caseID)
    : CPane(parent, frame, options.Bits() | kView_Target, binding, id)
    , fCaseID(caseID)
{
}

void CSwitchPane::InitializeView()
{
    CPane::InitializeView();
    // The constructor just stores the ID; this applies it to the children.
    SetCaseID(fCaseID);
}

std::vector<CCasePane*> CSwitchPane::Cases() const
{
    std::vector<CCasePane*> cases;
    for (CPane* child : Children()) {
        if (auto* const page = dynamic_cast<CCasePane*>(child))
            cases.push_back(page);
    }
    return cases;
}

CObjID CSwitchPane::CaseIndexToID(uint32_t index) const
{
    const CCasePane* const page = GetCaseByIndex(index);
    return page ? page->ID() : CObjID();
}

uint32_t CSwitchPane::CaseIDToIndex(CObjID id) const
{
    const std::vector<CCasePane*> cases = Cases();
    const auto page = std::find(cases.begin(), cases.end(), GetCaseByID(id));
    // An unknown ID gives a null page, which isn't in the list, so the result is 0. The third case
    // has offset 2, hence position 3, which PositionToIndex may renumber.
    return page == cases.end() ? 0 : PositionToIndex(uint32_t(page - cases.begin()) + 1);
}

uint32_t CSwitchPane::GetCaseCount() const
{
    return uint32_t(Cases().size());
}

CCasePane* CSwitchPane::GetCaseByPosition(uint32_t position) const
{
    const std::vector<CCasePane*> cases = Cases();
    return position >= 1 && position <= cases.size() ? cases[position - 1] : nullptr;
}

CCasePane* CSwitchPane::GetCaseByIndex(uint32_t index) const
{
    return index == 0 ? nullptr : GetCaseByPosition(IndexToPosition(index));
}

CCasePane* CSwitchPane::GetCaseByID(CObjID id) const
{
    if (id == CObjID())
        return nullptr;
    const std::vector<CCasePane*> cases = Cases();
    const auto page
        = std::find_if(cases.begin(), cases.end(), [=](const CCasePane* c) { return c->ID() == id; });
    return page == cases.end() ? nullptr : *page;
}

void CSwitchPane::SetCaseID(CObjID id)
{
    // The predicate holds its own copy of the ID, so passing fCaseID is fine although ShowCases
    // clears it. An empty or unknown ID hides all cases.
    ShowCases([=](const CPane& page) { return id != CObjID() && page.ID() == id; });
}

void CSwitchPane::SetCaseIndex(uint32_t index)
{
    // The pane is looked up before anything changes. An invalid index gives null, which equals no
    // pane's address, so all cases are hidden.
    ShowCases([shown = GetCaseByIndex(index)](const CPane& page) { return &page == shown; });
}

template <typename Fits> void CSwitchPane::ShowCases(Fits fits)
{
    const CLayoutScope layout(GetContext());
    // This stays empty if nothing fits. If several panes share the wanted ID, all are shown and
    // the last one visited sets it.
    fCaseID = {};
    // The old page is hidden first, since overlapping pages hide each other, and neither would be marked to
    // be painted.
    for (const bool isShown : { false, true }) {
        ForEachChild([&](CPane* child) {
            if (!dynamic_cast<CCasePane*>(child) || fits(*child) != isShown)
                return;
            if (isShown)
                fCaseID = child->ID();
            child->SetVisible(isShown);
        });
    }
}

} // namespace Teskar
