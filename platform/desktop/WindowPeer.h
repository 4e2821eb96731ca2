#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>

class QEvent;
class QRect;
class QTimer;

namespace platform {

class NSWindow;

/// Watches the desktop's side of a window, and tells apart what the user does to it and what the program
/// or the window manager does. Only the layer's own files include this.
class WindowPeer {
public:
    /// It lives as long as the window's widget.
    static WindowPeer* Make(NSWindow& window);
    WindowPeer(const WindowPeer&) = delete;
    static WindowPeer& Of(const NSWindow& window);

    /// Before the window ends, which its widget outlives.
    void Leave();

    void Place(const QRect& geometry, bool isResizable);
    /// Takes the desktop's own flags.
    void SetFlags(uint32_t flags);
    /// What follows soon is the window manager's answer, not the user's doing.
    void ExpectChanges();
    /// What follows is the user's doing.
    void ExpectUser() { fQuietUntil = 0; }

    void FollowGeometry();
    /// The window stays where it is, but counts from elsewhere.
    void FollowScreens();

private:
    class Watcher;

    explicit WindowPeer(NSWindow& window);

    /// Answers whether the widget shall not hear of it.
    bool Take(QEvent& event);
    NSRect ContentOnScreen() const;
    void FollowUser(NSRect rect);
    void Limit(const NSSize& wanted, const NSSize& allowed);
    void EndLimits();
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
