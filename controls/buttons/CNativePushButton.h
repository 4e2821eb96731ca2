#pragma once

#include "platform/controls/NSButton.h"

namespace Teskar {

class CPushButton;

/// The platform's side of a push button. While the mouse holds it, it looks like the default one.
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
