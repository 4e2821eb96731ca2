#pragma once

#include "platform/files/Files.h"

#include <cstdint>
#include <string_view>

namespace platform {

/// Access to a file's bytes by the number of an open fork; -1 means none. Reading and writing start at the
/// fork's position, and continue until all bytes have been transferred.

/// The data fork is the file's contents. Resource forks, which other systems have, are never found.
constexpr std::string_view FSGetDataForkName()
{
    return "";
}
constexpr std::string_view FSGetResourceForkName()
{
    return "RESOURCE_FORK";
}

enum : int8_t { fsRdPerm = 1, fsRdWrPerm = 3 };

/// Opens an existing file, without changing its contents.
OSErr FSOpenFork(const FSRef& file, std::string_view forkName, int8_t permission, int16_t* fork);
OSErr FSCloseFork(int16_t fork);

OSErr FSGetForkSize(int16_t fork, uint64_t* size);
/// If the file grows, the new part is filled with zeros, and its disk space is reserved.
OSErr FSSetForkSize(int16_t fork, uint64_t size);

/// Locks the file until the fork is closed. Fails with -47 if it is locked already, even by another fork of
/// the same program, and with another error if files can't be locked there, as in some network folders.
OSErr FSLockFork(int16_t fork);

enum : uint16_t { fsFromStart = 1, fsFromMark = 3 };

OSErr FSGetForkPosition(int16_t fork, uint64_t* position);
/// Accepts positions past the end, but not before the start (-40).
OSErr FSSetForkPosition(int16_t fork, uint16_t mode, int64_t offset);

/// Fails with -39 if the file ends before `count` bytes have been read.
OSErr FSReadFork(int16_t fork, uint64_t count, void* buffer);
OSErr FSWriteFork(int16_t fork, uint64_t count, const void* bytes);
/// Returns once everything has been written to disk.
OSErr FSFlushFork(int16_t fork);

} // namespace platform
