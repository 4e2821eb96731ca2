/*
 * Defines the work that can wait in the process's queue: messages for a messenger and lines for
 * the debugger. Both kinds copy what they are given, because the caller's data may be gone when
 * Execute runs. Posting needs an existing process, as it goes through CProcess::Get().
 */
#include "app/CProcessEvent.h"

#include "app/CMessage.h"
#include "app/CProcess.h"
#include "foundation/CException.h"

namespace Teskar {

CMessageEvent::CMessageEvent(
    const CMessage& message, CMessenger* messenger, EReceiver receiver, int8_t priority)
    : CProcessEvent(priority)
    , fMessage(message.Clone())
    , fMessenger(messenger)
    , fReceiver(receiver)
{
    // Marks the copy only; the caller's message stays as it was.
    fMessage->Posted(true);
}

CMessageEvent::~CMessageEvent() = default;

bool CMessageEvent::Post(const CMessage& message, CMessenger* messenger, EReceiver receiver, int8_t priority)
{
    if (receiver == kMessenger && !messenger)
        return false;
    CProcess::Get()->PostProcessEvent(
        std::make_unique<CMessageEvent>(message, messenger, receiver, priority));
    return true;
}

void CMessageEvent::VoidMessenger(const CMessenger* messenger)
{
    fMessage->VoidMessenger(messenger);
    // This makes an event for a particular messenger invalid, and the process then drops it from
    // the queue. Events for the process or the bullseye stay valid.
    if (fMessenger == messenger)
        fMessenger = nullptr;
}

void CMessageEvent::Execute()
{
    if (CMessenger* receiver = Receiver())
        receiver->Receive(*fMessage);
}

CMessenger* CMessageEvent::Receiver() const
{
    switch (fReceiver) {
    case kMessenger:
        return fMessenger;
    case kProcess:
        return CProcess::Get();
    case kBullseye:
        return CMessenger::Bullseye();
    }
    return nullptr;
}

// Null texts become empty ones, since a std::string can't be constructed from a null pointer.
CDebugEvent::CDebugEvent(const char* text, const char* file, int32_t line, bool thenThrow)
    : CProcessEvent(kPriority)
    , fText(text ? text : "")
    , fFile(file ? file : "")
    , fLine(line)
    , fThenThrow(thenThrow)
{
}

void CDebugEvent::Post(const char* text, const char* file, int32_t line, bool thenThrow)
{
    CProcess::Get()->PostProcessEvent(std::make_unique<CDebugEvent>(text, file, line, thenThrow));
}

void CDebugEvent::Execute()
{
    try {
        DebugMessage(fText.c_str(), fFile.c_str(), fLine, fThenThrow);
    } catch (const CDebugError& error) {
        // The error refers to texts that are destroyed with this event.
        throw CError(error);
    }
}

} // namespace Teskar
