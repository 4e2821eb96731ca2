/*
 * Checks how command-line arguments become Options, which defaults fill the gaps and which
 * arguments are refused with a UsageError. Parse() supplies two sample photographs, which are used
 * when the arguments name none. Whether `--silent` is given matters: without it, the dialog can
 * still correct the depth, so more combinations are accepted. Most tests therefore include it.
 */
#include "editor/CommandLine.h"

#include <gmock/gmock.h>

using namespace editor;
using namespace testing;

namespace {

// Takes the arguments by value because the parser wants pointers to writable characters. The
// strings live until the parser has returned.
Options Parse(std::vector<std::string> arguments)
{
    std::vector<char*> pointers;
    for (auto& argument : arguments)
        pointers.push_back(argument.data());
    return ParseCommandLine(pointers, { "sample1.jpg", "sample2.jpg" });
}

} // namespace

TEST(CommandLine, ReadsEveryOption)
{
    // Options and photographs may be mixed, and a value may follow a space or an equals sign.
    // After `--` even a name that begins with dashes is a photograph. Three exposures match the
    // three photographs.
    const Options options = Parse(
        { "--silent", "a.jpg", "--depth", "8", "--exposure", "1/125,f5.6,100", "--ghost=1", "--exposure",
            "4,,200", "--output", "out.png", "--result", "--exposure", "2", "--", "--b.jpg", "c.jpg" });
    EXPECT_THAT(options.photographs, ElementsAre("a.jpg", "--b.jpg", "c.jpg"));
    EXPECT_TRUE(options.silent && options.printResult);
    EXPECT_EQ(options.depth, 8);
    EXPECT_EQ(options.ghost, 1);
    EXPECT_EQ(options.output, "out.png");
    ASSERT_EQ(options.exposures.size(), 3u);
    // The fraction 1/125 is calculated. In the second exposure the f-number is left empty and
    // becomes 0, while the ISO value after it still counts.
    EXPECT_EQ(options.exposures[0].time, 0.008);
    EXPECT_EQ(options.exposures[0].fNumber, 5.6);
    EXPECT_EQ(options.exposures[1].fNumber, 0);
    EXPECT_EQ(options.exposures[1].iso, 200);
    EXPECT_TRUE(Parse({ "-h" }).help);
}

TEST(CommandLine, HasADefaultDepthAndSamples)
{
    struct {
        std::vector<std::string> arguments;
        int depth;
    } cases[] = {
        { {}, 16 },
        { { "--output", "a.pfm" }, 32 },
        { { "--output", "a.PNG" }, 16 },
        { { "--output", "a.png", "--depth", "8" }, 8 },
        { { "--output", "map", "--depth", "32" }, 32 },
    };
    for (auto& c : cases) {
        c.arguments.push_back("--silent");
        const Options options = Parse(c.arguments);
        EXPECT_EQ(options.depth, c.depth);
        EXPECT_THAT(options.photographs, ElementsAre("sample1.jpg", "sample2.jpg"));
    }
}

TEST(CommandLine, RejectsInvalidArguments)
{
    // The exposure cases from the second on give two values for the two samples, so the number of
    // exposures is right and only the first value is wrong. The case with a single exposure fails
    // because of the number.
    const std::vector<std::string> cases[] = {
        { "--loud" },
        { "-s" },
        { "--silent=yes" },
        { "--depth" },
        { "--depth", "12" },
        { "--ghost", "2" },
        { "--ghost", "-1" },
        { "--ghost", "one" },
        { "--output", "picture" },
        { "--output", "a.png", "--depth", "32" },
        { "--output", "a.tif", "--depth", "16" },
        { "--output", "a.exr", "--depth", "32" },
        { "only-one.jpg" },
        { "--exposure", "1" },
        { "--exposure", "0", "--exposure", "1" },
        { "--exposure", "1/0", "--exposure", "1" },
        { "--exposure", "1,f4,100,7", "--exposure", "1" },
        { "--exposure", "nan", "--exposure", "1" },
        { "--exposure", "1,fast", "--exposure", "1" },
        { "--exposure", "2,5", "--exposure", "1" },
    };
    for (auto arguments : cases) {
        // For the lone `--depth`, this lands where its number should be.
        arguments.push_back("--silent");
        EXPECT_THROW(Parse(arguments), UsageError) << PrintToString(arguments);
    }
}

TEST(CommandLine, AcceptsAnotherDepthIfTheDialogCanChangeIt)
{
    // The same arguments are refused above, where `--silent` is added.
    EXPECT_EQ(Parse({ "--output", "a.png", "--depth", "32" }).depth, 32);
    EXPECT_EQ(Parse({ "--output", "a" }).depth, 16);
    // Wrong extensions and impossible values are refused with or without the dialog.
    for (const std::vector<std::string>& arguments :
        { std::vector<std::string>{ "--output", "a.tif" }, { "--ghost", "0" } })
        EXPECT_THROW(Parse(arguments), UsageError) << PrintToString(arguments);
}
