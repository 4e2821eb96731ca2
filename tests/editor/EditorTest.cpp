/*
 * Runs the whole editor in the test's process, with a command line as its input and the exit
 * status, the error output and the files in a fresh folder as its results. The first tests cover
 * errors and a missing display. The last two compute photographs from a known distribution of
 * light, merge them to a float map and compare what they read back with that light.
 */
#include "editor/Editor.h"
#include "editor/FloatMap.h"
#include "platform/desktop/NSApplication.h"
#include "tests/editor/TestFiles.h"

#include <gmock/gmock.h>
#include <sanitizer/lsan_interface.h>

#include <cmath>
#include <cstdlib>

using namespace testing;

namespace {

struct Outcome {
    int status;
    std::string errors;
};

// Run gets pointers to mutable characters, so the arguments are taken by value and must outlive
// the call. The program's name isn't among them. Capturing starts right before the run and ends
// when the text is fetched, so the result holds just what this run printed.
Outcome RunEditor(std::vector<std::string> arguments)
{
    std::vector<char*> pointers;
    for (auto& argument : arguments)
        pointers.push_back(argument.data());
    internal::CaptureStderr();
    const int status = editor::Run(pointers);
    return { status, internal::GetCapturedStderr() };
}

} // namespace

TEST(Editor, PrintsOneLineForAnError)
{
    const TestFolder folder;
    const std::string a = folder.Path("a.png"), b = folder.Path("b.png"), wide = folder.Path("wide.png");
    WritePng(a, { 1, 1, 1, 8, { 1 } });
    WritePng(b, { 1, 1, 1, 8, { 2 } });
    WritePng(wide, { 2, 1, 1, 8, { 1, 2 } });
    const std::string text = folder.Write("text.jpg", "Dear\n diary");
    // Status 2 goes with a wrong number of photographs or an output that is also an input, and
    // status 1 with what goes wrong with the files or their exposures. The name that contains a
    // newline must be printed with a question mark in its place, or the message would take two
    // lines.
    struct {
        std::vector<std::string> arguments;
        int status;
        std::string line;
    } cases[] = {
        { { "--silent", a }, 2, "at least two photographs" },
        { { "--silent", a, text }, 1, text },
        { { "--silent", a, folder.Path("été\n.png") }, 1, "été?.png: No such file" },
        { { "--silent", a, wide }, 1, wide },
        { { "--silent", a, b }, 1, a + ": it has no exposure time" },
        { { "--silent", a, b, "--exposure", "1", "--exposure", "1" }, 1, "the same exposure" },
        { { "--silent", a, b, "--exposure", "1", "--exposure", "1e-40" }, 1,
            a + " and " + b + ": their exposures are impossibly far apart" },
        { { "--silent", a, b, "--ghost", "0" }, 2, "three photographs" },
        { { "--silent", a, b, "--exposure", "1", "--exposure", "4", "--output", b }, 2, b },
        { { "--silent", a, b, "--exposure", "1", "--exposure", "4", "--output", folder.Path("none/c.png") },
            1, "none/c.png: No such file" },
    };
    for (const auto& c : cases) {
        const Outcome outcome = RunEditor(c.arguments);
        EXPECT_EQ(outcome.status, c.status);
        EXPECT_THAT(outcome.errors, AllOf(StartsWith("lumifuse: "), HasSubstr(c.line), EndsWith("\n")));
        // Together with EndsWith, this means that the one newline is the last character.
        EXPECT_EQ(std::ranges::count(outcome.errors, '\n'), 1) << outcome.errors;
    }
    // None of the failures may leave a result or an unfinished file beside the four inputs.
    EXPECT_THAT(folder.Names(), ElementsAre("a.png", "b.png", "text.jpg", "wide.png"));
}

