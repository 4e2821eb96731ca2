#pragma once

#include <cstdint>
#include <optional>
#include <string>

namespace editor {

/// A private folder for temporary files, which all of the process uses as long as it is there. Whatever is
/// in it goes away with it.
class TemporaryFolder {
public:
    /// Fails when less than `bytes` are free there, before any work is done in vain.
    explicit TemporaryFolder(int64_t bytes);
    ~TemporaryFolder();
    TemporaryFolder(const TemporaryFolder&) = delete;
    TemporaryFolder& operator=(const TemporaryFolder&) = delete;

    const std::string& Path() const { return fPath; }

private:
    std::string fPath;
    int fClaim = -1;
    std::optional<std::string> fFormerChoice;
};

} // namespace editor
