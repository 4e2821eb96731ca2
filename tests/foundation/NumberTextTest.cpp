/*
 * Checks the conversion of numbers to text and back, along with the rounding, pinning and
 * saturation of numbers. Halves are rounded away from zero, and values outside the target's range
 * end at its limits.
 */
#include "foundation/text/NumberText.h"

#include "foundation/CNumber.h"
#include "foundation/CSystemTime.h"
#include "foundation/Numbers.h"

#include "tests/GermanLocale.h"

#include <gtest/gtest.h>

#include <cmath>
#include <limits>

using namespace Teskar;

TEST(NumberText, WritesNumbers)
{
    EXPECT_EQ(Int32ToString(-5).View(), "-5");
    EXPECT_EQ(UInt64ToString(UINT64_MAX).View(), "18446744073709551615");
    struct {
        double value;
        int digits;
        bool fixed;
        const char* text;
    } cases[] = {
        { 2.5, 0, true, "3" },
        { -2.5, 0, true, "-3" },
        { 1.005, 2, true, "1.00" },
        { 0.1, 3, false, "0.1" },
        { 1234.5, 1, false, "1234.5" },
        { 1250, -2, true, "1300.000000" },
        { -0.001, 2, false, "0" },
        { -0.001, 2, true, "0.00" },
    };
    // 1.005 gives 1.00 because the nearest double lies slightly below it. Negative digits round
    // before the point: with -2, 1250 becomes 1300. A result that rounds to zero loses its minus
    // sign.
    for (const auto& c : cases)
        EXPECT_EQ(FloatToString(c.value, c.digits, c.fixed).View(), c.text) << c.value;
    EXPECT_EQ(FloatToString(1e300).View(), "1e+300");
    // The largest double has 309 digits before the point; the point and four decimals add 5.
    EXPECT_EQ(FloatToString(std::numeric_limits<double>::max(), 4, true).Count(), 309u + 5);
}

TEST(NumberText, ReadsNumbers)
{
    struct {
        const char* text;
        int32_t value;
    } cases[] = { { "-42", -42 }, { "+7", 7 }, { "1a2", 102 }, { "12 ", 120 }, { "-", 0 }, { "", 0 } };
    // A character that is no digit still takes up a decimal place as zero: "1a2" is read as 1, 0,
    // 2 and "12 " as 1, 2, 0.
    for (const auto& c : cases)
        EXPECT_EQ(StringToInt32(c.text), c.value) << c.text;
    EXPECT_EQ(StringToUInt32("-5"), 5u);
    EXPECT_EQ(StringToFloat("2.5e3x"), 2500);
    EXPECT_EQ(StringToFloat("abc"), 0);
    for (const char* text : { "１.５", "١.٥", "१.५" })
        EXPECT_EQ(LocalizedStringToFloat(CString().AssignUTF8(text)), 1.5) << text;
}

TEST(NumberText, IsTheSameInEveryLocale)
{
    // German writes a decimal comma, so without this locale the checks below would prove nothing.
    ASSERT_TRUE(SetGermanLocale());
    EXPECT_EQ(FloatToString(-0.25).View(), "-0.25");
    EXPECT_EQ(FloatToString(1e300).View(), "1e+300");
    EXPECT_EQ(StringToFloat("2.5e-1"), 0.25);
}

TEST(CNumber, IsPinnedToItsLimits)
{
    EXPECT_EQ(CNumber(7).Pin(1, 5), CNumber(5));
    // Where the limits are crossed, the lower one wins.
    EXPECT_EQ(CNumber(7).Pin(10, 5), CNumber(10));
    EXPECT_TRUE(std::isnan(CNumber(NAN).Pin(1, 5).Float()));
    EXPECT_EQ(CNumber(-2.5).Int(), -3);
}

TEST(Numbers, SaturateWhenConverted)
{
    EXPECT_EQ(Saturate<int32_t>(1e30), INT32_MAX);
    EXPECT_EQ(Saturate<int64_t>(-1e30), INT64_MIN);
    // As a double this literal is rounded up to 2^63, one more than an int64_t can hold.
    EXPECT_EQ(Saturate<int64_t>(9223372036854775807.0), INT64_MAX);
    EXPECT_EQ(Saturate<int32_t>(std::nan("")), 0);
    EXPECT_EQ(TFloatToFix(-1.5 / 65536), -2);
    // 3e6 seconds are 3e9 thousandths, more than the 2147483647 that fit.
    EXPECT_EQ(CSystemTime(3e6).Get1000ths(), INT32_MAX);
    EXPECT_EQ(CSystemTime(0.009).Get60ths(), 1);
    EXPECT_EQ(RoundF(-0.5), -1);
}
