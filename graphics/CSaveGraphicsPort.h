#pragma once

#include "foundation/CPoint.h"
#include "graphics/CRegion.h"

namespace Teskar {

class CSystemPort;

/// Saves a port's origin and clip, and restores them at the end of the scope. If the port has no context, it
/// gets one for that time if possible.
class CSaveGraphicsPort {
public:
    explicit CSaveGraphicsPort(CSystemPort& port);
    ~CSaveGraphicsPort();
    CSaveGraphicsPort(const CSaveGraphicsPort&) = delete;
    CSaveGraphicsPort& operator=(const CSaveGraphicsPort&) = delete;

private:
    CSystemPort& fPort;
    CPointL fOrigin;
    CRegion fClip;
    bool fLocked = false;
};

} // namespace Teskar
