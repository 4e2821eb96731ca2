#include "layout/CExpressionScope.h"

#include <gtest/gtest.h>

#include <climits>
#include <stdexcept>
#include <string>

using namespace Teskar;

namespace {

long Number(const CExpressionScope& scope, const char* name)
{
    long value = -1;
    EXPECT_TRUE(scope.GetVariable(name, &value)) << name;
    return value;
}

std::string Text(const CExpressionScope& scope, const char* name)
{
    const char* value = nullptr;
    EXPECT_TRUE(scope.GetVariable(name, &value)) << name;
    return value ? value : "";
}

std::string Repeated(const char* text, int count)
{
    std::string result;
    while (count-- > 0)
        result += text;
    return result;
}

} // namespace

TEST(CStringScope, KeepsLongAndShortTexts)
{
    CStringScope strings;
    const std::string text(5000, 'x');
    const char* const first = strings.AddString("first and more", 5);
    const char* const longOne = strings.AddString(text.data(), text.size());
    const char* const last = strings.AddString("", 0);
    EXPECT_STREQ(first, "first");
    EXPECT_EQ(longOne, text);
    EXPECT_STREQ(last, "");
}

TEST(CExpressionScope, HashesNames)
{
    struct {
        std::string_view name;
        uint32_t bucket;
    } cases[] = {
        { "", 0 },
        { "a", 36 },
        { "A", 10 },
        { "_", 62 },
        { "width", 71 },
        { "gSpace", 32 },
        { "abcdefghijklmnopqrstuvwxyz_0123456789", 78 },
    };
    for (const auto& c : cases)
        EXPECT_EQ(CExpressionScope::HashIdentifier(c.name.data(), c.name.size()), c.bucket) << c.name;
}

TEST(CExpressionScope, ReadsOuterVariablesButOnlyChangesItsOwn)
{
    CExpressionScope outer;
    outer.SetVariable("spacing", 4);
    outer.SetVariable("Width", 1);
    CExpressionScope middle(&outer);
    CExpressionScope inner(&middle);
    inner.SetVariable("spacing", 9);
    EXPECT_EQ(Number(inner, "spacing"), 9);
    EXPECT_EQ(Number(outer, "spacing"), 4);
    EXPECT_EQ(Number(inner, "Width"), 1);
    EXPECT_FALSE(inner.DefinedVariable("width"));
    EXPECT_FALSE(outer.DefinedVariable("spacin"));

    long untouched = 7;
    EXPECT_FALSE(inner.GetVariable("height", &untouched));
    EXPECT_EQ(untouched, 7);
    EXPECT_THROW(inner.GetVariable("spacing", static_cast<long*>(nullptr)), std::logic_error);
}

TEST(CExpressionScope, ReadsEachVariableAsAnyType)
{
    CExpressionScope scope;
    scope.SetVariable("number", 70000);
    scope.SetVariable("four", "abcd");
    scope.SetVariable("five", "abcde");
    struct {
        const char* name;
        long number;
        bool truth;
        unsigned long code;
        const char* text;
    } cases[] = {
        { "number", 70000, true, 70000, "" },
        { "four", kUndefinedLong, true, 0x61626364, "abcd" },
        { "five", kUndefinedLong, true, kUndefinedLong, "abcde" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.name);
        bool truth = false;
        unsigned long code = 0;
        EXPECT_EQ(Number(scope, c.name), c.number);
        EXPECT_TRUE(scope.GetVariable(c.name, &truth) && truth == c.truth);
        EXPECT_TRUE(scope.GetVariable(c.name, &code));
        EXPECT_EQ(code, c.code);
        EXPECT_EQ(Text(scope, c.name), c.text);
    }
}

TEST(CExpressionScope, CopiesVariablesWithTheirTexts)
{
    CExpressionScope target;
    {
        CExpressionScope source;
        source.EvaluateStatements("label = 'Undo'; size = 5;");
        source.CopyVariables(target);
    }
    EXPECT_EQ(Text(target, "label"), "Undo");
    EXPECT_EQ(Number(target, "label"), 0x556e646f);
    EXPECT_EQ(Number(target, "size"), 5);
}

TEST(CExpressionScope, EvaluatesExpressions)
{
    constexpr long kFails = LONG_MIN + 1;
    struct {
        const char* text;
        long value;
    } cases[] = {
        { "", 0 },
        { "  ", kFails },
        { "1 + 2 * 3", 7 },
        { "(1 + 2)*3 ", 9 },
        { "10 - 3 - 2", 5 },
        { "7 % 3", 1 },
        { "-7 / 2", -3 },
        { "7 - -2", 9 },
        { "maximum + 1", 6 },
        { "min(4, maximum, 3)", 3 },
        { "min(unknown, 5)", 5 },
        { "max(unknown, 5)", kFails },
        { "unknown + 1", kFails },
        { "dim(5, 3)", 0 },
        { "dim(3, 5)", 2 },
        { "in(3, 1, 3, 5)", 1 },
        { "in(40, 40)", 0 },
        { "in(3)", 0 },
        { "7 / 0", kFails },
        { "7 % 0", kFails },
        { "(0 - 9223372036854775807 - 1) / -1", kFails },
        { "9223372036854775807 + 1", LONG_MIN },
        { "99999999999999999999", kFails },
        { "9999999999 * 9999999999", 7766279611452241921 },
        { "!1", kFails },
        { "1 < 2", kFails },
        { "(1 < 2)", kFails },
        { "1 2", kFails },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        CExpressionScope scope;
        scope.SetVariable("maximum", 5);
        if (c.value == kFails)
            EXPECT_THROW(scope.EvaluateExpression(c.text), std::logic_error);
        else
            EXPECT_EQ(scope.EvaluateExpression(c.text), c.value);
    }
}

