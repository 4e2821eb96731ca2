#pragma once

#include "app/CMouse.h"

namespace Teskar {

/// A touch pad gesture, with the mouse state at that time.
class CGesture {
public:
    /// Uses the current mouse state.
    CGesture();
    explicit CGesture(const CMouseState& state)
        : fState(state)
    {
    }
    virtual ~CGesture() = default;

    /// The position is in global coordinates.
    const CMouseState& State() const { return fState; }
    const CPointL& Where() const { return fState.Where(); }
    const CKeyboardMod& Mods() const { return fState.Mods(); }
    CSystemTime When() const { return fState.When(); }

    virtual bool Ended() const { return true; }

private:
    CMouseState fState;
};

class CMagnifyGesture : public CGesture {
public:
    explicit CMagnifyGesture(float amount)
        : fAmount(amount)
    {
    }
    explicit CMagnifyGesture(const CMouseState& state)
        : CMagnifyGesture(0, state)
    {
    }
    CMagnifyGesture(float amount, const CMouseState& state)
        : CGesture(state)
        , fAmount(amount)
    {
    }

    float Amount() const { return fAmount; }
    bool Ended() const override { return fAmount == 0; }

private:
    float fAmount;
};

class CRotateGesture : public CGesture {
public:
    explicit CRotateGesture(float degrees)
        : fDegrees(degrees)
    {
    }
    explicit CRotateGesture(const CMouseState& state)
        : CRotateGesture(0, state)
    {
    }
    CRotateGesture(float degrees, const CMouseState& state)
        : CGesture(state)
        , fDegrees(degrees)
    {
    }

    float Degrees() const { return fDegrees; }
    bool IsCW() const { return fDegrees <= 0; }
    bool IsCCW() const { return fDegrees > 0; }
    bool Ended() const override { return fDegrees == 0; }

private:
    float fDegrees;
};

class CSwipeGesture : public CGesture {
public:
    enum EDirection { kLeft, kUp, kRight, kDown, kUpLeft, kUpRight, kDownRight, kDownLeft };

    CSwipeGesture(float dx, float dy)
        : fDirection(ToDirection(dx, dy))
    {
    }
    CSwipeGesture(float dx, float dy, const CMouseState& state)
        : CGesture(state)
        , fDirection(ToDirection(dx, dy))
    {
    }

    static EDirection ToDirection(float dx, float dy);

    EDirection Direction() const { return fDirection; }
    bool IsLeft() const { return fDirection == kLeft; }
    bool IsUp() const { return fDirection == kUp; }
    bool IsRight() const { return fDirection == kRight; }
    bool IsDown() const { return fDirection == kDown; }

private:
    EDirection fDirection;
};

} // namespace Teskar
