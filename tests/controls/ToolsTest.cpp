/*
 * Checks that a tool set, its groups and the buttons in a window agree about the selected tool,
 * whether a button or the program picks it. Tool and Group are minimal implementations of the
 * interfaces the set works with. A button finds its set and its tool or group by ID instead of by
 * pointer, so the test can destroy groups and the set while the buttons live on.
 */
#include "TestControls.h"

#include "controls/tools/CToolButton.h"
#include "controls/tools/CToolSet.h"
#include "graphics/CDrawTools.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;

const CObjID kSet("test/tools");
const CObjID kPen("test/pen");
const CObjID kBrush("test/brush");
const CObjID kHand("test/hand");

struct Tool : CTool {
    Tool(CToolGroup& owner, CObjID identity)
        : group(owner)
        , id(identity)
    {
    }
    CObjID ID() const override { return id; }
    CToolGroup* Group() const override { return &group; }
    const CIconSet* GetIcon() const override { return icons; }

    // The group owns its tools, so this reference lasts as long as the tool.
    CToolGroup& group;
    CObjID id;
    const CIconSet* icons = nullptr;
};

struct Group : CToolGroup {
    Group(CObjID identity, std::initializer_list<CObjID> ids)
        : id(identity)
    {
        for (const CObjID& each : ids)
            tools.push_back(std::make_unique<Tool>(*this, each));
        // The first tool starts as the selected one. `ids` must not be empty, because front()
        // needs an element.
        selected = tools.front().get();
    }
    CObjID ID() const override { return id; }
    CTool* FindTool(CObjID wanted) const override
    {
        for (const auto& tool : tools)
            if (tool->id == wanted)
                return tool.get();
        return nullptr;
    }
    CTool* SelectedTool() const override { return selected; }
    void SelectTool(CTool* tool) override { selected = tool; }

    CObjID id;
    std::vector<std::unique_ptr<Tool>> tools;
    CTool* selected = nullptr;
};

} // namespace

TEST(CToolSet, SelectsTheToolOfThePressedButton)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    // The set and one group are on the heap so that they can be destroyed before the buttons.
    auto set = std::make_unique<CToolSet>(kSet);
    auto drawing = std::make_unique<Group>("test/drawing", std::initializer_list<CObjID>{ kPen, kBrush });
    Group moving("test/moving", { kHand });
    set->AddGroup(*drawing);
    set->AddGroup(moving);
    std::vector<CToolButton*> buttons;
    // The first button has the ID of a group, the other two have IDs of tools. The pen has no
    // button of its own.
    for (const CObjID& id : { CObjID("test/drawing"), kBrush, kHand })
        buttons.push_back(new CToolButton(window,
            { 10, 10 + 30 * int32_t(buttons.size()), 40, 35 + 30 * int32_t(buttons.size()) }, {}, {}, id,
            kSet));
    Serve();
    const auto isOn = [&] {
        return std::vector<bool>{ buttons[0]->IsOn(), buttons[1]->IsOn(), buttons[2]->IsOn() };
    };
    EXPECT_EQ(set->SelectedTool()->ID(), kPen);
    Click(*buttons[2]);
    EXPECT_EQ(set->SelectedTool()->ID(), kHand);
    EXPECT_EQ(isOn(), std::vector<bool>({ false, false, true }));
    Click(*buttons[1]);
    EXPECT_EQ(isOn(), std::vector<bool>({ true, true, false })) << "the group shows its current tool";
    // With the brush's button hidden, a change of the pixels can only come from the group's
    // button, which goes from the brush without an icon to the pen with one.
    buttons[1]->Hide();
    drawing->tools[0]->icons = &CDrawTools::Get()->IconSet_SliderUpButtonSm();
    const auto before = Pixels(window);
    set->SelectToolID(kPen);
    EXPECT_NE(Pixels(window), before);

    // Buttons can outlive their tools.
    set->RemoveGroup(*drawing);
    // The group leaves the set before it is destroyed, so the set keeps no pointer to it.
    drawing.reset();
    EXPECT_EQ(buttons[1]->GetTool(), nullptr);
    EXPECT_EQ(isOn(), std::vector<bool>({ false, false, true })) << "now the other group is the first";
    // The click that follows finds no set any more and must do no harm.
    set.reset();
    Click(*buttons[2]);
    EXPECT_EQ(buttons[2]->GetSet(), nullptr);
}

} // namespace Teskar
