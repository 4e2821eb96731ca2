#include "editor/OutputFile.h"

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

OutputFile::OutputFile(std::string path)
    : fPath(std::move(path))
{
    std::error_code unknown;
    const fs::file_status status = fs::status(fPath, unknown);
    if (fs::exists(status) && !fs::is_regular_file(status))
        throw std::runtime_error(fPath + ": it exists and isn't a plain file");
    if (fs::is_symlink(fs::symlink_status(fPath, unknown)) && fs::exists(status))
        fPath = fs::canonical(fPath); // the link stays, the file it names is replaced

    fTemporary = fs::path(fPath).replace_filename(".lumifuse-XXXXXX");
    fFile = mkostemp(fTemporary.data(), O_CLOEXEC);
    if (fFile < 0) {
        fTemporary.clear();
        Fail(errno);
    }
    const mode_t mask = umask(0);
    umask(mask);
    fchmod(fFile, 0666 & ~mask);
}

OutputFile::~OutputFile()
{
    if (fFile >= 0)
        close(fFile);
    if (!fTemporary.empty())
        unlink(fTemporary.c_str());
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
}

void OutputFile::Replace()
{
    Close();
    TakeName(fPath);
}

std::string OutputFile::KeepOthers()
{
    Close();
    const fs::path wanted = fPath;
    std::string name = fPath;
    int holder = -1;
    for (int number = 2; (holder = open(name.c_str(), O_CREAT | O_EXCL | O_WRONLY | O_CLOEXEC, 0600)) < 0;
         ++number) {
        if (errno != EEXIST)
            Fail(errno);
        name = fs::path(wanted).replace_filename(
            wanted.stem().string() + '-' + std::to_string(number) + wanted.extension().string());
    }
    close(holder);
    try {
        TakeName(name);
    } catch (...) {
        unlink(name.c_str());
        throw;
    }
    return name;
}

void OutputFile::Close()
{
    if (close(std::exchange(fFile, -1)) != 0) // some file systems only now tell that the disk is full
        Fail(errno);
}

void OutputFile::TakeName(const std::string& path)
{
    if (rename(fTemporary.c_str(), path.c_str()) != 0)
        Fail(errno);
    fTemporary.clear();
}

void OutputFile::Fail(int error) const
{
    throw std::runtime_error(fPath + ": " + std::strerror(error));
}

} // namespace editor
