/*
 * Provides the tables of functions through which the plug-in opens URLs, finds the temporary
 * folder and its free space, and converts paths. Results go into buffers or handles of the
 * plug-in's, and the returned status tells whether that worked. SetTemporaryFolder must be called
 * before the plug-in asks for the folder or its space, as both answers come from gTemporaryFolder.
 */
#include "editor/FileSuites.h"

#include "editor/DiskSpace.h"
#include "editor/HostMemory.h"
#include "platform/files/LaunchServices.h"

#include <QFile>
#include <QString>

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <string_view>

namespace editor {

namespace {

using host::Status;

std::string gTemporaryFolder;

Status Specify(const std::string& path, host::FileSpecification* file)
{
    // A path as long as the array is refused too, because the terminator needs the last byte.
    if (path.size() >= sizeof file->path)
        return host::kBadParameter;
    std::memcpy(file->path, path.c_str(), path.size() + 1);
    return host::kSuccess;
}

Status GetTemporarySpace(int64_t* bytes)
{
    try {
        *bytes = FreeSpace(gTemporaryFolder);
        return host::kSuccess;
    } catch (const std::filesystem::filesystem_error&) {
        // The plug-in gets a status instead of an exception if the folder can't be examined.
        return host::kFailed;
    }
}

/// Includes the terminator.
Status Copy(const QString& text, char16_t* units, int32_t capacity)
{
    // A text of 255 units needs a capacity of 256. Nothing is written if it doesn't fit.
    if (text.size() >= capacity)
        return host::kBadParameter;
    std::copy_n(reinterpret_cast<const char16_t*>(text.utf16()), text.size() + 1, units);
    return host::kSuccess;
}

// An alias contains the raw bytes of the path.

Status PathToAlias(const char16_t* path, host::Handle* alias)
{
    const QByteArray bytes = QFile::encodeName(QString::fromUtf16(path));
    *alias = NewHandle({ bytes.data(), size_t(bytes.size()) });
    return *alias ? host::kSuccess : host::kMemoryFull;
}

Status AliasToPath(host::Handle alias, char16_t* path, int32_t capacity)
{
    // The alias has no terminator, so its length comes from the handle.
    const std::span<const char> bytes = HandleBytes(alias);
    return Copy(QFile::decodeName(QByteArray(bytes.data(), qsizetype(bytes.size()))), path, capacity);
}

Status GetFileName(const char16_t* path, char16_t* name, int32_t capacity)
{
    // Takes what follows the last slash: "/a/b.jpg" gives "b.jpg", and a path without a slash is
    // returned whole.
    return Copy(QString::fromUtf16(path).section('/', -1), name, capacity);
}

/// The plug-in's folder is next to the editor's.
Status GetPluginFile(void*, host::FileSpecification* file)
{
    const auto program = std::filesystem::read_symlink("/proc/self/exe");
    return Specify(program.parent_path().parent_path() / "Lumifuse.plugin/Lumifuse.so", file);
}

} // namespace

void SetTemporaryFolder(const std::string& path)
{
    gTemporaryFolder = path;
}

const host::FileListSuite kFileListSuite{
    .unused = {},
    .openURL = [](const char* url) { return Status(platform::LSOpenCFURLRef(url)); },
    .unusedToo = {},
    .getTemporaryFolder = [](host::FileSpecification* folder) { return Specify(gTemporaryFolder, folder); },
    .getTemporarySpace = GetTemporarySpace,
};

const host::JorvaneSuite kJorvaneSuite{
    .unused = {},
    .translate = nullptr,
    .unusedToo = nullptr,
    .pathToAlias = PathToAlias,
    .aliasToPath = AliasToPath,
    .getFileName = GetFileName,
};

const host::PluginsSuite kPluginsSuite{ .unused = {}, .getPluginFile = GetPluginFile };

} // namespace editor
