/*
 * Draws with `QPainter` on behalf of functions in the style of Core Graphics. Each context has a
 * canvas, a current path and a stack of graphics states, whose matrices lead from the caller's
 * coordinates, with y usually pointing up, to the canvas's, with y pointing down. The functions at
 * the end mostly change the topmost state or build shapes. All drawing passes through
 * `DrawingContext::Draw`, which finds the touched pixels, announces them to the canvas, paints,
 * and reports that it is done. States have to be reached through `State()`, which first adapts
 * them to a changed height of the canvas.
 */
#include "platform/drawing/Canvas.h"

#include <QImage>
#include <QPainter>
#include <QPainterPath>
#include <QRegion>
#include <QTransform>

#include <algorithm>
#include <cmath>
#include <numeric>
#include <optional>
#include <vector>

namespace platform {

namespace {

/// A grey image that is stretched over a rectangle. The lighter it is, the more it lets through.
struct Mask {
    QImage image;
    NSRect rect;
    // The state's matrix at the time the mask was set, so later transformations don't move the
    // mask.
    QTransform matrix;
};

struct GraphicsState {
    /// From the caller's coordinates to the canvas's, where y grows downwards.
    QTransform matrix;
    // In the canvas's coordinates, so later changes of the matrix don't affect it. No value means
    // no restriction, while an empty region means that nothing is drawn.
    std::optional<QRegion> clip;
    std::optional<Mask> mask;
    QColor fillColor = Qt::black;
    QColor strokeColor = Qt::black;
    double lineWidth = 1;
    double dashPhase = 0;
    std::vector<double> dashes;
    CGBlendMode blendMode = kCGBlendModeNormal;
    bool antialias = true;
};

QTransform ToQt(const CGAffineTransform& matrix)
{
    // Both sides multiply a row vector by the matrix, so the order of the values is the same: x
    // becomes a * x + c * y + tx.
    return { matrix.a, matrix.b, matrix.c, matrix.d, matrix.tx, matrix.ty };
}

/// Flips the y axis, but keeps the rectangle in place.
QTransform FlipWithin(const NSRect& rect)
{
    // With y 10 and height 20, y becomes 40 - y, so the edges at 10 and 30 change places.
    return { 1, 0, 0, -1, 0, 2 * rect.origin.y + rect.size.height };
}

bool HasAlpha(const CGImage& image)
{
    return image.alphaInfo() == kCGImageAlphaFirst || image.alphaInfo() == kCGImageAlphaPremultipliedFirst;
}

/// Whether the boxes are in the order that `QRegion` requires: in rows from the top, each from left to right.
bool AreInBands(const std::vector<QRect>& boxes)
{
    for (size_t i = 1; i < boxes.size(); ++i) {
        const QRect& before = boxes[i - 1];
        const QRect& box = boxes[i];
        // `right()` is the last column inside the box. After a box with columns 0 to 9, the next
        // one in the row has to begin at 11 or later, as boxes that touch would have to be merged.
        const bool isSameBand
            = box.top() == before.top() && box.bottom() == before.bottom() && box.left() > before.right() + 1;
        // A box that doesn't continue the row has to begin below it. Comparing neighbours is
        // enough, since every box in a row has the same top and bottom.
        if (!isSameBand && box.top() <= before.bottom())
            return false;
    }
    return true;
}

QRegion RegionOf(const std::vector<QRect>& boxes)
{
    QRegion region;
    if (AreInBands(boxes)) {
        // Takes the boxes as they are, which is faster than uniting them one by one, but only
        // valid in the right order. No boxes give an empty region.
        region.setRects(boxes.data(), int(boxes.size()));
    } else {
        for (const QRect& box : boxes)
            region += box;
    }
    return region;
}

} // namespace

QRectF ToQt(const NSRect& rect)
{
    return { rect.origin.x, rect.origin.y, rect.size.width, rect.size.height };
}

namespace {

class DrawingContext : public CGContext {
public:
    DrawingContext(Canvas* canvas, bool isFlipped)
        : fCanvas(static_cast<Canvas*>(canvas->retain()))
        , fIsFlipped(isFlipped)
        , fHeight(canvas->Bounds().height())
        , fStates(1)
    {
        // At a height of 100, y becomes 100 - y, so the caller's 0 is the lower edge. A flipped
        // context keeps the identity, as its y already grows downwards.
        if (!isFlipped)
            fStates.back().matrix = QTransform(1, 0, 0, -1, 0, fHeight);
    }

