#pragma once

#include "foundation/CPoint.h"
#include "graphics/CRegion.h"

namespace Teskar {

class CSystemPort;

/// Keeps the origin and clip of a port for the time of some drawing. A port without a context gets one for
/// that time, if it can have one.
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
