#include "platform/desktop/WindowPeer.h"

#include "platform/Clock.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSWindow.h"

#include <QEvent>
#include <QWidget>
#include <QWindow>

#include <utility>

namespace platform {

namespace {

/// No desktop tells when the user lets go of a window's edge.
constexpr int kEndOfChange = 200;
/// How long a window manager may take to put a window elsewhere.
constexpr double kAnswerTime = 0.5;

NSRect FlipOnScreen(const QRect& rect)
{
    return { platform::FlipOnScreen({ double(rect.left()), double(rect.bottom() + 1) }),
        { double(rect.width()), double(rect.height()) } };
}

} // namespace

WindowPeer::WindowPeer(NSWindow& window)
    : QObject(window.Widget())
    , fWindow(&window)
{
    fEndOfChange.setSingleShot(true);
    fEndOfChange.setInterval(kEndOfChange);
    connect(&fEndOfChange, &QTimer::timeout, this, &WindowPeer::EndChange);
    window.Widget()->installEventFilter(this);
}

WindowPeer& WindowPeer::Of(const NSWindow& window)
{
    return *window.fPeer;
}

void WindowPeer::Leave()
{
    fWindow = nullptr;
    fEndOfChange.stop();
}

void WindowPeer::Place(const QRect& geometry, bool isResizable)
{
    QWidget& widget = *fWindow->Widget();
    const bool wasPlacing = std::exchange(fIsPlacing, true);
    if (isResizable) {
        widget.setMinimumSize(0, 0);
        widget.setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
    } else
        widget.setFixedSize(geometry.size());
    widget.setGeometry(geometry);
    fIsPlacing = wasPlacing;
}

void WindowPeer::SetFlags(Qt::WindowFlags flags)
{
    QWidget& widget = *fWindow->Widget();
    if (widget.windowFlags() == flags)
        return;
    if (widget.isVisible()) {
        // In place: the widget's own function would hide the window, and lose where it is.
        widget.overrideWindowFlags(flags);
        widget.windowHandle()->setFlags(flags);
    } else
        widget.setWindowFlags(flags);
}

void WindowPeer::ExpectChanges()
{
    fQuietUntil = GetCurrentEventTime() + kAnswerTime;
}

bool WindowPeer::eventFilter(QObject*, QEvent* event)
{
    if (!fWindow)
        return false;
    switch (event->type()) {
    case QEvent::Move:
    case QEvent::Resize:
        FollowGeometry();
        return false;
    case QEvent::Close:
        // The desktop's own dialogs know what to do.
        if (!fWindow->contentView())
            return false;
        event->ignore();
        Close();
        return true;
    case QEvent::WindowStateChange:
        FollowState();
        return false;
    default:
        return false;
    }
}

void WindowPeer::FollowGeometry()
{
    if (fIsPlacing)
        return;
    QRect geometry = fWindow->Widget()->geometry();
    geometry.setTop(geometry.top() + int(fWindow->ContentTop()));
    const NSRect rect = FlipOnScreen(geometry);
    if (rect == fWindow->fContentRect)
        return;

    const bool isUser = fWindow->fIsOnScreen && fWindow->delegate() && GetCurrentEventTime() >= fQuietUntil;
    if (!isUser)
        return fWindow->MoveTo(rect);
    fWindow->retain();
    FollowUser(geometry);
    fWindow->release();
}

void WindowPeer::FollowUser(const QRect& geometry)
{
    NSWindow& window = *fWindow;
    NSRect rect = FlipOnScreen(geometry);
    NSSize size = window.frameRectForContentRect(rect).size;
    if (size == window.frame().size) {
        if (!std::exchange(fIsMoving, true))
            TellDelegate(window, [](NSWindowDelegate& delegate) { delegate.windowWillMove(); });
    } else {
        fIsResizing = true;
        TellDelegate(window, [&](NSWindowDelegate& delegate) { size = delegate.windowWillResize(size); });
    }
    fEndOfChange.start();

    const NSSize contentSize = window.contentRectForFrameRect({ {}, size }).size;
    rect.origin.y += rect.size.height - contentSize.height;
    const bool isOther = contentSize != rect.size;
    rect.size = contentSize;
    window.MoveTo(rect);
    if (isOther)
        window.PlaceWidget();
}

void WindowPeer::EndChange()
{
    NSWindow& window = *fWindow;
    window.retain();
    if (std::exchange(fIsMoving, false))
        TellDelegate(window, [](NSWindowDelegate& delegate) { delegate.windowDidMove(); });
    if (std::exchange(fIsResizing, false))
        TellDelegate(window, [](NSWindowDelegate& delegate) { delegate.windowDidResize(); });
    window.release();
}

bool WindowPeer::Close()
{
    if (!(fWindow->styleMask() & NSClosableWindowMask)
        || IsBlockedByModalWindow(fWindow->Widget()->windowHandle()))
        return false;
    bool isAllowed = true;
    TellDelegate(*fWindow, [&](NSWindowDelegate& delegate) { isAllowed = delegate.windowShouldClose(); });
    if (isAllowed && fWindow)
        fWindow->close();
    return isAllowed;
}

void WindowPeer::FollowState()
{
    const bool isMinimized = fWindow->isMiniaturized();
    if (isMinimized == std::exchange(fWasMinimized, isMinimized))
        return;
    ExpectChanges();
    NSWindow& window = *fWindow;
    if (isMinimized)
        ForgetKeyWindow(window);
    TellDelegate(window, [&](NSWindowDelegate& delegate) {
        if (isMinimized)
            delegate.windowDidMiniaturize();
        else
            delegate.windowDidDeminiaturize();
    });
}

void TellDelegate(NSWindow& window, const std::function<void(NSWindowDelegate&)>& message)
{
    NSWindowDelegate* delegate = window.delegate();
    if (!delegate)
        return;
    window.retain();
    Guarded([&] { message(*delegate); });
    window.release();
}

} // namespace platform
