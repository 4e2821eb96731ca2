#pragma once

#include "controls/CSystemControl.h"
#include "controls/scrolling/CScrollbarControl.h"
#include "layout/LayoutConstants.h"

namespace Teskar {

class CNativeScrollBar;

/// Whether each step of a mouse gesture is a complete change, or only part of one.
enum class ETrackStep { Whole, Part };

/// The platform's scroll bar. Arrows, pages and knob change the framework's value, and every step is
/// reported.
class CScrollBar : public CSystemControl, public CScrollbarControl {
public:
    /// With `AutoOrient`, the longer side determines the orientation.
    CScrollBar(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, ESliderOrient orient, CNumber value, CNumber minimum, CNumber maximum, CNumber page);
    CScrollBar(CView& parent, CJorvane& layout);
    ~CScrollBar() override;

    static void Measure(CContext& context, CJorvane& layout);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    bool IsVerticalBar() const { return fIsVertical; }
    void SetParameters(CNumber value, CNumber minimum, CNumber maximum, CNumber page) override;

    // Convert between values and the steps of the platform's scroller
    static int32_t ScrollMax(CNumber minimum, CNumber maximum);
    static int32_t ValueToScroll(CNumber value, CNumber minimum, CNumber maximum);
    static CNumber ScrollToValue(int32_t step, CNumber minimum, CNumber maximum);
    static int32_t ScrollPage(CNumber page, CNumber minimum, CNumber maximum);

    static int32_t DefaultThickness();
    static int32_t DefaultLength() { return 64; }
    static int32_t DefaultOverlap();

    CPointL GetMinSize() const override;
    void HandleAction(ETrackAction action, TTrackData& data, int16_t part) override;

protected:
    void DestructPane() noexcept;
    void DoEnable() override;
    void DoActivate() override;

private:
    friend class CNativeScrollBar;

    void Construct(ESliderOrient orient);
    CNativeScrollBar* NativeScroller() const;
    void ShowParameters();
    CNumber ValueAt(double knob) const;
    /// Returns the new value, which is kept within the limits.
    CNumber MoveTo(CNumber value);

    // The steps of a mouse gesture
    void BeginTracking(TTrackData& data);
    /// Returns whether the value has changed.
    bool TrackTo(TTrackData& data, CNumber value, ETrackStep step);
    void EndTracking(const TTrackData& data, ETrackStep step);
    void Report(int32_t action, CNumber current, CNumber old, CNumber first);

    bool fIsVertical = false;
};

} // namespace Teskar
