/*
 * Tests the PNG decoder against files that libpng writes in memory, so no picture files are
 * needed. A Source describes the image, Encode turns it into the bytes of a file, and Decode runs
 * the decoder on them. The decoded planes are compared with the original samples, for each colour
 * type in the table, with and without interlacing. The other tests change or shorten encoded files
 * to see how the decoder reports errors.
 */
#include "foundation/CContainer.h"
#include "foundation/CException.h"
#include "graphics/CPNGDecoder.h"
#include "pixels/CMemoryPixmap.h"

#include <gmock/gmock.h>
#include <png.h>

#include <functional>
#include <random>

using namespace Teskar;
using testing::HasSubstr;

namespace {

using Bytes = std::vector<uint8_t>;

/// An image to be encoded: rows of interleaved samples, and a palette for indexed colours.
struct Source {
    int width = 0;
    int height = 0;
    int colorType = PNG_COLOR_TYPE_RGB;
    int depth = 8;
    bool isInterlaced = false;
    // Has to hold height rows of equal size without padding, as Encode derives the row length from
    // it.
    Bytes samples{};
    std::vector<png_color> palette{};
    // May be shorter than the palette. The entries after its end are opaque.
    Bytes paletteAlpha{};
    // Isn't owned, so it must outlive the call of Encode.
    const png_color_16* key = nullptr;
};

/// Encodes an image with another library, using all kinds of filters.
Bytes Encode(const Source& source)
{
    Bytes file;
    // No error handlers are given. The source therefore has to be valid, since libpng's default
    // handler doesn't return after an error.
    png_structp writer = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(writer);
    // The lambda can't capture anything, as libpng expects a plain function. It gets the output
    // through the pointer passed along with it.
    png_set_write_fn(
        writer, &file,
        [](png_structp png, png_bytep data, size_t count) {
            Bytes& out = *static_cast<Bytes*>(png_get_io_ptr(png));
            out.insert(out.end(), data, data + count);
        },
        nullptr);
    png_set_IHDR(writer, info, source.width, source.height, source.depth, source.colorType,
        source.isInterlaced ? PNG_INTERLACE_ADAM7 : PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT,
        PNG_FILTER_TYPE_DEFAULT);
    png_set_filter(writer, 0, PNG_ALL_FILTERS);
    png_set_compression_buffer_size(writer, 100); // Many small chunks
    if (!source.palette.empty())
        png_set_PLTE(writer, info, source.palette.data(), int(source.palette.size()));
    // An indexed image uses the list of alpha values, and the other types use the key colour. The
    // unused one is empty or null.
    if (source.key || !source.paletteAlpha.empty())
        png_set_tRNS(writer, info, source.paletteAlpha.data(), int(source.paletteAlpha.size()), source.key);
    // For 4 by 4 pixels in RGB this is 48 / 4 = 12, and with 16 bits 96 / 4 = 24. The height must
    // not be 0.
    const size_t rowBytes = source.samples.size() / source.height;
    std::vector<png_bytep> rows;
    for (int y = 0; y < source.height; ++y)
        rows.push_back(const_cast<png_bytep>(source.samples.data()) + y * rowBytes);
    // Only the pointers are handed over, so rows and samples have to exist until the image is
    // written.
    png_set_rows(writer, info, rows.data());
    png_write_png(writer, info, PNG_TRANSFORM_IDENTITY, nullptr);
    png_destroy_write_struct(&writer, &info);
    return file;
}

// There are two ways to fail: the decoder throws for some files and returns null for others, so
// callers must check the result before they use it.
std::unique_ptr<CMemoryPixmap> Decode(const Bytes& file)
{
    CMemoryBlock block(file.data(), 0, file.size(), 1);
    CBlockContainer container(block);
    return CPNGDecoder().ContainerToPixmap(container);
}

/// Partly smooth and partly noisy, so that every filter is used.
Bytes MakeSamples(int count)
{
    std::mt19937 random(3);
    Bytes samples(count);
    // Of 90 samples, 60 rise slowly and 30 are random. Sample 13 is 13 / 7 + 13 % 5 = 4. The seed
    // is fixed, so equal counts give equal samples.
    for (int i = 0; i < count; ++i)
        samples[i] = uint8_t(i % 90 < 60 ? i / 7 + i % 5 : random());
    return samples;
}

} // namespace

