#pragma once

#include "app/CMessage.h"

#include <cstdint>

namespace platform {
struct AppleEvent;
}

namespace Teskar {

/// Refers to an event sent by the system or another program, or to the reply.
class CAppleEvent {
public:
    CAppleEvent() = default;
    explicit CAppleEvent(platform::AppleEvent* event)
        : fEvent(event)
    {
    }
    virtual ~CAppleEvent() = default;

    platform::AppleEvent* Event() const { return fEvent; }
    /// Whether all required parameters of the event have been read.
    virtual bool GotRequiredParams() const;

private:
    platform::AppleEvent* fEvent = nullptr;
};

/// Delivers an event and its reply to the bullseye. Only valid while both exist.
class CAppleEventMessage : public CMessage {
public:
    CAppleEventMessage() = default;
    CAppleEventMessage(uint32_t eventClass, uint32_t eventID, const CAppleEvent& event, CAppleEvent& reply)
        : fEventClass(eventClass)
        , fEventID(eventID)
        , fEvent(&event)
        , fReply(&reply)
    {
    }

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CAppleEventMessage>(*this); }

    uint32_t EventClass() const { return fEventClass; }
    uint32_t EventID() const { return fEventID; }
    const CAppleEvent* Event() const { return fEvent; }
    CAppleEvent* Reply() const { return fReply; }

private:
    uint32_t fEventClass = 0;
    uint32_t fEventID = 0;
    const CAppleEvent* fEvent = nullptr;
    CAppleEvent* fReply = nullptr;
};

} // namespace Teskar
