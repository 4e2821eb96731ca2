/*
 * Keeps a port's origin and clip across a scope: the saved copies undo the reset caused by
 * attaching a context, and the destructor puts them back.
 */
#include "graphics/CSaveGraphicsPort.h"

#include "graphics/CSystemPort.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <utility>

namespace Teskar {

CSaveGraphicsPort::CSaveGraphicsPort(CSystemPort& port)
    : fPort(port)
    , fOrigin(port.fOrigin)
    , fClip(port.fClip)
{
    if (port.GetOSPort())
        return;
    CRegion clip = fClip;
    fLocked = port.LockFocus();
    if (!fLocked)
        return;
    port.SetOSPort(platform::NSGraphicsContext::currentContext());
    // Attaching a context resets the port's origin and clip.
    port.fOrigin = fOrigin;
    port.fClip = std::move(clip);
}

CSaveGraphicsPort::~CSaveGraphicsPort()
{
    if (fLocked) {
        fPort.FlushPortBuffer();
        fPort.UnlockFocus();
        fPort.SetOSPort(nullptr);
    }
    // SetOrigin also shifts the port's clip, so the saved clip must be put back after it.
    fPort.SetOrigin(fOrigin);
    fPort.fClip = std::move(fClip);
}

} // namespace Teskar
