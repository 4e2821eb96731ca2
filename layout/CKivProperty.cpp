/*
 * Keeps a variable property's value in step with its type: a text goes with the string type, a
 * number with either of the two long types. The getters and setters check the type before they
 * touch the value, so a mismatch throws and leaves the property as it was. The constructors depend
 * on the base class having set the type before `SetValue` runs. Copying goes another way and drops
 * a mismatched value instead of throwing.
 */
#include "layout/CKivProperty.h"

#include <stdexcept>

namespace Teskar {

namespace {

void CheckType(bool fits)
{
    if (!fits)
        throw std::invalid_argument("The value isn't of the property's type.");
}

} // namespace

CKivVariableProperty::CKivVariableProperty(const char* name, Kiv::DataType type, const std::string& enumName,
    const char* value, std::optional<bool> required, std::optional<bool> repeated)
    : CKivProperty(name, type, enumName)
    , fRequired(required)
    , fRepeated(repeated)
{
    SetValue(value);
}

CKivVariableProperty::CKivVariableProperty(const char* name, Kiv::DataType type, const std::string& enumName,
    long value, std::optional<bool> required, std::optional<bool> repeated)
    : CKivProperty(name, type, enumName)
    , fRequired(required)
    , fRepeated(repeated)
{
    SetValue(value);
}

CKivVariableProperty::CKivVariableProperty(const CKivVariableProperty& other)
    : CKivProperty(other)
    , fRequired(other.fRequired)
    , fRepeated(other.fRepeated)
{
    // A mismatch arises when the type is changed or removed after the value was set. An unset
    // value is tested like a text, which makes no difference, as the copy is unset either way.
    const bool fits = std::holds_alternative<long>(other.fValue) ? other.IsNumber()
                                                                 : other.IsOfType(Kiv::kDataTypeString);
    if (fits)
        fValue = other.fValue;
}

CKivVariableProperty& CKivVariableProperty::operator=(const CKivVariableProperty& other)
{
    if (this == &other)
        return *this;
    // The copy applies the constructor's check, and if it throws, this object is still unchanged.
    const CKivVariableProperty copy(other);
    CKivProperty::operator=(copy);
    fValue = copy.fValue;
    fRequired = copy.fRequired;
    fRepeated = copy.fRepeated;
    return *this;
}

const std::string* CKivVariableProperty::GetValueAsString() const
{
    CheckType(IsOfType(Kiv::kDataTypeString));
    // Null if no text is stored, even though the type fits.
    return std::get_if<std::string>(&fValue);
}

const long* CKivVariableProperty::GetValueAsLong() const
{
    CheckType(IsNumber());
    return std::get_if<long>(&fValue);
}

void CKivVariableProperty::SetValue(const char* value)
{
    CheckType(!GetDataType() || IsOfType(Kiv::kDataTypeString));
    fValue = std::string(value ? value : "");
}

void CKivVariableProperty::SetValue(long value)
{
    // Unlike a text, a number needs its type to be set first.
    CheckType(IsNumber());
    fValue = value;
}

} // namespace Teskar
