/*
 * Decodes 8- and 16-bit TIFF pictures with libtiff into rows of RGB samples. The constructor opens
 * the file, refuses raw files and previews, and settles the layout and the colour model. After
 * that, each call of `ReadRow` fetches the next row from the top down and converts it. Ordinary
 * strips are decoded row by row, while tiles and separate planes are first gathered, block by
 * block, into an interleaved band. libtiff's error messages are kept in the reader, and become
 * exceptions once the library has returned.
 */
#include "editor/PhotographReader.h"
#include "editor/Terminal.h"

#include <sys/stat.h>
#include <tiffio.h>
#include <unistd.h>

#include <algorithm>
#include <cstring>
#include <memory>
#include <stdexcept>

namespace editor {

namespace {

// A damaged header can claim any size, so this limits what `ReadBand` allocates for a block.
constexpr uint64_t kMaximumBlockBytes = uint64_t(1) << 30;

struct CloseTiff {
    void operator()(TIFF* tiff) const { TIFFClose(tiff); }
};

/// Reads one row at a time from ordinary strips. For tiles or separate planes, it holds a band of rows that
/// is as high as a tile or strip, with only the samples needed for the colours.
class TiffReader : public PhotographReader {
public:
    explicit TiffReader(InputFile file)
        : fFile(std::move(file))
    {
        Open();
        RefusePreviews();
        fWidth = int(std::min<uint32_t>(Value<uint32_t>(TIFFTAG_IMAGEWIDTH), INT32_MAX));
        fHeight = int(std::min<uint32_t>(Value<uint32_t>(TIFFTAG_IMAGELENGTH), INT32_MAX));
        fDepth = Value<uint16_t>(TIFFTAG_BITSPERSAMPLE);
        fSamples = Value<uint16_t>(TIFFTAG_SAMPLESPERPIXEL);
        fSeparate = Value<uint16_t>(TIFFTAG_PLANARCONFIG) == PLANARCONFIG_SEPARATE;
        fTiled = TIFFIsTiled(fTiff.get());
        const auto bandHeight = Value<uint32_t>(fTiled ? TIFFTAG_TILELENGTH : TIFFTAG_ROWSPERSTRIP);
        // A file with a single strip may give a huge number of rows per strip, so the height is
        // the limit. At least 1, because `NextRow` divides by it.
        fBandHeight = int(std::clamp<uint32_t>(bandHeight, 1, uint32_t(std::max(fHeight, 1))));
        FindColors();
        if (fBandHeight == fHeight)
            fBytesHeld = int64_t(fWidth) * fHeight * fKept * (fDepth / 8);
    }

    // The output has the depth of the file, so `rgb` needs room for three samples of that size per
    // pixel.
    void ReadRow(std::byte* rgb) override
    {
        const std::byte* row = NextRow();
        if (fDepth == 16)
            Convert(reinterpret_cast<const uint16_t*>(row), reinterpret_cast<uint16_t*>(rgb));
        else
            Convert(reinterpret_cast<const uint8_t*>(row), reinterpret_cast<uint8_t*>(rgb));
    }

private:
    /// Not cleared, so that a truncated file doesn't use up memory.
    using Samples = std::unique_ptr<std::byte[]>;
    static Samples NotCleared(size_t bytes) { return std::make_unique_for_overwrite<std::byte[]>(bytes); }

