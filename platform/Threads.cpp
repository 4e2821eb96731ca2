/*
 * Identifies the calling thread by its Linux kernel thread ID.
 */
#include "platform/Threads.h"

#include <unistd.h>

namespace platform {

uintptr_t MPCurrentTaskID()
{
    return uintptr_t(gettid());
}

} // namespace platform
