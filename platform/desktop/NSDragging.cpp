/*
 * Translates between Qt's drag and drop and the dragging methods of views, in both directions. For
 * incoming drags, an event filter on the widget wraps each event as dragging info, asks the view,
 * and turns its answer into a Qt action. For outgoing drags, `dragImage()` runs a `QDrag`, or on
 * the offscreen platform sends the same kinds of events to our windows itself. Both directions
 * share the drag pasteboard and two variables for operations, since Qt's three actions can't
 * express all of the operations. A drag must be entered before it can be dropped, because the drop
 * reuses the view's last answer.
 */
#include "platform/desktop/NSDragging.h"

#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSEvent.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/desktop/TestSeam.h"
#include "platform/drawing/NSImage.h"

#include <QBitmap>
#include <QDrag>
#include <QDragEnterEvent>
#include <QFile>
#include <QGuiApplication>
#include <QKeyEvent>
#include <QMimeData>
#include <QPixmap>
#include <QPointer>
#include <QTimer>
#include <QUrl>
#include <QWidget>
#include <QWindow>

#include <algorithm>
#include <memory>
#include <optional>
#include <utility>

namespace platform {

namespace {

/// Marks drags from this process, for which the pasteboard already has the content.
constexpr const char* kOwnDrag = "application/x-lumifuse-drag";

/// For a drag from this process: what its source allows, and what its target has done.
uint32_t gOwnOperations = NSDragOperationNone;
// Reset when `dragImage()` starts, set by the receiver on a drop, and read when the drag has
// ended.
uint32_t gOwnResult = NSDragOperationNone;

constexpr uint16_t kEscapeKey = 53;

// Comparing the process ID makes a drag from another running instance count as foreign, as its
// content isn't on our pasteboard. Without the mark, the data is empty and matches no ID.
bool IsOwn(const QMimeData& data)
{
    return data.data(kOwnDrag) == QByteArray::number(QCoreApplication::applicationPid());
}

struct OperationPair {
    uint32_t operation;
    Qt::DropAction action;
};
// The order matters, because both lookups below take the first match. `Qt::MoveAction` therefore
// becomes `NSDragOperationMove`, not generic or delete, and a mask of copy and move (1 | 16 = 17)
// becomes `Qt::CopyAction`.
constexpr OperationPair kOperations[] = {
    { NSDragOperationCopy, Qt::CopyAction },
    { NSDragOperationLink, Qt::LinkAction },
    { NSDragOperationMove, Qt::MoveAction },
    { NSDragOperationGeneric, Qt::MoveAction },
    { NSDragOperationDelete, Qt::MoveAction },
};

Qt::DropActions ActionsOf(uint32_t operations)
{
    Qt::DropActions actions;
    // Three rows share `Qt::MoveAction`, so a flag that is already set has to be kept. For a mask
    // of 16, the move row sets it, and the generic row would otherwise clear it again.
    for (const OperationPair& each : kOperations)
        actions.setFlag(each.action, actions.testFlag(each.action) || operations & each.operation);
    return actions;
}

Qt::DropAction ActionOf(uint32_t operation)
{
    const auto found = std::find_if(std::begin(kOperations), std::end(kOperations),
        [&](const OperationPair& each) { return each.operation & operation; });
    return found == std::end(kOperations) ? Qt::IgnoreAction : found->action;
}

uint32_t OperationOf(Qt::DropAction action)
{
    const auto found = std::find_if(std::begin(kOperations), std::end(kOperations),
        [&](const OperationPair& each) { return each.action == action; });
    return found == std::end(kOperations) ? uint32_t(NSDragOperationNone) : found->operation;
}

/// Limits the operations to the one that the user selects with modifier keys.
uint32_t SelectOperations(uint32_t operations, Qt::KeyboardModifiers modifiers)
{
    // Each key narrows the mask further. From 21 (copy, generic and move), Alt leaves 1 and
    // Control leaves 4, but both together leave 0, so nothing is allowed.
    if (modifiers & Qt::AltModifier)
        operations &= NSDragOperationCopy;
    if (modifiers & Qt::MetaModifier)
        operations &= NSDragOperationLink;
    if (modifiers & Qt::ControlModifier)
        operations &= NSDragOperationGeneric;
    return operations;
}

void FillPasteboard(const QMimeData& data)
{
    const QList<QUrl> urls = data.urls();
    std::vector<std::string> paths;
    for (const QUrl& url : urls) {
        // Local files take precedence: if there is at least one, other URLs in the same drag are
        // dropped.
        if (url.isLocalFile())
            paths.push_back(QFile::encodeName(url.toLocalFile()).toStdString());
    }
    NSPasteboard& pasteboard = *NSPasteboard::dragPasteboard();
    // Types are declared before the content is set, since the setters refuse undeclared types.
    // Data without URLs declares nothing, which clears what an earlier drag left and makes
    // receivers ignore this one.
    if (!paths.empty()) {
        pasteboard.declareTypes({ NSFilenamesPboardType });
        pasteboard.setFilenames(std::move(paths));
    } else if (!urls.isEmpty()) {
        pasteboard.declareTypes({ NSURLPboardType });
        pasteboard.setURL(urls.first().toString(QUrl::FullyEncoded).toStdString());
    } else {
        pasteboard.declareTypes({});
    }
}

// A snapshot of one event that doesn't keep the event itself, so it can be stored after the event
// is gone. The view must be in a window.
class DragOverView : public NSDraggingInfo {
public:
    DragOverView(const NSView& view, const QDropEvent& event)
        : fWindow(view.window())
    {
        // The position goes from the widget to Qt's global coordinates, then to screen space, and
        // finally to the window's base space.
        fLocation = fWindow->convertScreenToBase(OnScreen(view.Widget()->mapToGlobal(event.position())));
        // For our own drags, the exact mask is known. For others it is rebuilt from Qt's actions,
        // with generic added: copy and move give 1 | 16 | 4 = 21.
        const uint32_t operations = IsOwn(*event.mimeData())
            ? gOwnOperations
            : OperationsOf(event.possibleActions()) | uint32_t(NSDragOperationGeneric);
        fOperations = SelectOperations(operations, event.modifiers());
    }

