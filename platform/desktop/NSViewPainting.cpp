#include "platform/desktop/Desktop.h"
#include "platform/desktop/NSView.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSGraphicsContext.h"

#include <QBasicTimer>
#include <QCoreApplication>
#include <QImage>
#include <QPainter>
#include <QRegion>
#include <QWidget>

#include <utility>
#include <vector>

namespace platform {

namespace {

/// The same pixels in an image where each is one point wide.
QImage WithoutScale(const QImage& image)
{
    return { image.constBits(), image.width(), image.height(), image.bytesPerLine(), image.format() };
}

} // namespace

/// The displayed pixels of a view. Callers can draw at any time, but Qt only allows painting a widget during
/// its paint event. So they draw on this image, which the paint event copies. Marked areas are redrawn once
/// per iteration of the run loop, in a separate event, since Qt's update requests can also arrive while other
/// code is working.
class BackingImage : public Canvas {
public:
    explicit BackingImage(NSView& view)
        : Canvas(QImage(1, 1, QImage::Format_ARGB32_Premultiplied))
        , fView(&view)
        , fWatcher(new Watcher(*this))
    {
        ImageToChange().fill(Qt::transparent);
        view.Widget()->installEventFilter(fWatcher);
    }

    /// Called when the view is destroyed. Contexts can still draw, but the result isn't visible.
    void Detach()
    {
        fView->Widget()->removeEventFilter(fWatcher);
        fView = nullptr;
    }

    void FollowSize();
    void Mark(const QRect& rect);
    void Unmark(const QRect& rect) { fMarked -= rect; }
    void DrawMarked();
    void Scroll(const QRect& rect, const QPoint& by);
    void Flush() override;
    void DidDraw(const QRect& touched) override;

    /// The caller owns the context.
    CGContext* CreatePort() { return CreateContext(this, fView && fView->isFlipped()); }
    /// Convert between rectangles in the view and in the image.
    QRect FromView(const NSRect& rect) const;
    NSRect ToView(const QRect& rect) const;

private:
    /// Outlives the event in which the image is destroyed.
    class Watcher : public QObject {
    public:
        explicit Watcher(BackingImage& image)
            : image(&image)
        {
        }

        bool event(QEvent* event) override
        {
            if (event->type() == QEvent::Timer)
                timer.stop();
            else if (event->type() != kTurn)
                return QObject::event(event);
            if (image)
                image->ServeTurn();
            return true;
        }

        bool eventFilter(QObject* receiver, QEvent* event) override
        {
            if (!image)
                return false;
            if (event->type() == QEvent::Show)
                image->RequestTurn();
            if (event->type() != QEvent::Paint)
                return false;
            image->CopyTo(*static_cast<QWidget*>(receiver));
            return true;
        }

        BackingImage* image;
        QBasicTimer timer;
    };

    static constexpr auto kTurn = QEvent::Type(QEvent::User + 1);

    ~BackingImage() override
    {
        fWatcher->image = nullptr;
        fWatcher->deleteLater();
    }

    void RequestTurn();
    void ServeTurn();
    void ShowTouched();
    bool IsVisible() const { return fView && fView->Widget()->isVisible(); }
    void CopyTo(QWidget& widget);
    void Clear(const QRect& rect);

