#pragma once

#include "platform/desktop/NSEvent.h"

namespace Teskar {

/// Puts back whether mouse movements may become one, at the end of a scope. `off` keeps them apart until
/// then.
class CPreserveMouseSmoothing {
public:
    explicit CPreserveMouseSmoothing(bool off)
        : fFormer(platform::NSEvent::isMouseCoalescingEnabled())
    {
        if (off)
            platform::NSEvent::setMouseCoalescingEnabled(false);
    }
    CPreserveMouseSmoothing(const CPreserveMouseSmoothing&) = delete;
    CPreserveMouseSmoothing& operator=(const CPreserveMouseSmoothing&) = delete;
    ~CPreserveMouseSmoothing() { platform::NSEvent::setMouseCoalescingEnabled(fFormer); }

private:
    bool fFormer;
};

} // namespace Teskar
