#include "platform/Gestalt.h"

namespace platform {

namespace {

struct GestaltAnswer {
    uint32_t selector;
    int32_t response;
};

constexpr GestaltAnswer kAnswers[] = {
    { 'sysv', 0x1068 },
    // Menus and controls have the modern appearance.
    { 'menu', 1 << 1 },
    { 'appr', 1 },
    // Paths are exchanged as UTF-8 with slashes.
    { 'fs  ', 1 << 14 },
};

} // namespace

OSErr Gestalt(uint32_t selector, int32_t* response)
{
    for (const GestaltAnswer& answer : kAnswers) {
        if (answer.selector == selector) {
            *response = answer.response;
            return noErr;
        }
    }
    return gestaltUndefSelectorErr;
}

} // namespace platform
