#pragma once

#include "platform/files/Files.h"
#include "platform/Memory.h"

namespace platform {

/// Converts a reference to a form that can be stored or passed on. The caller owns the handle.
OSErr FSNewAlias(const FSRef& target, Handle* alias);
OSErr FSResolveAlias(Handle alias, FSRef* target);

/// Resolves a link to its final target, following further links.
OSErr FSResolveAliasFile(const FSRef& link, FSRef* target);

} // namespace platform
