/*
 * Counts the merged picture's pixels into bins on request, then paints the stored counts as bars,
 * with ticks over them. One drawing routine serves both the pane and callers who want a backdrop
 * in an area and port of their own. Painting never counts again, so the bars stay as they were
 * until the next build.
 */
#include "plugin/PHistogram.h"

#include "graphics/CDrawTools.h"
#include "graphics/CSystemPort.h"
#include "layout/CViewBuilder.h"
#include "merge/PLumifuseUIPlugin.h"
#include "views/CViewState.h"

#include <cmath>
#include <numbers>

namespace Project {

using Teskar::CBrush;
using Teskar::CColor;
using Teskar::CRectL;

namespace {

const Teskar::CPaneBuilder<PHistogram> gHistogramBuilder("PHistogram");

constexpr int32_t kTickLength = 10;
constexpr CColor kBackdropColor(160, 160, 160);
constexpr CColor kTickColor(204, 51, 51);

} // namespace

PHistogram::PHistogram(Teskar::CView& parent, Teskar::CJorvane& layout)
    : CPane(parent, layout)
{
}

void PHistogram::BuildHistogram()
{
    const PMerger& merger = *PLumifuseUIPlugin::Get()->GetMerger();
    const Teskar::CMemoryPixmap& picture = *merger.GetHDRPixels();
    std::vector<float*> planes;
    merger.GetFloatPointers(picture, planes);
    fData.BuildHistogram(planes, picture.Area());
}

void PHistogram::Draw(const Teskar::CViewState& state)
{
    Teskar::CSystemPort* const port = state.GetDrawPort();
    if (!port)
        return;
    port->EraseRect(GetBounds(), Teskar::CDrawTools::Get()->Brush_White());
    // The bars are black while the pane is able, and grey otherwise.
    DrawCore(GetBounds(), *port, IsAble() ? Teskar::CDrawTools::Get()->Brush_Black() : CBrush(kBackdropColor),
        EDirection::DarkAtLeft);
}

void PHistogram::DrawBackdrop(const CRectL& area, Teskar::CSystemPort& port, EDirection direction) const
{
    DrawCore(area, port, CBrush(kBackdropColor), direction);
}

void PHistogram::DrawCore(
    const CRectL& area, Teskar::CSystemPort& port, const CBrush& bars, EDirection direction) const
{
    // Without this, empty counts would lead to a division by zero below.
    if (fData.GetMaxCount() == 0)
        return;
    // The highest count fills the whole height. With a height of 64 and a highest count of 256,
    // the scale is 0.25: a count of 100 gives a bar of 25, and a count of 3 is cut to 0 and draws
    // nothing.
    const float scale = float(area.Height()) / float(fData.GetMaxCount());
    for (int32_t i = 0; i < PHistogramData::kBins; ++i) {
        const int32_t bin = direction == EDirection::DarkAtLeft ? i : PHistogramData::kBins - 1 - i;
        const int32_t height = int32_t(float(fData.GetHistogramCount(bin)) * scale);
        const int32_t x = area.left + i;
        if (height > 0)
            port.FillRect({ x, area.bottom - height, x + 1, area.bottom }, bars);
    }

    int32_t firstEV;
    int32_t lastEV;
    float logMinimum;
    float binScale;
    fData.GetEVScaleParameters(firstEV, lastEV, logMinimum, binScale);
    const CBrush ticks(kTickColor);
    for (int32_t stop = firstEV; stop <= lastEV; ++stop) {
        // Stops are powers of two but the bins follow the natural logarithm, hence ln 2. With a
        // logMinimum of 0 and a binScale of 20, stop 3 is at 2.079 * 20, which is cut to bin 41.
        const int32_t bin = int32_t((float(stop) * std::numbers::ln2_v<float> - logMinimum) * binScale);
        const int32_t x = area.left + bin + 1;
        port.FillRect({ x, area.bottom - kTickLength, x + 1, area.bottom }, ticks);
    }
}

} // namespace Project
