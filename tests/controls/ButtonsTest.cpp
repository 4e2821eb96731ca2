#include "TestControls.h"

#include "controls/buttons/CButton.h"
#include "controls/buttons/CCheckButton.h"
#include "controls/buttons/CGroupPane.h"
#include "controls/buttons/CPushButton.h"
#include "controls/buttons/CRadioButton.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kGo("test/go");
const CObjID kStop("test/stop");
const CObjID kCheck("test/check");
const CObjID kGroup("test/group");
const CObjID kLeft("test/left");
const CObjID kRight("test/right");

CPushButton& AddPush(CView& parent, const CRectL& frame, CObjID id, bool isOK = false, bool isCancel = false)
{
    return *new CPushButton(parent, frame, {}, {}, id, parent.PushButtonFont(), "&Go", isOK, isCancel);
}

CRadioButton& AddRadio(CView& parent, const CRectL& frame, CObjID id, EButtonValue value)
{
    return *new CRadioButton(parent, frame, {}, {}, id, parent.ControlFont(), "Side", value);
}

} // namespace

TEST(Buttons, ReportClicks)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto& go = AddPush(window, { 10, 10, 90, 34 }, kGo);
    auto& stop = AddPush(window, { 95, 10, 175, 34 }, kStop);
    auto& check = *new CCheckButton(
        window, { 10, 50, 90, 68 }, {}, {}, kCheck, window.ControlFont(), "Check", EButtonValue::On);
    Serve();

    EXPECT_EQ(go.Title(), CString("Go"));
    Click(go, 0.9);
    Click(stop, 0.1);
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kGo }, Heard{ kStop }))
        << "adjacent buttons don't cover each other";
    Click(check);
    EXPECT_TRUE(check.SimulatePress());
    EXPECT_THAT(window.Take(),
        ElementsAre(Heard{ kCheck, kValue_Changed, 0, 1, 1 }, Heard{ kCheck, kValue_Changed, 1, 0, 0 }));

    go.Disable();
    stop.Hide();
    Click(go);
    Click(stop);
    EXPECT_FALSE(go.SimulatePress());
    EXPECT_THAT(window.Take(), IsEmpty());
}

TEST(Buttons, ReturnAndEscapePressOKAndCancel)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    AddPush(window, { 10, 10, 90, 34 }, kGo, true, false);
    AddPush(window, { 100, 10, 180, 34 }, kStop, false, true);
    Serve();
    platform::test::PressKey(kCode_Return);
    platform::test::PressKey(kCode_Escape);
    Serve();
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kGo }, Heard{ kStop }));
}

TEST(Buttons, RadioButtonsExcludeEachOther)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto& group
        = *new CGroupPane(window, { 10, 10, 200, 100 }, {}, {}, {}, kGroup, EFrameStyle::PrimaryGroup);
    auto& left = AddRadio(group, { 10, 10, 90, 28 }, kLeft, EButtonValue::On);
    auto& right = AddRadio(group, { 10, 40, 90, 58 }, kRight, EButtonValue::Off);
    Serve();
    Click(right);
    EXPECT_TRUE(left.IsOff());
    EXPECT_TRUE(right.IsOn());
    EXPECT_EQ(group.GetStation(), kRight);
    EXPECT_THAT(window.Take(),
        ElementsAre(Heard{ kGroup, kValue_Changed, double(kRight.Value()), double(kLeft.Value()),
                        double(kLeft.Value()) },
            Heard{ kRight }));
    Click(right);
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kRight }));
    group.SetStation(kLeft);
    EXPECT_TRUE(left.IsOn());
    EXPECT_TRUE(right.IsOff());
    EXPECT_THAT(window.Take(), IsEmpty());
}

TEST(Buttons, CustomDrawnOnesStoreTheirValue)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    const auto add = [&](int32_t left, CObjID id, EButtonKind kind, EButtonValue value) -> CButton& {
        return *new CButton(
            window, { left, 10, left + 30, 40 }, {}, {}, id, EButtonStyle::Bevel, kind, value);
    };
    const auto& go = add(10, kGo, EButtonKind::Push, EButtonValue::Off);
    const auto& check = add(50, kCheck, EButtonKind::Check, EButtonValue::Off);
    Serve();
    Click(go);
    Click(check);
    Click(check);
    EXPECT_THAT(window.Take(),
        ElementsAre(Heard{ kGo }, Heard{ kCheck, kValue_Changed, 1, 0, 0 },
            Heard{ kCheck, kValue_Changed, 0, 1, 1 }));

    // Released outside the button
    platform::test::PressMouse(PlaceIn(go));
    platform::test::MoveMouse(PlaceIn(check));
    platform::test::ReleaseMouse(PlaceIn(check));
    Serve();
    EXPECT_THAT(window.Take(), IsEmpty());
    EXPECT_EQ(go.GetState().Bits() & kPress_Pressed, 0u);
}

TEST(Buttons, AreNotClickedIfDisabledOrHiddenWhilePressed)
{
    ControlsProcess process;
    for (void (CView::*take)() : { &CView::Disable, &CView::Hide }) {
        RecordingWindow window(&process);
        CPane* const buttons[] = {
            &AddPush(window, { 10, 10, 90, 34 }, kGo),
            new CButton(window, { 10, 50, 90, 80 }, {}, {}, kStop, EButtonStyle::Bevel, EButtonKind::Push,
                EButtonValue::Off),
        };
        Serve();
        for (CPane* button : buttons) {
            const platform::NSPoint place = PlaceIn(*button);
            platform::test::PressMouse(place);
            Post([=] { (button->*take)(); });
            Post([=] { platform::test::ReleaseMouse(place); });
            Serve();
        }
        EXPECT_THAT(window.Take(), IsEmpty());
    }
}

TEST(Buttons, SurviveHandlersThatCloseTheWindowOrThrow)
{
    ControlsProcess process;
    for (const bool throws : { false, true }) {
        for (const CObjID pressed : { kRight, kGo }) {
            SCOPED_TRACE(testing::Message() << pressed.Value() << (throws ? " throws" : " closes"));
            RecordingWindow window(&process);
            auto& group
                = *new CGroupPane(window, { 10, 10, 200, 100 }, {}, {}, {}, kGroup, EFrameStyle::Empty);
            AddRadio(group, { 10, 10, 90, 28 }, kLeft, EButtonValue::On);
            auto& right = AddRadio(group, { 10, 40, 90, 58 }, kRight, EButtonValue::Off);
            auto& go = AddPush(window, { 10, 110, 90, 134 }, kGo);
            Serve();
            window.react = [&] {
                if (throws)
                    throw CError("", "refused", false, true);
                window.Close();
            };
            Alerts().clear();
            Click(pressed == kGo ? static_cast<CPane&>(go) : right);
            EXPECT_EQ(window.Take().size(), 1u);
            EXPECT_EQ(window.IsOpen(), throws);
            EXPECT_EQ(Alerts().size(), throws ? 1u : 0u);
            EXPECT_FALSE(throws && right.IsPerformingAction());
        }
    }
}

} // namespace Teskar