    NSPoint draggingLocation() const override { return fLocation; }
    NSWindow* draggingDestinationWindow() const override { return fWindow; }
    uint32_t draggingSourceOperationMask() const override { return fOperations; }
    NSPasteboard* draggingPasteboard() const override { return NSPasteboard::dragPasteboard(); }

private:
    static uint32_t OperationsOf(Qt::DropActions actions)
    {
        uint32_t operations = NSDragOperationNone;
        for (const Qt::DropAction action : { Qt::CopyAction, Qt::LinkAction, Qt::MoveAction }) {
            if (actions & action)
                operations |= OperationOf(action);
        }
        return operations;
    }

    NSWindow* fWindow;
    NSPoint fLocation;
    uint32_t fOperations;
};

/// Notifies a view about drags over its widget.
class DragReceiver : public QObject {
public:
    // The widget is the parent and deletes the receiver along with itself.
    DragReceiver(QWidget& widget, std::vector<std::string> types)
        : QObject(&widget)
        , fTypes(std::move(types))
    {
        widget.installEventFilter(this);
        widget.setAcceptDrops(true);
    }

    void SetTypes(std::vector<std::string> types) { fTypes = std::move(types); }

    // The cast is valid because the filter is only installed on the widget from the constructor.
    // Returning true keeps handled drag events from the widget's own handlers.
    bool eventFilter(QObject* receiver, QEvent* event) override
    {
        NSView* const view = ViewOfWidget(static_cast<QWidget*>(receiver));
        const bool isDrag = event->type() == QEvent::DragEnter || event->type() == QEvent::DragMove
            || event->type() == QEvent::DragLeave || event->type() == QEvent::Drop;
        if (!isDrag || !view || !view->window())
            return false;
        const Kept kept(view);
        Guarded([&] { Serve(*view, *event); });
        return true;
    }

private:
    void Serve(NSView& view, QEvent& event)
    {
        // Has to come first, since a leave event isn't a `QDropEvent` and the cast below would be
        // invalid. A view that was never entered isn't told about the exit.
        if (event.type() == QEvent::DragLeave) {
            if (fLast)
                view.draggingExited(&fLast->info);
            fLast.reset();
            return;
        }
        auto& drop = static_cast<QDropEvent&>(event);
        // The pasteboard is filled once on entering and then serves the moves and the drop that
        // follow.
        if (event.type() == QEvent::DragEnter && !IsOwn(*drop.mimeData()))
            FillPasteboard(*drop.mimeData());
        if (!IsWanted())
            return drop.ignore();

        DragOverView info(view, drop);
        if (event.type() == QEvent::Drop) {
            // The view isn't asked again on a drop; its answer to the last move counts. If that
            // was copy (1) but performing fails, the result is 0.
            const uint32_t operation = fLast ? fLast->answer : uint32_t(NSDragOperationNone);
            fLast.reset();
            gOwnResult = Perform(view, info) ? operation : uint32_t(NSDragOperationNone);
            return Answer(drop, gOwnResult);
        }
        // Having no last state means that the view hasn't been entered yet, even if this event is
        // a move.
        const uint32_t answer = fLast ? view.draggingUpdated(&info) : view.draggingEntered(&info);
        // The info is kept because a leave event has no position to pass to `draggingExited()`.
        fLast = Last{ info, answer };
        // Must precede the acceptance below, which it would otherwise overwrite for a refused
        // operation.
        Answer(drop, answer);
        // Even if this part of the view refuses, the next part may accept.
        if (event.type() == QEvent::DragEnter)
            drop.accept();
    }

