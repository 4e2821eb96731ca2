#include "controls/CSystemProgress.h"

#include "controls/NativeViews.h"
#include "graphics/ThemeMetrics.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutMeasures.h"

namespace Teskar {

namespace {

const CPaneBuilder<CSystemProgress> gSystemProgressBuilder("CSystemProgress");

constexpr uint32_t kProgressThicknessMetric = 58;
constexpr uint32_t kShadowMetric = 60;

} // namespace

CSystemProgress::~CSystemProgress()
{
    if (fIndicator)
        fIndicator->removeFromSuperview();
    DestructPane();
}

int32_t CSystemProgress::DefaultHeight()
{
    return ThemeItemSize(kProgressThicknessMetric) + ThemeItemSize(kShadowMetric);
}

void CSystemProgress::Measure(CContext& context, CJorvane& layout)
{
    SetOpenMeasure(layout.fWidth, DefaultWidth);
    SetOpenMeasure(layout.fHeight, DefaultHeight);
    CProgressBar::Measure(context, layout);
}

CPointL CSystemProgress::GetMinSize() const
{
    return { 16, DefaultHeight() };
}

CPointL CSystemProgress::GetDefaultSize() const
{
    return { DefaultWidth(), DefaultHeight() };
}

void CSystemProgress::PlaceIndicator()
{
    if (!fIndicator)
        return;
    CRectL frame = GetView();
    LocalToPort(frame);
    PlaceNativeView(*fIndicator.Get(), *this, frame);
    if (IsGone())
        fIndicator->setHidden(true);
}

void CSystemProgress::FixupSystemControls()
{
    CProgressBar::FixupSystemControls();
    PlaceIndicator();
}

void CSystemProgress::DoChangeProgress(double old, double current, ERepaint when)
{
    if (fIndicator) {
        fIndicator->setIndeterminate(current < 0);
        fIndicator->setDoubleValue(current * 100);
    }
    CProgressBar::DoChangeProgress(old, current, when);
}

void CSystemProgress::DoShow()
{
    if (!IsVisible() || IsGone())
        return;
    if (!fIndicator) {
        fIndicator = CRetained<platform::NSProgressIndicator>::Adopt(new platform::NSProgressIndicator);
        fIndicator->setIndeterminate(GetProgress() < 0);
        fIndicator->setDoubleValue(GetProgress() * 100);
    }
    PlaceIndicator();
    // The event loop may not run before the work is finished.
    fIndicator->displayIfNeededIgnoringOpacity();
    fIndicator->startAnimation();
}

void CSystemProgress::DrawProgress(CSystemPort&)
{
    if (!fIndicator)
        DoShow();
}

void CSystemProgress::DoHide()
{
    if (!fIndicator)
        return;
    fIndicator->stopAnimation();
    fIndicator->setHidden(true);
}

} // namespace Teskar
