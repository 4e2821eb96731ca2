#pragma once

#include "platform/files/Files.h"
#include "platform/Memory.h"

namespace platform {

/// A reference in a form that can be stored and passed on. The handle belongs to the caller.
OSErr FSNewAlias(const FSRef& target, Handle* alias);
OSErr FSResolveAlias(Handle alias, FSRef* target);

/// Follows a file that is a link, through further links, to what it leads to.
OSErr FSResolveAliasFile(const FSRef& link, FSRef* target);

} // namespace platform
