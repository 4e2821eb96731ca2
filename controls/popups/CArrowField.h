#pragma once

#include "foundation/CRect.h"

namespace Teskar {

class CBrush;
class CPane;
class CSystemPort;
class CViewState;

/// A framed field with an arrow at its right end that drops something: how both share a rectangle, and look.
struct CArrowField {
    explicit CArrowField(const CRectL& bounds);

    void Draw(CPane& pane, const CViewState& state, bool isArrowPressed) const;
    /// What is behind the text: that of fields which can't be used is grey.
    static const CBrush& Background(const CPane& pane);

    void DrawArrow(CSystemPort& port, const CPane& pane, uint32_t look, bool isPressed) const;

    CRectL arrow;
    /// With its frame
    CRectL field;
    CRectL interior;
};

} // namespace Teskar