TEST(CPNGDecoder, ReadsAllColorTypes)
{
    std::vector<png_color> palette;
    // The entries all differ, so a wrong index shows up. Entry 10 is (10, 245, 70).
    for (int i = 0; i < 256; ++i)
        palette.push_back({ uint8_t(i), uint8_t(255 - i), uint8_t(i * 7) });
    const Bytes paletteAlpha{ 0, 50, 100 };
    png_color_16 key{};
    // Gray images look at the gray level and colour images at the other three, so one key serves
    // both.
    key.gray = key.red = key.green = key.blue = 7;

    struct {
        const char* what;
        int colorType;
        // The number of samples per pixel in the file, while planes is what the decoder should
        // make of them. A palette turns 1 sample into 3 or 4 planes.
        int samples;
        bool hasKey;
        size_t planes;
        // Gets the first sample of a source pixel and returns the value expected in the given
        // plane.
        std::function<int(const uint8_t* pixel, size_t plane)> expected;
    } cases[] = {
        { "gray", PNG_COLOR_TYPE_GRAY, 1, false, 1, [](auto* pixel, size_t) { return pixel[0]; } },
        { "gray with a transparent level", PNG_COLOR_TYPE_GRAY, 1, true, 2,
            [](auto* pixel, size_t plane) { return plane == 0   ? pixel[0]
                                                : pixel[0] == 7 ? 0
                                                                : 255; } },
        { "gray with alpha", PNG_COLOR_TYPE_GRAY_ALPHA, 2, false, 2,
            [](auto* pixel, size_t plane) { return pixel[plane]; } },
        { "colour", PNG_COLOR_TYPE_RGB, 3, false, 3, [](auto* pixel, size_t plane) { return pixel[plane]; } },
        { "colour with a transparent one", PNG_COLOR_TYPE_RGB, 3, true, 4,
            [](auto* pixel, size_t plane) {
                // All three samples have to match. A pixel of (7, 7, 8) stays opaque.
                const bool isKey = pixel[0] == 7 && pixel[1] == 7 && pixel[2] == 7;
                return plane < 3 ? pixel[plane] : isKey ? 0 : 255;
            } },
        { "colour with alpha", PNG_COLOR_TYPE_RGB_ALPHA, 4, false, 4,
            [](auto* pixel, size_t plane) { return pixel[plane]; } },
        { "a palette", PNG_COLOR_TYPE_PALETTE, 1, false, 3,
            [&](auto* pixel, size_t plane) { return (&palette[*pixel].red)[plane]; } },
        { "a palette with alpha", PNG_COLOR_TYPE_PALETTE, 1, true, 4,
            [&](auto* pixel, size_t plane) {
                // Reads red, green and blue as consecutive bytes. Index 2 has an alpha of 100,
                // while index 3 is past the list and so has 255.
                return plane < 3                   ? (&palette[*pixel].red)[plane]
                    : *pixel < paletteAlpha.size() ? paletteAlpha[*pixel]
                                                   : 255;
            } },
    };
    // Small sizes leave some of the seven passes of an interlaced image empty: 1 by 1 has pixels
    // in the first pass only. The size of 37 by 41 has pixels in all of them.
    for (const auto& c : cases)
        for (const bool isInterlaced : { false, true })
            for (const CPointL& size : { CPointL(1, 1), CPointL(5, 3), CPointL(37, 41) }) {
                SCOPED_TRACE(
                    testing::Message() << c.what << (isInterlaced ? ", interlaced, " : ", ") << size.x);
                Source source{ size.x, size.y, c.colorType, 8, isInterlaced };
                source.samples = MakeSamples(size.x * size.y * c.samples);
                // Makes the first pixel match the key, so that each image has at least one
                // transparent pixel when a key is set.
                std::fill_n(source.samples.begin(), c.samples, 7);
                if (c.colorType == PNG_COLOR_TYPE_PALETTE) {
                    source.palette = palette;
                    if (c.hasKey)
                        source.paletteAlpha = paletteAlpha;
                } else if (c.hasKey) {
                    source.key = &key;
                }
                const std::unique_ptr<CMemoryPixmap> pixmap = Decode(Encode(source));
                ASSERT_TRUE(pixmap);
                ASSERT_EQ(pixmap->Bounds(), CRectL(0, 0, size.x, size.y));
                ASSERT_EQ(pixmap->GetPlanes(), int(c.planes));
                // Counts the differences, so a broken image gives one message and not thousands.
                int wrong = 0;
                for (size_t plane = 0; plane < c.planes; ++plane)
                    for (int y = 0; y < size.y; ++y)
                        for (int x = 0; x < size.x; ++x)
                            wrong += pixmap->Plane<uint8_t>(plane)[y * pixmap->GetRowBytes() + x]
                                != c.expected(&source.samples[(y * size.x + x) * c.samples], plane);
                EXPECT_EQ(wrong, 0);
            }
}

