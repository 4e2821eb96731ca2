/*
 * Writes small pictures in many formats, loads them and compares the planes sample by sample.
 * LoadPhotographs turns the files into upright photographs with three planes and a common size and
 * depth, or throws an error that starts with the file's path. Samples of 16 bits are expected in
 * the range 0 to 32768, not 65535, which explains many of the numbers below. One test goes a level
 * deeper and uses the readers directly, to interrupt them between opening and reading.
 */
#include "editor/Photograph.h"
#include "editor/PhotographReader.h"
#include "editor/Terminal.h"
#include "tests/editor/TestFiles.h"

#include <gmock/gmock.h>

#include <jpeglib.h>
#include <tiffio.h>

#include <cstring>

using namespace editor;
using namespace testing;

namespace {

// Returns one plane row by row as plain numbers, whatever the depth. A sample takes one or two
// bytes, so column 3 starts at byte 3 or 6 of the row. With 8 bits, just the low byte of the
// zeroed variable is filled, which relies on a little-endian processor.
std::vector<int> Plane(const Photograph& photograph, int plane)
{
    std::vector<int> samples;
    for (int y = 0; y < photograph.height; ++y) {
        for (int x = 0; x < photograph.width; ++x) {
            uint16_t sample = 0;
            std::memcpy(
                &sample, photograph.Row(plane, y) + x * (photograph.depth / 8), size_t(photograph.depth) / 8);
            samples.push_back(sample);
        }
    }
    return samples;
}

// LoadPhotographs takes a span, here of the one local file. The photograph is moved out of the
// returned vector before that is destroyed.
Photograph Load(const std::string& path, int orientation = 1)
{
    const PhotographFile file{ path, orientation };
    return std::move(LoadPhotographs({ &file, 1 })[0]);
}

// An empty string means that nothing was thrown, which no caller accepts, as each expects a text.
std::string FailureOf(std::vector<PhotographFile> files)
{
    try {
        LoadPhotographs(files);
        return "";
    } catch (const std::exception& failure) {
        return failure.what();
    }
}

} // namespace

// The picture has the rows 1 2 3 and 4 5 6. Orientation 6 turns it clockwise by a quarter, so the
// left column, read from the bottom, becomes the first row: 4 1, then 5 2 and 6 3. Orientations 5
// to 8 swap width and height. As the picture is gray, all three planes must be equal.
TEST(Photograph, IsRotatedUpright)
{
    const TestFolder folder;
    WritePng(folder.Path("a.png"), { 3, 2, 1, 8, { 1, 2, 3, 4, 5, 6 } });
    struct {
        int orientation, width;
        std::vector<int> samples;
    } cases[] = {
        { 1, 3, { 1, 2, 3, 4, 5, 6 } },
        { 2, 3, { 3, 2, 1, 6, 5, 4 } },
        { 3, 3, { 6, 5, 4, 3, 2, 1 } },
        { 4, 3, { 4, 5, 6, 1, 2, 3 } },
        { 5, 2, { 1, 4, 2, 5, 3, 6 } },
        { 6, 2, { 4, 1, 5, 2, 6, 3 } },
        { 7, 2, { 6, 3, 5, 2, 4, 1 } },
        { 8, 2, { 3, 6, 2, 5, 1, 4 } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.orientation);
        const Photograph photograph = Load(folder.Path("a.png"), c.orientation);
        EXPECT_EQ(photograph.width, c.width);
        for (int plane = 0; plane < 3; ++plane)
            EXPECT_EQ(Plane(photograph, plane), c.samples);
    }
}

// One column of 150 rows becomes a single row of 150 samples that starts with the bottom one. The
// samples are written as y * 2 because loading 16 bits halves them, so the expected numbers are
// 149 down to 0.
TEST(Photograph, RotatesPicturesWithManyRows)
{
    const TestFolder folder;
    Picture picture{ 1, 150, 1, 16, {} };
    std::vector<int> turned;
    for (int y = 0; y < 150; ++y) {
        picture.samples.push_back(uint16_t(y * 2));
        turned.insert(turned.begin(), y);
    }
    WritePng(folder.Path("a.png"), picture);
    EXPECT_EQ(Plane(Load(folder.Path("a.png"), 6), 2), turned);
}

