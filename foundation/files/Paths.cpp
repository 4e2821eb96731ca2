#include "foundation/files/Paths.h"

#include "foundation/CException.h"

#include "platform/files/Aliases.h"
#include "platform/files/LaunchServices.h"

#include <limits>
#include <string>

namespace Teskar {

namespace {

bool ResolvePath(const std::string& path, CVolEntry& entry)
{
    platform::FSRef ref;
    if (platform::FSPathMakeRef(path, &ref) != platform::noErr)
        return false;
    entry = CVolEntry(ref);
    return true;
}

template <typename Kind> bool ResolvePath(const std::string& path, Kind& object)
{
    CVolEntry entry;
    if (!ResolvePath(path, entry) || !Kind(entry.Ref()).IsValid())
        return false;
    object = Kind(entry.Ref());
    return true;
}

/// Finds the object with that name, or creates it.
template <typename Kind>
bool Make(const CDirectory& directory, const CEntryName& name, Kind& made, EMissing missing)
{
    try {
        made = Kind(directory, name, missing);
        return true;
    } catch (const CException&) {
        return false;
    }
}

bool Split(std::string path, char splitter, CDirectory& directory, std::string& name, EMissing missing)
{
    if (path.ends_with(splitter))
        path.pop_back();
    const size_t end = path.rfind(splitter);
    if (end == std::string::npos) {
        // A path without a folder refers to something on a volume.
        CVolEntry entry;
        if (path.empty() || !ResolvePath(path, entry))
            return false;
        directory = CDirectory(entry, std::numeric_limits<uint32_t>::max());
        name.clear();
        return true;
    }
    if (end + 1 == path.size())
        return false;
    name = path.substr(end + 1);
    path.resize(end);
    if (path.empty())
        path = "/";
    if (ResolvePath(path, directory))
        return true;
    CDirectory parent;
    std::string last;
    return missing == EMissing::IsCreated && Split(path, splitter, parent, last, missing)
        && Make(parent, CLiteralName(last), directory, missing);
}

char SplitterOf(const std::string& path)
{
    return path.find('/') != std::string::npos ? '/' : ':';
}

template <typename Kind> bool ResolveOrMake(const CString& text, Kind& object, EMissing missing)
{
    const std::string path = Localized(text);
    if (ResolvePath(path, object))
        return true;
    CDirectory directory;
    std::string name;
    return missing == EMissing::IsCreated && Split(path, SplitterOf(path), directory, name, missing)
        && Make(directory, CLiteralName(name), object, missing);
}

} // namespace

bool PathToEntry(const CString& path, CVolEntry& entry)
{
    return ResolvePath(Localized(path), entry);
}

bool PathIsValid(const CString& path)
{
    return EntryFromPath(path).IsValid();
}

bool PathIsDirectory(const CString& path)
{
    return EntryFromPath(path).IsDirectory();
}

bool PathIsFile(const CString& path)
{
    return EntryFromPath(path).IsFile();
}

bool PathToDirectory(const CString& path, CDirectory& directory, EMissing missing)
{
    return ResolveOrMake(path, directory, missing);
}

bool PathToFile(const CString& path, CFile& file, EMissing missing)
{
    return ResolveOrMake(path, file, missing);
}

CVolEntry EntryFromPath(const CString& path)
{
    CVolEntry entry;
    PathToEntry(path, entry);
    return entry;
}

CDirectory DirectoryFromPath(const CString& path, EMissing missing)
{
    CDirectory directory;
    PathToDirectory(path, directory, missing);
    return directory;
}

CFile FileFromPath(const CString& path, EMissing missing)
{
    CFile file;
    PathToFile(path, file, missing);
    return file;
}

bool PathToDirectoryAndName(const CString& text, CDirectory& directory, CString& name, EMissing missing)
{
    const std::string path = Localized(text);
    std::string last;
    const bool isThere = Split(path, SplitterOf(path), directory, last, missing);
    if (isThere || !last.empty())
        name.AssignUTF8(last);
    return isThere;
}

bool DirectoryExists(const CDirectory& directory, const CEntryName& name)
{
    CDirectory found;
    return MakeDirectory(directory, name, found, EMissing::Fails);
}

bool FileExists(const CDirectory& directory, const CEntryName& name)
{
    CFile found;
    return MakeFile(directory, name, found, EMissing::Fails);
}

bool MakeDirectory(const CDirectory& directory, const CEntryName& name, CDirectory& made, EMissing missing)
{
    return Make(directory, name, made, missing);
}

bool MakeFile(const CDirectory& directory, const CEntryName& name, CFile& made, EMissing missing)
{
    return Make(directory, name, made, missing);
}

CDirectory CastEntryToDirectory(const CVolEntry& entry)
{
    return entry.IsDirectory() ? CDirectory(entry.Ref()) : CDirectory();
}

CFile CastEntryToFile(const CVolEntry& entry)
{
    return entry.IsFile() ? CFile(entry.Ref()) : CFile();
}

CString EntryToURL(const CVolEntry& entry)
{
    return CString().AssignUTF8(platform::CFURLCreateFromFSRef(entry.Ref()));
}

uint64_t CurrentFileTime()
{
    return platform::GetUTCDateTime();
}

bool IsAlias(const CFile& file)
{
    platform::FSCatalogInfo info;
    return platform::FSGetCatalogInfo(file.Ref(), &info) == platform::noErr
        && (info.finderFlags & platform::kIsAlias) != 0;
}

bool ResolveAlias(const CFile& file, CVolEntry& target)
{
    platform::FSRef ref;
    if (!IsAlias(file) || platform::FSResolveAliasFile(file.Ref(), &ref) != platform::noErr)
        return false;
    target = CVolEntry(ref);
    return true;
}

void OpenFileWithApplication(const CVolEntry& document, const CVolEntry& application)
{
    if (document.IsValid() && application.IsValid())
        platform::LSOpenFromRefSpec(document.Ref(), application.Ref());
}

void OpenURL(const CString& url)
{
    platform::LSOpenCFURLRef(Localized(url));
}

} // namespace Teskar
