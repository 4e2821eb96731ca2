#include "editor/OutputFile.h"

#include "editor/Terminal.h"
#include "editor/Unfinished.h"
#include "platform/files/Files.h"

#include <fcntl.h>
#include <linux/limits.h>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <utility>

namespace editor {

namespace fs = std::filesystem;

namespace {

int ErrorOf(platform::OSStatus status)
{
    for (const int error : { ENOENT, EACCES, EROFS, ENOSPC, ENAMETOOLONG, ENOTDIR, ELOOP }) {
        if (platform::StatusForErrno(error) == status)
            return error;
    }
    return EIO;
}

/// Returns an error instead of replacing an existing file.
int RenameToNew(const std::string& from, const std::string& to)
{
    if (renameat2(AT_FDCWD, from.c_str(), AT_FDCWD, to.c_str(), RENAME_NOREPLACE) == 0)
        return 0;
    if (errno != EINVAL)
        return errno;
    // Some file systems can't do this in one step.
    if (fs::exists(fs::symlink_status(to)))
        return EEXIST;
    return std::rename(from.c_str(), to.c_str()) == 0 ? 0 : errno;
}

/// In a folder with the sticky bit, such as /tmp, others may write to a file, but not replace it.
bool IsKeptForOwner(const fs::path& path, const fs::path& folder)
{
    struct stat file { };
    struct stat around { };
    const uid_t user = geteuid();
    return stat(path.c_str(), &file) == 0 && stat(folder.c_str(), &around) == 0 && (around.st_mode & S_ISVTX)
        && user != 0 && user != file.st_uid && user != around.st_uid;
}

/// Gives a file the permissions of new files in the folder: those of the folder's default access list, if it
/// has one, or those that the user's umask allows.
bool ShareAsNew(int file, const fs::path& folder)
{
    std::string list(XATTR_SIZE_MAX, '\0');
    const ssize_t size = getxattr(folder.c_str(), "system.posix_acl_default", list.data(), list.size());
    if (size <= 0) {
        const mode_t mask = umask(0);
        umask(mask);
        return fchmod(file, 0666 & ~mask) == 0;
    }
    struct stat listed { };
    return fsetxattr(file, "system.posix_acl_access", list.data(), size_t(size), 0) == 0
        && fstat(file, &listed) == 0 && fchmod(file, listed.st_mode & 0666) == 0;
}

/// Gives a file the group and access list of `made`, which was created in the folder.
bool CopyAccessRights(int made, const fs::path& folder, int file)
{
    struct stat status { };
    return fstat(made, &status) == 0 && fchown(file, uid_t(-1), status.st_gid) == 0
        && ShareAsNew(file, folder) && fchmod(file, status.st_mode & 0777) == 0;
}

/// Like `fsync`, but the user can cancel it: a slow disk may need minutes for a large picture.
bool Sync(int file)
{
    constexpr off_t kPiece = 4 << 20;
    const off_t size = lseek(file, 0, SEEK_END);
    for (off_t start = 0; start < size; start += kPiece) {
        ThrowIfInterrupted();
        const int written
            = sync_file_range(file, start, kPiece, SYNC_FILE_RANGE_WRITE | SYNC_FILE_RANGE_WAIT_AFTER);
        // An error is only reported once, so `fsync` wouldn't repeat it.
        if (written != 0 && errno != ENOSYS)
            return false;
    }
    return fsync(file) == 0;
}

} // namespace

OutputFile::OutputFile(std::string path, EExisting existing)
    : fPath(std::move(path))
    , fExisting(existing)
{
    if (fExisting == EExisting::Replaced)
        FindTarget();
    RemoveLeftovers(Folder());
    do {
        if (fFile >= 0)
            close(fFile);
        fTemporary = UnfinishedName(Folder());
        fFile = mkostemp(fTemporary.data(), O_CLOEXEC);
        if (fFile < 0)
            Fail(errno);
    } while (!Claim(fFile, fTemporary));
}

OutputFile::~OutputFile()
{
    if (!fTemporary.empty())
        unlink(fTemporary.c_str());
    close(fFile);
}

fs::path OutputFile::Folder() const
{
    const fs::path folder = fs::path(fPath).parent_path();
    return folder.empty() ? "." : folder;
}

void OutputFile::Write(const void* bytes, size_t count)
{
    const auto* from = static_cast<const char*>(bytes);
    while (count > 0) {
        const ssize_t written = write(fFile, from, count);
        if (written < 0 && errno == EINTR)
            continue;
        if (written < 0)
            Fail(errno);
        from += written;
        count -= size_t(written);
    }
}

bool OutputFile::TakeOver(const std::string& path)
{
    const int file = open(path.c_str(), O_RDWR | O_CLOEXEC);
    // The file is claimed before other runs can find it. The two files are exchanged, because replacing one
    // would wait for the disk.
    if (file < 0 || !CopyAccessRights(fFile, Folder(), file) || !Claim(file, path)
        || renameat2(AT_FDCWD, path.c_str(), AT_FDCWD, fTemporary.c_str(), RENAME_EXCHANGE) != 0) {
        close(file);
        return false;
    }
    close(std::exchange(fFile, file));
    return true;
}

void OutputFile::SetExtension(const std::string& extension)
{
    fPath = fs::path(fPath).replace_extension(extension);
    fExisting = EExisting::Kept;
}

std::string OutputFile::Finish()
{
    // Some file systems only report a full disk when a descriptor is closed. The file itself stays open,
    // because closing it would end its claim.
    const int copy = fcntl(fFile, F_DUPFD_CLOEXEC, 0);
    if (copy >= 0 && close(copy) != 0)
        Fail(errno);

    const bool replaces = fExisting == EExisting::Replaced && fs::exists(fPath);
    if (replaces && !Sync(fFile)) // or a power cut could destroy both
        Fail(errno);
    ThrowIfInterrupted(); // syncing may have taken a while
    // The new file gets the permissions of the one that it replaces. Until then, only the user can read it.
    if (!replaces)
        ShareAsNew(fFile, Folder());
    if (fExisting == EExisting::Replaced) {
        const fs::path written = fs::absolute(fTemporary);
        const platform::OSErr error
            = platform::FSReplaceObject({ written.string() }, fs::path(fPath).filename().string());
        if (error != platform::noErr)
            Fail(ErrorOf(error));
    } else {
        TakeFreeName();
    }
    fTemporary.clear();
    return fPath;
}

void OutputFile::FindTarget()
{
    std::error_code unknown;
    const fs::file_status status = fs::status(fPath, unknown);
    if (fs::exists(status) && !fs::is_regular_file(status))
        throw std::runtime_error(fPath + ": it exists and isn't a regular file");
    platform::FSRef folder;
    platform::FSRef target;
    platform::OSErr error = platform::FSPathMakeRef(Folder(), &folder);
    if (error == platform::noErr)
        error = platform::FSMakeTargetRef(folder, fs::path(fPath).filename().string(), &target);
    if (error != platform::noErr)
        Fail(ErrorOf(error));
    fPath = std::move(target.path);
    if (IsKeptForOwner(fPath, Folder()))
        throw std::runtime_error(
            fPath + ": it belongs to another user, and can't be replaced in this folder");
}

void OutputFile::TakeFreeName()
{
    const fs::path wanted = fPath;
    for (int number = 2; const int error = RenameToNew(fTemporary, fPath); ++number) {
        if (error != EEXIST)
            Fail(error);
        fPath = fs::path(wanted).replace_filename(
            wanted.stem().string() + '-' + std::to_string(number) + wanted.extension().string());
    }
}

void OutputFile::Fail(int error) const
{
    throw std::runtime_error(fPath + ": " + std::strerror(error));
}

} // namespace editor
