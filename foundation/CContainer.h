#pragma once

#include "foundation/CBlock.h"
#include "foundation/CStream.h"

#include <cstdint>
#include <memory>

namespace Teskar {

class CFile;
class CFilePort;
enum class EFileAccess;
enum class EFilePort;

/// A sequence of bytes with a single position for reading and writing. Reading past the end throws and reads
/// nothing; writing past the end extends the container.
class CContainer : public CStream {
public:
    uint64_t GetLength() const { return fLength; }
    uint64_t GetPosition() const { return fPosition; }

    CContainer& Get(void* destination, uint64_t count) override;
    CContainer& Put(const void* source, uint64_t count) override;
    CContainer& Skip(uint64_t count) override;
    CContainer& Pad(uint64_t count) override;

    CContainer& SetReadPosition(uint64_t position);
    CContainer& SetWritePosition(uint64_t position);
    CContainer& SetLength(uint64_t length);
    virtual CContainer& GetAt(void* destination, uint64_t count, uint64_t offset);
    virtual CContainer& PutAt(const void* source, uint64_t count, uint64_t offset);

    CContainer& SkipAlign(uint64_t alignment);
    CContainer& PadAlign(uint64_t alignment);
    CContainer& FillAlign(uint64_t alignment, uint8_t byte);

    virtual CContainer& Flush() { return *this; }

protected:
    void Restart(uint64_t length);

    /// When the container is extended, the new bytes are zero.
    virtual void AdjustLength(uint64_t length) = 0;
    virtual void AdjustPosition(uint64_t position) = 0;
    virtual void Read(void* destination, uint64_t count) = 0;
    virtual void Write(const void* source, uint64_t count) = 0;

private:
    friend void Copy(CContainer& destination, CContainer& source);

    uint64_t fLength = 0;
    uint64_t fPosition = 0;
};

/// Bytes in a block that belongs to the caller. It must outlive the container, and grows with it.
class CBlockContainer : public CContainer {
public:
    explicit CBlockContainer(CBlock& block);

    /// Resets the container after the caller has changed the block.
    void SyncWithBlock();

protected:
    void AdjustLength(uint64_t length) override;
    void AdjustPosition(uint64_t) override { }
    void Read(void* destination, uint64_t count) override;
    void Write(const void* source, uint64_t count) override;

private:
    CBlock& fBlock;
};

/// Bytes in its own memory, which grows in steps of the granularity.
class CMemoryContainer : public CBlockContainer {
public:
    explicit CMemoryContainer(uint64_t granularity);

    const uint8_t* Pointer() const { return fOwnBlock->Pointer(); }

private:
    explicit CMemoryContainer(std::unique_ptr<CMemoryBlock> block);

    std::unique_ptr<CMemoryBlock> fOwnBlock;
};

/// Bytes in a file.
class CFileContainer : public CContainer {
public:
    CFileContainer(const CFile& file, EFileAccess access, EFilePort fork);
    /// Uses an open port that belongs to the caller.
    explicit CFileContainer(CFilePort& port);
    ~CFileContainer() override;

    CContainer& Flush() override;

protected:
    void AdjustLength(uint64_t length) override;
    void AdjustPosition(uint64_t position) override;
    void Read(void* destination, uint64_t count) override;
    void Write(const void* source, uint64_t count) override;

private:
    std::unique_ptr<CFilePort> fOwnPort;
    CFilePort& fPort;
};

/// Replaces the destination's contents with those of the source from its position onwards.
void Copy(CContainer& destination, CContainer& source);

} // namespace Teskar
