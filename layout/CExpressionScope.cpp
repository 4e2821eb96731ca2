/*
 * Stores the variables of layout texts and tracks the state of a reading for the grammar's
 * readers. Lookups go from the scope up through its parents, while setting a variable touches this
 * scope alone. A CReading puts a CRun in place while a text is read, and a scope created meanwhile
 * takes over the pointer to it. CUnit and CNesting need that run: they record how far reading got
 * and how deep it is, and GetLine and GetUnread turn the furthest failure into a line number and
 * an excerpt.
 */
#include "layout/CExpressionScope.h"

#include <algorithm>
#include <cstring>
#include <stdexcept>

namespace Teskar {

namespace {

constexpr int32_t kMaximumNesting = 200;
/// In bytes
constexpr size_t kMaximumExcerptLength = 60;

int32_t Digit(char c)
{
    if ('0' <= c && c <= '9')
        return c - '0';
    if ('A' <= c && c <= 'Z')
        return c - 'A' + 10;
    if ('a' <= c && c <= 'z')
        return c - 'a' + 36;
    return c == '_' ? 62 : 0;
}

template <typename Value, typename Convert>
bool ReadVariable(const CExpressionScope& scope, const char* name, Value* value, Convert convert)
{
    if (!value)
        throw std::logic_error("Warning! (value != NULL)");
    const CExpressionScope::Variable* variable = scope.FindAnyVariable(name);
    if (variable)
        *value = convert(*variable);
    return variable != nullptr;
}

} // namespace

CExpressionScope* sCurrentNamedParameterFunctionScope = nullptr;

// Parent, functions, strings and observer are kept as plain pointers and must outlive the scope.
// The observer isn't inherited. The parent's run is copied as it is now, so a scope made before a
// reading starts takes no part in it.
CExpressionScope::CExpressionScope(const CExpressionScope* parent, CClientFunctions* functions,
    CStringScope* strings, CParseObserver* observer)
    : fStringScope(strings ? strings : &fOwnStrings)
    , fClientFunctions(!functions && parent ? parent->fClientFunctions : functions)
    , fObserver(observer)
    , fParent(parent)
    , fRun(parent ? parent->fRun : nullptr)
{
}

CExpressionScope::~CExpressionScope() = default;

std::unique_ptr<CExpressionScope> CExpressionScope::Make(const CExpressionScope* parent,
    CClientFunctions* functions, CStringScope* strings, CParseObserver* observer)
{
    return std::make_unique<CExpressionScope>(parent, functions, strings, observer);
}

// Reads the name as a number in base 63. For "in", 44 * 63 + 49 = 2821, which leaves 27 after
// dividing by 127. Long names wrap around in 64 bits, but equal names still get equal buckets.
uint32_t CExpressionScope::HashIdentifier(const char* name, size_t length)
{
    uint64_t hash = 0;
    for (size_t i = 0; i < length; ++i)
        hash = hash * 63 + uint64_t(Digit(name[i]));
    return uint32_t(hash % kBucketCount);
}

uint32_t CExpressionScope::FourByteCode(const char* text)
{
    const auto* bytes = reinterpret_cast<const uint8_t*>(text);
    return uint32_t(bytes[0]) << 24 | uint32_t(bytes[1]) << 16 | uint32_t(bytes[2]) << 8 | bytes[3];
}

// The other name can be a slice without a terminator. The last test rejects longer names:
// "margin_top" matches the six characters of "margin" but goes on after them.
bool CExpressionScope::EqualIdent(const char* name, const char* other, size_t otherLength)
{
    return std::strncmp(name, other, otherLength) == 0 && name[otherLength] == 0;
}

// The bucket must come from HashIdentifier for the same name, or an existing variable is missed.
const CExpressionScope::Variable* CExpressionScope::FindVariable(
    const char* name, size_t length, uint32_t bucket) const
{
    const Variable* variable = fBuckets[bucket];
    while (variable && !EqualIdent(variable->name, name, length))
        variable = variable->next;
    return variable;
}

const CExpressionScope::Variable* CExpressionScope::FindAnyVariable(const char* name, size_t length) const
{
    const uint32_t bucket = HashIdentifier(name, length);
    for (const CExpressionScope* scope = this; scope; scope = scope->fParent) {
        if (const Variable* variable = scope->FindVariable(name, length, bucket))
            return variable;
    }
    return nullptr;
}

const CExpressionScope::Variable* CExpressionScope::FindAnyVariable(const char* name) const
{
    return FindAnyVariable(name, std::strlen(name));
}

bool CExpressionScope::GetVariable(const char* name, const char** value) const
{
    return ReadVariable(*this, name, value, [](const Variable& variable) { return variable.string; });
}

bool CExpressionScope::GetVariable(const char* name, long* value) const
{
    return ReadVariable(*this, name, value, [](const Variable& variable) { return variable.value; });
}

bool CExpressionScope::GetVariable(const char* name, bool* value) const
{
    return ReadVariable(*this, name, value, [](const Variable& variable) { return variable.value != 0; });
}

// SetVariable with a text stores no number, so the code of "abcd", 0x61626364, is worked out here.
bool CExpressionScope::GetVariable(const char* name, unsigned long* value) const
{
    return ReadVariable(*this, name, value, [](const Variable& variable) {
        return variable.value == kUndefinedLong && std::strlen(variable.string) == 4
            ? FourByteCode(variable.string)
            : static_cast<unsigned long>(variable.value);
    });
}

bool CExpressionScope::GetNumber(const char* name, long* value) const
{
    const Variable* const variable = FindAnyVariable(name);
    const bool isNumber = variable && GetVariableDataType(*variable) == Kiv::kDataTypeLong;
    if (isNumber)
        *value = variable->value;
    return isNumber;
}

// The link and name in the given value are ignored. Number and text are both replaced, so setting
// one resets the other to its default.
CExpressionScope::Variable* CExpressionScope::SetVariable(
    const char* name, size_t length, const Variable& value)
{
    const uint32_t bucket = HashIdentifier(name, length);
    auto* variable = const_cast<Variable*>(FindVariable(name, length, bucket));
    if (!variable) {
        // The name can be a slice of the text being read, so the variable needs its own copy. The
        // list never moves its elements, which the bucket pointers depend on.
        const char* const ownName = fStringScope->AddString(name, length);
        variable = &fVariables.emplace_front(Variable{ fBuckets[bucket], ownName });
        fBuckets[bucket] = variable;
    }
    variable->value = value.value;
    variable->string = value.string;
    return variable;
}

void CExpressionScope::SetVariable(const char* name, size_t length, long value)
{
    SetVariable(name, length, Variable{ .value = value });
}

void CExpressionScope::SetVariable(const char* name, long value)
{
    SetVariable(name, std::strlen(name), value);
}

void CExpressionScope::SetVariable(const char* name, const char* value)
{
    const char* const ownValue = fStringScope->AddString(value, std::strlen(value));
    SetVariable(name, std::strlen(name), Variable{ .string = ownValue });
}

// The texts are copied too, because those stored here can go away with this scope.
void CExpressionScope::CopyVariables(CExpressionScope& to) const
{
    for (const Variable& variable : fVariables) {
        Variable copy{ .value = variable.value };
        if (*variable.string)
            copy.string = to.fStringScope->AddString(variable.string, std::strlen(variable.string));
        to.SetVariable(variable.name, std::strlen(variable.name), copy);
    }
}

// 12 is a number, 'abc' and '' are strings, and 'abcd' has no type because IsRhs gives it a number
// too.
Kiv::DataType CExpressionScope::GetVariableDataType(const Variable& variable)
{
    const bool hasNumber = variable.value != kUndefinedLong;
    const bool hasText = variable.string && *variable.string;
    if (hasNumber)
        return hasText ? Kiv::kDataTypeNone : Kiv::kDataTypeLong;
    return variable.string ? Kiv::kDataTypeString : Kiv::kDataTypeNone;
}

// The run is gone when the CReading ends, so this has to be asked before then.
int32_t CExpressionScope::GetLine() const
{
    return fRun ? LineOf(FirstUnread()) : 0;
}

int32_t CExpressionScope::LineOf(const char* word) const
{
    return 1 + int32_t(std::count(fRun->text, word, '\n'));
}

std::string_view CExpressionScope::GetUnread() const
{
    const char* const word = FirstUnread();
    return { word, std::min(std::strcspn(word, "\r\n"), kMaximumExcerptLength) };
}

// If only space follows the failure, stays at the failure itself; otherwise trailing blank lines
// would move the reported line down.
const char* CExpressionScope::FirstUnread() const
{
    const char* const end = fRun->text + fRun->innerMostBad;
    const char* const word = SkipSpace(end);
    return *word ? word : end;
}

// Remembers the outer run, so that readings can be nested.
CExpressionScope::CReading::CReading(CExpressionScope& scope, const char* text)
    : fScope(scope)
    , fRun{ text }
    , fOuter(scope.fRun)
{
    scope.fRun = &fRun;
}

CExpressionScope::CUnit::CUnit(const CExpressionScope& scope, const char*& cursor)
    : fScope(scope)
    , fCursor(cursor)
    , fStart(cursor)
{
}

// Records the position before the cursor goes back. In "min(1 2)", a comma is missing at offset 5;
// other attempts fail earlier, so the maximum stays 5 and GetUnread gives "2)". This also happens
// when an exception passes through.
CExpressionScope::CUnit::~CUnit()
{
    if (fAccepted)
        return;
    CRun& run = *fScope.fRun;
    run.innerMostBad = std::max(run.innerMostBad, size_t(fCursor - run.text));
    fCursor = fStart;
}

// Inner units are reported before outer ones, and stay reported if the outer one fails later.
bool CExpressionScope::CUnit::Accept(KivExpressionUnitType unit)
{
    fScope.CallObserverForUnit(unit, fStart, fCursor);
    fAccepted = true;
    return true;
}

// Throwing before the increment keeps the count right, since the destructor doesn't run for an
// object whose constructor failed.
CExpressionScope::CNesting::CNesting(const CExpressionScope& scope)
    : fRun(*scope.fRun)
{
    if (fRun.nesting > kMaximumNesting)
        throw CLayoutError("Warning! (nesting <= kMaximumNesting)", "It is nested too deeply");
    ++fRun.nesting;
}

} // namespace Teskar
