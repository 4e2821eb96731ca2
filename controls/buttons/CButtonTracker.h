#pragma once

#include "views/tracking/CTracker.h"

namespace Teskar {

class CCustomButton;

/// Tracks the mouse while a custom-drawn button is held. The button looks pressed while the mouse is over it,
/// and is clicked if the mouse is released there.
class CButtonTracker : public CTracker {
public:
    explicit CButtonTracker(CCustomButton& button);

protected:
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    void TrackEnd(bool cancelled) override;

private:
    CCustomButton& fButton;
    bool fIsInside = false;
};

} // namespace Teskar
