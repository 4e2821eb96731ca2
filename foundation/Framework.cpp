/*
 * Starts and shuts down the framework, and keeps its resource file, main thread and version.
 * TeskarInitialize has to run on the main thread, because IsMainThread compares against the task
 * that called it.
 */
#include "foundation/Framework.h"

#include "foundation/CService.h"
#include "platform/files/Resources.h"
#include "platform/Threads.h"

#include <atomic>

namespace Teskar {

namespace {

constexpr int16_t kNotLookedUp = -1;
constexpr uint32_t kMarkerType = 'Tskr';

int16_t gResourceFile = kNotLookedUp;
/// Also read by other threads
std::atomic<uintptr_t> gMainThread = 0;

} // namespace

void TeskarInitialize()
{
    GetResourceRefNum();
    gMainThread = platform::MPCurrentTaskID();
}

void TeskarDispose()
{
    ClearResourceRefNum();
    CService::DisposeAll();
}

int16_t GetResourceRefNum()
{
    if (gResourceFile == kNotLookedUp) {
        const platform::Handle marker = platform::GetResource(kMarkerType, 0);
        // Without a marker, the file that is current at the first call is remembered until
        // ClearResourceRefNum.
        gResourceFile = marker ? platform::HomeResFile(marker) : platform::CurResFile();
    }
    return gResourceFile;
}

void ClearResourceRefNum()
{
    gResourceFile = kNotLookedUp;
}

bool IsMainThread()
{
    return platform::MPCurrentTaskID() == gMainThread;
}

uint32_t TeskarVersion()
{
    // The build number has the lower 16 bits: 1.0.15 gives 0x0100000F.
    return TeskarVersionMajor() << 24 | TeskarVersionMinor() << 16 | TeskarVersionBuild();
}

uint32_t TeskarVersionNumber()
{
    return TeskarVersion();
}

uint32_t TeskarVersionMajor()
{
    return 1;
}

uint32_t TeskarVersionMinor()
{
    return 0;
}

uint32_t TeskarVersionBuild()
{
    return 15;
}

const char* TeskarVersionStr()
{
    // Has to be changed together with the three numbers above, as it isn't derived from them.
    return "1.0.15";
}

} // namespace Teskar
