/*
 * Clicks on the row of photographs in the dialog and checks which of them are merged and which one
 * is the reference for ghost removal. Row finds the controls, turns cell rectangles into clicks
 * and reads the effect from the plugin's merge, not from what the cells show. One test compares
 * the float map from a run with the dialog to that from a silent run, and the last one uses a row
 * too long to be seen at once.
 */
#include "plugin/DialogIds.h"
#include "plugin/PThumbCell.h"
#include "plugin/PThumbnails.h"
#include "tests/plugin/DialogRun.h"

#include "controls/buttons/CCheckButton.h"
#include "merge/PLumifuseUIPlugin.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <iterator>

using namespace Project;
using namespace Teskar::test;
using Teskar::CPointL;
using Teskar::CRectL;

namespace {

CPointL MiddleOf(const CRectL& rect)
{
    // The result is in the same coordinates as the rectangle, so for a cell it is relative to the
    // sheet and Press still has to convert it with OnScreen.
    return { (rect.left + rect.right) / 2, (rect.top + rect.bottom) / 2 };
}

/// The row of photographs in the dialog, and its effect on the merge
struct Row {
    // Both members are references to controls of the dialog, so a Row must not be used after its
    // dialog is gone.
    explicit Row(PDialog& dialog)
        : sheet(*dialog.FindChild<PThumbnails>(kProject_Thumbnails))
        , ghosts(*dialog.FindChild<Teskar::CCheckButton>(kProject_Deghost))
    {
    }

    void ClickBox(int32_t index) { Press(sheet.GetThumbCell(index).GetCheckboxRect()); }
    void ClickPicture(int32_t index) { Press(sheet.GetThumbCell(index).GetPixmapRect()); }
    void Press(const CRectL& where)
    {
        platform::test::Click(OnScreen(sheet, MiddleOf(where)));
        // The click has to be handled before a test reads the merge.
        Serve();
    }

    /// One digit for each photograph: 1 if it is merged, otherwise 0
    static std::string Merged()
    {
        std::string merged;
        for (uint32_t i = 0; i < PLumifuseUIPlugin::Get()->GetNumberOfPieces(); ++i)
            merged += PLumifuseUIPlugin::Get()->GetPiece(i)->fUsed ? '1' : '0';
        return merged;
    }
    static int32_t Reference() { return PLumifuseUIPlugin::Get()->GetMerger()->GetDeghostingReference(); }

    PThumbnails& sheet;
    Teskar::CCheckButton& ghosts;
};

/// Reads and deletes the float map that a run has left for the host.
std::string TakeResult(const TestRun& run)
{
    const host::Descriptor result = run.Result();
    const std::string path = std::get<std::string>(result.Find(host::kFloatMapKey)->held);
    // The stream is opened before the file's name is removed. On POSIX systems an open file stays
    // readable after that, so the contents can still be returned.
    std::ifstream file(path, std::ios::binary);
    std::filesystem::remove(path);
    return { std::istreambuf_iterator<char>(file), {} };
}

} // namespace

TEST(Photographs, AreMergedWhenTicked)
{
    DialogRun run({ .photographs = 4 });
    run.Run([](PDialog& dialog) {
        Row row(dialog);
        EXPECT_EQ(Row::Merged(), "1111");
        row.ClickBox(1);
        EXPECT_EQ(Row::Merged(), "1011");

        const CPointL box = MiddleOf(row.sheet.GetThumbCell(0).GetCheckboxRect());
        // Thirty to the right of the middle is outside the box, so letting go there must not
        // change the tick. The drag below returns first and does change it.
        Drag(row.sheet, box, { box + CPointL(30, 0) });
        EXPECT_EQ(Row::Merged(), "1011") << "the mouse has left the box";
        Drag(row.sheet, box, { box + CPointL(30, 0), box });
        EXPECT_EQ(Row::Merged(), "0011") << "the mouse has come back";

        row.ClickBox(2);
        EXPECT_EQ(Row::Merged(), "0011") << "at least two must remain";
        EXPECT_FALSE(row.ghosts.IsAble());
        // Ticking 1 gives "0111", so three are merged and 2 can now be left out, which was refused
        // before.
        row.ClickBox(1);
        row.ClickBox(2);
        EXPECT_EQ(Row::Merged(), "0101");
    });
}

TEST(Photographs, CanBeChosenAsTheGhostReference)
{
    DialogRun run({ .photographs = 4 });
    run.Run([](PDialog& dialog) {
        Row row(dialog);
        row.ClickPicture(1);
        EXPECT_EQ(Row::Reference(), -1) << "ghost removal is off";
        Click(row.ghosts, 0.1);
        // Switching ghost removal on picks a reference by itself. Which one is left open here, so
        // only the range is checked.
        EXPECT_GE(Row::Reference(), 0);
        for (const int32_t index : { 1, 2 }) {
            row.ClickPicture(index);
            EXPECT_EQ(Row::Reference(), index);
        }

        row.ClickBox(2);
        EXPECT_GE(Row::Reference(), 0);
        EXPECT_NE(Row::Reference(), 2) << "it is no longer merged";
        // After the reference has been unticked, another is picked from 0, 1 and 3. It is noted
        // because a click on the unmerged photograph 2 must leave it as it is.
        const int32_t reference = Row::Reference();
        row.ClickPicture(2);
        EXPECT_EQ(Row::Reference(), reference);

        // This leaves only 1 and 3 merged, which also switches the check box off.
        row.ClickBox(0);
        EXPECT_EQ(Row::Reference(), -1) << "with two photographs, it isn't clear which one shows the ghost";
        EXPECT_FALSE(row.ghosts.IsOn());
    });
}

TEST(Photographs, GiveTheSameResultAsASilentRun)
{
    DialogRun shown;
    shown.Run([](PDialog& dialog) {
        Row row(dialog);
        Click(row.ghosts, 0.1);
        row.ClickPicture(3);
        PressKey(kCode_Return);
    });

    DialogRun silent;
    silent.parameters.playMode = host::kPlaySilent;
    // The silent run has no dialog to click in, so it gets the same reference, 3, through the
    // task.
    silent.PutTask(host::kGhostReferenceKey, { 3 });
    for (const int16_t step : { host::kPrepare, host::kStart, host::kFinish })
        silent.Call(step);
    // The maps are compared as a bool, since EXPECT_EQ would print both of them in full on
    // failure.
    EXPECT_TRUE(TakeResult(shown) == TakeResult(silent));
}

TEST(Photographs, ScrollWhenThereAreManyOfThem)
{
    DialogRun run({ .photographs = 20 });
    run.Run([](PDialog& dialog) {
        Row row(dialog);
        const CPointL before = row.sheet.GetScrollPosition();
        platform::test::Scroll(PlaceIn(row.sheet), -100);
        Serve();
        EXPECT_EQ(row.sheet.GetScrollPosition().x, row.sheet.GetScrollMax().x);
        EXPECT_GT(row.sheet.GetScrollPosition().x, before.x);
        // The last of the twenty can be clicked because the row has just been scrolled to its end.
        row.ClickBox(19);
        EXPECT_EQ(Row::Merged(), std::string(19, '1') + '0');

        Click(row.ghosts, 0.1);
        const CRectL chosen = row.sheet.GetThumbCell(Row::Reference()).GetPixmapRect();
        EXPECT_TRUE(row.sheet.GetView().Contains(MiddleOf(chosen)))
            << "the chosen photograph is scrolled into view";
    });
}
