#pragma once

#include "host/HostProtocol.h"

#include <string>
#include <string_view>

namespace editor {

struct ToningValue {
    const char* name;
    float host::ToningVars::*field;
};

/// The settings that are plain numbers, by the names that they have outside.
constexpr ToningValue kToningValues[] = {
    { "exposure", &host::ToningVars::exposure },
    { "gamma", &host::ToningVars::gamma },
    { "radius", &host::ToningVars::radius },
    { "threshold", &host::ToningVars::threshold },
    { "contrast", &host::ToningVars::contrast },
    { "highlights", &host::ToningVars::highlights },
    { "detail", &host::ToningVars::detail },
    { "saturation", &host::ToningVars::saturation },
    { "vibrance", &host::ToningVars::vibrance },
    { "brightness", &host::ToningVars::brightness },
    { "shallow", &host::ToningVars::shallow },
};

/// One "name value" a line; each point of the curve has its input, its output and whether it is smooth.
std::string ToningText(const host::ToningVars& vars);

/// False for a text that holds no settings. What it doesn't name stays as it was.
bool ReadToning(std::string_view text, host::ToningVars& vars);

} // namespace editor
