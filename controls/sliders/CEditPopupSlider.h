/*
 * Declares a control that keeps one value in a number field and in a slider that pops up beside
 * it. The field does the stepping and holds the mixed state, while the opener supplies the step
 * sizes. Messages from the two come back to HandleValue, which tells them apart by their ids.
 */
#pragma once

#include "controls/fields/CEditNumber.h"
#include "controls/sliders/CSliderOpener.h"

namespace Teskar {

// HandleValue takes a number for its own only if it comes with one of these two ids.
extern const CObjID kID_EditPopupSliderEdit;
extern const CObjID kID_EditPopupSliderPopup;

/// A number field with an arrow that opens a slider. Changes made with either of them are reported under the
/// id of this control.
class CEditPopupSlider : public CPane, public CSliderControl {
public:
    CEditPopupSlider(CView& parent, const CRectL& frame, CFlags<uint32_t> options, CFlags<uint32_t> binding,
        CObjID id, const CFont& font, ETextAlign align, int32_t maximumCharacters,
        const CNumberFormat& format, int32_t positions, CNumber value, CNumber minimum, CNumber maximum,
        CNumber minorIncrement, CNumber majorIncrement);
    CEditPopupSlider(CView& parent, CJorvane& layout);
    ~CEditPopupSlider() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override;
    // The mixed state is kept in the field alone. A value chosen in the popup clears it.
    virtual bool GetMixed() const { return fField->GetMixed(); }
    virtual void SetMixed(bool mixed) { fField->SetMixed(mixed); }
    // True takes the major step and false the minor one. The step is applied by the field and not
    // to fValue directly.
    virtual void Increment(bool major) { fField->Increment(Step(major)); }
    virtual void Decrement(bool major) { fField->Decrement(Step(major)); }

    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;
    void Draw(const CViewState& state) override;
    void Click(const CMouseClick& click) override;
    bool CanScrub() const override { return IsVisible() && IsActive() && IsAble(); }
    void Scrub(const CMouseState& state, int32_t dx, int32_t action) override;
    bool HandleHotKey(const CKeyboardMessage& message) override { return fField->HandleHotKey(message); }
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    bool HandleCommand(const CCommandMessage& command) override;
    bool HandleValue(const CValueMessage& message) override;
    CMessenger* GetDefaultBullseye() override;
    CMessenger* GetRetireBullseye() override;

private:
    // Both constructors end with this call. The methods that forward to the field can't be used
    // before it, as they don't test the pointer.
    void Construct(
        const CFont& font, ETextAlign align, int32_t maximumCharacters, const CNumberFormat& format);
    CPointL SizeAround(const CPointL& field) const;
    CMessenger* FieldForFocus() const;
    // The opener owns the step sizes, so there is no second copy here to keep equal.
    CNumber Step(bool major) const { return major ? fOpener.MajorIncrement() : fOpener.MinorIncrement(); }

    // Null until Construct creates the field.
    CEditNumber* fField = nullptr;
    CSliderOpener fOpener;
};

} // namespace Teskar
