#pragma once

#include "foundation/CPoint.h"
#include "platform/controls/NSScroller.h"

#include <cstdint>

namespace Teskar {

class CScrollBar;

/// The platform's part of a scroll bar. Its arrows, pages and knob change the framework's value.
class CNativeScrollBar : public platform::NSScroller {
public:
    explicit CNativeScrollBar(CScrollBar& bar);

    void Forget() { fBar = nullptr; }

    void mouseDown(platform::NSEvent* event) override;
    void mouseUp(platform::NSEvent* event) override;
    void trackScrollButtons(platform::NSEvent* event) override;
    void trackKnob(platform::NSEvent* event) override;

private:
    class CArrowTracker;
    class CKnobTracker;

    /// Also false if a message has destroyed the bar or its window.
    bool CanScroll() const;
    platform::NSScrollerPart PartAt(const CPointL& global) const;
    void ClickPage(platform::NSScrollerPart part);

    CScrollBar* fBar;
};

} // namespace Teskar
