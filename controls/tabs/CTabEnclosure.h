#pragma once

#include "foundation/CPoint.h"

#include <cstdint>

namespace Teskar {

class CTabHub;
class CTabStack;
class CView;
class CWindow;

/// A pane or window that contains a stack of docks, and determines how much space it has.
class CTabEnclosure {
public:
    virtual ~CTabEnclosure() = default;

    virtual CTabHub* GetHub() const = 0;
    virtual CTabStack* GetStack() const = 0;
    virtual CView* GetStackParent() = 0;
    virtual CWindow* GetStackWindow();
    virtual uint32_t EnclosureIndex() const = 0;
    virtual CPointL EnclosureSize();

    /// Whether the enclosure adapts to the size of the stack, rather than the other way round.
    virtual bool DoesSnap() const { return false; }

    // Called when the stack changes. In `SnapToStack`, an enclosure that snaps takes on the stack's size.
    // Since that resizes the stack as well, its size has to be set again afterwards.
    virtual void SnapToStack() { }
    virtual void UpdateStack() { }
    virtual void DeltaStack(int32_t /*dx*/, int32_t /*dy*/) { }
    virtual void StackEmpty() { }
    /// `topLeft` is in screen coordinates.
    virtual void StackMove(const CPointL& /*topLeft*/) { }
};

} // namespace Teskar
