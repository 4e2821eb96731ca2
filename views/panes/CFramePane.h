#pragma once

#include "graphics/DrawModes.h"
#include "views/CPane.h"

namespace Teskar {

/// The parts of a frame pane that can contain its children.
enum EFrameInterior : uint32_t {
    kInterior_FrameInterior = 0,
    kInterior_FrameInsertTop = 1,
    kInterior_FrameInsertLeft = 2,
    kInterior_FrameInsertBottom = 3,
    kInterior_FrameInsertRight = 4,
};

/// A frame around its children. Its line runs inside a band, which can be wider than the line. Insets and
/// bands are given as the widths of the four sides.
class CFramePane : public CPane {
public:
    CFramePane(CView& parent, const CRectL& frame, const CRectL& insets, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, EFrameStyle style);
    CFramePane(CView& parent, CJorvane& layout);
    ~CFramePane() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    virtual const CRectL& GetInset() const { return fInsets; }
    virtual void SetInset(const CRectL& insets);
    /// The widths of the band
    virtual CRectL GetInteriorDelta() const;
    /// Calculates the outer and inner edges of the line, and the interior, for a rectangle.
    static void CalcFrameRects(EFrameStyle style, const CRectL& insets, const CRectL& rect, CRectL& outer,
        CRectL& line, CRectL& inner);

    void GetInterior(CRectL& interior, uint32_t part) const override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;

protected:
    virtual void DrawInterior(const CViewState& state) { PaintBehind(state); }

private:
    EFrameStyle fStyle;
    CRectL fInsets;
};

} // namespace Teskar
