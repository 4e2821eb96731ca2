#pragma once

#include "platform/desktop/NSWindow.h"

namespace Teskar {

class CWindow;

/// The platform's side of a window. It decides whether the window may have the keys and be the main one.
class CNativeWindow : public platform::NSWindow {
public:
    using platform::NSWindow::NSWindow;

    bool canBecomeKeyWindow() const override;
    bool canBecomeMainWindow() const override;
};

/// The same for windows that help others: dialogs, palettes, popups.
class CNativePanel : public platform::NSPanel {
public:
    using platform::NSPanel::NSPanel;

    bool canBecomeKeyWindow() const override;
    bool canBecomeMainWindow() const override;
};

} // namespace Teskar
