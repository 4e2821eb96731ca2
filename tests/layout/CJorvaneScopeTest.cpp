/*
 * Runs layout texts through a CJorvaneScope whose generator only records, so that positions, order
 * of creation and error messages can be checked without real views. LayOut builds a fresh
 * CRecorder for each text. Calculate copies what the layout needs from a view's definition into
 * its view scope, and Create later reads the finished position from there into the CLaidOut.
 * Faulty texts leave LayOut as exceptions, with the message on the error stream.
 */
#include "layout/CGenerator.h"
#include "layout/CJorvaneScope.h"

#include <gtest/gtest.h>

#include <map>
#include <stdexcept>
#include <string>
#include <vector>

using namespace Teskar;

namespace {

// Cells are keyed by the view's name, or by its class name if it has none, so of several views
// with the same key only the last one is kept.
struct CLaidOut {
    /// Left, top, width and height
    std::map<std::string, std::vector<long>> cells;
    // Names in the order of creation, each followed by a space. A view without a parent also gets
    // an exclamation mark, as in "top! a ".
    std::string order;
};

/// Uses the sizes given in the text, and records the position of each view in its parent.
class CRecorder : public CGenerator {
public:
    void Calculate(const char*, const CExpressionScope* definition, CExpressionScope* view) override
    {
        // The search goes outwards from the definition. It doesn't stop at the first name, but the
        // test for a defined name keeps an outer one from replacing it.
        for (const CExpressionScope* scope = definition; scope; scope = scope->Parent()) {
            const char* name = nullptr;
            if (!view->DefinedVariable("name") && scope->GetVariable("name", &name))
                view->SetVariable("name", name);
        }
        long labelWidth = 0;
        // A view without a readable label width gets no such variable at all, rather than one that
        // is zero.
        if (definition->GetVariable("label_width", &labelWidth))
            view->SetVariable("label_width", labelWidth);
    }
    CView* Create(const char* className, const CExpressionScope* view, CView* parent) override
    {
        const char* name = className;
        view->GetVariable("name", &name);
        result.cells[name]
            = { Number(view, "left"), Number(view, "top"), Number(view, "width"), Number(view, "height") };
        result.order += std::string(name) + (parent ? " " : "! ");
        // The result only has to differ from null, so that children can be told from the top view.
        // It doesn't point to a real CView and must not be dereferenced.
        return reinterpret_cast<CView*>(this);
    }

    CLaidOut result;

private:
    static long Number(const CExpressionScope* scope, const char* name)
    {
        // A measure that can't be read as a number is recorded as 0, which is why views without a
        // width show up as 0 wide below.
        long value = 0;
        scope->GetVariable(name, &value);
        return value;
    }
};

CLaidOut LayOut(const std::string& text)
{
    CRecorder recorder;
    CJorvaneScope::Make(nullptr, &recorder, nullptr, nullptr, true)->EvaluateViewDefinition(text.c_str());
    return recorder.result;
}

} // namespace

