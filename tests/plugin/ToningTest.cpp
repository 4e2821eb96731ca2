/*
 * Drives the toning dialog with simulated input and checks the settings, undo steps, preset name
 * and preview picture that result. A DialogRun opens the dialog, and its callback wraps the
 * PDialog in a User, whose helpers click, type and drag and then read back what is shown. Toning()
 * gives the settings behind the dialog, so both sides can be compared. Answers for menus and
 * alerts must be queued before the click or command that needs them. The last test closes the
 * dialog with OK and compares its result with the settings it showed.
 */
#include "plugin/CGrayRamp.h"
#include "plugin/DialogIds.h"
#include "plugin/PThumbCell.h"
#include "plugin/PThumbnails.h"
#include "tests/plugin/DialogRun.h"

#include "app/CCommandMessage.h"
#include "controls/buttons/CCheckButton.h"
#include "controls/buttons/CPushButton.h"
#include "controls/fields/CEditNumber.h"
#include "controls/popups/CRadioPopup.h"
#include "controls/scrolling/CScroller.h"
#include "controls/sliders/CEditSlider.h"
#include "controls/tabs/CTabbedFrame.h"
#include "editor/ResultRecord.h"
#include "editor/Toning.h"
#include "merge/PLumifuseUIPlugin.h"
#include "views/panes/CScrollPane.h"

#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

using namespace Project;
using namespace Teskar::test;
using Teskar::CObjID;

namespace {

// Returns a reference to the live settings, so a test that wants to compare them later has to copy
// them first, as `former` does.
host::ToningVars& Toning()
{
    return PLumifuseUIPlugin::Get()->GetMerger()->GetToningVars();
}

/// What a user does to tone the picture, and what the dialog then shows
struct User {
    template <typename Pane> Pane& Find(CObjID id) const { return *dialog.FindChild<Pane>(id); }

    /// `entry` counts from 0, including dividers.
    void Choose(CObjID popup, int entry) const
    {
        platform::test::QueueAnswer({ .choice = entry, .paths = {} });
        Click(Find<Teskar::CRadioPopup>(popup));
    }
    void Enter(CObjID slider, std::u16string_view value) const
    {
        // Replace only types. Return enters the value, so tests about text that isn't entered call
        // Replace directly.
        Replace(Find<Teskar::CEditSlider>(slider).Field(), value);
        PressKey(kCode_Return);
    }
    // The key goes to whatever has the focus, so in a field with unfinished typing it takes back
    // the typing and not an earlier change.
    void Undo() const { PressKey(kZKey, platform::NSCommandKeyMask); }
    /// Drags from the middle of the track to the left.
    void DragSlider(CObjID slider) const
    {
        // On a track of 200 by 20, the mouse goes from 100,10 to 50,10.
        const Teskar::CPane& track = Find<Teskar::CEditSlider>(slider).Slider();
        const Teskar::CPointL size = track.GetBounds().Size();
        Drag(track, { size.x / 2, size.y / 2 }, { { size.x / 4, size.y / 2 } });
    }

    std::string Chosen(CObjID id) const
    {
        const auto& popup = Find<Teskar::CRadioPopup>(id);
        return std::string(popup.GetItemText(popup.GetStation()).View());
    }
    std::string Preset() const { return Chosen(kProject_PresetMenu); }
    std::vector<uint32_t> Picture() const { return PixelsOf(*dialog.GetPreviewPane()); }

