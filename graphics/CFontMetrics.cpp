/*
 * Both constructors leave the measuring to the port, which fills in the object under construction.
 */
#include "graphics/CFontMetrics.h"

#include "graphics/CSystemPort.h"

namespace Teskar {

CFontMetrics::CFontMetrics(const CSystemPort& port)
{
    port.FontMetrics(*this);
}

CFontMetrics::CFontMetrics(const CFont& font, const CSystemPort& port)
{
    port.FontMetrics(font, *this);
}

} // namespace Teskar