TEST(Editor, RemovesTemporaryFilesIfTheDesktopFails)
{
    const TestFolder folder;
    setenv("TMPDIR", folder.Path("").c_str(), true);
    // Qt treats a platform plugin that it can't find as a fatal error. The run must nevertheless
    // end with status 1 and one message, and its temporary files must be gone. The environment is
    // set before the child process starts, which inherits it.
    setenv("QT_QPA_PLATFORM", "none", true);
    std::string photograph = folder.Path("a.png");
    // The photograph doesn't exist, but it is given twice to pass the check for at least two. The
    // expected message shows that the desktop fails before the file is missed.
    char* const arguments[] = { photograph.data(), photograph.data() };
    EXPECT_EXIT(editor::Run(arguments), ExitedWithCode(1), "^lumifuse: .*platform plugin.*\n$");
    EXPECT_THAT(folder.Names(), IsEmpty());
}

TEST(Editor, DoesNotReplaceFilesWithoutADisplay)
{
    const TestFolder folder;
    std::vector<std::string> arguments = { "--output", folder.Path("merged.png") };
    for (const char* const exposure : { "1", "4" }) {
        const std::string name = folder.Path(exposure + std::string(".png"));
        WritePng(name, { 1, 1, 1, 8, { 100 } });
        arguments.insert(arguments.end(), { name, "--exposure", exposure });
    }
    unsetenv("QT_QPA_PLATFORM");
    unsetenv("WAYLAND_DISPLAY");
    // With the other two variables unset, Qt is left with an X display whose name is invalid, so
    // it can't connect.
    setenv("DISPLAY", ":none", true);
    {
        // Qt leaks a few bytes if it can't connect to the display.
        const __lsan::ScopedDisabler noLeakCheck;
        // Makes the first attempt to connect here, while the leak check is off.
        platform::NSApplication::sharedApplication();
    }
    // Replacing an existing file needs the user's consent, which nobody can give without a
    // display. The run must fail and leave the contents alone. Once the file is removed, the same
    // arguments succeed with a single line about the missing display.
    folder.Write("merged.png", "mine");
    const Outcome refused = RunEditor(arguments);
    EXPECT_EQ(refused.status, 1);
    EXPECT_THAT(refused.errors, HasSubstr("to replace " + folder.Path("merged.png") + " without a dialog"));
    EXPECT_EQ(ReadFile(folder.Path("merged.png")), "mine");

    std::filesystem::remove(folder.Path("merged.png"));
    const Outcome merged = RunEditor(arguments);
    EXPECT_EQ(merged.status, 0);
    EXPECT_THAT(merged.errors, MatchesRegex("lumifuse: no display is available[^\n]*\n"));
    EXPECT_THAT(folder.Names(), ElementsAre("1.png", "4.png", "merged.png"));
}

