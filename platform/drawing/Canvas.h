#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/drawing/CGContext.h"

#include <functional>
#include <memory>

class QColor;
class QImage;
class QPainter;
class QRect;
class QRectF;
class QRegion;
class QString;
class QTransform;

/// What the layer's own files share about drawing. Nobody else includes this.
namespace platform {

class NSColor;
class NSImage;
enum class NSTextAlignment;

/// Pixels that any number of contexts draw on. Qt lets only one painter at a time work on an image, so one
/// stays open here, and remembers how it is set.
class Canvas : public NSObject {
public:
    explicit Canvas(const QImage& image);

    const QImage& Image() const { return *fImage; }
    /// In points, of which a fine screen shows several pixels. All rectangles count so, from the top left.
    QRect Bounds() const;

    /// Ready to draw. A null clip lets everything through.
    QPainter& Painter(const QTransform& matrix, const QRegion* clip, CGBlendMode mode, bool antialias);

    // Around each drawing, with what it may change
    virtual void WillDraw(const QRect&) { }
    virtual void DidDraw(const QRect&) { }
    /// What was drawn is on the screen when this returns.
    virtual void Flush() { }

protected:
    ~Canvas() override;

    /// The image without a painter, to be changed or replaced.
    QImage& ImageToChange();

private:
    struct OpenPainter;

    std::unique_ptr<QImage> fImage;
    std::unique_ptr<OpenPainter> fPainter;
};

/// In a flipped context y grows downwards from the top edge, also when the canvas gets another height.
CGContext* CreateContext(Canvas* canvas, bool isFlipped);
Canvas* CanvasOf(const CGContext* context);
/// What the context's clips let through, at most the whole canvas.
QRegion ClipOf(CGContext* context);

/// Paints with the context's matrix and clip. For the time of the call y grows downwards, and the rectangle
/// has the same numbers as before. Nothing beyond it may be painted.
void PaintUpright(CGContext* context, const NSRect& rect, const std::function<void(QPainter&)>& paint);

// Their pixels may still be those of the other image.
QImage QImageOf(const CGImage& image);
QImage QImageOf(const NSImage& image);

QRectF ToQt(const NSRect& rect);
QColor ToQt(const NSColor& color);
/// As a number, since only source files know the flags themselves
int ToQt(NSTextAlignment alignment);

/// For the desktop's own menus, buttons and lists, which take every text to read from left to right.
QString InItsDirection(const QString& text);

} // namespace platform
