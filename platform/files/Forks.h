#pragma once

#include "platform/files/Files.h"

#include <cstdint>
#include <string_view>

namespace platform {

/// The bytes of a file, by the number of an open fork; -1 is none. Reading and writing go on at the
/// fork's position until all bytes are through.

/// A file's contents. Its resource fork, which other systems have, is never found.
constexpr std::string_view FSGetDataForkName()
{
    return "";
}
constexpr std::string_view FSGetResourceForkName()
{
    return "RESOURCE_FORK";
}

enum : int8_t { fsRdPerm = 1, fsRdWrPerm = 3 };

/// Opens a file that exists, and changes nothing in it.
OSErr FSOpenFork(const FSRef& file, std::string_view forkName, int8_t permission, int16_t* fork);
OSErr FSCloseFork(int16_t fork);

OSErr FSGetForkSize(int16_t fork, uint64_t* size);
/// Growth is zeros, with room on the disk for all that may replace them.
OSErr FSSetForkSize(int16_t fork, uint64_t size);

/// Locks the file until the fork is closed. Fails with -47 if it is locked already, even by another fork of
/// the same program, and with another error if files can't be locked there, as in some network folders.
OSErr FSLockFork(int16_t fork);

enum : uint16_t { fsFromStart = 1, fsFromMark = 3 };

OSErr FSGetForkPosition(int16_t fork, uint64_t* position);
/// A position behind the end is accepted, one before the start is not (-40).
OSErr FSSetForkPosition(int16_t fork, uint16_t mode, int64_t offset);

/// Fails with -39 when the file ends before `count` bytes.
OSErr FSReadFork(int16_t fork, uint64_t count, void* buffer);
OSErr FSWriteFork(int16_t fork, uint64_t count, const void* bytes);
/// Returns when the disk has everything.
OSErr FSFlushFork(int16_t fork);

} // namespace platform
