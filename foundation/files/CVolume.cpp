/*
 * Identifies a volume by its number and queries the platform for each property. Most properties
 * come from VolumeInfoOf or ParametersOf, which return zeros if the query fails, so a volume that
 * has gone away reports false or 0. The constructors and Name throw instead. CountDrives gives the
 * number of mounted volumes, whose indexes for the constructor run from 0 to one less.
 */
#include "foundation/files/CVolume.h"

#include "foundation/CException.h"
#include "foundation/files/CDirectory.h"
#include "platform/files/Folders.h"
#include "platform/files/Volumes.h"

#include <algorithm>
#include <iterator>

namespace Teskar {

namespace {

constexpr uint32_t kSystemFolder = 'macs';
constexpr int16_t kHasExtendedAttributes = 3;
constexpr uint32_t kEjectable = 1;
constexpr uint16_t kFilesOpen = 0x0040;
// In bytes: 1474560 is 1440 times 1024.
constexpr uint64_t kFloppySizes[] = { 409600, 737280, 819200, 1474560 };

/// Information about a volume; all zeros if it doesn't exist.
platform::FSVolumeInfo VolumeInfoOf(int16_t number)
{
    platform::FSVolumeInfo info;
    return platform::FSGetVolumeInfo(number, &info) == 0 ? info : platform::FSVolumeInfo();
}

platform::GetVolParmsInfoBuffer ParametersOf(int16_t number)
{
    platform::GetVolParmsInfoBuffer parameters;
    return platform::FSGetVolumeParms(number, &parameters) == 0 ? parameters
                                                                : platform::GetVolParmsInfoBuffer();
}

} // namespace

CVolume::CVolume(EVolume kind, uint32_t index)
{
    // The platform counts volumes from 1, so index 0 asks for the first. The index is ignored for
    // the system volume, which is found as the one that holds the system folder.
    if (kind == EVolume::Mounted)
        RSThrow(platform::FSGetIndVolume(index + 1, &fNumber));
    else if (kind == EVolume::System)
        RSThrow(platform::FindFolder(platform::kOnAppropriateDisk, kSystemFolder, false, &fNumber));
    else
        throw CSystemError(platform::nsvErr);
}

CVolume::CVolume(const CVolEntry& entry)
{
    RSThrow(platform::FSGetVolumeOf(entry.Ref(), &fNumber));
}

bool CVolume::IsOnline() const
{
    return VolumeInfoOf(fNumber).driveNumber != 0;
}

bool CVolume::IsRemovable() const
{
    const platform::GetVolParmsInfoBuffer parameters = ParametersOf(fNumber);
    // The extended attributes are only used from this version of the parameters on. A failed query
    // gives version 0 and thus false.
    return parameters.vMVersion >= kHasExtendedAttributes
        && (parameters.vMExtendedAttributes & kEjectable) != 0;
}

bool CVolume::IsFloppy() const
{
    // The size alone would also fit a small disk image or partition, so the volume must be
    // ejectable too.
    return IsRemovable()
        && std::find(std::begin(kFloppySizes), std::end(kFloppySizes), TotalSize()) != std::end(kFloppySizes);
}

bool CVolume::IsRemote() const
{
    return ParametersOf(fNumber).vMServerAdr != 0;
}

bool CVolume::IsReadOnly() const
{
    // Either kind of lock prevents writing, whereas IsLocked only looks at the software lock.
    return (VolumeInfoOf(fNumber).flags
               & (platform::kFSVolFlagHardwareLockedMask | platform::kFSVolFlagSoftwareLockedMask))
        != 0;
}

bool CVolume::IsLocked() const
{
    return (VolumeInfoOf(fNumber).flags & platform::kFSVolFlagSoftwareLockedMask) != 0;
}

bool CVolume::IsBusy() const
{
    return (VolumeInfoOf(fNumber).flags & kFilesOpen) != 0;
}

bool CVolume::IsExternal() const
{
    return VolumeInfoOf(fNumber).filesystemID != 0;
}

uint64_t CVolume::TotalSize() const
{
    return VolumeInfoOf(fNumber).totalBytes;
}

uint64_t CVolume::FreeSpace() const
{
    return VolumeInfoOf(fNumber).freeBytes;
}

CString CVolume::Name() const
{
    std::string name;
    // Only the name is wanted, so no information record is passed.
    RSThrow(platform::FSGetVolumeInfo(fNumber, nullptr, &name));
    return CString().AssignUTF8(name);
}

CDirectory CVolume::Root() const
{
    return CDirectory(*this);
}

uint32_t CountDrives()
{
    uint32_t count = 0;
    // Tries the next index until one fails: with three volumes, index 4 fails and the count stays
    // at 3.
    for (int16_t volume; platform::FSGetIndVolume(count + 1, &volume) == 0;)
        ++count;
    return count;
}

} // namespace Teskar
