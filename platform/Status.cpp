/*
 * Translates the error numbers of system calls into the platform's status codes, so that callers
 * deal with a single set; 0 becomes `noErr`, and numbers without a counterpart become the general
 * `ioErr`.
 */
#include "platform/Status.h"

#include <cerrno>

namespace platform {

OSStatus StatusForErrno(int error)
{
    switch (error) {
    case 0:
        return noErr;
    case ENOENT:
        return fnfErr;
    case EEXIST:
        return dupFNErr;
    case ENOSPC:
    case EDQUOT:
        return dskFulErr;
    case EACCES:
    case EPERM:
        return afpAccessDenied;
    case EROFS:
        return wPrErr;
    case ENOTEMPTY:
        return fBsyErr;
    case EMFILE:
        return tmfoErr;
    case ENAMETOOLONG:
        return errFSNameTooLong;
    case ENOTDIR:
        return dirNFErr;
    case ENOMEM:
        return memFullErr;
    default:
        return ioErr;
    }
}

} // namespace platform
