#pragma once

#include "platform/desktop/NSView.h"

namespace platform {

class NSTimer;

/// A bar from 0 to 100. What is set is on the screen when the call returns, even if no loop runs.
class NSProgressIndicator : public NSView {
public:
    explicit NSProgressIndicator(const NSRect& frame = {});
    ~NSProgressIndicator() override;

    double doubleValue() const { return fValue; }
    void setDoubleValue(double value);
    /// For work of unknown length.
    void setIndeterminate(bool indeterminate);
    // They move the bar of such work while the loop runs.
    void startAnimation();
    void stopAnimation();

    bool isFlipped() const override { return true; }
    void drawRect(const NSRect& rect) override;

private:
    NSTimer* fTimer = nullptr;
    double fValue = 0;
    bool fIsIndeterminate = true;
};

} // namespace platform
