#include "TestControls.h"

#include "controls/popups/CComboBox.h"
#include "controls/sheets/CCellSheet.h"
#include "views/CDesktop.h"
#include "views/windows/CPopup.h"

#include <gmock/gmock.h>

#include <unistd.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kCombo("test/combo");
constexpr int32_t kHeight = 22;

struct ComboScene {
    explicit ComboScene(uint32_t options,
        const std::vector<const char*>& texts = { "one", "two", "three", "four" }, int32_t top = 10)
        : combo(*new CComboBox(
            window, { 10, top, 130, top + kHeight }, 0, 0, kCombo, options, window.ControlFont()))
    {
        for (const char* text : texts) {
            if (text)
                combo.AppendTextItem(text);
            else
                combo.AppendDivider();
        }
        Serve();
    }

    CPopup* List() const { return CPopup::TopmostPopup(); }
    /// The middle of a row of the open list, in the combo box's coordinates
    CPointL Row(uint32_t position) const
    {
        auto* const sheet = List()->FindChild<CCellSheet>(kComboPopdown_Sheet);
        const CRectL rect = sheet->GetCellRect({ 0, int32_t(position) - 1 });
        CPointL middle(rect.left + 20, (rect.top + rect.bottom) / 2);
        sheet->LocalToGlobal(middle);
        combo.GlobalToLocal(middle);
        return middle;
    }

    ControlsProcess process;
    RecordingWindow window{ &process };
    CComboBox& combo;
};

Heard StationChange(int32_t action, uint32_t current, uint32_t old, uint32_t first)
{
    return { kCombo, action, double(current), double(old), double(first) };
}

} // namespace

TEST(CComboBox, StationFollowsItsItem)
{
    ComboScene scene(kCombo_NoOptions);
    CComboBox& combo = scene.combo;
    combo.SetStation(99);
    EXPECT_EQ(combo.GetStation(), 4u);
    combo.PrependDivider();
    EXPECT_EQ(combo.GetStation(), 5u);
    combo.RemoveItem(2);
    EXPECT_EQ(combo.PosToString(combo.GetStation()), CString("four"));
    combo.RemoveItem(4);
    EXPECT_EQ(combo.PosToString(combo.GetStation()), CString("three"));
    EXPECT_FALSE(combo.IsItemEnabled(1)) << "a divider";
    uint32_t position = 0;
    EXPECT_TRUE(combo.ConfirmNudgePosition(position, false));
    EXPECT_EQ(position, 2u) << "after the divider";
    position = 1;
    EXPECT_FALSE(combo.ConfirmNudgePosition(position, true));
    EXPECT_THAT(scene.window.Take(), IsEmpty());
}

TEST(CComboBox, WorksWithTheKeyboardWithoutAField)
{
    ComboScene scene(kCombo_NoOptions, {});
    auto& field = *new CComboBox(
        scene.window, { 10, 50, 130, 72 }, 0, 0, "test/other", kCombo_Editable, scene.window.ControlFont());
    Serve();
    ASSERT_TRUE(field.BecomeTarget());
    PressKey(kCode_Tab);
    EXPECT_TRUE(scene.combo.IsBullseye());
    // In an empty list, the search for an item ends immediately instead of after 4 billion steps.
    alarm(10);
    PressKey(kCode_Up);
    alarm(0);
    EXPECT_EQ(scene.combo.GetStation(), 0u);
    scene.combo.AppendTextItem("one");
    PressKey(kCode_Up);
    EXPECT_EQ(scene.combo.GetStation(), 1u);
}

TEST(CComboBox, FindsItemsByText)
{
    ComboScene scene(kCombo_Editable, { "ABC", "abc", "off" });
    scene.combo.SetItemEnabled(3, false);
    const struct {
        const char* text;
        uint32_t position;
    } cases[] = { { "abc", 2 }, { "ABC", 1 }, { "Abc", 1 }, { "off", 0 }, { "ab", 0 } };
    for (const auto& c : cases)
        EXPECT_EQ(scene.combo.StringToPos(c.text), c.position) << c.text;
}

TEST(CComboBox, ChoosesWithASingleDrag)
{
    ComboScene scene(kCombo_NoOptions);
    scene.combo.SetStation(1);
    const CRectL arrow = scene.combo.GetPopupRect();
    const CPointL middle(arrow.left + 8, arrow.top + 8);
    platform::test::PressMouse(OnScreen(scene.combo, middle));
    Post([&] { platform::test::MoveMouse(OnScreen(scene.combo, scene.Row(3))); });
    Post([&] { platform::test::ReleaseMouse(OnScreen(scene.combo, scene.Row(3))); });
    Serve();
    EXPECT_EQ(scene.combo.GetStation(), 3u);
    EXPECT_FALSE(CPopup::PopupsAreOpen());
    EXPECT_FALSE(scene.combo.IsListDropped());
    EXPECT_THAT(scene.window.Take(),
        ElementsAre(StationChange(kValue_Tracking, 3, 1, 1), StationChange(kValue_Changed, 3, 1, 1)));
}

