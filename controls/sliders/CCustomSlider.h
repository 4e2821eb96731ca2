#pragma once

#include "controls/sliders/CSliderControl.h"
#include "graphics/DrawModes.h"
#include "layout/LayoutConstants.h"
#include "views/CPane.h"

#include <optional>

namespace Teskar {

enum ESliderState : uint32_t {
    kSlider_InTrack = 1,
    /// The mouse is near enough to move the indicator, which is drawn as pressed.
    kSlider_InDrag = 2,
    kSlider_Rollover = 4,
    /// The position, not the value, says where the indicator is.
    kSlider_Tracking = 8,
};

/// The base of the sliders that the framework draws itself: an indicator that the mouse moves along a track.
/// A position is a local coordinate along the slider's axis, and grows with the value.
class CCustomSlider : public CPane, public CSliderControl {
public:
    /// Bends the road between positions and values. `offset` counts from the lowest position, `range` is the
    /// highest one; it sets the value when `toValue`, otherwise the offset.
    using MapProc = void (*)(int32_t& offset, CNumber& value, bool toValue, const CSliderControl& slider,
        int32_t range, void* data);

    CCustomSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EControlSize size, EControlOrient orient, CNumber value, CNumber minimum, CNumber maximum);
    CCustomSlider(CView& parent, CJorvane& layout);
    ~CCustomSlider() override { DestructPane(); }

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override;
    virtual void SetMapProc(MapProc map, void* data);
    // The values that a double click on the indicator brings back. The second one needs the first.
    virtual void SetDoubleClickDefault(CNumber value) { fDoubleClickDefault = value; }
    virtual void ClearDoubleClickDefault() { fDoubleClickDefault.reset(); }
    virtual void SetShiftDoubleClickDefault(CNumber value) { fShiftDoubleClickDefault = value; }
    virtual void ClearShiftDoubleClickDefault() { fShiftDoubleClickDefault.reset(); }

    // Only the size of the step counts.
    virtual void Increment(CNumber step);
    virtual void Decrement(CNumber step);

    virtual EControlSize GetSize() const { return fSize; }
    virtual bool IsHorizontal() const;
    virtual bool IsVertical() const { return !IsHorizontal(); }
    /// Whether the indicator points down or to the right.
    virtual bool IsFlipped() const;
    virtual bool InIndicator(const CPointL& point) const;
    virtual bool InTrack(const CPointL& point) const;
    virtual bool InDrag(const CPointL& point) const;
    virtual int32_t CurrentPosition() const;
    virtual int32_t PinPosition(int32_t position) const;
    virtual int32_t ValueToPosition(CNumber value) const;
    virtual CNumber PositionToValue(int32_t position) const;
    /// The bits of `ESliderState`
    CFlags<uint32_t> GetState() const { return fSliderState; }
    virtual void SetState(CFlags<uint32_t> state, CNumber value, int32_t position, ERepaint when);

    void Draw(const CViewState& state) override;
    void MouseEnter(const CMouseState& state) override;
    void MouseMove(const CMouseState& state) override;
    void MouseMoveContextual(const CMouseState& state) override;
    void MouseLeave() override;
    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;
    bool MultiClick(const CMouseClick& click, uint32_t count) override;

protected:
    virtual void GetPositionRange(int32_t& lowest, int32_t& highest) const = 0;
    virtual CRegion GetTrackRegion() const = 0;
    virtual CRegion GetIndicatorRegion(int32_t position) const = 0;
    virtual void DrawTrack(const CViewState& state) = 0;
    virtual void DrawIndicator(const CViewState& state, int32_t position) = 0;
    virtual void DrawBehind(const CViewState& state);

private:
    EControlSize fSize;
    EControlOrient fOrient;
    CFlags<uint32_t> fSliderState;
    int32_t fPosition = 0;
    MapProc fMap = nullptr;
    void* fMapData = nullptr;
    std::optional<CNumber> fDoubleClickDefault;
    std::optional<CNumber> fShiftDoubleClickDefault;
};

} // namespace Teskar
