#pragma once

#include "platform/controls/NSButton.h"

namespace Teskar {

class CPushButton;

/// The native side of a push button. It looks like the default button while the mouse holds it down.
class CNativePushButton : public platform::NSButton {
public:
    explicit CNativePushButton(CPushButton& button);

    void Forget() { fButton = nullptr; }
    void mouseDown(platform::NSEvent* event) override;

private:
    void HighlightInWindow(const CPushButton* button);

    CPushButton* fButton;
};

} // namespace Teskar