TEST(CExpressionScope, EvaluatesBooleanExpressions)
{
    struct {
        const char* text;
        bool value;
        bool isValid;
    } cases[] = {
        { "", false, true },
        { "(1 < 2) && (3 > 4)", false, true },
        { "1 <= 1 && 2 >= 2 && 1 != 2", true, true },
        { "1 || unknown", false, true },
        { "unknown == unknown", false, true },
        { "!unknown", false, true },
        { "!zero", true, true },
        { "1 == 1 < 1", false, true },
        { "1 2", true, false },
        { "1 < 2 < 3", true, false },
        { "1 &&", true, false },
        { "&& 1", false, false },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        CExpressionScope scope;
        scope.SetVariable("zero", 0L);
        EXPECT_EQ(scope.EvaluateBooleanExpression(c.text), c.value);
        EXPECT_EQ(scope.IsValidBooleanExpression(c.text), c.isValid);
    }
}

TEST(CExpressionScope, RunsStatements)
{
    CExpressionScope scope;
    scope.EvaluateStatements("step(10, 5, &a, &b, &c);\n"
                             "align_centers(100, 20, 40, &small, &large);\n"
                             "text = 'abcd'; same = text; open = unknown + 0; empty = '';");
    EXPECT_EQ(Number(scope, "a"), 10);
    EXPECT_EQ(Number(scope, "c"), 20);
    EXPECT_EQ(Number(scope, "small"), 110);
    EXPECT_EQ(Number(scope, "large"), 100);
    EXPECT_EQ(Number(scope, "same"), 0x61626364);
    EXPECT_EQ(Text(scope, "same"), "abcd");
    EXPECT_EQ(Number(scope, "open"), kUndefinedLong);
    EXPECT_EQ(Text(scope, "empty"), "");

    scope.EvaluateStatements("");
    for (const char* faulty : { " ", "a = 1", "a = unknown;", "a = 'open;", "step(1, 2);",
             "align_centers(0, 1, 2, &a);", "align_centers(0, 1, &a, &b);", "a = 1; b" }) {
        SCOPED_TRACE(faulty);
        EXPECT_THROW(scope.EvaluateStatements(faulty), std::logic_error);
    }
}

TEST(CExpressionScope, EvaluatesStrings)
{
    struct {
        const char* text;
        const char* value;
    } cases[] = { { "", "" }, { " ", "" }, { "title", "A title" }, { "Other", "Other" }, { "'a b'", "a b" } };
    CExpressionScope scope;
    scope.SetVariable("title", "A title");
    for (const auto& c : cases) {
        SCOPED_TRACE(c.text);
        const char* value = nullptr;
        scope.EvaluateStringExpression(c.text, &value);
        EXPECT_STREQ(value, c.value);
    }
    const char* value = nullptr;
    EXPECT_THROW(scope.EvaluateStringExpression("'a' 'b'", &value), std::logic_error);
}

TEST(CExpressionScope, RejectsExcessiveNesting)
{
    struct {
        const char* open;
        const char* close;
    } cases[] = { { "(", ")" }, { "-", "" }, { "min(1,", ")" } };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.open);
        CExpressionScope scope;
        EXPECT_NO_THROW(
            scope.EvaluateExpression((Repeated(c.open, 200) + "1" + Repeated(c.close, 200)).c_str()));
        EXPECT_THROW(scope.EvaluateBooleanExpression(Repeated(c.open, 100000).c_str()), std::logic_error);
    }
}

TEST(CExpressionScope, CallsTheFunctionsOfItsClient)
{
    struct CArea : CClientFunctions {
        long CallFunction(const char* name, CExpressionScope* arguments) override
        {
            EXPECT_STREQ(name, "area");
            EXPECT_EQ(Number(*sCurrentNamedParameterFunctionScope, "unit"), 10);
            return Number(*arguments, "width") * Number(*arguments, "height");
        }
    } functions;
    CExpressionScope scope(nullptr, &functions);
    scope.SetVariable("unit", 10);
    EXPECT_EQ(scope.EvaluateExpression("1 + area(width: unit, height: width + 2)"), 121);
    EXPECT_EQ(sCurrentNamedParameterFunctionScope, nullptr);
}

TEST(CExpressionScope, NotifiesItsObserver)
{
    struct CObserver : CParseObserver {
        void ObserveUnit(KivExpressionUnitType unit, const char* begin, const char* end) override
        {
            if (unit == kUnit_Assignment || unit == kUnit_Term)
                units += std::string(begin, end) + "|";
        }
        bool IsEvaluating() override { return false; }

        std::string units;
    } observer;
    CExpressionScope scope(nullptr, nullptr, nullptr, &observer);
    scope.EvaluateStatements(" a = 2 * 3 + 1; b = unknown;");
    EXPECT_EQ(observer.units, "2 * 3|1|a = 2 * 3 + 1;|b = unknown;|");
}
