#include "controls/popups/StationMessage.h"

#include "app/CMessenger.h"
#include "app/CProcessEvent.h"
#include "app/CValueMessage.h"

namespace Teskar {

void SendStation(
    CMessenger& control, uint32_t first, uint32_t old, uint32_t current, bool isTracking, bool isPosted)
{
    if (!control.Supervisor() || control.ID() == kID_NULL)
        return;
    const CValMsg<uint32_t> message(
        &control, control.ID(), isTracking ? kValue_Tracking : kValue_Changed, current, old, first);
    if (isPosted)
        CMessageEvent::Post(message, control.Supervisor(), CMessageEvent::kMessenger, 1);
    else
        control.SendValue(message);
}

} // namespace Teskar
