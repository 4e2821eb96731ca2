#pragma once

#include "app/DisposeLater.h"

namespace Teskar {

class CContext;

/// Stands while views of a window move, come or go. Native controls are hidden where something else covers
/// them, which can only be told once all have their places: they are placed when the outermost scope ends.
class CLayoutScope {
public:
    /// Without a context it does nothing.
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
