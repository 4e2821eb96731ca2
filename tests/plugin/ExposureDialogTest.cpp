#include "plugin/DialogIds.h"
#include "plugin/PSetEVDialog.h"
#include "tests/plugin/DialogRun.h"

#include "controls/CStaticText.h"
#include "foundation/text/NumberText.h"
#include "merge/PLumifuseUIPlugin.h"

#include <gtest/gtest.h>

#include <cmath>

using namespace Project;
using namespace Teskar::test;

namespace {

/// Three photographs that tell nothing of their exposure
class SilentPhotographs : public TestRun {
public:
    SilentPhotographs()
        : TestRun(3, 96, 64, 8, [](int photograph, int, int x, int) {
            return uint16_t(std::lround(250 * std::exp2((x / 96.0 - 1) * 3 - photograph / 2.0)));
        })
    {
        parameters.playMode = host::kPlayWithDialog;
        std::vector<editor::Source> sources;
        for (const std::string name : { "0.png", "1.png", "2.png" })
            sources.push_back({ name, "", {}, { name.begin(), name.end() } });
        PutTask('LxPs', { editor::SourceList(sources, 96, 64, 8) });
    }

    int16_t Prepare(const std::function<void(PSetEVDialog& dialog)>& script)
    {
        const PluginResources resources;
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
        Type(u"1/4");
        Press(dialog, kProject_NextButton);
        // What is typed replaces the value that comes from the first.
        Type(u"0.125 s");
        Press(dialog, kProject_NextButton);
        EXPECT_EQ(TextOf(dialog, kProject_SrcFilename), "2.png");
        EXPECT_FALSE(isAble(kProject_NextButton));
        EXPECT_FALSE(isAble(kProject_EVOKButton));
        Type(u"1/15");
        PressKey(kCode_Return);
        EXPECT_FALSE(dialog.IsClosing());
        EXPECT_TRUE(isAble(kProject_EVOKButton));

        // What is no time keeps the dialog open.
        Press(dialog, kProject_PrevButton);
        Replace(*dialog.FindChildPane(kProject_ExpTime), u"soon");
        Press(dialog, kProject_EVOKButton);
        EXPECT_FALSE(dialog.IsClosing());
        Click(*dialog.FindChildPane(kProject_UseEV));
        EXPECT_FALSE(isAble(kProject_ExpTimeControls));
        Replace(*dialog.FindChildPane(kProject_RawEV), u"12.5");
        Press(dialog, kProject_EVOKButton);
        EXPECT_TRUE(dialog.WasOKed());
    });
    EXPECT_EQ(result, host::kSuccess);
    const double times[] = { 0.25, std::exp2(12.5 - 9) / 100, 1 / 15.0 };
    for (uint32_t i = 0; i < 3; ++i) {
        const QVPiece& piece = *PLumifuseUIPlugin::Get()->GetPiece(i);
        EXPECT_DOUBLE_EQ(piece.fExposure, times[i]);
        EXPECT_DOUBLE_EQ(piece.fAperture, 4) << "f/4 on the sources' scale";
        EXPECT_EQ(piece.fISOValue, 100);
    }
    run.Call(host::kFinish);
}

TEST(ExposureDialog, EndsTheMergeWhenCancelled)
{
    SilentPhotographs run;
    EXPECT_NE(
        run.Prepare([](PSetEVDialog& dialog) { Press(dialog, kProject_EVCancelButton); }), host::kSuccess);
}

TEST(ExposureSettings, ReadWhatPeopleWrite)
{
    const struct {
        const char* text;
        double value;
    } cases[] = { { "1/125", 0.008 }, { "0.5", 0.5 }, { "1/2.5", 0.4 }, { " 200 iso", 200 },
        { "2.5.1", 2.51 }, { "", 0 }, { "1/0", 1 }, { "1/2/4", 0.5 }, { "f/5.6", 5.6 }, { "१/१२५", 0.008 } };
    for (const auto& c : cases)
        EXPECT_DOUBLE_EQ(ParseExposureTime(Teskar::CString().AssignUTF8(c.text)), c.value) << c.text;
}

TEST(ExposureSettings, KeepAnExposureValue)
{
    for (const double value : { -3.5, 0.0, 9.74, 20.0 }) {
        ExpInfo info;
        EVToExpInfo(value, info);
        EXPECT_NEAR(ExpInfoToEV(info), value, 1e-12);
    }
}
