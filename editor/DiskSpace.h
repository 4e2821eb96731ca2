#pragma once

#include <cstdint>
#include <filesystem>

namespace editor {

/// The free space of a disk, in bytes. Some network disks report 0 of 0; they aren't full, so they count as
/// having unlimited space.
int64_t FreeSpace(const std::filesystem::path& folder);

/// Throws if the disks don't have enough space for a merge's temporary files and its result, which may share
/// a disk. Call it before any long work. The folders must exist.
void RequireSpace(const std::filesystem::path& temporaryFolder, int64_t temporaryBytes,
    const std::filesystem::path& resultFolder, int64_t resultBytes);

} // namespace editor
