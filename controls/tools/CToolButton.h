#pragma once

#include "controls/buttons/CCustomButton.h"

namespace Teskar {

class CIconSet;
class CTool;
class CToolGrid;
class CToolGroup;
class CToolSet;

/// Shows the tool with the same id, or the current tool of a group with that id. Pressing the button selects
/// the tool, and the button is on while the tool or group is selected.
class CToolButton : public CCustomButton {
public:
    CToolButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, CObjID setID);
    CToolButton(CToolGrid& grid, const CPointL& cell, CObjID id, CObjID setID);
    CToolButton(CView& parent, CJorvane& layout);
    ~CToolButton() override;

    static void Measure(CContext& context, CJorvane& layout);

    CToolSet* GetSet() const { return fSet; }
    CToolGroup* GetGroup() const { return fGroup; }
    CTool* GetTool() const;
    const CIconSet* GetIcon() const;
    bool IsGroupButton() const { return fGroup && !fTool; }
    bool IsToolButton() const { return fGroup && fTool; }

    // Called when the set or a group goes away.
    void VoidSet();
    void VoidGroup(const CToolGroup& group);
    void UpdateSelection(const CToolGroup* group, const CTool* tool);

    void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time) override;
    void Click(const CMouseClick& click) override;
    bool MultiClick(const CMouseClick& click, uint32_t count) override;
    void Draw(const CViewState& state) override;

private:
    void FindTool(CObjID setID);

    CToolSet* fSet = nullptr;
    CToolGroup* fGroup = nullptr;
    CTool* fTool = nullptr;
};

} // namespace Teskar
