#pragma once

#include "foundation/CFlags.h"
#include "foundation/text/CString.h"
#include "graphics/CColor.h"
#include "graphics/CFontMetrics.h"
#include "graphics/CSharedData.h"
#include "graphics/DrawModes.h"

#include <cstdint>

namespace platform {
class NSFont;
class NSGraphicsContext;
} // namespace platform

namespace Teskar {

class CFontSpec;
class CSystemPort;
struct CFontData;

/// What text is drawn with: a platform font, its size and style, and the text colours. If the platform
/// doesn't know the family, `GetName` is empty and text appears in the system font, in the same size and
/// style. Copies are cheap and independent. Styles are `EFontStyle` bits.
class CFont {
public:
    explicit CFont(ETextMode mode = ETextMode::Transparent);
    /// A theme font, or the system font for unknown numbers.
    explicit CFont(uint16_t themeFont, ETextMode mode = ETextMode::Transparent);
    CFont(uint16_t themeFont, int16_t unused, ETextMode mode);
    explicit CFont(const CFontSpec& request, ETextMode mode = ETextMode::Transparent);
    CFont(platform::NSFont* font, int16_t size, int16_t osStyle, ETextMode mode = ETextMode::Transparent);
    CFont(
        const CString& family, int32_t size, CFlags<uint32_t> style, ETextMode mode = ETextMode::Transparent);
    CFont(const CString& family, int32_t size, CFlags<uint32_t> style, const CColor& foreground,
        ETextMode mode = ETextMode::Transparent);
    CFont(const CString& family, int32_t size, CFlags<uint32_t> style, const CColor& foreground,
        const CColor& background, ETextMode mode = ETextMode::Transparent);
    CFont(const CFont& other, int32_t size, CFlags<uint32_t> style, ETextMode mode = ETextMode::Transparent);
    CFont(const CFont& other);
    CFont& operator=(const CFont& other);
    ~CFont();

    void SetMode(ETextMode mode);
    void SetColors(const CColor& foreground, const CColor& background);
    void SetForeground(const CColor& color);
    void SetBackground(const CColor& color);
    /// The family can be a key to be localised.
    void SetFont(const CString& family, int32_t size, CFlags<uint32_t> style);
    void SetName(const CString& family);
    void SetSize(int32_t size);
    /// Only adds styles: a bold font stays bold.
    void SetStyle(CFlags<uint32_t> style);
    void SetSizeAndStyle(int32_t size, CFlags<uint32_t> style, ETextMode mode);

    int32_t GetSize() const;
    CFlags<uint32_t> GetStyle() const;
    CString GetName() const;
    /// Name, size and style in readable form.
    CString GetDescription() const;
    CColor GetForeground() const;
    uint32_t GetOSEncoding() const;
    uint32_t GetOSBaseEncoding() const;
    /// The font used for measuring and drawing, never null. Valid until this font changes.
    platform::NSFont* GetOSFont() const;
    const CFontMetrics& Metrics() const;
    bool Equals(const CFont& other) const;

    /// Sets up the port's context to draw text with this font. Returns that context, or null if the port has
    /// none.
    platform::NSGraphicsContext* Apply(CSystemPort& port) const;

private:
    CSharedData<CFontData> fData;
};

} // namespace Teskar
