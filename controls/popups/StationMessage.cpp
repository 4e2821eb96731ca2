/*
 * Reports a new station to a control's supervisor, unless the control has no supervisor or no ID.
 */
#include "controls/popups/StationMessage.h"

#include "app/CMessenger.h"
#include "app/CProcessEvent.h"
#include "app/CValueMessage.h"

namespace Teskar {

void SendStation(
    CMessenger& control, uint32_t first, uint32_t old, uint32_t current, EChoice choice, EDelivery delivery)
{
    if (!control.Supervisor() || control.ID() == kID_NULL)
        return;
    // The new station comes before the old one, and `first` comes last.
    const CValMsg<uint32_t> message(&control, control.ID(),
        choice == EChoice::Tracking ? kValue_Tracking : kValue_Changed, current, old, first);
    if (delivery == EDelivery::Posted)
        CMessageEvent::Post(message, control.Supervisor(), CMessageEvent::kMessenger, 1);
    else
        control.SendValue(message);
}

} // namespace Teskar
