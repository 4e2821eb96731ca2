#pragma once

#include "platform/files/Files.h"

#include <cstdint>
#include <string>

namespace platform {

enum : uint16_t { kFSVolFlagHardwareLockedMask = 0x0080, kFSVolFlagSoftwareLockedMask = 0x8000 };

struct FSVolumeInfo {
    uint64_t totalBytes = 0;
    /// What the user may still write.
    uint64_t freeBytes = 0;
    uint16_t flags = 0;
    /// 0 for file systems of disks, another number for those of CDs and DVDs.
    uint16_t filesystemID = 0;
    /// 0 when the volume is off-line.
    uint16_t driveNumber = 0;
};

struct GetVolParmsInfoBuffer {
    int16_t vMVersion = 3;
    /// Not 0 when the volume is on another machine.
    uint32_t vMServerAdr = 0;
    /// Bit 0: the volume can be ejected.
    uint32_t vMExtendedAttributes = 0;
};

/// The number of the volume at an index. They count from 1, and the first one missing answers -35. `/` is
/// always among them; file systems that no disk stands behind are not.
OSErr FSGetIndVolume(uint32_t index, int16_t* volume);
/// The number of the volume that holds an object.
OSErr FSGetVolumeOf(const FSRef& ref, int16_t* volume);

/// Any of the results may be null.
OSErr FSGetVolumeInfo(int16_t volume, FSVolumeInfo* info, std::string* name = nullptr, FSRef* root = nullptr);
OSErr FSGetVolumeParms(int16_t volume, GetVolParmsInfoBuffer* parameters);

} // namespace platform
