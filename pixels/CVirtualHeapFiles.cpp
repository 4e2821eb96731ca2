#include "pixels/CVirtualHeap.h"

#include "foundation/CException.h"
#include "foundation/CSystemTime.h"
#include "foundation/files/CVolume.h"

#include <algorithm>
#include <string>
#include <unistd.h>

namespace Teskar {

namespace {

constexpr size_t kMaximumVolumes = CVirtualSwap::kMaximumFiles;

struct Candidate {
    CVolume volume;
    uint64_t freeSpace;
};

/// The usable volumes, the one with the most free space first.
std::vector<Candidate> FindVolumes(const std::vector<int16_t>* numbers)
{
    std::vector<Candidate> found;
    const uint32_t count = numbers ? uint32_t(numbers->size()) : CountDrives();
    for (uint32_t index = 0; index < count && found.size() < kMaximumVolumes; ++index) {
        try {
            const CVolume volume = numbers ? CVolume((*numbers)[index]) : CVolume(EVolume::Mounted, index);
            const bool isNear = numbers ? !volume.IsRemote() : volume.IsFixed();
            if (isNear && volume.IsOnline() && !volume.IsReadOnly())
                found.push_back({ volume, volume.FreeSpace() });
        } catch (const CException&) {
            // A volume that can't be queried can't be used for swapping.
        }
    }
    std::stable_sort(found.begin(), found.end(),
        [](const Candidate& a, const Candidate& b) { return a.freeSpace > b.freeSpace; });
    return found;
}

/// Creates files with unique, consecutively numbered names.
class SwapFileMaker {
public:
    explicit SwapFileMaker(std::vector<std::unique_ptr<CVirtualSwap>>& files)
        : fFiles(files)
    {
    }

    bool HasNumbers() const { return fFiles.size() < size_t(CVirtualSwap::kMaximumFiles); }

    void MakeIn(const CDirectory& directory)
    {
        RemoveStaleSwapFiles(directory);
        const auto number = uint32_t(fFiles.size());
        for (;; ++fTicks) {
            const std::string name
                = std::to_string(getpid()) + "_" + std::to_string(fTicks) + "_KSW_" + std::to_string(number);
            try {
                fFiles.push_back(std::make_unique<CVirtualSwap>(directory, name, number));
                return;
            } catch (const CSystemError& error) {
                // Before it is locked, another process can mistake the new file for a stale one and remove
                // it.
                const bool isRemoved = error.Code() == platform::fnfErr && directory.IsValid();
                if (error.Code() != platform::dupFNErr && !isRemoved)
                    throw;
            }
        }
    }

    /// Returns false if the file can't be created on the volume.
    bool TryOn(const CVolume& volume)
    {
        try {
            MakeIn(CDirectory(volume, EDirectory::ChewableItems));
            return true;
        } catch (const CException&) {
            return false;
        }
    }

private:
    std::vector<std::unique_ptr<CVirtualSwap>>& fFiles;
    uint32_t fTicks = uint32_t(CSystemTime::Now().GetOSTime());
};

} // namespace

void CVirtualHeap::InitSwap(const std::vector<int16_t>* numbers)
{
    if (fIsSwapReady)
        return;
    try {
        std::vector<Candidate> volumes = FindVolumes(numbers);
        SwapFileMaker maker(fSwapFiles);
        // First files that can grow to their full size, then one more on each volume for the remaining space.
        for (Candidate& candidate : volumes) {
            while (candidate.freeSpace > CVirtualSwap::kMaximumFileBytes && maker.HasNumbers()
                && maker.TryOn(candidate.volume))
                candidate.freeSpace -= CVirtualSwap::kMaximumFileBytes;
        }
        for (const Candidate& candidate : volumes) {
            if (maker.HasNumbers())
                maker.TryOn(candidate.volume);
        }
        if (fSwapFiles.empty())
            maker.MakeIn(CDirectory(EDirectory::ChewableItems));
    } catch (...) {
        Dispose();
        throw;
    }
    fIsSwapReady = true;
}

} // namespace Teskar
