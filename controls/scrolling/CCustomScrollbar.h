#pragma once

#include "controls/scrolling/CScrollbarControl.h"
#include "foundation/CAxis.h"
#include "layout/LayoutConstants.h"
#include "views/CPane.h"

namespace Teskar {

/// The parts of a drawn scroll bar. The page areas are between the thumb and the arrows.
enum class EScrollbarPart { None, Track, Thumb, FirstArrow, LastArrow, PageBefore, PageAfter };

/// A scroll bar that the framework draws itself, in one of three styles. Arrows and page areas repeat their
/// step while they are held down. Every change is reported.
class CCustomScrollbar : public CPane, public CScrollbarControl {
public:
    /// With `AutoOrient`, the longer side determines the orientation. Dragging the thumb of an integral bar
    /// only gives whole numbers.
    CCustomScrollbar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EScrollbarStyle style, ESliderOrient orient, CNumber value, CNumber minimum,
        CNumber maximum, CNumber page, bool isIntegral);
    CCustomScrollbar(CView& parent, CJorvane& layout);
    ~CCustomScrollbar() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);
    static int32_t DefaultThickness(EScrollbarStyle style);
    static int32_t DefaultLength(EScrollbarStyle style);
    static int32_t DefaultOverlap(EScrollbarStyle style);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    const CAxis& Along() const { return fIsVertical ? kYAxis : kXAxis; }
    bool IsVertical() const { return fIsVertical; }
    bool IsHorizontal() const { return !fIsVertical; }
    /// If this is false, the bar ignores the mouse.
    virtual bool HasValidRange() const { return fMaximum != fMinimum; }
    void SetParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page) override;

    // Positions of the thumb are relative to the start of its track.
    virtual int32_t ValueToPosition(CNumber value) const;
    virtual CNumber PositionToValue(int32_t position) const;
    /// Empty for parts that don't exist. With `toCenter`, page areas extend to the middle of the thumb.
    virtual CRectL GetPartBounds(EScrollbarPart part, bool toCenter = false) const;
    virtual EScrollbarPart PointToPart(const CPointL& point) const;

    virtual void SetPartState(EScrollbarPart rollover, EScrollbarPart pressed, ERepaint when);
    /// Keeps the value within its limits. Doesn't notify anyone.
    virtual void SetScrollbarState(
        CNumber value, EScrollbarPart rollover, EScrollbarPart pressed, ERepaint when);

    CPointL GetMinSize() const override;
    void Draw(const CViewState& state) override;
    void MouseEnter(const CMouseState& state) override;
    void MouseMove(const CMouseState& state) override;
    void MouseMoveContextual(const CMouseState& state) override;
    void MouseLeave() override;
    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;

private:
    struct CBoxes;

    void Construct(ESliderOrient orient);
    CBoxes CalcBoxes(CNumber value) const;
    /// The part of the bar between two points along it
    CRectL Across(int32_t start, int32_t end) const;
    void RedrawPart(EScrollbarPart part);
    void DrawPictures(CSystemPort& port, const CRegion& area) const;
    void DrawFlat(CSystemPort& port) const;

    EScrollbarStyle fStyle;
    EScrollbarPart fRollover = EScrollbarPart::None;
    EScrollbarPart fPressed = EScrollbarPart::None;
    bool fIsIntegral;
    bool fIsVertical = false;
};

} // namespace Teskar
