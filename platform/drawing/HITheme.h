#pragma once

#include "platform/desktop/NSGeometry.h"

#include <cstdint>

namespace platform {

class CGContext;

enum ThemeDrawState : uint32_t {
    kThemeStateInactive = 0,
    kThemeStateActive = 1,
    kThemeStatePressed = 2,
    kThemeStateRollover = 6,
    kThemeStateUnavailable = 7,
    kThemeStateUnavailableInactive = 8,
};

enum ThemeButtonKind : uint16_t {
    kThemePushButton = 0,
    kThemeCheckBox = 1,
    kThemeRadioButton = 2,
    kThemeArrowButton = 4,
    kThemePopupButton = 5,
    kThemeSmallBevelButton = 8,
};

enum ThemeButtonAdornment : uint16_t {
    kThemeAdornmentNone = 0,
    kThemeAdornmentArrowDownArrow = 0x80,
    kThemeAdornmentArrowUpArrow = 0x200,
};

struct ThemeButtonDrawInfo {
    uint32_t state = kThemeStateActive;
    /// 0 off, 1 on, 2 mixed
    uint16_t value = 0;
    uint16_t adornment = kThemeAdornmentNone;
};

enum class HIThemeFrameKind : uint16_t { TextFieldSquare = 0, ListBox = 1 };

// Draw in the style of the platform's controls. Rectangles are in the context's coordinates, where y grows
// downwards.
void HIThemeDrawButton(
    const NSRect& rect, uint16_t kind, const ThemeButtonDrawInfo& info, CGContext* context);

// Drawn around the rectangle
void HIThemeDrawFocusRect(const NSRect& rect, bool hasFocus, CGContext* context);
void HIThemeDrawFrame(
    const NSRect& rect, HIThemeFrameKind kind, uint32_t state, bool hasFocus, CGContext* context);
void HIThemeDrawGenericWell(const NSRect& rect, uint32_t state, CGContext* context);

// Drawn inside the rectangle
void HIThemeDrawPlacard(const NSRect& rect, uint32_t state, CGContext* context);
void HIThemeDrawGroupBox(const NSRect& rect, uint32_t state, CGContext* context);
void HIThemeDrawSeparator(const NSRect& rect, uint32_t state, CGContext* context);
void HIThemeDrawWindowFrame(const NSRect& rect, uint32_t state, CGContext* context);

/// Sets the fill colour to the background of a placard (2) or a secondary group box (5). Other kinds have no
/// effect.
void HIThemeApplyBackground(const NSRect& bounds, uint32_t kind, uint32_t state, CGContext* context);

} // namespace platform
