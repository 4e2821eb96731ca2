#pragma once

#include "controls/CProgressBar.h"
#include "graphics/CRetained.h"
#include "platform/controls/NSProgressIndicator.h"

namespace Teskar {

/// A progress bar drawn by the platform.
class CSystemProgress : public CProgressBar {
public:
    using CProgressBar::CProgressBar;
    ~CSystemProgress() override;

    static void Measure(CContext& context, CJorvane& layout);
    static int32_t DefaultWidth() { return 100; }
    static int32_t DefaultHeight();

    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;
    void FixupSystemControls() override;

protected:
    void DoChangeProgress(double old, double current, ERepaint when) override;
    void DrawProgress(CSystemPort& port) override;
    void DoShow() override;
    void DoHide() override;

private:
    void PlaceIndicator();

    /// Created when it is first shown
    CRetained<platform::NSProgressIndicator> fIndicator;
};

} // namespace Teskar
