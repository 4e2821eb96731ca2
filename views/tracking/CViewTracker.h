#pragma once

#include "views/tracking/CTracker.h"

namespace Teskar {

/// Passes each step on to the hooks of its view.
class CViewTracker : public CTracker {
public:
    using CTracker::CTracker;

    /// `data` is for the view's own use.
    virtual void TrackView(const CMouseClick& click, void* data = nullptr);
    void* GetData() const { return fData; }

protected:
    void TrackInitialize() override;
    bool TrackBegin() override;
    bool TrackChange(bool moved, bool modifiersChanged) override;
    bool TrackKeyboard(const CKeyboardMessage& message) override;
    bool TrackClick(const CMouseClick& click) override;
    bool TrackIdle(CSystemTime now) override;
    void TrackEnd(bool cancelled) override;
    void TrackDispose() override;

private:
    void* fData = nullptr;
};

} // namespace Teskar
