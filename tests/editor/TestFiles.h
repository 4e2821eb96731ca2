#pragma once

#include <cstdint>
#include <filesystem>
#include <string>
#include <vector>

/// A temporary folder, deleted at the end of the test.
class TestFolder {
public:
    TestFolder();
    ~TestFolder();

    std::string Path(const std::string& name) const { return (fPath / name).string(); }
    std::string Write(const std::string& name, const std::string& bytes) const;
    std::vector<std::string> Names() const;

private:
    std::filesystem::path fPath;
};

std::string ReadFile(const std::string& path);

/// A small picture with interleaved samples.
struct Picture {
    int width;
    int height;
    int samplesPerPixel;
    int depth;
    std::vector<uint16_t> samples;
};

void WritePng(const std::string& path, const Picture&, bool interlaced = false);
/// Four samples per pixel are written as CMYK, like image editors do. Progressive files have several scans.
void WriteJpeg(const std::string& path, const Picture&, bool progressive = false);
/// `tags` adds further tags, as pairs of number and value.
void WriteTiff(
    const std::string& path, const Picture&, const std::vector<std::pair<uint32_t, int>>& tags = {});
