#include "views/CDesktopPort.h"

#include "views/CDesktop.h"

namespace Teskar {

CDesktopPort::CDesktopPort()
{
    CDesktop::Get(true)->UpdateMonitors();
    fBounds = CDesktop::Get(true)->GetMonitorsBounds();
}

CDesktopPort::CDesktopPort(const CRectL& bounds)
    : fBounds(bounds)
{
    CDesktop::Get(true)->UpdateMonitors();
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