TEST(CJorvaneScope, LaysOutColumnsRowsAndStacks)
{
    using Cell = std::vector<long>;
    // Some positions worked out: with a height of 75, the spare 75 - 55 = 20 gives each child 10,
    // half of it above, so a starts at 5 and b at 30 + 10 + 5 + 5 = 50. Common labels are 60 wide,
    // so a grows from 100 to 120, while b stays at 90. In the row with margins, c starts at 200 -
    // 10 - 40 = 150, and b fills 44 to 146, which leaves the spacing of 4 on both sides.
    struct {
        const char* what;
        const char* text;
        // Positions count from the parent's corner, not from the top view. That is why b stays at
        // 0, 0 when its parent is moved by an offset.
        std::map<std::string, Cell> cells;
    } cases[] = {
        { "a column as large as its children",
            R"(V(name: 'top', spacing: 5) {
                V(name: 'a', width: 50, height: 30);
                V(name: 'b', width: 80, height: 20);
            })",
            { { "top", { 0, 0, 80, 55 } }, { "a", { 0, 0, 50, 30 } }, { "b", { 0, 35, 80, 20 } } } },
        { "spare height is shared out",
            R"(V(name: 'top', spacing: 5, height: 75) {
                V(name: 'a', width: 50, height: 30);
                V(name: 'b', width: 80, height: 20);
            })",
            { { "top", { 0, 0, 80, 75 } }, { "a", { 0, 5, 50, 30 } }, { "b", { 0, 50, 80, 20 } } } },
        { "the last ones stand at the bottom",
            R"(V(name: 'top', spacing: 5, height: 100) {
                V(name: 'a', height: 7, vertical: align_top);
                V(name: 'b', height: 20, vertical: align_bottom);
                V(name: 'c', height: 10, vertical: align_bottom);
            })",
            { { "top", { 0, 0, 0, 100 } }, { "a", { 0, 0, 0, 7 } }, { "b", { 0, 65, 0, 20 } },
                { "c", { 0, 90, 0, 10 } } } },
        { "labels line up",
            R"(V(name: 'top') {
                V(name: 'a', label_width: 40, width: 100, height: 1);
                V(name: 'b', label_width: 60, width: 90, height: 1);
            })",
            { { "top", { 0, 0, 120, 2 } }, { "a", { 0, 0, 120, 1 } }, { "b", { 0, 1, 90, 1 } } } },
        { "a row aligns the lines of its children",
            R"(V(name: 'top', placement: place_row) {
                V(name: 'a', top_inset: 4, height: 20, vertical: align_top);
                V(name: 'b', top_inset: 10, height: 30);
            })",
            { { "top", { 0, 0, 0, 30 } }, { "a", { 0, 6, 0, 20 } }, { "b", { 0, 0, 0, 30 } } } },
        { "a row with margins fills what is left",
            R"(V(name: 'top', placement: place_row, margin: 10, spacing: 4, width: 200) {
                V(name: 'a', width: 30, height: 10);
                V(name: 'b', horizontal: align_fill, vertical: align_fill);
                V(name: 'c', width: 40, height: 20, horizontal: align_right);
            })",
            { { "top", { 0, 0, 200, 40 } }, { "a", { 10, 15, 30, 10 } }, { "b", { 44, 10, 102, 20 } },
                { "c", { 150, 10, 40, 20 } } } },
        { "pages lie on top of each other",
            R"(V(name: 'top', placement: place_offscreen, margin: 3) {
                V(name: 'a', width: 50, height: 10);
                V(name: 'b', width: 20, height: 40);
            })",
            { { "top", { 0, 0, 56, 46 } }, { "a", { 3, 3, 50, 40 } }, { "b", { 3, 3, 50, 40 } } } },
        { "an offset moves a view with its children",
            R"(V(name: 'top') {
                V(name: 'a', left_offset: 7, top_offset: -2) {
                V(name: 'b', width: 5, height: 5); } })",
            { { "top", { 0, 0, 5, 5 } }, { "a", { 7, -2, 5, 5 } }, { "b", { 0, 0, 5, 5 } } } },
        { "proportional places run from the start to the end",
            R"(V(name: 'top', height: 100, child_vertical: align_proportional) {
                V(name: 'a', height: 10);
                V(name: 'b', height: 10);
                V(name: 'c', height: 10);
            })",
            { { "top", { 0, 0, 0, 100 } }, { "a", { 0, 0, 0, 10 } }, { "b", { 0, 44, 0, 10 } },
                { "c", { 0, 89, 0, 10 } } } },
        { "a proportional view that leaves no space stands at the start of its share",
            R"(V(name: 'top', height: 10) {
                V(name: 'a', height: 10, vertical: align_proportional);
            })",
            { { "top", { 0, 0, 0, 10 } }, { "a", { 0, 0, 0, 10 } } } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        EXPECT_EQ(LayOut(c.text).cells, c.cells);
    }
}

TEST(CJorvaneScope, CreatesParentsFirstAndReversesChildrenOnRequest)
{
    // Reversing applies to the direct children of top, so c comes before a. The child b still
    // follows its own parent a.
    EXPECT_EQ(
        LayOut("V(name: 'top', reverse: true) { V(name: 'a') { V(name: 'b'); } V(name: 'c') {} }").order,
        "top! c a b ");
}

TEST(CJorvaneScope, AppliesVariablesToTheViewsThatFollow)
{
    // A view can use the assignments around it, but not the parameters of its parent.
    const auto cells = LayOut("size = 10; V(name: 'top', size: 99, width: size + 1) {"
                              "V(name: 'a', width: size); size = 20; height = 5; V(name: 'b', width: size);"
                              "V(name: 'c', half: size / 2, width: half) { height = 1; } }")
                           .cells;
    // A parameter can use those before it in the same list: 99 + 1, not 10 + 1.
    EXPECT_EQ(cells.at("top")[2], 100);
    // The assignment outside counts here, because the 99 is a parameter of the parent.
    EXPECT_EQ(cells.at("a"), (std::vector<long>{ 0, 0, 10, 0 }));
    EXPECT_EQ(cells.at("b"), (std::vector<long>{ 0, 0, 20, 5 }));
    // The half of 20 is 10. The height stays 5, since an assignment inside c's own block comes too
    // late for c itself. It starts at 5 because a has no height and b takes 5.
    EXPECT_EQ(cells.at("c"), (std::vector<long>{ 0, 5, 10, 5 }));
}

