/*
 * Implements references, catalog data, creation, replacement and listing of files with Linux
 * system calls. Calls that take a folder and a name check the name and resolve only the folder, so
 * that a link can itself be the object. Paths are looked up anew in each call, so an object can
 * vanish between two of them. Type and creator are kept in an extended attribute of the file.
 */
#include "platform/files/Files.h"

#include <cerrno>
#include <climits>
#include <cstddef>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <ctime>
#include <dirent.h>
#include <fcntl.h>
#include <linux/limits.h>
#include <linux/posix_acl.h>
#include <linux/posix_acl_xattr.h>
#include <sys/stat.h>
#include <sys/xattr.h>
#include <unistd.h>

namespace platform {

// The state of one listing. `FSOpenIterator` allocates it, and `FSCloseIterator` closes the
// directory and frees it.
struct FSIteratorRecord {
    DIR* directory;
    // Resolved when the listing starts, so that joining a name to it gives a valid reference.
    std::string folder;
    /// Read in advance, so that the end is known along with the last item. Empty at the end.
    std::string next;
};

namespace {

// 66 years with 17 leap days are 24107 days of 86400 seconds.
constexpr int64_t k1904To1970 = 2082844800;
constexpr char kSignatures[] = "user.type-and-creator";

// In "/a/b", the last slash is at 2, which leaves "/a". In "/b" it is at 0, and the minimum of 1
// keeps the root. A path without a slash comes back whole, so `FSPathMakeRef` treats that case
// itself.
std::string_view Folder(std::string_view path)
{
    return path.substr(0, std::max<size_t>(path.rfind('/'), 1));
}

std::string Join(std::string folder, std::string_view name)
{
    // The root already ends with a slash; another one would give "//name".
    if (folder != "/")
        folder += '/';
    return folder += name;
}

OSErr Resolve(const std::string& path, std::string& resolved)
{
    char buffer[PATH_MAX];
    if (!realpath(path.c_str(), buffer))
        return StatusForErrno(errno);
    resolved = buffer;
    return noErr;
}

bool IsName(std::string_view name)
{
    // The length is explicit because the characters to find include a zero, where a plain string
    // constant would end.
    return !name.empty() && name != "." && name != ".."
        && name.find_first_of(std::string_view("/\0", 2)) == name.npos;
}

/// The path of an item in a folder. The item may not exist yet.
OSErr PathInside(const FSRef& folder, std::string_view name, std::string& path)
{
    if (!IsName(name))
        return bdNamErr;
    // Only the folder is resolved, and it must exist. The name is added unchanged, even if it is a
    // link.
    const OSErr status = Resolve(folder.path, path);
    if (status == noErr)
        path = Join(std::move(path), name);
    return status;
}

OSErr MakeRef(std::string path, FSRef* ref)
{
    // Doesn't follow links, so a dangling link gets a reference, too.
    struct stat info;
    if (lstat(path.c_str(), &info) != 0)
        return StatusForErrno(errno);
    ref->path = std::move(path);
    return noErr;
}

UTCDateTime ToUTCDateTime(int64_t seconds, uint32_t nanoseconds)
{
    // Earlier dates would become negative and wrap around to huge unsigned values.
    if (seconds < -k1904To1970)
        return 0;
    // Half a second, 500,000,000 nanoseconds, becomes 32768. The largest fraction, 999,999,999,
    // becomes 65535, so it can't spill into the seconds.
    return uint64_t(seconds + k1904To1970) << 16 | (uint64_t(nanoseconds) << 16) / 1'000'000'000;
}

UTCDateTime ToUTCDateTime(const struct statx_timestamp& time)
{
    return ToUTCDateTime(time.tv_sec, time.tv_nsec);
}

void ReadSignatures(const FSRef& ref, FSCatalogInfo& info)
{
    uint8_t stored[8];
    // Only a value of exactly 8 bytes counts. In all other cases, including an error, both fields
    // keep their 0.
    if (getxattr(ref.path.c_str(), kSignatures, stored, sizeof stored) != sizeof stored)
        return;
    for (int i = 0; i < 4; ++i) {
        // The first byte stored ends up highest: 0x54, 0x45, 0x58, 0x54 gives 0x54455854.
        // `FSSetCatalogInfo` writes them in the same order.
        info.fileType = info.fileType << 8 | stored[i];
        info.fileCreator = info.fileCreator << 8 | stored[4 + i];
    }
}

/// The system's own limit for following links.
constexpr int kMaximumLinks = 40;

std::string ReadLink(const std::string& path)
{
    char target[PATH_MAX];
    const ssize_t length = readlink(path.c_str(), target, sizeof target);
    // The system doesn't terminate the target with a zero, so the length is needed. An empty
    // result means failure.
    return length > 0 ? std::string(target, size_t(length)) : std::string();
}

/// Opens a file for writing, and replaces the path with the file's real one. Returns -43 if it doesn't exist
/// yet.
OSErr FindWritable(std::string& path)
{
    // The file isn't truncated, so this only tests access. `O_NONBLOCK` keeps a pipe without a
    // reader from blocking the call, which fails with `ENXIO` instead, and `O_NOCTTY` keeps a
    // terminal from becoming the program's own.
    const int file = open(path.c_str(), O_WRONLY | O_CLOEXEC | O_NOCTTY | O_NONBLOCK);
    if (file < 0)
        return errno == EISDIR || errno == ENXIO ? notAFileErr : StatusForErrno(errno);
    struct stat info;
    // Devices and pipes with a reader can be opened as well, so the type is checked on the open
    // file.
    const bool isFile = fstat(file, &info) == 0 && S_ISREG(info.st_mode);
    // The descriptor's link names the file that was really opened, with all links resolved. It
    // must be read before closing.
    path = ReadLink("/proc/self/fd/" + std::to_string(file));
    close(file);
    return isFile ? noErr : notAFileErr;
}

/// Follows links to a target that doesn't exist yet.
OSErr FollowToNothing(std::string& path)
{
    // Takes one link per round. If "/a/link" points to "../b/new", the folder becomes "/a/../b/",
    // which `PathInside` resolves to "/b", and the next path is "/b/new".
    for (int links = 0; FSIsLink({ path }); ++links) {
        if (links == kMaximumLinks)
            return StatusForErrno(ELOOP);
        const std::string next = ReadLink(path);
        const size_t slash = next.rfind('/');
        // Without a slash, `npos + 1` wraps to 0, so the whole target is the name. A target that
        // ends with a slash or ".." leaves no valid name, and `PathInside` rejects it.
        const std::string last = next.substr(slash + 1);
        std::string nextFolder = slash == next.npos ? "." : next.substr(0, slash + 1);
        // A relative target starts at the folder of the link, not at the program's working
        // directory.
        if (!next.starts_with('/'))
            nextFolder = Join(std::string(Folder(path)), nextFolder);
        const OSErr status = PathInside({ nextFolder }, last, path);
        if (status != noErr)
            return status;
    }
    // If something has been created there in the meantime, the system hasn't checked it.
    return access(path.c_str(), F_OK) == 0 ? StatusForErrno(EACCES) : OSErr(noErr);
}

void CopySignatures(const std::string& from, const std::string& to)
{
    uint8_t stored[8];
    if (getxattr(from.c_str(), kSignatures, stored, sizeof stored) == sizeof stored)
        setxattr(to.c_str(), kSignatures, stored, sizeof stored, 0);
}

constexpr char kAccessList[] = "system.posix_acl_access";

/// Empty if the file only has a mode.
std::string AccessListOf(const std::string& path)
{
    std::string list(XATTR_SIZE_MAX, '\0');
    // The buffer has the largest size an attribute can have, so one call is enough. An error gives
    // -1, which becomes an empty list.
    list.resize(size_t(std::max<ssize_t>(getxattr(path.c_str(), kAccessList, list.data(), list.size()), 0)));
    return list;
}

// Applies the list before the mode, since `chmod` then also sets the list's mask from the group
// bits. If the list can't be stored, 0670 becomes 0600, as the 7 may have been meant only for
// those on the list.
bool SetPermissions(const std::string& path, const std::string& list, mode_t mode)
{
    if (list.empty())
        removexattr(path.c_str(), kAccessList); // The folder may have given it one.
    else if (setxattr(path.c_str(), kAccessList, list.data(), list.size(), 0) != 0)
        mode &= ~mode_t(S_IRWXG); // With a list, these are the rights of everyone on it, not the group's.
    // The mode from `stat` also contains the file type and the set-user-ID bits, which are left
    // out here.
    return chmod(path.c_str(), mode & 0777) == 0;
}

/// Leaves a group only the rights that everybody has.
void LimitGroup(std::string& list, mode_t& mode)
{
    // Without a list, 0664 becomes 0644: the group's 6 is replaced by everybody's 4.
    const mode_t everybody = mode & S_IRWXO;
    if (list.empty())
        mode = (mode & ~mode_t(S_IRWXG)) | everybody << 3;
    // The list is a header followed by entries of equal size. Only the owning group's entry
    // changes, since the entries for named users and groups don't depend on the file's group. The
    // mode stays, because its group bits are the list's mask.
    for (size_t at = sizeof(posix_acl_xattr_header); at < list.size(); at += sizeof(posix_acl_xattr_entry)) {
        if (list[at] == ACL_GROUP_OBJ)
            list[at + offsetof(posix_acl_xattr_entry, e_perm)] = char(everybody);
    }
}

OSErr ReadAhead(FSIteratorRecord& iterator)
{
    // Cleared first, so that an error also looks like the end of the listing.
    iterator.next.clear();
    // `readdir` returns null both at the end and on an error, and leaves `errno` alone at the end.
    // Only a value set to 0 beforehand tells them apart.
    errno = 0;
    while (const dirent* const entry = readdir(iterator.directory)) {
        if (IsName(entry->d_name)) {
            iterator.next = entry->d_name;
            return noErr;
        }
    }
    return StatusForErrno(errno);
}

} // namespace

std::string_view FSRef::name() const
{
    const std::string_view all = path;
    // The root would otherwise have an empty name. The result points into `path`, so it is valid
    // only while that is unchanged.
    return all == "/" ? all : all.substr(all.rfind('/') + 1);
}

UTCDateTime GetUTCDateTime()
{
    timespec now;
    clock_gettime(CLOCK_REALTIME, &now);
    return ToUTCDateTime(now.tv_sec, uint32_t(now.tv_nsec));
}

OSErr FSPathMakeRef(const std::string& path, FSRef* ref, bool* isDirectory)
{
    // System calls stop at a zero, so they would look up a shorter path than the caller gave.
    if (path.find('\0') != path.npos)
        return bdNamErr;
    std::string_view stripped = path;
    // "/a/b//" becomes "/a/b", while "/" keeps its only character.
    while (stripped.size() > 1 && stripped.back() == '/')
        stripped.remove_suffix(1);
    const size_t slash = stripped.rfind('/');
    const std::string_view name = stripped.substr(slash + 1);

    const std::string folder(slash == stripped.npos ? "." : Folder(stripped));
    std::string resolved;
    // With a usable last name, only the folder is resolved, so a link stays a link. "/", "." and
    // "/a/.." have no such name and are resolved as a whole.
    OSErr status = IsName(name) ? PathInside({ folder }, name, resolved) : Resolve(path, resolved);
    if (status == noErr)
        status = MakeRef(std::move(resolved), ref);
    // Follows links, so a link to a folder counts as a directory. On failure, the caller's
    // variable isn't changed.
    if (status == noErr && isDirectory) {
        struct stat info;
        *isDirectory = stat(ref->path.c_str(), &info) == 0 && S_ISDIR(info.st_mode);
    }
    return status;
}

OSErr FSRefMakePath(const FSRef& ref, char* path, size_t capacity)
{
    // An equal size is too long as well, because the zero needs one more byte: 10 characters need
    // a capacity of 11.
    if (ref.path.size() >= capacity)
        return errFSNameTooLong;
    struct stat info;
    if (lstat(ref.path.c_str(), &info) != 0)
        return StatusForErrno(errno);
    std::memcpy(path, ref.path.c_str(), ref.path.size() + 1);
    return noErr;
}

std::string CFURLCreateFromFSRef(const FSRef& ref)
{
    struct stat info;
    if (lstat(ref.path.c_str(), &info) != 0)
        return {};
    constexpr std::string_view plain = "/-._~0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz";
    std::string url = "file://";
    for (const char byte : ref.path) {
        if (plain.find(byte) != plain.npos) {
            url += byte;
        } else {
            char escaped[4];
            // A space becomes "%20". Without the cast, a byte above 127 could be negative and
            // print as more than two digits.
            std::snprintf(escaped, sizeof escaped, "%%%02X", uint8_t(byte));
            url += escaped;
        }
    }
    return url;
}

OSErr FSGetCatalogInfo(const FSRef& ref, FSCatalogInfo* info, FSRef* parent)
{
    struct statx found;
    const auto read = [&](int flags) {
        return statx(AT_FDCWD, ref.path.c_str(), flags, STATX_BASIC_STATS | STATX_BTIME, &found) == 0;
    };
    // The first call describes the entry itself. For a link, the second one overwrites that with
    // its target, so a dangling link fails.
    if (!read(AT_SYMLINK_NOFOLLOW))
        return StatusForErrno(errno);
    // Must be noted before the second call replaces the mode.
    const bool isLink = S_ISLNK(found.stx_mode);
    if (isLink && !read(0))
        return StatusForErrno(errno);

    const bool isDirectory = S_ISDIR(found.stx_mode);
    // A link to a mounted folder isn't a volume root itself; its parent is the folder that
    // contains it.
    const bool isMounted = isDirectory && !isLink && (found.stx_attributes & STATX_ATTR_MOUNT_ROOT);
    const bool isVolumeRoot = isMounted || ref.path == "/";
    if (info) {
        *info = {};
        info->isVolumeRoot = isVolumeRoot;
        if (isDirectory)
            info->nodeFlags |= kFSNodeIsDirectoryMask;
        if (found.stx_attributes & STATX_ATTR_IMMUTABLE)
            info->nodeFlags |= kFSNodeLockedMask;
        // The name has a first character here, since `statx` has already failed for an empty path.
        if (ref.name().front() == '.')
            info->finderFlags |= kIsInvisible;
        if (isLink)
            info->finderFlags |= kIsAlias;
        // Not every file system records when a file was created, so the modification date stands
        // in.
        const bool hasBirth = found.stx_mask & STATX_BTIME;
        info->createDate = ToUTCDateTime(hasBirth ? found.stx_btime : found.stx_mtime);
        info->contentModDate = ToUTCDateTime(found.stx_mtime);
        info->accessDate = ToUTCDateTime(found.stx_atime);
        if (!isDirectory) {
            info->dataLogicalSize = found.stx_size;
            ReadSignatures(ref, *info);
        }
    }
    if (parent)
        *parent = isVolumeRoot ? ref : FSRef{ std::string(Folder(ref.path)) };
    return noErr;
}

OSErr FSSetCatalogInfo(const FSRef& ref, const FSCatalogInfo& info)
{
    uint8_t stored[8];
    for (int i = 0; i < 4; ++i) {
        // Shifts by 24, 16, 8 and 0, so the highest byte comes first on every processor.
        stored[i] = uint8_t(info.fileType >> (24 - 8 * i));
        stored[4 + i] = uint8_t(info.fileCreator >> (24 - 8 * i));
    }
    // These are only labels, so a file system that can't store them isn't an error.
    const bool isMissing
        = setxattr(ref.path.c_str(), kSignatures, stored, sizeof stored, 0) != 0 && errno == ENOENT;
    return isMissing ? fnfErr : noErr;
}

OSErr FSCompareFSRefs(const FSRef& one, const FSRef& other)
{
    struct stat first, second;
    if (stat(one.path.c_str(), &first) != 0 || stat(other.path.c_str(), &second) != 0)
        return StatusForErrno(errno);
    // Inode numbers are only unique within one device. As links were followed, a link is equal to
    // its target.
    const bool isSame = first.st_dev == second.st_dev && first.st_ino == second.st_ino;
    return isSame ? noErr : errFSRefsDifferent;
}

OSErr FSMakeFSRef(const FSRef& folder, std::string_view name, FSRef* ref)
{
    std::string path;
    const OSErr status = PathInside(folder, name, path);
    // Unlike `FSCreateFile`, this requires that the object already exists.
    return status == noErr ? MakeRef(std::move(path), ref) : status;
}

OSErr FSCreateFile(const FSRef& folder, std::string_view name, FSRef* file, uint32_t mode)
{
    std::string path;
    const OSErr status = PathInside(folder, name, path);
    if (status != noErr)
        return status;
    // `O_EXCL` checks for the name and creates the file in one step, so no other program can get
    // in between. The process's umask can take rights away from `mode`.
    const int created = open(path.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_NOFOLLOW | O_CLOEXEC, mode);
    if (created < 0)
        return StatusForErrno(errno);
    close(created);
    if (file)
        file->path = std::move(path);
    return noErr;
}

OSErr FSCreateDirectory(const FSRef& folder, std::string_view name, FSRef* created)
{
    std::string path;
    const OSErr status = PathInside(folder, name, path);
    if (status != noErr)
        return status;
    if (mkdir(path.c_str(), 0777) != 0)
        return StatusForErrno(errno);
    if (created)
        created->path = std::move(path);
    return noErr;
}

bool FSIsLink(const FSRef& ref)
{
    struct stat info;
    return lstat(ref.path.c_str(), &info) == 0 && S_ISLNK(info.st_mode);
}

OSErr FSCopyLink(const FSRef& link, const FSRef& folder, std::string_view name, FSRef* copy)
{
    std::string path;
    const OSErr status = PathInside(folder, name, path);
    if (status != noErr)
        return status;
    // The target's text is copied as it is, so a relative one is then followed from the new
    // folder.
    const std::string target = ReadLink(link.path);
    if (target.empty() || symlink(target.c_str(), path.c_str()) != 0)
        return StatusForErrno(errno);
    copy->path = std::move(path);
    return noErr;
}

OSErr FSDeleteObject(const FSRef& ref)
{
    // Only removes a folder if it is empty, and never follows links.
    return std::remove(ref.path.c_str()) == 0 ? noErr : StatusForErrno(errno);
}

OSErr FSMakeTargetRef(const FSRef& folder, std::string_view name, FSRef* target)
{
    std::string path;
    OSErr status = PathInside(folder, name, path);
    // Only the system knows which links can be followed: in shared folders, it rejects those of some users.
    if (status == noErr)
        status = FindWritable(path);
    // Nothing could be opened, so the name is either unused or a dangling link. `FindWritable`
    // hasn't changed the path in this case.
    if (status == fnfErr)
        status = FollowToNothing(path);
    if (status == noErr)
        target->path = std::move(path);
    return status;
}

OSErr FSCopyPermissions(const FSRef& from, const FSRef& to)
{
    struct stat info;
    if (stat(from.path.c_str(), &info) != 0
        || !SetPermissions(to.path, AccessListOf(from.path), info.st_mode))
        return StatusForErrno(errno);
    return noErr;
}

OSErr FSReplaceObject(const FSRef& written, std::string_view name, FSRef* replaced)
{
    if (!IsName(name))
        return bdNamErr;
    // The new name is in the folder of the written file, so renaming stays within one directory.
    std::string path = Join(std::string(Folder(written.path)), name);
    struct stat old;
    // Attributes are only taken over between files. If the new object is a link, the calls below
    // would follow it and change its target instead.
    if (lstat(path.c_str(), &old) == 0 && S_ISREG(old.st_mode) && !FSIsLink(written)) {
        // Only root can give the file to another owner, but members of a group can give it to the group.
        const bool keepsGroup = chown(written.path.c_str(), old.st_uid, old.st_gid) == 0
            || chown(written.path.c_str(), uid_t(-1), old.st_gid) == 0;
        std::string list = AccessListOf(path);
        // The new file then belongs to another group, which must not inherit the rights meant for
        // the old one.
        if (!keepsGroup)
            LimitGroup(list, old.st_mode);
        // Done after the change of group and before the rename, so the final name doesn't appear
        // with the new file's initial rights.
        SetPermissions(written.path, list, old.st_mode);
        CopySignatures(path, written.path);
    }
    if (std::rename(written.path.c_str(), path.c_str()) != 0)
        return StatusForErrno(errno);
    if (replaced)
        replaced->path = std::move(path);
    return noErr;
}

OSErr FSOpenIterator(const FSRef& folder, FSIterator* iterator)
{
    std::string path;
    const OSErr status = Resolve(folder.path, path);
    if (status != noErr)
        return status;
    DIR* const directory = opendir(path.c_str());
    if (!directory)
        return StatusForErrno(errno);
    *iterator = new FSIteratorRecord{ directory, std::move(path), {} };
    // Reads the first item now. An empty folder still opens, and the first bulk call then reports
    // the end. After an error, the iterator is already freed and must not be used or closed.
    const OSErr readStatus = ReadAhead(**iterator);
    if (readStatus != noErr)
        FSCloseIterator(*iterator);
    return readStatus;
}

OSErr FSGetCatalogInfoBulk(FSIterator iterator, size_t maximum, std::vector<FSRef>& refs)
{
    for (size_t count = 0; count < maximum && !iterator->next.empty(); ++count) {
        // Added before reading on, so this item is delivered even if the next read fails.
        refs.push_back({ Join(iterator->folder, iterator->next) });
        const OSErr status = ReadAhead(*iterator);
        if (status != noErr)
            return status;
    }
    // With three items and a maximum of 2, the first call returns two and `noErr`, the second one
    // item and `errFSNoMoreItems`.
    return iterator->next.empty() ? errFSNoMoreItems : noErr;
}

OSErr FSCloseIterator(FSIterator iterator)
{
    closedir(iterator->directory);
    delete iterator;
    return noErr;
}

} // namespace platform
