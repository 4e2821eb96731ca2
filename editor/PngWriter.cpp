/*
 * Writes a PNG whose bands of rows are compressed on several threads and joined to a single zlib
 * stream. WritePng writes the header and colour chunks, then keeps a queue of bands in progress
 * and writes them in order from the calling thread, one IDAT chunk each. The stream's header and
 * checksum get chunks of their own, since the bands contain neither.
 */
#include "editor/OutputFile.h"
#include "editor/PngWriter.h"
#include "editor/Terminal.h"

#include <zlib.h>

#include <algorithm>
#include <cstdint>
#include <deque>
#include <future>
#include <new>
#include <string>
#include <thread>
#include <vector>

namespace editor {

namespace {

constexpr int kPngBandRows = 64;

struct Picture {
    const void* const* planes;
    int width;
    int height;
    int depth;
};

/// Rows that are compressed independently, so that several threads can share the work.
struct Band {
    std::string compressed;
    uLong checksum;
    size_t size;
};

// Four bytes, highest first: 640 gives 0, 0, 2, 128.
std::string BigEndian(uLong number)
{
    return { char(number >> 24), char(number >> 16), char(number >> 8), char(number) };
}

// The content starts with the chunk's four-letter type, which the checksum covers but the length
// doesn't.
void WriteChunk(OutputFile& file, std::string content)
{
    const uLong checksum = crc32(0, reinterpret_cast<const Bytef*>(content.data()), uInt(content.size()));
    content = BigEndian(uLong(content.size() - 4)) + content + BigEndian(checksum);
    file.Write(content.data(), content.size());
}

/// Converts a row to the file's format: interleaved big-endian samples, each byte stored as the difference
/// from the previous pixel.
void FilterRow(const Picture& picture, int y, uint8_t* row)
{
    constexpr uint8_t kLessPixelBefore = 1;
    const size_t start = size_t(y) * size_t(picture.width);
    const int sampleBytes = picture.depth / 8;
    *row++ = kLessPixelBefore;
    for (int plane = 0; plane < 3; ++plane) {
        uint8_t* to = row + plane * sampleBytes;
        if (sampleBytes == 1) {
            const auto* from = static_cast<const uint8_t*>(picture.planes[plane]) + start;
            // The first pixel has none before it, so it is stored as it is.
            for (int x = 0, before = 0; x < picture.width; before = from[x++])
                to[3 * x] = uint8_t(from[x] - before);
        } else {
            const auto* from = static_cast<const uint16_t*>(picture.planes[plane]) + start;
            for (int x = 0, before = 0; x < picture.width; before = from[x++]) {
                // The two bytes are subtracted separately, without a borrow between them: from
                // 0x00FF to 0x0100, both differences are 1.
                to[6 * x] = uint8_t((from[x] >> 8) - (before >> 8));
                to[6 * x + 1] = uint8_t(from[x] - before);
            }
        }
    }
}

Band CompressBand(const Picture& picture, int top)
{
    const int bottom = std::min(top + kPngBandRows, picture.height);
    // One more byte for the filter type at the start of the row.
    const size_t rowBytes = size_t(picture.width) * 3 * size_t(picture.depth / 8) + 1;
    std::vector<uint8_t> rows(rowBytes * size_t(bottom - top));
    for (int y = top; y < bottom; ++y)
        FilterRow(picture, y, rows.data() + size_t(y - top) * rowBytes);

    z_stream stream{};
    // In photographs, hardly anything but the last byte repeats, and searching further back takes twice as
    // long.
    if (deflateInit2(&stream, 1, Z_DEFLATED, -15, 9, Z_RLE) != Z_OK)
        throw std::bad_alloc();
    std::string compressed(deflateBound(&stream, uLong(rows.size())) + 16, '\0');
    stream.next_in = rows.data();
    stream.avail_in = uInt(rows.size());
    stream.next_out = reinterpret_cast<Bytef*>(compressed.data());
    stream.avail_out = uInt(compressed.size());
    // A flush ends on a whole byte without marking the end of the stream, so the next band can
    // follow directly. Just the bottom band finishes it.
    deflate(&stream, bottom == picture.height ? Z_FINISH : Z_FULL_FLUSH);
    compressed.resize(stream.total_out);
    deflateEnd(&stream);
    return { std::move(compressed), adler32(1, rows.data(), uInt(rows.size())), rows.size() };
}

std::string ColorChunk(const ColorProfile& profile)
{
    const std::string& bytes = profile.Bytes();
    // The explicit lengths here and below keep the zero bytes within the literals.
    if (bytes.empty())
        return std::string("sRGB\0", 5);
    uLongf size = compressBound(uLong(bytes.size()));
    std::string compressed(size, '\0');
    if (compress(reinterpret_cast<Bytef*>(compressed.data()), &size,
            reinterpret_cast<const Bytef*>(bytes.data()), uLong(bytes.size()))
        != Z_OK)
        throw std::bad_alloc();
    // A name for people to read, and the only compression method that exists
    return "iCCP" + std::string("ICC profile\0\0", 13) + compressed.substr(0, size);
}

} // namespace

void WritePng(const void* const planes[3], int width, int height, int depth, OutputFile& file,
    const ColorProfile& profile)
{
    const Picture picture{ planes, width, height, depth };
    file.Write("\x89PNG\r\n\x1A\n", 8);
    // After the depth come colour type 2, which is RGB, the standard compression and filter
    // methods, and no interlacing.
    WriteChunk(file,
        "IHDR" + BigEndian(uLong(width)) + BigEndian(uLong(height)) + char(depth)
            + std::string("\2\0\0\0", 4));
    WriteChunk(file, ColorChunk(profile));
    // The zlib header alone. Decoders join the contents of successive IDAT chunks, so the stream
    // can be split anywhere.
    WriteChunk(file, "IDAT\x78\x01");

    uLong checksum = adler32(0, nullptr, 0);
    // If an exception leaves this function, the destructors of these futures wait for their bands,
    // so no thread still reads the planes afterwards.
    std::deque<std::future<Band>> bands;
    // The number of processors is reported as 0 if it isn't known.
    const size_t threads = std::max(1u, std::thread::hardware_concurrency());
    for (int top = 0, next = 0; top < height; top += kPngBandRows) {
        // Starts a new band for each one written, so at most `threads` compressed bands are in
        // memory besides the one being written.
        for (; next < height && bands.size() < threads; next += kPngBandRows)
            bands.push_back(std::async(std::launch::async, CompressBand, picture, next));
        const Band band = bands.front().get();
        bands.pop_front();
        WriteChunk(file, "IDAT" + band.compressed);
        // Gives the checksum of all rows so far without reading them again. It depends on the
        // order of the bands.
        checksum = adler32_combine(checksum, band.checksum, z_off_t(band.size));
        ShowProgress("Writing the result", double(top) / height);
        ThrowIfInterrupted();
    }
    WriteChunk(file, "IDAT" + BigEndian(checksum));
    WriteChunk(file, "IEND");
}

} // namespace editor
