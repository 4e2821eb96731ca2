/*
 * Presents the mounted disks and remote folders as numbered volumes. The mount table is read again
 * for each request, while the numbers given to mount paths are kept in a list shared by all calls.
 * FSGetIndVolume and FSGetVolumeOf hand out numbers; the other two functions accept only those,
 * and fail with nsvErr once nothing is mounted at the path.
 */
#include "platform/files/Volumes.h"

#include <algorithm>
#include <cerrno>
#include <climits>
#include <cstdio>
#include <cstdlib>
#include <memory>
#include <mntent.h>
#include <string_view>
#include <sys/stat.h>
#include <sys/statvfs.h>
#include <vector>

namespace platform {

namespace {

struct Mount {
    std::string path;
    std::string source;
    std::string type;

    // ZFS mounts name a dataset as their source, not a device.
    bool IsDisk() const { return source.starts_with("/dev/") || type == "zfs"; }
    bool IsRemote() const
    {
        // Matches sources such as "//server/share" and "server:/export". Disks are ruled out
        // first, since device paths can contain colons too.
        return !IsDisk() && (source.starts_with("//") || source.find(':') != source.npos);
    }
    bool IsDisc() const { return type == "iso9660" || type == "udf"; }
    /// The desktop mounts removable drives in these folders.
    bool IsEjectable() const { return path.starts_with("/media/") || path.starts_with("/run/media/"); }
};

/// The current mounts. If several have the same path, only the last one, which hides the others.
std::vector<Mount> Mounts()
{
    std::vector<Mount> mounts;
    const std::unique_ptr<FILE, int (*)(FILE*)> table(setmntent("/proc/self/mounts", "re"), endmntent);
    if (table) {
        mntent entry;
        // The entry's strings point into this buffer and are overwritten by the next call, so they
        // are copied into each Mount.
        char buffer[4 * PATH_MAX];
        while (getmntent_r(table.get(), &entry, buffer, sizeof buffer)) {
            std::erase_if(mounts, [&](const Mount& mount) { return mount.path == entry.mnt_dir; });
            mounts.push_back({ entry.mnt_dir, entry.mnt_fsname, entry.mnt_type });
        }
    }
    const auto root
        = std::find_if(mounts.begin(), mounts.end(), [](const Mount& mount) { return mount.path == "/"; });
    // Callers rely on the root being first and the list never being empty, even if the table can't
    // be read. The rotation keeps the others in order: a, b, /, c becomes /, a, b, c.
    if (root == mounts.end())
        mounts.insert(mounts.begin(), { "/", "", "" });
    else
        std::rotate(mounts.begin(), root, root + 1);
    return mounts;
}

/// Containers also mount single files. Remote mounts aren't checked, since their server may not respond.
bool IsFolder(const Mount& mount)
{
    struct stat info;
    return mount.IsRemote() || (stat(mount.path.c_str(), &info) == 0 && S_ISDIR(info.st_mode));
}

/// The volumes as the user sees them: one that is mounted in several places is only listed once.
std::vector<Mount> Volumes()
{
    std::vector<Mount> volumes;
    for (Mount& mount : Mounts()) {
        // Compares only with volumes already accepted, so a single file mounted from a device
        // doesn't hide a folder from the same device. As the root comes first, further mounts of
        // its source are dropped.
        const bool isKnown = std::any_of(volumes.begin(), volumes.end(),
            [&](const Mount& volume) { return volume.source == mount.source; });
        if (mount.path == "/" || ((mount.IsDisk() || mount.IsRemote()) && !isKnown && IsFolder(mount)))
            volumes.push_back(std::move(mount));
    }
    return volumes;
}

/// Mount points keep their numbers until the process exits: the first is -1, the second -2, and so on.
std::vector<std::string>& NumberedPlaces()
{
    static std::vector<std::string> places;
    return places;
}

int16_t NumberOf(const Mount& mount)
{
    std::vector<std::string>& places = NumberedPlaces();
    const auto found = std::find(places.begin(), places.end(), mount.path);
    // Index 0 gives -1 and index 2 gives -3. For a new path, `found` is the end, which is the
    // index it is about to get. This is computed before push_back, which can invalidate the
    // iterators.
    const auto number = int16_t(places.begin() - found - 1);
    if (found == places.end())
        places.push_back(mount.path);
    return number;
}

OSErr FindVolume(int16_t number, Mount& volume)
{
    // Reverses NumberOf: -3 gives index 2. Zero and positive numbers wrap to huge indexes, which
    // the check below refuses.
    const size_t index = size_t(-1 - number);
    if (index >= NumberedPlaces().size())
        return nsvErr;
    for (Mount& mount : Mounts()) {
        if (mount.path == NumberedPlaces()[index]) {
            volume = std::move(mount);
            return noErr;
        }
    }
    return nsvErr;
}

// Expects an absolute path without symbolic links. The character after the prefix must be a slash,
// so "/mnt/a" holds "/mnt/a/x" but not "/mnt/ab".
bool Holds(const Mount& mount, std::string_view path)
{
    return mount.path == "/"
        || (path.starts_with(mount.path)
            && (path.size() == mount.path.size() || path[mount.path.size()] == '/'));
}

} // namespace

OSErr FSGetIndVolume(uint32_t index, int16_t* volume)
{
    // The list is rebuilt each time, so an index can mean another volume after a mount changes;
    // the returned number stays with its path.
    const std::vector<Mount> volumes = Volumes();
    if (index == 0 || index > volumes.size())
        return nsvErr;
    *volume = NumberOf(volumes[index - 1]);
    return noErr;
}

OSErr FSGetVolumeOf(const FSRef& ref, int16_t* volume)
{
    char path[PATH_MAX];
    // Mount paths are compared as text, so links have to be resolved first. This fails if the
    // object doesn't exist.
    if (!realpath(ref.path.c_str(), path))
        return StatusForErrno(errno);
    // Searches all mounts, so the result can be one that FSGetIndVolume doesn't list, such as a
    // virtual file system.
    const std::vector<Mount> mounts = Mounts();
    const Mount* nearest = &mounts.front();
    for (const Mount& mount : mounts) {
        // The longest match is the innermost mount: "/media/usb/x" belongs to "/media/usb", not to
        // "/".
        if (Holds(mount, path) && mount.path.size() > nearest->path.size())
            nearest = &mount;
    }
    *volume = NumberOf(*nearest);
    return noErr;
}

OSErr FSGetVolumeInfo(int16_t number, FSVolumeInfo* info, std::string* name, FSRef* root)
{
    Mount volume;
    const OSErr status = FindVolume(number, volume);
    if (status != noErr)
        return status;
    if (info) {
        struct statvfs found;
        if (statvfs(volume.path.c_str(), &found) != 0)
            return StatusForErrno(errno);
        *info = {};
        // Blocks are counted in units of f_frsize. Widening first keeps the product from
        // overflowing where the fields have 32 bits.
        info->totalBytes = uint64_t(found.f_blocks) * found.f_frsize;
        // f_bavail leaves out the blocks reserved for the superuser.
        info->freeBytes = uint64_t(found.f_bavail) * found.f_frsize;
        info->flags = found.f_flag & ST_RDONLY ? kFSVolFlagSoftwareLockedMask : 0;
        info->filesystemID = volume.IsDisc();
        // Volume -3 is drive 3. Valid numbers are negative, so this is never the 0 of an offline
        // volume.
        info->driveNumber = uint16_t(-number);
    }
    const FSRef place{ volume.path };
    if (name)
        *name = place.name();
    if (root)
        *root = place;
    return noErr;
}

OSErr FSGetVolumeParms(int16_t number, GetVolParmsInfoBuffer* parameters)
{
    Mount volume;
    const OSErr status = FindVolume(number, volume);
    if (status != noErr)
        return status;
    *parameters = {};
    parameters->vMServerAdr = volume.IsRemote();
    // True converts to 1, which is bit 0.
    parameters->vMExtendedAttributes = volume.IsEjectable();
    return noErr;
}

} // namespace platform
