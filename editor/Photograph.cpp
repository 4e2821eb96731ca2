/*
 * Loads photographs of equal size into separate planes for red, green and blue. `LoadPhotographs`
 * opens all files first, so that sizes, depth and memory are checked before any plane is
 * allocated. Threads then take files from a shared counter, and the rows of each file pass from
 * its reader through a `PlaneWriter` into the planes. Progress and the failure flag are shared
 * atomics, while each file has its own slot for its result or error.
 */
#include "editor/Photograph.h"
#include "editor/PhotographReader.h"
#include "editor/PlaneWriter.h"
#include "editor/Terminal.h"
#include "platform/Parallel.h"

#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <mutex>
#include <stdexcept>

namespace editor {

namespace {

using Readers = std::vector<std::unique_ptr<PhotographReader>>;

/// Calls `work`. If it fails, the file's name is added to the error.
template <class Work> auto Naming(const std::string& path, Work work)
{
    try {
        return work();
    } catch (const std::bad_alloc&) {
        // `std::bad_alloc` isn't a `std::runtime_error`, so it needs a handler of its own to get
        // the file's name. Other types pass through unchanged.
        throw std::runtime_error(path + ": there isn't enough memory for it");
    } catch (const std::runtime_error& failure) {
        throw std::runtime_error(path + ": " + failure.what());
    }
}

bool LiesOnItsSide(const PhotographFile& file)
{
    // EXIF orientations 5 to 8 swap width and height; 1 to 4 keep them.
    return file.orientation > 4;
}

Readers OpenAll(std::span<const PhotographFile> files)
{
    Readers readers;
    for (const PhotographFile& file : files) {
        ThrowIfInterrupted();
        readers.push_back(Naming(file.path, [&] { return OpenPhotograph(file.path); }));
    }
    return readers;
}

std::string Size(const PhotographReader& reader, bool liesOnItsSide)
{
    // The size is that of the upright picture: 6000 x 4000 pixels stored with orientation 6 give
    // "4000 x 6000".
    const int width = liesOnItsSide ? reader.Height() : reader.Width();
    const int height = liesOnItsSide ? reader.Width() : reader.Height();
    return std::to_string(width) + " x " + std::to_string(height);
}

void CheckSizes(const Readers& readers, std::span<const PhotographFile> files)
{
    const std::string first = Size(*readers[0], LiesOnItsSide(files[0]));
    for (size_t i = 1; i < files.size(); ++i) {
        const std::string size = Size(*readers[i], LiesOnItsSide(files[i]));
        if (size != first)
            throw std::runtime_error(files[i].path + ": it has " + size + " pixels, but " + files[0].path
                + " has " + first + "; all photographs must have the same size");
    }
}

double InstalledMemory()
{
    return double(sysconf(_SC_PHYS_PAGES)) * double(sysconf(_SC_PAGESIZE));
}

double BytesOfPlanes(const Readers& readers, int depth)
{
    // The first size stands for all, since `CheckSizes` has run, and swapped sides don't change
    // the product. At 16 bits, 6000 x 4000 pixels take 144,000,000 bytes per photograph.
    return double(readers[0]->Width()) * readers[0]->Height() * 3 * (depth / 8) * double(readers.size());
}

void CheckMemory(const Readers& readers, int depth)
{
    // This is the least that can work: all planes, plus the largest whole picture if such pictures
    // are decoded one at a time.
    const auto& largest = *std::ranges::max_element(readers, {}, &PhotographReader::BytesHeld);
    if (BytesOfPlanes(readers, depth) + double(largest->BytesHeld()) > InstalledMemory())
        throw std::runtime_error("the photographs need more memory than this computer has");
}

/// Whether pictures that can't be decoded row by row must be decoded one at a time, since all of them
/// together would use more than half of the memory.
bool MustTakeTurns(const Readers& readers, int depth)
{
    double bytes = BytesOfPlanes(readers, depth);
    for (const auto& reader : readers)
        bytes += double(reader->BytesHeld());
    return bytes > InstalledMemory() / 2;
}

/// The combined progress of all files.
struct Advance {
    std::atomic<long> rows = 0;
    long total = 0;
};

Photograph Decode(std::unique_ptr<PhotographReader> reader, int orientation, int depth, Advance& advance)
{
    PlaneWriter writer(*reader, orientation, depth);
    for (int y = 0; y < reader->Height(); ++y) {
        reader->ReadRow(writer.NextRow());
        writer.PlaceRow();
        // Each increment returns a different number, so only one thread reports each 64th row.
        if (++advance.rows % 64 == 0)
            ShowProgress("Reading photographs", double(advance.rows) / double(advance.total));
        ThrowIfInterrupted();
    }
    return writer.Take();
}

} // namespace

Photograph MakePhotograph(int width, int height, int depth)
{
    // With large pages, the system has to allocate far fewer of them.
    constexpr size_t kPage = 2 << 20;
    Photograph photograph{ width, height, depth, {} };
    const size_t bytes = photograph.RowBytes() * size_t(height);
    for (auto& plane : photograph.planes) {
        // `aligned_alloc` needs a multiple of the alignment, so 5 MiB are rounded up to 6 MiB.
        // Asking `malloc` for at least one byte means that null can only be a failure. `FreePlane`
        // can release both kinds.
        void* const memory = bytes < kPage ? std::malloc(std::max<size_t>(bytes, 1))
                                           : std::aligned_alloc(kPage, (bytes + kPage - 1) / kPage * kPage);
        if (!memory)
            throw std::bad_alloc();
        plane.reset(static_cast<std::byte*>(memory));
        // Given before the samples are first written, because that is when the system assigns the
        // pages. It is only a hint, so its result is ignored.
        if (bytes >= kPage)
            madvise(memory, bytes, MADV_HUGEPAGE);
    }
    return photograph;
}

std::vector<Photograph> LoadPhotographs(std::span<const PhotographFile> files)
{
    Readers readers = OpenAll(files);
    CheckSizes(readers, files);
    const int depth = std::ranges::any_of(readers, [](const auto& r) { return r->Depth() == 16; }) ? 16 : 8;
    CheckMemory(readers, depth);
    const bool takeTurns = MustTakeTurns(readers, depth);

    Advance advance;
    for (const auto& reader : readers)
        advance.total += reader->Height();

    // Both vectors have their full size before the threads start, so each thread can write to its
    // file's element without a lock.
    std::vector<Photograph> photographs(files.size());
    std::vector<std::exception_ptr> failures(files.size());
    std::atomic<size_t> next = 0;
    std::atomic<bool> failed = false;
    std::mutex wholePictures;
    // Each thread takes the next file as soon as it is free, since some files are decoded much faster than
    // others.
    platform::InParallel(int(files.size()), [&](int, int) {
        // `failed` is tested first, so no further file is started after a failure. Files that are
        // already being decoded carry on.
        for (size_t i; !failed && (i = next++) < files.size();) {
            std::unique_lock alone(wholePictures, std::defer_lock);
            // Pictures decoded row by row hold nothing and needn't wait. The reader must be asked
            // here, because `Decode` takes it away below.
            if (takeTurns && readers[i]->BytesHeld())
                alone.lock();
            try {
                photographs[i] = Naming(files[i].path,
                    [&] { return Decode(std::move(readers[i]), files[i].orientation, depth, advance); });
            } catch (...) {
                failures[i] = std::current_exception();
                failed = true;
            }
        }
    });
    // If several files failed, the error of the first one in the list is thrown, whichever
    // happened first.
    for (const auto& failure : failures) {
        if (failure)
            std::rethrow_exception(failure);
    }
    return photographs;
}

} // namespace editor
