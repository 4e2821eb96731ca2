#pragma once

#include "controls/CHoverPane.h"
#include "views/CButtonControl.h"

namespace Teskar {

/// What the mouse does to a drawn control
enum EPressState : uint32_t { kPress_Tracking = 1, kPress_Pressed = 2, kPress_Rollover = 4 };

/// The base of the buttons that the framework draws itself. It follows the mouse, keeps the value, and sends
/// its message when the mouse is released over it; subclasses draw it.
class CCustomButton : public CHoverPane, public CButtonControl {
public:
    CCustomButton(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, EButtonKind kind, EButtonValue value);
    CCustomButton(CView& parent, CJorvane& layout);
    /// From a layout, but for the frame
    CCustomButton(CView& parent, CJorvane& layout, const CRectL& frame);
    ~CCustomButton() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    EButtonValue GetValue() const override { return fValue; }
    void SetValue(EButtonValue value) override;
    /// The bits of `EPressState`
    CFlags<uint32_t> GetState() const { return fPressState; }
    virtual void SetState(EButtonValue value, CFlags<uint32_t> state, ERepaint when);
    virtual EButtonState ButtonState() const;

    /// Whether a press there is one of the button's.
    virtual bool IsPressLocation(const CPointL& point) const;
    bool CanBePressed() const { return IsVisible() && IsActive() && IsAble(); }
    /// What is redrawn when the state changes.
    virtual CRegion GetButtonRegion() const;
    virtual void ButtonClicked(const CKeyboardMod& modifiers, CSystemTime time);
    /// Shows the button pressed for a moment.
    bool SimulatePress() override;

    void Click(const CMouseClick& click) override;
    void ClickContextual(const CMouseClick& click) override;

protected:
    void ShowHover(bool isOver) override { SetPressState(kPress_Rollover, isOver); }
    /// While a menu is open that belongs to the button. Afterwards the mouse is elsewhere.
    void ShowOpen(bool isOpen);

private:
    friend class CButtonTracker;

    void SetPressState(uint32_t bits, bool on, ERepaint when = ERepaint::Now);

    EButtonValue fValue;
    CFlags<uint32_t> fPressState;
};

} // namespace Teskar
