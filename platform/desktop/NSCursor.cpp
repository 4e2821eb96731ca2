/*
 * Wraps a Qt pointer, either a standard shape or an image with a hot spot, behind a class whose Qt
 * object is built late. Constructors only store the shape or pixels in the peer. Calling `set()`
 * records the cursor as the current one and passes it to each window of the application through
 * `ShowOver()`, which builds the `QCursor` the first time and reuses it afterwards.
 */
#include "platform/desktop/NSCursor.h"

#include "platform/desktop/NSApplication.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/NSImage.h"

#include <QCursor>
#include <QPixmap>
#include <QWidget>

#include <algorithm>

namespace platform {

namespace {

NSCursor* gCurrent = nullptr;

} // namespace

/// The Qt cursor is only created on first use, so that cursors can be created without a desktop.
struct NSCursor::Peer {
    QImage image;
    NSPoint hotSpot;
    Qt::CursorShape shape = Qt::BitmapCursor;
    std::optional<QCursor> cursor;
};

NSCursor::NSCursor(const NSImage& image, const NSPoint& hotSpot)
    : fPeer(std::make_unique<Peer>())
{
    // `QImage` only refers to the buffer it is given, so the copy lets the peer outlive the pixels
    // of `image`.
    fPeer->image = QImage(
        reinterpret_cast<const uchar*>(image.pixels.data()), image.width, image.height, QImage::Format_ARGB32)
                       .copy();
    // The last pixel is at size minus one: with a width of 16, an x of 20 becomes 15.
    fPeer->hotSpot
        = { std::clamp(hotSpot.x, 0.0, image.width - 1.0), std::clamp(hotSpot.y, 0.0, image.height - 1.0) };
}

NSCursor::NSCursor(int shape)
    : fPeer(std::make_unique<Peer>())
{
    fPeer->shape = Qt::CursorShape(shape);
}

NSCursor::~NSCursor() = default;

NSPoint NSCursor::hotSpot() const
{
    return fPeer->hotSpot;
}

void NSCursor::set()
{
    const auto& windows = NSApplication::sharedApplication()->windows();
    Hold(gCurrent, this);

    for (const NSWindow* window : windows)
        ShowOver(*window->Widget());
}

void NSCursor::ShowOver(QWidget& window)
{
    auto& cursor = fPeer->cursor;
    // `Qt::BitmapCursor` is the peer's default shape and here means that the image is to be used.
    if (!cursor && fPeer->shape != Qt::BitmapCursor)
        cursor.emplace(fPeer->shape);
    else if (!cursor)
        cursor.emplace(QPixmap::fromImage(fPeer->image), int(fPeer->hotSpot.x), int(fPeer->hotSpot.y));
    window.setCursor(*cursor);
}

NSCursor* NSCursor::currentCursor()
{
    return gCurrent;
}

NSCursor* NSCursor::arrowCursor()
{
    // Created on the first call and never deleted, so callers may keep the pointer. The other
    // shared cursors work the same way.
    static auto* const cursor = new NSCursor(Qt::ArrowCursor);
    return cursor;
}

NSCursor* NSCursor::IBeamCursor()
{
    static auto* const cursor = new NSCursor(Qt::IBeamCursor);
    return cursor;
}

NSCursor* NSCursor::crosshairCursor()
{
    static auto* const cursor = new NSCursor(Qt::CrossCursor);
    return cursor;
}

NSCursor* NSCursor::openHandCursor()
{
    static auto* const cursor = new NSCursor(Qt::OpenHandCursor);
    return cursor;
}

NSCursor* NSCursor::closedHandCursor()
{
    static auto* const cursor = new NSCursor(Qt::ClosedHandCursor);
    return cursor;
}

NSCursor* NSCursor::pointingHandCursor()
{
    static auto* const cursor = new NSCursor(Qt::PointingHandCursor);
    return cursor;
}

NSCursor* NSCursor::operationNotAllowedCursor()
{
    static auto* const cursor = new NSCursor(Qt::ForbiddenCursor);
    return cursor;
}

NSCursor* NSCursor::dragCopyCursor()
{
    static auto* const cursor = new NSCursor(Qt::DragCopyCursor);
    return cursor;
}

NSCursor* NSCursor::dragLinkCursor()
{
    static auto* const cursor = new NSCursor(Qt::DragLinkCursor);
    return cursor;
}

NSCursor* NSCursor::disappearingItemCursor()
{
    // No desktop has a pointer for this.
    return arrowCursor();
}

} // namespace platform
