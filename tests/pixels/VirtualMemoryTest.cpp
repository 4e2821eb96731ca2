/*
 * Checks that pixmaps in the virtual heap keep their pixels when memory or disk space runs out,
 * and that swap files appear and vanish when they should. Several tests set a limit, copy noise
 * into a CVirtualPixmap, which pushes tiles out to the swap file, and copy it back to compare. The
 * heap, TMPDIR, the allocator and gCanLock belong to the whole process, so what one test sets can
 * reach the next. InitSwap comes before the pixmaps, and CService::DisposeAll removes the heap
 * together with its file.
 */
#include "foundation/CException.h"
#include "foundation/CService.h"
#include "foundation/CSystemTime.h"
#include "foundation/MemoryFunctions.h"
#include "pixels/CMemoryPixmap.h"
#include "pixels/CVirtualPixmap.h"
#include "pixels/PixmapOps.h"
#include "pixels/ScalePixels.h"
#include "tests/platform/TestFolder.h"

#include <gtest/gtest.h>

#include <cerrno>
#include <csignal>
#include <cstring>
#include <filesystem>
#include <fstream>
#include <sys/resource.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <thread>
#include <unistd.h>

using namespace Teskar;

namespace {

/// The number of swap files that a process has.
size_t SwapFiles(pid_t process = getpid())
{
    size_t count = 0;
    for (const CVolEntry& entry : CDirectory(EDirectory::ChewableItems).GetChildren())
        count += entry.Ref().name().starts_with(std::to_string(process) + "_");
    return count;
}

CMemoryPixmap Noise(int32_t width, int32_t height)
{
    CMemoryPixmap pixmap(8, width, height, 1, 1, 0);
    uint32_t seed = 1;
    // The fixed seed gives the same noise in every run. The lowest bits of such a generator repeat
    // after a few steps, so bits 16 to 23 are used.
    for (int64_t i = 0; i < pixmap.Area(); ++i)
        pixmap.Base()[i] = uint8_t((seed = seed * 1103515245 + 12345) >> 16);
    return pixmap;
}

const std::vector<int16_t> kTemporaryFolder;

bool gCanLock = true;

/// Prevents writing beyond a file size, as if the disk were full.
class FullDisk {
public:
    explicit FullDisk(rlim_t size)
    {
        // Writing beyond the limit raises SIGXFSZ, which would end the process. When it's ignored,
        // the write fails with an error instead.
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &fFormer);
        // The hard limit stays as it was. Without privileges, a process can't raise it again, and
        // the destructor couldn't restore the former limit.
        const rlimit limit{ size, fFormer.rlim_max };
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    FullDisk(const FullDisk&) = delete;
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &fFormer); }

private:
    rlimit fFormer;
};

void ExpectSamePixels(CVirtualPixmap& pixmap, CMemoryPixmap& expected)
{
    CMemoryPixmap back(8, expected.GetWidth(), expected.GetHeight(), 1, 1, 0);
    CopyPixels(back, pixmap);
    EXPECT_EQ(std::memcmp(back.Base(), expected.Base(), size_t(expected.Area())), 0);
}

} // namespace

/// Replaces the C library's function, and can fail like it does in some network folders.
extern "C" int flock(int file, int operation)
{
    // Calling flock here would call this function again, so it goes straight to the system.
    if (gCanLock)
        return int(syscall(SYS_flock, file, operation));
    errno = ENOLCK;
    return -1;
}

TEST(CVirtualHeap, KeepsEveryPixelThroughSwapping)
{
    CVirtualHeap* const heap = CVirtualHeap::Get();
    heap->InitSwap(&kTemporaryFolder);
    // The picture takes 4 MiB, so at least three quarters of it have to be in the swap file.
    heap->SetVirtualMaximum(1024 * 1024);
    CMemoryPixmap noise = Noise(2048, 2048);
    {
        CVirtualPixmap pixmap(3, 2048, 2048, 1, CVirtualPixmap::kPreset + 2,
            CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::WhenUsed);
        CopyPixels(pixmap, noise);
        EXPECT_LE(heap->TotalBytes(), 1024u * 1024);
        ExpectSamePixels(pixmap, noise);
        EXPECT_EQ(SwapFiles(), 1u);
        // The heap can be deleted before the pixmaps that use it.
        CService::DisposeAll();
        EXPECT_EQ(SwapFiles(), 0u);
    }
}

