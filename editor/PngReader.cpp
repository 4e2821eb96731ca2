/*
 * Decodes a PNG with libpng to rows of interleaved RGB, with 8 or 16 bits per sample in native
 * byte order. The constructor reads the header, so that size and depth are known before decoding,
 * and the first ReadRow sets up the conversions. Ordinary files are then decoded row by row, while
 * interlaced ones are decoded as a whole and copied from memory. Reading goes through Call, which
 * turns libpng's errors into exceptions.
 */
#include "editor/PhotographReader.h"
#include "editor/Terminal.h"

#include <png.h>

#include <algorithm>
#include <bit>
#include <vector>

namespace editor {

namespace {

// A separate type, so that libpng's memory is freed even if the constructor of PngReader throws.
struct PngDecoder {
    ~PngDecoder() { png_destroy_read_struct(&png, &info, nullptr); }

    png_structp png = nullptr;
    png_infop info = nullptr;
};

class PngReader : public PhotographReader {
public:
    explicit PngReader(InputFile file)
        : fFile(std::move(file))
    {
        // Fail gets the reader back from the pointer passed here. Warnings are dropped.
        fDecoder.png
            = png_create_read_struct(PNG_LIBPNG_VER_STRING, this, Fail, [](png_structp, png_const_charp) {});
        fDecoder.info = fDecoder.png ? png_create_info_struct(fDecoder.png) : nullptr;
        if (!fDecoder.info)
            throw std::bad_alloc();
        Call([this] {
            // Text and profile chunks can have any size, and aren't used here.
            png_set_keep_unknown_chunks(fDecoder.png, PNG_HANDLE_CHUNK_NEVER, nullptr, -1);
            png_init_io(fDecoder.png, fFile.get());
            png_set_read_status_fn(fDecoder.png, StopIfInterrupted);
            png_read_info(fDecoder.png, fDecoder.info);
        });
        fWidth = int(png_get_image_width(fDecoder.png, fDecoder.info));
        fHeight = int(png_get_image_height(fDecoder.png, fDecoder.info));
        fDepth = png_get_bit_depth(fDecoder.png, fDecoder.info) == 16 ? 16 : 8;
        // Start takes a size other than zero as the sign of an interlaced file. For 100 by 50
        // pixels with 16 bits, it is 30000.
        if (png_get_interlace_type(fDecoder.png, fDecoder.info) != PNG_INTERLACE_NONE)
            fBytesHeld = int64_t(fWidth) * fHeight * 3 * (fDepth / 8);
    }

    void ReadRow(std::byte* rgb) override
    {
        if (!fStarted)
            Start();
        if (!fPicture) {
            Call([&] { png_read_row(fDecoder.png, reinterpret_cast<png_bytep>(rgb), nullptr); });
        } else {
            std::copy_n(fPicture.get() + fNextRow * fRowBytes, fRowBytes, rgb);
            ++fNextRow;
        }
    }

private:
    void Start()
    {
        Call([this] {
            // Turns palettes into RGB, expands samples of fewer than 8 bits, and makes
            // transparency an alpha channel, which the next call removes. Each pixel thus ends up
            // with three samples.
            png_set_expand(fDecoder.png);
            png_set_strip_alpha(fDecoder.png);
            png_set_gray_to_rgb(fDecoder.png);
            if (std::endian::native == std::endian::little)
                png_set_swap(fDecoder.png);
            if (fBytesHeld)
                png_set_interlace_handling(fDecoder.png);
            // Must come after the conversions, since the row size below includes them only from
            // here on.
            png_read_update_info(fDecoder.png, fDecoder.info);
        });
        fStarted = true;
        if (!fBytesHeld)
            return;
        fRowBytes = png_get_rowbytes(fDecoder.png, fDecoder.info);
        // Not cleared, so that a truncated file doesn't use up memory.
        fPicture = std::make_unique_for_overwrite<std::byte[]>(fRowBytes * size_t(fHeight));
        // Filled outside Call, since a jump out of the work would skip destructors.
        std::vector<png_bytep> rows;
        for (size_t y = 0; y < size_t(fHeight); ++y)
            rows.push_back(reinterpret_cast<png_bytep>(fPicture.get() + y * fRowBytes));
        Call([&] { png_read_image(fDecoder.png, rows.data()); });
    }

    /// libpng reports errors with a `longjmp`, so there must be no calls but its own between that and `Call`.
    template <class Work> void Call(Work work)
    {
        // Returns a second time, with 1, when Fail jumps here. An interruption also arrives this
        // way, and is checked first so that it isn't reported as a damaged file.
        if (setjmp(png_jmpbuf(fDecoder.png))) {
            ThrowIfInterrupted();
            FailToDecode(fError);
        }
        work();
    }

    /// Called after each row, since an interlaced picture is read as a whole.
    static void StopIfInterrupted(png_structp png, png_uint_32, int)
    {
        // An exception can't be relied on to pass through libpng's C code, so this takes the way
        // of an error.
        if (Interrupted())
            png_error(png, "interrupted");
    }

    static void Fail(png_structp png, png_const_charp text)
    {
        // Copied before the jump, which may leave the function that holds the text. Longer texts
        // are cut to 199 characters.
        std::snprintf(static_cast<PngReader*>(png_get_error_ptr(png))->fError, sizeof fError, "%s", text);
        png_longjmp(png, 1);
    }

    InputFile fFile;
    char fError[200] = {};
    PngDecoder fDecoder;
    bool fStarted = false;
    std::unique_ptr<std::byte[]> fPicture; ///< only for interlaced files, which are decoded in several passes
    size_t fRowBytes = 0;
    size_t fNextRow = 0;
};

} // namespace

std::unique_ptr<PhotographReader> OpenPng(InputFile file)
{
    return std::make_unique<PngReader>(std::move(file));
}

} // namespace editor
