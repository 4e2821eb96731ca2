#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace editor {

/// A private folder for the temporary files of the whole process. The destructor deletes it with everything
/// in it.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& Path() const { return fPath; }
    /// The folder that TMPDIR names, or the default
    std::filesystem::path Parent() const { return std::filesystem::path(fPath).parent_path(); }

private:
    std::string fPath;
    int fClaim = -1;
    std::optional<std::string> fFormerChoice;
    bool fHoldsRuntimeFiles = false;
};

} // namespace editor
