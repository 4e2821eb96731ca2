/*
 * Opens a picture and chooses its decoder by the first bytes of the file, not by its name.
 * `OpenPhotograph` gets the file from `OpenFile`, lets `OpenByContent` hand it to the matching
 * decoder, and then checks the size which that decoder reports. The file's ownership moves along
 * these steps, so it is closed if one of them throws.
 */
#include "editor/PhotographReader.h"

#include <sys/stat.h>

#include <cerrno>
#include <cstring>
#include <stdexcept>
#include <string_view>

namespace editor {

namespace {

constexpr int kMaximumSide = 300000;

InputFile OpenFile(const std::string& path)
{
    struct stat status { };
    if (stat(path.c_str(), &status) != 0)
        throw std::runtime_error(std::strerror(errno));
    if (!S_ISREG(status.st_mode)) // reading a pipe could block forever
        throw std::runtime_error(S_ISDIR(status.st_mode) ? "it is a folder" : "it isn't a regular file");
    InputFile file(std::fopen(path.c_str(), "rbe"));
    if (!file)
        throw std::runtime_error(std::strerror(errno));
    return file;
}

std::unique_ptr<PhotographReader> OpenByContent(InputFile file)
{
    using namespace std::string_view_literals;
    // The `sv` literals keep the zero bytes in the TIFF signatures, where a plain C string would
    // end.
    static constexpr struct {
        std::string_view start;
        std::unique_ptr<PhotographReader> (*open)(InputFile);
    } kFormats[] = {
        { "\xFF\xD8\xFF"sv, OpenJpeg },
        { "\x89PNG\r\n\x1A\n"sv, OpenPng },
        { "II*\0"sv, OpenTiff },
        { "MM\0*"sv, OpenTiff },
        { "II+\0"sv, OpenTiff },
        { "MM\0+"sv, OpenTiff },
    };
    char start[8] = {};
    // The view covers only the bytes that were read, so a short file can't match a longer
    // signature.
    const std::string_view found(start, std::fread(start, 1, sizeof start, file.get()));
    // The decoders expect to read the file from its beginning, signature included.
    std::rewind(file.get());
    for (const auto& format : kFormats) {
        if (found.starts_with(format.start))
            return format.open(std::move(file));
    }
    throw std::runtime_error(found.empty() ? "the file is empty" : "it isn't a JPEG, PNG or TIFF picture");
}

} // namespace

std::unique_ptr<PhotographReader> OpenPhotograph(const std::string& path)
{
    auto reader = OpenByContent(OpenFile(path));
    if (reader->Width() < 1 || reader->Height() < 1)
        throw std::runtime_error("the picture is empty");
    if (reader->Width() > kMaximumSide || reader->Height() > kMaximumSide)
        throw std::runtime_error("the picture is too large");
    return reader;
}

void FailToDecode(const std::string& cause)
{
    throw std::runtime_error("it can't be decoded: " + cause);
}

} // namespace editor
