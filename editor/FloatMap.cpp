/*
 * Opens a file of RGB float rows, checks that its size agrees with its header, and gives access to
 * rows by number. Rows are read and written at explicit offsets, so threads can share the one
 * descriptor without disturbing each other's file position. The output has the rows in reverse
 * order, produced either by swapping them within this file or by copying them from the last to the
 * first.
 */
#include "editor/FloatMap.h"
#include "editor/OutputFile.h"
#include "editor/Terminal.h"
#include "platform/Parallel.h"

#include <fcntl.h>
#include <unistd.h>

#include <atomic>
#include <cstdint>
#include <cstdio>
#include <stdexcept>
#include <vector>

namespace editor {

namespace {

[[noreturn]] void FailToRead()
{
    throw std::runtime_error("the plug-in's result can't be read");
}

} // namespace

FloatMap::FloatMap(const std::string& path)
    : fPath(path)
    , fFile(open(path.c_str(), O_RDWR | O_CLOEXEC))
{
    char header[64] = {};
    int length = 0;
    // The header "PF\n6000 4000\n-1.0\n" sets length to 17, the number of characters up to the end
    // of -1.0. It stays 0 if -1.0 doesn't match, which the count of converted numbers alone
    // wouldn't reveal.
    const bool known = fFile >= 0 && pread(fFile, header, sizeof header - 1, 0) > 0
        && std::sscanf(header, "PF %9d %9d -1.0%n", &fWidth, &fHeight, &length) == 2 && length > 0
        && fWidth > 0 && fHeight > 0;
    // The line break after -1.0 also belongs to the header, so the samples start at 18 in that
    // example.
    fStart = size_t(length) + 1;
    const int64_t bytes = int64_t(fWidth) * fHeight * 3 * int64_t(sizeof(float));
    if (!known || lseek(fFile, 0, SEEK_END) != int64_t(fStart) + bytes) {
        // The destructor doesn't run when the constructor throws, so the file is closed here.
        close(fFile);
        FailToRead();
    }
}

FloatMap::~FloatMap()
{
    close(fFile);
}

void FloatMap::ReadRow(int y, float* rgb) const
{
    const size_t bytes = size_t(fWidth) * 3 * sizeof(float);
    if (pread(fFile, rgb, bytes, off_t(fStart + size_t(y) * bytes)) != ssize_t(bytes))
        FailToRead();
}

void FloatMap::WriteRow(int y, const float* rgb)
{
    const size_t bytes = size_t(fWidth) * 3 * sizeof(float);
    if (pwrite(fFile, rgb, bytes, off_t(fStart + size_t(y) * bytes)) != ssize_t(bytes))
        throw std::runtime_error("the result can't be written");
}

void FloatMap::TurnOver()
{
    std::atomic<int> turned = 0;
    // No two pairs have a row in common, so threads can swap them independently. Of 5 rows, 0 and
    // 4 change places, then 1 and 3, and row 2 stays where it is.
    platform::InParallel(fHeight / 2, [&](int first, int last) {
        std::vector<float> upper(size_t(fWidth) * 3);
        std::vector<float> lower(upper.size());
        for (int y = first; y < last; ++y) {
            const int opposite = fHeight - 1 - y;
            ReadRow(y, upper.data());
            ReadRow(opposite, lower.data());
            WriteRow(y, lower.data());
            WriteRow(opposite, upper.data());
            ShowProgress("Writing the result", 2.0 * ++turned / fHeight);
            ThrowIfInterrupted();
        }
    });
}

FloatMap::Planes FloatMap::ReadPlanes() const
{
    Planes planes;
    // The samples are left uninitialised because the loops below write each of them.
    for (auto& plane : planes)
        plane = std::make_unique_for_overwrite<float[]>(size_t(fWidth) * size_t(fHeight));
    platform::InParallel(fHeight, [&](int first, int last) {
        std::vector<float> row(size_t(fWidth) * 3);
        for (int y = first; y < last; ++y) {
            ReadRow(y, row.data());
            const size_t start = size_t(y) * size_t(fWidth);
            for (size_t plane = 0; plane < 3; ++plane) {
                float* const samples = planes[plane].get() + start;
                for (int x = 0; x < fWidth; ++x)
                    samples[x] = row[size_t(x) * 3 + plane];
            }
        }
    });
    return planes;
}

void WriteFloatMap(FloatMap& map, OutputFile& file)
{
    if (file.TakeOver(map.Path()))
        return map.TurnOver();
    const std::string header
        = "PF\n" + std::to_string(map.Width()) + ' ' + std::to_string(map.Height()) + "\n-1.0\n";
    file.Write(header.data(), header.size());
    std::vector<float> row(size_t(map.Width()) * 3);
    for (int y = map.Height(); y-- > 0;) {
        map.ReadRow(y, row.data());
        file.Write(row.data(), row.size() * sizeof(float));
        ShowProgress("Writing the result", 1 - double(y) / map.Height());
        ThrowIfInterrupted();
    }
}

} // namespace editor
