#pragma once

#include "graphics/CRetained.h"
#include "platform/drawing/NSGraphicsContext.h"

namespace Teskar {

/// Makes a context the current one for its lifetime. The platform draws there when no other context is named.
class CCurrentContext {
public:
    explicit CCurrentContext(platform::NSGraphicsContext* context)
        : fOuter(platform::NSGraphicsContext::currentContext())
    {
        platform::NSGraphicsContext::setCurrentContext(context);
    }
    ~CCurrentContext() { platform::NSGraphicsContext::setCurrentContext(fOuter.Get()); }
    CCurrentContext(const CCurrentContext&) = delete;
    CCurrentContext& operator=(const CCurrentContext&) = delete;

private:
    CRetained<platform::NSGraphicsContext> fOuter;
};

} // namespace Teskar
