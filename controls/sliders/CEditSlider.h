#pragma once

#include "controls/fields/CEditNumber.h"
#include "controls/sliders/CVarnelSlider.h"

namespace Teskar {

extern const CObjID kID_EditSliderEdit;
extern const CObjID kID_EditSliderSlider;

/// A number field above a slider, both for one value. A label may stand beside the field; its hot key and
/// drags across it are meant for the field then. Whichever part the user works, the whole reports it under
/// its own id.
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

    // The parts, for what concerns only one of them
    CEditNumber& Field() { return *fField; }
    CVarnelSlider& Slider() { return *fSlider; }

    virtual void SetMinorInc(CNumber increment);
    virtual void SetMajorInc(CNumber increment);
    virtual bool GetMixed() const { return fField->GetMixed(); }
    virtual void SetMixed(bool mixed) { fField->SetMixed(mixed); }

    void InitializeView() override;
    /// The parts are the room beside the field: left of it down to the slider (0) or to its own bottom (1),
    /// right of it the same (2 and 3).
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
