#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>

class QEvent;
class QRect;
class QTimer;

namespace platform {

class NSWindow;

/// Watches a window's Qt widget, and distinguishes between changes by the user and those by the program or
/// the window manager. For files in `platform/`; don't include this anywhere else.
class WindowPeer {
public:
    /// Exists as long as the window's widget.
    static WindowPeer* Make(NSWindow& window);
    WindowPeer(const WindowPeer&) = delete;
    static WindowPeer& Of(const NSWindow& window);

    /// Call this before the window is destroyed, since its widget outlives it.
    void Leave();

    void Place(const QRect& geometry, bool isResizable);
    /// Takes Qt's flags.
    void SetFlags(uint32_t flags);
    /// Under X11, keeps palettes out of taskbars and Alt+Tab, except while they are minimised. Call this each
    /// time the window is shown, since desktops forget it when a window is hidden.
    void UpdateTaskbars();
    /// Attributes changes in the next moments to the window manager, not the user.
    void ExpectChanges();
    /// Attributes further changes to the user.
    void ExpectUser() { fQuietUntil = 0; }

    void FollowGeometry();
    /// Updates the window's coordinates after the screen's origin has changed, without moving the window.
    void FollowScreens();

private:
    class Watcher;

    explicit WindowPeer(NSWindow& window);

    /// Returns whether to hide the event from the widget.
    bool Take(QEvent& event);
    NSRect ContentOnScreen() const;
    void FollowUser(NSRect rect);
    void Limit(const NSSize& wanted, const NSSize& allowed);
    void EndLimits();
    bool HasFixedSize() const;
    void RestoreFixedSize();
    void Close();
    void FollowState();
    void EndChange();

    NSWindow* fWindow;
    QTimer* fEndOfChange;
    double fQuietUntil = 0;
    bool fIsPlacing = false;
    bool fIsMoving = false;
    bool fIsResizing = false;
    bool fWasMinimized = false;
};

} // namespace platform
