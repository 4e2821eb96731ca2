#pragma once

#include "platform/files/Files.h"

#include <cstdint>

namespace platform {

// Where to look for a folder, in place of the number of a volume
enum : int16_t { kOnAppropriateDisk = -32767, kLocalDomain = -32765, kUserDomain = -32763 };

/// Finds one of the system's or the user's folders by its four-character type, on a volume or in a domain;
/// -43 when there is none. Temporary items ('flnt', 'temp', 'utmp') lie in a folder that only the user can
/// enter. That one and the preferences ('pref') are always made, since a fresh account has neither; others
/// only when asked.
OSErr FSFindFolder(int16_t volumeOrDomain, uint32_t type, bool create, FSRef* folder);

/// The volume that such a folder is on.
OSErr FindFolder(int16_t volumeOrDomain, uint32_t type, bool create, int16_t* volume);

} // namespace platform
