#pragma once

#include "foundation/CFlags.h"
#include "views/CWindowState.h"

#include <cstdint>

namespace Teskar {
class CMemoryContainer;
}

namespace Project {

/// What the plug-in remembers from one run to the next, in a file of typed records. Records that it doesn't
/// know are passed over.
struct PPreferences {
    static constexpr uint32_t kDefaultFlags = 3;

    PPreferences() { fWindowState.fPos = Teskar::kUpperMiddle; }

    Teskar::CFlags<uint32_t> fFlags = kDefaultFlags;
    /// Of the main dialog: as large as the monitor allows.
    Teskar::CWindowState fWindowState;

    /// As before the first run, but for the window's last place; a layout gives its size.
    void SetDefaults();

    /// Without a file the values stay. A damaged one throws, and leaves what was read up to there.
    void Load();
    void Save() const;

    void GetStream(Teskar::CMemoryContainer& data);
    void PutStream(Teskar::CMemoryContainer& data) const;
};

} // namespace Project