TEST(CComboBox, ChoosesByClicksAndKeys)
{
    ComboScene scene(kCombo_NoOptions, { "one", nullptr, "three", "four" });
    scene.combo.SetStation(1);
    Click(scene.combo);
    ASSERT_TRUE(CPopup::PopupsAreOpen());
    EXPECT_TRUE(scene.combo.IsListDropped());
    PressKey(kCode_Down);
    PressKey(kCode_End);
    EXPECT_EQ(scene.combo.GetStation(), 4u);
    PressKey(kCode_Escape);
    EXPECT_FALSE(CPopup::PopupsAreOpen());
    EXPECT_THAT(scene.window.Take(),
        ElementsAre(StationChange(kValue_Tracking, 3, 1, 1), StationChange(kValue_Tracking, 4, 3, 1),
            StationChange(kValue_Tracking, 1, 4, 1)));

    Click(scene.combo);
    platform::test::Click(OnScreen(scene.combo, scene.Row(4)));
    Serve();
    EXPECT_EQ(scene.combo.GetStation(), 4u);
    EXPECT_FALSE(CPopup::PopupsAreOpen());
    EXPECT_THAT(scene.window.Take(),
        ElementsAre(StationChange(kValue_Tracking, 4, 1, 1), StationChange(kValue_Changed, 4, 1, 1)));

    Click(scene.combo);
    Click(scene.combo);
    EXPECT_FALSE(CPopup::PopupsAreOpen()) << "a second click closes the list";
}

TEST(CComboBox, ReportsTypedTexts)
{
    ComboScene scene(kCombo_Editable);
    ASSERT_TRUE(scene.combo.BecomeTarget());
    Serve();
    scene.window.Take();
    platform::test::Type(u"two");
    Serve();
    EXPECT_EQ(scene.combo.GetStation(), 2u);
    const Heard typed{ .id = kCombo, .action = kValue_Changed };
    EXPECT_THAT(
        scene.window.Take(), ElementsAre(typed, typed, typed, StationChange(kValue_Changed, 2, 0, 0)));
    PressKey(kCode_Down);
    EXPECT_EQ(scene.combo.GetString(), CString("three"));
    EXPECT_THAT(scene.window.Take(), ElementsAre(StationChange(kValue_Changed, 3, 2, 2)));
    PressKey(kCode_Return);
    EXPECT_THAT(scene.window.Take(),
        ElementsAre(Heard{ .id = kCombo, .action = kValue_Entered }, Heard{ .id = kCombo }));
}

TEST(CComboBox, EscapeRestoresTypedText)
{
    ComboScene scene(kCombo_Editable);
    scene.combo.SetStation(2);
    scene.combo.SetString("1/90");
    platform::test::Click(OnScreen(scene.combo, scene.combo.GetPopupRect().TopLeft() + CPointL(5, 5)));
    Serve();
    PressKey(kCode_Down);
    EXPECT_EQ(scene.combo.GetString(), CString("one"));
    PressKey(kCode_Escape);
    EXPECT_EQ(scene.combo.GetString(), CString("1/90"));
    EXPECT_EQ(scene.combo.GetStation(), 0u);
}

TEST(CComboBox, OpensAboveIfTheListDoesNotFitBelow)
{
    ComboScene scene(kCombo_NoOptions, std::vector<const char*>(12, "row"));
    const CRectL work = CDesktop::Get()->GetMainMonitor().GetWork();
    const auto open = [&](int32_t windowTop) {
        scene.window.Move({ 100, windowTop });
        Click(scene.combo);
        const CRectL list = scene.List()->GetGlobalBounds();
        Click(scene.combo);
        return list;
    };
    const int32_t rowHeight = scene.combo.GetItemRect().Height();
    EXPECT_EQ(open(100).top, 100 + 10 + kHeight + 1);
    const int32_t low = work.bottom - 100;
    EXPECT_EQ(open(low).bottom, low + 10 - 1);
    EXPECT_EQ(open(low).Height(), 12 * rowHeight + 2) << "all rows and the border";
}

TEST(CComboBox, SurvivesItsMessageHandlers)
{
    const struct {
        const char* what;
        std::function<void(ComboScene&)> act;
    } cases[] = {
        { "it goes", [](ComboScene& scene) { DisposeLater(&scene.combo); } },
        { "its items go", [](ComboScene& scene) { scene.combo.RemoveAllItems(); } },
        { "the window closes", [](ComboScene& scene) { scene.window.Close(); } },
        { "it fails", [](ComboScene&) { throw CError("combo", "", false, true); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        ComboScene scene(kCombo_NoOptions);
        scene.window.react = [&] { c.act(scene); };
        Click(scene.combo);
        ASSERT_TRUE(CPopup::PopupsAreOpen());
        const platform::NSPoint row = OnScreen(scene.combo, scene.Row(2));
        platform::test::Click(row);
        Serve();
        CPopup::CloseAllPopups(false);
        EXPECT_EQ(scene.window.Take().empty(), false);
    }
}

} // namespace Teskar
