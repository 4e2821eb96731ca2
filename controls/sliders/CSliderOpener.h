#pragma once

#include "controls/sliders/CSliderPopup.h"

#include <functional>

namespace Teskar {

class CCommandMessage;

/// The slider that a control opens when its button is clicked, and that another click closes. The click that
/// opens it is passed on to the slider, so that a single gesture is enough to open and drag it.
class CSliderOpener {
public:
    /// Returns the top left corner for a window of this size, in screen coordinates
    using FindPlace = std::function<CPointL(const CPointL& size)>;

    CSliderOpener(CObjID popupID, EControlSize size, EControlOrient orient, const CSliderTick& tick,
        int32_t positions, CNumber minorIncrement, CNumber majorIncrement);
    CSliderOpener(CObjID popupID, EControlSize size, EControlOrient orient, const CJorvane& layout);
    CSliderOpener(const CSliderOpener&) = delete;
    CSliderOpener& operator=(const CSliderOpener&) = delete;
    ~CSliderOpener();

    CNumber MinorIncrement() const { return fMinorIncrement; }
    CNumber MajorIncrement() const { return fMajorIncrement; }
    /// The button looks pressed while the slider is open.
    bool IsOpen() const { return fPopup && fPopup->IsVisible(); }
    /// Null before the first click
    CSliderPopup* Popup() const { return fPopup; }

    /// The control must be a pane. A click outside its button only closes open popups.
    void Click(
        CSliderControl& control, const CRectL& button, const CMouseClick& click, const FindPlace& findPlace);
    /// Returns whether the command was the notification that the slider has closed.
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
