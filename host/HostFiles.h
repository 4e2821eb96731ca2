#pragma once

#include "host/HostProtocol.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace Project {

/// The free space in the host's folder for temporary files, in bytes.
int64_t GetTempFileSpaceAvailable();

/// An unused path in the host's folder for temporary files. The template's six X are replaced with digits.
/// Another process can take the name before the file is created, so callers must handle that.
std::string GetTempFilePath(const std::string& nameTemplate);

/// Replaces "XXXXXX" in the last component of a path, and everything after it, so that the path doesn't exist
/// yet. Returns false if there is no "XXXXXX" or no unused name was found.
bool mktemp(std::string& path);

/// The part after the last slash.
std::u16string GetFilenameFromPath(const std::u16string& path);
/// The folder, a single slash and the name.
std::u16string AddPath(const std::u16string& folder, const std::u16string& name);

/// The name of a file specified by the host, with or without its extension.
std::string YHPlatformSpecToFileName(const host::FileSpecification& file, bool keepExtension);
/// Returns false if there is no such file. An empty path leaves `file` unchanged.
bool StringToSpec(host::FileSpecification& file, const std::string& path);

// Inaccessible paths throw system errors. For `FileExists`, a missing file isn't an error.
bool FileExists(const std::u16string& path);
bool IsDirectory(const std::u16string& path);
/// Whether the file has the type, or its name ends with the suffix, ignoring case.
bool CheckOSFileType(const std::u16string& path, std::string_view suffix, uint32_t type);
/// The paths of everything in a folder, in file system order.
std::vector<std::u16string> GetFileList(const std::u16string& folder);
std::vector<std::u16string> GetTKGFilenames(const std::u16string& folder);

/// Opens a help page. The help folder is three levels above the plug-in's module. Colons separate folders.
void BrowseHelpFile(void* pluginReference, const std::string& helpFile);

} // namespace Project
