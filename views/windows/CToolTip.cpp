#include "views/windows/CToolTip.h"

#include "platform/controls/NSTextField.h"
#include "platform/desktop/CGDisplay.h"
#include "platform/desktop/NSWindow.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSAttributedString.h"
#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "views/CTip.h"

#include <algorithm>

namespace Teskar {

namespace {

/// Longer texts wrap.
constexpr double kMaximumWidth = 256;
constexpr double kSpareWidth = 12;
constexpr double kSpareHeight = 2;
constexpr double kFromEdge = 2;
constexpr int kStatusWindowLevel = 9;

/// A text with a thin border.
class CTipText : public platform::NSTextField {
public:
    void drawRect(const platform::NSRect& rect) override
    {
        NSTextField::drawRect(rect);
        const platform::NSSize size = bounds().size;
        platform::NSColor::colorWithCalibratedRed(0.925, 0.925, 0.925, 1)->setFill();
        platform::CGContext* const context = platform::NSGraphicsContext::currentContext()->graphicsPort();
        for (const platform::NSRect& side : {
                 platform::NSRect{ {}, { size.width, 1 } },
                 { { 0, size.height - 1 }, { size.width, 1 } },
                 { {}, { 1, size.height } },
                 { { size.width - 1, 0 }, { 1, size.height } },
             })
            platform::CGContextFillRect(context, side);
    }
};

/// The start of a range, adjusted to keep as much of it on the screen as possible.
double KeepWithin(double start, double length, double screenStart, double screenLength)
{
    if (start < screenStart)
        start = screenStart + kFromEdge;
    const double excess = start + length - (screenStart + screenLength);
    return excess > 0 ? start - excess - kFromEdge : start;
}

platform::NSPoint OriginBeside(
    const platform::NSRect& hot, const platform::NSSize& size, ETipPlacement placement)
{
    const double centered = hot.origin.x + (hot.size.width - size.width) / 2;
    const double middle = hot.origin.y + (hot.size.height - size.height) / 2;
    switch (placement) {
    case ETipPlacement::AbsoluteCenter:
        return { centered, middle };
    case ETipPlacement::Above:
        return { centered, hot.origin.y + hot.size.height };
    case ETipPlacement::Left:
        return { hot.origin.x - size.width, middle };
    case ETipPlacement::Right:
        return { hot.origin.x + hot.size.width, middle };
    default:
        return { centered, hot.origin.y - size.height };
    }
}

} // namespace

CToolTip::CToolTip()
    : fWindow(new platform::NSWindow({}, platform::NSBorderlessWindowMask))
    , fText(new CTipText)
{
    using platform::NSColor;
    fWindow->setOpaque(false);
    fWindow->setAlphaValue(0.9);
    fWindow->setBackgroundColor(NSColor::colorWithDeviceRed(1, 0.96, 0.76, 1));
    fWindow->setHasShadow(true);
    fWindow->setLevel(platform::CGWindowLevelForKey(kStatusWindowLevel));
    fText->setEditable(false);
    fText->setSelectable(false);
    fText->setBezeled(false);
    fText->setBordered(false);
    fText->setDrawsBackground(false);
    fText->setAlignment(platform::NSTextAlignment::Natural);
    fText->setAutoresizingMask(platform::NSViewWidthAndHeightSizable);
    fText->setFont(platform::NSFont::toolTipsFontOfSize(platform::NSFont::smallSystemFontSize()));
    fWindow->contentView()->addSubview(fText);
}

CToolTip::~CToolTip()
{
    fWindow->orderOut();
    fText->release();
    fWindow->release();
}

void CToolTip::Show(const std::string& text, const platform::NSRect& hot, ETipPlacement placement,
    const platform::NSScreen& screen)
{
    auto* const styled = new platform::NSAttributedString(text, fText->font());
    styled->setAlignment(fText->alignment());
    fText->setAttributedStringValue(styled);
    const platform::NSSize measured
        = styled->boundingRectWithSize({ kMaximumWidth, 0 }, platform::NSStringDrawingUsesLineFragmentOrigin)
              .size;
    styled->release();

    const platform::NSSize size{ measured.width + kSpareWidth, measured.height + kSpareHeight };
    platform::NSPoint origin = OriginBeside(hot, size, placement);
    const platform::NSRect& area = screen.frame;
    origin.x = KeepWithin(origin.x, size.width, area.origin.x, area.size.width);
    origin.y = KeepWithin(origin.y, size.height, area.origin.y, area.size.height);
    fWindow->setFrame({ origin, size });
    fWindow->orderFront();
}

platform::NSRect CToolTip::Frame() const
{
    return fWindow->frame();
}

} // namespace Teskar
