/*
 * Connects the plug-in to the editor's functions. The filter record receives the memory tables and
 * the basic suite, through which the plug-in looks up further tables by name and version.
 * Independently of that, texts are numbered so that descriptors can refer to them. The list of
 * texts is static and only grows, so a number keeps its meaning until the process ends, even
 * across several HostSuites objects.
 */
#include "editor/HostSuites.h"

#include "editor/ChannelPorts.h"
#include "editor/Descriptors.h"
#include "editor/FileSuites.h"
#include "editor/HostMemory.h"
#include "editor/PixelDisplay.h"
#include "editor/Toning.h"
#include "editor/ToningPresets.h"

#include <algorithm>
#include <string_view>
#include <vector>

namespace editor {

namespace {

using host::Status;

std::vector<std::string>& KnownTexts()
{
    static std::vector<std::string> texts;
    return texts;
}

Status StringToType(const char* text, uint32_t* type)
{
    *type = TypeOfText(text);
    return host::kSuccess;
}

// Adapts ToneMap to the signature of the suite. The untyped destinations are taken as planes of
// 8-bit samples, and a lack of memory is reported as a status, which is how the suite's functions
// return their result.
Status ToneMapPreview(const host::ToningVars* vars, int32_t width, int32_t height, float* const source[3],
    void* const destination[3])
try {
    uint8_t* const levels[] = { static_cast<uint8_t*>(destination[0]), static_cast<uint8_t*>(destination[1]),
        static_cast<uint8_t*>(destination[2]) };
    ToneMap(*vars, width, height, source, levels);
    return host::kSuccess;
} catch (const std::bad_alloc&) {
    return host::kMemoryFull;
}

const host::ActionControlSuite kActionControlSuite{ .unused = nullptr, .stringToType = StringToType };

const host::ToningSuite kToningSuite{
    .unused = nullptr,
    .toneMap = ToneMapPreview,
    .getDefaults = [](host::ToningVars* vars) -> Status {
        *vars = DefaultToning();
        return host::kSuccess;
    },
    .reset = []() -> Status { return host::kSuccess; },
    .listPresets = ListPresets,
    .loadPreset = LoadPreset,
    .savePreset = SavePreset,
    .deletePreset = DeletePreset,
};

/// For suites that the plug-in acquires but never calls.
const host::CountedTable kUnusedSuite{};

// The type of the table is lost here, so the caller has to cast the pointer to the type that
// belongs to the name and version.
struct Suite {
    std::string_view name;
    int32_t version;
    const void* procedures;
};

constexpr Suite kSuites[] = {
    { host::kPluginsSuite, host::kPluginsSuiteVersion, &kPluginsSuite },
    { host::kDescriptorSuite, host::kDescriptorSuiteVersion, &kDescriptorSuite },
    { host::kListSuite, host::kListSuiteVersion, &kListSuite },
    { host::kReferenceSuite, host::kReferenceSuiteVersion, &kUnusedSuite },
    { host::kActionControlSuite, host::kActionControlSuiteVersion, &kActionControlSuite },
    { host::kChannelPortsSuite, host::kChannelPortsSuiteVersion, &kChannelPortsSuite },
    { host::kToningSuite, host::kToningSuiteVersion, &kToningSuite },
    { host::kFileListSuite, host::kFileListSuiteVersion, &kFileListSuite },
    { host::kHandleSuite, host::kHandleSuiteVersion, &kUnusedSuite },
    { host::kProgressSuite, host::kProgressSuiteVersion, &kUnusedSuite },
    { host::kZStringSuite, host::kZStringSuiteVersion, &kUnusedSuite },
    { host::kJorvaneSuite, host::kJorvanePathVersion, &kJorvaneSuite },
};

// Both name and version must match exactly. A suite that exists in another version counts as
// missing, and no substitute is offered.
const Suite* FindSuite(std::string_view name, int32_t version)
{
    const auto found = std::ranges::find_if(
        kSuites, [=](const Suite& suite) { return suite.name == name && suite.version == version; });
    return found != std::end(kSuites) ? found : nullptr;
}

const host::BasicSuite kBasicSuite{
    .acquire = [](const char* name, int32_t version, const void** procedures) -> Status {
        const Suite* const suite = FindSuite(name, version);
        // If there is no such suite, the caller's pointer is left untouched, so only the status
        // tells whether it can be used.
        if (!suite)
            return host::kNoSuchSuite;
        *procedures = suite->procedures;
        return host::kSuccess;
    },
    // Suites exist as long as the editor does, so they don't need reference counts.
    .release = [](const char* name, int32_t version) -> Status {
        return FindSuite(name, version) ? host::kSuccess : host::kNoSuchSuite;
    },
};

} // namespace

HostSuites::HostSuites(const std::string& temporaryFolder)
{
    SetTemporaryFolder(temporaryFolder);
}

HostSuites::~HostSuites()
{
    // What is freed here belongs to the whole process and not to this object, so a second
    // HostSuites would lose its memory too.
    FreeLeftDescriptors();
    FreeLeftMemory();
}

void HostSuites::FillIn(host::FilterRecord& record) const
{
    record.hostSignature = host::kSignature;
    record.basicSuite = &kBasicSuite;
    record.handleProcs = &kHandleProcs;
    record.bufferProcs = &kBufferProcs;
    record.displayPixels = DisplayPixels;
}

uint32_t TypeOfText(const std::string& text)
{
    // These numbers are too small to be mistaken for four-character codes, which consist of letters.
    auto& texts = KnownTexts();
    // A text that is already known gets its old number, so equal texts have equal numbers. The
    // first text becomes 1 and the second 2; 0 is never given out.
    const auto place = std::ranges::find(texts, text) - texts.begin();
    if (place == std::ssize(texts))
        texts.push_back(text);
    return uint32_t(place + 1);
}

std::string TextOfType(uint32_t type)
{
    // Numbers up to the count of known texts are looked up. A larger one such as 0x41424344 is
    // split into its four bytes, the highest first, which gives "ABCD".
    if (type <= KnownTexts().size() && type > 0)
        return KnownTexts()[type - 1];
    return { char(type >> 24), char(type >> 16), char(type >> 8), char(type) };
}

} // namespace editor
