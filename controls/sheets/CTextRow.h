#pragma once

#include "foundation/CRect.h"

namespace Teskar {

class CFont;
class CIconSet;
class CString;
class CSystemPort;

/// A row of a list: text with an optional icon before it, or a line between other rows.
struct CTextRow {
    /// Whether the row is drawn highlighted. Disabled and inactive rows never are.
    bool IsHighlighted() const { return isHighlighted && isAble && isActive; }
    /// The background must already have been drawn.
    void Draw(CSystemPort& port, const CRectL& rect) const;
    /// The width that `Draw` needs; 0 for a divider, which fills the available width.
    int32_t Width(const CSystemPort& port) const;

    const CString& text;
    const CFont& font;
    /// May be null
    const CIconSet* icon = nullptr;
    int32_t iconSpace = 0;
    int32_t indent = 0;
    bool isDivider = false;
    bool isAble = true;
    bool isActive = true;
    bool isHighlighted = false;
};

} // namespace Teskar