TEST(CPNGDecoder, RejectsInvalidFiles)
{
    Source source{ 4, 4, PNG_COLOR_TYPE_RGB };
    source.samples = MakeSamples(48);
    const Bytes good = Encode(source);
    // Overwrites bytes but leaves the checksum of the chunk as it was. In a PNG file the first
    // chunk's type is at 12, the width at 16, the height at 20 and the colour type at 25.
    const auto changed = [&](size_t at, Bytes bytes) {
        Bytes file = good;
        std::copy(bytes.begin(), bytes.end(), file.begin() + at);
        return file;
    };
    Source deep = source;
    deep.depth = 16;
    // Two bytes per sample: 4 * 4 * 3 * 2 = 96.
    deep.samples.resize(96);

    struct {
        const char* what;
        Bytes file;
        const char* error;
    } cases[] = {
        { "another signature", changed(0, { 138 }), "signature" },
        { "another first chunk", changed(12, { 'J' }), "header" },
        { "a side too long", changed(16, { 0x80, 0, 0, 0 }), "header" },
        { "more than 32 bits can count", changed(16, { 0x7F, 0, 0, 0, 0x7F, 0, 0, 0 }), "header" },
        { "more than the data can hold", changed(16, { 0, 0, 0x40, 0, 0, 0, 0x40, 0 }), "header" },
        { "16 bits", Encode(deep), "depth" },
        { "an end in the middle", Bytes(good.begin(), good.begin() + good.size() / 2), "" },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        try {
            // Has to throw a CException, as an exception of another type would leave the loop and
            // fail the test.
            Decode(c.file);
            ADD_FAILURE() << "No error";
        } catch (const CException& error) {
            CString text;
            error.GetError(text);
            EXPECT_THAT(Localized(text), HasSubstr(c.error));
        }
    }
    // PNG has no colour type 5. Here the decoder returns null and doesn't throw.
    EXPECT_FALSE(Decode(changed(25, { 5 })));
}

TEST(CPNGDecoder, SurvivesDamage)
{
    Source source{ 9, 9, PNG_COLOR_TYPE_PALETTE, 8, true, MakeSamples(81) };
    // The samples can have any value from 0 to 255, so the palette needs all 256 entries.
    source.palette.assign(256, { 1, 2, 3 });
    source.paletteAlpha = { 1, 2, 3 };
    const Bytes good = Encode(source);
    int pictures = 0, errors = 0;
    // Counts any return as a picture, even a null result. What matters is that the decoder comes
    // back or throws one of these two kinds of exception.
    const auto count = [&](const Bytes& file) {
        try {
            Decode(file);
            ++pictures;
        } catch (const std::exception&) {
            ++errors;
        } catch (const CException&) {
            ++errors;
        }
    };
    // Makes five files for each byte: one that ends before it, beginning with an empty file, and
    // four in which some of its bits are flipped.
    for (size_t at = 0; at < good.size(); ++at) {
        count(Bytes(good.begin(), good.begin() + at));
        for (const uint8_t change : { 0x01, 0x06, 0x80, 0xFF }) {
            Bytes file = good;
            file[at] ^= change;
            count(file);
        }
    }
    // Both outcomes have to be frequent. If each file failed early, or errors went unnoticed, the
    // loop would prove little. More than a fifth of the files must give an error.
    EXPECT_GT(pictures, 1000);
    EXPECT_GT(errors, int(good.size()));
}
