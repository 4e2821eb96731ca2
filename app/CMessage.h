#pragma once

#include "app/CKeyboardMod.h"
#include "foundation/CObjID.h"
#include "foundation/CSystemTime.h"

#include <memory>

namespace Teskar {

class CMessenger;

/// What messengers send to each other. Receivers distinguish messages by type. A message is created on the
/// stack and sent immediately; to send it later, it is cloned and marked as posted.
class CMessage {
public:
    CMessage()
        : CMessage(nullptr, CObjID())
    {
    }
    explicit CMessage(CObjID id)
        : CMessage(nullptr, id)
    {
    }
    CMessage(CMessenger* sender, CObjID id)
        : CMessage(sender, {}, CSystemTime::Now(), id)
    {
    }
    CMessage(const CKeyboardMod& modifiers, CSystemTime time, CObjID id)
        : CMessage(nullptr, modifiers, time, id)
    {
    }
    CMessage(CMessenger* sender, const CKeyboardMod& modifiers, CSystemTime time, CObjID id)
        : fSender(sender)
        , fModifiers(modifiers)
        , fTime(time)
        , fID(id)
    {
    }
    /// The copy of a posted message isn't marked as posted.
    CMessage(const CMessage& other)
        : CMessage(other.fSender, other.fModifiers, other.fTime, other.fID)
    {
    }
    CMessage& operator=(const CMessage& other);
    virtual ~CMessage() = default;

    virtual std::unique_ptr<CMessage> Clone() const = 0;

    CMessenger* Sender() const { return fSender; }
    const CKeyboardMod& Mods() const { return fModifiers; }
    CSystemTime Time() const { return fTime; }
    CObjID ID() const { return fID; }
    void ID(CObjID id) { fID = id; }

    bool Posted() const { return fPosted; }
    void Posted(bool posted) { fPosted = posted; }

    /// Forgets a sender that is being destroyed.
    void VoidMessenger(const CMessenger* messenger)
    {
        if (fSender == messenger)
            fSender = nullptr;
    }

private:
    CMessenger* fSender;
    CKeyboardMod fModifiers;
    CSystemTime fTime;
    CObjID fID;
    bool fPosted = false;
};

} // namespace Teskar
