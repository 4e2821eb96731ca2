/*
 * Plays the user of the dialog that asks for the exposures of photographs, and checks the values
 * it shows, keeps and hands to the merge. SilentPhotographs supplies the pictures and their known
 * settings; its Prepare runs a script on the dialog, which opens while the plug-in prepares. A
 * script either confirms the dialog, after which the test must finish the run, or leaves or
 * cancels it, which ends the run by itself. The last tests check the parsing of typed settings and
 * the conversion of exposure values without a dialog.
 */
#include "plugin/DialogIds.h"
#include "plugin/PSetEVDialog.h"
#include "tests/plugin/DialogRun.h"

#include "controls/CStaticText.h"
#include "controls/alerts/CMessageAlert.h"
#include "controls/fields/CEditNumber.h"
#include "controls/popups/CComboBox.h"
#include "foundation/text/NumberText.h"
#include "merge/PLumifuseUIPlugin.h"

#include <gmock/gmock.h>

#include <cmath>

using namespace Project;
using namespace Teskar::test;

namespace {

/// Photographs without exposure data, or with the given exposures
class SilentPhotographs : public TestRun {
public:
    explicit SilentPhotographs(std::vector<editor::SourceExposure> exposures = { {}, {}, {} })
        : TestRun(int(exposures.size()), 96, 64, 8, [](int photograph, int, int x, int) {
            // Three stops from left to right, and half a stop less for each further photograph:
            // the middle of photograph 1 gets 250 * 2^(-1.5 - 0.5) = 62.5, rounded to 63. Nothing
            // exceeds 250, so no sample is clipped.
            return uint16_t(std::lround(250 * std::exp2((x / 96.0 - 1) * 3 - photograph / 2.0)));
        })
    {
        parameters.playMode = host::kPlayWithDialog;
        std::vector<editor::Source> sources;
        for (size_t i = 0; i < exposures.size(); ++i) {
            const std::string name = std::to_string(i) + ".png";
            sources.push_back({ name, "", exposures[i], { name.begin(), name.end() } });
        }
        // Must be in place before Prepare, because the dialog takes the file names and the known
        // exposures from this list.
        PutTask('LxPs', { editor::SourceList(sources, 96, 64, 8) });
    }

    int16_t Prepare(const std::function<void(PSetEVDialog& dialog)>& script)
    {
        const PluginResources resources;
        // The cast gives null while another kind of window, or none, is in front, so the script
        // waits for the right one. The user must exist before the call below, which returns only
        // when the dialog has closed.
        const UserAt user([] { return dynamic_cast<PSetEVDialog*>(Teskar::CWindow::GetFrontWindow()); },
            [&](Teskar::CWindow& window) { script(dynamic_cast<PSetEVDialog&>(window)); });
        return Call(host::kPrepare);
    }
};

void Press(PSetEVDialog& dialog, Teskar::CObjID button)
{
    Click(*dialog.FindChildPane(button));
}

std::string TextOf(PSetEVDialog& dialog, Teskar::CObjID label)
{
    return std::string(dynamic_cast<Teskar::CStaticText&>(*dialog.FindChildPane(label)).GetText().View());
}

} // namespace

