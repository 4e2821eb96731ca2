/*
 * Manages the slider window behind a button: the first click creates it, later clicks reuse it,
 * and the destructor hands it to DisposeLater. A click on an able, active button either closes the
 * open window or fills it with the control's current numbers, places it and lets it track the same
 * mouse press. When the window reports that it has closed, HandleCommand redraws the button.
 */
#include "controls/sliders/CSliderOpener.h"

#include "app/CCommandMessage.h"
#include "app/DisposeLater.h"
#include "layout/LayoutVariables.h"
#include "views/ViewIds.h"

namespace Teskar {

CSliderOpener::CSliderOpener(CObjID popupID, EControlSize size, EControlOrient orient,
    const CSliderTick& tick, int32_t positions, CNumber minorIncrement, CNumber majorIncrement)
    : fPopupID(popupID)
    , fSize(size)
    , fOrient(orient)
    , fTick(tick)
    , fPositions(positions)
    , fMinorIncrement(minorIncrement)
    , fMajorIncrement(majorIncrement)
{
}

CSliderOpener::CSliderOpener(CObjID popupID, EControlSize size, EControlOrient orient, const CJorvane& layout)
    : CSliderOpener(popupID, size, orient,
        { KivSliderTicks(layout, ESliderTicks::None), KivSliderTickLoc(layout, 0) },
        KivSliderPositions(layout, CSliderPopup::kDefaultPositions), KivMinorIncrement(layout, 1),
        KivMajorIncrement(layout))
{
}

CSliderOpener::~CSliderOpener()
{
    DisposeLater(fPopup);
}

void CSliderOpener::Click(
    CSliderControl& control, const CRectL& button, const CMouseClick& click, const FindPlace& findPlace)
{
    auto& pane = dynamic_cast<CPane&>(control);
    if (!pane.IsAble() || !pane.IsActive() || !button.ContainsPixel(click.Where())) {
        CPopup::ClosePopupsAbove(dynamic_cast<CPopup*>(pane.GetWindow()), false);
        return;
    }
    // The pointer outlives closing, so visibility decides whether this click opens or closes.
    if (IsOpen()) {
        CPopup::ClosePopupsTo(fPopup, false);
        return;
    }
    const CNumber value = control.GetValue();
    const CNumber minimum = control.GetMinimum();
    const CNumber maximum = control.GetMaximum();
    if (!fPopup)
        fPopup = new CSliderPopup(pane, fPositions, fPopupID, fSize, fOrient, fTick, value, minimum, maximum,
            fMinorIncrement, fMajorIncrement);
    // A reused window still has the numbers from its last use, and the control may have changed
    // since.
    fPopup->SetValueAndLimits(value, minimum, maximum);
    CPointL where = click.Where();
    // The press is in the pane's coordinates, but the popup is a different window and gets it in
    // screen coordinates.
    pane.LocalToGlobal(where);
    fPopup->Popup(findPlace(fPopup->PopupSize()), 0, 0, CastF);
    // Must follow Popup, because the pressed look depends on the window being visible.
    pane.RedrawContent(ERepaint::Now);
    // After a quick click it stays open.
    if (fPopup->PopupClick(click.At(where)) && IsOpen())
        CPopup::ClosePopupsTo(fPopup, false);
}

bool CSliderOpener::HandleCommand(CPane& control, const CCommandMessage& command) const
{
    // Comparing the sender keeps the closing of some other popup from being taken for this one.
    if (!fPopup || command.ID() != kMsg_PopupClosed || command.Sender() != fPopup)
        return false;
    control.RedrawContent(ERepaint::Now);
    return true;
}

} // namespace Teskar
