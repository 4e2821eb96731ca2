/*
 * Checks the text form of response curves in both directions. WriteCurveFile produces a version
 * line, the camera, the number of coefficients and one number per line; ReadCurveFile takes such
 * text apart and tells by its status whether it succeeded. The first test makes the round trip
 * under a locale with a decimal comma, and the second one reads text with various defects.
 */
#include "merge/ResponseCurveFile.h"

#include "tests/GermanLocale.h"

#include <gtest/gtest.h>

using namespace Project;

TEST(ResponseCurveFile, IsTheSameTextInEveryLocale)
{
    // If the locale can't be set, the test stops here, as it would otherwise pass without testing
    // anything.
    ASSERT_TRUE(SetGermanLocale());
    const std::string text = WriteCurveFile({ "Maker Model", { 0, -0.25f, 1.25f } });
    EXPECT_EQ(
        text, "LumifuseResponseCurve_2.0\nMaker Model\n3 Y coefficients\n0.000000\n-0.250000\n1.250000\n");
    PCurveFile read;
    ASSERT_EQ(ReadCurveFile(text, read), ECurveFileStatus::Read);
    EXPECT_EQ(read.camera, "Maker Model");
    // Exact comparison works because these numbers are exact both in binary and with six decimals.
    EXPECT_EQ(read.curve, PCurve({ 0, -0.25f, 1.25f }));
}

TEST(ResponseCurveFile, RejectsInvalidFiles)
{
    const std::string head = "LumifuseResponseCurve_2.0\nCamera\n";
    // A wrong first line is an unknown version, and later defects count as damage. A number too
    // small for a float is accepted, but 1e39 exceeds the largest one, about 3.4e38, and is
    // refused.
    struct {
        const char* what;
        std::string text;
        ECurveFileStatus status;
    } cases[] = {
        { "nothing", "", ECurveFileStatus::UnknownVersion },
        { "a carriage return", "LumifuseResponseCurve_2.0\r\nCamera\n2 Y coefficients\n0\n1\n",
            ECurveFileStatus::UnknownVersion },
        { "text behind the last number", head + "2 Y coefficients\n0.5\n0.5\nand so on",
            ECurveFileStatus::Read },
        { "one number", head + "1 Y coefficients\n1\n", ECurveFileStatus::Damaged },
        { "another plane", head + "2 X coefficients\n0\n1\n", ECurveFileStatus::Damaged },
        { "a count beyond all numbers", head + "99999999999 Y coefficients\n0\n1\n",
            ECurveFileStatus::Damaged },
        { "fewer lines than the header says", head + "3 Y coefficients\n0\n1", ECurveFileStatus::Damaged },
        { "words for numbers", head + "2 Y coefficients\nzero\none\n", ECurveFileStatus::Damaged },
        { "a tiny number", head + "2 Y coefficients\n1e-9999\n1\n", ECurveFileStatus::Read },
        { "a number too large for the curve", head + "2 Y coefficients\n1e39\n1\n",
            ECurveFileStatus::Damaged },
        { "one too large for anything", head + "2 Y coefficients\n1e9999\n1\n", ECurveFileStatus::Damaged },
        { "no number", head + "2 Y coefficients\nnan\n1\n", ECurveFileStatus::Damaged },
    };
    for (const auto& c : cases) {
        PCurveFile read;
        EXPECT_EQ(ReadCurveFile(c.text, read), c.status) << c.what;
    }
}
