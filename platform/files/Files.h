#pragma once

#include "platform/Status.h"

#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

/// Names an object on disk by its absolute path, in raw bytes. The folders on the way are resolved, the
/// last name is kept as it is: a link stands for what it leads to, but is itself deleted, renamed and
/// replaced. An empty reference names nothing, and every call with it fails.
struct FSRef {
    /// The last name of the path; "/" for the root.
    std::string_view name() const;

    std::string path;
};

enum : uint16_t {
    kFSNodeLockedMask = 0x0001,
    kFSNodeIsDirectoryMask = 0x0010,
    // Of the Finder
    kIsInvisible = 0x4000,
    kIsAlias = 0x8000,
};

/// Seconds since 1904-01-01 00:00 UTC in the upper 48 bits, 1/65536 seconds in the lower 16.
using UTCDateTime = uint64_t;

UTCDateTime GetUTCDateTime();

struct FSCatalogInfo {
    uint16_t nodeFlags = 0;
    /// The entry is where its volume begins; it is its own parent.
    bool isVolumeRoot = false;
    UTCDateTime createDate = 0;
    UTCDateTime contentModDate = 0;
    UTCDateTime accessDate = 0;
    uint64_t dataLogicalSize = 0;
    uint16_t finderFlags = 0;
    // 0 where none was ever set
    uint32_t fileType = 0;
    uint32_t fileCreator = 0;
};

/// Resolves a path to something that exists.
OSErr FSPathMakeRef(const std::string& path, FSRef* ref, bool* isDirectory = nullptr);
/// Writes the path with a zero byte behind it, if the object exists and the path fits.
OSErr FSRefMakePath(const FSRef& ref, char* path, size_t capacity);
/// The same as a URL; empty when there is no such object.
std::string CFURLCreateFromFSRef(const FSRef& ref);

/// Any of the results may be null.
OSErr FSGetCatalogInfo(const FSRef& ref, FSCatalogInfo* info, FSRef* parent = nullptr);
/// Sets the file's type and creator. A file system that can't keep them is no error.
OSErr FSSetCatalogInfo(const FSRef& ref, const FSCatalogInfo& info);

/// 0 when both lead to the same object.
OSErr FSCompareFSRefs(const FSRef& one, const FSRef& other);

// Names inside a folder, as raw bytes or in UTF-16. Empty ones, ".", ".." and those with a slash or a
// zero are refused (-37).
OSErr FSMakeFSRef(const FSRef& folder, std::string_view name, FSRef* ref);
OSErr FSMakeFSRefUnicode(const FSRef& folder, std::u16string_view name, FSRef* ref);

constexpr uint32_t kPublicFile = 0666;
constexpr uint32_t kPrivateFile = 0600;

/// Makes an empty file. A name that exists is refused, also when it is a link that leads nowhere.
OSErr FSCreateFile(const FSRef& folder, std::string_view name, FSRef* file, uint32_t mode = kPublicFile);
OSErr FSCreateFileUnicode(const FSRef& folder, std::u16string_view name, FSRef* file);
OSErr FSCreateDirectory(const FSRef& folder, std::string_view name, FSRef* created);
OSErr FSCreateDirectoryUnicode(const FSRef& folder, std::u16string_view name, FSRef* created);

/// Whether it is a link, be it one that leads nowhere.
bool FSIsLink(const FSRef& ref);
/// Makes a link that leads where another one does.
OSErr FSCopyLink(const FSRef& link, const FSRef& folder, std::string_view name, FSRef* copy);

/// Deletes a file, a link or an empty folder.
OSErr FSDeleteObject(const FSRef& ref);

// To replace a file, write a new one beside the old one's target, and then give it that name.

/// The file that writing under a name would reach: behind links, even behind one that leads nowhere yet. It
/// need not exist. One that the user may not write is refused as it would be for writing (-5000), and so is
/// what isn't a plain file.
OSErr FSMakeTargetRef(const FSRef& folder, std::string_view name, FSRef* target);
/// Gives a new object the name of an old one beside it, in one step. A file takes the old one's owner where
/// that is allowed, its permissions, type and creator. An old one need not exist.
OSErr FSReplaceObject(const FSRef& written, std::string_view name, FSRef* replaced = nullptr);

/// Gives a file the permissions of another one.
OSErr FSCopyPermissions(const FSRef& from, const FSRef& to);

/// Lists a folder, without "." and "..", in the order of the file system.
struct FSIteratorRecord;
using FSIterator = FSIteratorRecord*;

OSErr FSOpenIterator(const FSRef& folder, FSIterator* iterator);
/// Appends the next objects, up to `maximum`. The status -1417 comes together with the last ones.
OSErr FSGetCatalogInfoBulk(FSIterator iterator, size_t maximum, std::vector<FSRef>& refs);
OSErr FSCloseIterator(FSIterator iterator);

} // namespace platform
