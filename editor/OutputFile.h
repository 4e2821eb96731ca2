#pragma once

#include <cstddef>
#include <filesystem>
#include <string>

namespace editor {

/// A new file that gets its name when it is complete, and leaves nothing behind before. Failures
/// name the file.
class OutputFile {
public:
    enum class EExisting {
        Replaced, ///< as writing to it would: behind links, with its permissions, and only if it may be
                  ///< written
        Kept, ///< the new file gets the next free name with a number
    };

    /// Makes sure that the folder takes a file, so that a long run needn't find out at its end.
    explicit OutputFile(std::string path, EExisting existing = EExisting::Replaced);
    ~OutputFile();
    OutputFile(const OutputFile&) = delete;
    OutputFile& operator=(const OutputFile&) = delete;

    std::filesystem::path Folder() const;

    void Write(const void* bytes, size_t count);

    /// Takes a finished file in place of what was written. False when it lies on another disk.
    bool TakeOver(const std::string& path);

    /// Changes the name to end in another way, such as in ".png". Nobody has agreed to replace a file that is
    /// called so.
    void SetExtension(const std::string& extension);

    /// Gives the file its name, unless the run is interrupted before. Answers which.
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
