/*
 * Declares a pane that scrolls its content together with a scroller found among its ancestors.
 * Wheel and gesture handlers share one private routine, while the virtual methods for increments,
 * wheel distance, home and end let a subclass change how far and where it scrolls.
 */
#pragma once

#include "views/CPane.h"

namespace Teskar {

class CScrollFrame;

/// A pane whose content can be larger than itself. The nearest scroller around it provides the scroll bars.
class CScrollPane : public CPane {
public:
    CScrollPane(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        int32_t contentWidth, int32_t contentHeight, CObjID id);
    CScrollPane(CView& parent, CJorvane& layout);
    CScrollPane(CView& parent, CJorvane& layout, const CRectL& frame, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, int32_t contentWidth, int32_t contentHeight, CObjID id);
    // Virtual calls made in this body still reach the overrides of this class; once the base
    // destructor runs, they no longer do.
    ~CScrollPane() override { DestructPane(); }

    // Returns null if there is no scroller, so callers must test the result.
    virtual CScrollFrame* FindScroller(bool searchAncestors) const;
    virtual void AttachToScroller();
    virtual void GetScrollIncrements(CPointL& line, CPointL& page) const;
    /// Can change how far the mouse wheel scrolls.
    virtual void GetWheelScroll(CPointL& /*amount*/, EScrollWheelAxis& /*axis*/, int32_t /*delta*/,
        const CKeyboardMod& /*modifiers*/) const
    {
    }
    virtual void GetScrollHome(CPointL& home) const { home = {}; }
    // By default the end is the furthest scroll position; an override can stop earlier.
    virtual void GetScrollEnd(CPointL& end) const { end = GetScrollMax(); }

    void SetViewBounds(const CRectL& bounds, const CPointL& position, double fx, double fy,
        double (*round)(double), ERepaint repaint) override;
    void SetScrollBars(const CPointL& scrolled, const CPointL& position, const CPointL& maximum,
        const CPointL& page) override;
    CBrush GetEraser(CPointL* origin = nullptr) const override;
    void Draw(const CViewState& state) override;
    void DrawBounds(const CViewState& state) override;
    void DrawBackground(const CViewState& state) override;
    bool HandleMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta) override;
    bool HandleMouseScroll(const CMouseState& state, const CPointL& delta) override;

private:
    // The turns are multiplied by a line or page step, whereas delta is just handed to
    // GetWheelScroll.
    void ScrollByWheel(const CMouseState& state, EScrollWheelAxis axis, const CPointL& turns, int32_t delta);
};

} // namespace Teskar
