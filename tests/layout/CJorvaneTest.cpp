/*
 * Makes real windows and panes from layout texts and checks their sizes, their pixels and what is
 * left after a failure. The Probe hooks let a test step in while a pane is measured, built or
 * initialized; they are static, so a hook stays in place until it is replaced. ExpectDialog
 * compares a window with kDialog, whichever way it was opened, and FailureOf turns an exception
 * and the error output into one string. Several tests use a window or layout again after a
 * failure, to show that nothing half-made remains.
 */
#include "TestLayout.h"

#include "app/DisposeLater.h"
#include "foundation/CBlock.h"
#include "foundation/Framework.h"
#include "graphics/CRetained.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"
#include "platform/files/Resources.h"
#include "tests/platform/TestFolder.h"

#include <gmock/gmock.h>

#include <stdexcept>

using namespace Teskar;
using namespace Teskar::test;
using testing::HasSubstr;

namespace {

constexpr const char* kDialog = R"(
red = 16711680; green = 65280; blue = 255;
gSpace = 10;
CDialog(window_title: 'A dialog', margin: 20, child_vertical: align_top)
{
    Probe(color: red, width: 200, height: 30);
    CPane(placement: place_row, horizontal: align_fill)
    {
        Probe(color: green, width: 50, height: 20);
        Probe(color: blue, width: 60, height: 40, horizontal: align_right);
    }
}
)";

/// The smallest rectangle around all pixels of a colour.
CRectL PlaceOf(const platform::NSImage& picture, uint32_t color)
{
    // Starts empty and stays so if the colour doesn't occur. The first matching pixel has to
    // replace it, since a union that included the corner 0, 0 would give wrong places.
    CRectL place;
    for (int y = 0; y < picture.height; ++y) {
        for (int x = 0; x < picture.width; ++x) {
            // The mask drops the highest byte, so that only red, green and blue are compared. The
            // index is calculated as size_t, as rows times width could exceed an int.
            if ((picture.pixels[size_t(y) * picture.width + x] & 0xFFFFFF) == color)
                CRectL::_Union(place, { x, y, x + 1, y + 1 }, place);
        }
    }
    return place;
}

void ExpectDialog(CWindow& window)
{
    // The width is 200 and two margins of 20. The height is 20 + 30 + 10 + 40 + 20, where the 10
    // comes from gSpace.
    EXPECT_EQ(window.GetView().Size(), CPointL(240, 120));
    EXPECT_EQ(window.Title().View(), "A dialog");
    const auto picture
        = CRetained<platform::NSImage>::Adopt(platform::test::CreatePicture(*window.GetOSWindow()));
    EXPECT_EQ(PlaceOf(*picture.Get(), 0xFF0000), CRectL(20, 20, 220, 50));
    // The row spans 60 to 100, as high as its blue probe. The green one is 20 high and centred in
    // it, so it starts at 60 + (40 - 20) / 2 = 70.
    EXPECT_EQ(PlaceOf(*picture.Get(), 0x00FF00), CRectL(20, 70, 70, 90));
    // The row fills the width up to 220, so the right-aligned probe starts at 220 - 60 = 160.
    EXPECT_EQ(PlaceOf(*picture.Get(), 0x0000FF), CRectL(160, 60, 220, 100));
}

/// A resource file with a valid and a faulty description.
class Descriptions {
public:
    Descriptions()
    {
        fFolder.Write("KIVf/Test.kiv", kDialog);
        fFolder.Write("KIVf/Faulty.kiv", "CDialog()\n\n)");
        fFile = platform::OpenResFile(fFolder.ref.path);
        EXPECT_GT(fFile, 0);
        // Called whenever the file has been opened or closed, so that the next search for a
        // resource doesn't rely on the earlier state.
        ClearResourceRefNum();
    }
    ~Descriptions()
    {
        // The file is closed before the folder that contains it goes, because members are
        // destroyed after this body has run.
        platform::CloseResFile(fFile);
        ClearResourceRefNum();
    }

private:
    TestFolder fFolder;
    int16_t fFile = 0;
};

