#pragma once

#include <filesystem>
#include <string>

namespace editor {

// Files and folders that a run makes and takes away at its end. One that is killed can't do that, so the next
// run in the same place does it.

/// A name for `mkstemp` or `mkdtemp`, such as nobody else would choose.
std::string UnfinishedName(const std::filesystem::path& folder);

/// Keeps other runs away until the descriptor is closed. False when one of them has just taken the new thing
/// for a leftover: it must be made anew.
bool Claim(int descriptor, const std::string& path);

/// Removes what this run has claimed and still has. Answers whether there was anything.
bool RemoveUnfinished();

/// Removes what killed runs of the same user have left in a folder.
void RemoveLeftovers(const std::filesystem::path& folder);

} // namespace editor
