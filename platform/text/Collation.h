#pragma once

#include <cstdint>
#include <string_view>

namespace platform {

constexpr uint32_t kUCCollateWidthInsensitive = 0x4;
constexpr uint32_t kUCCollateCaseInsensitive = 0x8;
constexpr uint32_t kUCCollateDiacritInsensitive = 0x10;

/// Compare two UTF-16 texts the way people sort them, and return -1, 0 or 1. Punctuation counts, and letters
/// are equal to their decomposed forms. Thread-safe.
///
/// The first uses the rules of the user's language, the second is the same for every user.
int UCCompareTextDefault(uint32_t options, std::u16string_view first, std::u16string_view second);
int UCCompareTextNoLocale(uint32_t options, std::u16string_view first, std::u16string_view second);

} // namespace platform
