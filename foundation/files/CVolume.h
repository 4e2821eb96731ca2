#pragma once

#include "foundation/text/CString.h"

#include <cstdint>

namespace Teskar {

class CDirectory;
class CVolEntry;

enum class EVolume { Mounted = 1, System = 2 };

/// A mounted volume, identified by its number. Functions return false or 0 if the information isn't
/// available.
class CVolume {
public:
    CVolume() = default;
    explicit CVolume(int16_t number)
        : fNumber(number)
    {
    }
    /// The mounted volume with an index, starting at 0, or the system volume.
    CVolume(EVolume kind, uint32_t index);
    /// The volume that contains an entry.
    explicit CVolume(const CVolEntry& entry);

    int16_t Number() const { return fNumber; }
    bool Equals(const CVolume& other) const { return fNumber == other.fNumber; }

    bool IsOnline() const;
    bool IsFixed() const { return !IsRemovable() && !IsRemote(); }
    bool IsRemovable() const;
    bool IsFloppy() const;
    bool IsCDROM() const { return IsRemovable() && IsExternal() && !IsRemote(); }
    bool IsRemote() const;
    bool IsReadOnly() const;
    bool IsLocked() const;
    bool IsBusy() const;
    bool IsExternal() const;
    uint64_t TotalSize() const;
    uint64_t FreeSpace() const;
    /// These throw if there is no such volume.
    CString Name() const;
    CDirectory Root() const;

private:
    int16_t fNumber = 0;
};

uint32_t CountDrives();

} // namespace Teskar
