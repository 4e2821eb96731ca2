/*
 * Tests the way from photographs to the text that lists them as sources. Exposure, camera and
 * orientation are read from Exif tags, the exposures of several photographs are reduced to values
 * that can be compared, and the sources get unique names and are written as tab-separated fields.
 * Only the tests of reading create files, in a TestFolder.
 */
#include "editor/SourceList.h"
#include "editor/Terminal.h"
#include "tests/editor/TestFiles.h"

#include <exiv2/exiv2.hpp>
#include <gmock/gmock.h>

using namespace editor;
using namespace testing;

TEST(Exposure, ComesFromTheFile)
{
    const TestFolder folder;
    const std::string path = folder.Path("a.jpg");
    // Each call writes a new JPEG before it adds the tags, so no tag is left from the call before.
    const auto read = [&](const std::vector<std::pair<const char*, const char*>>& data) {
        WriteJpeg(path, { 1, 1, 1, 8, { 7 } });
        const auto image = Exiv2::ImageFactory::open(path);
        for (const auto& [key, value] : data)
            image->exifData()[key] = std::string(value);
        image->writeMetadata();
        return ReadPhotographData(path);
    };

    const PhotographData plain
        = read({ { "Exif.Photo.ExposureTime", "1/125" }, { "Exif.Photo.FNumber", "56/10" },
            { "Exif.Photo.ISOSpeedRatings", "200" }, { "Exif.Image.Make", "Maker\tInc" },
            { "Exif.Image.Model", "X 1" }, { "Exif.Image.Orientation", "6" } });
    EXPECT_EQ(plain.exposure.time, 0.008);
    EXPECT_EQ(plain.exposure.fNumber, 5.6);
    EXPECT_EQ(plain.exposure.iso, 200);
    EXPECT_EQ(plain.camera, "MakerInc X 1");
    EXPECT_EQ(plain.orientation, 6);

    // Both tags count in stops: the time is 2^-3 = 0.125 s, the f-number 2^(4/2) = 4.
    const PhotographData stops
        = read({ { "Exif.Photo.ShutterSpeedValue", "3/1" }, { "Exif.Photo.ApertureValue", "4/1" } });
    EXPECT_DOUBLE_EQ(stops.exposure.time, 0.125);
    EXPECT_DOUBLE_EQ(stops.exposure.fNumber, 4);

    // A zero denominator gives a time of 0, which stands for unknown, and an orientation outside 1
    // to 8 becomes 1.
    const PhotographData broken
        = read({ { "Exif.Photo.ExposureTime", "1/0" }, { "Exif.Image.Orientation", "77" } });
    EXPECT_EQ(broken.exposure.time, 0);
    EXPECT_EQ(broken.orientation, 1);
}

TEST(Exposure, ReadingItFromALargeFileCanBeCancelled)
{
    const TestFolder folder;
    WritePng(folder.Path("a.png"), { 1, 1, 1, 8, { 7 } });
    EXPECT_NO_THROW(ReadPhotographData(folder.Path("a.png")));
    Interrupt();
    EXPECT_THROW(ReadPhotographData(folder.Path("a.png")), Cancelled);
}

TEST(Exposure, UsesOnlyValuesThatAllPhotographsHave)
{
    struct {
        const char* what;
        std::vector<Exposure> exposures;
        // Time, aperture in stops and ISO. f/4 gives 2 * log2(4) = 4. f/1 gives 0, which would
        // look like a missing value, so 0.000001 is expected instead. If one photograph lacks the
        // aperture, both get 0, and if one lacks the ISO value, both get 100. A missing time
        // leaves the other values as they are.
        std::vector<std::array<double, 3>> comparable;
        bool alike;
    } cases[] = {
        { "everything", { { 1, 4, 100 }, { 2, 1, 200 } }, { { 1, 4, 100 }, { 2, 0.000001, 200 } }, false },
        { "one without aperture", { { 1, 0, 100 }, { 2, 8, 200 } }, { { 1, 0, 100 }, { 2, 0, 200 } }, false },
        { "one without ISO", { { 1, 4, 0 }, { 1, 4, 400 } }, { { 1, 4, 100 }, { 1, 4, 100 } }, true },
        { "one without time", { { 0, 4, 800 }, { 1, 4, 100 } }, { { 0, 4, 800 }, { 1, 4, 100 } }, false },
        { "one without time, one without ISO", { { 0, 0, 400 }, { 1, 4, 0 } }, { { 0, 0, 400 }, { 1, 4, 0 } },
            false },
        { "no time", { { 0, 0, 800 }, {} }, { { 0, 0, 800 }, { 0, 0, 0 } }, false },
        { "one that tells nothing", { {}, { 1, 4, 200 } }, { { 0, 0, 0 }, { 1, 4, 200 } }, false },
        { "the same light in other ways", { { 1, 2, 100 }, { 2, 2, 50 } }, { { 1, 2, 100 }, { 2, 2, 50 } },
            true },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const auto comparable = ComparableExposures(c.exposures);
        std::vector<std::array<double, 3>> values;
        for (const SourceExposure& e : comparable)
            values.push_back({ e.time, e.aperture, e.iso });
        EXPECT_EQ(values, c.comparable);
        // Alike means equal light: 1 s at ISO 100 matches 2 s at ISO 50 with the same aperture.
        EXPECT_EQ(ExposedAlike(comparable), c.alike);
    }
}

TEST(SourceList, DescribesASource)
{
    const Source source{ "/photos/a b\xC3\xA9.jpg", "Maker Model", { 0.008, 4.5, 100 }, u"a b\u00E9.jpg" };
    EXPECT_EQ(SourceList({ &source, 1 }, 4000, 3000, 8),
        "fWidth:4000\tfHeight:3000\tfAspectRatio:1\tfDepth:8\tfConnectedTo:-1\tfLayerID:1\tfExposure:0.008\t"
        "fAperture:4.5\tfISOValue:100\tfFullName:/photos/a%20b%C3%A9.jpg\tfCameraID:Maker Model\t\n");
}

TEST(SourceList, GivesSourcesUniqueNames)
{
    const std::string half = std::string(30, 'x') + "\xF0\x9F\x98\x80" + std::string(28, 'y');
    Source sources[] = { { "a/e\xCC\x81.jpg", {}, {}, {} }, { "b/\xC3\xA9.jpg", {}, {}, {} },
        { "c/\xC3\xA9.jpg", {}, {}, {} }, { half + "1.jpg", {}, {}, {} }, { half + "2.jpg", {}, {}, {} },
        { "d/" + half + "2.jpg", {}, {}, {} } };
    // The first name has an e with a combining accent, which are joined into one character. Only
    // then do the three names clash and get numbers.
    NameSources(sources);
    EXPECT_EQ(sources[0].name, u"\u00E9.jpg");
    EXPECT_EQ(sources[1].name, u"2 \u00E9.jpg");
    EXPECT_EQ(sources[2].name, u"3 \u00E9.jpg");
    const std::u16string start(30, u'x');
    const std::u16string end = u"\u2026" + std::u16string(26, u'y');
    EXPECT_EQ(sources[3].name, start + end + u"1.jpg") << "no character is cut in half";
    EXPECT_EQ(sources[4].name, start + end + u"2.jpg");
    // The number is added before the name is shortened: "2 " and 29 letters, the ellipsis and 31
    // units at the end make 63. In the two names above, the 31st unit would be the first half of
    // the emoji, so it is dropped and 62 remain.
    EXPECT_EQ(sources[5].name, u"2 " + start.substr(1) + end + u"2.jpg");
}