TEST(ExposureDialog, AsksForEachPhotograph)
{
    SilentPhotographs run;
    const int16_t result = run.Prepare([](PSetEVDialog& dialog) {
        const auto isAble = [&](Teskar::CObjID id) { return dialog.FindChildPane(id)->IsAble(); };
        EXPECT_EQ(TextOf(dialog, kProject_Caption), "1 of 3");
        EXPECT_EQ(TextOf(dialog, kProject_SrcFilename), "0.png");
        EXPECT_FALSE(isAble(kProject_PrevButton));
        // No click is needed first: the dialog opens with the keyboard in the field for the time.
        Type(u"1/4");
        Press(dialog, kProject_NextButton);
        // Typing replaces the value that was copied from the first photograph.
        Type(u"0.125 s");
        Press(dialog, kProject_NextButton);
        EXPECT_EQ(TextOf(dialog, kProject_SrcFilename), "2.png");
        EXPECT_FALSE(isAble(kProject_NextButton));
        // The copied time is shown, but it doesn't count as entered until the user types or
        // confirms it.
        EXPECT_FALSE(isAble(kProject_EVOKButton));
        Type(u"1/15");
        EXPECT_TRUE(isAble(kProject_EVOKButton));

        Press(dialog, kProject_PrevButton);
        // A text that is no time in any photograph blocks OK, even though the last one is
        // complete.
        Replace(*dialog.FindChildPane(kProject_ExpTime), u"soon");
        EXPECT_FALSE(isAble(kProject_EVOKButton));
        Click(*dialog.FindChildPane(kProject_UseEV));
        EXPECT_FALSE(isAble(kProject_ExpTimeControls));
        Replace(*dialog.FindChildPane(kProject_RawEV), u"12.5");
        // The first Return only enters the typed value; the second one presses OK.
        PressKey(kCode_Return);
        EXPECT_FALSE(dialog.IsClosing());
        PressKey(kCode_Return);
        EXPECT_TRUE(dialog.WasOKed());
    });
    EXPECT_EQ(result, host::kSuccess);
    // The second time comes from the exposure value 12.5, not from the 0.125 s typed before: 2^3.5
    // / 100 is about 0.113 s. On this scale 9 means 1/100 s, and each step up doubles the time.
    const double times[] = { 0.25, std::exp2(12.5 - 9) / 100, 1 / 15.0 };
    for (uint32_t i = 0; i < 3; ++i) {
        const QVPiece& piece = *PLumifuseUIPlugin::Get()->GetPiece(i);
        EXPECT_DOUBLE_EQ(piece.fExposure, times[i]);
        EXPECT_DOUBLE_EQ(piece.fAperture, 4) << "f/4 on the sources' scale";
        EXPECT_EQ(piece.fISOValue, 100);
    }
    run.Call(host::kFinish);
}

TEST(ExposureDialog, EndsTheMergeWhenCancelledWhateverHasBeenTyped)
{
    SilentPhotographs run;
    const int16_t result = run.Prepare([](PSetEVDialog& dialog) {
        Click(*dialog.FindChildPane(kProject_UseEV));
        // Clicking Cancel takes the keyboard away from a field with an unusual value, which must
        // neither raise an alert nor keep the dialog open.
        Type(u"9999");
        ClickWithoutAlert(*dialog.FindChildPane(kProject_EVCancelButton));
        EXPECT_TRUE(dialog.IsClosing());
    });
    EXPECT_EQ(result, host::kUserCanceled);
}

TEST(ExposureDialog, StartsEachPhotographAtItsFirstField)
{
    SilentPhotographs run;
    run.Prepare([](PSetEVDialog& dialog) {
        Type(u"1/15");
        PressKey(kCode_Tab);
        Type(u"8");
        PressKey(kCode_Return);
        Press(dialog, kProject_NextButton);
        // The aperture was edited last, but the text must go to the time of the new photograph,
        // which has taken over f/8.
        Type(u"1/2");
        EXPECT_EQ(dialog.GetExposureValue(1), 0.5);
        EXPECT_DOUBLE_EQ(dialog.GetApertureValue(1), host::ApertureValue(8));
        Replace(*dialog.FindChildPane(kProject_ISO), u"200");
        Press(dialog, kProject_PrevButton);
        Type(u"1/4");
        EXPECT_EQ(dialog.GetExposureValue(0), 0.25);
        // The choice of the form holds for the next photograph too, so its first field is now the
        // exposure value.
        Click(*dialog.FindChildPane(kProject_UseEV));
        Press(dialog, kProject_NextButton);
        Type(u"5");
        // 2^(5 - 9) / 100 = 0.000625 s, whatever aperture and ISO value were set before.
        EXPECT_DOUBLE_EQ(dialog.GetExposureValue(1), std::exp2(5 - 9) / 100);
    });
}

