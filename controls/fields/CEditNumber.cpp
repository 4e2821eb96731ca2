/*
 * Implements a text field that edits a number between two limits. fValue is the last value
 * accepted, fShownValue is the number that the text was made from, and fIsTextNew tells whether
 * the text has changed since. SetValue() pins a number and writes its text, while Changed() only
 * reads what the user types and leaves the text alone. Entered() and ConfirmSurrender() put the
 * pinned number into the field and may show an alert. Arrow keys and scrubbing change the value in
 * steps. A mixed field keeps its number but shows no text.
 */
#include "controls/fields/CEditNumber.h"

#include "app/CKeyboardMessage.h"
#include "app/CProcess.h"
#include "app/CValueMessage.h"
#include "controls/alerts/CSystemAlert.h"
#include "foundation/text/NumberText.h"
#include "layout/CViewBuilder.h"
#include "layout/LayoutVariables.h"
#include "views/windows/CWindow.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <string_view>

namespace Teskar {

namespace {

const CPaneBuilder<CEditNumber> gEditNumberBuilder("CEditNumber");

// These limits apply only to layouts that don't give their own.
constexpr CNumber kMinimumNumber = std::numeric_limits<int32_t>::min();
constexpr CNumber kMaximumNumber = std::numeric_limits<int32_t>::max();

} // namespace

CEditNumber::CEditNumber(CView& parent, const CRectL& frame, const CRectL& whiteSpace,
    CFlags<uint32_t> options, CFlags<uint32_t> binding, CObjID id, CFlags<uint32_t> editOptions,
    const CFont& font, ETextAlign align, int32_t maximumCharacters, const CNumberFormat& format,
    CNumber value, CNumber minimum, CNumber maximum, CNumber minorIncrement, CNumber majorIncrement)
    : CEditString(parent, frame, whiteSpace, options, binding, id, editOptions.Bits() & ~kEdit_MultiLine,
        font, align, maximumCharacters)
    , fMinimum(minimum)
    , fMaximum(maximum)
    , fMinorIncrement(minorIncrement)
    , fMajorIncrement(majorIncrement)
    , fFormat(format)
{
    SetIgnoreInvalid(true);
    // SetValue() needs the limits and the format, so they have to be set before this.
    CEditNumber::SetValue(value);
}

CEditNumber::CEditNumber(CView& parent, CJorvane& layout)
    : CEditString(parent, layout, kEdit_MultiLine)
    , fMinimum(KivNumberMin(layout, kMinimumNumber))
    , fMaximum(KivNumberMax(layout, kMaximumNumber))
    , fMinorIncrement(KivMinorIncrement(layout, 1))
    , fMajorIncrement(KivMajorIncrement(layout))
    , fFormat{ KivNumberFormat(layout, {}), KivDecimalDigits(layout, 2) }
{
    SetIgnoreInvalid(true);
    CEditNumber::SetValue(KivNumberValue(layout, 0));
}

CEditNumber::~CEditNumber()
{
    DestructPane();
}

// The value

CNumber CEditNumber::RawValue()
{
    // Text that hasn't changed isn't parsed, because it may be less exact than the number behind
    // it. With two digits, 1.239 can show as 1.24 and still be read as 1.239.
    if (fIsMixed || !fIsTextNew)
        return fShownValue;
    const CString text = GetString();
    CNumber value;
    // The caller's converter goes first. If it returns false, the built-in conversion is used.
    if (!fStrToVal || !fStrToVal(*this, text, value, fStrToValData))
        value = ConvertStrToVal(text);
    // Text that isn't a number leaves the last accepted value in force.
    return std::isnan(value.Float()) ? fValue : value;
}

// Reading also stores the pinned value in fValue, but doesn't touch the text. With limits of 0 and
// 100, a typed 250 returns 100 while the field still shows 250. Code that needs the old value must
// copy fValue before this call.
CNumber CEditNumber::GetValue()
{
    fValue = CNumberFormat::Pin(RawValue(), fMinimum, fMaximum);
    return fValue;
}

bool CEditNumber::IsValueInRange()
{
    // This has to test the raw value, since GetValue() would already have pinned it.
    return fFormat.IsInRange(RawValue(), fMinimum, fMaximum);
}

void CEditNumber::SetValue(CNumber value)
{
    // ValueText() reads fShownValue, so the number is stored before the text is made.
    fShownValue = fValue = CNumberFormat::Pin(value, fMinimum, fMaximum);
    CEditString::SetString(ValueText());
    fIsTextNew = false;
}

CString CEditNumber::ValueText()
{
    CString text;
    if (!fIsMixed && (!fValToStr || !fValToStr(*this, text, fShownValue, fValToStrData)))
        text = ConvertValToStr(fShownValue);
    return text;
}

void CEditNumber::SetString(const CString& text, bool localise)
{
    // The comparison has to come before the base class replaces the text. Once set, the flag stays
    // set here even if the same text is set again.
    fIsTextNew = fIsTextNew || text != GetString();
    CEditString::SetString(text, localise);
}

void CEditNumber::SetMinimum(CNumber minimum)
{
    SetLimits(minimum, fMaximum);
}

void CEditNumber::SetMaximum(CNumber maximum)
{
    SetLimits(fMinimum, maximum);
}

void CEditNumber::SetLimits(CNumber minimum, CNumber maximum)
{
    // Unchanged limits return early, which leaves text that is being typed as it is.
    if (minimum != fMinimum || maximum != fMaximum)
        SetValueAndLimits(fValue, minimum, maximum);
}

void CEditNumber::SetValueAndLimits(CNumber value, CNumber minimum, CNumber maximum)
{
    // Both limits are stored before the value is pinned, so it's never checked against one old and
    // one new limit. Going from 0 to 100 to a range of 200 to 300 turns 50 into 200.
    fMinimum = minimum;
    fMaximum = maximum;
    SetValue(value);
}

void CEditNumber::SetMixed(bool mixed)
{
    if (mixed == fIsMixed)
        return;
    fIsMixed = mixed;
    // A mixed field gives the focus back to the window.
    if (mixed && IsBullseye() && GetWindow())
        GetWindow()->BecomeBullseye();
    SetTargeting(true, true, !mixed);
    // This rewrites the text for the new state: empty when mixed, and the kept number when not. It
    // relies on fIsMixed being set already.
    SetValue(fValue);
}

void CEditNumber::Unmix()
{
    if (!fIsMixed || !IsAble() || !IsActive())
        return;
    SetMixed(false);
    UpdateAll(ERepaint::Now);
    // The three values are equal because the number stays the same, and only the mixed state has
    // ended.
    if (ID() != kID_NULL)
        Report(kValue_Changed, fValue, fValue, fValue);
}

void CEditNumber::SetFormat(const CNumberFormat& format)
{
    if (format.options == fFormat.options && format.digits == fFormat.digits)
        return;
    // The value is read first, so that typed text isn't lost when the field is rewritten in the
    // new format.
    const CNumber value = GetValue();
    fFormat = format;
    SetValue(value);
}

void CEditNumber::SetFormatOption(ENumberFormat option, bool on)
{
    CNumberFormat format = fFormat;
    format.options.Set(option, on);
    SetFormat(format);
}

CNumber CEditNumber::ConvertStrToVal(const CString& text) const
{
    // Text without any digits, such as a pasted word, isn't a number. Empty text is 0.
    const std::u32string_view characters(text.AsUTF32());
    // RawValue() turns the NaN returned here into the last accepted value, so pasting "abc"
    // doesn't change the number.
    if (!characters.empty()
        && std::ranges::none_of(characters, [](char32_t each) { return DigitValue(each) >= 0; }))
        return std::numeric_limits<double>::quiet_NaN();
    return LocalizedStringToFloat(text);
}

void CEditNumber::SetValToStr(ValToStr convert, void* data)
{
    fValToStr = convert;
    fValToStrData = data;
}

void CEditNumber::SetStrToVal(StrToVal convert, void* data)
{
    fStrToVal = convert;
    fStrToValData = data;
}

// User input

void CEditNumber::Report(int32_t action, CNumber current, CNumber old, CNumber first)
{
    SendValue(CValMsg<CNumber>(this, ID(), action, current, old, first));
}

void CEditNumber::Increment(CNumber step)
{
    const CNumber old = fValue;
    const CNumber current = IncrementValue(old, step);
    // A step that leads nowhere sends no message.
    if (current == old)
        return;
    SetValue(current);
    if (IsVisible())
        UpdateContent();
    // SetValue() pins the number, so the report takes fValue and not the computed one.
    Report(kValue_Nudged, fValue, old, old);
}

void CEditNumber::Changed()
{
    // The field may still refuse the text that is being composed.
    if (IsComposing())
        return;
    // The texts are compared, as the user may have typed the shown text again. The exact number
    // behind it then counts once more.
    fIsTextNew = GetString() != ValueText();
    // GetValue() overwrites fValue, so the old value is saved first. The text isn't corrected yet:
    // with a minimum of 10, typing the 5 of 50 gives a value of 10 but leaves the 5 to be
    // continued.
    const CNumber old = fValue;
    const CNumber current = GetValue();
    if (current != old && !IsSilent() && ID() != kID_NULL)
        Report(kValue_Edited, current, old, old);
}

bool CEditNumber::Entered()
{
    // The range is tested before SetValue() pins the number, after which it would no longer show
    // that it was outside.
    const bool isInRange = IsValueInRange();
    SetValue(RawValue());
    // A nested call still pins the number and rewrites the text, but it shows no second alert and
    // sends no second report.
    if (IsEntering())
        return true;
    // The answer is false only if an alert was shown. A value that was corrected without one
    // counts as accepted.
    const bool answer = isInRange || !AlertOutOfRange();
    ReportEntry();
    return answer;
}

void CEditNumber::ReportEntry()
{
    const CEntering entering(*this);
    if (ID() != kID_NULL)
        Report(kValue_Entered, fValue, fValue, fValue);
}

bool CEditNumber::ConfirmSurrender(bool force)
{
    if (IsValueInRange())
        return true;
    SetValue(RawValue());
    // A forced surrender accepts the corrected value without an alert. Otherwise the field keeps
    // the focus only if the user was actually told about the correction.
    if (force || !AlertOutOfRange())
        return true;
    ReportEntry();
    TakeKeys();
    return false;
}

// Returns whether the alert was shown, which its callers use to decide if the entry is refused.
bool CEditNumber::AlertOutOfRange()
{
    if (HasOption(kEdit_NoRangeAlert) || !IsInFront())
        return false;
    CString message(
        "$$$/Teskar/Alert/OutOfRange/Message=A value between ^0 and ^1 is^rrequired. Closest value "
        "inserted.");
    message.ConvertZString().ReplaceHatParam(0, ConvertValToStr(fMinimum));
    message.ReplaceHatParam(1, ConvertValToStr(fMaximum));
    CString title;
    CProcess::Get()->GetProcessName(title);
    // The alert carries the name of the process, or a general title if that is empty.
    if (title.IsEmpty())
        title = "$$$/Teskar/Alert/OutOfRange/Title=Out of Range";
    const CEntering entering(*this);
    CSystemAlert::Run(EAlertStyle::OK, EAlertIcon::Stop, message, {}, title);
    return true;
}

void CEditNumber::Bullseye_Activate()
{
    CEditString::Bullseye_Activate();
    Unmix();
}

void CEditNumber::BullseyeSelect()
{
    // The pinned value replaces the text before it's selected, so the selection covers what the
    // field really holds.
    SetValue(GetValue());
    CEditString::BullseyeSelect();
}

void CEditNumber::Click(const CMouseClick&)
{
    Unmix();
}

bool CEditNumber::IsValidKey(const CKeyboardMessage& message) const
{
    const CKeyboardKey& key = message.Key();
    // The smaller and larger limit are worked out here, so the test also holds for limits given in
    // reverse order. With 0 and 100 a minus is refused, and with -50 and 0 it's accepted. This
    // checks single keys, and the range of the whole number is left to the other methods.
    return key.IsControlChar() || key.IsDigit() || key.IsArrowKey()
        || (key.IsDecimal() && fFormat.options.Has(kNumber_Decimal))
        || (key.IsPlusChar() && fFormat.options.Has(kNumber_ShowPlus) && std::max(fMinimum, fMaximum) >= 0)
        || (key.IsMinusChar() && std::min(fMinimum, fMaximum) < 0);
}

bool CEditNumber::PreprocessKey(const CKeyboardMessage& key, bool& pass)
{
    // Up and down arrows step the value and go no further, while other keys take the normal way
    // through the text field.
    if (!key.IsKeyDown() || !key.Key().IsVerticalArrowKey())
        return CEditString::PreprocessKey(key, pass);
    const CNumber step = key.Mods().Shift() ? fMajorIncrement : fMinorIncrement;
    if (key.Key().IsUpArrowKey())
        Increment(step);
    else
        Decrement(step);
    return true;
}

bool CEditNumber::CanScrub() const
{
    return IsVisible() && IsActive() && IsAble();
}

void CEditNumber::Scrub(const CMouseState& state, int32_t dx, int32_t action)
{
    ScrubEdit(state, dx, action, true);
}

void CEditNumber::ScrubEdit(const CMouseState& state, int32_t dx, int32_t action, bool focus)
{
    const auto report = [&](int32_t code, CNumber old) {
        SendValue(CValMsg<CNumber>(this, state.Mods(), state.When(), ID(), code, fValue, old, fFirstValue));
    };
    // Each action other than tracking or its end starts afresh from the current value. Tracking
    // and its end keep the value from the start of the drag, so that their messages can refer to
    // it.
    if (action != kValue_Tracking && action != kValue_TrackEnd)
        fFirstValue = fValue;
    // If the focus is refused, the value stays as it is and no message is sent.
    if (focus && CanBullseye() && !IsBullseye() && !BecomeBullseyeWithSelect(DoesSupressSurrenders()))
        return;
    if (action == kValue_TrackBegin) {
        report(action, fValue);
        return;
    }
    if (action == kValue_TrackEnd) {
        report(action, fFirstValue);
        // The change is reported once, after the end of the drag, and only if it had an effect.
        // Dragging from 10 to 15 and back to 10 sends just the end.
        if (fValue != fFirstValue)
            report(kValue_Changed, fFirstValue);
        return;
    }
    const CNumber old = fValue;
    const double step = (state.Mods().Shift() ? fMajorIncrement : fMinorIncrement).Float();
    // The distance scales the step: a dx of 3 with an increment of 0.5 asks for 1.5 more, and a
    // negative dx goes down.
    if (const CNumber current = IncrementValue(old, dx * step); current != old) {
        SetValue(current);
        if (IsVisible())
            UpdateContent();
    }
    // This is sent even if the value stayed the same, and old then equals fValue.
    report(action, old);
}

} // namespace Teskar
