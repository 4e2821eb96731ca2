#pragma once

#include "pixels/CMemoryPixmap.h"
#include "pixels/CPixIterator.h"

#include <vector>

namespace Teskar {

/// What a window contains outside its pixmap: undefined samples, a value for each plane, or the nearest
/// sample. Mirrored edges also repeat the nearest sample.
enum EEdgeFill { kEdgeFill_None, kEdgeFill_Value, kEdgeFill_Repeat, kEdgeFill_Mirror };

/// Fills the samples of a view outside its inner part. If there is no inner sample to repeat, `values` is
/// used, with one sample per plane.
void MakeEdges(const CPixels& view, const CRectL& inner, EEdgeFill edges, const void* values);

/// A single view of any rectangle of a pixmap, even if it extends outside the pixmap or crosses tiles. The
/// view uses the pixmap's own memory if possible, otherwise a copy. Call `Changed` after writing to it; a
/// changed copy is written back when the window is moved, flushed or destroyed. If that fails, the window
/// keeps its place and its changes, so that you can try again.
class CPixWindow {
public:
    CPixWindow(
        CPixmap& pixmap, int32_t firstPlane, int32_t planeCount, EEdgeFill edges, bool alwaysBuffer = false);
    /// Edge values are samples in the pixmap's depth; planes without one use 0.
    CPixWindow(CPixmap& pixmap, const CBlock& edgeValues, int32_t firstPlane, int32_t planeCount,
        bool alwaysBuffer = false);
    CPixWindow(const CPixWindow&) = delete;
    CPixWindow& operator=(const CPixWindow&) = delete;
    /// Can't report errors while writing back, so call `Flush` first.
    ~CPixWindow();

    /// With `force`, the pixels are read again even if the window doesn't move.
    void SetWindow(const CRectL& window, bool force = false);
    void SetEmpty();
    void SetAlwaysBuffer(bool always) { fAlwaysBuffers = always; }

    const CPixels& View() const { return fView; }
    void Changed();
    void Flush();

private:
    void Place(const CRectL& window);

    CPixIterator fIterator;
    CMemoryPixmap fBuffer;
    CPixels fView;
    std::vector<uint8_t> fEdgeValues;
    CRectL fWindow;
    EEdgeFill fEdges;
    bool fAlwaysBuffers;
    bool fIsBuffered = false;
    bool fIsBufferChanged = false;
};

} // namespace Teskar
