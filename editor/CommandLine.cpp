/*
 * Turns the arguments into Options, or throws a UsageError with a message for the user.
 * ParseCommandLine looks up each option in a table whose small functions fill in the Options, and
 * collects the other arguments as photographs. Only after reading them all does it settle the
 * depth and check the counts, because these rules combine several options, which may come in any
 * order.
 */
#include "editor/CommandLine.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <functional>

namespace editor {

const char* const kHelp = R"(Usage: lumifuse [options] [PHOTO...]

Merges photographs of one scene, taken at different exposures, into one
high-dynamic-range image. A dialog shows it and lets you tone it. It reads JPEG,
PNG and TIFF files; without any it merges its samples.

  --silent             merge with the default settings, without a dialog; this
                       happens anyway if there is no display
  --depth 32|16|8      bits per channel, 16 by default: 32 writes a float map,
                       the others a PNG. The dialog can change it
  --exposure TIME[,fN[,ISO]]
                       once for each photograph, in order, to replace what the
                       file says: 1/125,f5.6,100 or 4,,100
  --ghost N            where something moved, use only photograph N; the first
                       is 0. Needs --silent: the dialog has a check box for it
  --output FILE        write the result there. An existing file is replaced;
                       without a display, only if you also give --silent.
                       Without --depth, .pfm means 32 bits and .png means 16.
                       By default, the result goes to the current folder, and
                       is named after the first photograph
  --result             print the settings of the merge, one "key value" per line
  -h, --help           show this text

Exit status: 0 merged, 1 failed or cancelled, 2 wrong usage.
)";

namespace {

int Number(const std::string& option, const std::string& text)
{
    int value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // from_chars stops at the first character that doesn't fit, so the end is checked too: "12x"
    // is refused, as are an empty text, a leading space or plus, and a number too big for an int.
    if (error != std::errc() || end != text.data() + text.size())
        throw UsageError(option + " takes a number, not \"" + text + "\"");
    return value;
}

int Depth(const std::string& text)
{
    if (text != "32" && text != "16" && text != "8")
        throw UsageError("--depth takes 32, 16 or 8, not \"" + text + "\"");
    return Number("--depth", text);
}

Exposure ExposureOption(const std::string& text)
{
    Exposure exposure;
    if (!ParseExposure(text, exposure))
        throw UsageError(
            "--exposure takes a time, an aperture and an ISO speed, such as 1/125,f5.6,100, not \"" + text
            + "\"");
    return exposure;
}

// Settles the bits per channel from `asked`, which is the value of --depth or 0, and the name of
// the output. An explicit depth wins over the extension; without either, it is 16.
int ResultDepth(int asked, const Options& options)
{
    const std::string ending = std::filesystem::path(options.output).extension();
    const int named = DepthOfName(options.output);
    // Any other extension is refused even if --depth is given, and for the dialog too.
    if (!ending.empty() && !named)
        throw UsageError("the result is written as "
            + (asked == 32  ? std::string(".pfm")
                    : asked ? ".png"
                            : ".png or .pfm")
            + ", not " + ending + ": " + options.output);
    // In the dialog, the user can still choose another depth, which also changes the extension.
    if (!options.silent)
        return asked ? asked : named ? named : 16;
    if (!options.output.empty() && !named && !asked)
        throw UsageError("--output needs a name ending in .pfm or .png, or --depth: " + options.output);
    // It only matters whether both mean 32 bits, because .png serves two depths: 8 with "a.png"
    // passes, although `named` is 16, and gives 8, while 32 with "a.png" is refused.
    if (asked && named && (asked == 32) != (named == 32))
        throw UsageError("a result of " + std::to_string(asked) + " bits is written as "
            + (asked == 32 ? ".pfm" : ".png") + ", not " + ending + ": " + options.output);
    return asked ? asked : named ? named : 16;
}

void CheckCounts(const Options& options)
{
    const size_t count = options.photographs.size();
    std::error_code unknown;
    // With the error code, a path that can't be examined counts as no folder instead of throwing.
    if (count == 1 && std::filesystem::is_directory(options.photographs[0], unknown))
        throw UsageError(options.photographs[0] + " is a folder; name the photographs in it");
    if (count < 2)
        throw UsageError(count ? "a merge needs at least two photographs, not just " + options.photographs[0]
                               : "a merge needs at least two photographs");
    if (!options.exposures.empty() && options.exposures.size() != count)
        throw UsageError("--exposure is needed once for each photograph: " + std::to_string(count)
            + " times, not " + std::to_string(options.exposures.size()));
    if (options.ghost && !options.silent)
        throw UsageError("--ghost needs --silent; the dialog has a check box for it");
    if (options.ghost && count < 3)
        throw UsageError("--ghost needs at least three photographs");
    if (options.ghost && (*options.ghost < 0 || size_t(*options.ghost) >= count))
        throw UsageError("--ghost takes 0 (the first photograph) to " + std::to_string(count - 1));
}

} // namespace

