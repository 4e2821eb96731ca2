#pragma once

#include "controls/CHoverPane.h"
#include "controls/buttons/CButtonFace.h"
#include "controls/sliders/CSliderOpener.h"
#include "graphics/CIconSet.h"

namespace Teskar {

extern const CObjID kID_PopupSliderPopup;

/// A custom-drawn button with an icon, which opens a slider.
class CPopupSlider : public CHoverPane, public CSliderControl {
public:
    CPopupSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EControlSize size, EControlOrient orient, const CSliderTick& tick, EButtonStyle style,
        const CIconSet& icons, const CPointL& iconOffset, int32_t positions, CNumber value, CNumber minimum,
        CNumber maximum, CNumber minorIncrement, CNumber majorIncrement);
    CPopupSlider(CView& parent, CJorvane& layout);
    ~CPopupSlider() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override;
    /// Where the slider opens: the "menu" point of its window is placed on the "popup" point of the button.
    /// Both are fractions of the width and height.
    void SetPosition(double popupX, double popupY, double menuX, double menuY);

    CPointL GetMinSize() const override;
    void Draw(const CViewState& state) override;
    void Click(const CMouseClick& click) override;
    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleValue(const CValueMessage& message) override;

protected:
    void ShowHover(bool isOver) override;

private:
    CPointL CalcPopupLocation(const CPointL& size) const;

    CButtonFace fFace;
    CIconSet fIcons;
    CPointL fIconOffset;
    CSliderOpener fOpener;
    double fPopupX = 0;
    double fPopupY = 1;
    double fMenuX = 0;
    double fMenuY = 0;
    bool fHasRollover = false;
};

} // namespace Teskar
