#pragma once

#include "graphics/CColor.h"
#include "graphics/CSharedData.h"
#include "graphics/CTexture.h"
#include "graphics/DrawModes.h"

namespace platform {
class NSGraphicsContext;
}

namespace Teskar {

class CPen;
class CSystemPort;

/// The colours and mode of a fill. A texture's bits are never drawn, only its dash is.
struct CBrushData {
    CColor foreground{ 0x00000000 };
    CColor background{ 0x00FFFFFF };
    CTexture texture;
    EDrawMode mode = EDrawMode::Copy;
    EDrawTheme theme = EDrawTheme::OwnColors;
    int16_t themeBrush = 0;
    int16_t themeTextColor = 0;
    uint32_t themeBackground = 0;
    uint32_t themeState = 0;

    friend bool operator==(const CBrushData&, const CBrushData&) = default;
};

/// What areas are filled with: its own colour, or one from the theme. Copies are cheap and independent.
/// Changing a brush that still shares its data with a copy drops its dash.
class CBrush {
public:
    explicit CBrush(EDrawMode mode = EDrawMode::Copy);
    explicit CBrush(const CColor& color, EDrawMode mode = EDrawMode::Copy);
    explicit CBrush(const CTexture& texture, EDrawMode mode = EDrawMode::Copy);
    CBrush(const CTexture& texture, const CColor& foreground, const CColor& background,
        EDrawMode mode = EDrawMode::Copy);
    CBrush(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor, uint32_t themeBackground,
        uint32_t themeState, EDrawMode mode = EDrawMode::Copy);

    // Each has the same effect as assigning a brush constructed with these arguments.
    void Set(EDrawMode mode) { *this = CBrush(mode); }
    void Set(const CColor& color, EDrawMode mode) { *this = CBrush(color, mode); }
    void Set(const CPattern&, EDrawMode mode) { *this = CBrush(mode); }
    void Set(const CTexture& texture, EDrawMode mode) { *this = CBrush(texture, mode); }
    void Set(const CTexture& texture, const CColor& foreground, const CColor& background, EDrawMode mode)
    {
        *this = CBrush(texture, foreground, background, mode);
    }
    void Set(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor, uint32_t themeBackground,
        uint32_t themeState, EDrawMode mode)
    {
        *this = CBrush(theme, themeBrush, themeTextColor, themeBackground, themeState, mode);
    }

    void SetTheme(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor, uint32_t themeBackground,
        uint32_t themeState);
    void SetMode(EDrawMode mode) { Change().mode = mode; }
    void SetPattern(const CPattern&) { }
    void SetTexture(const CTexture& texture) { Change().texture = texture; }
    void SetColors(const CColor& foreground, const CColor& background);
    void SetColor(const CColor& color) { Change().foreground = color; }
    void SetForeground(const CColor& color) { SetColor(color); }
    void SetBackground(const CColor& color) { Change().background = color; }

    /// The colour it fills with, even if that comes from the theme.
    CColor GetColor() const;
    const CBrushData& Data() const { return *fData; }
    bool Equals(const CBrush& other) const { return fData.SharesWith(other.fData) || *fData == *other.fData; }

    // Set up the port's context to fill with this brush. Return that context, or null if the port has none.
    platform::NSGraphicsContext* Apply(CSystemPort& port) const;
    /// Also sets the line width to the pen's.
    platform::NSGraphicsContext* ApplyWithPen(CSystemPort& port, const CPen& pen) const;
    platform::NSGraphicsContext* ApplyErase(CSystemPort& port) const;

private:
    CBrushData& Change() { return ChangeWithoutDash(fData); }

    CSharedData<CBrushData> fData;
};

} // namespace Teskar
