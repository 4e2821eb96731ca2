#pragma once

#include "foundation/CMemVector.h"
#include "pixels/CVirtualSwap.h"

#include <array>
#include <cstdint>
#include <deque>
#include <list>
#include <memory>
#include <vector>

namespace Teskar {

class CVirtualData;

/// Where the heap's blocks of memory come from.
class CVirtualAllocator {
public:
    virtual ~CVirtualAllocator() = default;

    /// Null when there is no memory.
    virtual void* New(uint32_t size) = 0;
    virtual void Dispose(void* block) = 0;
};

struct CVirtualTile;

/// A piece of memory that holds a tile, or waits for one.
class CVirtualBlock {
public:
    explicit CVirtualBlock(uint8_t sizeClass);
    CVirtualBlock(const CVirtualBlock&) = delete;
    CVirtualBlock& operator=(const CVirtualBlock&) = delete;
    ~CVirtualBlock();

    /// Null stands for the system's memory. To be replaced only while no block of the former one is left.
    static void SetAllocator(std::unique_ptr<CVirtualAllocator> allocator);

    uint8_t* Memory() const { return fMemory; }
    uint32_t Bytes() const;

    CVirtualTile* tile = nullptr;

private:
    uint8_t* fMemory;
    uint8_t fSizeClass;
    bool fIsFromAllocator;
};

/// A piece of pixels with a place in a swap file. Tiles and places come in 16 sizes, each twice the one
/// before it, from 256 bytes on.
struct CVirtualTile {
    std::list<CVirtualBlock>::iterator block;
    CSwapPosition position = 0;
    uint16_t checkOuts = 0;
    uint8_t slotClass = 0;
    uint8_t blockClass = 0;
    bool isResident = false;
    /// The place in the file holds what the tile holds.
    bool isStored = false;
    /// The block holds what isn't written yet.
    bool isChanged = false;

    /// A tile that is in use stays, and so does one that its place can't hold.
    bool IsUnloadable() const { return isResident && checkOuts == 0 && slotClass >= blockClass; }
};

/// Virtual memory for pixels. It keeps as many tiles in memory as the maximum allows and swaps out the ones
/// that were used longest ago. It also gives memory back to whoever else runs out of it. Main thread only.
class CVirtualHeap {
public:
    static constexpr int kClassCount = 16;
    static constexpr uint32_t TileBytes(uint8_t sizeClass) { return 256u << sizeClass; }
    /// The size of place for a packed tile.
    static constexpr uint8_t MinPackSize(uint8_t sizeClass) { return sizeClass < 7 ? 0 : sizeClass - 6; }

    static CVirtualHeap* Get(bool create = true);

    CVirtualHeap();
    CVirtualHeap(const CVirtualHeap&) = delete;
    CVirtualHeap& operator=(const CVirtualHeap&) = delete;
    ~CVirtualHeap();

    void SetVirtualMaximum(uint64_t bytes);
    uint64_t TotalBytes() const { return fTotalBytes; }

    /// Frees so many bytes, and some more, after somebody else didn't get them.
    void MemoryNeeded(uint64_t bytes);
    uint64_t DisposeVirtualBytes(uint64_t bytes);

    bool IsSwapReady() const { return fIsSwapReady; }
    /// Makes the swap files on the volumes of these numbers; null stands for all fixed volumes. Without any
    /// that can be used, there is one file in the temporary folder.
    void InitSwap(const std::vector<int16_t>* volumes);

    /// Gives everything back: the tiles of tables, the blocks and the swap files.
    void Dispose();

private:
    friend class CVirtualData;

    using Blocks = std::list<CVirtualBlock>;

    std::unique_ptr<CVirtualTile> AcquireTile(uint8_t blockClass, uint8_t slotClass);
    void ReleaseTile(std::unique_ptr<CVirtualTile> tile) noexcept;
    void PreAllocateTiles(uint8_t slotClass, uint32_t wanted);

    /// Puts the tile into memory, with its pixels when it has any.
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
    /// Blocks without a tile, and those with one: the one used longest ago is the first.
    std::array<Blocks, kClassCount> fCachedBlocks;
    Blocks fResidentBlocks;
    uint64_t fTotalBytes = 0;
    uint64_t fCachedBytes = 0;
    uint64_t fMaximum;
    std::vector<CVirtualData*> fTables;
    bool fIsSwapReady = false;
};

/// The tiles of one pixmap. An entry gets its tile when it is first checked out.
class CVirtualData {
public:
    enum class EPacking { Whole, Packed };

    explicit CVirtualData(uint8_t sizeClass, EPacking packing = EPacking::Whole);
    /// The copy has as many entries, without tiles.
    CVirtualData(const CVirtualData& other);
    CVirtualData& operator=(const CVirtualData& other);
    ~CVirtualData();

    uint32_t GetTileBytes() const { return CVirtualHeap::TileBytes(fSizeClass); }
    uint32_t GetTileCount() const { return uint32_t(fTiles.size()); }
    void SetTileCount(uint32_t count);
    /// Gives every entry its tile.
    void Allocate();

    /// The tile's memory, which stays where it is until the tile is checked in. What is in a new tile isn't
    /// defined.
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
