#pragma once

#include "foundation/CFlags.h"
#include "views/CWindowState.h"

#include <cstdint>

namespace Teskar {
class CMemoryContainer;
}

namespace Project {

/// What the plug-in remembers between runs, in a file of typed records. Unknown records are skipped.
struct PPreferences {
    static constexpr uint32_t kDefaultFlags = 3;

    PPreferences() { fWindowState.fPos = Teskar::kUpperMiddle; }

    Teskar::CFlags<uint32_t> fFlags = kDefaultFlags;
    /// Of the main dialog, which is as large as the monitor allows
    Teskar::CWindowState fWindowState;

    /// Resets everything but the window's last position; its size comes from the layout.
    void SetDefaults();

    /// If there is no file, the values are unchanged. A damaged one throws, and keeps what was read up to
    /// that point.
    void Load();
    void Save() const;

    void GetStream(Teskar::CMemoryContainer& data);
    void PutStream(Teskar::CMemoryContainer& data) const;
};

} // namespace Project
