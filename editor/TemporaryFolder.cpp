#include "editor/TemporaryFolder.h"

#include "editor/Unfinished.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <stdexcept>

namespace editor {

namespace fs = std::filesystem;

namespace {

/// Leaves space for the names of the plug-in's files within paths of 299 bytes.
constexpr size_t kMaximumPathLength = 250;

constexpr const char* kVariable = "TMPDIR";
/// If it isn't set, libraries create a folder of their own and leave it behind.
constexpr const char* kRuntimeVariable = "XDG_RUNTIME_DIR";

} // namespace

TemporaryFolder::TemporaryFolder()
{
    const char* const chosen = std::getenv(kVariable);
    // /tmp is often kept in memory, which a large picture would fill up.
    const fs::path parent = fs::absolute(chosen && *chosen ? chosen : "/var/tmp");
    RemoveLeftovers(parent);
    if (UnfinishedName(parent).size() > kMaximumPathLength)
        throw std::runtime_error(
            parent.string() + ": the path is too long for temporary files; set TMPDIR to a shorter one");
    do {
        if (fClaim >= 0)
            close(fClaim);
        fPath = UnfinishedName(parent);
        if (!mkdtemp(fPath.data()))
            throw std::runtime_error(parent.string() + ": " + std::strerror(errno)
                + "; to use another folder for temporary files, set TMPDIR");
        fClaim = open(fPath.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    } while (!Claim(fClaim, fPath));
    if (chosen)
        fFormerChoice = chosen;
    setenv(kVariable, fPath.c_str(), true);
    const char* const runtime = std::getenv(kRuntimeVariable);
    fHoldsRuntimeFiles = !runtime || !*runtime;
    if (fHoldsRuntimeFiles)
        setenv(kRuntimeVariable, fPath.c_str(), true);
}

TemporaryFolder::~TemporaryFolder()
{
    if (fFormerChoice)
        setenv(kVariable, fFormerChoice->c_str(), true);
    else
        unsetenv(kVariable);
    if (fHoldsRuntimeFiles)
        unsetenv(kRuntimeVariable);
    std::error_code ignored;
    fs::remove_all(fPath, ignored);
    close(fClaim);
}

} // namespace editor
