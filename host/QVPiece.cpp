/*
 * Parses the host's one-line description of an image into a record and answers questions about its
 * placement. ReadFromString looks up the fields by key and passes the decoded path to SetName; Set
 * describes a plain image instead. The placement queries use the corners and size, or the cylinder
 * values if those are in use. Parsing leaves fUsed and the cylinder values as they were.
 */
#include "host/QVPiece.h"

#include "host/HostFiles.h"
#include "host/QVActionDescriptor.h"
#include "host/TextConversion.h"
#include "platform/text/CFString.h"

#include <algorithm>
#include <charconv>
#include <cmath>

using Teskar::CPointD;
using Teskar::CPointL;
using Teskar::CRectL;

namespace Project {

namespace {

// The host's limit for the name and the camera's identification.
constexpr size_t kMaximumTextLength = 299;

void Skip(std::string_view& text, size_t count)
{
    // The limit lets callers pass npos, which empties the text.
    text.remove_prefix(std::min(count, text.size()));
}

// Empty if the key is missing. Any single character can separate it from its value, even a tab.
std::string_view GetKeyValue(std::string_view key, std::string_view line)
{
    // Steps from tab to tab until a field begins with the key. In fWidth=100, a tab and
    // fHeight=50, the search for fHeight drops 11 characters, then 8 for the key and its
    // separator, which leaves 50. A new key must not be the beginning of another one.
    while (!line.empty() && !line.starts_with(key))
        Skip(line, std::min(line.find('\t'), line.size()) + 1);
    Skip(line, key.size() + 1);
    return line.substr(0, line.find('\t'));
}

// Leaves the number unchanged if the text doesn't start with one.
template <typename Number> void ReadNumber(std::string_view text, Number& number)
{
    Skip(text, text.find_first_not_of(' '));
    // from_chars rejects a plus sign. It is left in +-5 so that this fails instead of being read
    // as -5.
    if (text.starts_with('+') && !text.starts_with("+-"))
        Skip(text, 1);
    Number value;
    const auto result = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars also accepts inf and nan, which the second test keeps out.
    if (result.ec == std::errc() && std::isfinite(double(value)))
        number = value;
}

std::u16string DecodePath(std::string_view escaped)
{
    // Decoding never lengthens the text, and UTF-16 needs at most one unit per byte: %C3%A9 has 6
    // characters, then 2 bytes, then 1 unit. The extra byte is for the zero.
    std::string utf8(escaped.size() + 1, '\0');
    DecodeHexUTF8(std::string(escaped).c_str(), utf8.data(), utf8.size(), '\t');
    std::u16string path(utf8.size(), u'\0');
    UTF8_UTF16Str(utf8.c_str(), path.data());
    return path.c_str();
}

std::u16string Composed(std::u16string_view text)
{
    auto* string = new platform::CFMutableString(text);
    platform::CFStringNormalize(string);
    std::u16string composed = string->characters();
    string->release();
    return composed;
}

} // namespace

void QVPiece::ReadFromString(std::string_view text)
{
    // The explicit length keeps the zero in the set; without it, the literal would end after the
    // newline.
    const std::string_view line = text.substr(0, text.find_first_of(std::string_view("\n\0", 2)));
    // An empty value counts as missing: fDepth= gives 0, but fDepth=x leaves the old depth.
    const auto read = [line](std::string_view key, auto& number, int missing = 0) {
        const std::string_view value = GetKeyValue(key, line);
        if (value.empty())
            number = missing;
        else
            ReadNumber(value, number);
    };
    read("fWidth", fWidth);
    read("fHeight", fHeight);
    read("fAspectRatio", fAspectRatio);
    read("fDepth", fDepth);
    read("fConnectedTo", fConnectedTo, -1);
    read("fLayerID", fLayerID);
    read("fExposure", fExposure);
    read("fAperture", fAperture);
    read("fISOValue", fISOValue);

    // The full path takes precedence over fName. It is composed before SetName shortens it, so the
    // limit counts composed units.
    const std::string_view fullName = GetKeyValue("fFullName", line);
    SetName(Composed(DecodePath(fullName.empty() ? GetKeyValue("fName", line) : fullName)));

    if (const std::string_view camera = GetKeyValue("fCameraID", line); !camera.empty())
        fCameraID = camera.substr(0, kMaximumTextLength);

    if (std::string_view corners = GetKeyValue("fCorners", line); !corners.empty()) {
        for (CPointD& corner : fCorners) {
            for (double* const number : { &corner.x, &corner.y }) {
                // ReadNumber works on its own copy, so leading spaces have to be skipped here too,
                // or the search below would stop at them. After 0 0 100 the text is used up and
                // the other five numbers become 0.
                Skip(corners, corners.find_first_not_of(' '));
                *number = 0;
                ReadNumber(corners, *number);
                Skip(corners, corners.find(' '));
            }
        }
    }
}

void QVPiece::Set(int64_t depth, double aspectRatio, int64_t width, int64_t height)
{
    fDepth = depth;
    fAspectRatio = aspectRatio;
    fWidth = width;
    fHeight = height;
    const auto right = double(width);
    const auto bottom = double(height);
    fCorners = { CPointD(0, 0), CPointD(right, 0), CPointD(right, bottom), CPointD(0, bottom) };
    fUsed = true;
}

void QVPiece::SetName(const std::u16string& path)
{
    fName = path.substr(0, kMaximumTextLength);
    fFileName = GetFilenameFromPath(path).substr(0, kMaximumTextLength);
}

std::u16string QVPiece::GetLayerName() const
{
    std::array<char16_t, kMaximumTextLength + 1> name{};
    CallHost(sQVOSDProcs->getFileName, fFileName.c_str(), name.data(), int32_t(name.size()));
    return name.data();
}

double QVPiece::GetLogEV() const
{
    return host::ExposureStops(fExposure, fAperture, fISOValue);
}

bool QVPiece::IsCylMapped() const
{
    return std::any_of(fCylinder.begin(), fCylinder.begin() + 4, [](double value) { return value != 0; });
}

bool QVPiece::IsTransformed() const
{
    const auto& [topLeft, topRight, bottomRight, bottomLeft] = fCorners;
    const bool isUpright = topLeft.x == bottomLeft.x && topLeft.y == topRight.y && topRight.x == bottomRight.x
        && bottomRight.y == bottomLeft.y;
    // Truncation tolerates a fraction: for a width of 100, corners at 10 and 110.5 still match. A
    // mirrored image gives -100 and doesn't.
    return !isUpright || std::trunc(topRight.x - topLeft.x) != double(fWidth)
        || std::trunc(bottomRight.y - topLeft.y) != double(fHeight);
}

CRectL QVPiece::GetCornerBounds() const
{
    const auto [left, right] = std::ranges::minmax(fCorners, {}, &CPointD::x);
    const auto [top, bottom] = std::ranges::minmax(fCorners, {}, &CPointD::y);
    // Rounds outwards so that the bounds cover fractional corners: 0.3 to 99.2 becomes 0 to 100.
    return Teskar::CRectD(std::floor(left.x), std::floor(top.y), std::ceil(right.x), std::ceil(bottom.y));
}

CPointL QVPiece::GetCornersOffset() const
{
    return IsCylMapped() ? CPointL(fCylinderOffset) : GetCornerBounds().TopLeft();
}

} // namespace Project
