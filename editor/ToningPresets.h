#pragma once

#include "host/HostProtocol.h"

#include <cstdint>

namespace editor {

// The user's named toning settings, each stored in a file. Other runs can add and delete presets at any time,
// so an index always refers to the list that was returned last. If that preset no longer exists, an alert
// says so.

/// The names are sorted, end with a null pointer, and stay valid until the next call.
host::Status ListPresets(const char* const** names, int32_t* fixedCount);
/// If `index` is -1, the user chooses a file, which is added to the presets.
host::Status LoadPreset(host::ToningVars* vars, int32_t index);
/// Asks the user for a name.
host::Status SavePreset(host::ToningVars* vars);
host::Status DeletePreset(int32_t index);

} // namespace editor
