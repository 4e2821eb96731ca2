/*
 * Runs the merge through the host's calls and checks the result descriptor and the files that come
 * out. The order is prepare, start, finish: start fails without prepare, and the merger is used
 * between prepare and finish. A successful start names a file of 32-bit floats under 'LxTp', which
 * outlives finish, so the tests remove it themselves. Get and CurveOf read the descriptor by key,
 * and Scene supplies pixels whose light the tests can predict.
 */
#include "foundation/files/CDirectory.h"
#include "foundation/files/CFile.h"
#include "foundation/files/CFilePort.h"
#include "merge/PLumifuseUIPlugin.h"
#include "tests/TestRun.h"

#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>

using namespace Project;

namespace {

// The expected file headers spell out 320 200, so they have to change with these sizes.
constexpr int kWidth = 320;
constexpr int kHeight = 200;

/// Light that increases from left to right, photographed with a camera whose levels are its square root.
uint16_t Scene(int photograph, int, int x, int)
{
    // Covers 9 stops across the width, each photograph one stop darker than the one before.
    // Photograph 0 starts at 1/128, which gives level 22, and is white from column 249; photograph
    // 2 stays just below white.
    const double light = std::exp2(9.0 * x / kWidth - 7 - photograph);
    return uint16_t(255 * std::sqrt(std::min(1.0, light)));
}

template <class Type> Type Get(const host::Descriptor& result, uint32_t key)
{
    // A missing key gives an empty or zero value, so the comparison fails instead of the program.
    // A value of another type makes std::get throw.
    const editor::Value* const value = result.Find(key);
    return value ? std::get<Type>(value->held) : Type();
}

std::vector<float> CurveOf(const host::Descriptor& result)
{
    std::vector<float> curve;
    for (const editor::Value& value : Get<host::List>(result, 'LxCV').values)
        curve.push_back(float(std::get<double>(value.held)));
    return curve;
}

} // namespace

TEST(MergeRun, DescribesTheResultToTheHost)
{
    TestRun run(3, kWidth, kHeight, 8, Scene);
    ASSERT_EQ(run.Call(host::kPrepare), 0);
    ASSERT_EQ(run.Call(host::kStart), 0);
    const host::Descriptor result = run.Result();
    EXPECT_EQ(run.Call(host::kFinish), 0);
    EXPECT_EQ(Get<int32_t>(result, 'LxRS'), 0);
    EXPECT_EQ(Get<int32_t>(result, 'LxOD'), 16);
    // The scene's levels are light to the power 1/2, so the expected gamma is 2.2 divided by 2.
    EXPECT_NEAR(Get<double>(result, 'LxGm'), 2.2 / 2, 0.02);
    EXPECT_EQ(Get<int32_t>(result, editor::TypeOfText("method")), host::kLocalAdaptation);
    EXPECT_GT(CurveOf(result).size(), 1u);

    const std::string path = Get<std::string>(result, 'LxTp');
    // Three floats of 4 bytes per pixel make 16 + 12 * 320 * 200 = 768016 bytes with the header.
    EXPECT_EQ(
        std::filesystem::file_size(path), std::string("PF\n320 200\n-1.0\n").size() + 12 * kWidth * kHeight);
    EXPECT_EQ(std::filesystem::status(path).permissions(), std::filesystem::perms(0600));
    std::filesystem::remove(path);
}

