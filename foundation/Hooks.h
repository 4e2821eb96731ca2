#pragma once

#include <cstdint>

namespace Teskar {

class CString;

/// Functions that the foundation needs from the folders that use it. Each has a safe default until it is
/// set at start-up.
struct CHooks {
    /// Releases at least this many bytes of cached memory, if possible.
    void (*memoryNeeded)(uint64_t bytes) = nullptr;

    /// Shows an error to the user (task, reason, title) and returns when it is dismissed. If this isn't set,
    /// and in silent runs, the texts go to standard error.
    void (*showAlert)(const CString& message, const CString& information, const CString& title) = nullptr;
    void (*beep)() = nullptr;

    /// Localisation by the running process; null if there is none.
    bool (*isSelfLocalized)() = nullptr;
    bool (*translateZString)(CString& text) = nullptr;
    CString (*languageCode)() = nullptr;

    /// Passes a debug line from another thread to the main thread.
    void (*postDebugLine)(const char* text, const char* file, int line, bool thenThrow) = nullptr;

    /// Puts the plug-in's own windows in the background while a file panel is open.
    void (*enterModalState)() = nullptr;
    void (*leaveModalState)() = nullptr;
};

CHooks& Hooks();

} // namespace Teskar
