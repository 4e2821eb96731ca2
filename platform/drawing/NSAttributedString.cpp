/*
 * Lays out and draws text that has one font, colour and alignment. Measuring and drawing both
 * build a temporary Lines from the current attributes, so nothing is cached and a setter needs no
 * invalidation. The string holds a reference to its font and, once set, its colour, and gives them
 * up in the destructor.
 */
#include "platform/drawing/NSAttributedString.h"

#include "platform/drawing/Canvas.h"
#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/text/CFString.h"

#include <QColor>
#include <QFont>
#include <QPainter>
#include <QTextLayout>

#include <algorithm>

namespace platform {

namespace {

/// Wider than any text, but still exact in Qt's fixed-point numbers.
constexpr double kUnlimited = 1 << 20;

} // namespace

// Natural counts as left here. Lines checks for text that starts from the right before it calls
// this.
int ToQt(NSTextAlignment alignment)
{
    switch (alignment) {
    case NSTextAlignment::Right:
        return Qt::AlignRight;
    case NSTextAlignment::Center:
        return Qt::AlignHCenter;
    case NSTextAlignment::Justified:
        return Qt::AlignJustify;
    case NSTextAlignment::Left:
    case NSTextAlignment::Natural:
        break;
    }
    return Qt::AlignLeft;
}

// The isolates keep the text's order independent of whatever it is inserted into. Text that runs
// from left to right is returned unchanged.
QString InItsDirection(const QString& text)
{
    constexpr QChar kRightToLeftIsolate(0x2067);
    constexpr QChar kEndOfIsolate(0x2069);
    return text.isRightToLeft() ? kRightToLeftIsolate + text + kEndOfIsolate : text;
}

/// The lines of a text. The same layout is used for measuring and drawing, since other measurements are
/// sometimes too small.
struct NSAttributedString::Lines {
    Lines(const NSAttributedString& text, uint32_t options, double lineWidth)
    {
        QString characters = QString::fromStdU16String(text.fText);
        // Pairs must be replaced first. Otherwise "a\r\nb" would get two separators, and so an
        // empty line in the middle.
        characters.replace(QLatin1String("\r\n"), QString(QChar::LineSeparator));
        characters.replace(u'\n', QChar::LineSeparator).replace(u'\r', QChar::LineSeparator);
        layout.setText(characters);

        QFont font = text.fFont->Font();
        font.setUnderline(text.fIsUnderlined);
        layout.setFont(font);

        const bool startsRight = text.fAlignment == NSTextAlignment::Natural && characters.isRightToLeft();
        QTextOption option(startsRight ? Qt::AlignRight : Qt::Alignment(ToQt(text.fAlignment)));
        option.setTextDirection(Qt::LayoutDirectionAuto);
        // Without the option, lines end only at the separators inserted above, however narrow the
        // width is.
        option.setWrapMode(options & NSStringDrawingUsesLineFragmentOrigin
                ? QTextOption::WrapAtWordBoundaryOrAnywhere
                : QTextOption::ManualWrap);
        layout.setTextOption(option);

        layout.beginLayout();
        for (QTextLine line = layout.createLine(); line.isValid(); line = layout.createLine()) {
            // The width determines which characters fit, so it must be set before the line is
            // positioned and measured.
            line.setLineWidth(lineWidth);
            line.setPosition({ 0, height });
            // Until the loop ends, this is also the top of the next line.
            height += line.height();
            width = std::max(width, line.naturalTextWidth());
        }
        layout.endLayout();
    }

    QTextLayout layout;
    double width = 0;
    double height = 0;
};

NSAttributedString::NSAttributedString(const CFString* text, NSFont* font)
    : fText(text->characters())
    , fFont(font ? font : NSFont::systemFontOfSize(0))
{
    fFont->retain();
}

NSAttributedString::NSAttributedString(std::string_view utf8, NSFont* font)
    : fText(QString::fromUtf8(utf8.data(), qsizetype(utf8.size())).toStdU16String())
    , fFont(font ? font : NSFont::systemFontOfSize(0))
{
    // Needed for the system font too, since the destructor releases the font in either case.
    fFont->retain();
}

NSAttributedString::~NSAttributedString()
{
    fFont->release();
    if (fColor)
        fColor->release();
}

void NSAttributedString::setFont(NSFont* font)
{
    Hold(fFont, font);
}

void NSAttributedString::setForegroundColor(NSColor* color)
{
    Hold(fColor, color);
}

NSSize NSAttributedString::size() const
{
    return boundingRectWithSize({}, 0).size;
}

NSRect NSAttributedString::boundingRectWithSize(const NSSize& size, uint32_t options) const
{
    // Without options the given width is ignored, which is why size() can pass an empty size.
    const Lines lines(*this, options, options ? size.width : kUnlimited);
    // Text 48 high gives 30 with a limit of 30, and 48 with a limit of 0 or 100.
    const double height = size.height > 0 ? std::min(size.height, lines.height) : lines.height;
    return { {}, { lines.width, height } };
}

void NSAttributedString::drawInRect(const NSRect& rect) const
{
    drawWithRect(rect, NSStringDrawingUsesLineFragmentOrigin);
}

void NSAttributedString::drawWithRect(const NSRect& rect, uint32_t options) const
{
    NSGraphicsContext* context = NSGraphicsContext::currentContext();
    if (!context || !context->graphicsPort())
        return;
    // The width is passed even when lines don't wrap, because right and centred alignment are
    // relative to it.
    const Lines lines(*this, options, rect.size.width);
    const double height = rect.size.height > 0 ? rect.size.height : lines.height;
    // Letters can extend slightly beyond their lines.
    const double margin = fFont->pointSize() / 2;
    // Unwrapped text can be wider than the rectangle, so the larger width counts. A 12 pixel font
    // adds 6 on each side.
    const NSRect area{ { rect.origin.x - margin, rect.origin.y - margin },
        { std::max(rect.size.width, lines.width) + 2 * margin, height + 2 * margin } };
    PaintUpright(context->graphicsPort(), area, [&](QPainter& painter) {
        painter.setPen(fColor ? ToQt(*fColor) : QColor(Qt::black));
        // Clips only text that is too high, and to the area with its margin, so letters on the
        // edge stay whole.
        if (lines.height > height)
            painter.setClipRect(platform::ToQt(area), Qt::IntersectClip);
        lines.layout.draw(&painter, { rect.origin.x, rect.origin.y });
    });
}

} // namespace platform
