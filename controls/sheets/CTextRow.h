#pragma once

#include "foundation/CRect.h"

namespace Teskar {

class CFont;
class CIconSet;
class CString;
class CSystemPort;

/// A row of a list: a text with an icon before it, or a line between other rows.
struct CTextRow {
    /// Whether it looks highlighted, where it is to be.
    bool IsHighlighted() const { return isHighlighted && isAble && isActive; }
    /// The background has to be there already.
    void Draw(CSystemPort& port, const CRectL& rect) const;
    /// What `Draw` needs; nothing for a divider, which is as long as there is room.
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
