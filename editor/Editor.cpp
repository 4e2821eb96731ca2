#include "editor/CommandLine.h"
#include "editor/DiskSpace.h"
#include "editor/Display.h"
#include "editor/Editor.h"
#include "editor/FloatMap.h"
#include "editor/MergeRun.h"
#include "editor/OutputFile.h"
#include "editor/Photograph.h"
#include "editor/PngWriter.h"
#include "editor/ProgressWindow.h"
#include "editor/ResultRecord.h"
#include "editor/TemporaryFolder.h"
#include "editor/Terminal.h"
#include "editor/Toning.h"
#include "editor/Unfinished.h"

#include <QCoreApplication>
#include <QString>

#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

namespace editor {

namespace fs = std::filesystem;

namespace {

fs::path BuildFolder()
{
    return fs::read_symlink("/proc/self/exe").parent_path().parent_path();
}

std::vector<std::string> Samples()
{
    std::vector<std::string> samples;
    std::error_code none;
    for (const auto& entry : fs::directory_iterator(BuildFolder() / "../../samples", none)) {
        if (entry.path().extension() == ".jpg")
            samples.push_back(fs::canonical(entry.path()));
    }
    std::ranges::sort(samples);
    return samples;
}

void CatchQtMessages()
{
    qInstallMessageHandler([](QtMsgType type, const QMessageLogContext&, const QString& text) {
        if (type != QtFatalMsg)
            return;
        PrintError(text.simplified().toStdString());
        RemoveUnfinished();
        _exit(1); // otherwise, Qt would abort and leave a core file
    });
}

/// Without a dialog, the user can't enter exposures that are missing or wrong.
void CheckExposures(std::span<const Source> sources, bool areAlike)
{
    for (const Source& source : sources) {
        if (source.exposure.time == 0)
            throw std::runtime_error(source.path + ": it has no exposure time; give it with --exposure");
    }
    if (areAlike)
        throw std::runtime_error(
            "the photographs all have the same exposure; give the correct ones with --exposure");
    const auto stops = [](const Source& source) { return Stops(source.exposure); };
    const auto [darkest, brightest] = std::ranges::minmax_element(sources, {}, stops);
    if (!(stops(*brightest) - stops(*darkest) <= host::kMaximumRange))
        throw std::runtime_error(brightest->path + " and " + darkest->path
            + ": their exposures are impossibly far apart; give the correct ones with --exposure");
}

/// Sets the exposures of the sources, in comparable form.
void SetExposures(MergeTask& task, std::span<const Exposure> exposures)
{
    const auto comparable = ComparableExposures(exposures);
    for (size_t i = 0; i < comparable.size(); ++i)
        task.sources[i].exposure = comparable[i];
    if (task.isSilent)
        CheckExposures(task.sources, ExposedAlike(comparable));
}

void CheckProfiles(std::span<const PhotographFile> files, std::span<const ColorProfile> profiles)
{
    const auto other = std::ranges::find_if(profiles, [&](const auto& p) { return p != profiles[0]; });
    if (other != profiles.end())
        throw std::runtime_error(files[size_t(other - profiles.begin())].path
            + ": its colour profile differs from that of " + files[0].path + "; all must have the same one");
}

MergeTask LoadTask(const Options& options)
{
    MergeTask task;
    std::vector<PhotographFile> files;
    std::vector<Exposure> exposures;
    std::vector<ColorProfile> profiles;
    ShowProgress("Reading photographs", 0);
    for (const std::string& path : options.photographs) {
        const PhotographData data = ReadPhotographData(path);
        files.push_back({ path, data.orientation });
        exposures.push_back(data.exposure);
        profiles.push_back(data.profile);
        task.sources.push_back({ path, data.camera, {}, {} });
    }
    NameSources(task.sources);
    task.photographs = LoadPhotographs(files);
    EndProgress();
    CheckProfiles(files, profiles);
    task.profile = profiles[0];
    task.depth = options.depth;
    task.ghost = options.ghost;
    task.isSilent = options.silent;
    SetExposures(task, options.exposures.empty() ? exposures : options.exposures);
    return task;
}

/// The output that the user named, or a file in the current folder named after the first photograph.
std::string OutputName(const Options& options)
{
    if (options.output.empty())
        return fs::path(options.photographs[0]).stem().string() + (options.depth == 32 ? ".pfm" : ".png");
    std::error_code missing;
    for (const std::string& photograph : options.photographs) {
        if (fs::equivalent(options.output, photograph, missing))
            throw UsageError("--output would replace the photograph " + photograph);
    }
    return options.output;
}

/// Detects a full disk before the user spends time on toning the picture.
void CheckSpace(const Options& options, const Photograph& photograph, const TemporaryFolder& temporary,
    const OutputFile& output)
{
    const int64_t samples = int64_t(photograph.width) * photograph.height * 3;
    // The plug-in requires the same amount of space for its float map.
    const int64_t mapBytes = samples * int64_t(sizeof(float)) + 10'000'030;
    // The user can choose any depth in the dialog.
    const int resultDepth = options.silent ? options.depth : 32;
    RequireSpace(temporary.Parent(), mapBytes, output.Folder(), samples * resultDepth / 8);
}

template <class Sample>
void WriteToned(
    const FloatMap& map, const host::ToningVars& vars, const ColorProfile& profile, OutputFile& output)
{
    ShowProgress("Toning the picture", 0);
    const FloatMap::Planes radiance = map.ReadPlanes();
    ThrowIfInterrupted();
    std::unique_ptr<Sample[]> levels[3];
    for (auto& plane : levels)
        plane = std::make_unique_for_overwrite<Sample[]>(size_t(map.Width()) * size_t(map.Height()));
    const float* const source[] = { radiance[0].get(), radiance[1].get(), radiance[2].get() };
    Sample* const destination[] = { levels[0].get(), levels[1].get(), levels[2].get() };
    ToneMap(vars, map.Width(), map.Height(), source, destination, profile);
    ThrowIfInterrupted();
    const void* const planes[] = { destination[0], destination[1], destination[2] };
    WritePng(planes, map.Width(), map.Height(), int(sizeof(Sample) * 8), output, profile);
}

void WriteResult(const host::Descriptor& result, int depth, const ColorProfile& profile, OutputFile& output)
{
    FloatMap map(FloatMapPath(result));
    if (depth == 32)
        WriteFloatMap(map, output);
    else if (depth == 16)
        WriteToned<uint16_t>(map, ToningOf(result), profile, output);
    else
        WriteToned<uint8_t>(map, ToningOf(result), profile, output);
}

/// Gives the result its name, and prints it if the user didn't choose it.
void NameResult(const Options& options, int depth, OutputFile& output)
{
    const int named = options.output.empty() ? options.depth : DepthOfName(options.output);
    // The user may have chosen a depth in the dialog that doesn't match the name.
    if (named && (named == 32) != (depth == 32))
        output.SetExtension(depth == 32 ? ".pfm" : ".png");
    const std::string name = output.Finish();
    std::error_code none;
    if (!fs::equivalent(name, options.output, none))
        PrintMessage(name);
}

void Print(const std::string& option, const std::string& text)
{
    if (std::fputs(text.c_str(), stdout) < 0 || std::fflush(stdout) != 0)
        throw std::runtime_error(option + " can't be written: " + std::strerror(errno));
}

/// Runs the editor's own tasks, with a progress window unless the run is silent.
void Work(const Options& options, const std::function<void()>& work)
{
    if (options.silent)
        work();
    else
        RunWithProgressWindow(work);
}

/// Merges silently if dialogs can't be shown. Existing files are then kept, since the user can't agree to
/// replace them.
void DoWithoutDialog(Options& options, const std::string& reason)
{
    // Users who choose the platform expect a dialog.
    if (!qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM"))
        throw std::runtime_error(reason + "; --silent merges without a dialog");
    std::error_code unknown;
    if (fs::exists(fs::symlink_status(options.output, unknown)))
        throw std::runtime_error(
            reason + "; to replace " + options.output + " without a dialog, add --silent");
    PrintError(reason + "; merging with the default settings, as --silent does");
    options.silent = true;
    options.mayReplace = false;
}

void Merge(Options options)
{
    // Created before the display is opened, since the desktop library also stores files there.
    const TemporaryFolder temporary;
    const std::string name = OutputName(options);
    if (const char* const obstacle = options.silent ? nullptr : OpenDisplay())
        DoWithoutDialog(options, obstacle);
    MergeTask task;
    Work(options, [&] { task = LoadTask(options); });
    OutputFile output(
        name, options.mayReplace ? OutputFile::EExisting::Replaced : OutputFile::EExisting::Kept);
    CheckSpace(options, task.photographs[0], temporary, output);
    const host::Descriptor result = RunMerge(task, temporary.Path(), BuildFolder() / "Lumifuse.plugin");
    const ColorProfile profile = std::move(task.profile);
    task = {}; // frees memory for the result
    const int depth = options.silent ? options.depth : DepthOf(result);
    Work(options, [&] {
        WriteResult(result, depth, profile, output);
        NameResult(options, depth, output);
        EndProgress();
    });
    if (options.printResult)
        Print("--result", ResultText(result));
}

} // namespace

int Run(std::span<char* const> arguments)
{
    FillStandardStreams();
    CatchInterrupts();
    CatchQtMessages();
    QCoreApplication::setApplicationName("Lumifuse"); // in menus
    try {
        const Options options = ParseCommandLine(arguments, Samples());
        if (options.help)
            Print("--help", kHelp);
        else
            Merge(options);
        return 0;
    } catch (const UsageError& error) {
        PrintError(error.what());
        return 2;
    } catch (const MergeFailed&) {
        // The plug-in has already told the user why.
    } catch (const std::bad_alloc&) {
        PrintError("there isn't enough memory");
    } catch (const std::system_error& error) {
        // Thrown if a thread can't be created.
        const bool isMemoryShort = error.code() == std::errc::resource_unavailable_try_again;
        PrintError(isMemoryShort ? "there isn't enough memory" : error.what());
    } catch (const std::exception& error) {
        PrintError(error.what());
    }
    return 1;
}

} // namespace editor