    void Open()
    {
        const std::unique_ptr<TIFFOpenOptions, decltype(&TIFFOpenOptionsFree)> options(
            TIFFOpenOptionsAlloc(), TIFFOpenOptionsFree);
        // libtiff keeps `this` for later errors, so the reader must stay at its address.
        TIFFOpenOptionsSetErrorHandlerExtR(options.get(), KeepError, this);
        TIFFOpenOptionsSetWarningHandlerExtR(
            options.get(), [](TIFF*, void*, const char*, const char*, va_list) { return 1; }, nullptr);
        // The callbacks use the descriptor and bypass the buffer of the `FILE`, so the
        // descriptor's own position matters.
        lseek(fileno(fFile.get()), 0, SEEK_SET);
        // Without memory mapping, which would crash if the file shrank in the meantime.
        fTiff.reset(TIFFClientOpenExt(
            "", "r", fFile.get(), Read, [](thandle_t, void*, tmsize_t) -> tmsize_t { return 0; }, Seek,
            [](thandle_t) { return 0; }, Size, nullptr, nullptr, options.get()));
        if (!fTiff)
            Fail();
    }

    /// A strip can hold the whole picture, which must not keep the user from cancelling.
    static tmsize_t Read(thandle_t file, void* to, tmsize_t size)
    {
        constexpr tmsize_t kPiece = 1 << 16;
        tmsize_t done = 0;
        while (done < size && !Interrupted()) {
            const ssize_t count = read(fileno(static_cast<std::FILE*>(file)),
                static_cast<std::byte*>(to) + done, size_t(std::min(size - done, kPiece)));
            if (count <= 0)
                break;
            done += count;
        }
        // After an interruption, this is less than `size`. libtiff takes that for a failed read,
        // and `Fail` then throws `Cancelled`.
        return done;
    }

    static toff_t Seek(thandle_t file, toff_t offset, int from)
    {
        return toff_t(lseek(fileno(static_cast<std::FILE*>(file)), off_t(offset), from));
    }

    static toff_t Size(thandle_t file)
    {
        struct stat status { };
        return fstat(fileno(static_cast<std::FILE*>(file)), &status) == 0 ? toff_t(status.st_size) : 0;
    }

    /// Raw files look like TIFF files that start with a small picture.
    void RefusePreviews() const
    {
        uint8_t* version = nullptr;
        // Only the presence of the tag counts, not the version.
        if (TIFFGetField(fTiff.get(), TIFFTAG_DNGVERSION, &version))
            throw std::runtime_error("it is a raw file; develop it to a TIFF or JPEG first");
        if (Value<uint32_t>(TIFFTAG_SUBFILETYPE) & FILETYPE_REDUCEDIMAGE)
            throw std::runtime_error(
                "it starts with a small preview, and may be a raw file; develop it to a TIFF or JPEG first");
    }

    void FindColors()
    {
        const auto format = Value<uint16_t>(TIFFTAG_SAMPLEFORMAT);
        if ((fDepth != 8 && fDepth != 16) || (format != SAMPLEFORMAT_UINT && format != SAMPLEFORMAT_VOID))
            throw std::runtime_error("it isn't an 8- or 16-bit TIFF; save it as one");
        fColors = Value<uint16_t>(TIFFTAG_PHOTOMETRIC);
        if (fColors == PHOTOMETRIC_YCBCR && Value<uint16_t>(TIFFTAG_COMPRESSION) == COMPRESSION_JPEG) {
            // The JPEG codec now converts to RGB and undoes any chroma subsampling. This also
            // changes the sizes that libtiff reports for rows and blocks, so it must come before
            // they are asked for.
            TIFFSetField(fTiff.get(), TIFFTAG_JPEGCOLORMODE, JPEGCOLORMODE_RGB);
            fColors = PHOTOMETRIC_RGB;
        }
        // The number of samples that a colour needs; others, such as alpha, are skipped. Once RGB
        // is ruled out, the values up to `PHOTOMETRIC_PALETTE` are the two kinds of grey and the
        // palette itself, with one sample each. 0 means unsupported.
        fKept = fColors == PHOTOMETRIC_RGB     ? 3
            : fColors == PHOTOMETRIC_SEPARATED ? 4
            : fColors <= PHOTOMETRIC_PALETTE   ? 1
                                               : 0;
        const bool palette = fColors == PHOTOMETRIC_PALETTE;
        // With 16 bits, the palette stays null, and the check below refuses the file.
        if (palette && fDepth == 8)
            TIFFGetField(fTiff.get(), TIFFTAG_COLORMAP, &fPalette[0], &fPalette[1], &fPalette[2]);
        if (!fKept || fSamples < fKept || fSamples > 64 || (palette && !fPalette[2]))
            throw std::runtime_error("its colours are stored in an unsupported way");
    }