    // A view that refuses to prepare isn't asked to perform, and only a successful drop is
    // concluded.
    static bool Perform(NSView& view, DragOverView& info)
    {
        if (!view.prepareForDragOperation(&info) || !view.performDragOperation(&info))
            return false;
        view.concludeDragOperation(&info);
        return true;
    }

    static void Answer(QDropEvent& event, uint32_t operation)
    {
        const Qt::DropAction action = ActionOf(operation);
        // After a move, the other program may delete its files, although nothing here has stored them.
        const bool deletes = action == Qt::MoveAction && !IsOwn(*event.mimeData());
        // For example, generic maps to `Qt::MoveAction`, which another program gets back as a
        // copy, while our own drag keeps the move.
        event.setDropAction(deletes ? Qt::CopyAction : action);
        event.setAccepted(operation != NSDragOperationNone);
    }

    // Checked for each event against the pasteboard's current types. A receiver without types
    // wants nothing.
    bool IsWanted() const
    {
        return std::any_of(fTypes.begin(), fTypes.end(),
            [](const std::string& type) { return NSPasteboard::dragPasteboard()->containsType(type); });
    }

    /// What is currently over the view, and the view's response.
    struct Last {
        DragOverView info;
        uint32_t answer;
    };

    std::vector<std::string> fTypes;
    // Empty while no drag has been announced to the view.
    std::optional<Last> fLast;
};

/// Drags something over our own windows and drops it, if the desktop can't do that.
class HandDrag {
public:
    // The data is only referenced, so it has to outlive this object.
    HandDrag(const QMimeData& data, Qt::DropActions actions)
        : fData(data)
        , fActions(actions)
    {
    }

    /// In Qt's coordinates
    void MoveTo(const QPoint& point)
    {
        const NSWindow* const window = WindowAt(point);
        QWindow* const handle = window ? window->Widget()->windowHandle() : nullptr;
        // Cancelling tells the previous window that the drag has left and clears `fWindow`, so
        // that the new window gets an enter event below.
        if (handle != fWindow)
            Cancel();
        // Until a window accepts the move, a drop here is refused, also if there is no window at
        // this point.
        fIsAccepted = false;
        if (!handle)
            return;
        fPoint = handle->mapFromGlobal(point);
        const auto modifiers = QGuiApplication::keyboardModifiers();
        if (!fWindow) {
            fWindow = handle;
            QDragEnterEvent enter(fPoint, fActions, &fData, Qt::LeftButton, modifiers);
            QCoreApplication::sendEvent(handle, &enter);
            // The event's handler may have closed the window.
            if (!fWindow)
                return;
        }
        // Sent right after an enter event too, since `Drop()` relies on the answer to a move.
        QDragMoveEvent move(fPoint, fActions, &fData, Qt::LeftButton, modifiers);
        QCoreApplication::sendEvent(fWindow, &move);
        fIsAccepted = move.isAccepted();
    }

