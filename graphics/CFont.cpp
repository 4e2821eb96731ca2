#include "graphics/CFont.h"

#include "foundation/text/Language.h"
#include "foundation/text/NumberText.h"
#include "graphics/CFontSpec.h"
#include "graphics/CRetained.h"
#include "graphics/CSystemPort.h"
#include "graphics/ContextAttributes.h"
#include "graphics/FrameworkFonts.h"
#include "platform/drawing/CGContext.h"
#include "platform/drawing/NSFont.h"
#include "platform/drawing/NSGraphicsContext.h"
#include "platform/text/TextEncoding.h"

#include <cmath>
#include <optional>

namespace Teskar {

using OSFont = CRetained<platform::NSFont>;

struct CFontData {
    CColor foreground{ 0x00000000 };
    CColor background{ 0x00FFFFFF };
    ETextMode mode = ETextMode::Transparent;
    int16_t size = 12;
    uint16_t osStyle = 0;
    uint16_t themeFont = kNoThemeFont;
    /// Null for a family that the platform doesn't know
    OSFont font = OSFont::Adopt(ThemeFontToNSFont(0));
    /// Used for measuring and drawing, never null
    OSFont visibleFont = font;
    mutable std::optional<CFontMetrics> metrics;

    void SetOSFont(OSFont newFont);
    void SetFamily(const CString& family);
};

namespace {

/// One of the framework's styles: its letter in descriptions, and the platform's name for it.
struct Style {
    uint32_t flag;
    char letter;
    uint16_t osStyle;
    uint32_t trait;
};

constexpr Style kStyles[] = {
    { kFontStyle_Bold, 'B', 1, platform::NSBoldFontMask },
    { kFontStyle_Italic, 'I', 2, platform::NSItalicFontMask },
    { kFontStyle_Underline, 'U', 4, 0 },
    { 8, 'K', 0, 0 },
    { kFontStyle_Outline, 'O', 8, 0 },
    { kFontStyle_Shadow, 'S', 16, 0 },
    { kFontStyle_Condense, 'C', 32, platform::NSCondensedFontMask },
    { kFontStyle_Extend, 'X', 64, platform::NSExpandedFontMask },
};

uint16_t OSStyleOf(CFlags<uint32_t> flags)
{
    uint16_t osStyle = 0;
    for (const Style& style : kStyles)
        if (flags.Has(style.flag))
            osStyle |= style.osStyle;
    return osStyle;
}

uint32_t TraitsOf(uint16_t osStyle)
{
    uint32_t traits = 0;
    for (const Style& style : kStyles)
        if (osStyle & style.osStyle)
            traits |= style.trait;
    return traits;
}

platform::NSFontManager& Fonts()
{
    return *platform::NSFontManager::sharedFontManager();
}

CFontMetrics Measure(const platform::NSFont& font)
{
    const auto up = [](double measure) { return int32_t(std::ceil(measure)); };
    CFontMetrics metrics;
    metrics.ascent = up(font.ascender());
    metrics.descent = up(-font.descender());
    metrics.leading = up(font.leading());
    metrics.widestAdvance = up(font.maximumAdvancement().width);
    return metrics;
}

} // namespace

void CFontData::SetOSFont(OSFont newFont)
{
    font = newFont;
    visibleFont = font
        ? font
        : OSFont(Fonts().convertFontToHaveTrait(platform::NSFont::systemFontOfSize(size), TraitsOf(osStyle)));
    metrics.reset();
}

void CFontData::SetFamily(const CString& family)
{
    CString name = family;
    name.ConvertZString();
    SetOSFont(OSFont(Fonts().fontWithFamily(std::string(name.View()), TraitsOf(osStyle), 0, size)));
}

CFont::CFont(ETextMode mode)
{
    fData.Change().mode = mode;
}

CFont::CFont(uint16_t themeFont, ETextMode mode)
    : CFont(mode)
{
    CFontData& data = fData.Change();
    if (platform::NSFont* font = ThemeFontToNSFont(themeFont))
        data.SetOSFont(OSFont::Adopt(font));
    data.size = int16_t(data.font->pointSize());
    data.themeFont = themeFont;
}

CFont::CFont(uint16_t themeFont, int16_t, ETextMode mode)
    : CFont(themeFont, mode)
{
}

CFont::CFont(const CFontSpec& request, ETextMode mode)
    : CFont(request.ThemeFont() == kNoThemeFont
            ? CFont(request.OSFont(), request.Size(), request.OSStyle(), mode)
            : CFont(request.ThemeFont(), mode))
{
    fData.Change().osStyle = uint16_t(request.OSStyle());
}

CFont::CFont(platform::NSFont* font, int16_t size, int16_t osStyle, ETextMode mode)
    : CFont(mode)
{
    CFontData& data = fData.Change();
    data.size = size;
    data.osStyle = uint16_t(osStyle);
    data.SetOSFont(OSFont(font));
}

CFont::CFont(const CString& family, int32_t size, CFlags<uint32_t> style, ETextMode mode)
    : CFont(mode)
{
    SetFont(family, size, style);
}

CFont::CFont(
    const CString& family, int32_t size, CFlags<uint32_t> style, const CColor& foreground, ETextMode mode)
    : CFont(family, size, style, mode)
{
    SetForeground(foreground);
}

CFont::CFont(const CString& family, int32_t size, CFlags<uint32_t> style, const CColor& foreground,
    const CColor& background, ETextMode mode)
    : CFont(family, size, style, mode)
{
    SetColors(foreground, background);
}

CFont::CFont(const CFont& other, int32_t size, CFlags<uint32_t> style, ETextMode mode)
    : CFont(other)
{
    SetSizeAndStyle(size, style, mode);
}

CFont::CFont(const CFont& other) = default;
CFont& CFont::operator=(const CFont& other) = default;
CFont::~CFont() = default;

void CFont::SetMode(ETextMode mode)
{
    fData.Change().mode = mode;
}

void CFont::SetColors(const CColor& foreground, const CColor& background)
{
    CFontData& data = fData.Change();
    data.foreground = foreground;
    data.background = background;
}

void CFont::SetForeground(const CColor& color)
{
    fData.Change().foreground = color;
}

void CFont::SetBackground(const CColor& color)
{
    fData.Change().background = color;
}

void CFont::SetFont(const CString& family, int32_t size, CFlags<uint32_t> style)
{
    CFontData& data = fData.Change();
    data.size = int16_t(size);
    data.osStyle = OSStyleOf(style);
    data.SetFamily(family);
}

void CFont::SetName(const CString& family)
{
    fData.Change().SetFamily(family);
}

void CFont::SetSize(int32_t size)
{
    CFontData& data = fData.Change();
    if (int16_t(size) == data.size)
        return;
    const OSFont converted(data.font ? Fonts().convertFontToSize(data.font.Get(), size) : nullptr);
    if (converted && converted == data.font)
        return;
    data.size = int16_t(size);
    data.SetOSFont(converted);
}

void CFont::SetStyle(CFlags<uint32_t> style)
{
    const uint16_t osStyle = OSStyleOf(style);
    CFontData& data = fData.Change();
    if (osStyle == data.osStyle)
        return;
    data.osStyle = osStyle;
    data.SetOSFont(
        OSFont(data.font ? Fonts().convertFontToHaveTrait(data.font.Get(), TraitsOf(osStyle)) : nullptr));
}

void CFont::SetSizeAndStyle(int32_t size, CFlags<uint32_t> style, ETextMode mode)
{
    SetSize(size);
    SetStyle(style);
    SetMode(mode);
}

int32_t CFont::GetSize() const
{
    return fData->size;
}

CFlags<uint32_t> CFont::GetStyle() const
{
    CFlags<uint32_t> flags;
    for (const Style& style : kStyles)
        if (fData->osStyle & style.osStyle)
            flags.Set(style.flag);
    return flags;
}

CString CFont::GetName() const
{
    CString name;
    if (fData->font)
        name.AssignUTF8(fData->font->familyName());
    return name;
}

CString CFont::GetDescription() const
{
    const CFlags<uint32_t> flags = GetStyle();
    CString styles;
    for (const Style& style : kStyles)
        styles.Append(flags.Has(style.flag) ? style.letter : '.');

    CString description = "$$$/Teskar/Font/Description=^0 (^1, ^2)";
    description.ConvertZString();
    description.ReplaceHatParam(0, GetName());
    description.ReplaceHatParam(1, Int32ToString(GetSize()));
    description.ReplaceHatParam(2, styles);
    return description;
}

CColor CFont::GetForeground() const
{
    return fData->foreground;
}

uint32_t CFont::GetOSEncoding() const
{
    return GetSystemEncoding();
}

uint32_t CFont::GetOSBaseEncoding() const
{
    return platform::GetTextEncodingBase(GetOSEncoding());
}

platform::NSFont* CFont::GetOSFont() const
{
    return fData->visibleFont.Get();
}

const CFontMetrics& CFont::Metrics() const
{
    if (!fData->metrics)
        fData->metrics = Measure(*fData->visibleFont.Get());
    return *fData->metrics;
}

bool CFont::Equals(const CFont& other) const
{
    const CFontData& a = *fData;
    const CFontData& b = *other.fData;
    return fData.SharesWith(other.fData)
        || (a.font == b.font && a.size == b.size && a.osStyle == b.osStyle && a.themeFont == b.themeFont
            && a.foreground == b.foreground && a.background == b.background && a.mode == b.mode);
}

platform::NSGraphicsContext* CFont::Apply(CSystemPort& port) const
{
    platform::NSGraphicsContext* graphicsContext = port.GetOSPort();
    if (!graphicsContext)
        return nullptr;
    // The font is passed with each text; the context only needs the colours.
    platform::CGContext& context = *graphicsContext->graphicsPort();
    SetStrokeColor(context, fData->foreground);
    if (fData->mode == ETextMode::Opaque)
        SetFillColor(context, fData->background);
    return graphicsContext;
}

} // namespace Teskar
