/*
 * Chooses entries in popup controls and checks which entry counts as chosen afterwards, what the
 * window hears, and what happens to linked pages or menus. The platform's test layer answers an
 * open menu with a queued answer, so QueueAnswer has to come before the click. Choices in these
 * answers count from 0, while stations count from 1: choice 2 leads to station 3.
 */
#include "TestControls.h"

#include "controls/menus/CCommandItem.h"
#include "controls/menus/CMenu.h"
#include "controls/popups/CFlyoutPopup.h"
#include "controls/popups/CSwitchPopup.h"
#include "layout/LayoutConstants.h"
#include "views/panes/CCasePane.h"
#include "views/panes/CSwitchPane.h"

#include <gmock/gmock.h>

namespace Teskar {
namespace {

using namespace test;
using testing::ElementsAre;
using testing::IsEmpty;

const CObjID kPopup("test/popup");
const CObjID kPages("test/pages");
const CItemID kSaveChoice("test/save");

// Writes the entries in one line, with ">" before the chosen one, a space before the others, and
// "|" for a divider. Entries b, divider and c at station 3 give " b |>c". At station 0 there is no
// ">".
std::string Items(const CRadioPopup& popup)
{
    std::string items;
    for (uint32_t position = 1; position <= popup.ItemCount(); ++position) {
        items += position == popup.GetStation() ? ">" : " ";
        items += popup.IsItemDivider(position) ? "|" : std::string(popup.GetItemText(position).View());
    }
    return items;
}

} // namespace

TEST(CRadioPopup, StationFollowsItsEntry)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CRadioPopup popup(window, { 10, 10, 110, 30 }, {}, {}, kPopup, window.ControlFont());
    popup.AppendItem("b");
    popup.AppendDivider();
    popup.AppendItem("$$$/Test/C=c");
    // Beyond the last entry, so the station becomes 3, the last one.
    popup.SetStation(99);
    EXPECT_EQ(Items(popup), " b |>c");
    // Moves the chosen c from position 3 to 4, and the station goes with it. The position 99 in
    // the next call puts d at the end.
    popup.PrependItem("a");
    popup.InsertItem("d", 99);
    EXPECT_EQ(Items(popup), " a b |>c d");
    // Removes the chosen entry itself. The station falls back to 3, even though that is a divider.
    popup.RemoveItem(4);
    EXPECT_EQ(Items(popup), " a b>| d");
    popup.SetStation(1);
    // Position 0 takes away the first entry, a. It was the chosen one and has none before it, so
    // the station becomes 0.
    popup.RemoveItem(0);
    EXPECT_EQ(Items(popup), " b | d");
    EXPECT_EQ(popup.GetStation(), 0u);
    EXPECT_THAT(window.Take(), IsEmpty());
}

TEST(CRadioPopup, ReportsWhatTheUserChooses)
{
    ControlsProcess process;
    for (const bool reportsAll : { false, true }) {
        RecordingWindow window(&process);
        auto& popup = *new CRadioPopup(window, { 10, 10, 110, 30 }, {}, {}, kPopup, window.ControlFont(),
            reportsAll ? kRadio_ReportAll : kRadio_NoOptions);
        for (const char* text : { "a & b", "c", "d" })
            popup.AppendItem(text);
        popup.SetStation(1);
        popup.SetItemEnabled(2, false);
        Serve();
        // Choice 2 changes station 1 to 3 and is reported. Choosing it again is reported just with
        // kRadio_ReportAll, as 3, 3, 3. Choice 1 is the disabled entry at position 2, and -1 picks
        // nothing, so neither is heard.
        for (const int choice : { 2, 2, 1, -1 }) {
            platform::test::QueueAnswer({ .choice = choice, .paths = {} });
            Click(popup);
        }
        std::vector<Heard> expected{ { kPopup, kValue_Changed, 3, 1, 1 } };
        if (reportsAll)
            expected.push_back({ kPopup, kValue_Changed, 3, 3, 3 });
        EXPECT_EQ(window.Take(), expected);
    }
}

TEST(CRadioPopup, KeepsItsEntryIfTheChosenOneWasRemoved)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CRadioPopup popup(window, { 10, 10, 110, 30 }, {}, {}, kPopup, window.ControlFont());
    for (const char* text : { "a", "b" })
        popup.AppendItem(text);
    popup.AppendDivider();
    popup.SetStation(2);
    // Position 3 is the divider and 4 lies beyond the end. HandleAction is called directly, as if
    // the list had closed with such a selection, and both the selection and the station have to
    // return to 2.
    for (const uint32_t chosen : { 3, 4 }) {
        popup.SetListSelection(chosen);
        TTrackData none;
        popup.HandleAction(ETrackAction::Click, none, 0);
        EXPECT_EQ(popup.GetListSelection(), 2u);
        EXPECT_EQ(popup.GetStation(), 2u);
    }
    EXPECT_THAT(window.Take(), IsEmpty());
}

TEST(CSwitchPopup, SwitchesThePagesOfItsPane)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    auto& popup
        = *new CSwitchPopup(window, { 10, 10, 110, 30 }, {}, {}, kPopup, window.ControlFont(), kPages);
    auto& pages = *new CSwitchPane(window, { 10, 40, 110, 90 }, {}, {}, kPages, CObjID("test/two"));
    for (const char* name : { "test/one", "test/two" })
        new CCasePane(pages, { 0, 0, 100, 50 }, {}, {}, name, name);
    // Has to follow the making of the pages, which the popup knows by the ID kPages. Its entries
    // are the names of the cases, and its station is the pane's first case, "test/two".
    window.InitializeHierarchy();
    EXPECT_EQ(Items(popup), " test/one>test/two");
    Serve();
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    Click(popup);
    EXPECT_EQ(pages.GetCaseIndex(), 1u);
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kPopup, kValue_Changed, 1, 2, 2 }));
}

TEST(CFlyoutPopup, SendsTheChosenCommandToItsWindow)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CMenu menu(CMenuID("test/menu"), kMenuItem_EnabledByDefault);
    menu.Append(std::make_unique<CCommandItem>("Save", kSaveChoice, kMenuItem_EnabledByDefault));
    auto& popup
        = *new CFlyoutPopup(window, { 10, 10, 28, 23 }, {}, {}, kPopup, nullptr, EControlSize::Normal);
    Serve();
    // The popup has no menu yet, so this click has to pass without a message. The single command
    // expected at the end confirms it.
    Click(popup);
    popup.SetMenu(&menu);
    platform::test::QueueAnswer({ .choice = 0, .paths = {} });
    Click(popup);
    EXPECT_THAT(window.Take(), ElementsAre(Heard{ kSaveChoice }));
}

} // namespace Teskar
