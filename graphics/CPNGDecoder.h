#pragma once

#include "graphics/CPNGFormat.h"

#include <cstdint>
#include <memory>
#include <vector>

namespace Teskar {

class CContainer;
class CMemoryPixmap;
class CStream;

/// Reads PNG images with 8 bits per sample into grey or colour planes, plus alpha if there is any. Missing
/// data reads as zero; data that can't be an image throws.
class CPNGDecoder {
public:
    virtual ~CPNGDecoder() = default;

    /// Null for invalid colour types.
    std::unique_ptr<CMemoryPixmap> StreamToPixmap(CStream& stream);
    /// Reads from the start of the container.
    std::unique_ptr<CMemoryPixmap> ContainerToPixmap(CContainer& container);

    static bool ReadSignature(CStream& stream);

protected:
    /// Receives the contents of one chunk, and nothing else, in the stream. Returns whether to continue with
    /// the next chunk.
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
