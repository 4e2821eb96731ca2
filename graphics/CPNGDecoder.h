#pragma once

#include "graphics/CPNGFormat.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace Teskar {

class CContainer;
class CMemoryPixmap;
class CStream;

/// Reads PNG images of 8 bits a sample into planes of gray or colour, and alpha where there is any. What
/// is missing of damaged data reads as zero; data that can't be an image throw.
class CPNGDecoder {
public:
    virtual ~CPNGDecoder() = default;

    /// Null for colour types that don't exist.
    std::unique_ptr<CMemoryPixmap> StreamToPixmap(CStream& stream);
    /// Reads from the container's beginning.
    std::unique_ptr<CMemoryPixmap> ContainerToPixmap(CContainer& container);

    static bool ReadSignature(CStream& stream);

protected:
    /// Takes what a chunk holds; the stream has nothing else. Answers whether more chunks are wanted.
    virtual bool ProcessChunk(CStream& chunk, uint32_t type, uint64_t length);

    const CPNGFormat& Format() const { return fFormat; }

private:
    void ReadHeader(CStream& stream);
    void ReadChunks(CStream& stream);
    std::vector<uint8_t> Inflate() const;

    CPNGFormat fFormat;
    std::vector<uint8_t> fCompressed;
};

} // namespace Teskar
