#pragma once

#include <cstddef>
#include <string>

namespace editor {

/// A new file that gets its name when it is complete, and leaves nothing behind before. Failures
/// name the file.
class OutputFile {
public:
    /// Makes sure that the folder takes a file, so that a long run needn't find out at its end.
    explicit OutputFile(std::string path);
    ~OutputFile();
    OutputFile(const OutputFile&) = delete;
    OutputFile& operator=(const OutputFile&) = delete;

    void Write(const void* bytes, size_t count);

    /// Changes the name that the file is to have, such as to end in ".png".
    void SetExtension(const std::string& extension);

    /// Takes the place of what has the name now.
    void Replace();
    /// Takes the name, or the next free one with a number. Answers which.
    std::string KeepOthers();

private:
    void Close();
    void TakeName(const std::string& path);
    [[noreturn]] void Fail(int error) const;

    std::string fPath;
    std::string fTemporary;
    int fFile = -1;
};

} // namespace editor
