/*
 * Finds where a port lies on the screen by shifting its own bounds.
 */
#include "views/CScreenPort.h"

namespace Teskar {

CRectL CScreenPort::GetGlobalBounds() const
{
    CRectL bounds;
    GetPortBounds(bounds);
    PortToGlobal(bounds);
    return bounds;
}

} // namespace Teskar
