#pragma once

#include "platform/desktop/NSWindow.h"

namespace Teskar {

class CWindow;

/// The native side of a window. It decides whether the window can become the key window or the main window.
class CNativeWindow : public platform::NSWindow {
public:
    using platform::NSWindow::NSWindow;

    bool canBecomeKeyWindow() const override;
    bool canBecomeMainWindow() const override;
};

/// Like `CNativeWindow`, but for dialogs, palettes and popups.
class CNativePanel : public platform::NSPanel {
public:
    using platform::NSPanel::NSPanel;

    bool canBecomeKeyWindow() const override;
    bool canBecomeMainWindow() const override;
};

} // namespace Teskar
