#pragma once

#include "platform/files/Files.h"

#include <cstdint>

namespace platform {

// Where to look for a folder, instead of a volume number
enum : int16_t { kOnAppropriateDisk = -32767, kLocalDomain = -32765, kUserDomain = -32763 };

/// Finds a system or user folder by its four-character type, on a volume or in a domain. Returns -43 if there
/// is none. Temporary items ('flnt', 'temp', 'utmp') are in a folder that only the user can access. That
/// folder and the preferences ('pref') are always created, since new accounts have neither; others only if
/// `create` is set.
OSErr FSFindFolder(int16_t volumeOrDomain, uint32_t type, bool create, FSRef* folder);

/// Finds the volume that the folder is on.
OSErr FindFolder(int16_t volumeOrDomain, uint32_t type, bool create, int16_t* volume);

} // namespace platform
