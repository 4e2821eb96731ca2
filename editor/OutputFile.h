#pragma once

#include <cstddef>
#include <filesystem>
#include <string>

namespace editor {

/// A new file that only gets its name once it is complete. If it never is, nothing is left behind. Errors
/// name the file.
class OutputFile {
public:
    enum class EExisting {
        Replaced, ///< like writing to it: follows links, keeps its permissions, and fails if it is
                  ///< read-only
        Kept, ///< the new file gets a number if its name is taken
    };

    /// Makes sure that a file can be created in the folder, so that a long run doesn't fail at its end.
    explicit OutputFile(std::string path, EExisting existing = EExisting::Replaced);
    ~OutputFile();
    OutputFile(const OutputFile&) = delete;
    OutputFile& operator=(const OutputFile&) = delete;

    std::filesystem::path Folder() const;

    void Write(const void* bytes, size_t count);

    /// Uses a finished file instead of what has been written. Returns false if that isn't possible, for
    /// example because it is on another disk.
    bool TakeOver(const std::string& path);

    /// Replaces the extension of the name, for example with ".png". An existing file of that name is kept,
    /// since nobody agreed to replace it.
    void SetExtension(const std::string& extension);

    /// Gives the file its name, and returns it. Throws `Cancelled` if the run has been interrupted.
    std::string Finish();

private:
    void FindTarget();
    void TakeFreeName();
    [[noreturn]] void Fail(int error) const;

    std::string fPath;
    EExisting fExisting;
    std::string fTemporary;
    int fFile = -1;
};

} // namespace editor
