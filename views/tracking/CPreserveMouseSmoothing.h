#pragma once

#include "platform/desktop/NSEvent.h"

namespace Teskar {

/// Restores the setting for merging mouse movements at the end of a scope. `off` turns merging off until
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
