/*
 * Keeps the one shared set of hooks, created on first use.
 */
#include "merge/DialogHooks.h"

namespace Project {

CDialogHooks& DialogHooks()
{
    static CDialogHooks hooks;
    return hooks;
}

} // namespace Project