TEST(CJorvaneScope, IgnoresMeasuresThatAreNotNumbers)
{
    // What can't be calculated counts as not given: the width falls back to the widest child, 30,
    // and the height to 10 + 10, without margin or spacing.
    EXPECT_EQ(LayOut("gSpace = 'wider'; V(name: 'top', width: gap + 4, margin: gap + 0) {"
                     "V(name: 'a', width: 30, height: 10); V(name: 'b', height: 10); }")
                  .cells.at("top"),
        (std::vector<long>{ 0, 0, 30, 20 }));
}

TEST(CJorvaneScope, IgnoresQuotedSizes)
{
    // Quotes make a text even of digits. Had the spacing or the height of b been read as numbers,
    // top would be higher than the 10 of its first child.
    EXPECT_EQ(LayOut("four = '12.5'; V(name: 'top', width: four, margin: '12.5', spacing: '3') {"
                     "V(name: 'a', width: 30, height: 10); V(name: 'b', height: '20.5'); }")
                  .cells.at("top"),
        (std::vector<long>{ 0, 0, 30, 10 }));
}

// Only the absence of exceptions is checked, not the positions. Three children of the largest size
// make sums overflow more than once unless the layout limits them.
TEST(CJorvaneScope, SurvivesHugeNumbers)
{
    const std::string huge = "9223372036854775807";
    for (const char* placement : { "place_column", "place_row", "place_offscreen" }) {
        // The vertical alignments are numbered 1 to 5, so 6 also tries a value beyond them.
        for (const char* alignment : { "1", "2", "3", "4", "5", "6" }) {
            const std::string child
                = "V(width: huge, height: huge, inset: huge, top_inset: -huge, label_width: -huge,"
                  "outset: huge, left_offset: huge, horizontal: "
                + std::string(alignment) + ", vertical: " + alignment + ");";
            EXPECT_NO_THROW(LayOut("huge = " + huge
                + "; V(width: huge, height: -huge, margin: -huge, spacing: huge,"
                  "outset: -huge, label_width: huge, placement: "
                + placement + ") { " + child + child + child + "}"));
        }
    }
}

TEST(CJorvaneScope, ReportsOnlyValidRangesToItsObserver)
{
    struct CObserver : CParseObserver {
        void ObserveUnit(KivExpressionUnitType, const char* begin, const char* end) override
        {
            // Empty ranges are allowed, reversed ones are not.
            EXPECT_LE(begin, end);
            ++units;
        }
        bool IsEvaluating() override { return true; }

        int units = 0;
    } observer;
    CRecorder recorder;
    CJorvaneScope::Make(nullptr, &recorder, nullptr, &observer, true)->EvaluateViewDefinition("V() { }");
    // Without this, the test would also pass if the observer were never called.
    EXPECT_GT(observer.units, 0);
}

TEST(CJorvaneScope, ReportsTheLineOfAnError)
{
    // Deep enough that reading it by plain recursion could exhaust the stack. The depth has to be
    // limited before that happens.
    std::string nested;
    for (int i = 0; i < 100000; ++i)
        nested += "V(){";
    struct {
        std::string text;
        const char* message;
    } cases[] = {
        { "", "There is no view,layout text,1\n" },
        { "V();\nV();\n", "There is more than one view at the top,layout text,2\n" },
        { "V()\n{\n  V(width: 5;\n}\n", "Can't read \";\",layout text,3\n" },
        { "V()\n{\n  V(text: 'open);\n}\n", "Can't read \"open);\",layout text,3\n" },
        { "V()\n{\n  V();\n", "Something is missing at the end,layout text,3\n" },
        { "V()\n{\n  V()\n\n\n  V(x: 1);\n}", "Can't read \"V(x: 1);\",layout text,6\n" },
        { "V() {\n V(a: 1,\n\n   b: c\n ); }", "Nothing is called c,layout text,4\n" },
        { nested, "It is nested too deeply,layout text,1\n" },
    };
    for (const auto& c : cases) {
        // The nested text has 400,000 characters, so only its start goes into the trace.
        SCOPED_TRACE(c.text.substr(0, 80));
        testing::internal::CaptureStderr();
        EXPECT_THROW(LayOut(c.text), std::logic_error);
        // The whole output is compared, so a message that is reported twice fails as well.
        EXPECT_EQ(testing::internal::GetCapturedStderr(), c.message);
    }
}
