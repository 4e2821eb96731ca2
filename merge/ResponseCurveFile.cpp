#include "merge/ResponseCurveFile.h"

#include <charconv>
#include <limits>
#include <numeric>

namespace Project {

namespace {

constexpr std::string_view kMagic = "LumifuseResponseCurve_2.0";
constexpr std::string_view kBlanks = " \t\r\n\v\f";
constexpr float kMinimumWhite = 0.0001f;
constexpr float kMaximumWhite = 1000;

void AppendNumber(std::string& text, double value)
{
    // A coefficient has up to 39 digits before the decimal point.
    char digits[64];
    const auto end = std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, 6).ptr;
    text.append(digits, end).push_back('\n');
}

/// The text up to the next line feed; without one, the text has ended.
std::string_view TakeLine(std::string_view& text)
{
    const size_t end = std::min(text.find('\n'), text.size());
    const std::string_view line = text.substr(0, end);
    text.remove_prefix(std::min(end + 1, text.size()));
    return line;
}

void SkipBlanks(std::string_view& text)
{
    text.remove_prefix(std::min(text.find_first_not_of(kBlanks), text.size()));
}

void SkipToNumber(std::string_view& text)
{
    SkipBlanks(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
}

/// 0 if there is no number.
int32_t TakeCount(std::string_view& text)
{
    SkipToNumber(text);
    int32_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    text.remove_prefix(size_t(end - text.data()));
    return error == std::errc() ? value : 0;
}

/// 0 if there is no number, and infinity if it is too large.
float ReadCoefficient(std::string_view line)
{
    SkipToNumber(line);
    long double value = 0;
    const auto [end, error] = std::from_chars(line.data(), line.data() + line.size(), value);
    if (error != std::errc::result_out_of_range)
        return float(value);
    // The number is out of range. Files are too short to reach that without an exponent, whose sign shows in
    // which direction.
    const std::string_view number(line.data(), size_t(end - line.data()));
    const bool isTiny = number.find("e-") != number.npos || number.find("E-") != number.npos;
    return isTiny ? 0 : std::numeric_limits<float>::infinity();
}

bool CanBeCurve(const PCurve& curve)
{
    // Also false if there is not-a-number.
    const float white = std::accumulate(curve.begin(), curve.end(), 0.0f);
    return white >= kMinimumWhite && white <= kMaximumWhite;
}

} // namespace

std::string WriteCurveFile(const PCurveFile& file)
{
    std::string text(kMagic);
    text += '\n' + file.camera + '\n' + std::to_string(file.curve.size()) + " Y coefficients\n";
    for (const float coefficient : file.curve)
        AppendNumber(text, coefficient);
    return text;
}

ECurveFileStatus ReadCurveFile(std::string_view text, PCurveFile& file)
{
    if (TakeLine(text) != kMagic)
        return ECurveFileStatus::UnknownVersion;
    PCurveFile read;
    read.camera = TakeLine(text);
    const auto count = TakeCount(text);
    SkipBlanks(text);
    if (count < 2 || text.substr(0, text.find_first_of(kBlanks)) != "Y")
        return ECurveFileStatus::Damaged;
    for (int32_t i = 0; i < count; ++i) {
        const size_t end = text.find('\n');
        if (end == std::string_view::npos)
            return ECurveFileStatus::Damaged;
        text.remove_prefix(end + 1);
        read.curve.push_back(ReadCoefficient(text.substr(0, text.find('\n'))));
    }
    if (!CanBeCurve(read.curve))
        return ECurveFileStatus::Damaged;
    file = std::move(read);
    return ECurveFileStatus::Read;
}

} // namespace Project
