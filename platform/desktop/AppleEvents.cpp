/*
 * Reads parameters out of an in-memory event and marks each one it hands over, so that a handler
 * can fetch what it knows and then ask whether anything is left unread.
 */
#include "platform/desktop/AppleEvents.h"

namespace platform {

OSErr AEGetParamDesc(AppleEvent& event, uint32_t keyword, uint32_t type, AEDesc* value)
{
    const auto found = event.parameters.find(keyword);
    if (found == event.parameters.end())
        return errAEDescNotFound;
    // A type mismatch leaves the parameter unread, so AEGetMissedKeyword can still report it.
    if (found->second.value.type != type)
        return errAECoercionFail;
    found->second.wasRead = true;
    *value = found->second.value;
    return noErr;
}

OSErr AEGetMissedKeyword(const AppleEvent& event, uint32_t* keyword)
{
    for (const auto& [key, parameter] : event.parameters) {
        if (!parameter.wasRead) {
            *keyword = key;
            return noErr;
        }
    }
    return errAEDescNotFound;
}

OSErr AEGetNthFile(const AEDesc& list, size_t index, FSRef* file)
{
    if (index == 0 || index > list.items.size())
        return errAEDescNotFound;
    const AEDesc& item = list.items[index - 1];
    if (item.type != 'fsrf')
        return errAECoercionFail;
    *file = item.file;
    return noErr;
}

} // namespace platform