    const std::byte* NextRow()
    {
        const int row = fNextRow++;
        if (!fTiled && !fSeparate) {
            const size_t rowBytes = size_t(fWidth) * fSamples * (fDepth / 8);
            // Has room both for what libtiff writes and for what `Convert` reads, should the two
            // differ.
            if (!fBand)
                fBand = NotCleared(std::max<size_t>(rowBytes, TIFFScanlineSize64(fTiff.get())));
            if (TIFFReadScanline(fTiff.get(), fBand.get(), uint32_t(row)) != 1)
                Fail();
            return fBand.get();
        }
        const size_t rowBytes = size_t(fWidth) * fKept * (fDepth / 8);
        // With bands of 64 rows, rows 0, 64 and 128 each load a new band into the same memory, and
        // row 70 is found 6 rows into the second one.
        if (row % fBandHeight == 0) {
            if (!fBand)
                fBand = NotCleared(rowBytes * size_t(fBandHeight));
            ReadBand(row);
        }
        return fBand.get() + rowBytes * size_t(row % fBandHeight);
    }

    void ReadBand(int top)
    {
        fBlockBytes = fTiled ? TIFFTileSize64(fTiff.get()) : TIFFStripSize64(fTiff.get());
        const int width
            = fTiled ? int(std::min<uint32_t>(Value<uint32_t>(TIFFTAG_TILEWIDTH), INT32_MAX)) : fWidth;
        // libtiff returns a size of 0 if it can't calculate one. A width of 0 would keep the loop
        // below from ever advancing.
        if (fBlockBytes == 0 || fBlockBytes > kMaximumBlockBytes || width == 0)
            FailToDecode("it is damaged");
        if (!fBlock)
            fBlock = NotCleared(fBlockBytes);
        for (int plane = 0; plane < (fSeparate ? fKept : 1); ++plane) {
            // The last step is shortened to end exactly at the picture's width, so that `left`
            // can't overflow even if the tiles are extremely wide. For a width of 100 and tiles of
            // 64, it goes from 0 to 64 to 100.
            for (int left = 0; left < fWidth; left += std::min(width, fWidth - left)) {
                ReadBlock(left, top, plane);
                CopyBlock(left, std::min(fBandHeight, fHeight - top), width, plane);
            }
        }
    }

    void ReadBlock(int left, int top, int plane)
    {
        TIFF* tiff = fTiff.get();
        const auto size = tmsize_t(fBlockBytes);
        const tmsize_t read = fTiled
            ? TIFFReadEncodedTile(tiff,
                TIFFComputeTile(tiff, uint32_t(left), uint32_t(top), 0, uint16_t(plane)), fBlock.get(), size)
            : TIFFReadEncodedStrip(
                tiff, TIFFComputeStrip(tiff, uint32_t(top), uint16_t(plane)), fBlock.get(), size);
        if (read < 0)
            Fail();
    }

