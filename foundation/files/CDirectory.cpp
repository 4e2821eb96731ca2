/*
 * Finds, creates, lists and deletes folders. Standard folders are looked up through a table
 * indexed by EDirectory, together with either a volume number or a domain. Constructors that take
 * a path or a parent and name check that the result really is a folder, and throw if it isn't.
 * Listing reads the entries in batches through FolderIterator, and deletion uses that list to
 * empty a folder before removing it.
 */
#include "foundation/files/CDirectory.h"

#include "foundation/CException.h"
#include "foundation/files/CFile.h"
#include "foundation/files/CVolume.h"
#include "platform/files/Folders.h"
#include "platform/files/Volumes.h"

#include <iterator>

namespace Teskar {

namespace {

// Entries requested per call; 200 entries need at least two calls.
constexpr size_t kBulkSize = 128;

struct Folder {
    uint32_t type;
    bool isMadeWhenMissing;
};

// The order must match the values of EDirectory, which are used as indexes. The type 'asup'
// appears twice because the user's and the local folder differ only in their domain, chosen by
// DomainOf.
constexpr Folder kFolders[] = {
    { 'root', false },
    { 'macs', false },
    { 'temp', true },
    { 'utmp', true },
    { 'flnt', true },
    { 'desk', true },
    { 'docs', false },
    // It may not exist yet in a new account.
    { 'pref', true },
    { 'ctrl', false },
    { 'extn', false },
    { 'font', false },
    { 'amnu', false },
    { 'strt', false },
    { 'shdf', false },
    { 'prnt', true },
    { 'trsh', true },
    { 'sprf', false },
    { 'sctl', false },
    { 'sdsk', true },
    { 'strs', true },
    { 'asup', true },
    { 'asup', true },
    { 'cach', true },
    { 'apps', false },
};

platform::FSRef FindFolder(int16_t volumeOrDomain, EDirectory kind)
{
    const auto index = size_t(kind);
    // A value outside the table, including a negative one, which becomes huge as size_t, falls
    // back to the root entry.
    const Folder& folder = kFolders[index < std::size(kFolders) ? index : 0];
    platform::FSRef ref;
    RSThrow(platform::FSFindFolder(volumeOrDomain, folder.type, folder.isMadeWhenMissing, &ref));
    return ref;
}

int16_t DomainOf(EDirectory kind)
{
    if (kind == EDirectory::UserApplicationSupport || kind == EDirectory::Caches)
        return platform::kUserDomain;
    return kind == EDirectory::LocalApplicationSupport ? platform::kLocalDomain
                                                       : platform::kOnAppropriateDisk;
}

/// Some kinds have no equivalent on a volume.
EDirectory OnVolume(EDirectory kind)
{
    // For these kinds the volume's root is used instead.
    return kind == EDirectory::Documents || kind == EDirectory::UserApplicationSupport
            || kind == EDirectory::LocalApplicationSupport
        ? EDirectory::Root
        : kind;
}

/// Iterates over the contents of a folder.
class FolderIterator {
public:
    explicit FolderIterator(const platform::FSRef& folder)
    {
        // If this throws, the destructor doesn't run, so no unopened iterator is closed.
        RSThrow(platform::FSOpenIterator(folder, &fIterator));
    }
    // A copy would close the same iterator a second time.
    FolderIterator(const FolderIterator&) = delete;
    ~FolderIterator() { platform::FSCloseIterator(fIterator); }

    /// Returns false with the last entries.
    bool Next(std::vector<platform::FSRef>& refs)
    {
        const platform::OSErr status = platform::FSGetCatalogInfoBulk(fIterator, kBulkSize, refs);
        // Running out of entries is the normal end, not an error; the final batch can still hold
        // entries.
        if (status != platform::errFSNoMoreItems)
            RSThrow(status);
        return status == 0;
    }

private:
    platform::FSIterator fIterator = nullptr;
};

void CheckIsDirectory(const CDirectory& directory)
{
    if (!directory.IsValid())
        throw CSystemError(platform::errFSNotAFolder);
}

} // namespace

CDirectory::CDirectory(const CString& path)
    : CVolEntry(path)
{
    CheckIsDirectory(*this);
}

CDirectory::CDirectory(const CVolume& volume)
{
    RSThrow(platform::FSGetVolumeInfo(volume.Number(), nullptr, nullptr, &fRef));
}

CDirectory::CDirectory(const CFile& file)
    : CDirectory(file, 1)
{
}

CDirectory::CDirectory(const CVolEntry& entry, uint32_t levels)
    : CVolEntry(entry)
{
    // Stops early when there is no parent left. With 0 levels the entry itself is kept.
    while (levels-- > 0 && GetParent(*this)) { }
}

CDirectory::CDirectory(const CDirectory& parent, const CEntryName& name, EMissing missing)
{
    // Looks the name up first and creates the folder only if that fails and the caller allows it.
    // With EMissing::Fails the status of the lookup is thrown.
    if (platform::OSErr status = platform::FSMakeFSRef(parent.Ref(), name.bytes, &fRef)) {
        if (missing == EMissing::IsCreated)
            status = platform::FSCreateDirectory(parent.Ref(), name.bytes, &fRef);
        // Another process may have created it in the meantime.
        if (status == platform::dupFNErr)
            status = platform::FSMakeFSRef(parent.Ref(), name.bytes, &fRef);
        RSThrow(status);
    }
    CheckIsDirectory(*this);
}

CDirectory::CDirectory(EDirectory kind)
    : CDirectory(FindFolder(DomainOf(kind), kind))
{
}

CDirectory::CDirectory(const CVolume& volume, EDirectory kind)
    : CDirectory(FindFolder(volume.Number(), OnVolume(kind)))
{
}

bool CDirectory::IsValid() const
{
    // Calls the base class explicitly, because this class's own IsDirectory returns true whatever
    // the reference points to.
    return CVolEntry::IsDirectory();
}

bool CDirectory::IsRoot() const
{
    CDirectory parent;
    return !GetParent(parent);
}

std::vector<CVolEntry> CDirectory::GetChildren() const
{
    if (!IsValid())
        return {};
    std::vector<platform::FSRef> refs;
    FolderIterator iterator(fRef);
    // The body is empty because Next does the work. All batches share one vector, so each call has
    // to add to it.
    while (iterator.Next(refs)) { }
    return std::vector<CVolEntry>(refs.begin(), refs.end());
}

void CDirectory::Delete()
{
    // Don't delete what a link points to.
    if (platform::FSIsLink(fRef)) {
        UnsafeDelete();
        return;
    }
    // The list is complete before the first deletion, so removing entries can't disturb the
    // iteration. An exception from a child ends the loop and leaves the folder and the remaining
    // children in place.
    for (CVolEntry& child : GetChildren())
        child.Delete();
    UnsafeDelete();
}

bool EntryExists(const CDirectory& directory, const CEntryName& name)
{
    platform::FSRef ref;
    // Obtaining a reference isn't enough; the entry must also be valid.
    return platform::FSMakeFSRef(directory.Ref(), name.bytes, &ref) == 0 && CVolEntry(ref).IsValid();
}

} // namespace Teskar