TEST(CVirtualHeap, KeepsAllPixelsIfTheDiskIsFull)
{
    CVirtualHeap* const heap = CVirtualHeap::Get();
    heap->InitSwap(&kTemporaryFolder);
    heap->SetVirtualMaximum(1024 * 1024);
    CMemoryPixmap noise = Noise(2048, 2048);
    CVirtualPixmap pixmap(3, 2048, 2048, 1, CVirtualPixmap::kPreset + 2,
        CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::WhenUsed);
    {
        // There isn't enough space for all tiles.
        const FullDisk disk(2 * 1024 * 1024);
        // One MiB in memory and two on the disk hold only 3 of the 4 MiB.
        EXPECT_THROW(CopyPixels(pixmap, noise), CSystemError);
    }
    CopyPixels(pixmap, noise);
    {
        // Tiles in memory can't be written to the disk, so there is no space to read others.
        const FullDisk disk(0);
        CMemoryPixmap back(8, 2048, 2048, 1, 1, 0);
        EXPECT_THROW(CopyPixels(back, pixmap), CSystemError);
    }
    // Tiles that couldn't be written must have stayed in memory, or their pixels would be lost
    // here.
    ExpectSamePixels(pixmap, noise);
    CService::DisposeAll();
}

TEST(CVirtualHeap, TakesNoDiskSpaceForPixmapsThatDoNotFit)
{
    const TestFolder folder;
    setenv("TMPDIR", folder.ref.path.c_str(), true);
    CVirtualHeap::Get()->InitSwap(&kTemporaryFolder);
    constexpr int32_t kSide = 1 << 20;
    // Depth 5 means 32 bits, so the pixmap would take 2^40 * 4 bytes, or 4 TiB, and AtOnce asks
    // for all of it in the constructor.
    EXPECT_THROW(CVirtualPixmap(5, kSide, kSide, 1, CVirtualHeap::kClassCount - 1,
                     CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::AtOnce),
        CError);
    // The swap file exists, but the failed request must not have made it longer.
    for (const CVolEntry& entry : CDirectory(EDirectory::ChewableItems).GetChildren())
        EXPECT_EQ(std::filesystem::file_size(entry.Ref().path), 0u);
}

TEST(CVirtualHeap, RemovesTheFilesOfKilledProcesses)
{
    // In a shared folder, tests that run at the same time would remove the file, too.
    const TestFolder folder;
    setenv("TMPDIR", folder.ref.path.c_str(), true);
    const pid_t child = fork();
    if (child == 0) {
        CVirtualHeap::Get()->InitSwap(&kTemporaryFolder);
        // SIGKILL can't be caught, so the child has no chance to remove its swap file.
        raise(SIGKILL);
    }
    // Without waiting, the parent could count before the child has created its file.
    waitpid(child, nullptr, 0);
    EXPECT_EQ(SwapFiles(child), 1u);
    CVirtualHeap::Get()->InitSwap(&kTemporaryFolder);
    EXPECT_EQ(SwapFiles(child), 0u);
    EXPECT_EQ(SwapFiles(), 1u);
}

