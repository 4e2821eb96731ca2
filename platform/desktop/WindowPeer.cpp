/*
 * Connects a window to its Qt widget in both directions. An event filter hands the widget's events
 * to the peer: moves and resizes update the window's coordinates, and close requests and changes
 * of state go on to the window and its delegate. `fIsPlacing` is set while the program itself
 * changes the widget, and `fQuietUntil` marks a time in which changes count as the window
 * manager's; what remains is the user's. A user's change lasts until the timer runs out, and
 * `EndChange` then removes temporary limits and reports the end. After `Leave`, events are
 * ignored.
 */
#include "platform/desktop/WindowPeer.h"

#include "platform/Clock.h"
#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSWindow.h"

#include <QEvent>
#include <QGuiApplication>
#include <QTimer>
#include <QWidget>
#include <QWindow>
#include <xcb/xcb.h>

#include <cstdlib>
#include <memory>
#include <string_view>
#include <utility>

namespace platform {

namespace {

/// Desktops don't report when the user releases a window's edge, so a change ends after this many
/// milliseconds without movement.
constexpr int kEndOfChange = 200;
/// How long a window manager can take to move a window.
constexpr double kAnswerTime = 0.5;

// Waits for the server's answer, so each call costs a round trip. An atom that doesn't exist yet
// is created, and a failed request gives `XCB_ATOM_NONE`. The length is passed along, so the name
// needn't end with a null character. XCB allocates the reply with `malloc`, hence `free`.
xcb_atom_t Atom(xcb_connection_t* connection, std::string_view name)
{
    const auto request = xcb_intern_atom(connection, false, uint16_t(name.size()), name.data());
    const std::unique_ptr<xcb_intern_atom_reply_t, decltype(&std::free)> reply(
        xcb_intern_atom_reply(connection, request, nullptr), &std::free);
    return reply ? reply->atom : xcb_atom_t(XCB_ATOM_NONE);
}

} // namespace

/// Owns the peer, and is owned by the widget.
class WindowPeer::Watcher : public QObject {
public:
    // As a child of the widget, the watcher is deleted along with it, and the peer along with the
    // watcher.
    Watcher(QWidget& widget, std::unique_ptr<WindowPeer> peer)
        : QObject(&widget)
        , fPeer(std::move(peer))
    {
        widget.installEventFilter(this);
    }

