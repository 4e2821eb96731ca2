#pragma once

#include "views/tracking/CTracker.h"

namespace Teskar {

/// Moves a view's content with the mouse, as a hand moves paper.
class CPanner : public CTracker {
public:
    /// Both together leave it to the modifiers.
    enum EConstraint : uint32_t { kFree = 0, kHorizontal = 1, kVertical = 2 };

    CPanner(CView* view, CFlags<uint32_t> options, CFlags<uint32_t> constraint = kFree)
        : CTracker(view, options)
        , fConstraint(constraint)
    {
    }

    void Track(const CMouseClick& click) override;
    bool HandleMouse(const CMouseState& state) override;

protected:
    /// Comes after each step; false ends the panning.
    virtual bool TrackPan() { return true; }

private:
    CFlags<uint32_t> fConstraint;
    CPointL fStartOrigin;
    CPointL fStart;
    CPointL fLast;
};

} // namespace Teskar
