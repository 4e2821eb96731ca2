#pragma once

#include "graphics/CSystemPort.h"

namespace Teskar {

/// Draws into a context that belongs to somebody else. It has no bounds of its own.
class CWrapperPort : public CSystemPort {
public:
    CWrapperPort(platform::NSGraphicsContext* context, void* device)
        : fContext(context)
        , fDevice(device)
    {
    }

    platform::NSGraphicsContext* GetOSPort() const override { return fContext; }
    void* GetOSDevice() const override { return fDevice; }
    void GetPortBounds(CRectL&) const override { }
    void GetDrawBounds(CRectL&) const override { }

private:
    platform::NSGraphicsContext* fContext;
    void* fDevice;
};

} // namespace Teskar
