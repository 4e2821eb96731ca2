#pragma once

#include "graphics/CColor.h"
#include "graphics/CSharedData.h"
#include "graphics/CTexture.h"
#include "graphics/DrawModes.h"

namespace platform {
class NSGraphicsContext;
}

namespace Teskar {

class CBrush;
class CSystemPort;

struct CPenData {
    CColor foreground{ 0x00000000 };
    CColor background{ 0x00FFFFFF };
    CTexture texture;
    int32_t width = 1;
    int32_t height = 1;
    EDrawMode mode = EDrawMode::Copy;
    EDrawTheme theme = EDrawTheme::OwnColors;
    int16_t themeBrush = 0;
    int16_t themeTextColor = 0;

    friend bool operator==(const CPenData&, const CPenData&) = default;
};

/// What lines and outlines are drawn with. They are half as wide as the pen, and straight ones at least one
/// pixel. A negative height means the same as the width. Copies are cheap and independent. Changing a pen
/// that still shares its data with a copy drops its dash.
class CPen {
public:
    explicit CPen(int32_t width = 1, int32_t height = -1, EDrawMode mode = EDrawMode::Copy);
    explicit CPen(
        const CColor& color, int32_t width = 1, int32_t height = -1, EDrawMode mode = EDrawMode::Copy);
    CPen(const CPattern&, int32_t width, int32_t height, EDrawMode mode);
    CPen(const CTexture& texture, int32_t width, int32_t height, EDrawMode mode);
    CPen(const CTexture& texture, const CColor& foreground, const CColor& background, int32_t width,
        int32_t height, EDrawMode mode);
    CPen(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor, int32_t width, int32_t height,
        EDrawMode mode);
    /// Copies the other pen, including its dash, with a different size.
    CPen(const CPen& other, int32_t width, int32_t height);
    /// The brush's colours and mode, without its dash and background.
    CPen(const CBrush& brush, int32_t width, int32_t height);

    /// Same effect as assigning a pen constructed with these arguments.
    template <typename... Arguments> void Set(const Arguments&... arguments) { *this = CPen(arguments...); }

    void SetTheme(EDrawTheme theme, int16_t themeBrush, int16_t themeTextColor);
    void SetMode(EDrawMode mode) { Change().mode = mode; }
    void SetSize(int32_t width, int32_t height);
    void SetPattern(const CPattern&) { }
    void SetTexture(const CTexture& texture) { Change().texture = texture; }
    void SetColors(const CColor& foreground, const CColor& background);
    void SetColor(const CColor& color) { Change().foreground = color; }
    void SetForeground(const CColor& color) { SetColor(color); }
    void SetBackground(const CColor& color) { Change().background = color; }

    /// The colour it draws with, even if that comes from the theme.
    CColor GetColor() const;
    /// The line width in the context: half the larger side.
    double LineWidth() const;
    const CPenData& Data() const { return *fData; }
    bool Equals(const CPen& other) const { return fData.SharesWith(other.fData) || *fData == *other.fData; }

    /// Sets up the port's context to draw lines with this pen. Returns that context, or null if the port has
    /// none.
    platform::NSGraphicsContext* Apply(CSystemPort& port) const;

private:
    CPenData& Change() { return ChangeWithoutDash(fData); }

    CSharedData<CPenData> fData;
};

} // namespace Teskar
