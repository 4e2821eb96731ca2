/*
 * Builds the framework's numbered fonts from theme fonts, with names and sizes that a dictionary
 * can override. MakeToolFont first makes the font without the process, then lets the process, if
 * there is one, change it. MakeFrameworkFont applies the overrides, and ThemeFontToNSFont
 * separately maps theme font numbers to platform fonts.
 */
#include "graphics/FrameworkFonts.h"

#include "app/CProcess.h"
#include "foundation/text/NumberText.h"
#include "graphics/CFontSpec.h"
#include "platform/drawing/NSFont.h"

#include <algorithm>

namespace Teskar {

namespace {

using platform::NSFont;

/// The value of a font's keys unless a dictionary overrides them: keeps the default font.
constexpr const char* kDefault = "<default>";

/// Four of the framework's fonts that share their keys: plain, bold, italic and bold italic.
struct FontFamily {
    const char* name;
    uint16_t themeFont;
    uint16_t boldThemeFont;
};

// Must keep the order of EFont from UI onwards, with four values to a family, because
// MakeUnchangedFont computes the index.
constexpr FontFamily kFamilies[] = {
    { "UI", 0, 4 },
    { "UILarge", 0, 4 },
    { "UIMedium", 1, 2 },
    { "UISmall", 1, 2 },
    { "UIMicro", 1, 2 },
};

CFont MakeFont(const char* family, CFlags<uint32_t> style, const CFont& defaultFont)
{
    // For "UISmall", the name key is "$$$/private/Teskar/Font/Mac/UISmall/Name=<default>".
    const CString key = CString("$$$/private/Teskar/Font/Mac/", family);
    return MakeFrameworkFont(
        CString(key, "/Name=<default>"), CString(key, "/Size=<default>"), style, defaultFont);
}

CFont MakeUnchangedFont(EFont which)
{
    if (which == EFont::System)
        return MakeFont("System", 0, CFont(uint16_t(0)));
    if (which == EFont::Application)
        return MakeFont("Application", 0, CFont(uint16_t(5)));
    // UIMediumItalic is at place 10: 10 / 4 selects family 2, UIMedium, and 10 % 4 gives 2, which
    // is kFontStyle_Italic. This relies on the order plain, bold, italic, bold italic matching the
    // style bits.
    const int place = int(which) - int(EFont::UI);
    const FontFamily& family = kFamilies[place / 4];
    const uint32_t style = place % 4;
    const uint16_t themeFont = style & kFontStyle_Bold ? family.boldThemeFont : family.themeFont;
    return MakeFont(family.name, style, CFont(CFontSpec(themeFont, 0, int16_t(style), 0)));
}

} // namespace

// Returns a retained font that the caller must release, or null for an unknown number.
NSFont* ThemeFontToNSFont(uint16_t themeFont)
{
    // Size 0 means the font's default size.
    const auto find = [themeFont]() -> NSFont* {
        switch (themeFont) {
        case 0:
        case 5:
            return NSFont::systemFontOfSize(NSFont::systemFontSize());
        case 1:
            return NSFont::systemFontOfSize(NSFont::smallSystemFontSize());
        case 2:
            return NSFont::boldSystemFontOfSize(NSFont::smallSystemFontSize());
        case 3:
        case 6:
            return NSFont::labelFontOfSize(NSFont::labelFontSize());
        case 4:
        case 8:
            return NSFont::boldSystemFontOfSize(NSFont::systemFontSize());
        case 7:
        case 107:
            return NSFont::messageFontOfSize(0);
        case 100:
            return NSFont::menuBarFontOfSize(0);
        case 101:
        case 102:
        case 103:
            return NSFont::menuFontOfSize(0);
        case 104:
            return NSFont::titleBarFontOfSize(0);
        case 105:
            return NSFont::controlContentFontOfSize(0);
        case 106:
            return NSFont::paletteFontOfSize(0);
        case 108:
            return NSFont::paletteFontOfSize(NSFont::smallSystemFontSize());
        case 109:
            return NSFont::toolTipsFontOfSize(0);
        default:
            return nullptr;
        }
    };
    NSFont* font = find();
    if (font)
        font->retain();
    return font;
}

CFont MakeFrameworkFont(
    const CString& nameKey, const CString& sizeKey, CFlags<uint32_t> style, const CFont& defaultFont)
{
    CString name = nameKey;
    name.ConvertZString();
    CString sizeText = sizeKey;
    sizeText.ConvertZString();

    // A key that still reads as the default after conversion has no override.
    const bool hasName = !name.EqualsASCII(kDefault);
    const bool hasSize = !sizeText.EqualsASCII(kDefault);
    // An override of zero or less becomes 1.
    const int32_t size = hasSize ? std::max(StringToInt32(sizeText), 1) : defaultFont.GetSize();
    // A new name replaces the whole font and uses `style`. Otherwise the default font keeps its
    // own style and at most its size changes.
    if (hasName)
        return CFont(name, size, style);
    CFont font = defaultFont;
    if (hasSize)
        font.SetSize(size);
    return font;
}

// Without a process, `font` stays as the caller passed it, so it must already hold a usable font.
void MakeProcessFont(EFont which, CFont& font)
{
    if (CProcess* process = CProcess::Get())
        process->MakeFont(which, font);
}

int32_t GetProcessFontTheme()
{
    const CProcess* process = CProcess::Get();
    return process ? process->GetFontTheme() : 0;
}

CFont MakeToolFont(EFont which)
{
    CFont font = MakeUnchangedFont(which);
    MakeProcessFont(which, font);
    return font;
}

uint32_t GetFontEncoding(const CFont& font)
{
    return font.GetOSEncoding();
}

} // namespace Teskar
