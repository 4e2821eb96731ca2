#pragma once

#include <filesystem>
#include <optional>
#include <string>

namespace editor {

/// A private folder for temporary files, which all of the process uses as long as it is there. Whatever is
/// in it goes away with it.
class TemporaryFolder {
public:
    TemporaryFolder();
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& Path() const { return fPath; }
    /// What TMPDIR names, or the system's usual place
    std::filesystem::path Parent() const { return std::filesystem::path(fPath).parent_path(); }

private:
    std::string fPath;
    int fClaim = -1;
    std::optional<std::string> fFormerChoice;
    bool fHoldsRuntimeFiles = false;
};

} // namespace editor
