#pragma once

#include "foundation/CSystemTime.h"

#include <cstdint>
#include <memory>
#include <string>

namespace Teskar {

class CMessage;
class CMessenger;

/// Work for the process to do later on the main thread, one event per turn of its loop. Higher priorities
/// come first.
class CProcessEvent {
public:
    explicit CProcessEvent(int8_t priority = 0)
        : fTime(CSystemTime::Now())
        , fPriority(priority)
    {
    }
    CProcessEvent(const CProcessEvent&) = delete;
    CProcessEvent& operator=(const CProcessEvent&) = delete;
    virtual ~CProcessEvent() = default;

    CSystemTime Time() const { return fTime; }
    int8_t Priority() const { return fPriority; }

    virtual bool IsValid() const { return true; }
    /// Forgets a messenger that is being destroyed. It can only be compared with other `CMessenger` pointers,
    /// since one to its subclass can no longer be converted.
    virtual void VoidMessenger(const CMessenger*) { }
    virtual void Execute() = 0;

private:
    CSystemTime fTime;
    int8_t fPriority;
};

/// Delivers a message later.
class CMessageEvent : public CProcessEvent {
public:
    /// The receiver. The bullseye is determined on delivery.
    enum EReceiver : int8_t { kMessenger = 0, kProcess = 1, kBullseye = 2 };

    CMessageEvent(const CMessage& message, CMessenger* messenger, EReceiver receiver, int8_t priority);
    ~CMessageEvent() override;

    /// Queues a copy of the message. Returns false if the receiving messenger is null.
    static bool Post(const CMessage& message, CMessenger* messenger, EReceiver receiver, int8_t priority);

    bool IsValid() const override { return fMessenger || fReceiver != kMessenger; }
    void VoidMessenger(const CMessenger* messenger) override;
    void Execute() override;

private:
    CMessenger* Receiver() const;

    std::unique_ptr<CMessage> fMessage;
    CMessenger* fMessenger;
    EReceiver fReceiver;
};

/// Passes a debug line from another thread to the main one.
class CDebugEvent : public CProcessEvent {
public:
    static constexpr int8_t kPriority = 50;

    CDebugEvent(const char* text, const char* file, int32_t line, bool thenThrow);

    static void Post(const char* text, const char* file, int32_t line, bool thenThrow);

    void Execute() override;

private:
    std::string fText;
    std::string fFile;
    int32_t fLine;
    bool fThenThrow;
};

} // namespace Teskar