// The result is "task|error|output" for a CException, "text|output" for a standard exception and
// "none|output" if nothing was thrown. The output is read in each of these cases, which also ends
// the capture.
std::string FailureOf(const std::function<void()>& act)
{
    testing::internal::CaptureStderr();
    std::string failure = "none";
    try {
        act();
    } catch (const CException& exception) {
        failure = Localized(exception.Task()) + "|" + Localized(exception.Error());
    } catch (const std::exception& exception) {
        failure = exception.what();
    }
    return failure + "|" + testing::internal::GetCapturedStderr();
}

} // namespace

using Jorvane = LayoutTest;

TEST_F(Jorvane, OpensWindowsFromTextsBlocksAndResources)
{
    // Has to live as long as the cases run, since one of them opens its window from the resource
    // file.
    const Descriptions descriptions;
    CMemoryBlock block;
    // Everything after a NUL is ignored.
    const std::string bytes = kDialog + std::string("\0garbage(", 9);
    // The size is passed along, so the NUL and the eight characters behind it really are in the
    // block.
    block.Assign(bytes.data(), 0, bytes.size());
    struct {
        const char* what;
        std::function<void(CWindow&)> open;
    } cases[] = {
        { "text", [](CWindow& made) { made.OpenFromDefinition(kDialog); } },
        { "block", [&](CWindow& made) { made.OpenFromBlock(block); } },
        { "resource", [](CWindow& made) { made.OpenFromResourceName("Test.kiv"); } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // Starts with 40 by 40, so the size that ExpectDialog finds must come from the text.
        CWindow made(
            &process, kWin_Dialog, kWin_CanMove, CWindowState(0, { 0, 0 }, { 40, 40 }), kID_NULL, false);
        c.open(made);
        EXPECT_TRUE(made.IsOpen());
        ExpectDialog(made);
    }
}

TEST_F(Jorvane, MakesAndRunsWindows)
{
    CWindow* const made = MakeWindow(kDialog, nullptr);
    ASSERT_NE(made, nullptr);
    EXPECT_EQ(made->Owner(), &process);
    // MakeWindow leaves the opening to its caller.
    made->Open();
    ExpectDialog(*made);
    DisposeLater(made);

    bool ran = false;
    // Has to be posted first, because RunWindow doesn't return before the window is closed. The
    // block runs inside that call and ends it.
    Post([&] {
        ran = true;
        CExecutable::GetRunning()->SetClosing(true);
    });
    RunWindow(kDialog, nullptr);
    EXPECT_TRUE(ran);
    // A text whose top view isn't a window yields null, not an exception.
    EXPECT_EQ(MakeWindow("Probe(width: 5);", nullptr), nullptr);

    // If the text turns out to be faulty after the window was created, the window is deleted.
    EXPECT_THAT(FailureOf([] { MakeWindow("CDialog(view_id: 'test/lost') { Probe( }", nullptr); }),
        HasSubstr("*definition == 0"));
    // The window was given an ID, so this search would find it if it still belonged to the
    // process.
    EXPECT_EQ(process.SubLocate("test/lost"), nullptr);
}

TEST_F(Jorvane, GrowsWindowsToTheirContent)
{
    // The width is too small for the probe and the height more than enough. Each direction takes
    // the larger value: 200 from the content, 300 from the text.
    constexpr const char* kText = "CDialog(width: 50, height: 300) { Probe(width: 200, height: 40); }";
    CWindow* const made = MakeWindow(kText, nullptr);
    ASSERT_NE(made, nullptr);
    EXPECT_EQ(made->GetView().Size(), CPointL(200, 300));
    DisposeLater(made);
    // An existing window of 40 by 40 ends up with the same size as one that MakeWindow creates.
    CWindow own(
        &process, kWin_Dialog, kWin_CanMove, CWindowState(0, { 50, 50 }, { 40, 40 }), kID_NULL, false);
    own.OpenFromDefinition(kText);
    EXPECT_EQ(own.GetView().Size(), CPointL(200, 300));
}

TEST_F(Jorvane, ViewsCanDisposeOfThemselves)
{
    constexpr const char* kText = "CDialog(view_id: 'test/lost') { Probe(); }";
    window.BuildWindow();
    // A pane made in an initialized window is initialized at once, which is what calls the hook.
    // In MakesPanesInAView, where the window isn't prepared like this, the pane stays
    // uninitialized.
    window.InitializeHierarchy();
    Probe::onInitialize = [](Probe& probe) { DisposeLater(&probe); };
    // The caller gets null instead of a pointer to a pane that is gone.
    EXPECT_EQ(MakeKivPane("Probe();", window, nullptr), nullptr);
    EXPECT_FALSE(window.HasChildren());

    Probe::onInitialize = [](Probe& probe) { DisposeLater(probe.GetWindow()); };
    EXPECT_EQ(MakeWindow(kText, nullptr), nullptr);
    EXPECT_EQ(process.SubLocate("test/lost"), nullptr);

    Probe::onInitialize = nullptr;
    // Here the window is disposed of while it runs rather than while it is made. RunWindow has to
    // return all the same.
    Post([] { DisposeLater(CExecutable::GetRunning()); });
    RunWindow(kText, nullptr);
    EXPECT_EQ(process.SubLocate("test/lost"), nullptr);
}

TEST_F(Jorvane, CreatesEveryKindOfWindow)
{
    struct {
        const char* name;
        int32_t kind;
    } cases[] = {
        { "CWindow", kWin_Document },
        { "CDocumentWindow", kWin_Document },
        { "CAlert", kWin_Alert },
        { "CDialog", kWin_Dialog },
        { "CFloater", kWin_Palette },
        { "CToolbar", kWin_Toolbar },
        { "CPopup", kWin_Popup },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        const std::string text = c.name + std::string("(width: 90, height: 60, window_can_close: 1);");
        CWindow* const made = MakeWindow(text.c_str(), nullptr);
        ASSERT_NE(made, nullptr);
        EXPECT_EQ(made->GetKind(), c.kind);
        // The features must match exactly, so no kind of window may add some of its own to those
        // in the text.
        EXPECT_EQ(made->GetFeatures().Bits(), uint32_t(kWin_CanClose));
        EXPECT_EQ(made->GetView().Size(), CPointL(90, 60));
        DisposeLater(made);
    }
}

TEST_F(Jorvane, OpensNothingFromAFaultyDescription)
{
    const Descriptions descriptions;
    // The task and the error as FailureOf joins them. What follows in some cases is the message
    // from the error output.
    constexpr const char* kNoWindow
        = "The window could not be opened.|Its description is missing or describes no window.|";
    struct {
        const char* what;
        std::function<void(CWindow&)> open;
        std::string failure;
    } cases[] = {
        { "no resource", [](CWindow& made) { made.OpenFromResourceName("Missing.kiv"); },
            kNoWindow + std::string("There is no such layout,Missing.kiv,0\n") },
        { "no window", [](CWindow& made) { made.OpenFromDefinition("Probe();"); }, kNoWindow },
        { "unknown class", [](CWindow& made) { made.OpenFromDefinition("\nNothing();"); },
            kNoWindow + std::string("No views of class Nothing,layout text,2\n") },
        { "an error in a resource", [](CWindow& made) { made.OpenFromResourceName("Faulty.kiv"); },
            "Warning! (*definition == 0)|Can't read \")\",Faulty.kiv,3\n" },
        { "an error behind the window",
            [](CWindow& made) { made.OpenFromDefinition("CDialog()\n{\n  Probe(;\n}"); },
            "Warning! (*definition == 0)|Can't read \";\",layout text,3\n" },
        { "a pane that fails",
            [](CWindow& made) {
                Probe::onBuild = [](CJorvane&, Probe&) { throw std::runtime_error("no pane"); };
                made.OpenFromDefinition(kDialog);
            },
            "no pane|no pane,layout text,6\n" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        CWindow made(
            &process, kWin_Dialog, kWin_CanMove, CWindowState(0, { 0, 0 }, { 40, 40 }), kID_NULL, false);
        // Only the start is compared, so further output behind it doesn't matter.
        EXPECT_THAT(FailureOf([&] { c.open(made); }), testing::StartsWith(c.failure));
        EXPECT_FALSE(made.IsOpen());
        EXPECT_EQ(made.GetOSWindow(), nullptr);
        EXPECT_FALSE(made.HasChildren());
        // In the later cases the window was already being built when the error occurred, so its
        // bounds have to be taken back too.
        EXPECT_EQ(made.GetWindowState().LastBounds(), CRectL());

        // The hook must go before the second attempt, or it would throw again. That attempt shows
        // that a failure leaves the window object usable.
        Probe::onBuild = nullptr;
        made.OpenFromDefinition(kDialog);
        ExpectDialog(made);
    }
}

TEST_F(Jorvane, MakesPanesInAView)
{
    int data = 0;
    // The pointer given to MakeKivPane has to reach each pane unchanged.
    Probe::onBuild = [&](CJorvane& layout, Probe&) { EXPECT_EQ(layout.ClientData(), &data); };
    CPane* const pane
        = MakeKivPane("CPane(spacing: 5) { Probe(width: 30, height: 10); Probe(width: 20, height: 10,"
                      "cushion: 1); }",
            window, &data);
    ASSERT_NE(pane, nullptr);
    EXPECT_EQ(pane->GetParent(), &window);
    EXPECT_FALSE(pane->IsInitialized());
    ASSERT_EQ(pane->ChildCount(), 2u);
    // The second probe's cell starts at 10 + 5 = 15, and its cushion moves it to 1, 16. The
    // cushion is added around the 20 by 10, it doesn't shrink the probe.
    EXPECT_EQ(pane->GetChild(1)->GetEnclosureView(), CRectL(1, 16, 21, 26));
    EXPECT_EQ(
        MeasureKivPane("CPane(spacing: 5) { Probe(width: 30, height: 10); Probe(width: 20, height: 10); }",
            window, nullptr),
        CPointL(30, 25));

    // If one pane can't be created, none of them are.
    Probe::onBuild = [&](CJorvane&, Probe& probe) {
        // A probe is already in its parent when it is built, so this is true for the second one.
        // The first has been completed by then and has to be removed again.
        if (probe.GetParent()->ChildCount() == 2)
            throw std::runtime_error("no pane");
    };
    EXPECT_THAT(FailureOf([&] { MakeKivPane("CPane() { Probe(); Probe(); }", window, nullptr); }),
        HasSubstr("no pane"));
    // The one child left is the pane made at the start of this test.
    EXPECT_EQ(window.ChildCount(), 1u);
    // The same applies if the description contains a window, which stands for the existing one.
    EXPECT_THAT(FailureOf([&] {
        MakeKivPane("CPane() { CDialog() { CPane() { Probe(); Probe(); } } }", *pane, nullptr);
    }),
        HasSubstr("no pane"));
    EXPECT_EQ(pane->ChildCount(), 2u);
    EXPECT_EQ(window.ChildCount(), 1u);
}

TEST_F(Jorvane, OutsetsApplyToEachSide)
{
    // The more specific name wins: a single side over width or height, and these over the plain
    // outset. Thus 2 for all and 5 for the left give 5, 2, 2, 2. Both word orders are understood,
    // as in outset_left and left_outset.
    struct {
        const char* parameters;
        CRectL outsets;
    } cases[] = {
        { "outset: 2, outset_left: 5", { 5, 2, 2, 2 } },
        { "outset_width: 3, left_outset: 6", { 6, 0, 3, 0 } },
        { "outset: 1, height_outset: 4", { 1, 4, 1, 4 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.parameters);
        CRectL outsets;
        Probe::onBuild = [&](CJorvane& layout, Probe&) {
            outsets = { layout.Get_num32("left_outset", 0), layout.Get_num32("top_outset", 0),
                layout.Get_num32("right_outset", 0), layout.Get_num32("bottom_outset", 0) };
        };
        MakeKivPane(("Probe(" + std::string(c.parameters) + ");").c_str(), window, nullptr);
        EXPECT_EQ(outsets, c.outsets);
    }
}

TEST_F(Jorvane, ViewsSeeTheVariablesOfTheirBlocks)
{
    std::string seen;
    Probe::onMeasure = [&](CJorvane& layout) {
        for (const char* name : { "whole", "block", "own", "outer" })
            seen += std::to_string(layout.Get_num32(name, 0)) + " ";
    };
    MeasureKivPane("whole = 1; CPane(outer: 2) { block = 3; own = 4; CPane() { Probe(own: 5); } Probe(); }",
        window, nullptr);
    // Four values for each probe. The first one's own parameter 5 hides the 4 of the block, while
    // the second one sees the 4. Assignments before the top view and parameters of a parent read
    // as 0.
    EXPECT_EQ(seen, "0 3 5 0 0 3 4 0 ");
}

TEST_F(Jorvane, RunsOneTextAtATime)
{
    CJorvane layout;
    std::string failure;
    Probe::onMeasure = [&](CJorvane&) {
        // Keeps the measurement at the end of this hook from calling the hook again.
        Probe::onMeasure = nullptr;
        try {
            layout.MeasurePane("Probe();", window, nullptr);
        } catch (const std::logic_error& error) {
            failure = error.what();
        }
        // Only the layout that is running refuses another text. MeasureKivPane works in between.
        EXPECT_EQ(MeasureKivPane("Probe(width: 4);", window, nullptr), CPointL(4, 0));
    };
    // The refused call must not disturb the outer one, which still returns its full result.
    EXPECT_EQ(layout.MeasurePane("CPane() { Probe(width: 7, height: 8); }", window, nullptr), CPointL(7, 8));
    EXPECT_EQ(failure, "A layout runs one text at a time.");
}

TEST_F(Jorvane, SurvivesGarbledTexts)
{
    const std::string whole = R"(align_centers(9, 8, 7, &a, &b); step(1, 2, &c); gSpace = max(a, -b) / c;
CPane(placement: place_row, margin: in(a, 1, 2) + 'x') { Probe(width: a * 1000000, text: 'Text', outset: -b);
CFramePane(frame_style: kFrameEtched, cushion: 5) { CGridPane(cell_count: 3, cell_size: 2147483647); } })";
    // Captures the many error messages and drops them. The test passes if each call returns
    // without an exception.
    const auto measure = [&](const std::string& text) {
        testing::internal::CaptureStderr();
        MeasureKivPane(text.c_str(), window, nullptr);
        testing::internal::GetCapturedStderr();
    };
    // Includes the empty text and the complete one, so the text breaks off once at each position.
    for (size_t length = 0; length <= whole.size(); ++length)
        measure(whole.substr(0, length));
    // The fixed start value gives the same texts in each run, so a failure can be repeated.
    // Unsigned numbers may wrap around here.
    uint32_t random = 1;
    const auto next
        = [&random](size_t limit) { return (random = random * 1664525 + 1013904223) / 65536 % limit; };
    for (int i = 0; i < 2000; ++i) {
        std::string text = whole;
        // Picks from 20 characters, mostly ones with a meaning in layouts, and one byte that isn't
        // ASCII. The length stays the same, and three changes may hit the same place.
        for (int changes = 0; changes < 3; ++changes)
            text[next(text.size())] = "(){};:,'&=-+*/9aA \n\x80"[next(20)];
        measure(text);
    }
}
