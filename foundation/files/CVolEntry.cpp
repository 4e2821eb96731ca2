/*
 * Answers questions about a file system object by querying its FSRef anew each time. Names and
 * paths are cleaned up by ShownName, so these texts can differ from the bytes on the disk;
 * deleting, comparing and revealing use the reference itself. The ways up to a parent that are
 * written out here share GoToParent, which stops at the volume's root. CVolEntryInfo collects its
 * fields from a single query instead of one for each.
 */
#include "foundation/files/CVolEntry.h"

#include "foundation/CException.h"
#include "foundation/files/CDirectory.h"
#include "foundation/text/UTF8.h"
#include "platform/files/LaunchServices.h"

#include <algorithm>

namespace Teskar {

namespace {

/// The last dot that isn't the first character, or the end.
size_t ExtensionStart(std::string_view name)
{
    // "a.tar.gz" gives 5, ".profile" gives 8 and "readme" gives 6; the last two are the lengths of
    // the names, meaning no extension.
    const size_t dot = name.rfind('.');
    return dot == std::string_view::npos || dot == 0 ? name.size() : dot;
}

bool GetInfo(const platform::FSRef& ref, platform::FSCatalogInfo& info)
{
    return platform::FSGetCatalogInfo(ref, &info) == 0;
}

bool IsFolder(const platform::FSCatalogInfo& info)
{
    return (info.nodeFlags & platform::kFSNodeIsDirectoryMask) != 0;
}

/// Goes up one folder. Returns false at a volume's root.
bool GoToParent(platform::FSRef& ref)
{
    platform::FSCatalogInfo info;
    platform::FSRef parent;
    RSThrow(platform::FSGetCatalogInfo(ref, &info, &parent));
    // The reference is left unchanged here, which GetParent relies on.
    if (info.isVolumeRoot)
        return false;
    ref = parent;
    return true;
}

/// The length of the first character, or 0 if the bytes aren't UTF-8.
size_t CharacterLength(std::string_view bytes)
{
    const auto first = uint8_t(bytes[0]);
    // Bytes from 0x80 to 0xC1 and above 0xF4 can't start a character. The text must not be empty,
    // since its first byte is read unconditionally.
    const size_t length = first < 0x80 ? 1 : first >= 0xC2 && first <= 0xF4 ? SizeUTF8Char(&first) : 0;
    // The text ends in the middle of a character.
    if (length > bytes.size())
        return 0;
    const auto isRest = [](char byte) { return (uint8_t(byte) & 0xC0) == 0x80; };
    // With a length of 0, the maximum makes the range empty instead of letting it end before it
    // begins.
    return std::all_of(bytes.begin() + 1, bytes.begin() + std::max<size_t>(length, 1), isRest) ? length : 0;
}

/// A name for display. Names in the file system can contain any bytes.
CString ShownName(std::string_view name)
{
    std::string shown;
    while (!name.empty()) {
        const size_t length = CharacterLength(name);
        // Each invalid byte becomes one question mark and the next byte is tried as a new start:
        // 'a', 0xFF, 'b' is shown as "a?b".
        shown += length ? name.substr(0, length) : "?";
        name.remove_prefix(std::max<size_t>(length, 1));
    }
    return CString().AssignUTF8(shown);
}

} // namespace

CVolEntry::CVolEntry(const CString& path)
{
    RSThrow(platform::FSPathMakeRef(Localized(path), &fRef));
}

CVolEntry::CVolEntry(const CDirectory& directory, const CEntryName& name)
{
    RSThrow(platform::FSMakeFSRef(directory.Ref(), name.bytes, &fRef));
}

bool CVolEntry::Equals(const CVolEntry& other) const
{
    return platform::FSCompareFSRefs(fRef, other.fRef) == 0;
}

bool CVolEntry::IsValid() const
{
    platform::FSCatalogInfo info;
    return GetInfo(fRef, info);
}

bool CVolEntry::IsFile() const
{
    platform::FSCatalogInfo info;
    return GetInfo(fRef, info) && !IsFolder(info);
}

bool CVolEntry::IsDirectory() const
{
    platform::FSCatalogInfo info;
    return GetInfo(fRef, info) && IsFolder(info);
}

CString CVolEntry::Path() const
{
    // The qualified call uses the plain check on the file system, even if a derived class
    // overrides IsValid.
    return CVolEntry::IsValid() ? ShownName(fRef.path) : CString();
}

CString CVolEntry::Name() const
{
    return CVolEntry::IsValid() ? ShownName(fRef.name()) : CString();
}

CString CVolEntry::NameBase() const
{
    const CString name = Name();
    return CString().AssignUTF8(name.View().substr(0, ExtensionStart(name.View())));
}

CString CVolEntry::NameExtension() const
{
    const CString name = Name();
    const size_t dot = ExtensionStart(name.View());
    // An offset equal to the length means that there is no extension, and dot + 1 would then lie
    // beyond the end.
    return dot == name.Bytes() ? CString() : CString().AssignUTF8(name.View().substr(dot + 1));
}

uint32_t CVolEntry::GetExtension() const
{
    const CString extension = NameExtension();
    // A longer extension gives 0 instead of being cut, so "jpeg2" isn't mistaken for "jpeg".
    if (extension.Count() > 4)
        return 0;
    uint32_t code = 0;
    for (CStrPos pos = extension.First(); pos.NotEnd(); pos.Increment()) {
        const char32_t character = pos.Character();
        // Other characters leave a zero byte in their place. Unused places are zero as well: "txt"
        // gives 0x74787400, where CFileType::StringToExt would fill in a blank.
        // CFileType::EqualExtensions treats both alike.
        if (character >= 32 && character <= 126)
            code |= character << (24 - 8 * pos.Index());
    }
    return code;
}

CString CVolEntry::DisplayPath() const
{
    CString path = Path();
    // The slash marks folders, and a root that already ends with one doesn't get a second.
    if (path.NotEmpty() && IsDirectory() && !path.View().ends_with('/'))
        path.Append(U'/');
    return path;
}

CDirectory CVolEntry::Parent() const
{
    return CDirectory(*this, 1);
}

bool CVolEntry::GetParent(CDirectory& parent) const
{
    platform::FSRef ref = fRef;
    const bool hasParent = GoToParent(ref);
    // At a volume's root, the reference is still the entry's own, so the root is returned as its
    // own parent.
    parent = CDirectory(ref);
    return hasParent;
}

uint32_t CVolEntry::ParentCount() const
{
    uint32_t count = 0;
    // A volume's root has 0 parents, and an entry directly inside it has 1.
    for (platform::FSRef ref = fRef; GoToParent(ref);)
        ++count;
    return count;
}

uint64_t CVolEntry::GetCreateTime() const
{
    platform::FSCatalogInfo info;
    return GetInfo(fRef, info) ? info.createDate : 0;
}

uint64_t CVolEntry::GetModifyTime() const
{
    platform::FSCatalogInfo info;
    return GetInfo(fRef, info) ? info.contentModDate : 0;
}

uint64_t CVolEntry::GetAccessTime() const
{
    platform::FSCatalogInfo info;
    return GetInfo(fRef, info) ? info.accessDate : 0;
}

void CVolEntry::Reveal() const
{
    platform::RevealInFileBrowser(fRef);
}

void CVolEntry::Delete()
{
    // A link to a folder must not go to the recursive deletion, or the contents of its target
    // could be lost. It is removed as a single object, like a file. If the query fails,
    // UnsafeDelete reports the error.
    if (platform::FSCatalogInfo info;
        GetInfo(fRef, info) && IsFolder(info) && !(info.finderFlags & platform::kIsAlias))
        CDirectory(fRef).Delete();
    else
        UnsafeDelete();
}

void CVolEntry::UnsafeDelete()
{
    RSThrow(platform::FSDeleteObject(fRef));
}

CVolEntryInfo::CVolEntryInfo(const CVolEntry& entry)
{
    platform::FSCatalogInfo info;
    // The defaults in the declaration then remain, including isInvisible, which starts as true.
    if (!GetInfo(entry.Ref(), info))
        return;
    created = info.createDate;
    modified = info.contentModDate;
    accessed = info.accessDate;
    isDirectory = IsFolder(info);
    isLocked = (info.nodeFlags & platform::kFSNodeLockedMask) != 0;
    isInvisible = (info.finderFlags & platform::kIsInvisible) != 0;
    if (!isDirectory) {
        size = info.dataLogicalSize;
        type = info.fileType;
        creator = info.fileCreator;
    }
}

} // namespace Teskar
