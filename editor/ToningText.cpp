/*
 * Turns toning settings into lines of text and back. Both directions go through the tables
 * `kToningValues` and `kToningFlags`, so an entry there is written and read without further code
 * here; the method and the curve are handled separately. `ReadToning` splits the text into lines,
 * `Numbers` parses what follows the name, and `ReadLine` stores it. Lines that it doesn't accept
 * are skipped.
 */
#include "editor/ToningText.h"

#include "editor/NumberText.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <vector>

namespace editor {

namespace {

constexpr std::string_view kMethod = "method";
constexpr std::string_view kCurve = "curve";
constexpr size_t kValuesPerPoint = 3;

// Puts one blank before each value, which is the separator that `Numbers` expects.
void AddLine(std::string& text, std::string_view name, std::initializer_list<double> values)
{
    text += name;
    for (const double value : values)
        text += ' ' + NumberText(value);
    text += '\n';
}

// Each round drops one separating character and parses one number: " 1 2.5" gives 1 and 2.5.
// `from_chars` doesn't skip blanks, so a doubled or trailing blank invalidates the whole line.
std::vector<double> Numbers(std::string_view text)
{
    std::vector<double> numbers;
    while (!text.empty()) {
        text.remove_prefix(1);
        double number;
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
        // `from_chars` also accepts "inf" and "nan".
        if (error != std::errc() || !std::isfinite(number))
            return {};
        numbers.push_back(number);
        text.remove_prefix(size_t(end - text.data()));
    }
    return numbers;
}

int32_t Level(double value)
{
    // Clamping first keeps the conversion within range; 300 becomes 255, and 12.9 becomes 12.
    return int32_t(std::clamp(value, 0.0, 255.0));
}

host::SplineCurve CurveOf(const std::vector<double>& numbers)
{
    struct Height {
        int32_t output;
        bool isSmooth;
    };
    // If several points have the same input, the last one counts.
    std::map<int32_t, Height> points;
    // An incomplete point at the end is ignored: seven numbers give two points.
    for (size_t i = 0; i + kValuesPerPoint <= numbers.size(); i += kValuesPerPoint)
        points[Level(numbers[i])] = { Level(numbers[i + 1]), numbers[i + 2] != 0 };

    host::SplineCurve curve{};
    // The map yields the points by rising input, so if there are too many, those with the highest
    // inputs are dropped.
    for (const auto& [input, height] : points) {
        if (curve.count == host::SplineCurve::kMaximumPoints)
            break;
        // The output comes first here, but second in the text: "10 20 1" is input 10, output 20.
        curve.points[curve.count] = { height.output, input };
        curve.continuity[curve.count++] = height.isSmooth;
    }
    return curve;
}

bool ReadLine(std::string_view name, const std::vector<double>& values, host::ToningVars& vars)
{
    // From here on, `values[0]` exists. Further numbers are ignored except for a curve.
    if (values.empty())
        return false;
    const auto isNamed = [&](const auto& setting) { return setting.name == name; };
    const auto value = std::ranges::find_if(host::kToningValues, isNamed);
    const auto flag = std::ranges::find_if(host::kToningFlags, isNamed);
    if (value != std::end(host::kToningValues))
        vars.*value->field = float(values[0]);
    else if (flag != std::end(host::kToningFlags))
        vars.*flag->field = values[0] != 0;
    else if (name == kMethod && values[0] >= 0 && values[0] < double(host::kToningMethodCount))
        vars.method = int32_t(values[0]);
    else if (name == kCurve)
        vars.curve = CurveOf(values);
    else
        return false;
    return true;
}

} // namespace

std::string ToningText(const host::ToningVars& vars)
{
    std::string text;
    AddLine(text, kMethod, { double(vars.method) });
    for (const auto& [name, field, methods] : host::kToningValues)
        AddLine(text, name, { vars.*field });
    for (const auto& [name, field, methods] : host::kToningFlags)
        AddLine(text, name, { double(vars.*field) });
    // The number of points varies, so this line can't come from the fixed list that `AddLine`
    // takes.
    text += kCurve;
    for (int32_t i = 0; i < vars.curve.count; ++i)
        text += ' ' + std::to_string(vars.curve.points[i].input) + ' '
            + std::to_string(vars.curve.points[i].output) + ' ' + std::to_string(vars.curve.continuity[i]);
    return text + '\n';
}

bool ReadToning(std::string_view text, host::ToningVars& vars)
{
    bool isToning = false;
    while (!text.empty()) {
        const std::string_view line = text.substr(0, text.find('\n'));
        // Without a blank, the whole line is the name and there are no numbers.
        const size_t blank = std::min(line.find(' '), line.size());
        // `|=` calls `ReadLine` for every line; `||` would stop after the first setting.
        isToning |= ReadLine(line.substr(0, blank), Numbers(line.substr(blank)), vars);
        // The last line can lack its line break.
        text.remove_prefix(std::min(line.size() + 1, text.size()));
    }
    return isToning;
}

} // namespace editor
