#pragma once

#include "graphics/CSystemPort.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSGraphicsContext.h"

namespace Teskar {

/// Draws into a context that belongs to somebody else, in that context's coordinates. It has no bounds of its
/// own, so the caller must set the clip.
class CWrapperPort : public CSystemPort {
public:
    CWrapperPort(platform::NSGraphicsContext* context, void* device)
        : fContext(context)
        , fDevice(device)
    {
    }

    platform::NSGraphicsContext* GetOSPort() const override { return fContext; }
    void* GetOSDevice() const override { return fDevice; }
    /// Only sets the height, which ports use to find the top of the context.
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
