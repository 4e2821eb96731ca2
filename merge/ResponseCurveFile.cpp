#include "merge/ResponseCurveFile.h"

#include <charconv>
#include <cmath>
#include <numeric>

namespace Project {

namespace {

constexpr std::string_view kMagic = "LumifuseResponseCurve_2.0";
constexpr std::string_view kBlanks = " \t\r\n\v\f";
constexpr float kLeastWhite = 0.0001f;
constexpr float kMostWhite = 1000;

void AppendNumber(std::string& text, double value)
{
    // A coefficient takes up to 39 digits before the point.
    char digits[64];
    const auto end = std::to_chars(digits, std::end(digits), value, std::chars_format::fixed, 6).ptr;
    text.append(digits, end).push_back('\n');
}

/// The text up to the next line feed, without which the text has ended.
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

/// 0 where there is no number.
template <typename Number> Number TakeNumber(std::string_view& text)
{
    SkipBlanks(text);
    if (text.starts_with('+') && !text.starts_with("+-"))
        text.remove_prefix(1);
    Number value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    text.remove_prefix(size_t(end - text.data()));
    return error == std::errc() ? value : 0;
}

bool CanBeCurve(const PCurve& curve)
{
    // Also false when something isn't a number.
    const float white = std::accumulate(curve.begin(), curve.end(), 0.0f);
    return white >= kLeastWhite && white <= kMostWhite;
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
    const auto count = TakeNumber<int32_t>(text);
    SkipBlanks(text);
    if (count < 2 || text.substr(0, text.find_first_of(kBlanks)) != "Y")
        return ECurveFileStatus::Damaged;
    for (int32_t i = 0; i < count; ++i) {
        const size_t end = text.find('\n');
        if (end == std::string_view::npos)
            return ECurveFileStatus::Damaged;
        text.remove_prefix(end + 1);
        std::string_view line = text.substr(0, text.find('\n'));
        read.curve.push_back(TakeNumber<float>(line));
    }
    if (!CanBeCurve(read.curve))
        return ECurveFileStatus::Damaged;
    file = std::move(read);
    return ECurveFileStatus::Read;
}

} // namespace Project
