#pragma once

#include "foundation/CRect.h"
#include "graphics/DrawModes.h"

#include <memory>

namespace Teskar {

class CButtonGraphic;
class CContext;
class CIconSet;
class CJorvane;
class CPane;
class CViewState;

/// The look of a custom-drawn button in one of the predefined styles, and the space it takes up.
class CButtonFace {
public:
    explicit CButtonFace(EButtonStyle style);
    explicit CButtonFace(CJorvane& layout);
    ~CButtonFace();

    /// Returns the frame for a pane whose button fills `frame`, by adding the margins that the style needs.
    static CRectL FrameAround(CRectL frame, EButtonStyle style);
    static CRectL FrameAround(CRectL frame, CJorvane& layout);
    static void Measure(CJorvane& layout);

    /// The size of a pane with this interior
    CPointL SizeAround(const CPointL& interior) const;
    CPointL DefaultInterior() const;

    /// Draws everything except the interior, and returns where that is. Empty if there is no space for it.
    CRectL Draw(CPane& pane, const CViewState& state, EButtonState look, EButtonValue value);

private:
    std::unique_ptr<CButtonGraphic> fGraphic;
};

} // namespace Teskar
