#pragma once

#include "controls/sliders/CVarnelSlider.h"
#include "views/windows/CPopup.h"

namespace Teskar {

extern const CObjID kID_SliderPopupSlider;

/// A small window with a slider, which opens beside a button or a field. It reports changes under its own id,
/// and can be opened repeatedly.
class CSliderPopup : public CPopup, public CSliderControl {
public:
    static constexpr int32_t kDefaultPositions = 101;

    /// `positions` is the number of positions of the slider, which are one pixel apart.
    CSliderPopup(CView& opener, int32_t positions, CObjID id, EControlSize size, EControlOrient orient,
        const CSliderTick& tick, CNumber value, CNumber minimum, CNumber maximum, CNumber minorIncrement,
        CNumber majorIncrement);
    ~CSliderPopup() override;

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override;

    CView* PopupView() override;
    CPointL PopupSize() const override;
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    bool HandleValue(const CValueMessage& message) override;

protected:
    void DoBuild() override;
    void DoDispose() override;

private:
    const CAxis& Along() const { return IsUpright(fOrient) ? kYAxis : kXAxis; }

    CVarnelSlider* fSlider = nullptr;
    int32_t fPositions;
    EControlSize fSize;
    EControlOrient fOrient;
    CSliderTick fTick;
    CNumber fMinorIncrement;
    CNumber fMajorIncrement;
};

} // namespace Teskar
