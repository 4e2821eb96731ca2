/*
 * Gives a test its own folder on disk, with paths, writing and reading relative to it; the object
 * owns the folder and removes it with its contents.
 */
#pragma once

#include "platform/files/Files.h"

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

/// A temporary folder, deleted at the end of the test.
class TestFolder {
public:
    TestFolder()
    {
        std::string path = (std::filesystem::temp_directory_path() / "lumifuse-test-XXXXXX").string();
        // Replaces the X's in place, so the path holds the real name afterwards.
        if (!mkdtemp(path.data()))
            std::abort();
        // Resolves symbolic links, so that tests can compare paths with resolved ones.
        ref.path = std::filesystem::canonical(path).string();
    }
    ~TestFolder() { std::filesystem::remove_all(ref.path); }
    // A copy would delete the folder while the other object still uses it.
    TestFolder(const TestFolder&) = delete;
    TestFolder& operator=(const TestFolder&) = delete;

    std::string Path(const std::string& name) const { return ref.path + '/' + name; }
    platform::FSRef Ref(const std::string& name) const { return { Path(name) }; }

    /// Creates a file, and any folders in its name.
    platform::FSRef Write(const std::string& name, const std::string& bytes = {}) const
    {
        std::filesystem::create_directories(std::filesystem::path(Path(name)).parent_path());
        // The temporary stream closes at the end of this statement, so the bytes can be read once
        // Write returns.
        std::ofstream(Path(name), std::ios::binary) << bytes;
        return Ref(name);
    }
    std::string Read(const std::string& name) const
    {
        std::ifstream file(Path(name), std::ios::binary);
        return { std::istreambuf_iterator<char>(file), {} };
    }

    platform::FSRef ref;
};
