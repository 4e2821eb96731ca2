/*
 * Holds the one hook table of the process, built on first call.
 */
#include "app/AppHooks.h"

Teskar::CAppHooks& Teskar::AppHooks()
{
    static CAppHooks hooks;
    return hooks;
}
