/*
 * Keeps one QPainter open on an image and switches its matrix, clip, blend mode and antialiasing
 * only when a caller asks for something different. Callers work in points. PixelsOf rounds edges
 * to pixels, and both clips and FitToPixels rely on it, so that they agree on where an edge falls.
 * ImageToChange closes the painter, and the next call of Painter opens a fresh one with the
 * initial settings.
 */
#include "platform/drawing/Canvas.h"

#include "platform/drawing/NSColor.h"

#include <QImage>
#include <QPainter>
#include <QRegion>
#include <QTransform>

#include <cmath>
#include <optional>
#include <vector>

namespace platform {

namespace {

QPainter::CompositionMode CompositionOf(CGBlendMode mode)
{
    switch (mode) {
    case kCGBlendModeCopy:
        return QPainter::CompositionMode_Source;
    case kCGBlendModeXOR:
        return QPainter::RasterOp_NotDestination;
    case kCGBlendModeNormal:
        break;
    }
    return QPainter::CompositionMode_SourceOver;
}

/// At scales like 1.15, rounding errors must not decide where an edge in the middle of a pixel moves. So
/// everything is this much further right and down.
constexpr double kTolerance = 1e-6;

} // namespace

QColor ToQt(const NSColor& color)
{
    return QColor::fromRgbF(float(color.redComponent()), float(color.greenComponent()),
        float(color.blueComponent()), float(color.alphaComponent()));
}

// The initial values below must match a new painter: no clip, source-over blending, and the
// antialiasing that the constructor turns on. Otherwise Painter would skip a change that is
// needed.
struct Canvas::OpenPainter {
    explicit OpenPainter(QImage& image)
        : painter(&image)
    {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setRenderHint(QPainter::SmoothPixmapTransform);
    }

    QPainter painter;
    // The painter's current settings
    std::optional<QRegion> clip;
    CGBlendMode mode = kCGBlendModeNormal;
    bool antialias = true;
};

Canvas::Canvas(const QImage& image)
    : fImage(std::make_unique<QImage>(image))
{
}

// Members are destroyed in reverse order, so the painter ends before its image goes away.
Canvas::~Canvas() = default;

QRect Canvas::Bounds() const
{
    return { {}, fImage->deviceIndependentSize().toSize() };
}

QRect Canvas::PixelsOf(const QRectF& rect) const
{
    const double scale = fImage->devicePixelRatio();
    // At scale 1.5, the edges 0, 1 and 2 become 0, 2 and 3, so two neighbours of one point each
    // get pixels 0 to 1 and pixel 2. A shared edge gives the same result for both.
    const auto edge = [scale](double points) { return int(std::floor((points + kTolerance) * scale + 0.5)); };
    const QPoint topLeft(edge(rect.left()), edge(rect.top()));
    return { topLeft, QPoint(edge(rect.right()) - 1, edge(rect.bottom()) - 1) };
}

bool Canvas::CanSplitPixels() const
{
    const double scale = fImage->devicePixelRatio();
    return scale != std::floor(scale);
}

QTransform Canvas::FitToPixels(const QTransform& matrix, const QRectF& rect) const
{
    if (!CanSplitPixels() || matrix.type() > QTransform::TxScale)
        return matrix;
    const double scale = fImage->devicePixelRatio();
    const QRectF exact = matrix.mapRect(rect);
    const QRect pixels = PixelsOf(exact);
    const auto stretch = [scale](int whole, double length) {
        return whole > 0 && length > 0 ? whole / (length * scale) : 1;
    };
    // The leftmost factor applies first: move the corner to the origin, stretch, then move to the
    // pixel corner. At scale 1.5, a width of 1 point from x = 1 is 1.5 pixels and gets 1, so the
    // stretch is 1 / 1.5.
    return matrix * QTransform::fromTranslate(-exact.x(), -exact.y())
        * QTransform::fromScale(
            stretch(pixels.width(), exact.width()), stretch(pixels.height(), exact.height()))
        * QTransform::fromTranslate(pixels.x() / scale, pixels.y() / scale);
}

QPainter& Canvas::Painter(const QTransform& matrix, const QRegion* clip, CGBlendMode mode, bool antialias)
{
    if (!fPainter)
        fPainter = std::make_unique<OpenPainter>(*fImage);
    QPainter& painter = fPainter->painter;
    if (clip ? fPainter->clip != *clip : fPainter->clip.has_value()) {
        if (clip) {
            // Qt reads a clip region in the coordinates of the current matrix, and this region is
            // in pixels. The caller's matrix is set again below.
            painter.setTransform(PixelMatrix());
            painter.setClipRegion(InPixels(*clip));
            fPainter->clip = *clip;
        } else {
            painter.setClipping(false);
            fPainter->clip.reset();
        }
    }
    const QTransform placed
        = CanSplitPixels() ? matrix * QTransform::fromTranslate(kTolerance, kTolerance) : matrix;
    if (painter.transform() != placed)
        painter.setTransform(placed);
    if (fPainter->mode != mode) {
        painter.setCompositionMode(CompositionOf(mode));
        fPainter->mode = mode;
    }
    if (fPainter->antialias != antialias) {
        painter.setRenderHint(QPainter::Antialiasing, antialias);
        fPainter->antialias = antialias;
    }
    return painter;
}

QRegion Canvas::InPixels(const QRegion& region) const
{
    std::vector<QRect> boxes;
    for (const QRect& rect : region) {
        if (const QRect box = PixelsOf(rect); !box.isEmpty())
            boxes.push_back(box);
    }
    // They are still in the order that regions require.
    QRegion pixels;
    pixels.setRects(boxes.data(), int(boxes.size()));
    return pixels;
}

QTransform Canvas::PixelMatrix() const
{
    const double pixel = 1 / fImage->devicePixelRatio();
    return QTransform::fromScale(pixel, pixel);
}

QImage& Canvas::ImageToChange()
{
    fPainter.reset();
    return *fImage;
}

} // namespace platform
