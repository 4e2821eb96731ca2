#pragma once

#include "controls/buttons/CButtonFace.h"
#include "controls/sliders/CSliderPopup.h"
#include "graphics/CIconSet.h"

namespace Teskar {

extern const CObjID kID_PopupSliderPopup;

/// A drawn button with an icon that opens a slider. The press that opens it goes on to the slider, so that
/// one gesture is enough.
class CPopupSlider : public CPane, public CSliderControl {
public:
    CPopupSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EControlSize size, EControlOrient orient, const CSliderTick& tick, EButtonStyle style,
        const CIconSet& icons, const CPointL& iconOffset, int32_t positions, CNumber value, CNumber minimum,
        CNumber maximum, CNumber minorIncrement, CNumber majorIncrement);
    CPopupSlider(CView& parent, CJorvane& layout);
    ~CPopupSlider() override;

    static void Measure(CContext& context, CJorvane& layout);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override;
    /// A point of the button and one of the slider's window, which come to lie on each other; as parts of
    /// their widths and heights
    void SetPosition(double popupX, double popupY, double menuX, double menuY);

    CPointL GetMinSize() const override;
    void Draw(const CViewState& state) override;
    void MouseEnter(const CMouseState& state) override;
    void MouseMove(const CMouseState& state) override;
    void MouseMoveContextual(const CMouseState& state) override;
    void MouseLeave() override;
    void Click(const CMouseClick& click) override;
    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleValue(const CValueMessage& message) override;

private:
    void SetState(bool isPopupShown, bool hasRollover);
    CPointL CalcPopupLocation() const;

    CButtonFace fFace;
    CIconSet fIcons;
    CPointL fIconOffset;
    EControlSize fSize;
    EControlOrient fOrient;
    CSliderTick fTick;
    int32_t fPositions;
    CNumber fMinorIncrement;
    CNumber fMajorIncrement;
    double fPopupX = 0;
    double fPopupY = 1;
    double fMenuX = 0;
    double fMenuY = 0;
    /// Made with the first click
    CSliderPopup* fPopup = nullptr;
    bool fIsPopupShown = false;
    bool fHasRollover = false;
};

} // namespace Teskar
