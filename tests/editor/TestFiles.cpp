/*
 * Creates the files that tests work on: a temporary folder and small PNG, JPEG and TIFF pictures.
 * The three writers take the same Picture, get its bytes from Row() one row at a time and pass
 * them to the library of the format. Each looks up the color type by samplesPerPixel, so this has
 * to be 1, 3 or 4, or 2 for gray with alpha in a PNG.
 */
#include "tests/editor/TestFiles.h"

#include <jpeglib.h>
#include <png.h>
#include <tiffio.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iterator>

namespace {

/// The samples of one row, as stored in the file.
std::vector<uint8_t> Row(const Picture& picture, int y, bool swapped = false)
{
    std::vector<uint8_t> row;
    const int count = picture.width * picture.samplesPerPixel;
    for (int i = 0; i < count; ++i) {
        // The rows follow each other: with 2 pixels of 3 samples, row 1 starts at sample 6. A
        // depth of 8 keeps only the low byte. With 16, 0x1234 is stored as 34 12, or as 12 34 if
        // swapped.
        const uint16_t sample = picture.samples[size_t(y * count + i)];
        if (picture.depth == 16 && swapped)
            row.push_back(uint8_t(sample >> 8));
        row.push_back(uint8_t(sample));
        if (picture.depth == 16 && !swapped)
            row.push_back(uint8_t(sample >> 8));
    }
    return row;
}

} // namespace

TestFolder::TestFolder()
{
    std::string name = std::filesystem::temp_directory_path() / "editor-test-XXXXXX";
    // mkdtemp() replaces the X's in the string itself, so it has to be writable.
    fPath = mkdtemp(name.data());
}

TestFolder::~TestFolder()
{
    std::filesystem::remove_all(fPath);
}

std::string TestFolder::Write(const std::string& name, const std::string& bytes) const
{
    // The stream is a temporary, so the file is closed and complete before the path is returned.
    // Folders within the name have to exist already.
    std::ofstream(Path(name), std::ios::binary) << bytes;
    return Path(name);
}

std::vector<std::string> TestFolder::Names() const
{
    std::vector<std::string> names;
    for (const auto& entry : std::filesystem::directory_iterator(fPath))
        names.push_back(entry.path().filename());
    // A directory iterator has no defined order.
    std::ranges::sort(names);
    return names;
}

std::string ReadFile(const std::string& path)
{
    std::ifstream file(path, std::ios::binary);
    return { std::istreambuf_iterator<char>(file), {} };
}

void WritePng(const std::string& path, const Picture& picture, bool interlaced)
{
    std::FILE* file = std::fopen(path.c_str(), "wb");
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_init_io(png, file);
    const int colors[]
        = { 0, PNG_COLOR_TYPE_GRAY, PNG_COLOR_TYPE_GRAY_ALPHA, PNG_COLOR_TYPE_RGB, PNG_COLOR_TYPE_RGBA };
    png_set_IHDR(png, info, uint32_t(picture.width), uint32_t(picture.height), picture.depth,
        colors[picture.samplesPerPixel], interlaced ? PNG_INTERLACE_ADAM7 : PNG_INTERLACE_NONE, 0, 0);
    png_write_info(png, info);
    // An interlaced file takes 7 passes, others 1. Each pass is given all rows, from which libpng
    // picks its pixels. PNG stores the high byte of 16 bits first, hence the swapped rows.
    for (int pass = png_set_interlace_handling(png); pass > 0; --pass) {
        for (int y = 0; y < picture.height; ++y)
            png_write_row(png, Row(picture, y, true).data());
    }
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    std::fclose(file);
}

void WriteJpeg(const std::string& path, const Picture& picture, bool progressive)
{
    std::FILE* file = std::fopen(path.c_str(), "wb");
    jpeg_compress_struct encoder{};
    jpeg_error_mgr errors{};
    encoder.err = jpeg_std_error(&errors);
    jpeg_create_compress(&encoder);
    jpeg_stdio_dest(&encoder, file);
    encoder.image_width = uint32_t(picture.width);
    encoder.image_height = uint32_t(picture.height);
    encoder.input_components = picture.samplesPerPixel;
    const J_COLOR_SPACE colors[] = { JCS_UNKNOWN, JCS_GRAYSCALE, JCS_UNKNOWN, JCS_RGB, JCS_CMYK };
    encoder.in_color_space = colors[picture.samplesPerPixel];
    // The defaults depend on the input color space and overwrite other settings, so they come
    // after the former and before the Adobe marker, quality and progression.
    jpeg_set_defaults(&encoder);
    encoder.write_Adobe_marker = picture.samplesPerPixel == 4;
    jpeg_set_quality(&encoder, 100, TRUE);
    if (progressive)
        jpeg_simple_progression(&encoder);
    jpeg_start_compress(&encoder, TRUE);
    for (int y = 0; y < picture.height; ++y) {
        // The encoder reads one byte per sample, so the depth has to be 8.
        std::vector<uint8_t> bytes = Row(picture, y);
        JSAMPROW row = bytes.data();
        jpeg_write_scanlines(&encoder, &row, 1);
    }
    jpeg_finish_compress(&encoder);
    jpeg_destroy_compress(&encoder);
    std::fclose(file);
}

