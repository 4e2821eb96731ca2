/*
 * Finds the folder for a four-character type, on a volume or in a domain. `FSFindFolder` tries
 * temporary folders first, then a volume's root, the user's folders and finally the fixed system
 * paths. Each way ends in a reference, so a folder that doesn't exist gives an error.
 */
#include "platform/files/Folders.h"

#include "platform/files/Volumes.h"

#include <QFile>
#include <QStandardPaths>

#include <cerrno>
#include <cstdlib>
#include <sys/stat.h>
#include <unistd.h>

namespace platform {

namespace {

struct UserFolder {
    uint32_t type;
    QStandardPaths::StandardLocation location;
};

// 'asup' is in both tables. This one comes first, except for the local domain, which skips it.
constexpr UserFolder kUserFolders[] = {
    { 'pref', QStandardPaths::GenericConfigLocation },
    { 'asup', QStandardPaths::GenericDataLocation },
    { 'cach', QStandardPaths::GenericCacheLocation },
    { 'desk', QStandardPaths::DesktopLocation },
    { 'docs', QStandardPaths::DocumentsLocation },
};

struct SystemFolder {
    uint32_t type;
    const char* path;
};

constexpr SystemFolder kSystemFolders[] = {
    { 'root', "/" },
    { 'macs', "/" },
    { 'asup', "/usr/local/share" },
    { 'apps', "/usr/share/applications" },
    { 'font', "/usr/share/fonts" },
};

bool IsTemporary(uint32_t type)
{
    return type == 'flnt' || type == 'temp' || type == 'utmp';
}

/// Creates a folder and any missing parent folders.
int MakeFolders(const std::string& path)
{
    // An existing folder is the usual case and counts as success.
    if (mkdir(path.c_str(), 0700) == 0 || errno == EEXIST)
        return 0;
    // Goes up only if a parent is missing. For "/h/a/b" with only "/h" present, the call for
    // "/h/a" succeeds, and then "/h/a/b" is tried again. The root as a parent ends the recursion.
    const size_t slash = path.rfind('/');
    if (errno != ENOENT || slash == path.npos || slash == 0)
        return errno;
    const int error = MakeFolders(path.substr(0, slash));
    if (error != 0)
        return error;
    // Another program may have created the folder since the first attempt, so that isn't an error
    // here either.
    return mkdir(path.c_str(), 0700) == 0 || errno == EEXIST ? 0 : errno;
}

/// The user's private folder inside one that others can write to, too. Fails if somebody else has put
/// something in its place.
OSErr PrivateFolder(const std::string& parent, FSRef* folder)
{
    const std::string path = parent + "/.lumifuse-" + std::to_string(geteuid());
    if (mkdir(path.c_str(), 0700) != 0 && errno != EEXIST)
        return StatusForErrno(errno);
    struct stat info;
    // Doesn't follow links, so a link in this place is rejected below, even if it leads to a
    // folder of the user.
    if (lstat(path.c_str(), &info) != 0)
        return StatusForErrno(errno);
    if (!S_ISDIR(info.st_mode) || info.st_uid != geteuid())
        return afpAccessDenied;
    // The folder may have been there with wider rights. They are changed only now that its owner
    // is known to be the user.
    if ((info.st_mode & 0777) != 0700 && chmod(path.c_str(), 0700) != 0)
        return StatusForErrno(errno);
    return FSPathMakeRef(path, folder);
}

OSErr TemporaryItems(FSRef* folder)
{
    const char* const chosen = std::getenv("TMPDIR");
    // An unset, empty or unusable `TMPDIR` leads to the default below.
    if (chosen && *chosen && PrivateFolder(chosen, folder) == noErr)
        return noErr;
    // `/tmp` is often kept in memory, which large files would fill up.
    return PrivateFolder("/var/tmp", folder);
}

OSErr TemporaryItemsOn(int16_t volume, FSRef* folder)
{
    FSRef usual;
    int16_t usualVolume;
    // The usual folder is preferred if it is on the requested volume. Otherwise, a private folder
    // at the volume's root is used, so that files can be renamed to other places on that volume,
    // which isn't possible between volumes.
    if (TemporaryItems(&usual) == noErr && FSGetVolumeOf(usual, &usualVolume) == noErr
        && usualVolume == volume) {
        *folder = usual;
        return noErr;
    }
    FSRef root;
    const OSErr status = FSGetVolumeInfo(volume, nullptr, nullptr, &root);
    return status == noErr ? PrivateFolder(root.path, folder) : status;
}

OSErr UserItems(const UserFolder& known, bool create, FSRef* folder)
{
    const std::string path
        = QFile::encodeName(QStandardPaths::writableLocation(known.location)).toStdString();
    // The 'pref' folder is created even if the caller doesn't ask for it. Other missing folders
    // make `FSPathMakeRef` fail unless `create` is set.
    const int error = create || known.type == 'pref' ? MakeFolders(path) : 0;
    return error == 0 ? FSPathMakeRef(path, folder) : StatusForErrno(error);
}

OSErr SystemItems(uint32_t type, FSRef* folder)
{
    for (const SystemFolder& known : kSystemFolders) {
        if (known.type == type)
            return FSPathMakeRef(known.path, folder);
    }
    return fnfErr;
}

} // namespace

OSErr FSFindFolder(int16_t volumeOrDomain, uint32_t type, bool create, FSRef* folder)
{
    // One parameter carries two kinds of numbers: values up to `kUserDomain` are domains, and
    // higher ones are volumes.
    const bool isDomain = volumeOrDomain <= kUserDomain;
    if (IsTemporary(type))
        return isDomain ? TemporaryItems(folder) : TemporaryItemsOn(volumeOrDomain, folder);
    if (type == 'root' && !isDomain)
        return FSGetVolumeInfo(volumeOrDomain, nullptr, nullptr, folder);
    // A volume number also leads to the user's folders, whichever volume they are on. Types that
    // the user's table lacks fall through to the system's.
    if (volumeOrDomain != kLocalDomain) {
        for (const UserFolder& known : kUserFolders) {
            if (known.type == type)
                return UserItems(known, create, folder);
        }
    }
    return SystemItems(type, folder);
}

OSErr FindFolder(int16_t volumeOrDomain, uint32_t type, bool create, int16_t* volume)
{
    FSRef folder;
    const OSErr status = FSFindFolder(volumeOrDomain, type, create, &folder);
    return status == noErr ? FSGetVolumeOf(folder, volume) : status;
}

} // namespace platform
