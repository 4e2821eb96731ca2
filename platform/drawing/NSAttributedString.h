#pragma once

#include "platform/desktop/NSGeometry.h"
#include "platform/NSObject.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace platform {

class CFString;
class NSColor;
class NSFont;

enum class NSTextAlignment { Left = 0, Right = 1, Center = 2, Justified = 3, Natural = 4 };

/// Wraps lines at the width of the rectangle.
constexpr uint32_t NSStringDrawingUsesLineFragmentOrigin = 1;

/// A text with a single font and colour, which can draw itself. Measuring it doesn't require a window or
/// context.
class NSAttributedString : public NSObject {
public:
    /// If the font is null, uses the system font.
    explicit NSAttributedString(const CFString* text, NSFont* font = nullptr);
    explicit NSAttributedString(std::string_view utf8, NSFont* font = nullptr);

    const std::u16string& string() const { return fText; }
    NSFont* font() const { return fFont; }
    void setFont(NSFont* font);
    /// Black by default.
    void setForegroundColor(NSColor* color);
    void setUnderlined(bool underlined) { fIsUnderlined = underlined; }
    void setAlignment(NSTextAlignment alignment) { fAlignment = alignment; }

    /// Without wrapping.
    NSSize size() const;
    /// A height of 0 means unlimited.
    NSRect boundingRectWithSize(const NSSize& size, uint32_t options) const;

    // Draw to the current context, upright, with the first line at the top.
    void drawInRect(const NSRect& rect) const;
    void drawWithRect(const NSRect& rect, uint32_t options) const;

private:
    struct Lines;

    ~NSAttributedString() override;

    std::u16string fText;
    NSFont* fFont;
    NSColor* fColor = nullptr;
    NSTextAlignment fAlignment = NSTextAlignment::Natural;
    bool fIsUnderlined = false;
};

} // namespace platform
