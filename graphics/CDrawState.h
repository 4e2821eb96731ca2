#pragma once

#include "graphics/CColor.h"
#include "graphics/DrawModes.h"

namespace platform {
class NSGraphicsContext;
}

namespace Teskar {

class CSystemPort;

enum class ERestore { No, AtEnd };

/// The plain state of drawing: black lines, white areas. Contexts can't be asked for what they have, so
/// it always holds that.
class CDrawState {
public:
    CDrawState() = default;
    /// When it shall restore, it applies itself to the port at its end; the port must still live then.
    CDrawState(CSystemPort& port, ERestore restore);
    /// Copies don't restore.
    CDrawState(const CDrawState& other);
    CDrawState& operator=(const CDrawState& other);
    ~CDrawState();

    void Record(const CSystemPort& port);
    /// Answers the port's context, or null without one.
    platform::NSGraphicsContext* Apply(CSystemPort& port) const;

private:
    CSystemPort* fPort = nullptr;
    ERestore fRestore = ERestore::No;
    CColor fLineColor{ 0x00000000 };
    CColor fFillColor{ 0x00FFFFFF };
    EDrawMode fMode = EDrawMode::Copy;
};

} // namespace Teskar