    /// Returns what to report to the source.
    Qt::DropAction Drop()
    {
        // The window was entered but gets no drop, so it has to be told that the drag is over.
        if (!fWindow || !fIsAccepted) {
            Cancel();
            return Qt::IgnoreAction;
        }
        QDropEvent drop(fPoint, fActions, &fData, Qt::LeftButton, QGuiApplication::keyboardModifiers());
        QCoreApplication::sendEvent(fWindow, &drop);
        return drop.isAccepted() ? drop.dropAction() : Qt::IgnoreAction;
    }

    void Cancel()
    {
        QDragLeaveEvent leave;
        if (fWindow)
            QCoreApplication::sendEvent(fWindow, &leave);
        fWindow = nullptr;
    }

private:
    const QMimeData& fData;
    Qt::DropActions fActions;
    // Becomes null by itself when the window is destroyed.
    QPointer<QWindow> fWindow;
    QPoint fPoint;
    bool fIsAccepted = false;
};

/// Follows the mouse until it is released, which drops the data, or until Escape, which cancels the drag.
void DragByHand(const QMimeData& data, Qt::DropActions actions)
{
    constexpr uint32_t kMask = NSEventMaskFromType(NSEventType::LeftMouseDragged)
        | NSEventMaskFromType(NSEventType::LeftMouseUp) | NSEventMaskFromType(NSEventType::KeyDown);
    HandDrag drag(data, actions);
    for (;;) {
        // One pool for each pass, so that autoreleased objects don't pile up during a long drag.
        NSAutoreleasePool pool;
        const NSEvent* event = NSApplication::sharedApplication()->nextEventMatchingMask(
            kMask, NSDistantFuture, NSRunLoopMode::EventTracking, true);
        if (event->type() == NSEventType::KeyDown) {
            if (event->keyCode() == kEscapeKey)
                return drag.Cancel();
            // Other keys are taken from the queue and have no effect during the drag.
            continue;
        }
        const NSWindow* window = event->window();
        const NSPoint location = event->locationInWindow();
        // An event without a window has its location in screen space already. Moving on release as
        // well makes the drop use the final position and a fresh answer.
        drag.MoveTo(OnDesktop(window ? window->convertBaseToScreen(location) : location).toPoint());
        if (event->type() == NSEventType::LeftMouseUp) {
            // The returned action isn't needed, as the receiver has stored the exact operation in
            // `gOwnResult`.
            drag.Drop();
            return;
        }
    }
}

/// Takes care of details that Qt neglects during a drag.
class DragWatcher : public QObject {
public:
    explicit DragWatcher(const QDrag& drag)
    {
        // Waits until the drag is running, since its picture only has a window then. This filter also has to
        // be installed after Qt's own, which takes all keys.
        QTimer::singleShot(0, this, [this, shape = drag.pixmap().mask()] {
            qApp->installEventFilter(this);
            for (QWindow* window : QGuiApplication::topLevelWindows()) {
                // Without a compositor, transparent pixels would hide the windows below.
                if (window->inherits("QShapedPixmapWindow"))
                    window->setMask(shape);
            }
        });
    }

