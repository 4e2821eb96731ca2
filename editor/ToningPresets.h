#pragma once

#include "host/HostProtocol.h"

#include <cstdint>

namespace editor {

// The user's toning settings under names of his own, each in a file. Other runs may add and delete some at
// any time, so an index means what stands there in the list that was answered last. If that is gone, the user
// is told.

/// In the order of the names, which end with null and stay valid until the next call.
host::Status ListPresets(const char* const** names, int32_t* fixedCount);
/// -1 lets the user choose a file, which becomes one of the presets.
host::Status LoadPreset(host::ToningVars* vars, int32_t index);
/// Asks for the name.
host::Status SavePreset(host::ToningVars* vars);
host::Status DeletePreset(int32_t index);

} // namespace editor
