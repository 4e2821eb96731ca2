/*
 * Compares the free space of two folders with what a merge will write to them, and throws an error
 * naming the folder and the megabytes needed if one falls short.
 */
#include "editor/DiskRoom.h"

#include <sys/stat.h>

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

void RequireRoomIn(const fs::path& folder, int64_t bytes, const char* otherwise)
{
    // The division rounds down, so 1 is added: for 2,500,000 bytes the message asks for 3 MB.
    if (fs::space(folder).available < uintmax_t(bytes))
        throw std::runtime_error(folder.string() + ": a merge needs " + std::to_string(bytes / 1000000 + 1)
            + " MB of free space there" + otherwise);
}

} // namespace

void RequireRoom(const fs::path& temporaryFolder, int64_t temporaryBytes, const fs::path& resultFolder,
    int64_t resultBytes)
{
    const bool isShared = DiskOf(temporaryFolder) == DiskOf(resultFolder);
    RequireRoomIn(resultFolder, resultBytes, "");
    RequireRoomIn(temporaryFolder, temporaryBytes + (isShared ? resultBytes : 0),
        ", or in another folder that TMPDIR names");
}

} // namespace editor