    PDialog& dialog;
};

/// The planes of a picture with a wide range of light
std::array<std::vector<uint16_t>, 3> Toned(const host::ToningVars& vars)
{
    // Each row repeats the same ramp: the exponent goes from 0 to 63 / 8 = 7.875, so the light
    // goes from 1 to about 235, times 3, 2 and 1 for the three planes.
    constexpr int kSize = 64;
    std::vector<float> light[3];
    std::array<std::vector<uint16_t>, 3> levels;
    for (int plane = 0; plane < 3; ++plane) {
        for (int i = 0; i < kSize * kSize; ++i)
            light[plane].push_back(std::exp2(float(i % kSize) / 8) * float(3 - plane));
        levels[size_t(plane)].resize(kSize * kSize);
    }
    // The pointers are taken only after the vectors have their full size, because growing can move
    // their contents.
    const float* const source[] = { light[0].data(), light[1].data(), light[2].data() };
    uint16_t* const destination[] = { levels[0].data(), levels[1].data(), levels[2].data() };
    editor::ToneMap(vars, kSize, kSize, source, destination);
    return levels;
}

} // namespace

// Each case makes one change in a dialog of its own and then presses Undo once, even if the change
// isn't a step. Undo must then leave the checked settings as they were at the start.
TEST(Toning, ChangesUpdateThePictureThePresetAndUndo)
{
    enum EUndo { kNoStep, kStep };
    const struct {
        const char* what;
        std::function<void(const User&)> change;
        std::function<bool()> isRecorded;
        const char* preset;
        EUndo undo;
    } cases[] = {
        { "another method", [](const User& user) { user.Choose(kProject_ToningMethod, 2); },
            [] { return Toning().method == host::kExposureAndGamma; }, "Custom", kStep },
        { "8 bits", [](const User& user) { user.Choose(kProject_DepthPopup, 2); },
            [] { return PLumifuseUIPlugin::Get()->GetOutputBitDepth() == 8; }, "Default", kNoStep },
        { "32 bits", [](const User& user) { user.Choose(kProject_DepthPopup, 0); },
            [] { return PLumifuseUIPlugin::Get()->GetOutputBitDepth() == 32; }, "Custom", kNoStep },
        { "an entered value", [](const User& user) { user.Enter(kProject_Shadow, u"30"); },
            [] { return Toning().shallow == 30; }, "Custom", kStep },
        { "a value that is left by Tab, undone in the next field",
            [](const User& user) {
                // Leaving the field enters the value as Return does. The focus is then elsewhere,
                // and Undo must still take back the value.
                Replace(user.Find<Teskar::CEditSlider>(kProject_Shadow).Field(), u"30");
                PressKey(kCode_Tab);
            },
            [] { return Toning().shallow == 30; }, "Custom", kStep },
        { "the same value again", [](const User& user) { user.Enter(kProject_Shadow, u"0"); },
            [] { return Toning().shallow == 0; }, "Default", kNoStep },
        { "a value that is typed and taken back",
            [](const User& user) {
                // Undo brings back the old text while the field is still being edited, so Return
                // enters an unchanged value and no step is recorded.
                Replace(user.Find<Teskar::CEditSlider>(kProject_Shadow).Field(), u"30");
                user.Undo();
                PressKey(kCode_Return);
            },
            [] { return Toning().shallow == 0; }, "Default", kNoStep },
        { "rough edges",
            [](const User& user) {
                user.Find<Teskar::CTabbedFrame>(kProject_LASwitchPane).SelectIndex(2);
                Click(user.Find<Teskar::CCheckButton>(kProject_EdgeSmoothness), 0.05);
            },
            [] { return !Toning().smooth; }, "Custom", kStep },
        { "a mirrored curve", [](const User& user) { Click(user.Find<CGrayRamp>(kProject_ToneCurveHRamp)); },
            [] { return Toning().curve.count == 2; }, "Default", kNoStep },
        { "no ghosts",
            [](const User& user) { Click(user.Find<Teskar::CCheckButton>(kProject_Deghost), 0.05); },
            [] { return PLumifuseUIPlugin::Get()->GetMerger()->GetDeghostingReference() >= 0; }, "Custom",
            kNoStep },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        DialogRun run({ .screen = { 1280, 850 } });
        run.Run([&](PDialog& dialog) {
            const User user{ dialog };
            const host::ToningVars former = Toning();
            const std::vector<uint32_t> picture = user.Picture();
            EXPECT_EQ(user.Preset(), "Default");
            c.change(user);
            EXPECT_TRUE(c.isRecorded());
            EXPECT_EQ(user.Preset(), c.preset);
            // Compares two truth values: 8 bits and the mirrored curve keep Default and must leave
            // every pixel alone, while a change to Custom must be visible.
            EXPECT_EQ(user.Picture() != picture, user.Preset() == "Custom");
            user.Undo();
            EXPECT_EQ(Toning().method, former.method);
            EXPECT_EQ(user.Chosen(kProject_ToningMethod), "Local Adaptation");
            EXPECT_EQ(Toning().shallow, former.shallow);
            EXPECT_EQ(Toning().smooth, former.smooth);
            // Undoing a step restores the values but not the name, so the preset stays Custom.
            // Without a step, the name stays as the change left it.
            EXPECT_EQ(user.Preset(), c.undo == kStep ? "Custom" : c.preset);
        });
    }
}

