/*
 * Creates fonts and keeps one shared object for each distinct combination. The functions for
 * system fonts fill in a default size and, like the conversions, end in
 * NSFontManager::fontWithFamily, which checks the family, builds the Qt font and looks it up in a
 * map. Fonts in that map are never removed, so callers can hold plain pointers to them.
 */
#include "platform/drawing/NSFont.h"

#include "platform/desktop/NSApplication.h"

#include <QFont>
#include <QFontDatabase>
#include <QFontInfo>
#include <QFontMetricsF>

#include <cmath>
#include <map>
#include <tuple>

namespace platform {

namespace {

/// Included in the packages that are installed for the build. If it is missing, the desktop substitutes
/// another font.
constexpr const char* kSystemFamily = "DejaVu Sans";

constexpr double kControlContentSize = 12;

QFont MakeFont(const QString& family, uint32_t traits, double size)
{
    QFont font(family);
    // Sizes become whole pixels: 12.4 gives 12 and 12.5 gives 13. Qt rejects sizes of zero or
    // less, hence the minimum of 1.
    font.setPixelSize(std::max(1, int(std::lround(size))));
    font.setBold(traits & NSBoldFontMask);
    font.setItalic(traits & NSItalicFontMask);
    // A font has a single stretch. If both masks are set, condensed wins.
    font.setStretch(traits & NSCondensedFontMask ? QFont::Condensed
            : traits & NSExpandedFontMask        ? QFont::Expanded
                                                 : QFont::Unstretched);
    // Makes text look the same and have the same size regardless of the computer's settings.
    font.setHintingPreference(QFont::PreferVerticalHinting);
    font.setStyleStrategy(QFont::StyleStrategy(QFont::PreferAntialias | QFont::NoSubpixelAntialias));
    return font;
}

// The inverse of MakeFont. Bits that had no effect on the font are missing from the result, which
// makes it suitable as a key.
uint32_t TraitsOf(const QFont& font)
{
    uint32_t traits = 0;
    if (font.bold())
        traits |= NSBoldFontMask;
    if (font.italic())
        traits |= NSItalicFontMask;
    if (font.stretch() == QFont::Condensed)
        traits |= NSCondensedFontMask;
    if (font.stretch() == QFont::Expanded)
        traits |= NSExpandedFontMask;
    return traits;
}

/// Cached, since Qt is slow to look up families, and every text requests a font.
bool HasFamily(const QString& family)
{
    // Answers without asking Qt, so that requests for the system font never return null, even if a
    // substitute is displayed. Callers use the result unchecked.
    if (family == kSystemFamily)
        return true;
    static auto& answers = *new std::map<QString, bool>;
    const auto known = answers.find(family);
    // Negative answers are kept too, so a family installed while the program runs isn't found if
    // it was requested before.
    return known != answers.end() ? known->second : (answers[family] = QFontDatabase::hasFamily(family));
}

NSFont* SystemFont(double size, double defaultSize, uint32_t traits = 0)
{
    // A size of zero or less selects the default: systemFontOfSize(0) gives 13 pixels and
    // labelFontOfSize(0) gives 10.
    return NSFontManager::sharedFontManager()->fontWithFamily(
        kSystemFamily, traits, 0, size > 0 ? size : defaultSize);
}

} // namespace

NSFont* NSFont::systemFontOfSize(double size)
{
    return SystemFont(size, systemFontSize());
}

NSFont* NSFont::boldSystemFontOfSize(double size)
{
    return SystemFont(size, systemFontSize(), NSBoldFontMask);
}

NSFont* NSFont::labelFontOfSize(double size)
{
    return SystemFont(size, labelFontSize());
}

NSFont* NSFont::messageFontOfSize(double size)
{
    return SystemFont(size, systemFontSize());
}

NSFont* NSFont::menuFontOfSize(double size)
{
    return SystemFont(size, systemFontSize());
}

NSFont* NSFont::menuBarFontOfSize(double size)
{
    return SystemFont(size, systemFontSize());
}

NSFont* NSFont::titleBarFontOfSize(double size)
{
    return SystemFont(size, systemFontSize());
}

NSFont* NSFont::controlContentFontOfSize(double size)
{
    return SystemFont(size, kControlContentSize);
}

NSFont* NSFont::paletteFontOfSize(double size)
{
    return SystemFont(size, smallSystemFontSize());
}

NSFont* NSFont::toolTipsFontOfSize(double size)
{
    return SystemFont(size, smallSystemFontSize());
}

NSFont::NSFont(const QFont& font)
    : fFont(std::make_unique<QFont>(font))
{
}

NSFont::~NSFont() = default;

std::string NSFont::fontName() const
{
    // Stretch isn't part of the name, so a condensed bold font has the same name as a normal bold
    // one.
    const char* style = fFont->bold() && fFont->italic() ? "-BoldItalic"
        : fFont->bold()                                  ? "-Bold"
        : fFont->italic()                                ? "-Italic"
                                                         : "";
    return familyName() + style;
}

std::string NSFont::familyName() const
{
    return fFont->family().toStdString();
}

double NSFont::pointSize() const
{
    // MakeFont sets the size in pixels, in which case Qt's own point size is -1.
    return fFont->pixelSize();
}

double NSFont::ascender() const
{
    return QFontMetricsF(*fFont).ascent();
}

double NSFont::descender() const
{
    // Qt reports the descent as a positive distance, so the sign is changed.
    return -QFontMetricsF(*fFont).descent();
}

double NSFont::leading() const
{
    return QFontMetricsF(*fFont).leading();
}

NSSize NSFont::maximumAdvancement() const
{
    return { QFontMetricsF(*fFont).maxWidth(), 0 };
}

NSFontManager* NSFontManager::sharedFontManager()
{
    static NSFontManager& manager = *new NSFontManager;
    return &manager;
}

NSFont* NSFontManager::fontWithFamily(const std::string& family, uint32_t traits, int, double size)
{
    // Fonts require Qt's application object.
    NSApplication::sharedApplication();
    const QString name = QString::fromStdString(family);
    if (!HasFamily(name))
        return nullptr;

    const QFont font = MakeFont(name, traits, size);
    static auto& fonts = *new std::map<std::tuple<QString, uint32_t, int>, NSFont*>;
    // The key is taken from the finished font, not from the arguments, so requests that differ
    // only in rounding, unused bits or the case of the family share an object. A new key starts
    // with a null pointer, which is filled in below through the reference.
    NSFont*& known = fonts[{ name.toCaseFolded(), TraitsOf(font), font.pixelSize() }];
    if (!known)
        known = new NSFont(font);
    return known;
}

bool NSFontManager::hasFonts() const
{
    NSApplication::sharedApplication();
    // Qt reports the family it would really use, so a substitute counts as well.
    return !QFontInfo(QFont(kSystemFamily)).family().isEmpty();
}

NSFont* NSFontManager::convertFontToSize(NSFont* font, double size)
{
    // The traits are read back from the Qt font, since NSFont doesn't store them. An unchanged
    // rounded size leads to the same key and thus the same object.
    return fontWithFamily(font->familyName(), TraitsOf(*font->fFont), 0, size);
}

NSFont* NSFontManager::convertFontToHaveTrait(NSFont* font, uint32_t traits)
{
    // Existing traits stay set: adding bold to an italic font gives both, and adding the expanded
    // trait to a condensed font leaves it condensed.
    return fontWithFamily(font->familyName(), TraitsOf(*font->fFont) | traits, 0, font->pointSize());
}

} // namespace platform
