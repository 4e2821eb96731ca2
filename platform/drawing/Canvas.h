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

/// Shared drawing code for files in `platform/`. Don't include this anywhere else.
namespace platform {

class NSColor;
class NSImage;
enum class NSTextAlignment;

/// Pixels that any number of contexts can draw on. Qt only allows one painter at a time for each image, so
/// the canvas keeps one open and remembers its settings.
class Canvas : public NSObject {
public:
    explicit Canvas(const QImage& image);

    const QImage& Image() const { return *fImage; }
    /// In points, which cover several pixels on high-resolution screens. All rectangles are in points from
    /// the top left corner.
    QRect Bounds() const;
    /// The pixels of a rectangle. At scales like 1.5, its edges move to the nearest pixels, so that
    /// neighbours neither overlap nor leave gaps.
    QRect PixelsOf(const QRectF& rect) const;
    /// Whether edges can be inside pixels.
    bool CanSplitPixels() const;
    /// Changes the matrix slightly, so that it maps the rectangle to whole pixels, unless it rotates.
    QTransform FitToPixels(const QTransform& matrix, const QRectF& rect) const;

    /// Returns the painter, ready to draw. A null clip means no clipping.
    QPainter& Painter(const QTransform& matrix, const QRegion* clip, CGBlendMode mode, bool antialias);

    // Called before and after drawing, with the area that can change
    virtual void WillDraw(const QRect&) { }
    virtual void DidDraw(const QRect&) { }
    /// Returns once everything drawn is on the screen.
    virtual void Flush() { }

protected:
    ~Canvas() override;

    /// For drawing in pixels instead of points.
    QTransform PixelMatrix() const;

    /// Closes the painter, so that the image can be changed or replaced.
    QImage& ImageToChange();

private:
    struct OpenPainter;

    QRegion InPixels(const QRegion& region) const;

    std::unique_ptr<QImage> fImage;
    std::unique_ptr<OpenPainter> fPainter;
};

/// In a flipped context, y grows downwards from the top edge, even after the canvas's height changes.
CGContext* CreateContext(Canvas* canvas, bool isFlipped);
Canvas* CanvasOf(const CGContext* context);
/// The intersection of the context's clips and the canvas.
QRegion ClipOf(CGContext* context);

/// Paints with the context's matrix and clip. While painting, y grows downwards, but the rectangle keeps its
/// coordinates. Don't paint outside it.
void PaintUpright(CGContext* context, const NSRect& rect, const std::function<void(QPainter&)>& paint);

// The result can share its pixels with the original image.
QImage QImageOf(const CGImage& image);
QImage QImageOf(const NSImage& image);

QRectF ToQt(const NSRect& rect);
QColor ToQt(const NSColor& color);
/// Qt's flags, as an integer because headers don't include Qt
int ToQt(NSTextAlignment alignment);

/// For Qt's own menus, buttons and lists, which treat every text as left-to-right.
QString InItsDirection(const QString& text);

} // namespace platform