TEST(CVirtualHeap, DoesNotUseExistingFiles)
{
    namespace fs = std::filesystem;
    CService::DisposeAll();
    const fs::path root = testing::TempDir() + "planted-" + std::to_string(getpid());
    fs::create_directory(root);
    setenv("TMPDIR", root.c_str(), true);
    const fs::path victim = root / "victim";
    std::ofstream(victim) << "precious";
    const fs::path folder = CDirectory(EDirectory::ChewableItems).Ref().path;
    // The name of a swap file contains the time in ticks.
    const auto now = uint32_t(CSystemTime::Now().GetOSTime());
    // The names for the next 600 ticks are taken by links to the victim. Opening one of them as a
    // swap file and writing to it would change the 8 bytes of the victim.
    for (uint32_t ticks = now; ticks < now + 600; ++ticks) {
        const std::string name = std::to_string(getpid()) + "_" + std::to_string(ticks) + "_KSW_0";
        fs::create_symlink(victim, folder / name);
    }
    CVirtualHeap::Get()->InitSwap(&kTemporaryFolder);
    EXPECT_EQ(fs::file_size(victim), 8u);
    EXPECT_EQ(SwapFiles(), 601u);
    EXPECT_EQ(fs::status(folder).permissions(), fs::perms::owner_all);
    for (const fs::directory_entry& entry : fs::directory_iterator(folder)) {
        // status() follows links and would report the permissions of the victim.
        if (!entry.is_symlink()) {
            EXPECT_EQ(entry.status().permissions(), fs::perms::owner_read | fs::perms::owner_write);
        }
    }
    CService::DisposeAll();
    EXPECT_EQ(SwapFiles(), 600u);
    fs::remove_all(root);
    unsetenv("TMPDIR");
}

TEST(CVirtualHeap, WorksWithoutFileLocks)
{
    const TestFolder folder;
    setenv("TMPDIR", folder.ref.path.c_str(), true);
    constexpr pid_t kOther = 1;
    std::ofstream(std::filesystem::path(CDirectory(EDirectory::ChewableItems).Ref().path) / "1_2_KSW_0");
    gCanLock = false;
    CVirtualHeap::Get()->InitSwap(&kTemporaryFolder);
    EXPECT_EQ(SwapFiles(), 1u);
    EXPECT_EQ(SwapFiles(kOther), 1u) << "it may be in use";
}

TEST(CVirtualHeap, SwapsOutWhenMemoryIsNeededElsewhere)
{
    CVirtualHeap* const heap = CVirtualHeap::Get();
    heap->InitSwap(&kTemporaryFolder);
    CVirtualPixmap pixmap(3, 512, 512, 1, CVirtualPixmap::kPreset + 1,
        CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::AtOnce);
    FillPixels(pixmap, uint8_t(7));
    // No allocation of 2^60 bytes can succeed, so on the heap's own thread MemAlloc has all tiles
    // swapped out before it throws.
    const auto runOut = [] { EXPECT_THROW(MemAlloc(uint64_t(1) << 60, false), CSystemError); };
    std::thread(runOut).join();
    EXPECT_EQ(heap->TotalBytes(), 512u * 512) << "only the thread that uses the heap can change it";
    runOut();
    EXPECT_EQ(heap->TotalBytes(), 0u);
    CMemoryPixmap back(8, 512, 512, 1, 1, 0);
    CopyPixels(back, pixmap);
    EXPECT_EQ(back.Base()[512 * 512 - 1], 7);
}

TEST(CVirtualHeap, LowersItsMaximumWhenMemoryRunsOut)
{
    struct Stingy : CVirtualAllocator {
        // The comma counts the block and then allocates it. Once blocks reaches most, New returns
        // null, which is how it reports that memory has run out.
        void* New(uint32_t size) override { return blocks < most ? (++blocks, std::malloc(size)) : nullptr; }
        void Dispose(void* block) override
        {
            --blocks;
            std::free(block);
        }
        int blocks = 0;
        int most = 4;
    };
    // The old heap goes first, so that its blocks are returned to the allocator they came from.
    CService::DisposeAll();
    auto allocator = std::make_unique<Stingy>();
    // The reference is taken before the allocator is moved away. The object itself stays in place,
    // so the test can still change its limit.
    int& most = allocator->most;
    CVirtualBlock::SetAllocator(std::move(allocator));
    CVirtualHeap::Get()->InitSwap(&kTemporaryFolder);
    CMemoryPixmap noise = Noise(1024, 1024);
    CVirtualPixmap pixmap(3, 1024, 1024, 1, CVirtualPixmap::kPreset + 2,
        CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::WhenUsed);
    most = 0;
    EXPECT_THROW(CopyPixels(pixmap, noise), CSystemError);
    most = 4;
    CopyPixels(pixmap, noise);
    ExpectSamePixels(pixmap, noise);
    CService::DisposeAll();
    CVirtualBlock::SetAllocator(nullptr);
}

