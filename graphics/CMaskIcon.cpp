/*
 * Each object holds one reference to its icon, acquired on construction and released on
 * destruction.
 */
#include "graphics/CMaskIcon.h"

#include "platform/drawing/IconServices.h"

#include <utility>

namespace Teskar {

CMaskIcon::CMaskIcon(platform::OpaqueIconRef* icon)
    : fIcon(icon)
{
    if (fIcon)
        AcquireIconRef(fIcon);
}

CMaskIcon::CMaskIcon(const CMaskIcon& other)
    : CMaskIcon(other.fIcon)
{
}

CMaskIcon& CMaskIcon::operator=(CMaskIcon other)
{
    // The parameter is already a copy; it takes the old icon and releases it on return.
    std::swap(fIcon, other.fIcon);
    return *this;
}

CMaskIcon::~CMaskIcon()
{
    if (fIcon)
        ReleaseIconRef(fIcon);
}

} // namespace Teskar
