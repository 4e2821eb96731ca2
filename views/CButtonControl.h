#pragma once

#include "foundation/CObjID.h"
#include "graphics/DrawModes.h"

#include <cstdint>

namespace Teskar {

enum class EButtonKind : int32_t { Push, Check, Radio };

/// The interface of all buttons, native or drawn. A button is of a certain kind, and is on, off or neutral.
/// Use a dynamic cast to get from a pane to this interface.
class CButtonControl {
public:
    explicit CButtonControl(EButtonKind kind)
        : fKind(kind)
    {
    }
    virtual ~CButtonControl() = default;

    virtual CObjID ID() const = 0;
    virtual void ID(CObjID id) = 0;
    /// Acts as if the user had clicked. Returns false if the button can't be pressed.
    virtual bool SimulatePress() = 0;
    virtual bool IsPerformingAction() { return false; }
    virtual bool HasNeutralValue() const { return false; }
    virtual EButtonValue GetValue() const = 0;
    virtual void SetValue(EButtonValue value) = 0;

    EButtonKind Kind() const { return fKind; }
    bool IsPushKind() const { return fKind == EButtonKind::Push; }
    bool IsCheckKind() const { return fKind == EButtonKind::Check; }
    bool IsRadioKind() const { return fKind == EButtonKind::Radio; }
    bool CanBeNeutral() const { return HasNeutralValue(); }
    EButtonValue Value() const { return GetValue(); }
    void Value(EButtonValue value) { SetValue(value); }
    bool IsOn() const { return GetValue() == EButtonValue::On; }
    bool IsOff() const { return GetValue() == EButtonValue::Off; }
    bool IsNeutral() const { return GetValue() == EButtonValue::Neutral; }
    void Set(bool on) { SetValue(on ? EButtonValue::On : EButtonValue::Off); }
    void SetOn() { SetValue(EButtonValue::On); }
    void SetOff() { SetValue(EButtonValue::Off); }
    void SetNeutral() { SetValue(EButtonValue::Neutral); }
    void Toggle() { Set(!IsOn()); }

private:
    EButtonKind fKind;
};

} // namespace Teskar
