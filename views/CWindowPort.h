#pragma once

#include "views/CScreenPort.h"

namespace platform {
class NSWindow;
}

namespace Teskar {

/// The port of a window's content.
class CWindowPort : public CScreenPort {
public:
    void GetPortBounds(CRectL& bounds) const override;
    void GetDrawBounds(CRectL& bounds) const override;
    CPointL GetGlobalOrigin() const override;

    virtual platform::NSWindow* GetOSWindow() const = 0;
    virtual CRegion GetVisibleRegion() const;
    /// Moves the pixels of a rectangle within the clip. Returns the area that no pixels were moved to, which
    /// has to be painted.
    virtual CRegion Scroll(const CRectL& rect, int32_t dx, int32_t dy);
};

} // namespace Teskar
