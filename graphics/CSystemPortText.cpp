/*
 * Measures, shortens and draws text, building a new attributed string for each measurement or
 * drawing. The measuring methods round up to whole pixels, while drawing places text by the
 * unrounded size. DrawString for a rectangle turns the alignments into a point and a line
 * position, narrows the port's clip region and hands over to DrawString for a point; DrawTextBox
 * leaves the line layout to the platform. The colour can come from the port's brush or pen and is
 * read when the string is made, so those must be set before drawing.
 */
#include "graphics/CSystemPort.h"

#include "graphics/CCurrentContext.h"
#include "graphics/CDrawTools.h"
#include "graphics/CRetained.h"
#include "graphics/CSaveGraphicsPort.h"
#include "graphics/CTemporaryClipContext.h"
#include "graphics/ContextAttributes.h"
#include "platform/drawing/NSAttributedString.h"
#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSFont.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

using AttributedString = CRetained<platform::NSAttributedString>;

/// Shortens the text to `kept` characters and an ellipsis.
CString Shorten(const CString& text, uint32_t kept, ETextTrim trim, const CString& ellipsis)
{
    const uint32_t count = text.Count();
    // With 5 characters kept, Middle takes 3 from the front and 2 from the back, End takes 5 and
    // 0, Start 0 and 5. `kept` must not exceed the count, or the subtraction below could wrap
    // around.
    const uint32_t head = trim == ETextTrim::End ? kept : trim == ETextTrim::Start ? 0 : (kept + 1) / 2;
    CString shortened(text, 0, head);
    shortened.Append(ellipsis);
    shortened.Append(CString(text, count - (kept - head), kept - head));
    return shortened;
}

/// The first step of a binary search: the largest power of two below the count.
uint32_t FirstStep(uint32_t count)
{
    // The result stays strictly below the count: 10 gives 8, but 8 gives 4. Counts of 0 and 1 also
    // give 1, a step that TrimStringToFit skips.
    if (count <= 2)
        return 1;
    uint32_t step = 1;
    // In 32 bits the product would wrap to 0 for huge counts and the loop would not end.
    while (uint64_t(step) * 4 < count)
        step *= 2;
    return step * 2;
}

AttributedString MakeText(const CString& text, const CFont& font)
{
    return AttributedString::Adopt(new platform::NSAttributedString(text.View(), font.GetOSFont()));
}

CColor TextColor(CSystemPort& port, const CFont& font, CFlags<uint32_t> flags)
{
    // The first match wins: disabled text ignores the brush and pen options, and the brush goes
    // before the pen.
    if (flags.Has(kText_Disabled))
        return CDrawTools::Get()->Color_3DTextDisabled();
    if (flags.Has(kText_BrushColor))
        return port.GetBrush().GetColor();
    if (flags.Has(kText_PenColor))
        return port.GetPen().GetColor();
    return font.GetForeground();
}

AttributedString MakeDrawnText(
    CSystemPort& port, const CString& text, const CFont& font, CFlags<uint32_t> flags)
{
    AttributedString attributed = MakeText(text, font);
    const platform::NSAutoreleasePool pool;
    attributed->setForegroundColor(RGBColorToNSColor(TextColor(port, font, flags).GetOSColor()));
    attributed->setUnderlined(font.GetStyle().Has(kFontStyle_Underline));
    return attributed;
}

int32_t Up(double measure)
{
    return int32_t(std::ceil(measure));
}

/// The top of a line that has the given part of it at y.
double TopOf(double y, double height, const platform::NSFont& font, ETextPos position)
{
    // y grows downwards, so the top lies at a smaller y. The descender is negative: with ascender
    // 12 and descender -3, Middle puts the top 7.5 above y.
    switch (position) {
    case ETextPos::BelowLeading:
        return y + font.leading();
    case ETextPos::Middle:
        // `height` is rounded up, which would put the text higher than in native controls next to it.
        return y - (font.ascender() - font.descender()) / 2;
    case ETextPos::Baseline:
        return y - font.ascender();
    case ETextPos::BelowBaseline:
        return y - (font.ascender() + font.descender());
    case ETextPos::Bottom:
        return y - height;
    default:
        return y;
    }
}

} // namespace

// Top and Bottom have the same values as Left and Right, so they give those alignments. Default
// becomes Natural, which follows the writing direction.
platform::NSTextAlignment CSystemPort::OSAlignment(ETextAlign align)
{
    switch (align) {
    case ETextAlign::Left:
        return platform::NSTextAlignment::Left;
    case ETextAlign::Center:
        return platform::NSTextAlignment::Center;
    case ETextAlign::Right:
        return platform::NSTextAlignment::Right;
    case ETextAlign::Full:
        return platform::NSTextAlignment::Justified;
    default:
        return platform::NSTextAlignment::Natural;
    }
}

int32_t CSystemPort::StringWidth(const CString& text, const CFont& font, CFlags<uint32_t>)
{
    return Up(MakeText(text, font)->size().width);
}