TEST(ExposureDialog, OnlyChangesWhatTheUserChanges)
{
    SilentPhotographs run;
    run.Prepare([](PSetEVDialog& dialog) {
        const auto expect = [&](uint32_t photograph, double time, double fNumber) {
            EXPECT_DOUBLE_EQ(dialog.GetExposureValue(photograph), time) << photograph;
            EXPECT_DOUBLE_EQ(dialog.GetApertureValue(photograph), host::ApertureValue(fNumber)) << photograph;
            EXPECT_EQ(dialog.GetISOValue(photograph), 100) << photograph;
        };
        Type(u"1/16000");
        Press(dialog, kProject_NextButton);
        // Nothing has been typed for this photograph yet, so undoing must leave its copied time
        // alone.
        PressKey(kCode_Z, platform::NSCommandKeyMask);
        Replace(*dialog.FindChildPane(kProject_FStop), u"8");
        expect(1, 1 / 16000.0, 8);
        Press(dialog, kProject_NextButton);
        Type(u"0.3");
        // The other form shows 0.3 s as a rounded 13.91, which would convert back to about 0.3006
        // s. Switching forms and photographs must therefore keep the original time, as the last
        // check demands.
        Click(*dialog.FindChildPane(kProject_UseEV));
        Press(dialog, kProject_PrevButton);
        Press(dialog, kProject_NextButton);
        Press(dialog, kProject_EVOKButton);
        EXPECT_TRUE(dialog.WasOKed());
        expect(0, 1 / 16000.0, 4);
        expect(1, 1 / 16000.0, 8);
        expect(2, 0.3, 4);
    });
    run.Call(host::kFinish);
}

TEST(ExposureDialog, ShowsEachExposureInBothForms)
{
    SilentPhotographs run;
    run.Prepare([](PSetEVDialog& dialog) {
        auto& time = dynamic_cast<Teskar::CComboBox&>(*dialog.FindChildPane(kProject_ExpTime));
        auto& value = dynamic_cast<Teskar::CEditNumber&>(*dialog.FindChildPane(kProject_RawEV));
        Type(u"1/512");
        // log2(100 / 512) + 9 = 6.64, rounded to two decimals.
        EXPECT_EQ(value.GetString().View(), "6.64");
        Click(time, 0.95);
        // Moves to the last entry of the open list. The value shown is that of 16 s: log2(1600) +
        // 9 = 19.64.
        PressKey(kCode_End);
        EXPECT_EQ(value.GetString().View(), "19.64") << "the list is still open";
        Click(*dialog.FindChildPane(kProject_UseEV));
        // By 2^(value - 9) / 100, 9 gives 0.01 s, -2 gives 1 / (2048 * 100) s and 60 gives 2^51 /
        // 100 s, shown without its fraction. The first pair is spelled out so that the type of the
        // list can be deduced.
        for (const auto& [typed, shown] : { std::pair(u"9", std::string_view("0.01")), { u"-2", "1/204800" },
                 { u"60", "22517998136852" } }) {
            Replace(value, typed);
            EXPECT_EQ(time.GetString().View(), shown);
        }
        Click(*dialog.FindChildPane(kProject_UseExpTime));
        Press(dialog, kProject_NextButton);
        // The tolerance of a second covers the fraction of 0.48 s that the time field doesn't
        // show.
        EXPECT_NEAR(dialog.GetExposureValue(0), std::exp2(60 - 9) / 100, 1);
    });
}

TEST(ExposureDialog, StartsWithTheStoredExposures)
{
    const double aperture = host::ApertureValue(11);
    // Only the second photograph lacks its settings. It gets a typed time, while aperture and ISO
    // value come from the first.
    SilentPhotographs run({ { 1 / 30.0, aperture, 400 }, {}, { 1 / 320.0, aperture, 400 } });
    const int16_t result = run.Prepare([](PSetEVDialog& dialog) {
        Press(dialog, kProject_NextButton);
        Type(u"1/125");
        Press(dialog, kProject_NextButton);
        // The last photograph has a stored exposure, so OK works without typing anything.
        Press(dialog, kProject_EVOKButton);
    });
    EXPECT_EQ(result, host::kSuccess);
    const double times[] = { 1 / 30.0, 1 / 125.0, 1 / 320.0 };
    for (uint32_t i = 0; i < 3; ++i) {
        const QVPiece& piece = *PLumifuseUIPlugin::Get()->GetPiece(i);
        EXPECT_DOUBLE_EQ(piece.fExposure, times[i]);
        EXPECT_DOUBLE_EQ(piece.fAperture, aperture);
        EXPECT_EQ(piece.fISOValue, 400);
    }
    run.Call(host::kFinish);
}