    bool eventFilter(QObject*, QEvent* event) override
    {
        // Escape ends the drag while the button is still pressed.
        if (event->type() == QEvent::KeyPress && static_cast<QKeyEvent*>(event)->key() == Qt::Key_Escape)
            HoldLeftButton();
        // Lets the key through, so that Qt still handles it.
        return false;
    }
};

// The caller owns the result. The mark is set even without files or a URL, so that a drag of other
// declared types is still recognized as ours.
QMimeData* MimeDataOf(const NSPasteboard& pasteboard)
{
    auto* data = new QMimeData;
    data->setData(kOwnDrag, QByteArray::number(QCoreApplication::applicationPid()));
    QList<QUrl> urls;
    for (const std::string& path : pasteboard.filenames())
        urls.append(QUrl::fromLocalFile(QFile::decodeName(path.c_str())));
    if (!pasteboard.URL().empty())
        urls.append(QUrl(QString::fromStdString(pasteboard.URL())));
    if (!urls.isEmpty())
        data->setUrls(urls);
    return data;
}

} // namespace

NSPasteboard* NSPasteboard::dragPasteboard()
{
    static auto* const pasteboard = new NSPasteboard;
    return pasteboard;
}

// Content has to be set after this call, because any earlier content is removed even if its type
// is declared again.
void NSPasteboard::declareTypes(std::vector<std::string> types)
{
    fTypes = std::move(types);
    fFilenames.clear();
    fURL.clear();
}

bool NSPasteboard::containsType(const std::string& type) const
{
    return std::find(fTypes.begin(), fTypes.end(), type) != fTypes.end();
}

bool NSPasteboard::setFilenames(std::vector<std::string> paths)
{
    if (!containsType(NSFilenamesPboardType))
        return false;
    fFilenames = std::move(paths);
    return true;
}

bool NSPasteboard::setURL(std::string url)
{
    if (!containsType(NSURLPboardType))
        return false;
    fURL = std::move(url);
    return true;
}

void NSView::registerForDraggedTypes(const std::vector<std::string>& types)
{
    // A widget has at most one receiver; registering again replaces its types. `DragReceiver` has
    // no `Q_OBJECT` macro, hence the `dynamic_cast`.
    for (QObject* child : fWidget->children()) {
        if (auto* const receiver = dynamic_cast<DragReceiver*>(child))
            return receiver->SetTypes(types);
    }
    new DragReceiver(*fWidget, types);
}

// Returns when the drag has ended and the source has been told the result.
void NSView::dragImage(NSImage* image, const NSPoint& at, const NSSize&, NSEvent* event,
    NSPasteboard* pasteboard, NSView* source, bool)
{
    gOwnOperations = source->draggingSourceOperationMaskForLocal(true);
    gOwnResult = NSDragOperationNone;
    const Qt::DropActions actions = ActionsOf(source->draggingSourceOperationMaskForLocal(false));
    const NSPoint mouse = convertPoint(event->locationInWindow(), nullptr);
    // `at` is the lower left corner of the image, but Qt measures the hot spot down from the top.
    // For a height of 32, `at.y` of 100 and the mouse at 110 in an unflipped view, y is 100 + 32 -
    // 110 = 22. In a flipped view, the mouse at 90 gives 90 - (100 - 32) = 22.
    const NSPoint hotSpot{ mouse.x - at.x,
        isFlipped() ? mouse.y - (at.y - image->height) : at.y + image->height - mouse.y };

    const Kept kept(this);
    const Kept keptSource(source);
    if (QGuiApplication::platformName() == "offscreen") {
        const std::unique_ptr<QMimeData> data(MimeDataOf(*pasteboard));
        DragByHand(*data, actions);
    } else {
        // Qt deletes this automatically.
        auto* drag = new QDrag(fWidget);
        drag->setMimeData(MimeDataOf(*pasteboard));
        drag->setPixmap(QPixmap::fromImage(QImage(reinterpret_cast<const uchar*>(image->pixels.data()),
            image->width, image->height, QImage::Format_ARGB32)));
        drag->setHotSpot({ int(hotSpot.x), int(hotSpot.y) });
        // Has to exist before `exec()`, which blocks until the drag ends; its timer fires in the
        // event loop that runs meanwhile.
        const DragWatcher watcher(*drag);
        // Copies by default, since other programs would move the files otherwise.
        const Qt::DropAction action = drag->exec(actions, Qt::CopyAction);
        // An operation stored by one of our views is more precise: generic (4) would come back
        // from Qt's move as 16. Qt's action is used if none of them took the drop.
        if (gOwnResult == NSDragOperationNone)
            gOwnResult = OperationOf(action);
    }
    const NSPoint end = NSEvent::mouseLocation();
    // Reverses the hot spot calculation to get the image's lower left corner on the screen: 110 +
    // 22 - 32 = 100.
    source->draggedImage(image, { end.x - hotSpot.x, end.y + hotSpot.y - image->height }, gOwnResult);
}

namespace test {

// The data lacks our mark, so views see a drag from another program, and a move is reported as a
// copy (1). Returns 0 if there is no window at this point or the drop is refused.
uint32_t DropFiles(const NSPoint& where, const std::vector<std::string>& paths)
{
    QMimeData data;
    QList<QUrl> urls;
    for (const std::string& path : paths)
        urls.append(QUrl::fromLocalFile(QFile::decodeName(path.c_str())));
    data.setUrls(urls);
    HandDrag drag(data, Qt::CopyAction | Qt::MoveAction | Qt::LinkAction);
    drag.MoveTo(OnDesktop(where).toPoint());
    return OperationOf(drag.Drop());
}

} // namespace test

} // namespace platform
