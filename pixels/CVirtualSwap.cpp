#include "pixels/CVirtualSwap.h"

#include "foundation/CException.h"
#include "foundation/files/CVolume.h"

#include <algorithm>
#include <cerrno>
#include <charconv>
#include <csignal>
#include <unistd.h>

namespace Teskar {

namespace {

/// Room that stays free on the volume.
constexpr uint64_t kReserve = 8 * 1024 * 1024;

constexpr std::string_view kMark = "_KSW_";

/// The process in a name such as "811_1048576_KSW_0", or 0 for other names.
pid_t OwnerOf(std::string_view name)
{
    const size_t mark = name.find(kMark);
    const size_t firstEnd = name.find('_');
    if (mark == std::string_view::npos || firstEnd >= mark)
        return 0;
    pid_t owner = 0;
    const auto [end, error] = std::from_chars(name.data(), name.data() + firstEnd, owner);
    return error == std::errc() && end == name.data() + firstEnd ? owner : 0;
}

bool IsRunning(pid_t process)
{
    return kill(process, 0) == 0 || errno != ESRCH;
}

} // namespace

CVirtualSwap::CVirtualSwap(const CDirectory& directory, std::string_view name, uint32_t number)
    : fFile(CFile::CreateNew(directory, CLiteralName(name), platform::kPrivateFile))
    , fNumber(number)
{
    try {
        fPort.Open(fFile, EFileAccess::ReadWrite);
    } catch (...) {
        platform::FSDeleteObject(fFile.Ref());
        throw;
    }
}

CVirtualSwap::~CVirtualSwap()
{
    fPort.Close();
    platform::FSDeleteObject(fFile.Ref());
}

uint32_t CVirtualSwap::AllocateTiles(uint32_t tileBytes, uint32_t wanted, CSwapPosition& first)
{
    const uint64_t free = CVolume(fFile).FreeSpace();
    const uint64_t available = std::min(kLargestFile - fUsed, free - std::min(free, kReserve));
    const uint32_t count = uint32_t(std::min<uint64_t>(wanted, available / tileBytes));
    if (count == 0)
        return 0;
    fPort.SetLength(fUsed + uint64_t(count) * tileBytes);
    first = uint32_t(fUsed / 256) | fNumber << 28;
    fUsed += uint64_t(count) * tileBytes;
    return count;
}

void CVirtualSwap::Read(CSwapPosition position, void* tile, uint32_t bytes)
{
    fPort.ReadAt(tile, bytes, Offset(position));
}

void CVirtualSwap::Write(CSwapPosition position, const void* tile, uint32_t bytes)
{
    fPort.WriteAt(tile, bytes, Offset(position));
}

void RemoveStaleSwapFiles(const CDirectory& directory)
{
    for (const CVolEntry& entry : directory.GetChildren()) {
        const pid_t owner = OwnerOf(entry.Ref().name());
        if (owner > 0 && !IsRunning(owner))
            platform::FSDeleteObject(entry.Ref());
    }
}

} // namespace Teskar