CPointL CSystemPort::TextDimensions(
    const CString& text, const CFont& font, int32_t width, CFlags<uint32_t> flags) const
{
    const AttributedString attributed = MakeText(text, font);
    const platform::NSSize line = attributed->size();
    if (!flags.Has(kText_Wrap))
        return { Up(line.width), Up(line.height) };
    // A height of 0 sets no limit, so the text wraps at `width` and takes as many lines as it
    // needs.
    const platform::NSSize box
        = attributed
              ->boundingRectWithSize({ double(width), 0 }, platform::NSStringDrawingUsesLineFragmentOrigin)
              .size;
    return { std::min(Up(box.width), Up(line.width)), Up(box.height) };
}

void CSystemPort::TrimStringToFit(
    CString& text, const CFont& font, int32_t width, ETextTrim trim, CFlags<uint32_t> flags) const
{
    // Leaves 2 pixels spare, so a width of 100 allows 98; tiny or negative widths still give 1.
    const int32_t limit = std::max(width - 2, 1);
    if (trim == ETextTrim::None || StringWidth(text, font, flags) <= limit)
        return;
    CString ellipsis = "$$$/Teskar/Ellipsis=...";
    ellipsis.ConvertZString();

    const uint32_t count = text.Count();
    uint32_t kept = 0;
    CString best;
    // Binary search for the most characters that fit together with the ellipsis. If 5 of 10 fit, 8
    // fails, 4 fits, 6 fails and 5 fits.
    for (uint32_t step = FirstStep(count); step > 0; step /= 2) {
        // Keeping the whole text would not shorten it, and a larger number would break the
        // arithmetic in Shorten.
        if (kept + step >= count)
            continue;
        const CString candidate = Shorten(text, kept + step, trim, ellipsis);
        if (StringWidth(candidate, font, flags) <= limit) {
            best = candidate;
            kept += step;
        }
    }
    // Still empty if not even one character fits beside the ellipsis; the text is then cleared.
    text = best;
}

void CSystemPort::DrawString(const CString& text, const CPointL& at, const CFont& font, ETextAlign align,
    ETextPos position, CFlags<uint32_t> flags)
{
    const CTemporaryClipContext clip(*this);
    if (!clip)
        return;
    SetFont(font, EApply::Now);
    const AttributedString attributed = MakeDrawnText(*this, text, font, flags);
    const platform::NSSize size = attributed->size();
    // Default, Left and Full all start at the point itself.
    const double x = align == ETextAlign::Center ? at.x - size.width / 2
        : align == ETextAlign::Right             ? at.x - size.width
                                                 : at.x;
    const double y = TopOf(at.y, size.height, *font.GetOSFont(), position);
    // drawInRect takes no context and draws into the current one, so the port's must be current
    // until it returns.
    const CCurrentContext current(GetOSPort());
    attributed->drawInRect({ { x, y }, size });
}

void CSystemPort::DrawString(const CString& text, const CRectL& rect, const CFont& font,
    ETextAlign horizontal, ETextAlign vertical, CFlags<uint32_t> flags)
{
    if (rect.IsEmpty())
        return;
    const CSaveGraphicsPort save(*this);
    CRegion clip;
    GetClipRegion(clip);
    // Intersecting keeps the limits already set on the port. This must precede the call below,
    // whose CTemporaryClipContext reads the port's clip region.
    clip &= CRegion(rect);
    SetClipRegion(clip);

    CPointL at = rect.TopLeft();
    ETextPos position = ETextPos::BelowLeading;
    if (horizontal == ETextAlign::Center)
        at.x = (rect.left + rect.right) / 2;
    else if (horizontal == ETextAlign::Right)
        at.x = rect.right;
    // Other values, Top included, keep the top edge and BelowLeading from above.
    if (vertical == ETextAlign::Center) {
        at.y = (rect.top + rect.bottom) / 2;
        position = ETextPos::Middle;
    } else if (vertical == ETextAlign::Bottom) {
        at.y = rect.bottom;
        position = ETextPos::Bottom;
    }
    DrawString(text, at, font, horizontal, position, flags);
}

void CSystemPort::DrawTextBox(const CString& text, const CRectL& rect, const CFont& font, const CBrush& brush,
    ETextAlign align, CFlags<uint32_t> flags)
{
    SetEraser(brush);
    SetFont(font);
    const CTemporaryClipContext clip(*this);
    if (!clip)
        return;
    const AttributedString attributed = MakeDrawnText(*this, text, font, flags);
    // Here the alignment belongs to the string, because the platform arranges the lines within the
    // rectangle; kText_Wrap is not consulted.
    attributed->setAlignment(OSAlignment(align));
    const CCurrentContext current(GetOSPort());
    attributed->drawWithRect(OSRect(rect), platform::NSStringDrawingUsesLineFragmentOrigin);
}

} // namespace Teskar
