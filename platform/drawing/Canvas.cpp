#include "platform/drawing/Canvas.h"

#include "platform/drawing/NSColor.h"

#include <QImage>
#include <QPainter>
#include <QRegion>
#include <QTransform>

#include <optional>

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

} // namespace

QColor ToQt(const NSColor& color)
{
    return QColor::fromRgbF(float(color.redComponent()), float(color.greenComponent()),
        float(color.blueComponent()), float(color.alphaComponent()));
}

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

Canvas::~Canvas() = default;

QRect Canvas::Bounds() const
{
    return { {}, fImage->deviceIndependentSize().toSize() };
}

QPainter& Canvas::Painter(const QTransform& matrix, const QRegion* clip, CGBlendMode mode, bool antialias)
{
    if (!fPainter)
        fPainter = std::make_unique<OpenPainter>(*fImage);
    QPainter& painter = fPainter->painter;
    if (clip ? fPainter->clip != *clip : fPainter->clip.has_value()) {
        painter.setTransform({});
        if (clip) {
            painter.setClipRegion(*clip);
            fPainter->clip = *clip;
        } else {
            painter.setClipping(false);
            fPainter->clip.reset();
        }
    }
    if (painter.transform() != matrix)
        painter.setTransform(matrix);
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

QImage& Canvas::ImageToChange()
{
    fPainter.reset();
    return *fImage;
}

} // namespace platform
