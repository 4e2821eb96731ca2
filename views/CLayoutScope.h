#pragma once

#include "app/DisposeLater.h"

namespace Teskar {

class CContext;

/// Must exist while views of a window are being moved, added or removed. Native controls are hidden if
/// something else covers them, which isn't known until all views are in place, so they are updated when the
/// outermost scope ends.
class CLayoutScope {
public:
    /// Does nothing if there is no context.
    explicit CLayoutScope(CContext* context);
    CLayoutScope(const CLayoutScope&) = delete;
    CLayoutScope& operator=(const CLayoutScope&) = delete;
    ~CLayoutScope();

private:
    /// A hook may dispose of the window.
    CEventScope fEvent;
    CContext* fContext;
};

} // namespace Teskar