int DepthOfName(const std::string& name)
{
    // The smaller length keeps the subtraction from wrapping around for names of fewer than four
    // characters.
    std::string ending = name.substr(name.size() - std::min<size_t>(name.size(), 4));
    std::ranges::transform(ending, ending.begin(), [](char c) { return c >= 'A' && c <= 'Z' ? c + 32 : c; });
    return ending == ".pfm" ? 32 : ending == ".png" ? 16 : 0;
}

Options ParseCommandLine(std::span<char* const> arguments, std::vector<std::string> samples)
{
    Options options;
    // Stays 0 unless --depth is given; options.depth couldn't show that, since it starts at 16.
    int depth = 0;
    // Each entry has either `set` or `take`, and the loop tells the two kinds apart by whether
    // `set` is empty. The functions refer to local variables, so they are of use only during this
    // call.
    const struct {
        const char* name;
        std::function<void()> set; // for options without a value
        std::function<void(const std::string&)> take; // for options with a value
    } known[] = {
        { "--silent", [&] { options.silent = true; }, {} },
        { "--depth", {}, [&](const std::string& text) { depth = Depth(text); } },
        { "--exposure", {},
            [&](const std::string& text) { options.exposures.push_back(ExposureOption(text)); } },
        { "--ghost", {}, [&](const std::string& text) { options.ghost = Number("--ghost", text); } },
        { "--output", {},
            [&](const std::string& text) {
                options.output = text;
                options.mayReplace = true;
            } },
        { "--result", [&] { options.printResult = true; }, {} },
        { "--help", [&] { options.help = true; }, {} },
        { "-h", [&] { options.help = true; }, {} },
    };

    bool onlyPhotographs = false;
    for (size_t i = 0; i < arguments.size(); ++i) {
        const std::string argument = arguments[i];
        if (onlyPhotographs || !argument.starts_with('-')) {
            options.photographs.push_back(argument);
            continue;
        }
        if (argument == "--") {
            onlyPhotographs = true;
            continue;
        }
        const size_t equals = argument.find('=');
        const auto option = std::ranges::find(
            known, argument.substr(0, equals), [](const auto& entry) { return entry.name; });
        // An option without a value can't be given one: --silent=1 counts as unknown.
        if (option == std::end(known) || (option->set && equals != std::string::npos))
            throw UsageError("unknown option " + argument + "; see --help");
        if (option->set) {
            option->set();
            continue;
        }
        // The value follows the equals sign or is the next argument, which ++i then skips. That
        // one is taken even if it starts with a dash: "--ghost -1" passes -1 on, for CheckCounts
        // to refuse.
        const std::string value = equals != std::string::npos ? argument.substr(equals + 1)
            : i + 1 < arguments.size()                        ? arguments[++i]
                                                              : "";
        if (value.empty())
            throw UsageError(argument.substr(0, equals) + " needs a value");
        // A repeated option overwrites its earlier value, except --exposure, which adds another.
        option->take(value);
    }

    // Returns before the checks, so that --help works without photographs. A wrong option is still
    // an error, as the loop has read all arguments by now.
    if (options.help)
        return options;
    // Must come before CheckCounts, which counts the samples like named photographs.
    if (options.photographs.empty())
        options.photographs = std::move(samples);
    options.depth = ResultDepth(depth, options);
    CheckCounts(options);
    return options;
}

} // namespace editor