void WriteTiff(
    const std::string& path, const Picture& picture, const std::vector<std::pair<uint32_t, int>>& tags)
{
    TIFF* tiff = TIFFOpen(path.c_str(), "w");
    TIFFSetField(tiff, TIFFTAG_IMAGEWIDTH, picture.width);
    TIFFSetField(tiff, TIFFTAG_IMAGELENGTH, picture.height);
    TIFFSetField(tiff, TIFFTAG_SAMPLESPERPIXEL, picture.samplesPerPixel);
    TIFFSetField(tiff, TIFFTAG_BITSPERSAMPLE, picture.depth);
    TIFFSetField(tiff, TIFFTAG_PLANARCONFIG, PLANARCONFIG_CONTIG);
    const int colors[] = { 0, PHOTOMETRIC_MINISBLACK, 0, PHOTOMETRIC_RGB, PHOTOMETRIC_SEPARATED };
    TIFFSetField(tiff, TIFFTAG_PHOTOMETRIC, colors[picture.samplesPerPixel]);
    // These are set last so that they can override the values above, such as the planar
    // configuration.
    for (const auto& [tag, value] : tags) {
        if (tag == TIFFTAG_DNGVERSION) {
            // The tag takes four bytes, here 1, 4, 0 and the zero that ends the literal. The value
            // from the pair is not used.
            TIFFSetField(tiff, tag, "\1\4\0");
            continue;
        }
        TIFFSetField(tiff, tag, value);
        if (tag == TIFFTAG_PHOTOMETRIC && value == PHOTOMETRIC_PALETTE) {
            std::vector<uint16_t> ramps[3];
            for (int i = 0; i < 256; ++i) {
                ramps[0].push_back(uint16_t(i * 256));
                ramps[1].push_back(uint16_t(65535 - i * 256));
                ramps[2].push_back(0x7F00);
            }
            TIFFSetField(tiff, TIFFTAG_COLORMAP, ramps[0].data(), ramps[1].data(), ramps[2].data());
        }
    }
    // The layout is read back because the tags may have changed it. Without tile tags, both tile
    // sizes stay 0 and the picture is written row by row.
    uint16_t planar = 0;
    TIFFGetField(tiff, TIFFTAG_PLANARCONFIG, &planar);
    const bool separate = planar == PLANARCONFIG_SEPARATE;
    const int sampleBytes = picture.depth / 8;
    uint32_t tileWidth = 0, tileHeight = 0;
    TIFFGetField(tiff, TIFFTAG_TILEWIDTH, &tileWidth);
    TIFFGetField(tiff, TIFFTAG_TILELENGTH, &tileHeight);
    for (int plane = 0; plane < (separate ? picture.samplesPerPixel : 1); ++plane) {
        const int pixelBytes = separate ? sampleBytes : sampleBytes * picture.samplesPerPixel;
        // The rows of this plane, or of all samples interleaved
        std::vector<std::vector<uint8_t>> rows;
        for (int y = 0; y < picture.height; ++y) {
            const std::vector<uint8_t> all = Row(picture, y);
            std::vector<uint8_t> row;
            for (int x = 0; x < picture.width; ++x) {
                // With separate planes, one sample is taken per pixel: for 3 samples of 2 bytes,
                // pixel 2 of plane 1 starts at byte (2 * 3 + 1) * 2 = 14. Otherwise plane is 0 and
                // the whole pixel is copied.
                const auto* pixel = all.data() + (x * picture.samplesPerPixel + plane) * sampleBytes;
                row.insert(row.end(), pixel, pixel + pixelBytes);
            }
            rows.push_back(std::move(row));
        }
        if (!tileWidth) {
            for (int y = 0; y < picture.height; ++y)
                TIFFWriteScanline(tiff, rows[size_t(y)].data(), uint32_t(y), uint16_t(plane));
            continue;
        }
        for (uint32_t top = 0; top < uint32_t(picture.height); top += tileHeight) {
            for (uint32_t left = 0; left < uint32_t(picture.width); left += tileWidth) {
                // A tile is written in its full size even where it reaches beyond the picture, and
                // the rest stays 0. With a width of 20 and tiles of 16, the second tile has 4
                // columns of picture and 12 of zeros.
                std::vector<uint8_t> tile(size_t(tileWidth) * tileHeight * size_t(pixelBytes));
                for (uint32_t y = top; y < std::min(top + tileHeight, uint32_t(picture.height)); ++y) {
                    const uint32_t right = std::min(left + tileWidth, uint32_t(picture.width));
                    std::copy(rows[y].begin() + left * pixelBytes, rows[y].begin() + right * pixelBytes,
                        tile.begin() + (y - top) * tileWidth * pixelBytes);
                }
                TIFFWriteTile(tiff, tile.data(), left, top, 0, uint16_t(plane));
            }
        }
    }
    TIFFClose(tiff);
}
