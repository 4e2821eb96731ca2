/*
 * Stores a reference as the bare bytes of its path and turns them back into a reference, so an
 * alias finds whatever is at that path later.
 */
#include "platform/files/Aliases.h"

#include <cerrno>
#include <climits>
#include <cstdlib>
#include <cstring>

namespace platform {

OSErr FSNewAlias(const FSRef& target, Handle* alias)
{
    const OSErr status = FSGetCatalogInfo(target, nullptr);
    if (status != noErr)
        return status;
    *alias = NewHandle(target.path.size());
    if (!*alias)
        return memFullErr;
    std::memcpy(**alias, target.path.data(), target.path.size());
    return noErr;
}

OSErr FSResolveAlias(Handle alias, FSRef* target)
{
    // The bytes have no terminating zero, so their length comes from the handle.
    return FSPathMakeRef(std::string(*alias, GetHandleSize(alias)), target);
}

OSErr FSResolveAliasFile(const FSRef& link, FSRef* target)
{
    char path[PATH_MAX];
    if (!realpath(link.path.c_str(), path))
        return StatusForErrno(errno);
    target->path = path;
    return noErr;
}

} // namespace platform
