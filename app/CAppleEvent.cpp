/*
 * Treats errAEDescNotFound as proof that no parameter is unread; a null event yields false.
 */
#include "app/CAppleEvent.h"

#include "platform/desktop/AppleEvents.h"

namespace Teskar {

bool CAppleEvent::GotRequiredParams() const
{
    uint32_t keyword;
    return fEvent && platform::AEGetMissedKeyword(*fEvent, &keyword) == platform::errAEDescNotFound;
}

} // namespace Teskar
