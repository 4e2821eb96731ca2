/*
 * Checks the zoom of the preview and the commands for the response curve in a running dialog. The
 * zoom is driven by clicks with held keys and by shortcuts, and is read from the pane and from the
 * window title. The curve is saved and loaded through file panels, whose answers are prepared
 * before the command is sent, and the menu item's check mark tells whether the curve is automatic.
 */
#include "plugin/DialogIds.h"
#include "plugin/PResponseMenu.h"
#include "tests/platform/TestFolder.h"
#include "tests/plugin/DialogRun.h"

#include "app/CCommandMessage.h"
#include "app/CMenuMessage.h"
#include "merge/PLumifuseUIPlugin.h"

#include <gtest/gtest.h>

using namespace Project;
using namespace Teskar::test;

namespace {

constexpr uint16_t k0Key = 29;
constexpr uint16_t k1Key = 18;
constexpr uint16_t kMinusKey = 27;

} // namespace

TEST(Preview, ZoomsByMouseAndKeys)
{
    // The picture is larger than the screen: 1280 / 1600 and 800 / 1000 are both 0.8, so a picture
    // fitted into the dialog has a zoom below 1.
    DialogRun run({ .width = 1600, .height = 1000, .screen = { 1280, 800 } });
    run.Run([](PDialog& dialog) {
        PPreviewPane& preview = *dialog.GetPreviewPane();
        const double fitted = preview.GetZoom();
        const auto click = [&](uint16_t heldKey) {
            // The key stays down for as long as this object lives, which covers the click.
            const HeldKey held(heldKey);
            Click(preview);
        };
        EXPECT_LT(fitted, 1);
        Click(preview);
        EXPECT_EQ(preview.GetZoom(), fitted);
        PressKey(k1Key, platform::NSCommandKeyMask);
        EXPECT_EQ(preview.GetZoom(), 1);
        EXPECT_EQ(dialog.GetTitle().View(), "Lumifuse (100%)");
        click(kCode_Option);
        EXPECT_NEAR(preview.GetZoom(), 2 / 3.0, 1e-9);
        EXPECT_EQ(dialog.GetTitle().View(), "Lumifuse (66.7%)");
        click(kCode_Command);
        EXPECT_EQ(preview.GetZoom(), 1);
        PressKey(kMinusKey, platform::NSCommandKeyMask);
        EXPECT_NEAR(preview.GetZoom(), 2 / 3.0, 1e-9);
        // This returns to the fitted zoom itself and not to a nearby step, hence the exact
        // comparison.
        PressKey(k0Key, platform::NSCommandKeyMask | platform::NSShiftKeyMask);
        EXPECT_EQ(preview.GetZoom(), fitted);
    });
}

TEST(ResponseCurve, CanBeSavedAndLoaded)
{
    const TestFolder folder;
    DialogRun run;
    run.Run([&](PDialog& dialog) {
        const auto choose = [&](Teskar::CItemID command, const std::string& path) {
            // An empty path queues no answer. That suits a command without a panel, and a panel
            // that is worked by posted keys.
            if (!path.empty())
                platform::test::QueueAnswer({ .choice = 0, .paths = { path } });
            dialog.HandleCommand(Teskar::CCommandMessage(command));
            Serve();
        };
        const auto isAutomatic = [&] {
            // The dialog reports its state by setting the check mark of a menu item, so this item
            // just records it. It starts unchecked, and a dialog that sets nothing counts as not
            // automatic.
            struct Item : Teskar::CMenuItemLook {
                void SetChecked(bool checked) override { isChecked = checked; }
                bool isChecked = false;
            } item;
            dialog.HandleMenu(Teskar::CMenuMessage(kCmnd_AutoResponseCurve, &item, false));
            return item.isChecked;
        };
        EXPECT_TRUE(isAutomatic());
        choose(kCmnd_SaveResponseCurve, folder.Path("camera.rcv"));
        // Saving fixes the curve, so it stops being automatic.
        EXPECT_FALSE(isAutomatic());
        EXPECT_GT(std::filesystem::file_size(folder.Path("camera.rcv")), 40u);
        choose(kCmnd_AutoResponseCurve, "");
        EXPECT_TRUE(isAutomatic());
        choose(kCmnd_LoadResponseCurve, folder.Path("camera.rcv"));
        EXPECT_FALSE(isAutomatic());
        // The keys are posted beforehand because the command doesn't return until the panel is
        // closed. The first one selects the suggested name, so that typing replaces it with the
        // full path.
        Post([&] {
            PressKey(kCode_A, platform::NSCommandKeyMask);
            Type(std::filesystem::path(folder.Path("plain")).u16string());
            PressKey(kCode_Return);
        });
        choose(kCmnd_SaveResponseCurve, "");
        EXPECT_TRUE(std::filesystem::exists(folder.Path("plain.rcv")))
            << "without the extension, the panel for loading would hide it";

        // A file that isn't a curve changes nothing, and an alert says so.
        choose(kCmnd_AutoResponseCurve, "");
        folder.Write("notes.rcv", "Dear diary");
        // This Return answers the alert, which would otherwise keep the command from returning.
        Post([] {
            platform::test::PressKey(kCode_Return);
            platform::test::ReleaseKey(kCode_Return);
        });
        choose(kCmnd_LoadResponseCurve, folder.Path("notes.rcv"));
        EXPECT_TRUE(isAutomatic());

        std::filesystem::create_directory(folder.Path("taken.rcv"));
        try {
            // The exception passes through choose, so the next line is only reached if saving has
            // reported no failure.
            choose(kCmnd_SaveResponseCurve, folder.Path("taken.rcv"));
            ADD_FAILURE() << "a folder has been replaced";
        } catch (const Teskar::CException& failure) {
            EXPECT_EQ(failure.Task().View(), "The response curve \"taken.rcv\" can't be saved.");
            EXPECT_FALSE(failure.Error().IsEmpty());
        }
    });
}
