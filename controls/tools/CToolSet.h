#pragma once

#include "foundation/CObjID.h"

#include <cstdint>
#include <vector>

namespace Teskar {

class CIconSet;
class CMouseClick;
class CToolButton;
class CToolGroup;
class CToolSet;

extern const CObjID kTool_DefaultSet;

/// A tool in a palette, implemented by the creator of the palette.
class CTool {
public:
    virtual ~CTool() = default;

    virtual CObjID ID() const = 0;
    virtual CToolGroup* Group() const = 0;
    /// Null if there is none.
    virtual const CIconSet* GetIcon() const { return nullptr; }
    /// Called before the click selects the tool.
    virtual void Click(CToolButton&, const CMouseClick&) { }
    virtual bool MultiClick(uint32_t /*count*/) { return false; }
};

/// Tools that share a position in a palette; one of them is the group's current tool.
class CToolGroup {
public:
    virtual ~CToolGroup() = default;

    virtual CObjID ID() const = 0;
    /// Called when the set is being destroyed.
    virtual void VoidSet(CToolSet*) { }
    virtual CTool* FindTool(CObjID id) const = 0;
    virtual CTool* SelectedTool() const = 0;
    virtual void SelectTool(CTool* tool) = 0;
};

/// The groups of a palette, the buttons that show them, and the selected tool. Buttons find their set by its
/// id. Groups belong to the creator of the palette, and must outlive the set or be removed from it.
class CToolSet {
public:
    explicit CToolSet(CObjID id);
    CToolSet(const CToolSet&) = delete;
    CToolSet& operator=(const CToolSet&) = delete;
    virtual ~CToolSet();

    /// Null if the id is unknown.
    static CToolSet* FindSet(CObjID id);

    CObjID ID() const { return fID; }
    void ID(CObjID id) { fID = id; }
    void AddGroup(CToolGroup& group) { fGroups.push_back(&group); }
    void RemoveGroup(CToolGroup& group);
    void AddButton(CToolButton& button) { fButtons.push_back(&button); }
    void RemoveButton(CToolButton& button);

    /// Finds a tool and its group by the tool's id. With a group's id, only `group` is set, and the result is
    /// null.
    CTool* Find(CObjID id, CToolGroup*& group) const;
    CToolGroup* FindGroup(CObjID id) const;
    CTool* FindTool(CObjID id) const;

    /// The first group until another one is selected.
    CToolGroup* SelectedGroup() const;
    CTool* SelectedTool() const;
    void SelectTool(CTool* tool);
    void SelectToolID(CObjID id) { SelectTool(FindTool(id)); }
    void UpdateButtons();

protected:
    virtual void ToolChanged(
        CToolGroup* /*group*/, CTool* /*tool*/, CToolGroup* /*oldGroup*/, CTool* /*oldTool*/)
    {
    }

private:
    std::vector<CToolGroup*> fGroups;
    std::vector<CToolButton*> fButtons;
    CToolGroup* fSelectedGroup = nullptr;
    CObjID fID;
};

} // namespace Teskar
