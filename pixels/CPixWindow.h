#pragma once

#include "pixels/CMemoryPixmap.h"
#include "pixels/CPixIterator.h"

#include <vector>

namespace Teskar {

/// What a window shows outside its pixmap: nothing certain, a value for each plane, or the nearest sample.
/// Mirrored edges repeat the nearest sample too.
enum EEdgeFill { kEdgeFill_None, kEdgeFill_Value, kEdgeFill_Repeat, kEdgeFill_Mirror };

/// Makes the samples of a view that lie outside an inner part of it. Where there is no inner sample to
/// repeat, the values stand in, one sample for each plane.
void MakeEdges(const CPixels& view, const CRectL& inner, EEdgeFill edges, const void* values);

/// One view of any rectangle of a pixmap, also where it leaves the pixmap or crosses its tiles. The view
/// shows the pixmap's own memory where that is possible, else a copy. What was written is to be marked with
/// `Changed`, and a changed copy goes back to the pixmap when the window moves, is flushed or ends.
class CPixWindow {
public:
    CPixWindow(
        CPixmap& pixmap, int32_t firstPlane, int32_t planeCount, EEdgeFill edges, bool alwaysBuffer = false);
    /// Values outside are samples of the pixmap's depth, and 0 for planes without one.
    CPixWindow(CPixmap& pixmap, const CBlock& edgeValues, int32_t firstPlane, int32_t planeCount,
        bool alwaysBuffer = false);
    CPixWindow(const CPixWindow&) = delete;
    CPixWindow& operator=(const CPixWindow&) = delete;
    /// Can't tell when writing back fails: call `Flush` before.
    ~CPixWindow();

    /// With `force` the pixels are read again even when the window doesn't move.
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
