#pragma once

#include "app/CKeyboardMod.h"
#include "foundation/CObjID.h"
#include "foundation/CPoint.h"
#include "foundation/CSystemTime.h"

namespace platform {
struct EventRecord;
}

namespace Teskar {

/// The position of the mouse on the screen, the modifiers held, and the time.
class CMouseState {
public:
    CMouseState() = default;
    CMouseState(const CPointL& where, const CKeyboardMod& modifiers, CSystemTime when)
        : fWhere(where)
        , fModifiers(modifiers)
        , fWhen(when)
    {
    }
    /// Events without a position use the current one of the mouse.
    explicit CMouseState(const platform::NSEvent* event);

    /// The same state with another position, for example in a view's coordinates.
    CMouseState At(const CPointL& where) const { return { where, fModifiers, fWhen }; }

    const CPointL& Where() const { return fWhere; }
    const CKeyboardMod& Mods() const { return fModifiers; }
    CSystemTime When() const { return fWhen; }

    /// Ignores the time.
    bool Equals(const CMouseState& other) const
    {
        return fWhere == other.fWhere && fModifiers == other.fModifiers;
    }

    static bool HasValidMousePosition(const platform::NSEvent& event);

    void MakeMacMouseDownEvent(platform::EventRecord& record) const;
    void MakeMacMouseUpEvent(platform::EventRecord& record) const;

private:
    CPointL fWhere;
    CKeyboardMod fModifiers;
    CSystemTime fWhen;
};

/// A mouse state with a button and what happened to it.
class CMouseClick : public CMouseState {
public:
    CMouseClick() = default;
    CMouseClick(const CMouseState& state, CObjID button, CObjID message)
        : CMouseState(state)
        , fButton(button)
        , fMessage(message)
    {
    }
    CMouseClick(
        const CPointL& where, const CKeyboardMod& modifiers, CSystemTime when, CObjID button, CObjID message)
        : CMouseClick(CMouseState(where, modifiers, when), button, message)
    {
    }
    CMouseClick(const platform::NSEvent* event, CObjID message);

    CMouseClick At(const CPointL& where) const { return { CMouseState::At(where), fButton, fMessage }; }

    CObjID Button() const { return fButton; }
    CObjID Message() const { return fMessage; }

    bool Equals(const CMouseClick& other) const
    {
        return fButton == other.fButton && fMessage == other.fMessage && CMouseState::Equals(other)
            && When() == other.When();
    }

private:
    CObjID fButton;
    CObjID fMessage;
};

/// The current state of the mouse.
class CMouse {
public:
    static CPointL Location();
    static bool ButtonDown();

    /// Waits at most `seconds` for the mouse to be moved or released, and returns whether a button is still
    /// down. A release is left in the queue.
    static bool TrackMouseLocation(double seconds, CPointL& where);
};

} // namespace Teskar
