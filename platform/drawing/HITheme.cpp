/*
 * Draws themed controls in two ways. Buttons, check boxes, radio buttons and pop-ups go to Qt's
 * current style, after SetThemeState has turned the theme state and value into style options.
 * Frames, wells, placards, group boxes and separators are plain fills with the colours below. Both
 * ways paint through PaintUpright, while HIThemeApplyBackground only sets the context's fill
 * colour.
 */
#include "platform/drawing/HITheme.h"

#include "platform/desktop/NSApplication.h"
#include "platform/drawing/Canvas.h"
#include "platform/drawing/ThemeStyle.h"

#include <QApplication>
#include <QPainter>
#include <QStyle>
#include <QStyleOption>

#include <cmath>

namespace platform {

namespace {

constexpr QRgb kFace = 0xFFEFEFEF;
constexpr QRgb kGroupFace = 0xFFE6E6E6;
constexpr QRgb kLine = 0xFF9F9F9F;
constexpr QRgb kPaleLine = 0xFFCACACA;
constexpr QRgb kFocus = 0xFF308CC6;

constexpr int kFocusWidth = 4;
constexpr int kWellWidth = 3;
constexpr int kArrowSide = 8;

bool IsPale(uint32_t state)
{
    return state == kThemeStateInactive || state == kThemeStateUnavailable
        || state == kThemeStateUnavailableInactive;
}

QRect WholeRect(const NSRect& rect)
{
    return ToQt(rect).toRect();
}

NSRect Outset(const NSRect& rect, double by)
{
    return { { rect.origin.x - by, rect.origin.y - by },
        { rect.size.width + 2 * by, rect.size.height + 2 * by } };
}

/// Draws a frame of the given width inside the rectangle. At scales like 1.5, all sides still have the same
/// number of pixels.
void DrawFrame(const NSRect& rect, int width, QRgb color, CGContext* context)
{
    PaintUpright(context, rect, [&](QPainter& painter) {
        const double scale = painter.device()->devicePixelRatio();
        // Rounds down to whole pixels: at scale 1.5, a width of 1 is 1.5 pixels and becomes 1, and
        // a width of 3 is 4.5 pixels and becomes 4.
        const double line = std::floor(width * scale) / scale;
        const QRectF outer = WholeRect(rect);
        // The sides overlap at the corners, which doesn't show because the colour is opaque.
        for (const QRectF& side : {
                 QRectF(outer.left(), outer.top(), outer.width(), line),
                 QRectF(outer.left(), outer.top(), line, outer.height()),
                 QRectF(outer.right() - line, outer.top(), line, outer.height()),
                 QRectF(outer.left(), outer.bottom() - line, outer.width(), line),
             })
            painter.fillRect(side, QColor(color));
    });
}

void DrawIndicator(QPainter& painter, const NSRect& rect, const ThemeButtonDrawInfo& info,
    QStyle::PrimitiveElement element, QStyle::PixelMetric width, QStyle::PixelMetric height)
{
    QStyleOptionButton option;
    SetThemeState(option, rect, info);
    const QSize size(QApplication::style()->pixelMetric(width), QApplication::style()->pixelMetric(height));
    // SetThemeState has stored the whole control's rectangle, which shrinks here to the style's
    // indicator size. An indicator 14 high in a control 18 high starts 2 below the top.
    option.rect = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignLeft | Qt::AlignVCenter, size, option.rect);
    QApplication::style()->drawPrimitive(element, &option, &painter);
}

void DrawBevel(QPainter& painter, const NSRect& rect, const ThemeButtonDrawInfo& info)
{
    QStyleOptionButton option;
    SetThemeState(option, rect, info);
    QApplication::style()->drawControl(QStyle::CE_PushButtonBevel, &option, &painter);

    const bool pointsDown = info.adornment & kThemeAdornmentArrowDownArrow;
    if (!pointsDown && !(info.adornment & kThemeAdornmentArrowUpArrow))
        return;
    // The bevel is already drawn, so the option can be reused for the arrow, which starts 6 from
    // the left and the top in a 20 by 20 button. If both flags are set, down wins.
    option.rect
        = QStyle::alignedRect(Qt::LeftToRight, Qt::AlignCenter, { kArrowSide, kArrowSide }, option.rect);
    QApplication::style()->drawPrimitive(
        pointsDown ? QStyle::PE_IndicatorArrowDown : QStyle::PE_IndicatorArrowUp, &option, &painter);
}

void DrawPopup(QPainter& painter, const NSRect& rect, const ThemeButtonDrawInfo& info)
{
    QStyleOptionComboBox option;
    SetThemeState(option, rect, info);
    option.subControls = QStyle::SC_ComboBoxFrame | QStyle::SC_ComboBoxArrow;
    QApplication::style()->drawComplexControl(QStyle::CC_ComboBox, &option, &painter);
}

} // namespace

// Being disabled is checked first, then being inactive, so a press only counts for an enabled,
// active control.
ThemeDrawState ThemeStateOf(bool isEnabled, bool isActive, bool isPressed)
{
    if (!isEnabled)
        return isActive ? kThemeStateUnavailable : kThemeStateUnavailableInactive;
    return !isActive ? kThemeStateInactive : isPressed ? kThemeStatePressed : kThemeStateActive;
}