TEST(Toning, StartsAtTheTopWhenOtherControlsAppear)
{
    const struct {
        const char* what;
        std::function<void(const User&)> change;
        bool showsOthers;
    } cases[] = {
        { "another value", [](const User& user) { user.Enter(kProject_Detail, u"3"); }, false },
        { "8 bits", [](const User& user) { user.Choose(kProject_DepthPopup, 2); }, false },
        { "another tab",
            [](const User& user) { user.Find<Teskar::CTabbedFrame>(kProject_LASwitchPane).SelectIndex(3); },
            true },
        { "32 bits", [](const User& user) { user.Choose(kProject_DepthPopup, 0); }, true },
        { "16 bits", [](const User& user) { user.Choose(kProject_DepthPopup, 1); }, true },
        { "another method", [](const User& user) { user.Choose(kProject_ToningMethod, 2); }, true },
    };
    // All cases share this dialog, so their order matters: 8 bits keeps the controls, 32 bits
    // brings others, and 16 bits then swaps them again. The low screen makes sure that there is
    // something to scroll.
    DialogRun run({ .screen = { 960, 460 } });
    run.Run([&](PDialog& dialog) {
        const User user{ dialog };
        auto& panel = *user.Find<Teskar::CScroller>(kProject_ToningSettings).GetScrollPane();
        for (const auto& c : cases) {
            SCOPED_TRACE(c.what);
            const Teskar::CPointL end = panel.GetScrollMax();
            EXPECT_GT(end.y, 0);
            panel.ScrollTo(end);
            c.change(user);
            // CPointL() is the top. A change that keeps the controls must not move the panel away
            // from where the user had scrolled.
            EXPECT_EQ(panel.GetScrollPosition(), c.showsOthers ? Teskar::CPointL() : end);
        }
        // The last case leaves a method whose controls need no scrolling. It has to come last,
        // since the loop requires a panel that can scroll.
        EXPECT_EQ(panel.GetScrollMax().y, 0) << "two sliders fit";
    });
}

