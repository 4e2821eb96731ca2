/*
 * Keeps the host's suites in global pointers and acquires, releases or forgets them together by
 * walking one table. AcquireSuites has to succeed before the pointers are used, and ReleaseSuites
 * or ForgetSuites ends their use. sYHBasic isn't in the table and keeps its value after both.
 */
#include "host/Suites.h"

#include "host/CTamrishError.h"

namespace Project {

const host::BasicSuite* sYHBasic = nullptr;
const host::PluginsSuite* sYHPlugins = nullptr;
const host::DescriptorSuite* sActionDesc = nullptr;
const host::ListSuite* sActionList = nullptr;
const void* sActionRef = nullptr;
const host::ActionControlSuite* sBasicActionControl = nullptr;
const host::ChannelPortsSuite* sChannelPort = nullptr;
const host::ToningSuite* sHDRToningProcs = nullptr;
const host::FileListSuite* sGetFileList = nullptr;
const void* sHandle = nullptr;
const void* sProgress = nullptr;
const void* sZString = nullptr;
const host::JorvaneSuite* sQVOSDProcs = nullptr;

namespace {

struct SuiteRow {
    const char* name;
    int32_t version;
    const void** suite;
};

template <typename Suite> const void** In(const Suite*& suite)
{
    // The host writes the suite through a const void**, to which the address of a typed pointer
    // doesn't convert by itself.
    return reinterpret_cast<const void**>(&suite);
}

const SuiteRow TKUISuites[] = {
    { host::kPluginsSuite, host::kPluginsSuiteVersion, In(sYHPlugins) },
    { host::kDescriptorSuite, host::kDescriptorSuiteVersion, In(sActionDesc) },
    { host::kListSuite, host::kListSuiteVersion, In(sActionList) },
    { host::kReferenceSuite, host::kReferenceSuiteVersion, &sActionRef },
    { host::kActionControlSuite, host::kActionControlSuiteVersion, In(sBasicActionControl) },
    { host::kChannelPortsSuite, host::kChannelPortsSuiteVersion, In(sChannelPort) },
    { host::kToningSuite, host::kToningSuiteVersion, In(sHDRToningProcs) },
    { host::kFileListSuite, host::kFileListSuiteVersion, In(sGetFileList) },
    { host::kHandleSuite, host::kHandleSuiteVersion, &sHandle },
    { host::kProgressSuite, host::kProgressSuiteVersion, &sProgress },
    { host::kZStringSuite, host::kZStringSuiteVersion, &sZString },
    { host::kJorvaneSuite, host::kJorvanePathVersion, In(sQVOSDProcs) },
};

} // namespace

void AcquireSuites(const host::BasicSuite* basic)
{
    Teskar::ThrowIfMissing(basic);
    sYHBasic = basic;
    for (const SuiteRow& row : TKUISuites) {
        // Skipping acquired suites lets a repeated call continue where a refusal stopped the last
        // one, without acquiring a suite twice.
        if (*row.suite)
            continue;
        Teskar::RSThrow(basic->acquire(row.name, row.version, row.suite));
        // A successful status isn't enough; the pointer must have been set too.
        Teskar::ThrowIfMissing(*row.suite);
    }
}

void ReleaseSuites()
{
    for (const SuiteRow& row : TKUISuites) {
        // An acquisition that stopped halfway leaves null rows, which have nothing to release.
        if (*row.suite)
            sYHBasic->release(row.name, row.version);
    }
    // With the pointers cleared, a second release does nothing and a later AcquireSuites fetches
    // the suites again.
    ForgetSuites();
}

void ForgetSuites()
{
    for (const SuiteRow& row : TKUISuites)
        *row.suite = nullptr;
}

} // namespace Project
