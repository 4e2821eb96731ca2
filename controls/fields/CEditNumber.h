#pragma once

#include "controls/fields/CEditString.h"
#include "controls/fields/CNumberFormat.h"

namespace Teskar {

/// A field for a number between two limits. Arrow keys and dragging across its label change the number in
/// steps; a number typed outside the limits becomes the nearest limit. A mixed field represents several
/// different numbers, and is empty.
class CEditNumber : public CEditString {
public:
    // Custom conversions. Return false to use the field's own conversion.
    using ValToStr = bool (*)(CEditNumber& field, CString& text, CNumber value, void* data);
    using StrToVal = bool (*)(CEditNumber& field, const CString& text, CNumber& value, void* data);

    CEditNumber(CView& parent, const CRectL& frame, const CRectL& whiteSpace, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> editOptions, const CFont& font,
        ETextAlign align, int32_t maximumCharacters, const CNumberFormat& format, CNumber value,
        CNumber minimum, CNumber maximum, CNumber minorIncrement, CNumber majorIncrement);
    CEditNumber(CView& parent, CJorvane& layout);
    ~CEditNumber() override;

    virtual CNumber GetValue();
    /// The number in the text, regardless of the limits.
    virtual CNumber RawValue();
    virtual CNumber GetMinimum() const { return fMinimum; }
    virtual CNumber GetMaximum() const { return fMaximum; }
    // The setters don't notify anyone.
    virtual void SetValue(CNumber value);
    virtual void SetMinimum(CNumber minimum);
    virtual void SetMaximum(CNumber maximum);
    virtual void SetLimits(CNumber minimum, CNumber maximum);
    virtual void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum);
    virtual bool GetMixed() const { return fIsMixed; }
    virtual void SetMixed(bool mixed);
    bool IsValueInRange();

    virtual void SetFormat(const CNumberFormat& format);
    void SetDecimalFormat(bool on) { SetFormatOption(kNumber_Decimal, on); }
    void SetFixedDecimal(bool on) { SetFormatOption(kNumber_FixedDecimal, on); }
    void SetIntegerPad(bool on) { SetFormatOption(kNumber_PadInteger, on); }
    void SetShowPlus(bool on) { SetFormatOption(kNumber_ShowPlus, on); }
    void SetFormatDigits(int32_t digits) { SetFormat({ fFormat.options, digits }); }
    virtual CString ConvertValToStr(CNumber value) const { return fFormat.ToText(value); }
    virtual CNumber ConvertStrToVal(const CString& text) const;
    virtual void SetValToStr(ValToStr convert, void* data);
    void ClearValToStr() { SetValToStr(nullptr, nullptr); }
    virtual void SetStrToVal(StrToVal convert, void* data);
    void ClearStrToVal() { SetStrToVal(nullptr, nullptr); }

    virtual void SetMinorInc(CNumber increment) { fMinorIncrement = increment; }
    virtual void SetMajorInc(CNumber increment) { fMajorIncrement = increment; }
    virtual CNumber IncrementValue(CNumber value, CNumber step) const
    {
        return fFormat.Step(value, step, fMinimum, fMaximum);
    }
    virtual void Increment(CNumber step);
    void Decrement(CNumber step) { Increment(-step.Float()); }
    /// Sends its messages with the given `action`.
    virtual void ScrubEdit(const CMouseState& state, int32_t dx, int32_t action, bool focus);

    void SetString(const CString& text, bool localise = false) override;
    bool CanScrub() const override;
    void Scrub(const CMouseState& state, int32_t dx, int32_t action) override;
    void Click(const CMouseClick& click) override;
    void BullseyeSelect() override;
    bool ConfirmSurrender(bool force) override;
    bool CanUndo() const override { return fIsTextNew && CEditString::CanUndo(); }

protected:
    void Bullseye_Activate() override;
    void Changed() override;
    bool Entered() override;
    bool IsValidKey(const CKeyboardMessage& key) const override;
    bool IsOneWord() const override { return true; }
    bool PreprocessKey(const CKeyboardMessage& key, bool& pass) override;
    /// Returns whether an alert was shown.
    virtual bool AlertOutOfRange();

private:
    CString ValueText();
    void SetFormatOption(ENumberFormat option, bool on);
    void Unmix();
    void Report(int32_t action, CNumber current, CNumber old, CNumber first);
    void ReportEntry();

    CNumber fValue;
    /// The value that was last converted to text
    CNumber fShownValue;
    CNumber fMinimum;
    CNumber fMaximum;
    CNumber fMinorIncrement;
    CNumber fMajorIncrement;
    CNumber fFirstValue;
    CNumberFormat fFormat;
    ValToStr fValToStr = nullptr;
    void* fValToStrData = nullptr;
    StrToVal fStrToVal = nullptr;
    void* fStrToValData = nullptr;
    bool fIsMixed = false;
    /// The text differs from that of the shown value. Otherwise, that value is more exact than the text.
    bool fIsTextNew = false;
};

} // namespace Teskar
