/*
 * Packs bytes into packets that start with a header, and unpacks them. A header below 128 precedes
 * that many literal bytes plus one; a header above 128 means that the next byte is repeated 257
 * minus header times. PackBytes splits the source into runs of equal bytes, and CPacker either
 * writes a run as a repeat or adds it to the pending literal, which Finish writes out.
 */
#include "foundation/PackBits.h"

#include <algorithm>
#include <cstring>

namespace Teskar {

namespace {

constexpr uint32_t kMaximumPacketLength = 128;
// A repeat takes two bytes, so a run of two saves nothing inside a literal.
constexpr uint32_t kMinimumRepeatLength = 3;
// The decoder skips this header. The packer can't produce it: literals give 0 to 127, and repeats
// of 2 to 128 give 255 to 129.
constexpr uint8_t kEmptyPacket = 128;

/// Writes packets. Literal bytes are collected until there is a repeat or the packet is full.
class CPacker {
public:
    explicit CPacker(uint8_t* out)
        : fStart(out)
        , fOut(out)
    {
    }

    void AddRun(const uint8_t* run, uint32_t count)
    {
        if (count >= kMinimumRepeatLength) {
            WriteLiteral(fLiteralCount);
            WriteRepeat(*run, count);
            return;
        }
        // Points into the source instead of copying, so runs must be added in source order without
        // gaps.
        if (fLiteralCount == 0)
            fLiteral = run;
        fLiteralCount += count;
        // Adding 2 bytes to 127 makes 129: 128 are written and one stays pending.
        if (fLiteralCount >= kMaximumPacketLength)
            WriteLiteral(kMaximumPacketLength);
    }

    uint32_t Finish()
    {
        WriteLiteral(fLiteralCount);
        return uint32_t(fOut - fStart);
    }

private:
    void WriteRepeat(uint8_t byte, uint32_t count)
    {
        *fOut++ = uint8_t(257 - count);
        *fOut++ = byte;
    }

    void WriteLiteral(uint32_t count)
    {
        if (count == 0)
            return;
        // A lone pair takes two bytes as a repeat, but three as a literal.
        if (count == 2 && fLiteral[0] == fLiteral[1]) {
            WriteRepeat(fLiteral[0], 2);
        } else {
            *fOut++ = uint8_t(count - 1);
            fOut = std::copy_n(fLiteral, count, fOut);
        }
        fLiteral += count;
        fLiteralCount -= count;
    }

    uint8_t* fStart;
    uint8_t* fOut;
    const uint8_t* fLiteral = nullptr;
    uint32_t fLiteralCount = 0;
};

} // namespace

uint32_t PackBytes(const uint8_t* source, uint8_t* destination, uint32_t count)
{
    CPacker packer(destination);
    const uint8_t* const end = source + count;
    while (source < end) {
        // Limits a run to one packet: 300 equal bytes become runs of 128, 128 and 44.
        const uint8_t* const limit = source + std::min(uint32_t(end - source), kMaximumPacketLength);
        const uint8_t first = *source;
        const uint8_t* const runEnd = std::find_if(source, limit, [first](uint8_t b) { return b != first; });
        packer.AddRun(source, uint32_t(runEnd - source));
        source = runEnd;
    }
    return packer.Finish();
}

uint32_t UnpackBytes(const uint8_t* source, uint8_t* destination, uint32_t count)
{
    const uint8_t* const start = source;
    // Only the output is counted, so the source must hold packets for all `count` bytes.
    while (count > 0) {
        const uint8_t header = *source++;
        if (header == kEmptyPacket)
            continue;
        if (header < kEmptyPacket) {
            const uint32_t length = header + 1u;
            std::memcpy(destination, source, std::min(length, count));
            // Skips the whole packet even if only part of it was wanted, so the result includes
            // its unused bytes.
            source += length;
            destination += std::min(length, count);
            count -= std::min(length, count);
        } else {
            const uint32_t length = std::min(257u - header, count);
            std::memset(destination, *source++, length);
            destination += length;
            count -= length;
        }
    }
    return uint32_t(source - start);
}

} // namespace Teskar
