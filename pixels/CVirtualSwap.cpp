#include "pixels/CVirtualSwap.h"

#include "foundation/CException.h"

#include <algorithm>

namespace Teskar {

namespace {

/// Space to leave free on the volume.
constexpr uint64_t kReserve = 8 * 1024 * 1024;

constexpr std::string_view kMark = "_KSW_";

/// Matches names such as "811_1048576_KSW_0". The process number doesn't show whether the file is in use,
/// since other containers number their processes separately.
bool IsSwapFile(std::string_view name)
{
    const size_t mark = name.find(kMark);
    return mark != std::string_view::npos && mark > 0
        && name.substr(0, mark).find_first_not_of("0123456789_") == std::string_view::npos;
}

} // namespace

CVirtualSwap::CVirtualSwap(const CDirectory& directory, std::string_view name, uint32_t number)
    : fFile(CFile::CreateNew(directory, CLiteralName(name), platform::kPrivateFile))
    , fVolume(fFile)
    , fNumber(number)
{
    try {
        fPort.Open(fFile, EFileAccess::ReadWrite);
        // Another process that cleans up may have found it before it was locked. Where files can't be locked,
        // none are removed either.
        if (fPort.Lock() == platform::fBsyErr || !fFile.IsValid())
            throw CSystemError(platform::dupFNErr);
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

uint64_t CVirtualSwap::SpaceOn(const CVolume& volume)
{
    const uint64_t free = volume.FreeSpace();
    return free - std::min(free, kReserve);
}

uint32_t CVirtualSwap::AllocateTiles(uint32_t tileBytes, uint32_t wanted, CSwapPosition& first)
{
    const uint64_t available = std::min(Room(), SpaceOn(fVolume));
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
        if (!IsSwapFile(entry.Ref().name()) || platform::FSIsLink(entry.Ref()))
            continue;
        try {
            CFilePort port(CFile(entry.Ref()), EFileAccess::Read);
            if (port.Lock() == platform::noErr)
                platform::FSDeleteObject(entry.Ref());
        } catch (const CException&) {
            // Another user's, or gone already
        }
    }
}

} // namespace Teskar
