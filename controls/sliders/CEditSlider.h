#pragma once

#include "controls/fields/CEditNumber.h"
#include "controls/sliders/CVarnelSlider.h"

namespace Teskar {

extern const CObjID kID_EditSliderEdit;
extern const CObjID kID_EditSliderSlider;

/// A number field above a slider, both for the same value. If there is a label beside the field, its hot key
/// and drags across it apply to the field. Changes made with either part are reported under the id of this
/// control.
class CEditSlider : public CPane, public CSliderControl {
public:
    CEditSlider(CView& parent, const CRectL& frame, const CRectL& whiteSpace, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, const CFont& font, int32_t fieldWidth, int32_t indent,
        ETextAlign align, int32_t maximumCharacters, const CNumberFormat& format, CNumber value,
        CNumber minimum, CNumber maximum, CNumber minorIncrement, CNumber majorIncrement);
    CEditSlider(CView& parent, CJorvane& layout);
    ~CEditSlider() override { DestructPane(); }

    static void Measure(CContext& context, CJorvane& layout);

    CObjID ID() const override { return CMessenger::ID(); }
    void ID(CObjID id) override { CMessenger::ID(id); }
    void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum) override;

    // The parts, for settings that only one of them has
    CEditNumber& Field() { return *fField; }
    CVarnelSlider& Slider() { return *fSlider; }

    virtual void SetMinorInc(CNumber increment);
    virtual void SetMajorInc(CNumber increment);
    virtual bool GetMixed() const { return fField->GetMixed(); }
    virtual void SetMixed(bool mixed) { fField->SetMixed(mixed); }

    void InitializeView() override;
    /// The parts are the areas to the left (0 and 1) and right (2 and 3) of the field. 0 and 2 extend down to
    /// the slider, 1 and 3 to the bottom of the field.
    void GetInterior(CRectL& interior, uint32_t part) const override;
    CPointL GetMinSize() const override;
    CPointL GetDefaultSize() const override;
    bool CanScrub() const override;
    void Scrub(const CMouseState& state, int32_t dx, int32_t action) override;
    void SetWantsTrackIdleMessages(bool on) override;
    bool HandleHotKey(const CKeyboardMessage& message) override { return fField->HandleHotKey(message); }
    bool HandleKeyboard(const CKeyboardMessage& message) override;
    bool HandleValue(const CValueMessage& message) override;

private:
    struct CParts;

    void Construct(const CParts& parts);
    CPointL SizeOfParts(CPointL (CView::*sizeOf)() const) const;

    CEditNumber* fField = nullptr;
    CVarnelSlider* fSlider = nullptr;
    CNumber fMinorIncrement;
    CNumber fMajorIncrement;
    int32_t fHalfIndicator = 0;
};

} // namespace Teskar
