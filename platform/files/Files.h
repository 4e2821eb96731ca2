#pragma once

#include "platform/Status.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// An object on disk, identified by its absolute path as raw bytes. Links in the path are resolved, except
/// for the last name: a link represents its target, but deleting, renaming and replacing affect the link
/// itself. An empty reference refers to nothing, and every call with it fails.
struct FSRef {
    /// The last component of the path; "/" for the root.
    std::string_view name() const;

    std::string path;
};

enum : uint16_t {
    kFSNodeLockedMask = 0x0001,
    kFSNodeIsDirectoryMask = 0x0010,
    // Finder flags
    kIsInvisible = 0x4000,
    kIsAlias = 0x8000,
};

/// Seconds since 1904-01-01 00:00 UTC in the upper 48 bits, 1/65536 seconds in the lower 16.
using UTCDateTime = uint64_t;

UTCDateTime GetUTCDateTime();

struct FSCatalogInfo {
    uint16_t nodeFlags = 0;
    /// The entry is the root of its volume, and its own parent.
    bool isVolumeRoot = false;
    UTCDateTime createDate = 0;
    UTCDateTime contentModDate = 0;
    UTCDateTime accessDate = 0;
    uint64_t dataLogicalSize = 0;
    uint16_t finderFlags = 0;
    // 0 if never set
    uint32_t fileType = 0;
    uint32_t fileCreator = 0;
};

/// Creates a reference from a path, which must exist.
OSErr FSPathMakeRef(const std::string& path, FSRef* ref, bool* isDirectory = nullptr);
/// Writes the path and a terminating zero, if the object exists and the path fits.
OSErr FSRefMakePath(const FSRef& ref, char* path, size_t capacity);
/// The path as a URL; empty if there is no such object.
std::string CFURLCreateFromFSRef(const FSRef& ref);

/// `info` and `parent` can be null.
OSErr FSGetCatalogInfo(const FSRef& ref, FSCatalogInfo* info, FSRef* parent = nullptr);
/// Sets the file's type and creator. It isn't an error if the file system can't store them.
OSErr FSSetCatalogInfo(const FSRef& ref, const FSCatalogInfo& info);

/// Returns 0 if both refer to the same object.
OSErr FSCompareFSRefs(const FSRef& one, const FSRef& other);

// Names in a folder are raw bytes. Empty names, ".", ".." and names that contain a slash or a zero
// are rejected (-37).
OSErr FSMakeFSRef(const FSRef& folder, std::string_view name, FSRef* ref);

constexpr uint32_t kPublicFile = 0666;
constexpr uint32_t kPrivateFile = 0600;

/// Creates an empty file. Fails if the name exists, even if it is a dangling link.
OSErr FSCreateFile(const FSRef& folder, std::string_view name, FSRef* file, uint32_t mode = kPublicFile);
OSErr FSCreateDirectory(const FSRef& folder, std::string_view name, FSRef* created);

/// Whether it is a link, even a dangling one.
bool FSIsLink(const FSRef& ref);
/// Creates a link with the same target as another one.
OSErr FSCopyLink(const FSRef& link, const FSRef& folder, std::string_view name, FSRef* copy);

/// Deletes a file, a link or an empty folder.
OSErr FSDeleteObject(const FSRef& ref);

// To replace a file, write a new one next to its target, then give that the target's name with
// `FSReplaceObject`.

/// Follows links to find the file that would be written to under a name. The file doesn't have to exist yet.
/// Fails if the user isn't allowed to write to it (-5000), or if it isn't a regular file.
OSErr FSMakeTargetRef(const FSRef& folder, std::string_view name, FSRef* target);
/// Renames a new object, and atomically replaces any existing one with that name in its folder. A file gets
/// the old one's permissions, type and creator, and its owner if that is allowed.
OSErr FSReplaceObject(const FSRef& written, std::string_view name, FSRef* replaced = nullptr);

/// Copies a file's permissions to another file.
OSErr FSCopyPermissions(const FSRef& from, const FSRef& to);

/// Lists a folder, without "." and "..", in the order of the file system.
struct FSIteratorRecord;
using FSIterator = FSIteratorRecord*;

OSErr FSOpenIterator(const FSRef& folder, FSIterator* iterator);
/// Appends the next objects, up to `maximum`. Returns -1417 along with the last ones.
OSErr FSGetCatalogInfoBulk(FSIterator iterator, size_t maximum, std::vector<FSRef>& refs);
OSErr FSCloseIterator(FSIterator iterator);

} // namespace platform
