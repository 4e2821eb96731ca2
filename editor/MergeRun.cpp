/*
 * Runs one merge by driving the plug-in through its calls in order. `RunMerge` sets up the host's
 * side: the suites, a document over the photographs' planes, and a filter record that also points
 * to the flattened task. `PlaySteps` passes this one record to every call and turns result codes
 * and interruptions into exceptions. The plug-in's answer comes back through the descriptor handle
 * that carried the task.
 */
#include "editor/MergeRun.h"

#include "editor/ChannelPorts.h"
#include "editor/Display.h"
#include "editor/HostDocument.h"
#include "editor/HostMemory.h"
#include "editor/HostSuites.h"
#include "editor/PixelDisplay.h"
#include "editor/PluginModule.h"
#include "editor/Terminal.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>
#include <stdexcept>

namespace editor {

namespace {

constexpr uint32_t kMaximumMemory = 1u << 30;

/// The plug-in numbers the sources from most to least exposed.
int32_t PlaceByExposure(const std::vector<Source>& sources, int source)
{
    std::vector<int> order(sources.size());
    std::iota(order.begin(), order.end(), 0);
    // With stops of -2, 0 and 2, the order becomes 2, 1, 0, so source 0 gets place 2. Equal
    // exposures keep their given order.
    std::ranges::stable_sort(
        order, std::ranges::greater(), [&](int place) { return Stops(sources[size_t(place)].exposure); });
    return int32_t(std::ranges::find(order, source) - order.begin());
}

host::Handle DescribeTask(const MergeTask& task)
{
    const Photograph& first = task.photographs[0];
    host::Descriptor descriptor;
    descriptor.Put(host::kSourcesKey, { SourceList(task.sources, first.width, first.height, first.depth) });
    descriptor.Put(host::kOutputDepthKey, { int32_t(task.depth) });
    if (task.ghost)
        descriptor.Put(host::kGhostReferenceKey, { PlaceByExposure(task.sources, *task.ghost) });
    return NewHandle(Flatten(descriptor));
}

void ShowMerge(int32_t done, int32_t total)
{
    // A total of 0 counts as complete, which avoids dividing by it.
    ShowProgress("Merging", total > 0 ? double(done) / total : 1);
}

void ThrowIfCancelled(int16_t result)
{
    // Checked first, so an interruption ends the run even if the plug-in reported success.
    ThrowIfInterrupted();
    if (result == host::kUserCanceled)
        throw Cancelled();
}

void Prepare(PluginModule& plugin, host::FilterRecord& record, const MergeTask& task)
{
    // Silent runs already have their parameters.
    if (!task.isSilent)
        plugin.Call(host::kParameters, &record);
    const int16_t prepared = plugin.Call(host::kPrepare, &record);
    // The next line throws after an interruption, so `PlaySteps` never reaches its own finish
    // call. A successful prepare step is therefore finished here.
    if (prepared == host::kSuccess && Interrupted())
        plugin.Call(host::kFinish, &record);
    ThrowIfCancelled(prepared);
    if (prepared == host::kSuccess)
        return;
    if (prepared == host::kMemoryFull)
        throw std::bad_alloc();
    // The plug-in doesn't report any other reason.
    throw std::runtime_error(
        "the photographs can't be merged; do they show the same scene, and are their exposures right?");
}

/// If the start step fails, the plug-in itself tells the user why.
void PlaySteps(PluginModule& plugin, host::FilterRecord& record, const MergeTask& task)
{
    std::optional<InterruptedDialogs> interrupted;
    if (!task.isSilent)
        interrupted.emplace();
    Prepare(plugin, record, task);
    const int16_t started = plugin.Call(host::kStart, &record);
    // Comes before the checks, so that the progress display also ends if one of them throws.
    EndProgress();
    ThrowIfCancelled(started);
    if (started != host::kSuccess)
        throw MergeFailed();
    plugin.Call(host::kFinish, &record);
}

} // namespace

host::Descriptor RunMerge(
    const MergeTask& task, const std::string& temporaryFolder, const std::string& pluginFolder)
{
    const HostSuites suites(temporaryFolder);
    // `DisplayPixels` reads this setting, so it must be made before the plug-in draws anything.
    SetDisplayedProfile(task.profile);
    // `ports` keeps addresses of elements in `channels`, so `channels` gets its full size now and
    // mustn't grow later.
    std::vector<std::array<host::ChannelPort, 3>> channels(task.photographs.size());
    std::vector<HostDocument::Ports> ports(channels.size());
    for (size_t i = 0; i < channels.size(); ++i) {
        for (int plane = 0; plane < 3; ++plane) {
            channels[i][size_t(plane)] = { &task.photographs[i], plane };
            ports[i][size_t(plane)] = &channels[i][size_t(plane)];
        }
    }
    HostDocument document(task.photographs, task.sources, ports);

    host::DescriptorParameters parameters{};
    parameters.playMode = task.isSilent ? host::kPlaySilent : host::kPlayWithDialog;
    parameters.descriptor = DescribeTask(task);
    host::FilterRecord record{};
    suites.FillIn(record);
    document.FillIn(record);
    record.descriptorParameters = &parameters;
    record.maxSpace = kMaximumMemory;
    record.testAbort = Interrupted;
    record.updateProgress = ShowMerge;

    // Silent runs don't show anything, so they must also work if the display isn't available.
    if (task.isSilent)
        setenv("QT_QPA_PLATFORM", "offscreen", true);
    // Qt reads the variable when its application object is created, so it is set before the
    // plug-in is loaded. As the last of the objects that the record uses, the module is also
    // destroyed before them.
    PluginModule plugin(pluginFolder);
    PlaySteps(plugin, record, task);
    // The field is read again after the steps, in case the plug-in has put another handle there.
    const std::span<const char> bytes = HandleBytes(parameters.descriptor);
    host::Descriptor result;
    if (!Unflatten({ bytes.data(), bytes.size() }, result))
        throw std::runtime_error("the plug-in's result can't be read");
    return result;
}

} // namespace editor