TEST(MergeRun, MergesGrayDocuments)
{
    for (const int depth : { 8, 16 }) {
        TestRun run(3, kWidth, kHeight, depth, [=](int photograph, int, int x, int y) {
            // In 16 bits, level 255 becomes 32640, just under the 32768 that counts as white.
            return Scene(photograph, 0, x, y) * (depth == 16 ? 128 : 1);
        });
        run.record.imageMode = depth == 16 ? host::kGray16Mode : host::kGrayMode;
        ASSERT_EQ(run.Call(host::kPrepare), 0);
        ASSERT_EQ(run.Call(host::kStart), 0);
        const std::string path = Get<std::string>(run.Result(), 'LxTp');
        run.Call(host::kFinish);
        std::ifstream file(path, std::ios::binary);
        file.ignore(std::string("PF\n320 200\n-1.0\n").size());
        std::vector<float> row(kWidth * 3);
        // All rows of the scene are alike, so the first one in the file is enough.
        file.read(reinterpret_cast<char*>(row.data()), std::streamsize(row.size() * sizeof(float)));
        for (size_t x = 30; x < kWidth; ++x) {
            EXPECT_EQ(row[x * 3], row[x * 3 + 1]);
            EXPECT_EQ(row[x * 3], row[x * 3 + 2]);
            EXPECT_GE(row[x * 3], row[x * 3 - 3] * 0.9f);
        }
        // Column 280 has 6.2 stops more light than column 60, about 73 times as much, so a factor
        // of 16 leaves plenty of room.
        EXPECT_GT(row[280 * 3], row[60 * 3] * 16);
        std::filesystem::remove(path);
    }
}

TEST(MergeRun, LeavesNoFileWhenItIsStopped)
{
    TestRun run(3, kWidth, kHeight, 8, Scene);
    // Cancels as soon as the merge asks. The result still names the file, though it must no longer
    // exist.
    run.record.testAbort = [] { return true; };
    ASSERT_EQ(run.Call(host::kPrepare), 0);
    EXPECT_EQ(run.Call(host::kStart), host::kUserCanceled);
    EXPECT_EQ(Get<int32_t>(run.Result(), 'LxRS'), -128);
    const std::string path = Get<std::string>(run.Result(), 'LxTp');
    EXPECT_NE(path, "");
    EXPECT_FALSE(std::filesystem::exists(path));
}

TEST(MergeRun, JoinsStripsWithoutASeam)
{
    // Large enough for two strips, the second of which is one row taller
    constexpr int kRows = 901;
    // Light increases downwards here: row 900 takes column 319 of the scene. Nothing changes
    // within a row, so each row has to be one repeated value.
    TestRun run(3, 1300, kRows, 8,
        [](int photograph, int, int, int y) { return Scene(photograph, 0, y * kWidth / kRows, 0); });
    ASSERT_EQ(run.Call(host::kPrepare), 0);
    ASSERT_EQ(run.Call(host::kStart), 0);
    const std::string path = Get<std::string>(run.Result(), 'LxTp');
    run.Call(host::kFinish);
    std::ifstream file(path, std::ios::binary);
    file.ignore(std::string("PF\n1300 901\n-1.0\n").size());
    std::vector<float> row(1300 * 3);
    float before = 0;
    for (int y = 0; y < kRows; ++y) {
        file.read(reinterpret_cast<char*>(row.data()), std::streamsize(row.size() * sizeof(float)));
        EXPECT_EQ(std::ranges::count(row, row[0]), std::ssize(row)) << "row " << y;
        // Neighbouring rows differ by at most 9/320 of a stop, about 2 percent, so a drop of more
        // than 10 percent means a seam.
        if (y > 90) {
            EXPECT_GE(row[0], before * 0.9f) << "row " << y;
        }
        before = row[0];
    }
    // The stream is tested before peek, which sets its end flag. Together, the two checks show
    // that the file holds exactly 901 rows.
    EXPECT_TRUE(file.good());
    EXPECT_EQ(file.peek(), EOF);
    std::filesystem::remove(path);
}