TEST(ExposureDialog, TakesMissingSettingsFromTheFirstPhotographThatHasThem)
{
    // Zeros stand for missing settings, so the fourth photograph knows only its ISO value. The
    // third is the first with an aperture, which is why f/1.8 and ISO 1000 are expected below
    // rather than f/8 and ISO 100.
    SilentPhotographs run({ {}, {}, { 1 / 320.0, host::ApertureValue(1.8), 1000 }, { 0, 0, 400 },
        { 1 / 80.0, host::ApertureValue(8), 100 } });
    run.Prepare([](PSetEVDialog& dialog) {
        Type(u"1/30");
        Press(dialog, kProject_NextButton);
        Press(dialog, kProject_NextButton);
        for (uint32_t i = 0; i < 2; ++i) {
            // The second photograph was only passed by, yet it has the time typed for the first.
            EXPECT_DOUBLE_EQ(dialog.GetExposureValue(i), 1 / 30.0) << i;
            EXPECT_DOUBLE_EQ(dialog.GetApertureValue(i), host::ApertureValue(1.8)) << i;
            EXPECT_EQ(dialog.GetISOValue(i), 1000) << i;
        }
        Press(dialog, kProject_NextButton);
        EXPECT_DOUBLE_EQ(dialog.GetExposureValue(3), 1 / 30.0);
        EXPECT_EQ(dialog.GetISOValue(3), 400) << "its own";
    });
}

TEST(ExposureDialog, StartsNewPhotographsLikeTheFirst)
{
    SilentPhotographs run;
    run.Prepare([](PSetEVDialog& dialog) {
        Type(u"soon");
        // A text that is no time doesn't prevent moving on.
        Press(dialog, kProject_NextButton);
        Type(u"later");
        Replace(*dialog.FindChildPane(kProject_ISO), u"400");
        Press(dialog, kProject_PrevButton);
        Type(u"1/30");
        Press(dialog, kProject_NextButton);
        // This photograph has been shown before, so it keeps its own ISO value although the first
        // one has changed since.
        EXPECT_EQ(dialog.GetISOValue(1), 400) << "not a new one";
        Press(dialog, kProject_NextButton);
        // A new photograph copies the first one, not the one before it, which has ISO 400.
        EXPECT_EQ(dialog.GetISOValue(2), 100);
        EXPECT_DOUBLE_EQ(dialog.GetExposureValue(2), 1 / 30.0);
        // The second photograph still has "later" as its time.
        EXPECT_FALSE(dialog.FindChildPane(kProject_EVOKButton)->IsAble());
    });
}

TEST(ExposureDialog, RejectsExposuresThatCannotBeMerged)
{
    const struct {
        std::u16string_view last;
        const char* reason;
    } cases[] = { { u"1/60", "same exposure" }, { u"1/99999999999999999999", "far apart" } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.reason);
        SilentPhotographs run;
        run.Prepare([&](PSetEVDialog& dialog) {
            // The first two photographs keep the time they start with, so only the last one
            // decides whether the exposures can be merged.
            Press(dialog, kProject_NextButton);
            Press(dialog, kProject_NextButton);
            Type(c.last);
            std::string message;
            {
                // A second user for the alert, which opens inside the click on OK and holds it up
                // until closed. The script only reads the texts; UserAt then closes the alert, and
                // the outer script continues.
                const UserAt alert(
                    [] { return dynamic_cast<Teskar::CMessageAlert*>(Teskar::CWindow::GetFrontWindow()); },
                    [&](Teskar::CWindow& window) {
                        for (const Teskar::CPane* pane : window.Children()) {
                            if (const auto* text = dynamic_cast<const Teskar::CStaticText*>(pane))
                                message += text->GetText().View();
                        }
                    });
                Press(dialog, kProject_EVOKButton);
            }
            EXPECT_THAT(message, testing::HasSubstr(c.reason));
            EXPECT_FALSE(dialog.IsClosing());
            // Typing replaces the rejected time without a click. One differing exposure is enough,
            // although the first two photographs still share theirs.
            Type(u"1/15");
            Press(dialog, kProject_EVOKButton);
            EXPECT_TRUE(dialog.WasOKed());
        });
        run.Call(host::kFinish);
    }
}

TEST(ExposureDialog, AcceptsASinglePhotograph)
{
    // A single photograph can't differ from another, so the check for equal exposures must not
    // stop it.
    SilentPhotographs run({ { 1 / 30.0, 4, 100 } });
    const int16_t result = run.Prepare([](PSetEVDialog& dialog) {
        Press(dialog, kProject_EVOKButton);
        EXPECT_TRUE(dialog.WasOKed());
    });
    EXPECT_EQ(result, host::kSuccess);
    run.Call(host::kFinish);
}

