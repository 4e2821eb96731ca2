#include "editor/OutputFile.h"

#include "editor/Unfinished.h"
#include "platform/files/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <stdexcept>
#include <utility>

namespace editor {

namespace fs = std::filesystem;

namespace {

fs::path FolderOf(const std::string& path)
{
    const fs::path folder = fs::path(path).parent_path();
    return folder.empty() ? "." : folder;
}

int ErrorOf(platform::OSStatus status)
{
    for (const int error : { ENOENT, EACCES, EROFS, ENOSPC, ENAMETOOLONG, ENOTDIR, ELOOP }) {
        if (platform::StatusForErrno(error) == status)
            return error;
    }
    return EIO;
}

} // namespace

OutputFile::OutputFile(std::string path, EExisting existing)
    : fPath(std::move(path))
    , fExisting(existing)
{
    std::error_code unknown;
    const fs::file_status status = fs::status(fPath, unknown);
    if (fs::exists(status) && !fs::is_regular_file(status))
        throw std::runtime_error(fPath + ": it exists and isn't a plain file");
    if (fExisting == EExisting::Replaced) {
        platform::FSRef folder;
        platform::FSRef target;
        platform::OSErr error = platform::FSPathMakeRef(FolderOf(fPath), &folder);
        if (error == platform::noErr)
            error = platform::FSMakeTargetRef(folder, fs::path(fPath).filename().string(), &target);
        if (error != platform::noErr)
            Fail(ErrorOf(error));
        fPath = std::move(target.path);
    }
    const fs::path folder = FolderOf(fPath);
    RemoveLeftovers(folder);
    do {
        if (fFile >= 0)
            close(fFile);
        fTemporary = UnfinishedName(folder);
        fFile = mkostemp(fTemporary.data(), O_CLOEXEC);
        if (fFile < 0)
            Fail(errno);
    } while (!Claim(fFile, fTemporary));
}

OutputFile::~OutputFile()
{
    if (!fTemporary.empty())
        unlink(fTemporary.c_str());
    close(fFile);
}

void OutputFile::Write(const void* bytes, size_t count)
{
    const auto* from = static_cast<const char*>(bytes);
    while (count > 0) {
        const ssize_t written = write(fFile, from, count);
        if (written < 0 && errno == EINTR)
            continue;
        if (written < 0)
            Fail(errno);
        from += written;
        count -= size_t(written);
    }
}

void OutputFile::SetExtension(const std::string& extension)
{
    fPath = fs::path(fPath).replace_extension(extension);
    fExisting = EExisting::Kept;
}

std::string OutputFile::Finish()
{
    // Some file systems tell only when a descriptor is closed that the disk is full. The file itself stays
    // open, since its claim ends with that.
    const int copy = fcntl(fFile, F_DUPFD_CLOEXEC, 0);
    if (copy >= 0 && close(copy) != 0)
        Fail(errno);

    const std::string name = fExisting == EExisting::Kept ? FreeName() : fPath;
    // An existing file hands on its permissions; until then nobody else can read the new one.
    if (!fs::exists(name)) {
        const mode_t mask = umask(0);
        umask(mask);
        fchmod(fFile, 0666 & ~mask);
    }
    const fs::path written = fs::absolute(fTemporary);
    const platform::OSErr error
        = platform::FSReplaceObject({ written.string() }, fs::path(name).filename().string());
    if (error != platform::noErr) {
        if (fExisting == EExisting::Kept)
            unlink(name.c_str());
        Fail(ErrorOf(error));
    }
    fTemporary.clear();
    return name;
}

/// Holds the name by an empty file, so that runs side by side get different ones.
std::string OutputFile::FreeName() const
{
    const fs::path wanted = fPath;
    std::string name = fPath;
    int holder = -1;
    for (int number = 2; (holder = open(name.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0666)) < 0;
         ++number) {
        if (errno != EEXIST)
            Fail(errno);
        name = fs::path(wanted).replace_filename(
            wanted.stem().string() + '-' + std::to_string(number) + wanted.extension().string());
    }
    close(holder);
    return name;
}

void OutputFile::Fail(int error) const
{
    throw std::runtime_error(fPath + ": " + std::strerror(error));
}

} // namespace editor
