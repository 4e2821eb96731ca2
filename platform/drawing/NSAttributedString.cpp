#include "platform/drawing/NSAttributedString.h"

#include "platform/drawing/NSColor.h"
#include "platform/drawing/NSFont.h"
#include "platform/text/CFString.h"

#include <QString>

namespace platform {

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
    font->retain();
    fFont->release();
    fFont = font;
}

void NSAttributedString::setForegroundColor(NSColor* color)
{
    if (color)
        color->retain();
    if (fColor)
        fColor->release();
    fColor = color;
}

NSSize NSAttributedString::size() const
{
    return {};
}

NSRect NSAttributedString::boundingRectWithSize(const NSSize&, uint32_t) const
{
    return {};
}

void NSAttributedString::drawInRect(const NSRect&) const { }

void NSAttributedString::drawWithRect(const NSRect&, uint32_t) const { }

} // namespace platform
