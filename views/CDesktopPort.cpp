#include "views/CDesktopPort.h"

#include "views/CDesktop.h"

namespace Teskar {

CDesktopPort::CDesktopPort()
{
    CDesktop::Get()->UpdateMonitors();
    fBounds = CDesktop::Get()->GetMonitorsBounds();
}

CDesktopPort::CDesktopPort(const CRectL& bounds)
    : fBounds(bounds)
{
    CDesktop::Get()->UpdateMonitors();
}

void CDesktopPort::GetPortBounds(CRectL& bounds) const
{
    bounds = { 0, 0, fBounds.Width(), fBounds.Height() };
}

void CDesktopPort::GetDrawBounds(CRectL& bounds) const
{
    GetPortBounds(bounds);
    PortToDraw(bounds);
}

} // namespace Teskar
