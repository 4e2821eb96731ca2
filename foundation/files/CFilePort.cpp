/*
 * Wraps one open fork of a file, with a single position that reading and writing share. The calls
 * that take an offset or distance first move that position and then use the plain Read or Write.
 * Writers move it through SetWritePosition, which lengthens the fork if necessary; readers never
 * change the length. Platform errors are thrown, except that Lock returns its error and Close
 * ignores it.
 */
#include "foundation/files/CFilePort.h"

#include "foundation/CException.h"
#include "foundation/files/CFile.h"
#include "platform/files/Forks.h"

namespace Teskar {

CFilePort::CFilePort(const CFile& file, EFileAccess access, EFilePort fork)
{
    CFilePort::Open(file, access, fork);
}

CFilePort::~CFilePort()
{
    CFilePort::Close();
}

void CFilePort::Open(const CFile& file, EFileAccess access, EFilePort fork)
{
    Close();
    RSThrow(platform::FSOpenFork(file.Ref(),
        fork == EFilePort::Resource ? platform::FSGetResourceForkName() : platform::FSGetDataForkName(),
        access == EFileAccess::ReadWrite ? platform::fsRdWrPerm : platform::fsRdPerm, &fFork));
}

void CFilePort::Close()
{
    // Open and the destructor call this whether or not a fork is open, so closing twice must do
    // nothing.
    if (fFork != kClosed)
        platform::FSCloseFork(fFork);
    fFork = kClosed;
}

platform::OSErr CFilePort::Lock()
{
    return platform::FSLockFork(fFork);
}

uint64_t CFilePort::GetLength() const
{
    uint64_t length;
    RSThrow(platform::FSGetForkSize(fFork, &length));
    return length;
}

void CFilePort::SetLength(uint64_t length)
{
    RSThrow(platform::FSSetForkSize(fFork, length));
}

uint64_t CFilePort::GetPosition() const
{
    uint64_t position;
    RSThrow(platform::FSGetForkPosition(fFork, &position));
    return position;
}

void CFilePort::SetReadPosition(uint64_t position)
{
    // The cast below would turn a larger value into a negative offset.
    if (position > INT64_MAX)
        throw CSystemError(platform::posErr);
    RSThrow(platform::FSSetForkPosition(fFork, platform::fsFromStart, int64_t(position)));
}

void CFilePort::SetWritePosition(uint64_t position)
{
    // Position 100 in a fork of 40 bytes first sets the length to 100. A position inside the fork
    // leaves the length alone.
    if (GetLength() < position)
        SetLength(position);
    SetReadPosition(position);
}

void CFilePort::SetReadRelative(int64_t distance)
{
    RSThrow(platform::FSSetForkPosition(fFork, platform::fsFromMark, distance));
}

void CFilePort::SetWriteRelative(int64_t distance)
{
    const uint64_t position = GetPosition();
    // Negating INT64_MIN would overflow, so 1 is added before negating and again afterwards: -5
    // becomes 4 + 1 = 5, which throws if the position is below 5.
    if (distance < 0 && uint64_t(-(distance + 1)) + 1 > position)
        throw CSystemError(platform::posErr);
    // Unsigned addition wraps around, so a negative distance subtracts: 10 and -3 give 7.
    SetWritePosition(position + uint64_t(distance));
}

void CFilePort::Read(void* destination, uint64_t count)
{
    RSThrow(platform::FSReadFork(fFork, count, destination));
}

void CFilePort::ReadAt(void* destination, uint64_t count, uint64_t offset)
{
    SetReadPosition(offset);
    Read(destination, count);
}

void CFilePort::ReadRelative(void* destination, uint64_t count, int64_t distance)
{
    SetReadRelative(distance);
    Read(destination, count);
}

void CFilePort::Write(const void* source, uint64_t count)
{
    RSThrow(platform::FSWriteFork(fFork, count, source));
}

void CFilePort::WriteAt(const void* source, uint64_t count, uint64_t offset)
{
    SetWritePosition(offset);
    Write(source, count);
}

void CFilePort::WriteRelative(const void* source, uint64_t count, int64_t distance)
{
    SetWriteRelative(distance);
    Write(source, count);
}

void CFilePort::Flush()
{
    RSThrow(platform::FSFlushFork(fFork));
}

} // namespace Teskar
