#pragma once

#include "views/tracking/CTracker.h"

namespace Teskar {

/// Moves a view's content with the mouse, as a hand moves paper.
class CPanner : public CTracker {
public:
    /// The options to scroll by itself say here along which axes it may go.
    CPanner(CView* view, CFlags<uint32_t> options);
    /// With both, shift keeps to one of them.
    void SetConstraints(bool horizontal, bool vertical);

    void Track(const CMouseClick& click) override;
    bool HandleMouse(const CMouseState& state) override;

protected:
    /// Comes after each step; false ends the panning.
    virtual bool TrackPan() { return true; }

private:
    bool fIsHorizontal = false;
    bool fIsVertical = false;
    CPointL fStartOrigin;
    CPointL fStart;
    CPointL fLast;
};

} // namespace Teskar
