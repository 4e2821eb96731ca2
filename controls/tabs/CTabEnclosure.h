#pragma once

#include "foundation/CPoint.h"

#include <cstdint>

namespace Teskar {

class CTabHub;
class CTabStack;
class CView;
class CWindow;

/// What holds a stack of docks and tells it how much room there is: a pane or a window.
class CTabEnclosure {
public:
    virtual ~CTabEnclosure() = default;

    virtual CTabHub* GetHub() const = 0;
    virtual CTabStack* GetStack() const = 0;
    virtual CView* GetStackParent() = 0;
    virtual CWindow* GetStackWindow();
    virtual uint32_t EnclosureIndex() const = 0;
    virtual CPointL EnclosureSize();

    /// Whether the enclosure follows the size of the stack, rather than the other way round.
    virtual bool DoesSnap() const { return false; }

    // What the stack tells. One that snaps takes the stack's size; since the stack follows it, that has to be
    // set once more afterwards.
    virtual void SnapToStack() { }
    virtual void UpdateStack() { }
    virtual void DeltaStack(int32_t /*dx*/, int32_t /*dy*/) { }
    virtual void StackEmpty() { }
    /// The top left corner, on the screen
    virtual void StackMove(const CPointL& /*topLeft*/) { }
};

} // namespace Teskar