void SetThemeState(QStyleOption& option, const NSRect& rect, const ThemeButtonDrawInfo& info)
{
    option.rect = WholeRect(rect);
    option.palette = QApplication::palette();
    // Fusion doesn't draw inactive controls differently, so they are made as pale as disabled ones.
    option.palette.setCurrentColorGroup(IsPale(info.state) ? QPalette::Disabled : QPalette::Active);
    option.state.setFlag(QStyle::State_Enabled, !IsPale(info.state));
    option.state.setFlag(QStyle::State_Active, !IsPale(info.state));
    option.state.setFlag(QStyle::State_Sunken, info.state == kThemeStatePressed);
    option.state.setFlag(QStyle::State_MouseOver, info.state == kThemeStateRollover);
    // These flags are only added, never cleared, so callers need to pass a fresh option. Values
    // other than 0 and 1 give the mixed state.
    option.state |= info.value == 0 ? QStyle::State_Off
        : info.value == 1           ? QStyle::State_On
                                    : QStyle::State_NoChange;
}

void HIThemeDrawButton(const NSRect& rect, uint16_t kind, const ThemeButtonDrawInfo& info, CGContext* context)
{
    // The style requires Qt's application object.
    NSApplication::sharedApplication();
    PaintUpright(context, rect, [&](QPainter& painter) {
        switch (kind) {
        case kThemePushButton:
        case kThemeArrowButton:
            DrawBevel(painter, rect, info);
            break;
        case kThemeSmallBevelButton:
            // The bevel doesn't cover its corners, and nothing else paints its background.
            painter.fillRect(WholeRect(rect), QColor(kFace));
            DrawBevel(painter, rect, info);
            break;
        case kThemeCheckBox:
            DrawIndicator(painter, rect, info, QStyle::PE_IndicatorCheckBox, QStyle::PM_IndicatorWidth,
                QStyle::PM_IndicatorHeight);
            break;
        case kThemeRadioButton:
            DrawIndicator(painter, rect, info, QStyle::PE_IndicatorRadioButton,
                QStyle::PM_ExclusiveIndicatorWidth, QStyle::PM_ExclusiveIndicatorHeight);
            break;
        case kThemePopupButton:
            DrawPopup(painter, rect, info);
            break;
        }
    });
}

void HIThemeDrawFocusRect(const NSRect& rect, bool hasFocus, CGContext* context)
{
    // The frame is as wide as the outset, so its inner edge meets the rectangle: a width of 20 at
    // x = 10 gives a frame from 6 to 34 that leaves 10 to 30 alone.
    if (hasFocus)
        DrawFrame(Outset(rect, kFocusWidth), kFocusWidth, kFocus, context);
}

void HIThemeDrawFrame(const NSRect& rect, HIThemeFrameKind, uint32_t state, bool hasFocus, CGContext* context)
{
    DrawFrame(Outset(rect, 1), 1, IsPale(state) ? kPaleLine : kLine, context);
    // The focus ring comes last, as it covers the one-point line.
    HIThemeDrawFocusRect(rect, hasFocus, context);
}

void HIThemeDrawGenericWell(const NSRect& rect, uint32_t state, CGContext* context)
{
    // The band must come before the line, which replaces its innermost point. Two points of the
    // band stay visible outside.
    DrawFrame(Outset(rect, kWellWidth), kWellWidth, kFace, context);
    DrawFrame(Outset(rect, 1), 1, IsPale(state) ? kPaleLine : kLine, context);
}

void HIThemeDrawPlacard(const NSRect& rect, uint32_t state, CGContext* context)
{
    PaintUpright(context, rect, [&](QPainter& painter) { painter.fillRect(WholeRect(rect), QColor(kFace)); });
    // Unlike in HIThemeDrawFrame, this line lies inside the rectangle, so the fill has to come
    // first.
    DrawFrame(rect, 1, IsPale(state) ? kPaleLine : kLine, context);
}

void HIThemeDrawGroupBox(const NSRect& rect, uint32_t, CGContext* context)
{
    PaintUpright(
        context, rect, [&](QPainter& painter) { painter.fillRect(WholeRect(rect), QColor(kGroupFace)); });
    DrawFrame(rect, 1, kPaleLine, context);
}

void HIThemeDrawSeparator(const NSRect& rect, uint32_t, CGContext* context)
{
    const bool isUpright = rect.size.height > rect.size.width;
    const NSSize size = isUpright ? NSSize{ 1, rect.size.height } : NSSize{ rect.size.width, 1 };
    // Centres the line and moves it to a whole point: for y = 5 and a height of 12, 5 + 5.5 gives
    // 10. A square counts as horizontal.
    const NSPoint origin{ std::floor(rect.origin.x + (rect.size.width - size.width) / 2),
        std::floor(rect.origin.y + (rect.size.height - size.height) / 2) };
    // With a thickness of one point, opposite sides of the frame overlap and form a solid line.
    DrawFrame({ origin, size }, 1, kPaleLine, context);
}

void HIThemeDrawWindowFrame(const NSRect& rect, uint32_t state, CGContext* context)
{
    DrawFrame(rect, 1, IsPale(state) ? kPaleLine : kLine, context);
}

void HIThemeApplyBackground(const NSRect&, uint32_t kind, uint32_t, CGContext* context)
{
    if (kind != 2 && kind != 5)
        return;
    // One channel is enough because all three are equal: 0xEF is 239, which gives about 0.937. The
    // colour stays set for the caller's own fills; other kinds leave the previous colour in place.
    const double gray = qRed(kind == 2 ? kFace : kGroupFace) / 255.0;
    CGContextSetRGBFillColor(context, gray, gray, gray, 1);
}

} // namespace platform
