#pragma once

#include <cstdint>

namespace Teskar {

/// Run-length codes `count` bytes and answers the number of bytes written.
uint32_t PackBytes(const uint8_t* source, uint8_t* destination, uint32_t count);

/// Decodes until `count` bytes are written, never more, and answers the number of bytes read.
uint32_t UnpackBytes(const uint8_t* source, uint8_t* destination, uint32_t count);

} // namespace Teskar
