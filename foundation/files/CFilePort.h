#pragma once

#include "platform/Status.h"

#include <cstdint>

namespace Teskar {

class CFile;

enum class EFileAccess { Read = 0, ReadWrite = 1 };
enum class EFilePort { Data = 0, Resource = 1 };

/// Reads and writes the bytes of an existing file at a position. All errors throw, except when closing: call
/// `Flush` first to be sure that everything has been written.
class CFilePort {
public:
    CFilePort() = default;
    CFilePort(const CFile& file, EFileAccess access, EFilePort fork = EFilePort::Data);
    CFilePort(const CFilePort&) = delete;
    CFilePort& operator=(const CFilePort&) = delete;
    virtual ~CFilePort();

    virtual bool IsOpen() const { return fFork != kClosed; }
    /// Closes the port first if it is open. Doesn't create or truncate the file.
    virtual void Open(const CFile& file, EFileAccess access, EFilePort fork = EFilePort::Data);
    virtual void Close();
    /// Locks the file until this port closes. Returns fBsyErr if it is already locked, and another error if
    /// files can't be locked there.
    platform::OSErr Lock();

    virtual uint64_t GetLength() const;
    virtual void SetLength(uint64_t length);
    virtual uint64_t GetPosition() const;
    virtual void SetReadPosition(uint64_t position);
    /// Extends the file if it is shorter.
    virtual void SetWritePosition(uint64_t position);
    virtual void SetReadRelative(int64_t distance);
    virtual void SetWriteRelative(int64_t distance);

    /// Reads all the bytes, or throws.
    virtual void Read(void* destination, uint64_t count);
    virtual void ReadAt(void* destination, uint64_t count, uint64_t offset);
    virtual void ReadRelative(void* destination, uint64_t count, int64_t distance);
    virtual void Write(const void* source, uint64_t count);
    virtual void WriteAt(const void* source, uint64_t count, uint64_t offset);
    virtual void WriteRelative(const void* source, uint64_t count, int64_t distance);
    virtual void Flush();

private:
    static constexpr int16_t kClosed = -1;

    int16_t fFork = kClosed;
};

} // namespace Teskar