TEST(Toning, UndoesOneChangeAtATime)
{
    const auto enter = [](const User& user) { user.Enter(kProject_Shadow, u"4"); };
    // The three presses count as one entry in `states`, so a single Undo has to take back all of
    // them. The click puts the focus in the field first.
    const auto step = [](const User& user) {
        Click(user.Find<Teskar::CEditSlider>(kProject_Shadow).Field());
        for (int i = 0; i < 3; ++i)
            PressKey(kCode_Up);
    };
    const auto drag = [](const User& user) { user.DragSlider(kProject_Highlight); };
    const auto addPoint = [](const User& user) { Click(*user.dialog.FindChildPane(kProject_ToneCurve)); };
    const struct {
        const char* what;
        std::vector<std::function<void(const User&)>> changes;
    } cases[] = {
        { "a drag after an entry", { enter, drag } },
        { "drags alone", { drag, [](const User& user) { user.DragSlider(kProject_Detail); } } },
        { "steps after an entry", { enter, step } },
        { "steps, and a drag of the same slider",
            { step, [](const User& user) { user.DragSlider(kProject_Shadow); } } },
        { "steps between other methods",
            { [](const User& user) { user.Choose(kProject_ToningMethod, 1); },
                [](const User& user) { user.Choose(kProject_ToningMethod, 0); }, step,
                [](const User& user) { user.Choose(kProject_ToningMethod, 1); } } },
        { "steps, and a point of the curve", { step, addPoint } },
        { "typing that isn't entered, before a click that leaves the focus in the field",
            { addPoint,
                [](const User& user) {
                    // The typed 4 already takes effect here, as the check after each change
                    // demands. It must become a step of its own although Return is never pressed.
                    Replace(user.Find<Teskar::CEditSlider>(kProject_Shadow).Field(), u"4");
                },
                [](const User& user) { Click(*user.dialog.FindChildPane(kProject_ToneCurveReset)); } } },
    };
    const auto now = [] {
        return testing::PrintToString(std::tuple(Toning().method, Toning().radius, Toning().shallow,
            Toning().highlights, Toning().detail, Toning().curve.count));
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        DialogRun run({ .height = 210 });
        run.Run([&](PDialog& dialog) {
            const User user{ dialog };
            // The start is stored twice to get one Undo more than there are changes. With two
            // changes the list holds start, start, first, second. The loop drops the last and then
            // expects first, start and start again, so the final Undo finds no step and must
            // change nothing.
            std::vector<std::string> states{ now(), now() };
            for (const auto& change : c.changes) {
                change(user);
                EXPECT_NE(now(), states.back());
                states.push_back(now());
            }
            for (states.pop_back(); !states.empty(); states.pop_back()) {
                user.Undo();
                EXPECT_EQ(now(), states.back());
            }
        });
    }
}

TEST(Toning, UndoRestoresGhostRemoval)
{
    DialogRun run;
    run.Run([](PDialog& dialog) {
        const User user{ dialog };
        const auto& box = user.Find<Teskar::CCheckButton>(kProject_Deghost);
        const auto& photographs = user.Find<PThumbnails>(kProject_Thumbnails);
        const auto click = [&](const Teskar::CRectL& place) {
            platform::test::Click(OnScreen(photographs, { place.left + 5, place.top + 5 }));
            Serve();
        };
        const auto reference = [] { return PLumifuseUIPlugin::Get()->GetMerger()->GetDeghostingReference(); };
        Click(box, 0.05);
        // Picks a photograph other than the one chosen automatically, so that the click makes a
        // difference: reference 0 leads to 1, and reference 1 leads to 2.
        const int32_t chosen = reference() == 1 ? 2 : 1;
        click(photographs.GetThumbCell(chosen).GetPixmapRect());
        user.Choose(kProject_PresetMenu, 0);
        EXPECT_FALSE(box.IsOn());
        user.Undo();
        EXPECT_TRUE(box.IsOn());
        EXPECT_EQ(reference(), chosen);

        user.Choose(kProject_PresetMenu, 0);
        // Takes the chosen photograph out of the merge between the preset and Undo. Undo turns
        // ghost removal on again, but the old reference can't be used, so another photograph has
        // to take its place.
        click(photographs.GetThumbCell(chosen).GetCheckboxRect());
        user.Undo();
        EXPECT_GE(reference(), 0);
        EXPECT_NE(reference(), chosen) << "it is no longer merged";
    });
}

