#include "editor/PhotographReader.h"
#include "editor/Terminal.h"

#include <jpeglib.h>

#include <jerror.h>

#include <csetjmp>
#include <vector>

namespace editor {

namespace {

/// libjpeg reports errors with a `longjmp`, so there must be no calls but its own between that and `Call`.
struct JpegErrors : jpeg_error_mgr {
    std::jmp_buf failed;
    char text[JMSG_LENGTH_MAX];
};

[[noreturn]] void Fail(j_common_ptr decoder)
{
    auto& errors = static_cast<JpegErrors&>(*decoder->err);
    errors.format_message(decoder, errors.text);
    std::longjmp(errors.failed, 1);
}

/// If a picture is damaged, libjpeg only prints a warning and fills the gap with grey. That would spoil the
/// merge, so it is treated as an error.
void FailOnDamage(j_common_ptr decoder, int level)
{
    const int message = decoder->err->msg_code;
    const bool harmless = message == JWRN_EXTRANEOUS_DATA || message == JWRN_ADOBE_XFORM
        || message == JWRN_JFIF_MAJOR || message == JWRN_BOGUS_ICC;
    if (level < 0 && !harmless)
        Fail(decoder);
}

/// A small file can contain thousands of scans that refine the same picture.
void LimitScans(j_common_ptr decoder)
{
    if (Interrupted() || reinterpret_cast<j_decompress_ptr>(decoder)->input_scan_number > 1000)
        ERREXIT(decoder, JERR_BAD_PROGRESSION);
}

struct JpegDecoder : jpeg_decompress_struct {
    JpegDecoder()
        : jpeg_decompress_struct{}
    {
    }
    ~JpegDecoder() { jpeg_destroy_decompress(this); }
};

class JpegReader : public PhotographReader {
public:
    explicit JpegReader(InputFile file)
        : fFile(std::move(file))
    {
        fDecoder.err = jpeg_std_error(&fErrors);
        fErrors.error_exit = Fail;
        fErrors.emit_message = FailOnDamage;
        fProgress.progress_monitor = LimitScans;
        Call([this] {
            jpeg_create_decompress(&fDecoder);
            fDecoder.progress = &fProgress;
            jpeg_stdio_src(&fDecoder, fFile.get());
            jpeg_read_header(&fDecoder, TRUE);
        });
        fWidth = int(fDecoder.image_width);
        fHeight = int(fDecoder.image_height);
        if (jpeg_has_multiple_scans(&fDecoder))
            fBytesHeld = int64_t(fWidth) * fHeight * fDecoder.num_components * int64_t(sizeof(JCOEF));
    }

    void ReadRow(std::byte* rgb) override
    {
        if (!fStarted)
            Start();
        auto* row = reinterpret_cast<JSAMPROW>(rgb);
        JSAMPROW target = fInks.empty() ? row : fInks.data();
        Call([&] { jpeg_read_scanlines(&fDecoder, &target, 1); });
        if (!fInks.empty())
            InksToRgb<JSAMPLE>(fInks.data(), 4, fDecoder.saw_Adobe_marker ? 255 : 0, row, fWidth);
    }

private:
    void Start()
    {
        const bool inks = fDecoder.jpeg_color_space == JCS_CMYK || fDecoder.jpeg_color_space == JCS_YCCK;
        if (inks)
            fInks.resize(size_t(fWidth) * 4);
        fDecoder.out_color_space = inks ? JCS_CMYK : JCS_RGB;
        Call([this] { jpeg_start_decompress(&fDecoder); });
        fStarted = true;
    }

    template <class Work> void Call(Work work)
    {
        if (setjmp(fErrors.failed)) {
            ThrowIfInterrupted();
            FailToDecode(fErrors.text);
        }
        work();
    }

    InputFile fFile;
    JpegErrors fErrors{};
    jpeg_progress_mgr fProgress{};
    JpegDecoder fDecoder;
    bool fStarted = false;
    std::vector<JSAMPLE> fInks;
};

} // namespace

std::unique_ptr<PhotographReader> OpenJpeg(InputFile file)
{
    return std::make_unique<JpegReader>(std::move(file));
}

} // namespace editor
