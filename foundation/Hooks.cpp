/*
 * Keeps the one shared hook table, constructed on the first call.
 */
#include "foundation/Hooks.h"

Teskar::CHooks& Teskar::Hooks()
{
    static CHooks hooks;
    return hooks;
}
