#pragma once

#include <charconv>
#include <iterator>
#include <string>

namespace editor {

/// The shortest text that reads back as the same number, with a point whatever the user's locale.
inline std::string NumberText(double number)
{
    char text[32];
    return { text, std::to_chars(text, std::end(text), number).ptr };
}

} // namespace editor
