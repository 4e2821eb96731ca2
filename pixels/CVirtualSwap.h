#pragma once

#include "foundation/files/CFile.h"
#include "foundation/files/CFilePort.h"
#include "foundation/files/CVolume.h"

#include <cstdint>
#include <string_view>

namespace Teskar {

/// A position in one of up to 16 swap files: the file number in the upper 4 bits, and the offset in units of
/// 256 bytes in the others.
using CSwapPosition = uint32_t;

/// A file with slots for tiles. It only grows, and is deleted by the destructor.
class CVirtualSwap {
public:
    static constexpr uint64_t kMaximumFileBytes = uint64_t(1) << 36;
    static constexpr int kMaximumFiles = 16;

    /// No file with that name may exist.
    CVirtualSwap(const CDirectory& directory, std::string_view name, uint32_t number);
    CVirtualSwap(const CVirtualSwap&) = delete;
    CVirtualSwap& operator=(const CVirtualSwap&) = delete;
    ~CVirtualSwap();

    const CVolume& Volume() const { return fVolume; }
    /// How much the file can still grow, if there is space on the volume.
    uint64_t Room() const { return kMaximumFileBytes - fUsed; }
    /// The space for swap files on a volume.
    static uint64_t SpaceOn(const CVolume& volume);

    /// Appends up to `wanted` slots of `tileBytes` to the file, as far as there is space on the volume.
    /// Returns their number, and the position of the first one.
    uint32_t AllocateTiles(uint32_t tileBytes, uint32_t wanted, CSwapPosition& first);

    void Read(CSwapPosition position, void* tile, uint32_t bytes);
    void Write(CSwapPosition position, const void* tile, uint32_t bytes);

    static constexpr uint32_t FileNumber(CSwapPosition position) { return position >> 28; }
    static constexpr uint64_t Offset(CSwapPosition position) { return uint64_t(position & 0x0FFFFFFF) * 256; }

private:
    CFile fFile;
    CFilePort fPort;
    CVolume fVolume;
    uint32_t fNumber;
    uint64_t fUsed = 0;
};

/// Removes files that programs left in the folder when they crashed or were killed. Files in use are locked.
void RemoveStaleSwapFiles(const CDirectory& directory);

} // namespace Teskar