    Canvas* GetCanvas() const { return fCanvas; }

    GraphicsState& State()
    {
        // The canvas can change its height between two calls, so this is checked at every access.
        if (const int height = fCanvas->Bounds().height(); !fIsFlipped && height != fHeight)
            FollowLowerEdge(height);
        return fStates.back();
    }

    // Adding a state can move the others in memory, so references from `State()` mustn't be used
    // after this.
    void Save() { fStates.push_back(State()); }

    void Restore()
    {
        // The first state is never removed, so surplus calls have no effect and `State()` always
        // has something to return.
        if (fStates.size() > 1)
            fStates.pop_back();
    }

    // Not part of the graphics state, so saving and restoring leave it alone. Its points are in
    // the caller's coordinates, and the matrix is applied only when it is drawn.
    QPainterPath path;

    template <typename Paint>
    void Draw(const QTransform& matrix, const QRectF& bounds, CGBlendMode mode, bool antialias, Paint&& paint)
    {
        const GraphicsState& state = State();
        // `toAlignedRect` rounds outwards, so pixels that are only partly covered are included:
        // 0.5 to 2.5 becomes 0 to 3.
        QRect touched = matrix.mapRect(bounds).toAlignedRect() & fCanvas->Bounds();
        if (state.clip)
            touched &= state.clip->boundingRect();
        // Has to come before `WillDraw`, which expects a matching `DidDraw`.
        if (touched.isEmpty())
            return;
        fCanvas->WillDraw(touched);
        // The rectangle above only uses the bounds of the clip. The painter gets its exact shape.
        paint(fCanvas->Painter(matrix, state.clip ? &*state.clip : nullptr, mode, antialias));
        fCanvas->DidDraw(touched);
    }

    /// Draws a rectangle or an image in whole pixels, so that there is no seam between it and its neighbours.
    template <typename Paint>
    void DrawWhole(
        const QTransform& matrix, const QRectF& rect, CGBlendMode mode, bool antialias, Paint&& paint)
    {
        Draw(matrix, rect, mode, antialias && !fCanvas->CanSplitPixels(), std::forward<Paint>(paint));
    }

    void Clip(const QRegion& region)
    {
        std::optional<QRegion>& clip = State().clip;
        // Clips are intersected, so the area can only shrink until an earlier state is restored.
        clip = clip ? *clip & region : region;
    }

    void Fill(const QPainterPath& shape)
    {
        const GraphicsState& state = State();
        Draw(state.matrix, shape.boundingRect(), state.blendMode, state.antialias,
            [&](QPainter& painter) { painter.fillPath(shape, state.fillColor); });
    }

    void Stroke(const QPainterPath& shape)
    {
        const GraphicsState& state = State();
        const double pixelsPerPoint = fCanvas->Image().devicePixelRatio();
        // Pixels for each unit of the caller. The determinant is the factor for areas, so its root
        // is that for lengths: a matrix that doubles both axes has 4, and at 1.5 pixels per point,
        // the scale is 3.
        const double scale = pixelsPerPoint * std::sqrt(std::abs(state.matrix.determinant()));
        // A matrix that flattens everything leaves nothing to draw, and would lead to divisions by
        // zero below.
        if (scale == 0)
            return;
        QTransform matrix = state.matrix;
        double width = state.lineWidth;
        if (!state.antialias) {
            // Lines are on the boundary between two rows or columns of pixels. This moves them to the upper
            // row or the right column, so that they cover whole pixels.
            matrix = fCanvas->FitToPixels(matrix, shape.boundingRect())
                * QTransform::fromTranslate(0.25 / pixelsPerPoint, -0.25 / pixelsPerPoint);
            // At scales like 1.5, the other half of a pixel belongs to their neighbours.
            const double pixels = fCanvas->CanSplitPixels() ? std::floor(width * scale) : width * scale;
            // No line is thinner than a pixel: at a scale of 2, a width of 0.2 would be 0.4
            // pixels, and becomes 0.5, which is one. Where pixels can be split, a width of 1 at a
            // scale of 1.5 is rounded down to one pixel.
            width = std::max(pixels, 1.0) / scale;
        }
        // Half of the line's width is outside the shape. The margin is the whole width, and one
        // more pixel for rounding.
        const double margin = width + 1 / scale;
        Draw(matrix, shape.boundingRect().adjusted(-margin, -margin, margin, margin), state.blendMode,
            state.antialias, [&](QPainter& painter) { painter.strokePath(shape, PenOf(state, width)); });
    }

