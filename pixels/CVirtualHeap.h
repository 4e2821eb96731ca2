#pragma once

#include "foundation/CMemVector.h"
#include "pixels/CVirtualSwap.h"

#include <array>
#include <cstdint>
#include <deque>
#include <list>
#include <memory>
#include <thread>
#include <vector>

namespace Teskar {

class CVirtualData;

/// Where the heap's blocks of memory come from.
class CVirtualAllocator {
public:
    virtual ~CVirtualAllocator() = default;

    /// Null if there is no memory.
    virtual void* New(uint32_t size) = 0;
    virtual void Dispose(void* block) = 0;
};

struct CVirtualTile;

/// A block of memory that holds a tile or is free for one.
class CVirtualBlock {
public:
    explicit CVirtualBlock(uint8_t sizeClass);
    CVirtualBlock(const CVirtualBlock&) = delete;
    CVirtualBlock& operator=(const CVirtualBlock&) = delete;
    ~CVirtualBlock();

    /// Null uses the system's memory. Only replace an allocator when none of its blocks are left.
    static void SetAllocator(std::unique_ptr<CVirtualAllocator> allocator);

    uint8_t* Memory() const { return fMemory; }
    uint32_t Bytes() const;

    CVirtualTile* tile = nullptr;

private:
    uint8_t* fMemory;
    uint8_t fSizeClass;
    bool fIsFromAllocator;
};

/// A block of pixels with a slot in a swap file. Tiles and slots come in 16 sizes: powers of two starting at
/// 256 bytes.
struct CVirtualTile {
    std::list<CVirtualBlock>::iterator block;
    CSwapPosition position = 0;
    uint16_t checkOuts = 0;
    uint8_t slotClass = 0;
    uint8_t blockClass = 0;
    bool isResident = false;
    /// The slot in the file has the tile's current contents.
    bool isStored = false;
    /// The block has changes that aren't in the file yet.
    bool isChanged = false;

    /// Tiles that are in use or too large for their slot stay in memory.
    bool IsUnloadable() const { return isResident && checkOuts == 0 && slotClass >= blockClass; }
};

/// Virtual memory for pixels. It keeps as many tiles in memory as the maximum allows, and swaps out the least
/// recently used ones. It also frees memory when an allocation elsewhere fails. Main thread only, but others
/// can work on the pixels of tiles that it has checked out.
class CVirtualHeap {
public:
    static constexpr int kClassCount = 16;
    static constexpr uint32_t TileBytes(uint8_t sizeClass) { return 256u << sizeClass; }
    /// The slot size for a packed tile.
    static constexpr uint8_t MinPackSize(uint8_t sizeClass) { return sizeClass < 7 ? 0 : sizeClass - 6; }

    static CVirtualHeap* Get(bool create = true);

    CVirtualHeap();
    CVirtualHeap(const CVirtualHeap&) = delete;
    CVirtualHeap& operator=(const CVirtualHeap&) = delete;
    ~CVirtualHeap();

    void SetVirtualMaximum(uint64_t bytes);
    uint64_t TotalBytes() const { return fTotalBytes; }

    /// Frees at least this many bytes after an allocation elsewhere has failed.
    void MemoryNeeded(uint64_t bytes);
    uint64_t DisposeVirtualBytes(uint64_t bytes);

    bool IsSwapReady() const { return fIsSwapReady; }
    /// Creates the swap files on the volumes with these numbers, or on all fixed volumes if null. If none of
    /// them can be used, creates one file in the temporary folder.
    void InitSwap(const std::vector<int16_t>* volumes);

    /// Releases everything: the tiles of all tables, the blocks and the swap files, which never shrink
    /// before.
    void Dispose();

private:
    friend class CVirtualData;

    using Blocks = std::list<CVirtualBlock>;

    std::unique_ptr<CVirtualTile> AcquireTile(uint8_t blockClass, uint8_t slotClass);
    void ReleaseTile(std::unique_ptr<CVirtualTile> tile) noexcept;
    void PreAllocateTiles(uint8_t slotClass, uint32_t wanted);
    /// Provides all the free tiles that are wanted, or throws without taking any space.
    void RequireTiles(uint8_t slotClass, uint32_t wanted);
    uint64_t AvailableSwapBytes() const;

    /// Loads the tile into memory, with its pixels if it has any.
    void Load(CVirtualTile& tile);
    void Flush(CVirtualTile& tile);
    void Touch(CVirtualTile& tile);

    void AllocateTileBlock(CVirtualTile& tile);
    void FreeTileBlock(CVirtualTile& tile) noexcept;
    uint64_t FreeVirtualBytes(uint64_t bytes);
    uint64_t DeleteVirtualBytes(uint64_t bytes);
    void PrepareSwap();

    std::vector<std::unique_ptr<CVirtualSwap>> fSwapFiles;
    std::array<std::deque<std::unique_ptr<CVirtualTile>>, kClassCount> fFreeTiles;
    /// Blocks without a tile, and those with one, least recently used first.
    std::array<Blocks, kClassCount> fCachedBlocks;
    Blocks fResidentBlocks;
    uint64_t fTotalBytes = 0;
    uint64_t fCachedBytes = 0;
    uint64_t fMaximum;
    std::vector<CVirtualData*> fTables;
    bool fIsSwapReady = false;
    const std::thread::id fThread = std::this_thread::get_id();
};

/// The tiles of a pixmap. An entry gets its tile when it is first checked out.
class CVirtualData {
public:
    enum class EPacking { Whole, Packed };

    explicit CVirtualData(uint8_t sizeClass, EPacking packing = EPacking::Whole);
    /// The copy has the same number of entries, without tiles.
    CVirtualData(const CVirtualData& other);
    CVirtualData& operator=(const CVirtualData& other);
    ~CVirtualData();

    uint32_t GetTileBytes() const { return CVirtualHeap::TileBytes(fSizeClass); }
    uint32_t GetTileCount() const { return uint32_t(fTiles.size()); }
    void SetTileCount(uint32_t count);
    /// Creates the tiles of all entries.
    void Allocate();

    /// Returns the tile's memory, which stays in place until the tile is checked in. New tiles are
    /// uninitialised.
    uint8_t* CheckOut(uint32_t index, bool touch);
    void CheckIn(uint32_t index, bool changed, bool touch);
    void ChangedTile(uint32_t index);
    void FlushTile(uint32_t index);
    void TouchTile(uint32_t index);

private:
    friend class CVirtualHeap;

    CVirtualTile& TileAt(uint32_t index);
    void ReleaseFrom(uint32_t count) noexcept;

    CVirtualHeap* fHeap;
    CMemVector<std::unique_ptr<CVirtualTile>> fTiles;
    uint8_t fSizeClass;
    uint8_t fSlotClass;
};

} // namespace Teskar