TEST(Toning, IsResetWhileAltIsHeld)
{
    DialogRun run;
    run.Run([](PDialog& dialog) {
        const User user{ dialog };
        const std::vector<uint32_t> picture = user.Picture();
        const host::ToningVars former = Toning();
        const auto& photographs = user.Find<PThumbnails>(kProject_Thumbnails);
        const Teskar::CRectL box = photographs.GetThumbCell(1).GetCheckboxRect();
        platform::test::Click(OnScreen(photographs, { box.left + 5, box.top + 5 }));
        user.Enter(kProject_Shadow, u"80");
        EXPECT_NE(user.Picture(), picture);
        user.Choose(kProject_ToningMethod, 2);
        // Entry 0 is 32 bits, for the time the white point is changed. Entry 2 below then leaves 8
        // bits, so the reset has to restore both the white point and the depth of 16.
        user.Choose(kProject_DepthPopup, 0);
        const auto& whitePoint = user.Find<Teskar::CVarnelSlider>(kProject_FPScale);
        const Teskar::CNumber formerWhitePoint = whitePoint.GetValue();
        Click(whitePoint, 0.1);
        EXPECT_NE(whitePoint.GetValue(), formerWhitePoint);
        user.Choose(kProject_DepthPopup, 2);
        // Return isn't pressed after the typing, so the reset also has to replace unfinished text
        // in the field.
        const Teskar::CEditNumber& exposure = user.Find<Teskar::CEditSlider>(kProject_Exposure).Field();
        Replace(exposure, u"999"); // out of range
        {
            // The key stays down to the end of this block, which has to include the click, because
            // the button's effect depends on it.
            const HeldKey alt(kCode_Option);
            auto& button = user.Find<Teskar::CPushButton>(kProject_CancelButton);
            // The title changes while events are served, so the loop waits for it, but for 5
            // seconds at most, so that a failure can't hang the test.
            const auto end = platform::GetCurrentEventTime() + 5;
            while (button.Title().View() != "Reset" && platform::GetCurrentEventTime() < end)
                Serve();
            ClickWithoutAlert(button);
        }
        EXPECT_FALSE(dialog.IsClosing());
        EXPECT_EQ(exposure.GetString().View(), "0");
        EXPECT_EQ(whitePoint.GetValue(), formerWhitePoint);
        EXPECT_EQ(Toning().shallow, former.shallow);
        EXPECT_EQ(Toning().method, host::kLocalAdaptation);
        EXPECT_EQ(PLumifuseUIPlugin::Get()->GetOutputBitDepth(), 16);
        EXPECT_EQ(user.Preset(), "Default");
        EXPECT_TRUE(user.Picture() == picture) << "all photographs are merged again";
        // The whole reset is one step, so a single Undo brings back the 80.
        user.Undo();
        EXPECT_EQ(Toning().shallow, 80);
    });
}

TEST(Toning, SlidersShowTheirValueUntilADoubleClickResetsIt)
{
    DialogRun run;
    run.Run([](PDialog& dialog) {
        const User user{ dialog };
        const Teskar::CPane& track = user.Find<Teskar::CEditSlider>(kProject_Shadow).Slider();
        const std::vector<uint32_t> middle = PixelsOf(track);
        user.Enter(kProject_Shadow, u"80");
        EXPECT_NE(PixelsOf(track), middle);
        // The value is close to 0 but not 0, so the double click lands on the thumb and a reset
        // can still be told from no change.
        user.Enter(kProject_Shadow, u"2"); // The thumb is almost in the middle.
        platform::test::Click(PlaceIn(track), 2);
        Serve();
        EXPECT_EQ(Toning().shallow, 0);
    });
}

