#include "platform/drawing/IconServices.h"

namespace platform {

IconRef GetIconRef(uint32_t type)
{
    const bool isKnown = type == kAlertNoteIcon || type == kAlertCautionIcon || type == kAlertStopIcon;
    return isKnown ? new OpaqueIconRef(type) : nullptr;
}

void AcquireIconRef(IconRef icon)
{
    icon->retain();
}

void ReleaseIconRef(IconRef icon)
{
    icon->release();
}

void PlotIconRefInContext(CGContext*, const NSRect&, int16_t, int16_t, IconRef) { }

} // namespace platform
