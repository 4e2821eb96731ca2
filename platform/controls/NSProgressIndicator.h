#pragma once

#include "platform/desktop/NSView.h"

namespace platform {

/// A bar from 0 to 100. What is set is on the screen when the call returns, even if no loop runs.
class NSProgressIndicator : public NSView {
public:
    explicit NSProgressIndicator(const NSRect& frame = {});

    double doubleValue() const { return fValue; }
    void setDoubleValue(double value);
    /// For work of unknown length.
    bool isIndeterminate() const { return fIsIndeterminate; }
    void setIndeterminate(bool indeterminate);
    void startAnimation();
    void stopAnimation();

private:
    double fValue = 0;
    bool fIsIndeterminate = true;
};

} // namespace platform
