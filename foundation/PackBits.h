#pragma once

#include <cstdint>

namespace Teskar {

/// Run-length encodes `count` bytes and returns the number of bytes written: at most one more for every 128
/// bytes, or part of them.
uint32_t PackBytes(const uint8_t* source, uint8_t* destination, uint32_t count);

/// Decodes exactly `count` bytes, and returns the number of bytes read.
uint32_t UnpackBytes(const uint8_t* source, uint8_t* destination, uint32_t count);

} // namespace Teskar
