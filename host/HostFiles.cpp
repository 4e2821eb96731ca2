/*
 * Helpers for files and paths, partly answered by the host's suites and partly by the platform's
 * file functions. Temporary paths combine the host's folder with a name from mktemp. Queries turn
 * a UTF-16 path into bytes, look it up and throw on system errors; GetTKGFilenames builds on them
 * to filter a folder. BrowseHelpFile derives the help page from the location of the module.
 */
#include "host/HostFiles.h"

#include "foundation/CException.h"
#include "foundation/files/CDirectory.h"
#include "host/Suites.h"
#include "platform/files/Files.h"

#include <algorithm>
#include <random>

namespace Project {

namespace {

constexpr std::string_view kPlaceholder = "XXXXXX";

constexpr int kMaximumTries = 100;
/// From the module up to the folder that contains the help.
constexpr int kLevelsToHelp = 3;

// Pads with zeros, so 42 becomes 000042. The upper limit of 999999 matters: a longer number would
// make the subtraction wrap around.
std::string SixDigits()
{
    static std::random_device random;
    const std::string digits = std::to_string(std::uniform_int_distribution(0, 999999)(random));
    return std::string(kPlaceholder.size() - digits.size(), '0') + digits;
}

// Any error counts as not existing, unlike in FileExists, which throws for errors other than a
// missing file.
bool Exists(const std::string& path)
{
    platform::FSRef ref;
    return platform::FSPathMakeRef(path, &ref) == platform::noErr;
}

// Only a pointer is passed on, so a null character inside the path ends it.
std::string ToBytes(const std::u16string& path)
{
    return std::string(Teskar::CString().AssignUTF16(path.c_str()).View());
}

platform::FSRef FindFile(const std::string& path)
{
    platform::FSRef ref;
    Teskar::RSThrow(platform::FSPathMakeRef(path, &ref));
    return ref;
}

platform::FSCatalogInfo InfoOf(const std::u16string& path)
{
    platform::FSCatalogInfo info;
    Teskar::RSThrow(platform::FSGetCatalogInfo(FindFile(ToBytes(path)), &info));
    return info;
}

// Changes only the letters a to z; accented letters stay as they are and must match exactly.
char16_t Uppercase(char16_t letter)
{
    return letter >= 'a' && letter <= 'z' ? char16_t(letter - 'a' + 'A') : letter;
}

} // namespace

int64_t GetTempFileSpaceAvailable()
{
    return AskHost<int64_t>(sGetFileList->getTemporarySpace);
}

std::string GetTempFilePath(const std::string& nameTemplate)
{
    const std::string folder = AskHost<host::FileSpecification>(sGetFileList->getTemporaryFolder).path;
    std::string path = folder + (folder.ends_with('/') ? "" : "/") + nameTemplate;
    // An empty folder would put the file at the root of the file system, so it is treated as an
    // error.
    if (folder.empty() || !mktemp(path))
        throw Teskar::CSystemError(platform::bdNamErr);
    return path;
}

bool mktemp(std::string& path)
{
    // Without a slash, rfind returns npos, and adding 1 wraps to 0, so the search covers the whole
    // path. GetFilenameFromPath relies on the same.
    const size_t start = path.find(kPlaceholder, path.rfind('/') + 1);
    if (start == std::string::npos)
        return false;
    for (int tries = 0; tries < kMaximumTries; ++tries) {
        // The start stays fixed, so each try overwrites the digits of the previous one. After a
        // failure the path holds the last name tried.
        path.replace(start, std::string::npos, SixDigits());
        if (!Exists(path))
            return true;
    }
    return false;
}

std::u16string GetFilenameFromPath(const std::u16string& path)
{
    return path.substr(path.rfind(u'/') + 1);
}

std::u16string AddPath(const std::u16string& folder, const std::u16string& name)
{
    // An empty folder adds no slash, so a relative name doesn't turn into an absolute path.
    return folder + (folder.empty() || folder.ends_with(u'/') ? u"" : u"/") + name;
}

std::string YHPlatformSpecToFileName(const host::FileSpecification& file, bool keepExtension)
{
    const std::string path = file.path;
    const std::string name = path.substr(path.rfind('/') + 1);
    // Only the last extension goes: a.tar.gz becomes a.tar. Without a dot, npos keeps the whole
    // name.
    return keepExtension ? name : name.substr(0, name.rfind('.'));
}

bool StringToSpec(host::FileSpecification& file, const std::string& path)
{
    if (path.empty())
        return true;
    platform::FSRef ref;
    // Going through a reference both checks that the file exists and stores the path as the system
    // reports it.
    return platform::FSPathMakeRef(path, &ref) == platform::noErr
        && platform::FSRefMakePath(ref, file.path, sizeof file.path) == platform::noErr;
}

bool FileExists(const std::u16string& path)
{
    platform::FSRef ref;
    const platform::OSErr status = platform::FSPathMakeRef(ToBytes(path), &ref);
    if (status != platform::fnfErr)
        Teskar::RSThrow(status);
    return status == platform::noErr;
}

bool IsDirectory(const std::u16string& path)
{
    return (InfoOf(path).nodeFlags & platform::kFSNodeIsDirectoryMask) != 0;
}

bool CheckOSFileType(const std::u16string& path, std::string_view suffix, uint32_t type)
{
    // A matching type is enough, whatever the name. The suffix is tried only after that, and must
    // include its dot.
    if (InfoOf(path).fileType == type)
        return true;
    // The dot may belong to a folder, as in /a.b/c. The text compared is then .b/c, which can't
    // match a suffix without a slash.
    const size_t dot = path.rfind(u'.');
    return dot != std::u16string::npos
        && std::ranges::equal(std::u16string_view(path).substr(dot), suffix, {}, Uppercase, Uppercase);
}

std::vector<std::u16string> GetFileList(const std::u16string& folder)
{
    std::vector<std::u16string> paths;
    for (const Teskar::CVolEntry& entry : Teskar::CDirectory(FindFile(ToBytes(folder))).GetChildren())
        paths.push_back(AddPath(folder, entry.Name().AsUTF16()));
    return paths;
}

std::vector<std::u16string> GetTKGFilenames(const std::u16string& folder)
{
    std::vector<std::u16string> paths = GetFileList(folder);
    // Each entry is looked up in the file system, so a single inaccessible one makes the whole
    // call throw.
    std::erase_if(paths, [](const std::u16string& path) { return !CheckOSFileType(path, ".tkg", 'VlMp'); });
    return paths;
}

void BrowseHelpFile(void* pluginReference, const std::string& helpFile)
{
    std::string path = AskHost<host::FileSpecification>(sYHPlugins->getPluginFile, pluginReference).path;
    // Each round removes the last component: /P/X.plugin/Contents/MacOS/X ends as /P/X.plugin. The
    // loop stops early once nothing is left.
    for (int level = 0; level < kLevelsToHelp && !path.empty(); ++level)
        path.resize(path.rfind('/'));
    std::string page = helpFile;
    std::ranges::replace(page, ':', '/');
    // FindFile throws if the page doesn't exist, so the host is asked to open only pages that were
    // found.
    CallHost(sGetFileList->openURL, platform::CFURLCreateFromFSRef(FindFile(path + '/' + page)).c_str());
}

} // namespace Project