/// Three exposures, two stops apart, of light that increases from left to right, photographed with a camera
/// whose levels are its square root.
TEST(Editor, RecoversTheLightOfAScene)
{
    constexpr int kWidth = 640, kHeight = 400;
    // Ten stops across the picture, 64 pixels for each: 2^-10 at the left edge, 1/32 in the middle
    // and almost 1 at the right edge.
    const auto light = [](int x) { return std::exp2(10.0 * x / kWidth - 10); };
    for (const int depth : { 8, 16 }) {
        const TestFolder folder;
        const int white = (1 << depth) - 1;
        std::vector<std::string> arguments = { "--silent", "--output", folder.Path("merged.pfm") };
        for (const int exposure : { 1, 4, 16 }) {
            Picture picture{ kWidth, kHeight, 3, depth, {} };
            // The samples are interleaved, so i / 3 is the pixel and its remainder by the width is
            // the column: i = 1925 is pixel 641, which is column 1 of the second row.
            for (int i = 0; i < kWidth * kHeight * 3; ++i) {
                // Light beyond 1 is clipped to white, as in a camera. In column 320 with exposure
                // 16, 1/32 * 16 = 0.5, whose root of 0.707 gives level 180 of 255.
                const double level = std::sqrt(std::min(1.0, light(i / 3 % kWidth) * exposure));
                picture.samples.push_back(uint16_t(level * white));
            }
            const std::string name = folder.Path(std::to_string(exposure) + ".png");
            WritePng(name, picture);
            arguments.insert(arguments.end(), { name, "--exposure", std::to_string(exposure) });
        }
        const Outcome outcome = RunEditor(arguments);
        ASSERT_EQ(outcome.status, 0) << outcome.errors;

        const editor::FloatMap merged(folder.Path("merged.pfm"));
        std::vector<float> row(kWidth * 3);
        merged.ReadRow(kHeight / 2, row.data());
        // Accepts a column if at least two exposures show it neither too dark nor too bright.
        // Column 320 has levels 45, 90 and 180, so all three count. Column 0 has about 8, 16 and
        // 32, so just one does, and the column is skipped.
        const auto isCertain = [&](int x) {
            int certain = 0;
            for (const int exposure : { 1, 4, 16 }) {
                const double level = 255 * std::sqrt(light(x) * exposure);
                certain += level > 30 && level < 225;
            }
            return certain >= 2;
        };
        // The scale of the merged map isn't prescribed, so the quotient of result and light may
        // have any value, but it has to be nearly the same in each accepted column. Only red is
        // compared.
        double least = 1e9, most = 0;
        for (int x = 0; x < kWidth; ++x) {
            if (isCertain(x)) {
                least = std::min(least, row[size_t(x) * 3] / light(x));
                most = std::max(most, row[size_t(x) * 3] / light(x));
            }
        }
        EXPECT_LT(most / least, 1.06);
    }
}

/// Only one photograph shows a bright square. Another one is chosen as the reference, by its position on the
/// command line, which differs from the order of the exposures.
TEST(Editor, UsesTheChosenPhotographWhereSomethingMoved)
{
    constexpr int kWidth = 640, kHeight = 400;
    const auto light = [](int x) { return std::exp2(5.0 * x / kWidth - 8); };
    const TestFolder folder;
    std::vector<std::string> arguments = { "--silent", "--output", folder.Path("merged.pfm") };
    // The first photograph, with exposure 4, is the one with the square. Position 1, counted from
    // 0, is then the photograph with exposure 1. Sorted by exposure, position 1 would be the one
    // with the square, so mixing up the two orders makes the last check fail.
    for (const int exposure : { 4, 1, 16 }) {
        Picture picture{ kWidth, kHeight, 3, 8, {} };
        for (int i = 0; i < kWidth * kHeight * 3; ++i) {
            const int x = i / 3 % kWidth, y = i / 3 / kWidth;
            // The square is six times as bright as the light around it, yet isn't clipped: in
            // column 320 the light is 0.022, and 0.022 * 4 * 6 is about 0.53.
            const bool isSquare = exposure == 4 && x >= 300 && x < 340 && y >= 180 && y < 220;
            picture.samples.push_back(
                uint16_t(255 * std::sqrt(std::min(1.0, light(x) * exposure * (isSquare ? 6 : 1)))));
        }
        const std::string name = folder.Path(std::to_string(exposure) + ".png");
        WritePng(name, picture);
        arguments.insert(arguments.end(), { name, "--exposure", std::to_string(exposure) });
    }
    // Row 200 crosses the square and row 100 doesn't. As the light depends on the column alone,
    // the quotient in column 320 is 1 if the square leaves no trace. The second call relies on
    // --silent replacing the map of the first.
    const auto squareOverSurroundings = [&] {
        const Outcome outcome = RunEditor(arguments);
        EXPECT_EQ(outcome.status, 0) << outcome.errors;
        const editor::FloatMap merged(folder.Path("merged.pfm"));
        std::vector<float> inside(kWidth * 3), outside(kWidth * 3);
        merged.ReadRow(200, inside.data());
        merged.ReadRow(100, outside.data());
        return inside[320 * 3] / outside[320 * 3];
    };
    EXPECT_GT(squareOverSurroundings(), 1.5);
    arguments.insert(arguments.end(), { "--ghost", "1" });
    EXPECT_NEAR(squareOverSurroundings(), 1, 0.1);
}
