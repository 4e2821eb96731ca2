/*
 * Keeps a list of the existing sets for the lookup by id, and in a set the selected group, from
 * which the selected tool and the state of the buttons follow. SelectTool changes the selection,
 * updates the buttons and then reports the change. Groups and buttons aren't owned, so pointers to
 * them or back to the set have to be cleared when one side goes away.
 */
#include "controls/tools/CToolSet.h"

#include "controls/tools/CToolButton.h"

#include <algorithm>
#include <utility>

namespace Teskar {

const CObjID kTool_DefaultSet("teskar/tool/set/default");

namespace {

std::vector<CToolSet*> gSets;

} // namespace

CToolSet::CToolSet(CObjID id)
    : fID(id)
{
    gSets.push_back(this);
}

CToolSet::~CToolSet()
{
    std::erase(gSets, this);
    // A group may remove itself.
    for (CToolGroup* group : std::exchange(fGroups, {}))
        group->VoidSet(this);
    // Clears the buttons' pointers to the set, so that their destructors don't call RemoveButton
    // on it.
    for (CToolButton* button : fButtons)
        button->VoidSet();
}

CToolSet* CToolSet::FindSet(CObjID id)
{
    const auto found
        = std::find_if(gSets.begin(), gSets.end(), [=](const CToolSet* set) { return set->ID() == id; });
    return found == gSets.end() ? nullptr : *found;
}

void CToolSet::RemoveGroup(CToolGroup& group)
{
    std::erase(fGroups, &group);
    // SelectedGroup then falls back to the first remaining group, and the buttons show that;
    // ToolChanged isn't called.
    if (fSelectedGroup == &group)
        fSelectedGroup = nullptr;
    for (CToolButton* button : fButtons)
        button->VoidGroup(group);
    UpdateButtons();
}

void CToolSet::RemoveButton(CToolButton& button)
{
    std::erase(fButtons, &button);
}

CTool* CToolSet::Find(CObjID id, CToolGroup*& group) const
{
    for (CToolGroup* candidate : fGroups) {
        // A group's own id takes precedence over a tool with the same id in it.
        CTool* tool = candidate->ID() == id ? nullptr : candidate->FindTool(id);
        if (tool || candidate->ID() == id) {
            group = tool ? tool->Group() : candidate;
            return tool;
        }
    }
    group = nullptr;
    return nullptr;
}

CToolGroup* CToolSet::FindGroup(CObjID id) const
{
    const auto found = std::find_if(
        fGroups.begin(), fGroups.end(), [=](const CToolGroup* group) { return group->ID() == id; });
    return found == fGroups.end() ? nullptr : *found;
}

CTool* CToolSet::FindTool(CObjID id) const
{
    for (const CToolGroup* group : fGroups)
        if (CTool* tool = group->FindTool(id))
            return tool;
    return nullptr;
}

CToolGroup* CToolSet::SelectedGroup() const
{
    return fSelectedGroup || fGroups.empty() ? fSelectedGroup : fGroups.front();
}

CTool* CToolSet::SelectedTool() const
{
    const CToolGroup* group = SelectedGroup();
    return group ? group->SelectedTool() : nullptr;
}

void CToolSet::SelectTool(CTool* tool)
{
    if (!tool || !tool->Group())
        return;
    // Both have to be read before the change, because they depend on the selected group and its
    // current tool.
    CToolGroup* oldGroup = SelectedGroup();
    CTool* oldTool = SelectedTool();
    fSelectedGroup = tool->Group();
    fSelectedGroup->SelectTool(tool);
    if (fSelectedGroup == oldGroup && tool == oldTool)
        return;
    UpdateButtons();
    ToolChanged(fSelectedGroup, tool, oldGroup, oldTool);
}

void CToolSet::UpdateButtons()
{
    for (CToolButton* button : fButtons)
        button->UpdateSelection(SelectedGroup(), SelectedTool());
}

} // namespace Teskar
