#pragma once

#include "app/CMessage.h"

#include <cstdint>

namespace Teskar {

/// How a control's value changed.
enum EValueAction : int32_t {
    kValue_EditBegin = 1,
    kValue_Changed = 2,
    kValue_Nudged = 3,
    kValue_Edited = 4,
    kValue_Entered = 5,
    kValue_TrackBegin = 6,
    kValue_Tracking = 7,
    kValue_TrackEnd = 8,
    kValue_TrackIdle = 9,
};

/// A control's report that its value has changed.
class CValueMessage : public CMessage {
public:
    CValueMessage() = default;
    CValueMessage(CMessenger* sender, CObjID id, int32_t action)
        : CMessage(sender, id)
        , fAction(action)
    {
    }
    CValueMessage(
        CMessenger* sender, const CKeyboardMod& modifiers, CSystemTime time, CObjID id, int32_t action)
        : CMessage(sender, modifiers, time, id)
        , fAction(action)
    {
    }

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CValueMessage>(*this); }

    int32_t Action() const { return fAction; }
    bool Changed() const
    {
        return fAction == kValue_Changed || fAction == kValue_Nudged || fAction == kValue_Edited;
    }
    bool Nudged() const { return fAction == kValue_Nudged; }
    bool Entered() const { return fAction == kValue_Entered; }
    bool TrackEnd() const { return fAction == kValue_TrackEnd; }

private:
    int32_t fAction = kValue_EditBegin;
};

/// A value message that includes the values: the new one, the previous one, and the one at the start of the
/// gesture.
template <typename T> class CValMsg : public CValueMessage {
public:
    CValMsg(CMessenger* sender, CObjID id, int32_t action, const T& current, const T& old, const T& first)
        : CValueMessage(sender, id, action)
        , fCurrent(current)
        , fOld(old)
        , fFirst(first)
    {
    }

    CValMsg(CMessenger* sender, const CKeyboardMod& modifiers, CSystemTime time, CObjID id, int32_t action,
        const T& current, const T& old, const T& first)
        : CValueMessage(sender, modifiers, time, id, action)
        , fCurrent(current)
        , fOld(old)
        , fFirst(first)
    {
    }

    std::unique_ptr<CMessage> Clone() const override { return std::make_unique<CValMsg>(*this); }

    const T& Current() const { return fCurrent; }
    const T& Old() const { return fOld; }
    const T& First() const { return fFirst; }

private:
    T fCurrent;
    T fOld;
    T fFirst;
};

} // namespace Teskar
