#pragma once

#include "foundation/CSystemTime.h"
#include "views/CPane.h"

#include <cstdint>

namespace Teskar {

/// Shows the progress of some work, from 0 to 1, or less than 0 if it is unknown. A bar that hides itself is
/// invisible when the work is finished.
class CProgressBar : public CPane {
public:
    CProgressBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, bool hidesItself);
    CProgressBar(CView& parent, CJorvane& layout);
    ~CProgressBar() override { DestructPane(); }

    double GetProgress() const { return fProgress; }
    void SetProgress(double fraction, ERepaint when) { DoSetProgress(fraction, when); }
    void SetStarting(ERepaint when) { SetProgress(0, when); }
    void SetFinished(ERepaint when) { SetProgress(1, when); }
    void SetComplete(double done, double total, ERepaint when);

    void Draw(const CViewState& state) override;

protected:
    virtual void DoSetProgress(double fraction, ERepaint when);
    virtual void DoChangeProgress(double old, double current, ERepaint when);
    virtual void DrawProgress(CSystemPort& port);
    /// Long work reports much smaller steps than the bar can show; these aren't repainted. Override this
    /// along with `DrawProgress` if that shows more, such as a number.
    virtual bool LooksTheSame(double one, double other) const;
    bool IsGone() const { return fHidesItself && fProgress >= 1; }

private:
    int32_t FilledWidth(double fraction) const;

    double fProgress = 0;
    bool fHidesItself;
    uint32_t fAnimationStep = 0;
    CSystemTime fStepTime = CSystemTime::Now();
};

} // namespace Teskar
