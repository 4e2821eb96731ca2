/*
 * Measures the free space of folders and throws if a merge wouldn't fit. Each folder must hold its
 * own files, and the temporary folder's check also counts the result when both are on one disk.
 */
#include "editor/DiskSpace.h"

#include <sys/stat.h>

#include <algorithm>
#include <stdexcept>
#include <string>

namespace editor {

namespace fs = std::filesystem;

namespace {

dev_t DiskOf(const fs::path& folder)
{
    struct stat status { };
    stat(folder.c_str(), &status);
    return status.st_dev;
}

void RequireSpaceIn(const fs::path& folder, int64_t bytes, const char* otherwise)
{
    if (FreeSpace(folder) < bytes)
        throw std::runtime_error(folder.string() + ": a merge needs " + std::to_string(bytes / 1000000 + 1)
            + " MB of free space there" + otherwise);
}

} // namespace

int64_t FreeSpace(const fs::path& folder)
{
    const fs::space_info space = fs::space(folder);
    // The cap keeps a huge unsigned number from turning negative in the conversion.
    return space.capacity == 0 ? INT64_MAX : int64_t(std::min<uintmax_t>(space.available, INT64_MAX));
}

void RequireSpace(const fs::path& temporaryFolder, int64_t temporaryBytes, const fs::path& resultFolder,
    int64_t resultBytes)
{
    const bool isShared = DiskOf(temporaryFolder) == DiskOf(resultFolder);
    RequireSpaceIn(resultFolder, resultBytes, "");
    // On a shared disk, 300 MB of temporary files and a result of 200 MB need 500 MB.
    RequireSpaceIn(temporaryFolder, temporaryBytes + (isShared ? resultBytes : 0),
        "; to use another folder, set TMPDIR");
}

} // namespace editor
