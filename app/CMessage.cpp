/*
 * Assigns the contents of a message but not its place in a queue: the target counts as not posted
 * afterwards.
 */
#include "app/CMessage.h"

namespace Teskar {

CMessage& CMessage::operator=(const CMessage& other)
{
    // Assigning a posted message to itself must not clear its mark.
    if (this != &other) {
        fSender = other.fSender;
        fModifiers = other.fModifiers;
        fTime = other.fTime;
        fID = other.fID;
        fPosted = false;
    }
    return *this;
}

} // namespace Teskar
