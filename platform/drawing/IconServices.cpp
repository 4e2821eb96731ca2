/*
 * Draws the three alert icons as vector shapes, so that one description serves any size. An icon
 * object carries only its type code. PlotIconRefInContext works out the target area, maps the unit
 * square onto it and lets DrawIcon choose the shape by that code.
 */
#include "platform/drawing/IconServices.h"

#include "platform/drawing/Canvas.h"

#include <QPainter>
#include <QPainterPath>

#include <algorithm>

namespace platform {

namespace {

// All shapes are in a unit square.

QPainterPath Polygon(std::initializer_list<QPointF> corners)
{
    QPainterPath path;
    path.addPolygon(QPolygonF(QList<QPointF>(corners)));
    path.closeSubpath();
    return path;
}

QPainterPath Bar(double top, double bottom, double width = 0.11)
{
    QPainterPath path;
    // The radius is half the width, which rounds the ends fully. A bar as tall as it is wide
    // becomes a dot, such as 0.7 to 0.81 at width 0.11.
    path.addRoundedRect(QRectF(0.5 - width / 2, top, width, bottom - top), width / 2, width / 2);
    return path;
}

void DrawShape(QPainter& painter, const QPainterPath& shape, const QColor& color)
{
    // The width is in unit coordinates and grows with the icon: about one pixel at a size of 32.
    QPen edge(color.darker(150), 0.03);
    edge.setJoinStyle(Qt::RoundJoin);
    painter.setPen(edge);
    painter.setBrush(color);
    painter.drawPath(shape);
}

void DrawIcon(QPainter& painter, uint32_t type)
{
    if (type == kAlertCautionIcon) {
        DrawShape(painter, Polygon({ { 0.5, 0.06 }, { 0.96, 0.9 }, { 0.04, 0.9 } }), 0xF5C211);
        painter.fillPath(Bar(0.34, 0.64), Qt::black);
        painter.fillPath(Bar(0.7, 0.81), Qt::black);
    } else if (type == kAlertStopIcon) {
        constexpr double near = 0.3, far = 0.7, low = 0.04, high = 0.96;
        DrawShape(painter,
            Polygon({ { near, low }, { far, low }, { high, near }, { high, far }, { far, high },
                { near, high }, { low, far }, { low, near } }),
            0xC01C28);
        painter.fillPath(Bar(0.2, 0.6, 0.13), Qt::white);
        painter.fillPath(Bar(0.68, 0.81, 0.13), Qt::white);
    } else {
        // Any type besides the two above ends here. For icons from GetIconRef, that is only the
        // note.
        QPainterPath disc;
        disc.addEllipse(QRectF(0.04, 0.04, 0.92, 0.92));
        DrawShape(painter, disc, 0x308CC6);
        painter.fillPath(Bar(0.2, 0.33, 0.13), Qt::white);
        painter.fillPath(Bar(0.4, 0.8, 0.13), Qt::white);
    }
}

} // namespace

IconRef GetIconRef(uint32_t type)
{
    const bool isKnown = type == kAlertNoteIcon || type == kAlertCautionIcon || type == kAlertStopIcon;
    return isKnown ? new OpaqueIconRef(type) : nullptr;
}

void AcquireIconRef(IconRef icon)
{
    icon->retain();
}

void ReleaseIconRef(IconRef icon)
{
    icon->release();
}

void PlotIconRefInContext(
    CGContext* context, const NSRect& rect, int16_t alignment, int16_t transform, IconRef icon)
{
    QRectF area = ToQt(rect);
    if (alignment == kAlignAbsoluteCenter) {
        const double side = std::min(area.width(), area.height());
        // Centres the largest square that fits: a 40 by 20 rectangle gives a side of 20, starting
        // 10 from the left.
        area = { area.center().x() - side / 2, area.center().y() - side / 2, side, side };
    }
    PaintUpright(context, rect, [&](QPainter& painter) {
        painter.setRenderHint(QPainter::Antialiasing);
        painter.setOpacity(transform == kTransformDisabled ? 0.4 : 1);
        // Must precede the scaling, which would otherwise multiply the offset too.
        painter.translate(area.topLeft());
        painter.scale(area.width(), area.height());
        DrawIcon(painter, icon->type());
    });
}

} // namespace platform
