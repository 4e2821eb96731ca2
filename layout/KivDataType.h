#pragma once

#include <cstdint>

namespace Teskar::Kiv {

/// What a variable, a parameter or the result of a function holds.
enum DataType : int32_t {
    kDataTypeNone = 0,
    kDataTypeLong = 1,
    /// A variable, written &name, into which a procedure stores a number
    kDataTypeLongReference = 2,
    kDataTypeString = 3,
};

// The enumerations whose names some parameters accept
inline constexpr const char* kEnumNameBool = "bool";
inline constexpr const char* kEnumNameFrame = "frame";
inline constexpr const char* kEnumNameHorizontal = "horizontal";
inline constexpr const char* kEnumNamePlacement = "placement";
inline constexpr const char* kEnumNameVertical = "vertical";

} // namespace Teskar::Kiv
