/*
 * Changes a slider's value with notification, forwards messages from its parts, and keeps its
 * numbers consistent.
 */
#include "controls/sliders/CSliderControl.h"

#include "app/CValueMessage.h"
#include "views/CPane.h"

namespace Teskar {

void CSliderControl::ChangeValue(CNumber value, bool force)
{
    const CNumber old = GetValue();
    SetValueAndLimits(value, fMinimum, fMaximum);
    // Read back because subclasses may pin the value: at 10 of 10, asking for 15 changes nothing.
    const CNumber current = GetValue();
    if (!force && current == old)
        return;
    if (auto* pane = dynamic_cast<CPane*>(this))
        pane->SendValue(CValMsg<CNumber>(pane, ID(), kValue_Changed, current, old, old));
}

bool CSliderControl::PassOn(const CValMsg<CNumber>& message)
{
    auto& messenger = dynamic_cast<CMessenger&>(*this);
    return messenger.SendValue(CValMsg<CNumber>(&messenger, message.Mods(), message.Time(), ID(),
        message.Action(), message.Current(), message.Old(), message.First()));
}

void CSliderControl::CheckValues()
{
    // The limits must be in order before pinning: 5 and 3 become 5 and 5.
    if (fMinimum > fMaximum)
        fMaximum = fMinimum;
    fValue.Pin(fMinimum, fMaximum);
}

} // namespace Teskar
