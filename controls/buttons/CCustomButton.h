#pragma once

#include "controls/CHoverPane.h"
#include "views/CButtonControl.h"

namespace Teskar {

/// What the mouse is doing with a custom-drawn control
enum EPressState : uint32_t { kPress_Tracking = 1, kPress_Pressed = 2, kPress_Rollover = 4 };

/// The base class of buttons that the framework draws itself. It tracks the mouse, stores the value, and
/// sends its message when the mouse is released over it; subclasses draw it.
class CCustomButton : public CHoverPane, public CButtonControl {
public:
    CCustomButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EButtonKind kind, EButtonValue value);
    CCustomButton(CView& parent, CJorvane& layout);
    /// From a layout, except for the frame
    CCustomButton(CView& parent, CJorvane& layout, const CRectL& frame);
    ~CCustomButton() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    EButtonValue GetValue() const override { return fValue; }
    void SetValue(EButtonValue value) override;
    /// `EPressState` bits
    CFlags<uint32_t> GetState() const { return fPressState; }
    virtual void SetState(EButtonValue value, CFlags<uint32_t> state, ERepaint when);
    virtual EButtonState ButtonState() const;

    /// Whether pressing the mouse at this point presses the button.
    virtual bool IsPressLocation(const CPointL& point) const;
    bool CanBePressed() const { return IsVisible() && IsActive() && IsAble(); }
    /// The region to redraw when the state changes.
    virtual CRegion GetButtonRegion() const;
    virtual void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time);
    /// Shows the button pressed for a moment, then clicks it.
    bool SimulatePress() override;

    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;

protected:
    void ShowHover(bool isOver) override { SetPressState(kPress_Rollover, isOver); }
    /// Makes the button look pressed while its menu is open. When the menu closes, the rollover ends too,
    /// because the mouse is elsewhere by then.
    void ShowOpen(bool isOpen);

private:
    friend class CButtonTracker;

    void SetPressState(uint32_t bits, bool on, ERepaint when = ERepaint::Now);

    EButtonValue fValue;
    CFlags<uint32_t> fPressState;
};

} // namespace Teskar
