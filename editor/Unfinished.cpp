/*
 * Tells abandoned temporary files from those in use by means of `flock`. A run locks what it
 * creates with `Claim`, and the system drops the lock once the descriptor is closed, even if the
 * run is killed. `RemoveLeftovers` therefore only deletes what it can lock itself.
 */
#include "editor/Unfinished.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <vector>

namespace editor {

namespace fs = std::filesystem;

namespace {

constexpr std::string_view kPrefix = ".lumifuse-unfinished-";
constexpr std::string_view kVaried = "XXXXXX";

std::vector<std::string> gClaimed;

// Compares device and inode, because the path can be gone or belong to a newer file. `lstat`
// doesn't follow a link put there.
bool IsStillThere(int descriptor, const std::string& path)
{
    struct stat opened { };
    struct stat there { };
    return fstat(descriptor, &opened) == 0 && lstat(path.c_str(), &there) == 0
        && there.st_ino == opened.st_ino && there.st_dev == opened.st_dev;
}

void RemoveIfAbandoned(const std::string& path)
{
    // Refuses links, and doesn't wait for the other end of a pipe.
    const int descriptor = open(path.c_str(), O_RDONLY | O_NOFOLLOW | O_NONBLOCK | O_CLOEXEC);
    if (descriptor < 0)
        return;
    struct stat status { };
    const bool isOwn = fstat(descriptor, &status) == 0 && status.st_uid == geteuid();
    // The path is compared only after locking, as another run could have removed the file in
    // between.
    if (isOwn && flock(descriptor, LOCK_EX | LOCK_NB) == 0 && IsStillThere(descriptor, path)) {
        std::error_code ignored;
        fs::remove_all(path, ignored);
    }
    close(descriptor);
}

} // namespace

std::string UnfinishedName(const fs::path& folder)
{
    return folder / (std::string(kPrefix) + std::string(kVaried));
}

bool Claim(int descriptor, const std::string& path)
{
    // If the file system doesn't support locks, other runs don't remove anything either.
    const bool isTaken = flock(descriptor, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    // On failure, the descriptor stays open and belongs to the caller.
    if (isTaken || !IsStillThere(descriptor, path))
        return false;
    gClaimed.push_back(path);
    return true;
}

bool RemoveUnfinished()
{
    bool hasRemoved = false;
    std::error_code ignored;
    // The removal comes before `||`, so that it runs for every path.
    for (const std::string& path : gClaimed)
        hasRemoved = fs::remove_all(path, ignored) > 0 || hasRemoved;
    return hasRemoved;
}

void RemoveLeftovers(const fs::path& folder)
{
    std::error_code unreadable;
    fs::directory_iterator entry(folder, unreadable);
    for (; !unreadable && entry != fs::directory_iterator(); entry.increment(unreadable)) {
        const std::string name = entry->path().filename();
        if (name.starts_with(kPrefix) && name.size() == kPrefix.size() + kVaried.size())
            RemoveIfAbandoned(entry->path());
    }
}

} // namespace editor