TEST(Photograph, ConvertsEveryFormatToRgb)
{
    const TestFolder folder;
    // The name has no extension and stays the same for each case, so the format has to be
    // recognized by the contents.
    const std::string path = folder.Path("picture");
    const std::vector<uint16_t> colors{ 10, 20, 30, 40, 50, 60, 70, 80, 90, 100, 110, 120, 130, 140, 150, 160,
        170, 180 };
    const Picture rgb{ 3, 2, 3, 8, colors };
    const Picture gray{ 2, 1, 1, 8, { 10, 200 } };
    const std::vector<int> red{ 10, 40, 70, 100, 130, 160 }, green{ 20, 50, 80, 110, 140, 170 },
        blue{ 30, 60, 90, 120, 150, 180 };
    struct {
        const char* what;
        std::function<void()> write;
        std::vector<int> planes[3];
    } cases[] = {
        { "PNG", [&] { WritePng(path, rgb); }, { red, green, blue } },
        { "interlaced PNG", [&] { WritePng(path, rgb, true); }, { red, green, blue } },
        { "PNG with alpha",
            [&] {
                // Alpha is dropped, not multiplied: the pixel is fully transparent but keeps its
                // colour.
                WritePng(path, { 1, 1, 4, 8, { 10, 20, 30, 0 } });
            },
            { { 10 }, { 20 }, { 30 } } },
        { "PNG of 16 bits",
            [&] {
                // In 16 bits, 65535 becomes 32768 and even numbers are halved, such as 514 to 257.
                WritePng(path, { 2, 1, 3, 16, { 0, 2, 514, 65535, 32768, 0 } });
            },
            { { 0, 32768 }, { 1, 16384 }, { 257, 0 } } },
        { "TIFF", [&] { WriteTiff(path, rgb); }, { red, green, blue } },
        { "tiled TIFF",
            [&] {
                // A tile is larger than this picture of 3 x 2 pixels, so the padding to its right
                // and below must be left out.
                WriteTiff(path, rgb, { { TIFFTAG_TILEWIDTH, 16 }, { TIFFTAG_TILELENGTH, 16 } });
            },
            { red, green, blue } },
        { "TIFF with separate planes",
            [&] {
                WriteTiff(path, rgb,
                    { { TIFFTAG_PLANARCONFIG, PLANARCONFIG_SEPARATE }, { TIFFTAG_ROWSPERSTRIP, 1 } });
            },
            { red, green, blue } },
        { "TIFF of 16 bits",
            [&] {
                WriteTiff(path, { 1, 1, 3, 16, { 2, 4, 65535 } });
            },
            { { 1 }, { 2 }, { 32768 } } },
        { "gray TIFF", [&] { WriteTiff(path, gray); }, { { 10, 200 }, { 10, 200 }, { 10, 200 } } },
        { "gray TIFF with 0 as white",
            [&] {
                // Zero is white here, so the levels are turned round: 255 - 10 = 245 and 255 - 200
                // = 55.
                WriteTiff(path, gray, { { TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_MINISWHITE } });
            },
            { { 245, 55 }, { 245, 55 }, { 245, 55 } } },
        { "TIFF with a palette",
            [&] {
                // The samples are places in the palette. The one at 10 has the colour 10, 245,
                // 127.
                WriteTiff(path, gray, { { TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_PALETTE } });
            },
            { { 10, 200 }, { 245, 55 }, { 127, 127 } } },
        { "TIFF in inks",
            [&] {
                // Each colour is what its ink and black leave of 255. The first pixel has no
                // black, so its inks 0, 255 and 155 leave 255, 0 and 100. The second has nothing
                // but 55 of black, which leaves 200 everywhere.
                WriteTiff(path, { 2, 1, 4, 8, { 0, 255, 155, 0, 0, 0, 0, 55 } });
            },
            { { 255, 200 }, { 0, 200 }, { 100, 200 } } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        c.write();
        const Photograph photograph = Load(path);
        for (int plane = 0; plane < 3; ++plane)
            EXPECT_EQ(Plane(photograph, plane), c.planes[plane]);
    }
}

TEST(Photograph, JoinsTheTilesOfATiff)
{
    const TestFolder folder;
    // Several tiles in both directions, with an alpha channel that isn't kept
    Picture picture{ 35, 20, 4, 16, {} };
    std::vector<int> planes[4];
    // Tiles of 16 x 16 pixels divide the picture into three columns and two rows, where the last
    // column is 3 pixels wide and the last row 4 high. Each sample has a number of its own, so a
    // tile in the wrong place or a mixed-up channel shows. The numbers are doubled because loading
    // halves them.
    for (int i = 0; i < 35 * 20 * 4; ++i) {
        picture.samples.push_back(uint16_t(i * 2));
        planes[i % 4].push_back(i);
    }
    for (const int arrangement : { PLANARCONFIG_CONTIG, PLANARCONFIG_SEPARATE }) {
        WriteTiff(folder.Path("a.tif"), picture,
            { { TIFFTAG_PHOTOMETRIC, PHOTOMETRIC_RGB }, { TIFFTAG_TILEWIDTH, 16 }, { TIFFTAG_TILELENGTH, 16 },
                { TIFFTAG_PLANARCONFIG, arrangement } });
        const Photograph photograph = Load(folder.Path("a.tif"));
        for (int plane = 0; plane < 3; ++plane)
            EXPECT_EQ(Plane(photograph, plane), planes[plane]) << "arrangement " << arrangement;
    }
}

// JPEG loses some accuracy, hence the tolerance of 2. Inks count the other way round than in a
// TIFF, with 255 for no ink: 128 with a black of 200 gives 128 * 200 / 255, which is about 100.
TEST(Photograph, DecodesJpeg)
{
    const TestFolder folder;
    const std::string path = folder.Path("a.jpg");
    struct {
        const char* what;
        Picture picture;
        bool progressive;
        int red, green, blue;
    } cases[] = {
        { "colour", { 1, 1, 3, 8, { 200, 100, 50 } }, false, 200, 100, 50 },
        { "progressive", { 1, 1, 3, 8, { 200, 100, 50 } }, true, 200, 100, 50 },
        { "gray", { 1, 1, 1, 8, { 77 } }, false, 77, 77, 77 },
        { "inks", { 1, 1, 4, 8, { 255, 128, 0, 200 } }, false, 200, 100, 0 },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        WriteJpeg(path, c.picture, c.progressive);
        const Photograph photograph = Load(path);
        EXPECT_NEAR(Plane(photograph, 0)[0], c.red, 2);
        EXPECT_NEAR(Plane(photograph, 1)[0], c.green, 2);
        EXPECT_NEAR(Plane(photograph, 2)[0], c.blue, 2);
    }
}

// The photographs of one merge share a depth, so 8 bits are widened as soon as another file has
// 16. The level 128 becomes 128 * 257 = 32896 and then half of it, 16448. White ends at 32768 in
// both files.
TEST(Photograph, LoadsAllWith16BitsIfOneHasThem)
{
    const TestFolder folder;
    WritePng(folder.Path("8.png"), { 3, 1, 1, 8, { 0, 128, 255 } });
    WritePng(folder.Path("16.png"), { 3, 1, 1, 16, { 0, 32768, 65535 } });
    const PhotographFile files[] = { { folder.Path("8.png") }, { folder.Path("16.png") } };
    const auto photographs = LoadPhotographs(files);
    EXPECT_THAT(Plane(photographs[0], 0), ElementsAre(0, 16448, 32768));
    EXPECT_THAT(Plane(photographs[1], 0), ElementsAre(0, 16384, 32768));
}

// Each of these files must be decoded as a whole before its first row is available: all scans, all
// passes or the only strip. The readers are opened before the interrupt, so the exception has to
// come from ReadRow.
TEST(Photograph, CanBeCancelledWhileItIsReadAsAWhole)
{
    const TestFolder folder;
    const Picture picture{ 1, 2, 3, 8, { 10, 20, 30, 40, 50, 60 } };
    WriteJpeg(folder.Path("progressive.jpg"), picture, true);
    WritePng(folder.Path("interlaced.png"), picture, true);
    WriteTiff(folder.Path("one-strip.tif"), picture, { { TIFFTAG_ROWSPERSTRIP, 2 } });
    std::vector<std::unique_ptr<PhotographReader>> readers;
    for (const std::string& name : folder.Names())
        readers.push_back(OpenPhotograph(folder.Path(name)));
    Interrupt();
    std::byte row[3];
    for (const auto& reader : readers)
        EXPECT_THROW(reader->ReadRow(row), Cancelled);
}

TEST(Photograph, NamesTheFileInErrors)
{
    const TestFolder folder;
    // Noise compresses badly, so the files are long enough for half of one to end within the
    // picture's data.
    Picture noise{ 64, 64, 3, 8, {} };
    for (int i = 0; i < 64 * 64 * 3; ++i)
        noise.samples.push_back(uint16_t(i * i % 251));
    WriteJpeg(folder.Path("whole.jpg"), noise);
    WriteJpeg(folder.Path("whole-scans.jpg"), noise, true);
    WritePng(folder.Path("whole.png"), noise);
    WriteTiff(folder.Path("whole.tif"), noise);
    const auto half = [&](const char* name) {
        const std::string whole = ReadFile(folder.Path(name));
        return whole.substr(0, whole.size() / 2);
    };
    WriteTiff(folder.Path("raw.tif"), noise, { { TIFFTAG_DNGVERSION, 1 } });
    WriteTiff(folder.Path("preview.tif"), noise, { { TIFFTAG_SUBFILETYPE, FILETYPE_REDUCEDIMAGE } });
    std::string vast = ReadFile(folder.Path("whole.png"));
    // The width starts at byte 16, after 8 bytes of signature, 4 of length and 4 of chunk type,
    // with its highest byte first.
    vast[16] = 0x7F; // a width of two billion pixels
    struct {
        const char *name, *cause;
        std::string bytes;
    } cases[] = {
        { "empty.jpg", "empty", "" },
        { "text.jpg", "isn't a JPEG, PNG or TIFF", "Dear diary" },
        { "cut.jpg", "Premature end", half("whole.jpg") },
        { "cut-scans.jpg", "Premature end", half("whole-scans.jpg") },
        { "cut.png", "", half("whole.png") },
        { "cut.tif", "", half("whole.tif") },
        { "vast.png", "", vast },
        { "raw.tif", "raw file", ReadFile(folder.Path("raw.tif")) },
        { "preview.tif", "preview", ReadFile(folder.Path("preview.tif")) },
    };
    // The first file is fine, so the error has to name the second. Where the cause is empty, its
    // wording is left open, but something must follow the path and the colon.
    for (const auto& c : cases) {
        const std::string path = folder.Write(c.name, c.bytes);
        EXPECT_THAT(FailureOf({ { folder.Path("whole.png") }, { path } }),
            AllOf(StartsWith(path + ": "), HasSubstr(c.cause), SizeIs(Gt(path.size() + 2))));
    }
    EXPECT_THAT(FailureOf({ { folder.Path("gone.jpg") } }), HasSubstr("gone.jpg: No such file"));
    // An empty name gives the path of the folder itself.
    EXPECT_THAT(FailureOf({ { folder.Path("") } }), HasSubstr("folder"));

    WritePng(folder.Path("wide.png"), { 3, 1, 1, 8, { 1, 2, 3 } });
    // The later file gets the blame, and the message has both sizes.
    EXPECT_THAT(FailureOf({ { folder.Path("wide.png") }, { folder.Path("whole.png") } }),
        AllOf(StartsWith(folder.Path("whole.png")), HasSubstr("64 x 64"), HasSubstr("3 x 1")));
    // Sizes are compared after turning: the same file with orientation 6 is 1 x 3.
    EXPECT_THAT(
        FailureOf({ { folder.Path("wide.png") }, { folder.Path("wide.png"), 6 } }), HasSubstr("1 x 3"));
}
