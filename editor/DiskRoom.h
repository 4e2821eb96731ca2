#pragma once

#include <cstdint>
#include <filesystem>

namespace editor {

/// Fails, before any work is done in vain, when the disks don't hold what a merge will write: its temporary
/// files and then its result, which may share a disk. The folders must exist.
void RequireRoom(const std::filesystem::path& temporaryFolder, int64_t temporaryBytes,
    const std::filesystem::path& resultFolder, int64_t resultBytes);

} // namespace editor
