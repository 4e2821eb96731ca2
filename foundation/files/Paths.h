#pragma once

#include "foundation/files/CFile.h"

#include <cstdint>

namespace Teskar {

// Paths and names may be keys of localised texts. What doesn't resolve is answered with false, or with an
// empty object, never with an exception.

bool PathToEntry(const CString& path, CVolEntry& entry);
bool PathIsValid(const CString& path);
bool PathIsDirectory(const CString& path);
bool PathIsFile(const CString& path);

/// With `IsCreated` these make the folders on the way too.
bool PathToDirectory(const CString& path, CDirectory& directory, EMissing missing);
bool PathToFile(const CString& path, CFile& file, EMissing missing);
CVolEntry EntryFromPath(const CString& path);
CDirectory DirectoryFromPath(const CString& path, EMissing missing);
CFile FileFromPath(const CString& path, EMissing missing);

/// Splits a path into the folder and the last name.
bool PathToDirectoryAndName(const CString& path, CDirectory& directory, CString& name, EMissing missing);

bool DirectoryExists(const CDirectory& directory, const CEntryName& name);
bool FileExists(const CDirectory& directory, const CEntryName& name);
/// An object of the other kind is in the way.
bool MakeDirectory(const CDirectory& directory, const CEntryName& name, CDirectory& made, EMissing missing);
bool MakeFile(const CDirectory& directory, const CEntryName& name, CFile& made, EMissing missing);

/// Empty when the entry is of the other kind.
CDirectory CastEntryToDirectory(const CVolEntry& entry);
CFile CastEntryToFile(const CVolEntry& entry);

CString EntryToURL(const CVolEntry& entry);
/// Now, in the form of the times of files.
uint64_t CurrentFileTime();

bool IsAlias(const CFile& file);
/// Follows a link, through further links, to what it leads to.
bool ResolveAlias(const CFile& file, CVolEntry& target);

void OpenFileWithApplication(const CVolEntry& document, const CVolEntry& application);
void OpenURL(const CString& url);

/// Copies an entry under its own name or a new one; a folder with all that is in it, into one that may exist.
/// An old file stays as it was until the copy is whole, and when `replace` is false it stays for good: the
/// answer is the empty entry then. Nothing can be copied onto or into itself.
enum class EExisting { Stays, IsReplaced };
CVolEntry DuplicateEntry(
    const CVolEntry& source, const CDirectory& into, EExisting existing, const CString& newName = {});
void CopyDirectoryContents(const CDirectory& from, const CDirectory& into);

} // namespace Teskar
