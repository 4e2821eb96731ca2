#pragma once

#include <cstdint>

namespace Teskar::Kiv {

/// The type of a variable, a parameter or a function result.
enum DataType : int32_t {
    kDataTypeNone = 0,
    kDataTypeLong = 1,
    /// A variable, written as &name, in which a procedure stores a number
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