TEST(ExposureDialog, EntersWhatIsRightAsItIsShown)
{
    const struct {
        const char* what;
        std::function<void(PSetEVDialog& dialog)> confirm;
    } cases[] = {
        { "Return", [](PSetEVDialog&) { PressKey(kCode_Return); } },
        { "Tab", [](PSetEVDialog&) { PressKey(kCode_Tab); } },
        { "the same entry of the list",
            [](PSetEVDialog& dialog) {
                Click(*dialog.FindChildPane(kProject_ExpTime), 0.95);
                PressKey(kCode_Return);
            } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // Both photographs lack a time and get the same one. The different ISO values keep their
        // exposures apart, otherwise OK would be answered with an alert.
        SilentPhotographs run({ { 0, 0, 100 }, { 0, 0, 400 } });
        run.Prepare([&](PSetEVDialog& dialog) {
            Press(dialog, kProject_NextButton);
            // Acts like a switch to another program and back, during which the field loses the
            // keyboard.
            dialog.Deactivate();
            dialog.Activate();
            EXPECT_FALSE(dialog.FindChildPane(kProject_EVOKButton)->IsAble())
                << "neither Next nor another program enters anything";
            c.confirm(dialog);
            // Return must only enter the shown value here, not press OK as well.
            EXPECT_FALSE(dialog.IsClosing());
            Press(dialog, kProject_EVOKButton);
            EXPECT_TRUE(dialog.WasOKed());
        });
        run.Call(host::kFinish);
    }
}

TEST(ExposureDialog, ArrowKeysContinueFromTheTypedEntry)
{
    SilentPhotographs run;
    run.Prepare([](PSetEVDialog& dialog) {
        auto& ISO = dynamic_cast<Teskar::CComboBox&>(*dialog.FindChildPane(kProject_ISO));
        Replace(ISO, u"400");
        // The typed text hasn't been entered with Return, but the list must continue from it:
        // after 400 comes 800, whatever was chosen before.
        PressKey(kCode_Down);
        EXPECT_EQ(ISO.GetString().View(), "800");
    });
}

TEST(ExposureSettings, ParseCommonNotations)
{
    // The environment keeps this value after the test, so each test that depends on the locale
    // sets its own.
    setenv("LC_ALL", "en_US.UTF-8", true);
    // A comma before exactly three digits separates thousands, as in "1/2,000", unless only a zero
    // precedes it, as in "0,125"; otherwise it is a decimal comma. Further points and slashes are
    // skipped or end the number: "2.5.1" is 2.51 and "1/2/4" is 1/2. A zero divisor is ignored,
    // and an empty text gives 0. Digits of other scripts count as well.
    const struct {
        const char* text;
        double value;
    } cases[] = { { "1/125", 0.008 }, { "0.5", 0.5 }, { "1/2.5", 0.4 }, { " 200 iso", 200 },
        { "2.5.1", 2.51 }, { "", 0 }, { "1/0", 1 }, { "1/2/4", 0.5 }, { "f/5.6", 5.6 }, { "१/१२५", 0.008 },
        { "0,5", 0.5 }, { "f/5,6", 5.6 }, { "0,125", 0.125 }, { "1/2,000", 0.0005 }, { "12,800 ISO", 12800 },
        { "1,024,000", 1024000 } };
    for (const auto& c : cases)
        EXPECT_DOUBLE_EQ(ParseExposureTime(Teskar::CString().AssignUTF8(c.text)), c.value) << c.text;
}

TEST(ExposureSettings, AcceptDecimalCommasInLocalesThatUseThem)
{
    setenv("LC_ALL", "de_DE.UTF-8", true);
    // With English rules the three digits after the comma would make this 2125.
    EXPECT_EQ(ParseExposureTime("2,125"), 2.125);
}

TEST(ExposureSettings, ConvertExposureValuesAndBack)
{
    for (const double value : { -3.5, 0.0, 9.74, 20.0 }) {
        ExpInfo info;
        EVToExpInfo(value, info);
        // Allows only for the rounding of the logarithm and the power, so the conversion must not
        // round to the two decimals that the dialog shows.
        EXPECT_NEAR(ExpInfoToEV(info), value, 1e-12);
    }
}
