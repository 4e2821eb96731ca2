#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Project {

/// The bytes that the host's folder for temporary files can take.
int64_t GetTempFileSpaceAvailable();

/// A path in the host's folder for temporary files that nobody uses yet. The six X of the template become
/// digits. Whoever makes the file must still be ready to find the name taken.
std::string GetTempFilePath(const std::string& nameTemplate);

/// Replaces "XXXXXX" in the last name of a path, and all that follows, so that it names nothing that exists.
/// False when there is none, or no free name was found.
bool mktemp(std::string& path);

/// What stands behind the last slash.
std::u16string GetFilenameFromPath(const std::u16string& path);
/// The folder, one slash and the name.
std::u16string AddPath(const std::u16string& folder, const std::u16string& name);

/// The name of a file that the host specified, with or without its extension.
std::string YHPlatformSpecToFileName(const host::FileSpecification& file, bool keepExtension);
/// False when there is no such file. An empty path leaves `file` as it was.
bool StringToSpec(host::FileSpecification& file, const std::string& path);

// Paths that can't be looked at are thrown as system errors; a missing one is no failure for `FileExists`.
bool FileExists(const std::u16string& path);
bool IsDirectory(const std::u16string& path);
/// Whether the file has the type, or a name that ends in the suffix in capitals or not.
bool CheckOSFileType(const std::u16string& path, std::string_view suffix, uint32_t type);
/// The paths of all that is in a folder, in the order of the file system.
std::vector<std::u16string> GetFileList(const std::u16string& folder);
std::vector<std::u16string> GetTKGFilenames(const std::u16string& folder);

/// Opens a page of the help, whose folder stands three levels above the plug-in's module. Colons separate
/// folders.
void BrowseHelpFile(void* pluginReference, const std::string& helpFile);

} // namespace Project
