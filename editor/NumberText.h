#pragma once

#include <charconv>
#include <iterator>
#include <string>

namespace editor {

/// The shortest text that converts back to the same number, with a decimal point in every locale.
inline std::string NumberText(double number)
{
    char text[32];
    return { text, std::to_chars(text, std::end(text), number).ptr };
}

} // namespace editor
