/*
 * Presents any rectangle of a pixmap as one view, either directly in the pixmap's memory or
 * through a buffer. Placing a window picks one of the two, reads the inner pixels and fills the
 * edges; flushing copies a changed buffer back, and has to happen before the iterator or the
 * buffer moves.
 */
#include "pixels/CPixWindow.h"

#include "pixels/EdgeOps.h"
#include "pixels/PixmapOps.h"
#include "pixels/PlaneOps.h"

namespace Teskar {

namespace {

constexpr int32_t kBufferRowAlign = 4;
constexpr size_t kMaximumSampleBytes = 8;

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

// The iterator is declared first because its plane count sizes the buffer and the edge values.
// These start as zeros, with 8 bytes of room per plane.
CPixWindow::CPixWindow(
    CPixmap& pixmap, int32_t firstPlane, int32_t planeCount, EEdgeFill edges, bool alwaysBuffer)
    : fIterator(pixmap, firstPlane, planeCount)
    , fBuffer(pixmap.GetPixBits(), fIterator.PlaneCount(), kBufferRowAlign, 0)
    , fEdgeValues(fIterator.PlaneCount() * kMaximumSampleBytes)
    , fEdges(edges)
    , fAlwaysBuffers(alwaysBuffer)
{
}

CPixWindow::CPixWindow(
    CPixmap& pixmap, const CBlock& edgeValues, int32_t firstPlane, int32_t planeCount, bool alwaysBuffer)
    : CPixWindow(pixmap, firstPlane, planeCount, kEdgeFill_Value, alwaysBuffer)
{
    // A longer block is cut off and a shorter one leaves zeros: for 3 planes there is room for 24
    // bytes, so 3 bytes leave 21 zeros.
    std::copy_n(
        edgeValues.Pointer(), std::min<uint64_t>(edgeValues.Size(), fEdgeValues.size()), fEdgeValues.begin());
}

CPixWindow::~CPixWindow()
{
    // An exception that leaves a destructor would end the program.
    try {
        Flush();
    } catch (...) {
    }
}

void CPixWindow::SetWindow(const CRectL& window, bool force)
{
    if (!force && window == fWindow)
        return;
    // Stays outside the try block, so that a failed write keeps the old window and its changes.
    // Only a failed placement empties the window.
    Flush();
    try {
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
    fIterator.SetEmpty();
    fBuffer.SetEmpty();
}

void CPixWindow::Place(const CRectL& window)
{
    if (window.IsEmpty()) {
        SetEmpty();
        return;
    }
    fWindow = window;
    fIterator.SetRequest(window);
    const CRectL inner = fIterator.ReqBounds();
    // The inner part differs from the window if the window extends outside the pixmap.
    fIsBuffered = fAlwaysBuffers || inner != window || fIterator.MultiplePass();
    if (!fIsBuffered) {
        fIterator.SetPosition(0, 0, true);
        fView = fIterator.View();
        return;
    }
    fBuffer.SetBounds(window);
    fBuffer.Pixels(fView);
    // For a pixmap from 0 to 100 and a window from 90 to 110, 90 to 100 is copied and the rest is
    // left to MakeEdges. The buffer holds only the selected planes, so its own planes start at 0.
    if (!inner.IsEmpty())
        CopyPixels(fBuffer, *fIterator.Pixmap(), inner, inner, 0, -1, fIterator.FirstPlane(),
            fIterator.PlaneCount());
    if (inner != window)
        MakeEdges(fView, inner, fEdges, fEdgeValues.data());
}

void CPixWindow::Changed()
{
    if (fIsBuffered)
        fIsBufferChanged = true;
    else
        fIterator.Changed();
}

void CPixWindow::Flush()
{
    if (!fIsBufferChanged)
        return;
    const CRectL& inner = fIterator.ReqBounds();
    // Only the inner part is written back; changes to the edges are dropped.
    if (!inner.IsEmpty())
        CopyPixels(
            *fIterator.Pixmap(), fBuffer, inner, inner, fIterator.FirstPlane(), fIterator.PlaneCount());
    // Cleared last, so that the changes are still pending if the copy throws.
    fIsBufferChanged = false;
}

} // namespace Teskar
