#pragma once

#include "views/CScreenPort.h"

namespace Teskar {

/// Covers all screens, or a part of them. Nothing can be drawn into it.
class CDesktopPort : public CScreenPort {
public:
    CDesktopPort();
    explicit CDesktopPort(const CRectL& bounds);

    platform::NSGraphicsContext* GetOSPort() const override { return nullptr; }
    void GetPortBounds(CRectL& bounds) const override;
    void GetDrawBounds(CRectL& bounds) const override;
    CPointL GetGlobalOrigin() const override { return fBounds.TopLeft(); }

private:
    CRectL fBounds;
};

} // namespace Teskar