TEST(CVirtualPixmap, StoresTheSameAsAMemoryPixmap)
{
    CVirtualHeap::Get()->InitSwap(&kTemporaryFolder);
    const struct {
        uint8_t depth;
        EPixSample sample;
    } cases[] = { { 3, kPixSample_U8 }, { 4, kPixSample_U16 }, { 5, kPixSample_F32 } };
    for (const auto& c : cases) {
        const int32_t bits = 1 << c.depth;
        SCOPED_TRACE(bits);
        // The view points into the pixmap, so it's valid only as long as the pixmap lives. The
        // temporaries that work returns below last until the comparison is done.
        const auto bytes = [=](const CMemoryPixmap& pixmap) {
            return std::string_view(
                reinterpret_cast<const char*>(pixmap.Base()), size_t(pixmap.Area()) * 3 * bits / 8);
        };
        CMemoryPixmap part(bits, 77, 55, 3, 1, 0);
        // Bytes below 64 can't form an infinite or invalid float, which keeps the samples usable
        // at 32 bits.
        for (size_t i = 0; i < bytes(part).size(); ++i)
            part.Base()[i] = uint8_t(i * 7 % 64);
        /// Returns the pixels that were swapped out of the pixmap.
        const auto work = [&](CPixmap& pixmap) {
            CMemoryPixmap exchanged = part;
            pixmap.Clear();
            // The areas overlap, so the pixels swapped out at the end bear traces of all the steps
            // before.
            ScalePixels(pixmap, exchanged, { 10, 20, 290, 190 }, exchanged.Bounds(), c.sample);
            FillPixels(pixmap, CRectL(100, 100, 250, 199), uint32_t(0x01010101), 1, 1);
            InvertPixels(pixmap, CRectL(0, 0, 150, 150), 2, 1);
            SwapPixels(pixmap, exchanged, { 80, 80, 157, 135 }, exchanged.Bounds());
            return exchanged;
        };
        CMemoryPixmap memory(bits, 300, 200, 3, 1, 0);
        CVirtualPixmap tiles(c.depth, 300, 200, 3, CVirtualPixmap::kPreset,
            CVirtualPixmap::ETileOrder::PlaneByPlane, CVirtualPixmap::EAllocation::WhenUsed);
        EXPECT_TRUE(bytes(work(tiles)) == bytes(work(memory)));
        CMemoryPixmap back(bits, 300, 200, 3, 1, 0);
        CopyPixels(back, tiles);
        EXPECT_TRUE(bytes(back) == bytes(memory));
    }
}

TEST(CVirtualPixmap, ChoosesTheTileSizeByDepth)
{
    // In the cases without a preset, a tile class of n stands for 256 << n bytes: class 6 is 16
    // KiB, which holds 128 x 64 samples of 16 bits.
    struct {
        uint8_t depth, tileClass;
        int32_t width, height;
    } cases[] = { { 3, CVirtualPixmap::kPreset + 1, 128, 128 }, { 5, CVirtualPixmap::kPreset + 2, 256, 256 },
        { 0, 0, 64, 32 }, { 4, 6, 128, 64 }, { 5, 15, 2048, 1024 } };
    for (const auto& c : cases) {
        const CVirtualPixmap pixmap(c.depth, 300, 200, 3, c.tileClass,
            CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::WhenUsed);
        EXPECT_EQ(pixmap.GetTileWidth(), c.width);
        EXPECT_EQ(pixmap.GetTileHeight(), c.height);
    }
    const CVirtualPixmap pixmap(3, 300, 200, 3, CVirtualPixmap::kPreset + 1,
        CVirtualPixmap::ETileOrder::Interleaved, CVirtualPixmap::EAllocation::WhenUsed);
    // 300 pixels take 3 columns of 128, and the planes of a tile follow each other: (1 * 3 + 2) *
    // 3 + 1 = 16.
    EXPECT_EQ(pixmap.TileXYZToIndex(2, 1, 1), 16u);
    EXPECT_THROW(CVirtualPixmap(6, 1, 1, 1, 0, CVirtualPixmap::ETileOrder::Interleaved,
                     CVirtualPixmap::EAllocation::WhenUsed),
        CSystemError);
}
