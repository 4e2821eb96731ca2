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

/// The look of a drawn button in one of the known styles, and the room that it takes.
class CButtonFace {
public:
    explicit CButtonFace(EButtonStyle style);
    explicit CButtonFace(CJorvane& layout);
    ~CButtonFace();

    /// The look covers the frame; what it needs around that is added.
    static CRectL FrameAround(CRectL frame, EButtonStyle style);
    static CRectL FrameAround(CRectL frame, CJorvane& layout);
    static void Measure(CJorvane& layout);

    /// Of the pane around an interior
    CPointL SizeAround(const CPointL& interior) const;
    CPointL DefaultInterior() const;

    /// Draws all but the interior, and answers where that is; empty when there is no room.
    CRectL Draw(CPane& pane, const CViewState& state, EButtonState look, EButtonValue value);

private:
    std::unique_ptr<CButtonGraphic> fGraphic;
};

} // namespace Teskar
