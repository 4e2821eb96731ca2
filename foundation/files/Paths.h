#pragma once

#include "foundation/files/CFile.h"

#include <cstdint>

namespace Teskar {

// Paths and names can be keys of localised texts. If something can't be resolved, these functions return
// false or an empty object; they don't throw. A missing file or folder is only created, and a path only
// split, if the path contains a slash: "./name" for something in the current folder.

bool PathToEntry(const CString& path, CVolEntry& entry);
bool PathIsValid(const CString& path);
bool PathIsDirectory(const CString& path);
bool PathIsFile(const CString& path);

/// With `IsCreated`, missing folders in the path are created as well.
bool PathToDirectory(const CString& path, CDirectory& directory, EMissing missing);
bool PathToFile(const CString& path, CFile& file, EMissing missing);
CVolEntry EntryFromPath(const CString& path);
CDirectory DirectoryFromPath(const CString& path, EMissing missing);
CFile FileFromPath(const CString& path, EMissing missing);

/// Splits a path into the folder and the last component.
bool PathToDirectoryAndName(const CString& path, CDirectory& directory, CString& name, EMissing missing);

bool DirectoryExists(const CDirectory& directory, const CEntryName& name);
bool FileExists(const CDirectory& directory, const CEntryName& name);
/// Fails if there is already an object of the other kind.
bool MakeDirectory(const CDirectory& directory, const CEntryName& name, CDirectory& made, EMissing missing);
bool MakeFile(const CDirectory& directory, const CEntryName& name, CFile& made, EMissing missing);

/// Empty if the entry is of the other kind.
CDirectory CastEntryToDirectory(const CVolEntry& entry);
CFile CastEntryToFile(const CVolEntry& entry);

CString EntryToURL(const CVolEntry& entry);
/// The current time, in the format of file times.
uint64_t CurrentFileTime();

bool IsAlias(const CFile& file);
/// Follows a link, and any further links, to its target.
bool ResolveAlias(const CFile& file, CVolEntry& target);

void OpenFileWithApplication(const CVolEntry& document, const CVolEntry& application);
void OpenURL(const CString& url);

/// Copies an entry under its own name or a new one. Folders are copied with their contents, and merged into
/// existing ones. An existing file is kept until the copy is complete, or permanently if it isn't to be
/// replaced, in which case an empty entry is returned. Nothing can be copied onto or into itself.
enum class EExisting { Stays, IsReplaced };
CVolEntry DuplicateEntry(
    const CVolEntry& source, const CDirectory& into, EExisting existing, const CString& newName = {});
void CopyDirectoryContents(const CDirectory& from, const CDirectory& into);

} // namespace Teskar
