/*
 * Links registered services into a stack, which DisposeAll empties from the top.
 */
#include "foundation/CService.h"

#include <utility>

namespace Teskar {

CService* CService::gStack = nullptr;

void CService::Register()
{
    if (fRegistered)
        return;
    fRegistered = true;
    fNext = gStack;
    gStack = this;
}

void CService::DisposeAll()
{
    while (gStack) {
        CService* const last = gStack;
        // Unlinked before Dispose, so that a service registered meanwhile is disposed of too.
        gStack = std::exchange(last->fNext, nullptr);
        last->fRegistered = false;
        last->Dispose();
    }
}

} // namespace Teskar
