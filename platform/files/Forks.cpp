#include "platform/files/Forks.h"

#include <cerrno>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

// The number of an open fork is its file descriptor.

namespace platform {

namespace {

OSErr ForkStatus(int16_t fork, int error)
{
    if (error != EBADF)
        return StatusForErrno(error);
    // The kernel reports the same error for a closed file and for writing to one opened for reading.
    return fcntl(fork, F_GETFL) < 0 ? fnOpnErr : wrPermErr;
}

/// Calls `transfer` until all bytes have been transferred, or no more can be.
template <typename Byte, typename Transfer>
OSErr TransferAll(int16_t fork, Byte* bytes, uint64_t count, OSErr endStatus, Transfer transfer)
{
    while (count > 0) {
        const ssize_t moved = transfer(fork, bytes, count);
        if (moved == 0)
            return endStatus;
        if (moved > 0) {
            bytes += moved;
            count -= uint64_t(moved);
        } else if (errno != EINTR) {
            return ForkStatus(fork, errno);
        }
    }
    return noErr;
}

int Reserve(int fork, off_t start, off_t count)
{
    int error;
    do
        error = posix_fallocate(fork, start, count);
    while (error == EINTR);
    return error;
}

} // namespace

OSErr FSOpenFork(const FSRef& file, std::string_view forkName, int8_t permission, int16_t* fork)
{
    *fork = -1;
    if (forkName != FSGetDataForkName())
        return fnfErr;
    // Opening a pipe by mistake must not block until someone opens the other end.
    const int access = permission == fsRdWrPerm ? O_RDWR : O_RDONLY;
    const int opened = open(file.path.c_str(), access | O_CLOEXEC | O_NOCTTY | O_NONBLOCK);
    if (opened < 0)
        return StatusForErrno(errno);
    struct stat info;
    const bool isFile = fstat(opened, &info) == 0 && S_ISREG(info.st_mode);
    if (!isFile || opened > INT16_MAX) {
        close(opened);
        return isFile ? tmfoErr : notAFileErr;
    }
    *fork = int16_t(opened);
    return noErr;
}

OSErr FSLockFork(int16_t fork)
{
    if (flock(fork, LOCK_EX | LOCK_NB) == 0)
        return noErr;
    return errno == EWOULDBLOCK ? fBsyErr : ForkStatus(fork, errno);
}

OSErr FSCloseFork(int16_t fork)
{
    return close(fork) == 0 ? noErr : ForkStatus(fork, errno);
}

OSErr FSGetForkSize(int16_t fork, uint64_t* size)
{
    struct stat info;
    if (fstat(fork, &info) != 0)
        return ForkStatus(fork, errno);
    *size = uint64_t(info.st_size);
    return noErr;
}

OSErr FSSetForkSize(int16_t fork, uint64_t size)
{
    uint64_t oldSize;
    const OSErr status = FSGetForkSize(fork, &oldSize);
    if (status != noErr)
        return status;
    if (size > INT64_MAX)
        return posErr;
    if (size > oldSize) {
        const int error = Reserve(fork, off_t(oldSize), off_t(size - oldSize));
        if (error == 0)
            return noErr;
        // The space that was reserved before the disk was full has already enlarged the file.
        if (error != EBADF && ftruncate(fork, off_t(oldSize)) != 0)
            return ForkStatus(fork, errno);
        return ForkStatus(fork, error);
    }
    if (ftruncate(fork, off_t(size)) == 0)
        return noErr;
    // `ftruncate` reports an invalid argument if the file was opened for reading.
    return errno == EINVAL ? wrPermErr : ForkStatus(fork, errno);
}

OSErr FSGetForkPosition(int16_t fork, uint64_t* position)
{
    const off_t now = lseek(fork, 0, SEEK_CUR);
    if (now < 0)
        return ForkStatus(fork, errno);
    *position = uint64_t(now);
    return noErr;
}

OSErr FSSetForkPosition(int16_t fork, uint16_t mode, int64_t offset)
{
    if (lseek(fork, offset, mode == fsFromMark ? SEEK_CUR : SEEK_SET) >= 0)
        return noErr;
    return errno == EINVAL || errno == EOVERFLOW ? posErr : ForkStatus(fork, errno);
}

OSErr FSReadFork(int16_t fork, uint64_t count, void* buffer)
{
    return TransferAll(fork, static_cast<char*>(buffer), count, eofErr, read);
}

OSErr FSWriteFork(int16_t fork, uint64_t count, const void* bytes)
{
    return TransferAll(fork, static_cast<const char*>(bytes), count, ioErr, write);
}

OSErr FSFlushFork(int16_t fork)
{
    return fsync(fork) == 0 ? noErr : ForkStatus(fork, errno);
}

} // namespace platform
