#pragma once

#include <filesystem>
#include <string>

namespace editor {

// Files and folders that a run creates, and removes when it ends. If a run is killed, the next one that uses
// the same folder removes them.

/// A template for `mkstemp` or `mkdtemp`, with a prefix that no other program uses.
std::string UnfinishedName(const std::filesystem::path& folder);

/// Stops other runs from removing a new file or folder until the descriptor is closed. Returns false if one
/// of them has just mistaken it for a leftover; it must then be created again.
bool Claim(int descriptor, const std::string& path);

/// Removes everything that this run has claimed and that still exists. Returns whether there was anything.
bool RemoveUnfinished();

/// Removes what killed runs of the same user have left behind in a folder.
void RemoveLeftovers(const std::filesystem::path& folder);

} // namespace editor
