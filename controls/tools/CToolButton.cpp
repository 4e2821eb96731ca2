/*
 * Connects a button to a tool or group of a set, and keeps its on state in step with the set's
 * selection. The constructor finds the set and registers the button. A click goes to the tool
 * first and then to the set, which calls UpdateSelection on its buttons. The set, group and tool
 * aren't owned; VoidSet and VoidGroup clear the pointers when they go away.
 */
#include "controls/tools/CToolButton.h"

#include "controls/tools/CToolGrid.h"
#include "controls/tools/CToolSet.h"
#include "graphics/CIconSet.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"
#include "layout/LayoutVariables.h"
#include "platform/drawing/HITheme.h"
#include "views/CViewState.h"

namespace Teskar {

namespace {

const CPaneBuilder<CToolButton> gToolButtonBuilder("CToolButton");

} // namespace

CToolButton::CToolButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options,
    CFlags<uint32_t> binding, CObjID id, CObjID setID)
    : CCustomButton(parent, frame, options, binding, id, EButtonKind::Radio, EButtonValue::Off)
{
    FindTool(setID);
}

CToolButton::CToolButton(CToolGrid& grid, const CPointL& cell, CObjID id, CObjID setID)
    : CToolButton(grid, grid.GetCellBounds(cell), {}, kBind_FixedTopLeft, id, setID)
{
}

CToolButton::CToolButton(CView& parent, CJorvane& layout)
    : CToolButton(parent, KivFrame(layout, &parent), KivViewOptions(layout, {}), KivViewBinding(layout, {}),
        KivViewID(layout, {}), KivToolID(layout, kTool_DefaultSet))
{
}

CToolButton::~CToolButton()
{
    // Otherwise the set would later update a destroyed button. After VoidSet the pointer is null,
    // and there is nothing to leave.
    if (fSet)
        fSet->RemoveButton(*this);
    DestructPane();
}

void CToolButton::FindTool(CObjID setID)
{
    // This lookup happens only during construction. Without a set the button has no tool, even if
    // a set with this id is created later.
    fSet = CToolSet::FindSet(setID);
    if (!fSet)
        return;
    fSet->AddButton(*this);
    fTool = fSet->Find(ID(), fGroup);
    UpdateSelection(fSet->SelectedGroup(), fSet->SelectedTool());
}

void CToolButton::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, [] { return 24; });
    SetOpenMeasure(layout.fHeight, [] { return 20; });
    CCustomButton::Measure(context, layout);
}

CTool* CToolButton::GetTool() const
{
    // A group button asks its group each time, because the group's current tool can change.
    return fTool || !fGroup ? fTool : fGroup->SelectedTool();
}

const CIconSet* CToolButton::GetIcon() const
{
    const CTool* tool = GetTool();
    return tool ? tool->GetIcon() : nullptr;
}

void CToolButton::VoidSet()
{
    fSet = nullptr;
    fGroup = nullptr;
    fTool = nullptr;
    UpdateSelection(nullptr, nullptr);
}

void CToolButton::VoidGroup(const CToolGroup& group)
{
    if (fGroup != &group)
        return;
    // The button stays registered with the set, whose UpdateButtons call after this turns it off.
    fGroup = nullptr;
    fTool = nullptr;
}

void CToolButton::UpdateSelection(const CToolGroup* group, const CTool* tool)
{
    // A button without a group is off, even if the selected group is null too. A group button is
    // on for whichever tool of its group is selected.
    Set(fGroup && fGroup == group && (!fTool || fTool == tool));
    // The icon may have changed.
    InvalidateContent();
}

void CToolButton::ButtonClicked(const CKeyboardMod&, CSystemTime)
{
    if (fSet)
        fSet->SelectTool(GetTool());
}

void CToolButton::Click(const CMouseClick& click)
{
    if (!IsActive() || !IsAble())
        return;
    // ButtonClicked asks for the tool again, so if this call changes the group's current tool, the
    // new one is selected.
    if (CTool* tool = GetTool())
        tool->Click(*this, click);
    ButtonClicked(click.Mods(), click.When());
}

bool CToolButton::MultiClick(const CMouseClick&, uint32_t count)
{
    CTool* tool = GetTool();
    return tool && tool->MultiClick(count);
}

void CToolButton::Draw(const CViewState& state)
{
    CSystemPort* port = state.GetDrawPort();
    if (!port)
        return;
    const bool isUsable = IsActive() && IsAble();
    const bool isSelected = isUsable && (IsOn() || GetState().Has(kPress_Pressed));
    CRectL face = GetBounds();
    face.Outset({ 1, 1, 1, 1 });
    PaintBehind(state);
    port->DrawThemeButton(face, platform::kThemeSmallBevelButton, isSelected,
        isSelected     ? platform::kThemeStatePressed
            : isUsable ? platform::kThemeStateActive
                       : platform::kThemeStateInactive,
        platform::kThemeAdornmentNone);
    if (const CIconSet* icons = GetIcon()) {
        const int32_t shift = isSelected ? 2 : 1;
        const CPointL at(GetBounds().left + shift, GetBounds().top + shift);
        port->Plot(
            isUsable ? icons->State(true, true, false, GetState().Has(kPress_Rollover)) : icons->Disabled(),
            at, 0, 0);
    }
}

} // namespace Teskar
