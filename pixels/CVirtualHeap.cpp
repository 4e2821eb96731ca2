/*
 * Keeps tiles of pixels in memory up to a maximum and moves the least recently used ones to swap
 * files when room is needed. An entry of a table gets its tile, with a slot in a swap file, on
 * first use, and the tile gets a block of memory when it is loaded. Blocks move between the
 * resident list and the cache for their size class, and both count towards the heap's total.
 * Nothing here takes a lock, so calls belong on one thread.
 */
#include "pixels/CVirtualHeap.h"

#include "foundation/CException.h"
#include "foundation/CService.h"
#include "foundation/Hooks.h"
#include "foundation/MemoryFunctions.h"
#include "foundation/Numbers.h"

#include <algorithm>
#include <cstdlib>
#include <map>

namespace Teskar {

namespace {

constexpr uint64_t kMiB = 1024 * 1024;
constexpr uint64_t kSmallestMaximum = 16 * kMiB;
constexpr double kMemoryShare = 0.5;
/// The share of its maximum that the heap gives up when the system runs out of memory.
constexpr double kRetreat = 0.05;
/// Space for small tiles is allocated in batches, so that the swap file grows less often.
constexpr int kBatchClass = 8;

std::unique_ptr<CVirtualAllocator>& Allocator()
{
    static std::unique_ptr<CVirtualAllocator> allocator;
    return allocator;
}

[[noreturn]] void ThrowNoMoreTiles()
{
    throw CError(
        "$$$/Teskar/VirtualHeap/AcquireTileError=No more virtual tiles can be allocated.", false, true);
}

uint64_t Excess(uint64_t amount, uint64_t limit)
{
    return amount > limit ? amount - limit : 0;
}

} // namespace

CVirtualBlock::CVirtualBlock(uint8_t sizeClass)
    : fSizeClass(sizeClass)
    , fIsFromAllocator(Allocator() != nullptr)
{
    fMemory = static_cast<uint8_t*>(fIsFromAllocator ? Allocator()->New(Bytes()) : std::malloc(Bytes()));
    RSThrowNull(fMemory);
}

CVirtualBlock::~CVirtualBlock()
{
    if (!fIsFromAllocator)
        std::free(fMemory);
    else if (Allocator())
        Allocator()->Dispose(fMemory);
}

void CVirtualBlock::SetAllocator(std::unique_ptr<CVirtualAllocator> allocator)
{
    Allocator() = std::move(allocator);
}

uint32_t CVirtualBlock::Bytes() const
{
    return CVirtualHeap::TileBytes(fSizeClass);
}

CVirtualHeap* CVirtualHeap::Get(bool create)
{
    // Created first, so that it is destroyed last.
    Allocator();
    static CServiceT<CVirtualHeap> service;
    return service.Get(create);
}

CVirtualHeap::CVirtualHeap()
    : fMaximum(std::max(uint64_t(RoundF(double(GetPhysicalRAM()) * kMemoryShare)), kSmallestMaximum))
{
    Hooks().memoryNeeded = [](uint64_t bytes) {
        // Others may be using the heap while this thread is running.
        CVirtualHeap* const heap = Get(false);
        if (heap && heap->fThread == std::this_thread::get_id())
            heap->MemoryNeeded(bytes);
    };
}

CVirtualHeap::~CVirtualHeap()
{
    // The hook goes first, so that no failed allocation calls into a heap that is being taken
    // apart. Tables that outlive the heap get a null pointer, which their destructors check.
    Hooks().memoryNeeded = nullptr;
    Dispose();
    for (CVirtualData* table : fTables)
        table->fHeap = nullptr;
}

void CVirtualHeap::SetVirtualMaximum(uint64_t bytes)
{
    fMaximum = bytes;
    DisposeVirtualBytes(Excess(fTotalBytes, fMaximum));
}

void CVirtualHeap::MemoryNeeded(uint64_t bytes)
{
    // Adds a sixteenth, but at least 4 KiB and at most 64 KiB: a request for 16 KiB disposes of 20
    // KiB.
    DisposeVirtualBytes(bytes + std::clamp<uint64_t>(bytes / 16, 4096, 65536));
}

// Only cached blocks can be deleted, so tiles are first swapped out for whatever the cache lacks.
// With 10 MiB wanted and 4 MiB cached, at least 6 MiB moves to the cache first. The result is
// smaller if too many tiles are in use.
uint64_t CVirtualHeap::DisposeVirtualBytes(uint64_t bytes)
{
    FreeVirtualBytes(Excess(bytes, fCachedBytes));
    return DeleteVirtualBytes(bytes);
}

/// Swaps out the least recently used tiles until this many bytes are free.
uint64_t CVirtualHeap::FreeVirtualBytes(uint64_t bytes)
{
    uint64_t freed = 0;
    for (auto block = fResidentBlocks.begin(); freed < bytes && block != fResidentBlocks.end();) {
        CVirtualTile& tile = *(block++)->tile;
        if (!tile.IsUnloadable())
            continue;
        // Writing comes before freeing: if it throws, the tile is still resident and marked as
        // changed.
        Flush(tile);
        FreeTileBlock(tile);
        freed += TileBytes(tile.blockClass);
    }
    return freed;
}

uint64_t CVirtualHeap::DeleteVirtualBytes(uint64_t bytes)
{
    uint64_t deleted = 0;
    for (Blocks& blocks : fCachedBlocks) {
        while (deleted < bytes && !blocks.empty()) {
            deleted += blocks.front().Bytes();
            blocks.pop_front();
        }
    }
    fTotalBytes -= deleted;
    fCachedBytes -= deleted;
    return deleted;
}

void CVirtualHeap::PrepareSwap()
{
    if (!fIsSwapReady)
        InitSwap(nullptr);
}

std::unique_ptr<CVirtualTile> CVirtualHeap::AcquireTile(uint8_t blockClass, uint8_t slotClass)
{
    auto& free = fFreeTiles[slotClass];
    // A batch is 64 KiB for each class below 8: 256 tiles of 256 bytes, or 2 of 32 KiB. A shorter
    // batch will do, as one tile is enough.
    if (free.empty())
        PreAllocateTiles(slotClass, slotClass < kBatchClass ? 1u << (kBatchClass - slotClass) : 1);
    if (free.empty())
        ThrowNoMoreTiles();
    std::unique_ptr<CVirtualTile> tile = std::move(free.front());
    free.pop_front();
    tile->blockClass = blockClass;
    return tile;
}

void CVirtualHeap::ReleaseTile(std::unique_ptr<CVirtualTile> tile) noexcept
{
    if (tile->isResident)
        FreeTileBlock(*tile);
    // The slot stays with the tile for its next owner. Clearing isStored keeps Load from reading
    // the former owner's pixels back.
    tile->isStored = tile->isChanged = false;
    tile->checkOuts = 0;
    fFreeTiles[tile->slotClass].push_front(std::move(tile));
}

// Tops the free list up to the wanted number, counting what it already holds. It may end with
// fewer without an error.
void CVirtualHeap::PreAllocateTiles(uint8_t slotClass, uint32_t wanted)
{
    PrepareSwap();
    auto& free = fFreeTiles[slotClass];
    for (const auto& swap : fSwapFiles) {
        if (free.size() >= wanted)
            return;
        CSwapPosition position = 0;
        uint32_t count = swap->AllocateTiles(TileBytes(slotClass), wanted - uint32_t(free.size()), position);
        for (; count > 0; --count, position += TileBytes(slotClass) / 256) {
            auto tile = std::make_unique<CVirtualTile>();
            tile->position = position;
            tile->slotClass = tile->blockClass = slotClass;
            free.push_back(std::move(tile));
        }
    }
}

void CVirtualHeap::RequireTiles(uint8_t slotClass, uint32_t wanted)
{
    PrepareSwap();
    const uint64_t missing = Excess(wanted, fFreeTiles[slotClass].size());
    if (missing == 0)
        return;
    // The files never shrink, so a request that fails halfway would leave the disk full.
    if (missing * TileBytes(slotClass) > AvailableSwapBytes())
        ThrowNoMoreTiles();
    PreAllocateTiles(slotClass, wanted);
}

uint64_t CVirtualHeap::AvailableSwapBytes() const
{
    // Files on the same volume share its space.
    std::map<int16_t, uint64_t> rooms;
    // Two files with room for 200 MiB each on a volume with 300 MiB to spare count as 300 MiB, not
    // 400.
    for (const auto& swap : fSwapFiles)
        rooms[swap->Volume().Number()] += swap->Room();
    uint64_t available = 0;
    for (const auto& [volume, room] : rooms)
        available += std::min(room, CVirtualSwap::SpaceOn(CVolume(volume)));
    return available;
}

void CVirtualHeap::Load(CVirtualTile& tile)
{
    if (tile.isResident)
        return;
    AllocateTileBlock(tile);
    if (!tile.isStored)
        return;
    // Keeps the tile from being swapped out itself if the transfer runs out of memory.
    ++tile.checkOuts;
    try {
        fSwapFiles[CVirtualSwap::FileNumber(tile.position)]->Read(
            tile.position, tile.block->Memory(), TileBytes(tile.slotClass));
    } catch (...) {
        --tile.checkOuts;
        // The tile gives its block back rather than stay resident with partial contents. It is
        // still marked as stored, so a later Load can try again.
        FreeTileBlock(tile);
        throw;
    }
    --tile.checkOuts;
}

void CVirtualHeap::Flush(CVirtualTile& tile)
{
    // A packed tile whose slot is smaller than its block is never written; it stays in memory
    // until it is released.
    if (!tile.isResident || !tile.isChanged || tile.slotClass < tile.blockClass)
        return;
    fSwapFiles[CVirtualSwap::FileNumber(tile.position)]->Write(
        tile.position, tile.block->Memory(), TileBytes(tile.slotClass));
    tile.isStored = true;
    tile.isChanged = false;
}

void CVirtualHeap::Touch(CVirtualTile& tile)
{
    if (tile.isResident)
        fResidentBlocks.splice(fResidentBlocks.end(), fResidentBlocks, tile.block);
}

// Tries a cached block of the same class, then one released by swapping out tiles, then a new one.
// Swapping only covers what the cache and the room below the maximum don't: with a maximum of 100
// MiB, a total of 99.5 and an empty cache, a 1 MiB tile pushes out at least half a MiB. If too
// many tiles are in use, the heap exceeds its maximum.
void CVirtualHeap::AllocateTileBlock(CVirtualTile& tile)
{
    const uint64_t bytes = TileBytes(tile.blockClass);
    Blocks& cached = fCachedBlocks[tile.blockClass];
    if (cached.empty())
        FreeVirtualBytes(Excess(bytes, fCachedBytes + Excess(fMaximum, fTotalBytes)));
    if (!cached.empty()) {
        fCachedBytes -= bytes;
    } else {
        DeleteVirtualBytes(Excess(bytes, Excess(fMaximum, fTotalBytes)));
        try {
            cached.emplace_front(tile.blockClass);
        } catch (const CException&) {
            // After making room, a heap still above 16 MiB sets its maximum 5% below its size, so
            // 200 MiB becomes 190. A second failure reaches the caller before the tile or the
            // total has been updated for the new block.
            DisposeVirtualBytes(bytes);
            if (fTotalBytes > kSmallestMaximum) {
                const auto retreat = uint64_t(RoundF(double(fTotalBytes) * kRetreat));
                fMaximum = fTotalBytes - retreat;
                DisposeVirtualBytes(retreat);
            }
            cached.emplace_front(tile.blockClass);
        }
        fTotalBytes += bytes;
    }
    tile.block = cached.begin();
    tile.block->tile = &tile;
    tile.isResident = true;
    fResidentBlocks.splice(fResidentBlocks.end(), cached, tile.block);
}

// The memory stays with the heap for reuse but its contents are given up, so changes have to be
// flushed before.
void CVirtualHeap::FreeTileBlock(CVirtualTile& tile) noexcept
{
    Blocks& cached = fCachedBlocks[tile.blockClass];
    cached.splice(cached.begin(), fResidentBlocks, tile.block);
    fCachedBytes += TileBytes(tile.blockClass);
    tile.block->tile = nullptr;
    tile.isResident = false;
}

void CVirtualHeap::Dispose()
{
    // Tables come first, since releasing their tiles moves the blocks to the cache, where
    // DeleteVirtualBytes finds them. Free tiles go along with the files that their positions refer
    // to. Tables keep their entries and can get new tiles later.
    for (CVirtualData* table : fTables)
        table->ReleaseFrom(0);
    DeleteVirtualBytes(fTotalBytes);
    for (auto& tiles : fFreeTiles)
        tiles.clear();
    while (!fSwapFiles.empty())
        fSwapFiles.pop_back();
    fIsSwapReady = false;
}

CVirtualData::CVirtualData(uint8_t sizeClass, EPacking packing)
    : fHeap(CVirtualHeap::Get())
    , fSizeClass(sizeClass)
    , fSlotClass(packing == EPacking::Packed ? CVirtualHeap::MinPackSize(sizeClass) : sizeClass)
{
    fHeap->fTables.push_back(this);
}

CVirtualData::CVirtualData(const CVirtualData& other)
    : CVirtualData(other.fSizeClass)
{
    *this = other;
}

CVirtualData& CVirtualData::operator=(const CVirtualData& other)
{
    if (this != &other) {
        SetTileCount(0);
        fSizeClass = other.fSizeClass;
        fSlotClass = other.fSlotClass;
        SetTileCount(other.GetTileCount());
    }
    return *this;
}

CVirtualData::~CVirtualData()
{
    if (!fHeap)
        return;
    ReleaseFrom(0);
    auto& tables = fHeap->fTables;
    tables.erase(std::find(tables.begin(), tables.end(), this));
}

void CVirtualData::SetTileCount(uint32_t count)
{
    // The tiles must go back to the heap before resize, which would destroy them along with their
    // claim to a slot.
    ReleaseFrom(count);
    fTiles.resize(count);
}

void CVirtualData::Allocate()
{
    // Secures slots for all missing tiles first, so a lack of swap space shows before an entry has
    // changed.
    const auto missing = uint32_t(std::count(fTiles.begin(), fTiles.end(), nullptr));
    fHeap->RequireTiles(fSlotClass, missing);
    for (uint32_t index = 0; index < GetTileCount(); ++index)
        TileAt(index);
}

uint8_t* CVirtualData::CheckOut(uint32_t index, bool touch)
{
    CVirtualTile& tile = TileAt(index);
    fHeap->Load(tile);
    // Each check-out needs its own check-in; until the count is back at 0, the tile can't be
    // swapped out.
    ++tile.checkOuts;
    if (touch)
        fHeap->Touch(tile);
    return tile.block->Memory();
}

void CVirtualData::CheckIn(uint32_t index, bool changed, bool touch)
{
    if (!fTiles[index])
        return;
    CVirtualTile& tile = *fTiles[index];
    --tile.checkOuts;
    tile.isChanged |= changed;
    if (changed || touch)
        fHeap->Touch(tile);
}

void CVirtualData::ChangedTile(uint32_t index)
{
    if (fTiles[index] && fTiles[index]->isResident) {
        fTiles[index]->isChanged = true;
        fHeap->Touch(*fTiles[index]);
    }
}

void CVirtualData::FlushTile(uint32_t index)
{
    if (fTiles[index])
        fHeap->Flush(*fTiles[index]);
}

void CVirtualData::TouchTile(uint32_t index)
{
    if (fTiles[index])
        fHeap->Touch(*fTiles[index]);
}

CVirtualTile& CVirtualData::TileAt(uint32_t index)
{
    if (!fTiles[index])
        fTiles[index] = fHeap->AcquireTile(fSizeClass, fSlotClass);
    return *fTiles[index];
}

/// Releases the tiles from an index onwards, last one first. The entries remain.
void CVirtualData::ReleaseFrom(uint32_t count) noexcept
{
    // Each released tile goes to the front of the free list, so going backwards leaves the lowest
    // index there, and a table that is filled again in order gets its slots in the same order.
    for (uint32_t index = GetTileCount(); index > count;) {
        if (std::unique_ptr<CVirtualTile> tile = std::move(fTiles[--index]))
            fHeap->ReleaseTile(std::move(tile));
    }
}

} // namespace Teskar
