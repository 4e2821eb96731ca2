#pragma once

#include "controls/sliders/CSliderPopup.h"

#include <functional>

namespace Teskar {

class CCommandMessage;

/// The slider that a control drops when its button is clicked, and that another click closes. The press that
/// opens it goes on to the slider, so that one gesture is enough.
class CSliderOpener {
public:
    /// Where the top left of a window of this size comes, on the screen
    using FindPlace = std::function<CPointL(const CPointL& size)>;

    CSliderOpener(CObjID popupID, EControlSize size, EControlOrient orient, const CSliderTick& tick,
        int32_t positions, CNumber minorIncrement, CNumber majorIncrement);
    CSliderOpener(CObjID popupID, EControlSize size, EControlOrient orient, const CJorvane& layout);
    CSliderOpener(const CSliderOpener&) = delete;
    CSliderOpener& operator=(const CSliderOpener&) = delete;
    ~CSliderOpener();

    CNumber MinorIncrement() const { return fMinorIncrement; }
    CNumber MajorIncrement() const { return fMajorIncrement; }
    /// While it is, the button looks pressed.
    bool IsOpen() const { return fPopup && fPopup->IsVisible(); }
    /// Null before the first click
    CSliderPopup* Popup() const { return fPopup; }

    /// The control is a pane. A click beside its button only closes what is open.
    void Click(
        CSliderControl& control, const CRectL& button, const CMouseClick& click, const FindPlace& findPlace);
    /// Answers whether the command has told the control that the slider is closed.
    bool HandleCommand(CPane& control, const CCommandMessage& command) const;

private:
    CObjID fPopupID;
    EControlSize fSize;
    EControlOrient fOrient;
    CSliderTick fTick;
    int32_t fPositions;
    CNumber fMinorIncrement;
    CNumber fMajorIncrement;
    CSliderPopup* fPopup = nullptr;
};

} // namespace Teskar
