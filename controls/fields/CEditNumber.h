#pragma once

#include "controls/fields/CEditString.h"
#include "foundation/CNumber.h"

#include <limits>

namespace Teskar {

/// How a number is written, read and stepped. Formats are `ENumberFormat`.
struct CNumberFormat {
    CFlags<uint32_t> options;
    int32_t digits = 2;
};

/// A field for a number between two limits. Arrow keys and a drag over its label step it; what is typed
/// beyond a limit becomes that limit. A mixed field stands for several different numbers, and is empty.
class CEditNumber : public CEditString {
public:
    // Answer false to leave it to the field itself.
    using ValToStr = bool (*)(CEditNumber& field, CString& text, CNumber value, void* data);
    using StrToVal = bool (*)(CEditNumber& field, const CString& text, CNumber& value, void* data);

    CEditNumber(CView& parent, const CRectL& frame, const CRectL& whiteSpace, CFlags<uint32_t> options,
        CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> editOptions, const CFont& font,
        ETextAlign align, int32_t maximumCharacters, const CNumberFormat& format, CNumber value,
        CNumber minimum, CNumber maximum, CNumber minorIncrement, CNumber majorIncrement);
    CEditNumber(CView& parent, CJorvane& layout);
    ~CEditNumber() override;

    virtual CNumber GetValue();
    /// What the text says, whatever the limits.
    virtual CNumber RawValue();
    virtual CNumber GetMinimum() const { return fMinimum; }
    virtual CNumber GetMaximum() const { return fMaximum; }
    // Setting tells nobody.
    virtual void SetValue(CNumber value);
    virtual void SetMinimum(CNumber minimum);
    virtual void SetMaximum(CNumber maximum);
    virtual void SetLimits(CNumber minimum, CNumber maximum);
    virtual void SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum);
    virtual bool GetMixed() const { return fIsMixed; }
    virtual void SetMixed(bool mixed);
    bool IsValueInRange();

    virtual void SetDecimalFormat(bool on);
    virtual void SetFixedDecimal(bool on);
    virtual void SetIntegerPad(bool on);
    virtual void SetShowPlus(bool on);
    virtual void SetFormatDigits(int32_t digits);
    virtual CString ConvertValToStr(CNumber value) const;
    virtual CNumber ConvertStrToVal(const CString& text) const;
    virtual void SetValToStr(ValToStr convert, void* data);
    void ClearValToStr() { SetValToStr(nullptr, nullptr); }
    virtual void SetStrToVal(StrToVal convert, void* data);
    void ClearStrToVal() { SetStrToVal(nullptr, nullptr); }

    virtual void SetMinorInc(CNumber increment) { fMinorIncrement = increment; }
    virtual void SetMajorInc(CNumber increment) { fMajorIncrement = increment; }
    virtual CNumber IncrementValue(CNumber value, CNumber step) const;
    virtual void Increment(CNumber step);
    virtual void Decrement(CNumber step);
    /// `action` is that of the message which each step sends.
    virtual void ScrubEdit(const CMouseState& state, int32_t dx, int32_t action, bool focus);

    bool CanScrub() const override;
    void Scrub(const CMouseState& state, int32_t dx, int32_t action) override;
    void Click(const CMouseClick& click) override;
    void BullseyeSelect() override;
    bool ConfirmSurrender(bool force) override;

protected:
    void Changed() override;
    bool Entered() override;
    bool IsValidKey(const CKeyboardMessage& key) const override;
    bool PreprocessKey(const CKeyboardMessage& key, bool& pass) override;
    /// Answers whether the user was told.
    virtual bool AlertOutOfRange();

private:
    CNumber fValue;
    CNumber fMinimum = std::numeric_limits<int32_t>::min();
    CNumber fMaximum = std::numeric_limits<int32_t>::max();
    CNumber fMinorIncrement = 1;
    CNumber fMajorIncrement = 10;
    CNumber fFirstValue;
    CNumberFormat fFormat;
    ValToStr fValToStr = nullptr;
    void* fValToStrData = nullptr;
    StrToVal fStrToVal = nullptr;
    void* fStrToValData = nullptr;
    bool fIsMixed = false;
};

} // namespace Teskar