    /// Copies the rows of a block to their place in the band, and interleaves the samples.
    void CopyBlock(int left, int rows, int blockWidth, int plane)
    {
        const size_t sampleBytes = size_t(fDepth) / 8;
        const size_t pixelBytes = sampleBytes * fKept;
        // For 8-bit RGBA tiles, a pixel has 4 bytes in the block and 3 in the band, and 3 are
        // copied. For separate 16-bit RGB planes, it has 2 in the block and 6 in the band; plane 1
        // starts at byte 2 of each pixel.
        const size_t blockPixelBytes = sampleBytes * (fSeparate ? 1 : fSamples);
        const size_t copied = std::min(pixelBytes, blockPixelBytes);
        // Tiles at the right edge are padded to their full width. In the example of width 100 and
        // tiles of 64, the second tile has only 36 useful columns, but its rows are still 64
        // pixels apart.
        const size_t count = size_t(std::min(blockWidth, fWidth - left));
        for (size_t y = 0; y < size_t(rows); ++y) {
            const std::byte* from = fBlock.get() + y * size_t(blockWidth) * blockPixelBytes;
            std::byte* to = fBand.get() + (y * size_t(fWidth) + size_t(left)) * pixelBytes
                + size_t(plane) * sampleBytes;
            if (pixelBytes == blockPixelBytes) {
                std::memcpy(to, from, count * pixelBytes);
                continue;
            }
            for (size_t x = 0; x < count; ++x)
                std::memcpy(to + x * pixelBytes, from + x * blockPixelBytes, copied);
        }
    }

    template <class Sample> void Convert(const Sample* row, Sample* rgb) const
    {
        // A band holds only the kept samples, but a row straight from libtiff has all of them,
        // such as 4 for RGBA.
        const int stride = fTiled || fSeparate ? fKept : fSamples;
        if (fColors == PHOTOMETRIC_SEPARATED)
            return InksToRgb<Sample>(row, stride, 0, rgb, fWidth);
        // Inverts all bits if 0 means white: in 8 bits, 0 becomes 255 and 30 becomes 225.
        const Sample flip = fColors == PHOTOMETRIC_MINISWHITE ? Sample(-1) : 0;
        // At 0, all three colours are read from the single grey sample.
        const int green = fColors == PHOTOMETRIC_RGB ? 1 : 0;
        for (int x = 0; x < fWidth; ++x, row += stride, rgb += 3) {
            if (fPalette[0]) {
                for (int i = 0; i < 3; ++i)
                    rgb[i] = Sample(fPalette[i][row[0]] >> 8);
            } else {
                rgb[0] = row[0] ^ flip;
                rgb[1] = row[green] ^ flip;
                rgb[2] = row[2 * green] ^ flip;
            }
        }
    }

    template <class Number> Number Value(uint32_t tag) const
    {
        // `Number` must be exactly the type that libtiff writes for this tag, as it only gets a
        // pointer. The value stays 0 if the tag is missing and has no default.
        Number value = 0;
        TIFFGetFieldDefaulted(fTiff.get(), tag, &value);
        return value;
    }

    // A later message replaces an earlier one, and long ones are cut off. Returning 1 keeps
    // libtiff from calling its global handler, too.
    static int KeepError(TIFF*, void* reader, const char*, const char* format, va_list arguments)
    {
        std::vsnprintf(static_cast<TiffReader*>(reader)->fError, sizeof fError, format, arguments);
        return 1;
    }

    [[noreturn]] void Fail() const
    {
        // Comes first, because after an interruption libtiff's message would only describe the
        // read that was cut short.
        ThrowIfInterrupted();
        FailToDecode(*fError ? fError : "it is damaged");
    }

    char fError[200] = {};
    InputFile fFile;
    // Declared after `fFile` so that it is destroyed first, while the file still exists. Its close
    // callback leaves the file open for `fFile`.
    std::unique_ptr<TIFF, CloseTiff> fTiff;
    int fSamples = 1;
    int fKept = 1;
    int fColors = 0;
    bool fSeparate = false;
    bool fTiled = false;
    // Tables of 16-bit levels that belong to libtiff, and are valid only as long as `fTiff`.
    uint16_t* fPalette[3] = {};
    int fBandHeight = 1;
    int fNextRow = 0;
    Samples fBlock;
    uint64_t fBlockBytes = 0;
    Samples fBand;
};

} // namespace

std::unique_ptr<PhotographReader> OpenTiff(InputFile file)
{
    return std::make_unique<TiffReader>(std::move(file));
}

} // namespace editor
