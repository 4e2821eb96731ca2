#include "merge/TException.h"

#include "foundation/text/CString.h"
#include "merge/MergeAlert.h"

#include <cerrno>
#include <cstdio>
#include <cstring>
#include <vector>

namespace Project {

namespace {

constexpr size_t kMaximumTextLength = 2047;
constexpr size_t kMaximumFileTextLength = 1023;

/// Truncates the text to the characters that fit.
template <class... Arguments>
std::string Formatted(size_t longest, const char* format, Arguments... arguments)
{
    std::vector<char> text(longest + 1);
    std::snprintf(text.data(), text.size(), format, arguments...);
    return text.data();
}

const char* Word(TStdioException::EOperation operation)
{
    constexpr const char* kWords[] = { "Unknown", "reading", "writing", "opening", "closing" };
    return kWords[operation];
}

} // namespace

TException::TException(const char* text)
{
    if (text)
        fText = text;
}

void TException::ReportError() const
{
    const char* const text = GetErrorText();
    // File names and the system's error messages can contain any characters.
    ShowMergeAlert(Teskar::CString().AssignUTF8(
        text ? text : "$$$/VarnelPlugin/Shared/Velumap/Status/UnknownException=Unknown exception"));
}

TImageException::TImageException(const char* format, const char* argument)
{
    fText = Formatted(kMaximumTextLength, format, argument);
}

TImageMappingException::TImageMappingException(const TPiece*)
    : TException("$$$/VarnelPlugin/Shared/Velumap/Status/Mapping=An image has been distorted too much.")
{
}

TParseException::TParseException(const char* text, const char* fileName, int line)
{
    fText = Formatted(kMaximumTextLength, "Error reading file %s on line %d: %s", fileName, line, text);
}

TStdioException::TStdioException(EOperation operation, const char* fileName, int error)
{
    MakeString(operation, error, fileName);
}

TStdioException::TStdioException(EOperation operation, const char* fileName)
    : TStdioException(operation, fileName, errno)
{
}

void TStdioException::MakeString(EOperation operation, int error, const char* fileName)
{
    fText = Formatted(
        kMaximumFileTextLength, "Error %s %s file %s", std::strerror(error), Word(operation), fileName);
}

std::unique_ptr<char[]> strdupcp(const char* text)
{
    if (!text)
        return nullptr;
    const size_t size = std::strlen(text) + 1;
    auto copy = std::make_unique<char[]>(size);
    std::memcpy(copy.get(), text, size);
    return copy;
}

int CheckErrorResult(int status)
{
    if (status != 0)
        throw status;
    return 0;
}

} // namespace Project