TEST(Toning, CanBeSavedInPresets)
{
    // The dialog looks for presets under XDG_DATA_HOME, so the folder, one preset and the variable
    // have to be ready before the DialogRun starts.
    const auto folder = std::filesystem::temp_directory_path() / "presets";
    const auto presets = folder / "lumifuse/presets";
    std::filesystem::create_directories(presets);
    std::ofstream(presets / "Dazzling.toning") << "brightness 7\n";
    setenv("XDG_DATA_HOME", folder.c_str(), true);
    DialogRun run;
    run.Run([&](PDialog& dialog) {
        const User user{ dialog };
        const auto command = [&](CObjID id) {
            dialog.HandleCommand(Teskar::CCommandMessage(id));
            Serve();
        };
        // The queued path has no extension. The dialog adds it, as the removal of Morning.toning
        // below shows.
        const auto save = [&](const char* name) {
            platform::test::QueueAnswer({ .choice = 0, .paths = { presets / name } });
            command(kCmnd_SavePreset);
            EXPECT_EQ(user.Preset(), name);
        };
        const auto& ghosts = user.Find<Teskar::CCheckButton>(kProject_Deghost);
        Click(ghosts, 0.05);
        user.Enter(kProject_Shadow, u"40");
        save("Evening");
        user.Enter(kProject_Shadow, u"60");
        save("Morning");
        // Undo passes over the save of Morning and takes back the entry of 60, which leaves the 40
        // entered before.
        user.Undo();
        EXPECT_EQ(Toning().shallow, 40) << "saving isn't a step that can be undone";

        user.Choose(kProject_PresetMenu, 0);
        EXPECT_EQ(Toning().shallow, 0);
        EXPECT_FALSE(ghosts.IsOn());
        // Entries include the divider, so the presets from the folder begin at 2: Dazzling is 2,
        // Evening 3 and Morning 4.
        user.Choose(kProject_PresetMenu, 2);
        EXPECT_EQ(user.Preset(), "Dazzling");
        EXPECT_EQ(Toning().brightness, 5) << "limited to the slider's range";
        user.Choose(kProject_PresetMenu, 3);
        EXPECT_EQ(user.Preset(), "Evening");
        EXPECT_EQ(Toning().shallow, 40);
        EXPECT_TRUE(ghosts.IsOn());

        const auto& list = user.Find<Teskar::CRadioPopup>(kProject_PresetMenu);
        const uint32_t count = list.ItemCount();
        // The file goes while the popup still lists it. The first answer below chooses Morning and
        // the second closes the alert, so they have to be queued in this order. Evening stays
        // current with its 40, not Morning's 60.
        std::filesystem::remove(presets / "Morning.toning");
        platform::test::QueueAnswer({ .choice = 4, .paths = {} });
        platform::test::QueueAnswer({ .choice = 0, .paths = {} });
        Click(list);
        EXPECT_EQ(list.ItemCount(), count - 1) << "the missing preset is removed after an alert";
        EXPECT_EQ(user.Preset(), "Evening");
        EXPECT_EQ(Toning().shallow, 40);

        platform::test::QueueAnswer({ .choice = 0, .paths = {} });
        command(kCmnd_DeleteCurrentPreset);
        EXPECT_EQ(user.Preset(), "Custom");
        EXPECT_EQ(Toning().shallow, 40);
    });
}

TEST(Toning, IsTheSameInThePreviewAndTheResult)
{
    for (int32_t method = 0; method < host::kToningMethodCount; ++method) {
        SCOPED_TRACE(method);
        DialogRun run;
        host::ToningVars shown;
        run.Run([&](PDialog& dialog) {
            host::ToningVars& vars = Toning();
            vars.method = method;
            // Moves each listed value by 1 and flips each listed flag through its pointer to
            // member, so that a setting that gets lost on the way to the result can show.
            for (const auto& value : host::kToningValues)
                vars.*value.field += 1;
            for (const auto& flag : host::kToningFlags)
                vars.*flag.field = !(vars.*flag.field);
            vars.curve.points[1].output -= 50;
            shown = vars;
            Click(User{ dialog }.Find<Teskar::CPushButton>(kProject_OKButton));
        });
        // Compares toned pictures and not the settings themselves, so a setting that the method
        // ignores may be missing from the result.
        EXPECT_TRUE(Toned(editor::ToningOf(run.Result())) == Toned(shown))
            << "The result lacks a setting. Does its row in HostProtocol.h name this method?";
    }
}