    NSView* fView;
    Watcher* fWatcher;
    QRegion fMarked;
    /// Drawn, but not on the screen yet.
    QRect fTouched;
    bool fIsTurnRequested = false;
};

void BackingImage::FollowSize()
{
    const QSize size = fView->Widget()->size().expandedTo({ 1, 1 });
    const double scale = fView->Widget()->devicePixelRatio();
    if (size == Bounds().size() && scale == Image().devicePixelRatio())
        return;
    QImage& image = ImageToChange();
    QImage larger(size * scale, image.format());
    larger.setDevicePixelRatio(scale);
    larger.fill(Qt::transparent);
    QPainter(&larger).drawImage(0, 0, image);
    image = std::move(larger);
    Mark(Bounds());
}

void BackingImage::RequestTurn()
{
    if (!std::exchange(fIsTurnRequested, true))
        QCoreApplication::postEvent(fWatcher, new QEvent(kTurn), Qt::LowEventPriority);
}

void BackingImage::ServeTurn()
{
    const Kept kept(this);
    // A view that marks itself while it is drawn is an animation, too. Its next frame waits for a timer,
    // since an event would keep the loop from waiting.
    fIsTurnRequested = true;
    // Invisible views are drawn when they become visible.
    if (IsVisible())
        DrawMarked();
    if (IsVisible())
        ShowTouched();
    fIsTurnRequested = false;
    if (IsVisible() && !fMarked.isEmpty())
        fWatcher->timer.start(0, fWatcher);
}

/// Usually, the next iteration shows all views together. That takes an event, and Qt only reports that it is
/// about to wait when none is left. An animation that takes all the time would always leave one.
void BackingImage::ShowTouched()
{
    if (BusyIterations() > 1)
        Flush();
    else
        fView->Widget()->update(std::exchange(fTouched, {}));
}

void BackingImage::Mark(const QRect& rect)
{
    fMarked |= rect & Bounds();
    RequestTurn();
}

void BackingImage::DrawMarked()
{
    if (!fView || fMarked.isEmpty())
        return;
    const QRect marked = std::exchange(fMarked, {}).boundingRect();
    NSAutoreleasePool pool;
    NSView* const view = fView;
    const Kept kept(view);
    if (!view->isOpaque())
        Clear(marked);
    CGContext* port = CreatePort();
    CGContextClipToRect(port, ToView(marked));
    NSGraphicsContext::Push(port, view->isFlipped());
    Guarded([&] { view->drawRect(ToView(marked)); });
    NSGraphicsContext::Pop();
}

void BackingImage::Clear(const QRect& rect)
{
    Painter({}, nullptr, kCGBlendModeCopy, false).fillRect(rect, Qt::transparent);
    DidDraw(rect);
}

void BackingImage::DidDraw(const QRect& touched)
{
    // Qt can leave out pixels that are only partly inside.
    const int margin = CanSplitPixels() ? 1 : 0;
    fTouched |= touched.adjusted(-margin, -margin, margin, margin);
    RequestTurn();
}

void BackingImage::Flush()
{
    if (fView && !fTouched.isEmpty())
        fView->Widget()->repaint(std::exchange(fTouched, {}));
}

/// Qt only paints the part that the widget needs.
void BackingImage::CopyTo(QWidget& widget)
{
    if (widget.devicePixelRatio() != Image().devicePixelRatio())
        FollowSize();
    QPainter painter(&widget);
    painter.setTransform(PixelMatrix());
    painter.drawImage(0, 0, WithoutScale(Image()));
}

void BackingImage::Scroll(const QRect& rect, const QPoint& by)
{
    const auto isHere = [this](const NSGraphicsContext* context) {
        return context && CanvasOf(context->graphicsPort()) == this;
    };
    const NSGraphicsContext* context = NSGraphicsContext::currentContext();
    const QRegion clip = isHere(context) ? ClipOf(context->graphicsPort()) : QRegion(Bounds());
    const QRect from = rect & Bounds();
    const QRect touched = from.translated(by) & clip.boundingRect();
    if (touched.isEmpty())
        return;
    const QImage copy = WithoutScale(Image()).copy(PixelsOf(from));
    Painter(PixelMatrix(), &clip, kCGBlendModeCopy, false)
        .drawImage(PixelsOf(from.translated(by)).topLeft(), copy);
    DidDraw(touched);
    // Pixels can't move by half a pixel, so then everything is drawn again.
    const QPointF distance = QPointF(by) * Image().devicePixelRatio();
    if (distance != distance.toPoint())
        Mark(touched);
}

QRect BackingImage::FromView(const NSRect& rect) const
{
    const QRect area = ToQt(rect).toAlignedRect();
    return fView->isFlipped()
        ? area
        : QRect(QPoint(area.left(), Bounds().height() - area.top() - area.height()), area.size());
}

NSRect BackingImage::ToView(const QRect& rect) const
{
    const int y = fView->isFlipped() ? rect.top() : Bounds().height() - rect.top() - rect.height();
    return { { double(rect.left()), double(y) }, { double(rect.width()), double(rect.height()) } };
}

void NSView::MakeBackingImage()
{
    fBackingImage = new BackingImage(*this);
}

void NSView::ResizeBackingImage()
{
    fBackingImage->FollowSize();
}

void NSView::EndBackingImage()
{
    fBackingImage->Detach();
    fBackingImage->release();
}

void NSView::setNeedsDisplay(bool needed)
{
    if (needed)
        fBackingImage->Mark(fBackingImage->Bounds());
    else
        fBackingImage->Unmark(fBackingImage->Bounds());
}

void NSView::setNeedsDisplayInRect(const NSRect& rect, bool needed)
{
    const QRect area = fBackingImage->FromView(rect);
    if (needed)
        fBackingImage->Mark(area);
    else
        fBackingImage->Unmark(area);
}

void NSView::setVisibleRect(const NSRect& rect)
{
    // For Qt, an empty mask is none.
    constexpr QRect kOutside(-1, -1, 1, 1);
    const QRect area = fBackingImage->FromView(rect);
    if (area.contains(fWidget->rect()))
        fWidget->clearMask();
    else
        fWidget->setMask(area.isEmpty() ? kOutside : area);
}

void NSView::displayIfNeededIgnoringOpacity()
{
    if (fIsHidden)
        return;
    const Kept kept(this);
    fBackingImage->DrawMarked();
    fBackingImage->Flush();
    for (NSView* view : KeptObjects(fSubviews))
        view->displayIfNeededIgnoringOpacity();
}

void NSView::lockFocus()
{
    NSGraphicsContext::Push(fBackingImage->CreatePort(), isFlipped());
}

void NSView::unlockFocus()
{
    NSGraphicsContext::Pop();
}

void NSView::scrollRect(const NSRect& rect, const NSSize& by)
{
    const int down = int(isFlipped() ? by.height : -by.height);
    fBackingImage->Scroll(fBackingImage->FromView(rect), { int(by.width), down });
}

NSGraphicsContext* NSWindow::graphicsContext()
{
    if (!fGraphicsContext) {
        fGraphicsContext = new NSGraphicsContext;
        FollowContentView();
    }
    return fGraphicsContext;
}

void NSWindow::setBackgroundColor(NSColor* color)
{
    const QColor background = ToQt(*color);
    QPalette palette = fWidget->palette();
    palette.setColor(QPalette::Window, background);
    fWidget->setPalette(palette);
    if (background.alpha() < 255)
        fWidget->setAttribute(Qt::WA_TranslucentBackground);
}

void NSWindow::FollowContentView()
{
    if (!fGraphicsContext || !fContentView)
        return;
    CGContext* port = fContentView->fBackingImage->CreatePort();
    fGraphicsContext->SetPort(port, fContentView->isFlipped());
    port->release();
}

} // namespace platform
