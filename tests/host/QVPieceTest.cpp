#include "host/QVPiece.h"

#include <gtest/gtest.h>

#include <cmath>
#include <string>
#include <vector>

using namespace Project;

namespace {

QVPiece Read(std::string_view text)
{
    QVPiece piece;
    piece.ReadFromString(text);
    return piece;
}

} // namespace

TEST(QVPiece, ReadsEveryField)
{
    const QVPiece piece
        = Read("fWidth:4000\tfHeight:3000\tfAspectRatio:1.5\tfDepth:16\tfConnectedTo:2\tfLayerID:+7\t"
               "fExposure:0.008\tfAperture:4.97\tfISOValue: 1e2\tfUnknown:1\tfName:other\t"
               "fFullName:/photos/a%20b%C3%a9.jpg\tfCameraID:Maker Model\tfCorners:1 2.5  -3 x\t\n"
               "fWidth:1\t");
    EXPECT_EQ(piece.fWidth, 4000);
    EXPECT_EQ(piece.fHeight, 3000);
    EXPECT_EQ(piece.fAspectRatio, 1.5);
    EXPECT_EQ(piece.fDepth, 16);
    EXPECT_EQ(piece.fConnectedTo, 2);
    EXPECT_EQ(piece.fLayerID, 7);
    EXPECT_EQ(piece.fExposure, 0.008);
    EXPECT_EQ(piece.fAperture, 4.97);
    EXPECT_EQ(piece.fISOValue, 100);
    EXPECT_EQ(piece.fName, u"/photos/a bé.jpg");
    EXPECT_EQ(piece.fFileName, u"a bé.jpg");
    EXPECT_EQ(piece.fCameraID, "Maker Model");
    EXPECT_EQ(piece.fCorners[0], Teskar::CPointD(1, 2.5));
    EXPECT_EQ(piece.fCorners[1], Teskar::CPointD(-3, 0));
    EXPECT_EQ(piece.fCorners[3], Teskar::CPointD());
}

TEST(QVPiece, ReadsOnlyItsOwnLine)
{
    const struct {
        const char* what;
        std::string_view text;
        int64_t width, depth;
    } cases[] = {
        { "nothing", "", 0, 0 },
        { "a width in the next line", "fISOValue:100\t\nfWidth:5\t", 0, 0 },
        { "a key at the end of its line", "fDepth:8\tfWidth\n7\t", 0, 8 },
        { "a key at the end of the text", "fDepth:8\tfWidth", 0, 8 },
        { "an empty value", "fWidth:\tfDepth:\t", 0, 0 },
        { "no numbers", "fWidth:wide\tfDepth:+-16\t", 0, 8 },
        { "blanks before the next field", "fWidth:  \tfDepth: 16", 0, 16 },
        { "numbers out of range", "fWidth:99999999999999999999\tfDepth:-99999999999999999999\t", 0, 8 },
        { "tabs as separators", "fWidth\t40\tfDepth\t16\t", 40, 16 },
        { "text behind a zero", { "fDepth:16\t\0fWidth:5\t", 20 }, 0, 16 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        // In a separate copy, the sanitizer notices a read beyond the end.
        const std::vector<char> text(c.text.begin(), c.text.end());
        const QVPiece piece = Read({ text.data(), text.size() });
        EXPECT_EQ(piece.fWidth, c.width);
        EXPECT_EQ(piece.fDepth, c.depth);
        EXPECT_EQ(piece.fConnectedTo, -1);
        EXPECT_EQ(piece.fName, u"");
    }
    EXPECT_EQ(Read("fExposure:inf\tfISOValue:nan\tfAperture:1e999\t").GetLogEV(), 0);
}

TEST(QVPiece, KeepsTheFileNameOfALongPath)
{
    std::string path;
    for (int folder = 0; folder < 100; ++folder)
        path += "/f%C3%B6lder";
    const QVPiece piece = Read("fName:" + path + "/e%CC%81.jpg\tfCameraID:" + std::string(5000, 'c') + "\t");
    EXPECT_EQ(piece.fName.size(), 299u);
    EXPECT_EQ(piece.fName.substr(0, 8), u"/földer/");
    EXPECT_EQ(piece.fFileName, u"é.jpg");
    EXPECT_EQ(piece.fCameraID.size(), 299u);
    EXPECT_EQ(Read("fName:" + std::string(5000, 'n')).fFileName.size(), 299u);
    EXPECT_EQ(Read("fName:cut%F0%9F\tfLayerID:1\t").fFileName, u"cut\uFFFD");
}

TEST(QVPiece, ConvertsItsExposureToStops)
{
    const struct {
        double exposure, aperture, iso, stops;
    } cases[] = {
        { 0, 0, 0, 0 },
        { 0.25, 0, 100, std::log2(100) - 2 },
        { 1. / 51200, 4, 100, 0 },
        { 0, 5, 0, 8 },
    };
    for (const auto& c : cases) {
        QVPiece piece;
        piece.fExposure = c.exposure;
        piece.fAperture = c.aperture;
        piece.fISOValue = c.iso;
        EXPECT_NEAR(piece.GetLogEV(), c.stops, 1e-12);
    }
}

TEST(QVPiece, CalculatesItsBounds)
{
    QVPiece piece;
    piece.Set(16, 1, 70'000, 50'000);
    EXPECT_TRUE(piece.fUsed);
    EXPECT_EQ(piece.GetRectBytes(), 14'000'000'000u);
    EXPECT_FALSE(piece.IsTransformed());
    EXPECT_EQ(piece.GetCornerBounds(), Teskar::CRectL(0, 0, 70'000, 50'000));

    for (Teskar::CPointD& corner : piece.fCorners)
        corner.Offset(-2.5, 10.25);
    EXPECT_FALSE(piece.IsTransformed());
    EXPECT_EQ(piece.GetCornerBounds(), Teskar::CRectL(-3, 10, 69'998, 50'011));
    EXPECT_EQ(piece.GetCornersOffset(), Teskar::CPointL(-3, 10));
    piece.fCorners[2].Offset(0.5, 0);
    EXPECT_TRUE(piece.IsTransformed());

    piece.fCylinder[3] = 0.1;
    piece.fCylinderOffset = { 7, -8 };
    EXPECT_EQ(piece.GetCornersOffset(), Teskar::CPointL(7, -8));
}