    bool eventFilter(QObject*, QEvent* event) override { return fPeer->Take(*event); }

private:
    std::unique_ptr<WindowPeer> fPeer;
};

WindowPeer* WindowPeer::Make(NSWindow& window)
{
    std::unique_ptr<WindowPeer> peer(new WindowPeer(window));
    // Taken before the move, which leaves `peer` empty.
    WindowPeer* const made = peer.get();
    new Watcher(*window.Widget(), std::move(peer));
    return made;
}

// The timer is also the context of its connection, so the callback can't run after the widget has
// deleted the timer.
WindowPeer::WindowPeer(NSWindow& window)
    : fWindow(&window)
    , fEndOfChange(new QTimer(window.Widget()))
{
    // Each `start` begins the interval again, so a long drag gives one timeout after its last
    // step, not one for every 200 ms.
    fEndOfChange->setSingleShot(true);
    fEndOfChange->setInterval(kEndOfChange);
    QObject::connect(fEndOfChange, &QTimer::timeout, fEndOfChange, [this] { EndChange(); });
}

WindowPeer& WindowPeer::Of(const NSWindow& window)
{
    return *window.fPeer;
}

void WindowPeer::Leave()
{
    fWindow = nullptr;
    // `EndChange` uses the window without checking for null, so it mustn't run after this.
    fEndOfChange->stop();
}

void WindowPeer::Place(const QRect& geometry, bool isResizable)
{
    QWidget& widget = *fWindow->Widget();
    // Qt can send move and resize events from within these calls, and `FollowGeometry` has to
    // ignore them. The earlier value is put back instead of false, so that a nested call doesn't
    // end the protection of the outer one.
    const bool wasPlacing = std::exchange(fIsPlacing, true);
    // A fixed size sets the minimum and maximum, which `ContentOnScreen` and `RestoreFixedSize`
    // later read as the intended size. For other windows, old limits would restrict the new
    // geometry, but during a resize by the user, those from `Limit` have to stay.
    if (!isResizable)
        widget.setFixedSize(geometry.size());
    else if (!fIsResizing)
        EndLimits();
    widget.setGeometry(geometry);
    fIsPlacing = wasPlacing;
}

void WindowPeer::SetFlags(uint32_t desktopFlags)
{
    const Qt::WindowFlags flags = QFlag(desktopFlags);
    QWidget& widget = *fWindow->Widget();
    if (widget.windowFlags() == flags)
        return;
    if (widget.isVisible()) {
        // Changes the flags in place, since `setWindowFlags` would hide the window and lose its position.
        widget.overrideWindowFlags(flags);
        // The call above only changes the widget's own record, so the native window has to be told
        // separately.
        widget.windowHandle()->setFlags(flags);
    } else
        widget.setWindowFlags(flags);
}

void WindowPeer::UpdateTaskbars()
{
    const auto* const x11 = qGuiApp->nativeInterface<QNativeInterface::QX11Application>();
    // Qt's offscreen platform has no connection.
    xcb_connection_t* const connection = x11 ? x11->connection() : nullptr;
    // Other floating panels are mostly popups, which aren't in taskbars anyway.
    const bool isPalette = fWindow->isFloatingPanel() && fWindow->styleMask() & NSTitledWindowMask;
    if (!connection || !isPalette)
        return;
    const xcb_window_t root = xcb_setup_roots_iterator(xcb_get_setup(connection)).data->root;
    // Requests about a window's state go to the root window with these two masks, which is how the
    // window manager receives them.
    constexpr uint32_t kManager = XCB_EVENT_MASK_SUBSTRUCTURE_REDIRECT | XCB_EVENT_MASK_SUBSTRUCTURE_NOTIFY;
    xcb_client_message_event_t message{};
    message.response_type = XCB_CLIENT_MESSAGE;
    // The data are five 32-bit values. Those not set here stay 0.
    message.format = 32;
    message.window = xcb_window_t(fWindow->Widget()->windowHandle()->winId());
    message.type = Atom(connection, "_NET_WM_STATE");
    message.data.data32[0] = !fWindow->isMiniaturized(); // 1 adds the state, 0 removes it
    for (const char* state :
        { "_NET_WM_STATE_SKIP_TASKBAR", "_NET_WM_STATE_SKIP_PAGER", "_KDE_NET_WM_STATE_SKIP_SWITCHER" }) {
        message.data.data32[1] = Atom(connection, state);
        xcb_send_event(connection, false, root, kManager, reinterpret_cast<const char*>(&message));
    }
}

void WindowPeer::ExpectChanges()
{
    // At time 100, for example, changes before 100.5 aren't reported to the delegate as the
    // user's.
    fQuietUntil = GetCurrentEventTime() + kAnswerTime;
}

bool WindowPeer::Take(QEvent& event)
{
    if (!fWindow)
        return false;
    switch (event.type()) {
    case QEvent::Move:
    case QEvent::Resize:
        Guarded([this] { FollowGeometry(); });
        return false;
    case QEvent::Close:
        if (fWindow->IsDialog())
            return false;
        // Qt would hide the widget by itself if the event were accepted. `Close` decides instead,
        // and may leave the window open.
        event.ignore();
        Close();
        return true;
    case QEvent::WindowStateChange:
        FollowState();
        return false;
    default:
        return false;
    }
}

// Ends in one of three ways: the change is ignored, taken over silently for the program or window
// manager, or passed to `FollowUser`. Without a delegate, nobody needs to be asked, so the silent
// way is enough.
void WindowPeer::FollowGeometry()
{
    // Some window managers move a window by the height of its title when it is hidden.
    const bool isHidden = !fWindow->fIsOnScreen && !fWindow->IsDialog();
    if (fIsPlacing || isHidden)
        return;
    const NSRect rect = ContentOnScreen();
    if (rect == fWindow->fContentRect)
        return;

    const bool isUser = fWindow->fIsOnScreen && fWindow->delegate() && GetCurrentEventTime() >= fQuietUntil;
    if (!isUser)
        return fWindow->MoveTo(rect);
    const Kept kept(fWindow);
    FollowUser(rect);
}

void WindowPeer::FollowScreens()
{
    ExpectChanges();
    // Only the origin is taken over, so the window's size is unaffected.
    fWindow->fContentRect.origin = ContentOnScreen().origin;
}

NSRect WindowPeer::ContentOnScreen() const
{
    QRect geometry = fWindow->Widget()->geometry();
    // The size has to be set before the top. `setTop` keeps the lower edge and so takes the title
    // off the height: with a top of 100, a height of 322 and a title of 22, the content begins at
    // 122 and is 300 high.
    if (HasFixedSize())
        geometry.setSize(fWindow->Widget()->minimumSize());
    geometry.setTop(geometry.top() + int(fWindow->ContentTop()));
    return OnScreen(geometry);
}

void WindowPeer::FollowUser(NSRect rect)
{
    NSWindow& window = *fWindow;
    NSSize size = window.frameRectForContentRect(rect).size;
    if (size == window.frame().size) {
        // The delegate hears of a move once, at its first step, but is asked about the size at
        // every step of a resize.
        if (!std::exchange(fIsMoving, true))
            NotifyDelegate(window, [](NSWindowDelegate& delegate) { delegate.windowWillMove(); });
    } else {
        // Set before other code runs, since `Place` would remove the limits otherwise.
        fIsResizing = true;
        NotifyDelegate(window, [&](NSWindowDelegate& delegate) { size = delegate.windowWillResize(size); });
    }
    fEndOfChange->start();

    const NSSize contentSize = window.contentRectForFrameRect({ {}, size }).size;
    // The y axis points up, so the origin is the lower edge. Moving it by the difference keeps the
    // upper edge: if 300 at y 100 is reduced to 280, y becomes 120, and the top stays at 400.
    rect.origin.y += rect.size.height - contentSize.height;
    const NSSize wanted = std::exchange(rect.size, contentSize);
    window.MoveTo(rect);
    Limit(wanted, contentSize);
}

/// Gives the window the allowed size, and sets it as a limit for the window manager, which would keep
/// requesting other sizes otherwise.
void WindowPeer::Limit(const NSSize& wanted, const NSSize& allowed)
{
    QWidget& widget = *fWindow->Widget();
    const bool wasPlacing = std::exchange(fIsPlacing, true);
    const int bar = int(fWindow->ContentTop());
    // If the user wants a width of 150 and 200 is allowed, 200 becomes the minimum; if 900 is
    // wanted and 800 allowed, 800 becomes the maximum. Equal values set no limit. Heights also
    // include the title, which is part of the widget.
    if (wanted.width < allowed.width)
        widget.setMinimumWidth(int(allowed.width));
    else if (wanted.width > allowed.width)
        widget.setMaximumWidth(int(allowed.width));
    if (wanted.height < allowed.height)
        widget.setMinimumHeight(int(allowed.height) + bar);
    else if (wanted.height > allowed.height)
        widget.setMaximumHeight(int(allowed.height) + bar);
    fIsPlacing = wasPlacing;
}

void WindowPeer::EndLimits()
{
    fWindow->Widget()->setMinimumSize(0, 0);
    fWindow->Widget()->setMaximumSize(QWIDGETSIZE_MAX, QWIDGETSIZE_MAX);
}

bool WindowPeer::HasFixedSize() const
{
    return !fWindow->IsDialog() && !(fWindow->styleMask() & NSResizableWindowMask);
}

/// When a window comes to a monitor with another scale, X keeps its pixels, so its size in points changes.
void WindowPeer::RestoreFixedSize()
{
    NSWindow& window = *fWindow;
    const QSize excess = window.Widget()->size() - window.Widget()->minimumSize();
    if (!HasFixedSize() || excess.isNull())
        return;
    // Its centre stays, since that decides which monitor it is on.
    NSRect frame = window.frame();
    // The window's frame has the intended size, at the upper left of the wrongly sized widget. If
    // that is 100 too wide and 60 too high, the frame moves 50 to the right and 30 down.
    frame.origin.x += excess.width() / 2;
    frame.origin.y -= excess.height() / 2;
    if (const auto screen = window.screen())
        frame = window.constrainFrameRect(frame, *screen);
    // Otherwise, Qt wouldn't notice that the limits in pixels have changed.
    EndLimits();
    ExpectChanges();
    window.MoveTo(window.contentRectForFrameRect(frame));
    window.PlaceWidget();
}

void WindowPeer::EndChange()
{
    NSWindow& window = *fWindow;
    const Kept kept(&window);
    Guarded([this] { RestoreFixedSize(); });
    if (std::exchange(fIsMoving, false))
        NotifyDelegate(window, [](NSWindowDelegate& delegate) { delegate.windowDidMove(); });
    // The flag is cleared before the delegate is called, so a resize that begins during the call
    // is recorded as a new one. Windows of a fixed size keep their limits, which are what fixes
    // it.
    if (std::exchange(fIsResizing, false)) {
        if (window.styleMask() & NSResizableWindowMask)
            EndLimits();
        // The window manager has the last word.
        Guarded([&] { window.MoveTo(ContentOnScreen()); });
        NotifyDelegate(window, [](NSWindowDelegate& delegate) { delegate.windowDidResize(); });
    }
}

void WindowPeer::Close()
{
    if (IsBlockedByModalWindow(fWindow->Widget()->windowHandle()))
        return;
    if (!(fWindow->styleMask() & NSClosableWindowMask))
        return NotifyDelegate(*fWindow, [](NSWindowDelegate& delegate) { delegate.windowWantsCancel(); });
    // Stays true if there is no delegate to object.
    bool isAllowed = true;
    NotifyDelegate(*fWindow, [&](NSWindowDelegate& delegate) { isAllowed = delegate.windowShouldClose(); });
    // The delegate may have destroyed the window, in which case `Leave` has set this to null.
    if (isAllowed && fWindow)
        fWindow->close();
}

void WindowPeer::FollowState()
{
    const bool isMinimized = fWindow->isMiniaturized();
    // The event also comes for other states, such as maximised. Only a change to or from minimised
    // goes on.
    if (isMinimized == std::exchange(fWasMinimized, isMinimized))
        return;
    ExpectChanges();
    // The request depends on whether the window is minimised, so it is sent again after each
    // change.
    UpdateTaskbars();
    NSWindow& window = *fWindow;
    const Kept kept(&window);
    if (isMinimized)
        ForgetKeyWindow(window);
    NotifyDelegate(window, [&](NSWindowDelegate& delegate) {
        if (isMinimized)
            delegate.windowDidMiniaturize();
        else
            delegate.windowDidDeminiaturize();
    });
}

// Does nothing without a delegate, so callers that expect an answer set a default beforehand, as
// `Close` does.
void NotifyDelegate(NSWindow& window, const std::function<void(NSWindowDelegate&)>& message)
{
    NSWindowDelegate* delegate = window.delegate();
    if (!delegate)
        return;
    const Kept kept(&window);
    Guarded([&] { message(*delegate); });
}

} // namespace platform
