#pragma once

#include "platform/files/Files.h"

#include <cstdint>
#include <string>

namespace platform {

enum : uint16_t { kFSVolFlagHardwareLockedMask = 0x0080, kFSVolFlagSoftwareLockedMask = 0x8000 };

struct FSVolumeInfo {
    uint64_t totalBytes = 0;
    /// The space available to the user.
    uint64_t freeBytes = 0;
    uint16_t flags = 0;
    /// Non-zero for CDs and DVDs.
    uint16_t filesystemID = 0;
    /// 0 if the volume is offline.
    uint16_t driveNumber = 0;
};

struct GetVolParmsInfoBuffer {
    int16_t vMVersion = 3;
    /// Non-zero if the volume is on another computer.
    uint32_t vMServerAdr = 0;
    /// Bit 0: the volume can be ejected.
    uint32_t vMExtendedAttributes = 0;
};

/// Gets the number of the volume at an index. Indexes start at 1; returns -35 past the end. `/` is always
/// included, virtual file systems aren't.
OSErr FSGetIndVolume(uint32_t index, int16_t* volume);
/// Gets the number of the volume that contains an object.
OSErr FSGetVolumeOf(const FSRef& ref, int16_t* volume);

/// `info`, `name` and `root` can be null.
OSErr FSGetVolumeInfo(int16_t volume, FSVolumeInfo* info, std::string* name = nullptr, FSRef* root = nullptr);
OSErr FSGetVolumeParms(int16_t volume, GetVolParmsInfoBuffer* parameters);

} // namespace platform