    void FillThroughMask(const QRectF& rect);

private:
    ~DrawingContext() override { fCanvas->release(); }

    /// Keeps the origin at the lower edge after the canvas's height has changed.
    void FollowLowerEdge(int height)
    {
        // `exchange` stores the new height and returns the old one. From 100 to 120, everything
        // moves down by 20, and 100 - y becomes 120 - y.
        const int distance = height - std::exchange(fHeight, height);
        // Includes the saved states, which would have the old lower edge after `Restore`
        // otherwise.
        for (GraphicsState& state : fStates) {
            state.matrix *= QTransform::fromTranslate(0, distance);
            if (state.clip)
                state.clip->translate(0, distance);
            if (state.mask)
                state.mask->matrix *= QTransform::fromTranslate(0, distance);
        }
    }

    static QPen PenOf(const GraphicsState& state, double width)
    {
        QPen pen(state.strokeColor, width, Qt::SolidLine, Qt::FlatCap, Qt::MiterJoin);
        if (state.dashes.empty())
            return pen;
        // Qt measures dashes in pen widths, and requires as many gaps as dashes.
        QList<qreal> pattern;
        // An odd number of lengths is used twice, so that dashes and gaps alternate correctly: { 3
        // } becomes { 3, 3 }, and { 1, 2, 3 } becomes { 1, 2, 3, 1, 2, 3 }. An even number passes
        // once.
        for (size_t round = 0; round <= state.dashes.size() % 2; ++round) {
            for (const double length : state.dashes)
                pattern.push_back(length / width);
        }
        pen.setDashPattern(pattern);
        // Divided by the width that is really drawn, not by `lineWidth`, so dashes keep their
        // length when `Stroke` has adjusted the width.
        pen.setDashOffset(state.dashPhase / width);
        return pen;
    }

