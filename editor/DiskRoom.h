#pragma once

#include <cstdint>
#include <filesystem>

namespace editor {

/// The free bytes of a disk. Some network disks report 0 of 0; they aren't full, but don't tell.
int64_t FreeRoom(const std::filesystem::path& folder);

/// Fails, before any work is done in vain, when the disks don't hold what a merge will write: its temporary
/// files and then its result, which may share a disk. The folders must exist.
void RequireRoom(const std::filesystem::path& temporaryFolder, int64_t temporaryBytes,
    const std::filesystem::path& resultFolder, int64_t resultBytes);

} // namespace editor
