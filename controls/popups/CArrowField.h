#pragma once

#include "foundation/CRect.h"

namespace Teskar {

class CBrush;
class CPane;
class CSystemPort;
class CViewState;

/// The layout and look of a framed field with a drop-down arrow at its right end.
struct CArrowField {
    explicit CArrowField(const CRectL& bounds);

    void Draw(CPane& pane, const CViewState& state, bool isArrowPressed) const;
    /// The background of the text. It is grey in disabled fields.
    static const CBrush& Background(const CPane& pane);

    void DrawArrow(CSystemPort& port, const CPane& pane, uint32_t look, bool isPressed) const;

    CRectL arrow;
    /// Including its frame
    CRectL field;
    CRectL interior;
};

} // namespace Teskar
