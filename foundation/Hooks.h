#pragma once

#include <cstdint>

namespace Teskar {

class CString;

/// What the foundation asks of the rooms above it. Each function stands at a sound default until its
/// room fills it in at start-up.
struct CHooks {
    /// Gives back at least this many bytes of cached memory, if there are any.
    void (*memoryNeeded)(uint64_t bytes) = nullptr;

    /// Shows a failure to the user and returns when it is dismissed: task, reason, title. Without it,
    /// and in runs that show nothing, the texts go to standard error.
    void (*showAlert)(const CString& message, const CString& information, const CString& title) = nullptr;
    void (*beep)() = nullptr;

    /// The running process's part in localisation; without a process it is absent.
    bool (*isSelfLocalized)() = nullptr;
    bool (*translateZString)(CString& text) = nullptr;
    CString (*languageCode)() = nullptr;

    /// Posts a debug line of another thread to the main thread.
    void (*postDebugLine)(const char* text, const char* file, int line, bool thenThrow) = nullptr;

    /// The plug-in's own windows step back while a file panel is open.
    void (*enterModalState)() = nullptr;
    void (*leaveModalState)() = nullptr;
};

CHooks& Hooks();

} // namespace Teskar
