#include "pixels/CPixWindow.h"

#include "pixels/EdgeOps.h"
#include "pixels/PixmapOps.h"
#include "pixels/PlaneOps.h"

namespace Teskar {

namespace {

constexpr int32_t kBufferRowAlign = 4;
constexpr size_t kLargestSampleBytes = 8;

} // namespace

void MakeEdges(const CPixels& view, const CRectL& inner, EEdgeFill edges, const void* values)
{
    if (edges == kEdgeFill_None)
        return;
    ForDepth(view.ColumnBits(), [&]<typename Sample>(Sample) {
        const auto* samples = static_cast<const Sample*>(values);
        if (inner.IsEmpty())
            FillPix(view, samples);
        else if (edges == kEdgeFill_Value)
            EdgeFill(view, inner, samples);
        else
            EdgeRepeat<Sample>(view, inner);
    });
}

CPixWindow::CPixWindow(
    CPixmap& pixmap, int32_t firstPlane, int32_t planeCount, EEdgeFill edges, bool alwaysBuffer)
    : fPixels(pixmap, firstPlane, planeCount)
    , fBuffer(pixmap.GetPixBits(), fPixels.PlaneCount(), kBufferRowAlign, 0)
    , fEdgeValues(fPixels.PlaneCount() * kLargestSampleBytes)
    , fEdges(edges)
    , fAlwaysBuffers(alwaysBuffer)
{
}

CPixWindow::CPixWindow(
    CPixmap& pixmap, const CBlock& edgeValues, int32_t firstPlane, int32_t planeCount, bool alwaysBuffer)
    : CPixWindow(pixmap, firstPlane, planeCount, kEdgeFill_Value, alwaysBuffer)
{
    std::copy_n(
        edgeValues.Pointer(), std::min<uint64_t>(edgeValues.Size(), fEdgeValues.size()), fEdgeValues.begin());
}

CPixWindow::~CPixWindow()
{
    try {
        Flush();
    } catch (...) {
    }
}

void CPixWindow::SetWindow(const CRectL& window, bool force)
{
    if (!force && window == fWindow)
        return;
    try {
        Flush();
        Place(window);
    } catch (...) {
        SetEmpty();
        throw;
    }
}

void CPixWindow::SetEmpty()
{
    Flush();
    fWindow = {};
    fIsBuffered = false;
    fView.SetEmpty();
    fPixels.SetEmpty();
    fBuffer.SetEmpty();
}

void CPixWindow::Place(const CRectL& window)
{
    if (window.IsEmpty()) {
        SetEmpty();
        return;
    }
    fWindow = window;
    fPixels.SetRequest(window);
    const CRectL inner = fPixels.ReqBounds();
    fIsBuffered = fAlwaysBuffers || inner != window || fPixels.MultiplePass();
    if (!fIsBuffered) {
        fPixels.SetPosition(0, 0, true);
        fView = fPixels.View();
        return;
    }
    fBuffer.SetBounds(window);
    fBuffer.Pixels(fView);
    if (!inner.IsEmpty())
        CopyPixels(
            fBuffer, *fPixels.Pixmap(), inner, inner, 0, -1, fPixels.FirstPlane(), fPixels.PlaneCount());
    if (inner != window)
        MakeEdges(fView, inner, fEdges, fEdgeValues.data());
}

void CPixWindow::Changed()
{
    if (fIsBuffered)
        fIsBufferChanged = true;
    else
        fPixels.Changed();
}

void CPixWindow::Flush()
{
    if (!fIsBufferChanged)
        return;
    fIsBufferChanged = false;
    const CRectL& inner = fPixels.ReqBounds();
    if (!inner.IsEmpty())
        CopyPixels(*fPixels.Pixmap(), fBuffer, inner, inner, fPixels.FirstPlane(), fPixels.PlaneCount());
}

} // namespace Teskar
