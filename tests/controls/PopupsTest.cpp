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
const CItemID kSave("test/save");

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

TEST(CRadioPopup, KeepsItsStationWithItsEntry)
{
    ControlsProcess process;
    RecordingWindow window(&process);
    CRadioPopup popup(window, { 10, 10, 110, 30 }, {}, {}, kPopup, window.ControlFont());
    popup.AppendItem("b");
    popup.AppendDivider();
    popup.AppendItem("$$$/Test/C=c");
    popup.SetStation(99);
    EXPECT_EQ(Items(popup), " b |>c");
    popup.PrependItem("a");
    popup.InsertItem("d", 99);
    EXPECT_EQ(Items(popup), " a b |>c d");
    popup.RemoveItem(4);
    EXPECT_EQ(Items(popup), " a b>| d");
    popup.SetStation(1);
    popup.RemoveItem(0);
    EXPECT_EQ(Items(popup), " b | d");
    EXPECT_EQ(popup.GetStation(), 0u);
    EXPECT_THAT(window.Take(), IsEmpty());
}

} // namespace Teskar
