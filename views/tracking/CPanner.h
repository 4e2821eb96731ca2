#pragma once

#include "views/tracking/CTracker.h"

namespace Teskar {

/// Drags a view's content around with the mouse, like a hand tool.
class CPanner : public CTracker {
public:
    /// The auto-scroll options set the constraints.
    CPanner(CView* view, CFlags<uint32_t> options);
    /// With one constraint, the content only moves along that axis. With both, holding Shift restricts it to
    /// one axis.
    void SetConstraints(bool horizontal, bool vertical);

    void Track(const CMouseClick& click) override;
    bool HandleMouse(const CMouseState& state) override;

protected:
    /// Called after each step. Returning false ends the panning.
    virtual bool TrackPan() { return true; }

private:
    bool fIsHorizontal = false;
    bool fIsVertical = false;
    CPointL fStartOrigin;
    CPointL fStart;
    CPointL fLast;
};

} // namespace Teskar
