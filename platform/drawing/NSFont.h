#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <memory>
#include <string>

class QFont;

namespace platform {

/// A typeface with a style and size. There is one object for each combination, which exists until the program
/// exits. Sizes are in pixels; 0 means the font's default size. Measurements can have fractions.
class NSFont : public NSObject {
public:
    static NSFont* systemFontOfSize(double size);
    static NSFont* boldSystemFontOfSize(double size);
    static NSFont* labelFontOfSize(double size);
    static NSFont* messageFontOfSize(double size);
    static NSFont* menuFontOfSize(double size);
    static NSFont* menuBarFontOfSize(double size);
    static NSFont* titleBarFontOfSize(double size);
    static NSFont* controlContentFontOfSize(double size);
    static NSFont* paletteFontOfSize(double size);
    static NSFont* toolTipsFontOfSize(double size);

    static double systemFontSize() { return 13; }
    static double smallSystemFontSize() { return 11; }
    static double labelFontSize() { return 10; }

    /// The family and style.
    std::string fontName() const;
    std::string familyName() const;
    double pointSize() const;
    double ascender() const;
    /// Negative, since it is below the baseline.
    double descender() const;
    double leading() const;
    NSSize maximumAdvancement() const;

    /// Has no effect, since texts have their own font.
    void set() const { }

    /// The Qt font, for use in `platform/` only.
    const QFont& Font() const { return *fFont; }

private:
    friend class NSFontManager;

    explicit NSFont(const QFont& font);
    ~NSFont() override;

    std::unique_ptr<QFont> fFont;
};

enum NSFontTraits : uint32_t {
    NSItalicFontMask = 1,
    NSBoldFontMask = 2,
    NSExpandedFontMask = 32,
    NSCondensedFontMask = 64,
};

/// Finds fonts. Conversions that change nothing return the same object.
class NSFontManager : public NSObject {
public:
    static NSFontManager* sharedFontManager();

    /// Whether any font is installed. Without fonts, texts are displayed as boxes.
    bool hasFonts() const;
    /// Null for an unknown family. Only the traits are used, not the weight.
    NSFont* fontWithFamily(const std::string& family, uint32_t traits, int weight, double size);
    NSFont* convertFontToSize(NSFont* font, double size);
    /// Only adds traits.
    NSFont* convertFontToHaveTrait(NSFont* font, uint32_t traits);
};

} // namespace platform