    Canvas* fCanvas;
    bool fIsFlipped;
    int fHeight;
    std::vector<GraphicsState> fStates;
};

/// Blends the colour with the existing pixels according to the mask.
void DrawingContext::FillThroughMask(const QRectF& rect)
{
    const GraphicsState& state = State();
    // Copied, since saving the state can move it in memory.
    const Mask mask = *state.mask;
    // The difference between white and a pixel is its inverse, so 200 becomes 55. Other modes are
    // drawn as normal blending.
    const bool inverts = state.blendMode == kCGBlendModeXOR;
    QImage colored(mask.image.size(), QImage::Format_ARGB32_Premultiplied);
    colored.fill(inverts ? QColor(Qt::white) : state.fillColor);
    // The mask's grey values become the opacity: 255 shows the colour fully, and 0 leaves the
    // existing pixels.
    colored.setAlphaChannel(mask.image);

    const QRegion filled(state.matrix.mapRect(rect).toRect());
    // The clip restricts drawing to the requested area, while the image is always stretched over
    // the mask's whole rectangle. Parts that are filled one after another therefore fit together.
    Save();
    Clip(filled);
    const QRectF whole = platform::ToQt(mask.rect);
    // Uses the matrix stored with the mask, not the current one. The flip is needed because an
    // image's rows begin at the top.
    DrawWhole(fCanvas->FitToPixels(FlipWithin(mask.rect) * mask.matrix, whole), whole, kCGBlendModeNormal,
        true, [&](QPainter& painter) {
            painter.save();
            if (inverts)
                painter.setCompositionMode(QPainter::CompositionMode_Difference);
            painter.drawImage(whole, colored);
            painter.restore();
        });
    Restore();
}

DrawingContext& Of(CGContext* context)
{
    // Not checked, so the context has to come from `CreateContext`.
    return *static_cast<DrawingContext*>(context);
}

} // namespace

// Retains the canvas, so the caller keeps its own reference and has to release it.
CGContext* CreateContext(Canvas* canvas, bool isFlipped)
{
    return new DrawingContext(canvas, isFlipped);
}

Canvas* CanvasOf(const CGContext* context)
{
    return static_cast<const DrawingContext*>(context)->GetCanvas();
}

// In the canvas's coordinates, and never beyond its bounds.
QRegion ClipOf(CGContext* context)
{
    const QRegion whole = Of(context).GetCanvas()->Bounds();
    const std::optional<QRegion>& clip = Of(context).State().clip;
    return clip ? whole & *clip : whole;
}

// Gives `paint` a painter whose y grows downwards within the rectangle, whichever way the context
// is oriented. A negative `m22` means that y points up, so it is flipped back. Changes that
// `paint` makes to the painter are undone afterwards.
void PaintUpright(CGContext* context, const NSRect& rect, const std::function<void(QPainter&)>& paint)
{
    const QTransform& matrix = Of(context).State().matrix;
    // Controls have many straight edges, which would be blurred inside pixels.
    Of(context).DrawWhole(matrix.m22() < 0 ? FlipWithin(rect) * matrix : matrix, ToQt(rect),
        kCGBlendModeNormal, true, [&](QPainter& painter) {
            painter.save();
            paint(painter);
            painter.restore();
        });
}

void CGContextRelease(CGContext* context)
{
    context->release();
}

void CGContextSaveGState(CGContext* context)
{
    Of(context).Save();
}

void CGContextRestoreGState(CGContext* context)
{
    Of(context).Restore();
}

CGAffineTransform CGContextGetCTM(CGContext* context)
{
    const QTransform& matrix = Of(context).State().matrix;
    const double height = Of(context).GetCanvas()->Bounds().height();
    // Undoes the flip of the canvas, so callers see a matrix with y pointing up. In a new context
    // of height 100, `m22` is -1 and `dy` is 100, which gives 1 and 0, the identity.
    return { matrix.m11(), -matrix.m12(), matrix.m21(), -matrix.m22(), matrix.dx(), height - matrix.dy() };
}

void CGContextTranslateCTM(CGContext* context, double x, double y)
{
    // Applies before the existing matrix, thus in the caller's current units: after scaling by 2,
    // a translation by 10 moves drawings by 20.
    Of(context).State().matrix.translate(x, y);
}

void CGContextScaleCTM(CGContext* context, double x, double y)
{
    Of(context).State().matrix.scale(x, y);
}

void CGContextConcatCTM(CGContext* context, const CGAffineTransform& matrix)
{
    GraphicsState& state = Of(context).State();
    // In Qt's products, the left matrix is applied first, so the new one acts on the caller's
    // coordinates.
    state.matrix = ToQt(matrix) * state.matrix;
}

void CGContextSetRGBFillColor(CGContext* context, double red, double green, double blue, double alpha)
{
    Of(context).State().fillColor = QColor::fromRgbF(float(red), float(green), float(blue), float(alpha));
}

void CGContextSetRGBStrokeColor(CGContext* context, double red, double green, double blue, double alpha)
{
    Of(context).State().strokeColor = QColor::fromRgbF(float(red), float(green), float(blue), float(alpha));
}

void CGContextSetLineWidth(CGContext* context, double width)
{
    Of(context).State().lineWidth = width;
}

void CGContextSetLineDash(CGContext* context, double phase, std::span<const double> lengths)
{
    GraphicsState& state = Of(context).State();
    state.dashPhase = phase;
    state.dashes.assign(lengths.begin(), lengths.end());
    // Qt can't draw a pattern without length or with negative parts, so { 0, 0 } and { 4, -1 }
    // give a solid line, like an empty list. The sum starts with 0.0, since an integer would cut
    // off fractions.
    const bool isDashed = std::accumulate(lengths.begin(), lengths.end(), 0.0) > 0
        && std::none_of(lengths.begin(), lengths.end(), [](double length) { return length < 0; });
    if (!isDashed)
        state.dashes.clear();
}

void CGContextSetShouldAntialias(CGContext* context, bool antialias)
{
    Of(context).State().antialias = antialias;
}

void CGContextSetBlendMode(CGContext* context, CGBlendMode mode)
{
    Of(context).State().blendMode = mode;
}

void CGContextClipToRect(CGContext* context, const NSRect& rect)
{
    CGContextClipToRects(context, { &rect, 1 });
}

void CGContextClipToRects(CGContext* context, std::span<const NSRect> rects)
{
    // An empty list leaves the clip as it was. If there are rectangles but all of them round to
    // nothing, the clip becomes empty and hides further drawing.
    if (rects.empty())
        return;
    const QTransform& matrix = Of(context).State().matrix;
    std::vector<QRect> boxes;
    boxes.reserve(rects.size());
    for (const NSRect& rect : rects) {
        // Rounds to whole pixels. A rotated rectangle is replaced by the upright box around it.
        if (const QRect box = matrix.mapRect(ToQt(rect)).toRect(); !box.isEmpty())
            boxes.push_back(box);
    }
    Of(context).Clip(RegionOf(boxes));
}

void CGContextClipToMask(CGContext* context, const NSRect& rect, CGImage* mask)
{
    GraphicsState& state = Of(context).State();
    // Replaces an earlier mask instead of combining the two. `CGContextFillRect` blends through it
    // until an earlier state is restored.
    state.mask = Mask{ QImageOf(*mask).convertToFormat(QImage::Format_Grayscale8), rect, state.matrix };
    CGContextClipToRect(context, rect);
}

void CGContextFillRect(CGContext* context, const NSRect& rect)
{
    const GraphicsState& state = Of(context).State();
    // A negative size is turned around: x 10 with width -4 becomes x 6 with width 4.
    const QRectF area = ToQt(rect).normalized();
    if (state.mask) {
        Of(context).FillThroughMask(area);
        return;
    }
    Of(context).DrawWhole(state.matrix, area, state.blendMode, state.antialias,
        [&](QPainter& painter) { painter.fillRect(area, state.fillColor); });
}

void CGContextStrokeRect(CGContext* context, const NSRect& rect)
{
    QPainterPath path;
    path.addRect(ToQt(rect));
    Of(context).Stroke(path);
}

void CGContextFillEllipseInRect(CGContext* context, const NSRect& rect)
{
    QPainterPath path;
    path.addEllipse(ToQt(rect));
    Of(context).Fill(path);
}

void CGContextStrokeEllipseInRect(CGContext* context, const NSRect& rect)
{
    QPainterPath path;
    path.addEllipse(ToQt(rect));
    Of(context).Stroke(path);
}

void CGContextBeginPath(CGContext* context)
{
    Of(context).path = {};
}

void CGContextMoveToPoint(CGContext* context, double x, double y)
{
    Of(context).path.moveTo(x, y);
}

void CGContextAddLineToPoint(CGContext* context, double x, double y)
{
    // If the path is still empty, Qt lets the line begin at (0, 0).
    Of(context).path.lineTo(x, y);
}

void CGContextAddQuadCurveToPoint(CGContext* context, double controlX, double controlY, double x, double y)
{
    Of(context).path.quadTo(controlX, controlY, x, y);
}

void CGContextFillPath(CGContext* context)
{
    // Empties the path before drawing, so filling and then stroking the same shape requires
    // building it twice.
    Of(context).Fill(std::exchange(Of(context).path, {}));
}

void CGContextStrokePath(CGContext* context)
{
    Of(context).Stroke(std::exchange(Of(context).path, {}));
}

void CGContextDrawImage(CGContext* context, const NSRect& rect, CGImage* image)
{
    const GraphicsState& state = Of(context).State();
    const QRectF area = ToQt(rect);
    // Image rows begin at the top, while the caller's y points up, so the image would be upside
    // down without the flip.
    QTransform matrix = FlipWithin(rect) * state.matrix;
    // Icons are sharper if they begin with a whole pixel. Photographs are often drawn in parts, which must
    // look the same wherever they begin.
    if (HasAlpha(*image))
        matrix = Of(context).GetCanvas()->FitToPixels(matrix, area);
    Of(context).DrawWhole(matrix, area, state.blendMode, state.antialias,
        [&](QPainter& painter) { painter.drawImage(area, QImageOf(*image)); });
}

} // namespace platform
