#include "layout/CJorvane.h"

#include "foundation/text/NumberText.h"
#include "graphics/CIcon.h"
#include "graphics/CIconSet.h"
#include "layout/CExpressionScope.h"
#include "layout/CKivGenerator.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace Teskar {

namespace {

using Variable = CExpressionScope::Variable;

template <typename Word> void ReadInto(const Variable& variable, CFlags<Word>& value)
{
    value = Word(variable.value);
}

void ReadInto(const Variable& variable, uint32_t& value)
{
    value = uint32_t(variable.value);
}

void ReadInto(const Variable& variable, int32_t& value)
{
    value = int32_t(variable.value);
}

void ReadInto(const Variable& variable, bool& value)
{
    value = variable.value != 0;
}

void ReadInto(const Variable& variable, CString& value)
{
    value.AssignUTF8(variable.string);
}

/// Half the largest double, so that the length of a range doesn't overflow.
constexpr double kMaximumReal = std::numeric_limits<double>::max() / 2;

void ReadInto(const Variable& variable, double& value)
{
    if (*variable.string)
        value = StringToFloat(CString().AssignUTF8(variable.string));
    else
        value = variable.value == kUndefinedLong ? 0 : double(variable.value);
    value = std::isnan(value) ? 0 : std::clamp(value, -kMaximumReal, kMaximumReal);
}

void ReadInto(const Variable& variable, CNumber& value)
{
    double number = 0;
    ReadInto(variable, number);
    value = number;
}

void ReadInto(const Variable& variable, CIcon& value)
{
    if (*variable.string)
        value.SetPNGName(variable.string);
    else if (variable.value == kUndefinedLong)
        value.Clear();
    else
        value.SetPNGID(int16_t(variable.value));
}

void ReadInto(const Variable& variable, CIconSet& value)
{
    if (*variable.string)
        value.SetName(variable.string);
    else if (variable.value == kUndefinedLong)
        value.Clear();
    else
        value.SetID(int16_t(variable.value));
}

template <typename ID>
requires std::is_base_of_v<CObjID, ID>
void ReadInto(const Variable& variable, ID& value)
{
    if (*variable.string)
        value = ID(variable.string);
    else
        value = ID(variable.value == kUndefinedLong ? 0 : uint32_t(variable.value));
}

long Stored(uint32_t value)
{
    return value;
}

long Stored(int32_t value)
{
    return value;
}

long Stored(bool value)
{
    return value;
}

long Stored(CObjID value)
{
    return value.Value();
}

template <typename Word> long Stored(CFlags<Word> value)
{
    return value.Bits();
}

template <typename T> bool FindIn(const CExpressionScope* scope, const char* name, T& value)
{
    const Variable* const variable = scope ? scope->FindAnyVariable(name) : nullptr;
    if (!variable)
        return false;
    // A quoted size or count counts as missing; otherwise the character code of its letters would be used.
    constexpr bool isWhole = std::is_same_v<T, int32_t> || std::is_same_v<T, uint32_t>;
    if (isWhole && CExpressionScope::GetVariableDataType(*variable) != Kiv::kDataTypeLong)
        return false;
    ReadInto(*variable, value);
    return true;
}

template <typename T> T GetFrom(const CExpressionScope* scope, const char* name, T value)
{
    FindIn(scope, name, value);
    return value;
}

template <typename T> void SetIn(CExpressionScope* scope, const char* name, T value)
{
    if (scope)
        scope->SetVariable(name, Stored(value));
}

} // namespace

#define LAYOUT_VALUE(tag, type)                                                                              \
    bool CJorvane::Find_##tag(const char* name, type& value) const                                           \
    {                                                                                                        \
        return FindIn(fGenerator ? fGenerator->CurrentScope() : nullptr, name, value);                       \
    }                                                                                                        \
    type CJorvane::Get_##tag(const char* name, type value) const                                             \
    {                                                                                                        \
        return GetFrom(fGenerator ? fGenerator->CurrentScope() : nullptr, name, value);                      \
    }                                                                                                        \
    bool CJorvane::FindGlobal_##tag(const char* name, type& value) const                                     \
    {                                                                                                        \
        return FindIn(fGenerator ? fGenerator->GlobalScope() : nullptr, name, value);                        \
    }                                                                                                        \
    type CJorvane::GetGlobal_##tag(const char* name, type value) const                                       \
    {                                                                                                        \
        return GetFrom(fGenerator ? fGenerator->GlobalScope() : nullptr, name, value);                       \
    }
#define LAYOUT_VALUE_OR_EMPTY(tag, type)                                                                     \
    LAYOUT_VALUE(tag, type)                                                                                  \
    type CJorvane::Get_##tag(const char* name) const                                                         \
    {                                                                                                        \
        return Get_##tag(name, type());                                                                      \
    }                                                                                                        \
    type CJorvane::GetGlobal_##tag(const char* name) const                                                   \
    {                                                                                                        \
        return GetGlobal_##tag(name, type());                                                                \
    }
#define LAYOUT_VARIABLE(tag, type)                                                                           \
    LAYOUT_VALUE(tag, type)                                                                                  \
    void CJorvane::Set_##tag(const char* name, type value)                                                   \
    {                                                                                                        \
        SetIn(fGenerator ? fGenerator->ViewScope() : nullptr, name, value);                                  \
    }                                                                                                        \
    void CJorvane::SetGlobal_##tag(const char* name, type value)                                             \
    {                                                                                                        \
        SetIn(fGenerator ? fGenerator->GlobalScope() : nullptr, name, value);                                \
    }

#include "layout/LayoutValues.def"

EKivPlacement CJorvane::IntToPlacement(long value)
{
    return 0 <= value && value <= 2 ? EKivPlacement(value + 1) : EKivPlacement::None;
}

long CJorvane::PlacementToInt(EKivPlacement placement)
{
    return placement == EKivPlacement::Row ? 1 : placement == EKivPlacement::Offscreen ? 2 : 0;
}

EKivAlignment CJorvane::IntToAlignment(long value, bool)
{
    static constexpr EKivAlignment kAlignments[]
        = { EKivAlignment::None, EKivAlignment::Fill, EKivAlignment::Center, EKivAlignment::Proportional,
              EKivAlignment::LeftOrTop, EKivAlignment::RightOrBottom };
    return 0 <= value && value < long(std::size(kAlignments)) ? kAlignments[value] : EKivAlignment::None;
}

long CJorvane::AlignmentToInt(EKivAlignment alignment, bool horizontal)
{
    long value = long(EKivAlignment::Proportional);
    while (value > 0 && IntToAlignment(value, horizontal) != alignment)
        --value;
    return value;
}

} // namespace Teskar
