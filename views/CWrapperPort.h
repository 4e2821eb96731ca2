#pragma once

#include "graphics/CSystemPort.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSGraphicsContext.h"

namespace Teskar {

/// Draws into a context that belongs to somebody else, in the coordinates that this has. It has no bounds of
/// its own, so its clip is up to the caller.
class CWrapperPort : public CSystemPort {
public:
    CWrapperPort(platform::NSGraphicsContext* context, void* device)
        : fContext(context)
        , fDevice(device)
    {
    }

    platform::NSGraphicsContext* GetOSPort() const override { return fContext; }
    void* GetOSDevice() const override { return fDevice; }
    /// Only the height, by which a port finds the context's top
    void GetPortBounds(CRectL& bounds) const override
    {
        bounds = {};
        if (fContext)
            bounds.bottom = int32_t(CGContextGetCTM(fContext->graphicsPort()).ty);
    }
    void GetDrawBounds(CRectL&) const override { }

private:
    platform::NSGraphicsContext* fContext;
    void* fDevice;
};

} // namespace Teskar
