#pragma once

#include "layout/LayoutConstants.h"
#include "views/ControlInterfaces.h"
#include "views/panes/CFramePane.h"

namespace Teskar {

class CScrollbarControl;
class CScrollPane;
class CSizeBox;

extern const CObjID kID_ScrollerXBar;
extern const CObjID kID_ScrollerYBar;
extern const CObjID kID_ScrollerSizeBox;

/// A frame around a scroll pane with its scroll bars, which are kept in sync. A bar that has nothing to
/// scroll can be hidden to make space for the pane. Gaps at the ends of the bars can hold small panes.
class CScroller : public CFramePane, public CScrollFrame {
public:
    /// The left and right of `gaps` are the lengths of the gaps at the ends of the horizontal bar, the top
    /// and bottom those of the vertical one. `attributes` are `EScrollerAttributes`.
    CScroller(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CRectL& gaps, CFlags<uint32_t> attributes, EFrameStyle frameStyle,
        EScrollbarStyle barStyle);
    CScroller(CView& parent, CJorvane& layout);
    ~CScroller() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    static int32_t DefaultBarThickness(EScrollbarStyle style);
    static int32_t DefaultBarLength(EScrollbarStyle style);
    static int32_t DefaultBarOverlap(EScrollbarStyle style);
    static EFrameStyle ScrollerFrameStyle(EFrameStyle style, CFlags<uint32_t> attributes);

    /// Called by the pane itself, with its own id.
    void SetScrollPaneID(CObjID id) override;
    void SynchronizeScrollBars() override;

    // Null if there is none
    virtual CScrollPane* GetScrollPane() const;
    virtual CScrollbarControl* GetScrollBarX() const;
    virtual CScrollbarControl* GetScrollBarY() const;
    virtual CSizeBox* GetSizeBox() const;

    virtual void DoLineUp();
    virtual void DoLineDown();
    virtual void DoPageUp();
    virtual void DoPageDown();
    virtual void DoHome();
    virtual void DoEnd();

    /// `part` is an `EFrameInterior` or `EScrollerInterior`.
    void GetInterior(CRectL& interior, uint32_t part) const override;
    void AdjustView(const CRectL& change) override;
    bool HandleValue(const CValueMessage& value) override;
    bool HandleOther(const CMessage& message) override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    bool HandleMouseWheel(const CMouseState& state, EScrollWheelAxis axis, int32_t delta) override;
    bool HandleMouseScroll(const CMouseState& state, const CPointL& delta) override;

private:
    struct CBarAxis;
    static const CBarAxis kBarAxes[2];

    void BuildChildren();
    void MakeBar(const CBarAxis& axis, const CRectL& frame);
    CScrollbarControl* FindBar(const CBarAxis& axis) const;
    int32_t BarSpace() const { return DefaultBarThickness(fBarStyle) - DefaultBarOverlap(fBarStyle); }
    bool SynchronizeBars();
    bool HideIdleBar(const CBarAxis& axis, const CScrollbarControl& bar, CScrollPane& pane);
    void ScrollBySteps(bool wholePages, int32_t steps);

    CFlags<uint32_t> fAttributes;
    EScrollbarStyle fBarStyle;
    CRectL fGaps;
    /// The distances between the scroll pane's area and the bounds while no bar is hidden
    CRectL fPaneInsets;
    CObjID fScrollPaneID;
    bool fIsXBarHidden = false;
    bool fIsYBarHidden = false;
    bool fIsSynchronizing = false;
};

} // namespace Teskar