TEST(MergeRun, RejectsSourcesThatCannotBeMerged)
{
    const std::string source = "fWidth:320\tfHeight:200\tfExposure:1\tfISOValue:100\tfFullName:/0.png\t\n";
    const std::string darker = "fWidth:320\tfHeight:200\tfExposure:0.5\tfISOValue:100\tfFullName:/1.png\t\n";
    // An empty message matches any output, so those cases check only the return value. In the
    // third case, the size in bytes exceeds 64 bits and must not wrap around to something small.
    struct {
        const char* what;
        std::string sources;
        const char* message;
    } cases[] = {
        { "nothing", "", "" },
        { "sources without a size", "fExposure:1\t\nfExposure:2\t\n", "" },
        { "more than a disk can take",
            "fWidth:2147483647\tfHeight:2147483647\tfExposure:1\t\nfExposure:2\tfWidth:1\tfHeight:1\t\n",
            "not enough space" },
        { "sources exposed alike", source + source, "" },
        { "impossible exposures", source + "fWidth:320\tfHeight:200\tfExposure:-1\tfISOValue:100\t\n", "" },
        { "a source without a layer",
            source + "fWidth:320\tfHeight:200\tfExposure:2\tfFullName:/gone.png\t\n", "gone.png" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        TestRun run(2, kWidth, kHeight, 8, Scene);
        run.PutTask('LxPs', { c.sources });
        testing::internal::CaptureStderr();
        EXPECT_EQ(run.Call(host::kPrepare), 1);
        EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr(c.message));
    }

    // In other hosts, a group can have the same name as a photograph.
    TestRun run(2, kWidth, kHeight, 8, Scene);
    run.record.documentInfo->layers->composite = nullptr;
    testing::internal::CaptureStderr();
    EXPECT_EQ(run.Call(host::kPrepare), 1);
    EXPECT_THAT(testing::internal::GetCapturedStderr(), testing::HasSubstr("no colours"));
}

TEST(MergeRun, CannotStartWithoutPreparing)
{
    TestRun run(3, kWidth, kHeight, 8, Scene);
    EXPECT_EQ(run.Call(host::kStart), 1);
    EXPECT_EQ(Get<int32_t>(run.Result(), 'LxRS'), -128);
    EXPECT_EQ(Get<std::string>(run.Result(), 'LxTp'), "");
    // With nowhere to put the result, the return value is what tells the host of the failure.
    run.record.descriptorParameters = nullptr;
    EXPECT_NE(run.Call(host::kStart), 0);
}

TEST(MergeRun, SavesAndLoadsTheCurve)
{
    const std::string path = testing::TempDir() + "curve.rcv";
    std::ofstream(path) << std::string(5000, 'x');
    const Teskar::CFile file(Teskar::CString().AssignUTF8(path));
    TestRun run(3, kWidth, kHeight, 8, Scene);
    ASSERT_EQ(run.Call(host::kPrepare), 0);
    PMerger& merger = *PLumifuseUIPlugin::Get()->GetMerger();
    EXPECT_FALSE(merger.LoadResponseCurve(file));
    // Read after the failed load and before the gamma is set to 1, so that the second load has
    // something to restore.
    const float gamma = merger.GetResponseGamma();
    ASSERT_TRUE(merger.SaveResponseCurve(file.Parent(), "curve.rcv", false));
    merger.SetResponseGamma(1);
    EXPECT_EQ(merger.GetResponseGamma(), 1);
    ASSERT_TRUE(merger.LoadResponseCurve(file));
    EXPECT_NEAR(merger.GetResponseGamma(), gamma, 0.0001);
    EXPECT_TRUE(merger.InitializeResponseCurves(file));
    run.Call(host::kFinish);
    std::filesystem::remove(path);
}

TEST(MergeRun, ReplaysARecordedCurve)
{
    host::List recorded;
    for (const double coefficient : { 0.0, 0.1, 0.9 })
        recorded.values.push_back({ coefficient });
    TestRun run(3, kWidth, kHeight, 8, Scene);
    run.PutTask('LxCV', { recorded });
    ASSERT_EQ(run.Call(host::kPrepare), 0);
    PMerger& merger = *PLumifuseUIPlugin::Get()->GetMerger();
    // Has to be read first, because GetResponseCurveFromPrefs replaces the merger's curve.
    const float blended = merger.GetResponseGamma();
    EXPECT_TRUE(merger.GetResponseCurveFromPrefs(false));
    EXPECT_GT(blended, merger.GetResponseGamma());
    run.Call(host::kFinish);
}
