#pragma once

#include "platform/desktop/NSView.h"

namespace platform {

class NSTimer;

/// A progress bar from 0 to 100. Changes are displayed immediately, even if no run loop is running.
class NSProgressIndicator : public NSView {
public:
    explicit NSProgressIndicator(const NSRect& frame = {});
    ~NSProgressIndicator() override;

    double doubleValue() const { return fValue; }
    void setDoubleValue(double value);
    /// For work of unknown length.
    void setIndeterminate(bool indeterminate);
    // Start and stop the animation for work of unknown length. It only moves while the run loop is running.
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
