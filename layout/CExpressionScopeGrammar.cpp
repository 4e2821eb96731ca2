/*
 * Reads expressions and statements by recursive descent and evaluates them while parsing. The
 * public functions set what is allowed, start a CReading and call the outermost reader. Each
 * reader opens a CUnit, so an alternative that fails puts the cursor back for the next one, though
 * its output may have been overwritten. Precedence comes from the order of calls, from
 * IsBooleanExpression down to IsFactor, which goes back up for brackets. Names are looked up in
 * the scope, and kUndefinedLong stands for a value that can't be computed.
 */
#include "foundation/CTemporaryValue.h"
#include "layout/CExpressionScope.h"
#include "layout/CWrapLong.h"

#include <algorithm>
#include <climits>
#include <cstring>
#include <stdexcept>
#include <string>
#include <vector>

namespace Teskar {

namespace {

constexpr const char* kNotRead = "Warning! (static_cast<long>(paramErr) == static_cast<long>(noErr))";

// Line breaks are space too, so a statement can run over several lines.
bool IsSpace(char c)
{
    return c == ' ' || ('\t' <= c && c <= '\r');
}

bool IsDigit(char c)
{
    return '0' <= c && c <= '9';
}

bool IsNameStart(char c)
{
    return ('A' <= c && c <= 'Z') || ('a' <= c && c <= 'z') || c == '_';
}

bool IsDefined(long a, long b)
{
    return a != kUndefinedLong && b != kUndefinedLong;
}

// An undefined operand makes the result undefined, so one unknown name carries through a whole
// sum. Dividing by zero gives the same, as does LONG_MIN / -1, whose result doesn't fit into a
// long. Division truncates: 7 / 2 is 3.
long Calculate(long a, char op, long b)
{
    if (!IsDefined(a, b))
        return kUndefinedLong;
    switch (op) {
    case '+':
        return (CWrapLong(a) + b).Value();
    case '-':
        return (CWrapLong(a) - b).Value();
    case '*':
        return (CWrapLong(a) * b).Value();
    }
    if (b == 0 || (a == LONG_MIN && b == -1))
        return kUndefinedLong;
    return op == '/' ? a / b : a % b;
}

/// Reads operands separated by operators, and combines them from left to right. The operator's reader returns
/// whether there is one; `combine` receives the result so far and the next operand.
template <typename Operand, typename Operator, typename Combine>
bool ReadChain(const char*& cursor, long& value, Operand isOperand, Operator isOperator, Combine combine)
{
    if (!isOperand(cursor, value))
        return false;
    long operand = 0;
    // The cursor moves only once an operator and its operand have both been read; in "1 +", the
    // plus stays unread for the caller to reject. For "10 - 3 - 2", the value goes from 10 to 7 to
    // 5.
    for (const char* next = cursor; isOperator(next) && isOperand(next, operand); cursor = next)
        value = combine(value, operand);
    return true;
}

} // namespace

const char* CExpressionScope::SkipSpace(const char* cursor)
{
    while (IsSpace(*cursor))
        ++cursor;
    return cursor;
}

// Compares characters, not words: "min" also matches the start of "minimum". Readers of functions
// therefore ask for the bracket next, and their CUnit takes the match back if it is missing.
bool CExpressionScope::MatchString(const char*& cursor, const char* literal) const
{
    const char* const begin = SkipSpace(cursor);
    const size_t length = std::strlen(literal);
    if (std::strncmp(begin, literal, length) != 0)
        return false;
    cursor = begin + length;
    CallObserverForUnit(kUnit_Literal, begin, cursor);
    return true;
}

void CExpressionScope::CallObserverForUnit(
    KivExpressionUnitType unit, const char* begin, const char* end) const
{
    // For an empty unit, skipping the space before it can lead past its end.
    if (fObserver)
        fObserver->ObserveUnit(unit, std::min(SkipSpace(begin), end), end);
}

// Whole texts

long CExpressionScope::EvaluateExpression(const char* text)
{
    // Keeps "!" and comparisons in brackets out of plain numbers. The flag stays set after the
    // call, so the other entries that depend on it set it anew.
    fAllowBoolean = false;
    if (!*text)
        return 0;
    const CReading reading(*this, text);
    long value = kUndefinedLong;
    // An expression that parses but has no value, such as an unknown name, is an error here.
    if (!IsSimpleExpression(text, value) || *SkipSpace(text) || value == kUndefinedLong)
        throw std::logic_error(kNotRead);
    return value;
}

bool CExpressionScope::EvaluateBooleanExpression(const char* text)
{
    fAllowBoolean = fAllowIn = true;
    const CReading reading(*this, text);
    long value = 0;
    // An undefined value isn't zero, so it has to be ruled out separately.
    return IsBooleanExpression(text, value) && value != 0 && value != kUndefinedLong;
}

bool CExpressionScope::IsValidBooleanExpression(const char* text)
{
    fAllowBoolean = fAllowIn = true;
    const CReading reading(*this, text);
    // The observer needs the start of the text, hence the separate cursor. The expression is
    // evaluated although its value is dropped, so client functions in it are called.
    const char* cursor = text;
    long value = 0;
    if (*text && (!IsBooleanExpression(cursor, value) || *SkipSpace(cursor)))
        return false;
    CallObserverForUnit(kUnit_BooleanText, text, cursor);
    return true;
}

void CExpressionScope::EvaluateStatements(const char* text)
{
    fAllowBoolean = false;
    const CReading reading(*this, text);
    if (*text && (!IsStatementSequence(text) || *SkipSpace(text)))
        throw std::logic_error(kNotRead);
}

// The value may already be written when trailing text makes this throw.
void CExpressionScope::EvaluateStringExpression(const char* text, const char** value)
{
    const CReading reading(*this, text);
    if (!IsStringExpression(text, *value) || *SkipSpace(text))
        throw std::logic_error(kNotRead);
}

// Words

bool CExpressionScope::IsIdent(const char*& cursor, std::string_view& name) const
{
    CUnit unit(*this, cursor);
    const char* const begin = SkipSpace(cursor);
    if (!IsNameStart(*begin))
        return false;
    cursor = begin;
    while (IsNameStart(*cursor) || IsDigit(*cursor))
        ++cursor;
    // A slice of the text without a terminator; whoever keeps the name has to copy it.
    name = { begin, size_t(cursor - begin) };
    return unit.Accept(kUnit_Identifier);
}

bool CExpressionScope::IsOrdinal(const char*& cursor, long& value) const
{
    CUnit unit(*this, cursor);
    const char* next = SkipSpace(cursor);
    if (!IsDigit(*next))
        return false;
    value = 0;
    // Once the number is too large it stays undefined, whatever digits follow, but they are all
    // read so that the cursor ends after them.
    for (bool overflows = false; IsDigit(*next); ++next) {
        overflows = overflows || __builtin_mul_overflow(value, 10L, &value)
            || __builtin_add_overflow(value, long(*next - '0'), &value);
        if (overflows)
            value = kUndefinedLong;
    }
    cursor = next;
    return unit.Accept(kUnit_Ordinal);
}

bool CExpressionScope::IsQuotedString(const char*& cursor, std::string_view& text) const
{
    CUnit unit(*this, cursor);
    if (!MatchString(cursor, "'"))
        return false;
    // There is no escape: the next quote ends the text, even on a later line.
    const char* const end = std::strchr(cursor, '\'');
    if (!end)
        return false;
    text = { cursor, size_t(end - cursor) };
    cursor = end + 1;
    return unit.Accept(kUnit_QuotedString);
}

bool CExpressionScope::IsUnaryOperator(const char*& cursor, UnaryOp& op) const
{
    CUnit unit(*this, cursor);
    if (MatchString(cursor, "+")) {
        op = UnaryOp::Plus;
        return unit.Accept(kUnit_Plus);
    }
    if (MatchString(cursor, "-")) {
        op = UnaryOp::Minus;
        return unit.Accept(kUnit_Minus);
    }
    if (fAllowBoolean && MatchString(cursor, "!")) {
        op = UnaryOp::Not;
        return unit.Accept(kUnit_Not);
    }
    return false;
}

bool CExpressionScope::IsAddOperator(const char*& cursor, char& op) const
{
    CUnit unit(*this, cursor);
    if (!MatchString(cursor, "+") && !MatchString(cursor, "-"))
        return false;
    // The operators are one character long, so the character before the cursor is the one just
    // matched.
    op = cursor[-1];
    return unit.Accept(op == '+' ? kUnit_Add : kUnit_Subtract);
}

bool CExpressionScope::IsMulOperator(const char*& cursor, char& op) const
{
    CUnit unit(*this, cursor);
    if (!MatchString(cursor, "*") && !MatchString(cursor, "/") && !MatchString(cursor, "%"))
        return false;
    op = cursor[-1];
    return unit.Accept(op == '*' ? kUnit_Multiply : op == '/' ? kUnit_Divide : kUnit_Remainder);
}

bool CExpressionScope::IsEqualityOperator(const char*& cursor, RelationOp& op) const
{
    CUnit unit(*this, cursor);
    if (MatchString(cursor, "==")) {
        op = RelationOp::Equal;
        return unit.Accept(kUnit_Equal);
    }
    if (MatchString(cursor, "!=")) {
        op = RelationOp::NotEqual;
        return unit.Accept(kUnit_NotEqual);
    }
    return false;
}

bool CExpressionScope::IsRelationOperator(const char*& cursor, RelationOp& op) const
{
    // Longer ones first, since shorter ones are prefixes of them.
    static constexpr struct {
        const char* text;
        RelationOp op;
        KivExpressionUnitType unit;
    } kOperators[] = {
        { "<=", RelationOp::LessOrEqual, kUnit_LessOrEqual },
        { "<", RelationOp::Less, kUnit_Less },
        { ">=", RelationOp::GreaterOrEqual, kUnit_GreaterOrEqual },
        { ">", RelationOp::Greater, kUnit_Greater },
    };
    CUnit unit(*this, cursor);
    for (const auto& candidate : kOperators) {
        if (MatchString(cursor, candidate.text)) {
            op = candidate.op;
            return unit.Accept(candidate.unit);
        }
    }
    return false;
}

// Expressions

bool CExpressionScope::IsFactor(const char*& cursor, long& value)
{
    // Counted here because every recursion of the grammar passes through a factor.
    const CNesting nesting(*this);
    CUnit unit(*this, cursor);
    if (UnaryOp op; IsUnaryOperator(cursor, op)) {
        // The operand is a factor again, so signs can be repeated and bind tighter than "*": -2 *
        // 3 is read as (-2) * 3.
        if (!IsFactor(cursor, value))
            return false;
        if (op == UnaryOp::Minus)
            value = (-CWrapLong(value)).Value();
        else if (op == UnaryOp::Not)
            value = value == 0;
        return unit.Accept(kUnit_UnaryFactor);
    }
    // Functions come before names, since IsIdent would take the "min" of "min(1, 2)" for a
    // variable and leave the bracket unread.
    if (IsOrdinal(cursor, value) || IsIntrinsic(cursor, value))
        return unit.Accept(kUnit_ValueFactor);
    if (std::string_view name; IsIdent(cursor, name)) {
        // An unknown name is no error at this point; it makes the value undefined and leaves the
        // decision to the caller. So does a variable that has only a text.
        const Variable* variable = FindAnyVariable(name.data(), name.size());
        value = variable ? variable->value : kUndefinedLong;
        return unit.Accept(kUnit_IdentifierFactor);
    }
    return MatchString(cursor, "(")
        && (fAllowBoolean ? IsBooleanExpression(cursor, value) : IsSimpleExpression(cursor, value))
        && MatchString(cursor, ")") && unit.Accept(kUnit_BracketFactor);
}

bool CExpressionScope::IsTerm(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    // Written by the operator's reader and used after the operand has been read. Terms inside that
    // operand have their own.
    char op = 0;
    return ReadChain(
               cursor, value, [this](const char*& at, long& operand) { return IsFactor(at, operand); },
               [&](const char*& at) { return IsMulOperator(at, op); },
               [&](long a, long b) { return Calculate(a, op, b); })
        && unit.Accept(kUnit_Term);
}

// Taking whole terms as operands gives "*" its precedence: 2 + 3 * 4 adds 2 and 12.
bool CExpressionScope::IsSimpleExpression(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    char op = 0;
    return ReadChain(
               cursor, value, [this](const char*& at, long& operand) { return IsTerm(at, operand); },
               [&](const char*& at) { return IsAddOperator(at, op); },
               [&](long a, long b) { return Calculate(a, op, b); })
        && unit.Accept(kUnit_SimpleExpression);
}

// Takes one operator at most, so in "a == b == c" the second one stays unread.
bool CExpressionScope::IsEquality(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    if (!IsSimpleExpression(cursor, value))
        return false;
    const char* next = cursor;
    RelationOp op;
    long other = 0;
    if (IsEqualityOperator(next, op) && IsSimpleExpression(next, other)) {
        // With an undefined side, both "==" and "!=" give 0.
        value = IsDefined(value, other) && (value == other) == (op == RelationOp::Equal);
        cursor = next;
    }
    return unit.Accept(kUnit_Equality);
}

// Unlike in C, equality binds tighter: 1 < 2 == 1 compares 1 with the 0 from 2 == 1 and gives 0,
// where C gives 1.
bool CExpressionScope::IsRelation(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    if (!IsEquality(cursor, value))
        return false;
    const char* next = cursor;
    RelationOp op;
    long other = 0;
    if (IsRelationOperator(next, op) && IsEquality(next, other)) {
        const bool holds = op == RelationOp::Less ? value < other
            : op == RelationOp::LessOrEqual       ? value <= other
            : op == RelationOp::Greater           ? value > other
                                                  : value >= other;
        value = IsDefined(value, other) && holds;
        cursor = next;
    }
    return unit.Accept(kUnit_Relation);
}

bool CExpressionScope::IsConjunction(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    // The right side is evaluated, and functions in it are called, even if the left one is 0. A
    // single relation passes through unchanged, so 5 stays 5, while 5 && 2 gives 1.
    return ReadChain(
               cursor, value, [this](const char*& at, long& operand) { return IsRelation(at, operand); },
               [this](const char*& at) { return MatchString(at, "&&"); },
               [](long a, long b) { return long(IsDefined(a, b) && a && b); })
        && unit.Accept(kUnit_Conjunction);
}

bool CExpressionScope::IsBooleanExpression(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    // An undefined operand affects just its own step: with x undefined, 1 || x gives 0, yet 1 || x
    // || 1 gives 1.
    return ReadChain(
               cursor, value, [this](const char*& at, long& operand) { return IsConjunction(at, operand); },
               [this](const char*& at) { return MatchString(at, "||"); },
               [](long a, long b) { return long(IsDefined(a, b) && (a || b)); })
        && unit.Accept(kUnit_BooleanExpression);
}

// Functions

bool CExpressionScope::IsIntrinsic(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    // The built-in functions go first, so a client function called "min" is reached only with
    // arguments that the built-in one can't read, such as min(a: 1).
    return (IsLimitFunction(cursor, value) || IsDimFunction(cursor, value) || IsInFunction(cursor, value)
               || IsNamedParameterFunction(cursor, value))
        && unit.Accept(kUnit_Intrinsic);
}

bool CExpressionScope::IsLimitFunction(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    const bool smallest = MatchString(cursor, "min");
    if ((!smallest && !MatchString(cursor, "max")) || !MatchString(cursor, "(")
        || !IsSimpleExpression(cursor, value) || !MatchString(cursor, ","))
        return false;
    // The comma after the first number is required, so there are at least two. For min(4, 9, 2),
    // the value goes from 4 to 4 to 2.
    do {
        long other = 0;
        if (!IsSimpleExpression(cursor, other))
            return false;
        value = smallest ? std::min(value, other) : std::max(value, other);
    } while (MatchString(cursor, ","));
    return MatchString(cursor, ")") && unit.Accept(kUnit_Limit);
}

bool CExpressionScope::IsDimFunction(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    long from = 0;
    long to = 0;
    if (!MatchString(cursor, "dim") || !MatchString(cursor, "(") || !IsSimpleExpression(cursor, from)
        || !MatchString(cursor, ",") || !IsSimpleExpression(cursor, to) || !MatchString(cursor, ")"))
        return false;
    value = to > from ? (CWrapLong(to) - from).Value() : 0;
    return unit.Accept(kUnit_Dim);
}

bool CExpressionScope::IsInFunction(const char*& cursor, long& value)
{
    // The members are bits of a 32-bit set. Shifting by a negative number or by 32 and more is
    // undefined, so such numbers are left out and never found.
    const auto isMember = [](long number) { return 0 <= number && number < 32; };
    CUnit unit(*this, cursor);
    long sought = 0;
    if (!fAllowIn || !MatchString(cursor, "in") || !MatchString(cursor, "(")
        || !IsSimpleExpression(cursor, sought))
        return false;
    uint32_t set = 0;
    while (MatchString(cursor, ",")) {
        long member = 0;
        if (!IsSimpleExpression(cursor, member))
            return false;
        if (isMember(member))
            set |= 1u << member;
    }
    if (!MatchString(cursor, ")"))
        return false;
    // For in(3, 1, 3), the set is 2 + 8 = 10, and 10 >> 3 & 1 gives 1.
    value = isMember(sought) && set >> sought & 1;
    return unit.Accept(kUnit_In);
}

bool CExpressionScope::IsNamedParameterFunction(const char*& cursor, long& value)
{
    CUnit unit(*this, cursor);
    std::string_view name;
    if (!fClientFunctions || !IsIdent(cursor, name) || !MatchString(cursor, "("))
        return false;
    // As a child of this scope, it lets the arguments use the caller's variables while their own
    // names stay out of the caller. It shares the current run, and its strings go away with it
    // after the call.
    CExpressionScope arguments(this, fClientFunctions, nullptr, fObserver);
    // The result doesn't matter: without parameters the bracket follows at once, and after a
    // faulty one it is missing.
    arguments.IsNamedParameterList(cursor);
    if (!MatchString(cursor, ")"))
        return false;

    // Set after the arguments have been read, because these can contain calls of their own.
    const CTemporaryValue call(sCurrentNamedParameterFunctionScope, this);
    // The call happens as soon as the bracket is closed, even if the text turns out to be invalid
    // later.
    value = fClientFunctions->CallFunction(std::string(name).c_str(), &arguments);
    return unit.Accept(kUnit_NamedParameterFunction);
}

// Statements

bool CExpressionScope::IsRhs(const char*& cursor, Variable& value, const char* terminators)
{
    CUnit unit(*this, cursor);
    std::string_view text;
    const char* next = cursor;
    // Copies a variable with both its number and its text, which an expression would lose. In "a +
    // 1" no terminator follows the name, so it is left to the expression. The zero is tested first
    // because strchr also finds the end of the terminators.
    if (IsIdent(next, text) && *SkipSpace(next) && std::strchr(terminators, *SkipSpace(next))) {
        // When the text is only parsed, an unknown name is accepted and the value stays as the
        // caller passed it.
        if (const Variable* variable = FindAnyVariable(text.data(), text.size()))
            value = *variable;
        else if (!fObserver || fObserver->IsEvaluating())
            throw CLayoutError("Warning! (variable != NULL)", "Nothing is called " + std::string(text));
        cursor = next;
        return unit.Accept(kUnit_RhsIdentifier);
    }
    if (IsQuotedString(cursor, text)) {
        value.string = fStringScope->AddString(text.data(), text.size());
        value.value = text.size() == 4 ? long(FourByteCode(value.string)) : kUndefinedLong;
        return unit.Accept(kUnit_RhsQuotedString);
    }
    value.string = "";
    return IsSimpleExpression(cursor, value.value) && unit.Accept(kUnit_RhsExpression);
}

bool CExpressionScope::IsNamedParameter(const char*& cursor)
{
    CUnit unit(*this, cursor);
    std::string_view name;
    Variable value;
    if (!IsIdent(cursor, name) || !MatchString(cursor, ":") || !IsRhs(cursor, value, ",)"))
        return false;
    // Set once the value has been read, so f(a: a) passes on the caller's variable. Later
    // parameters see earlier ones: in f(a: 1, b: a), b is 1.
    SetVariable(name.data(), name.size(), value);
    return unit.Accept(kUnit_NamedParameter);
}

bool CExpressionScope::IsNamedParameterList(const char*& cursor)
{
    CUnit unit(*this, cursor);
    if (!IsNamedParameter(cursor))
        return false;
    // A comma without a parameter after it stays unread, so the caller doesn't find its bracket.
    for (const char* next = cursor; MatchString(next, ",") && IsNamedParameter(next);)
        cursor = next;
    return unit.Accept(kUnit_NamedParameterList);
}

bool CExpressionScope::IsAssignment(const char*& cursor)
{
    CUnit unit(*this, cursor);
    std::string_view name;
    Variable value;
    if (!IsIdent(cursor, name) || !MatchString(cursor, "=") || !IsRhs(cursor, value, ";")
        || !MatchString(cursor, ";"))
        return false;
    // Nothing is set until the semicolon has been read. In "x = x + 1;" the old value can come
    // from a parent, while the new one goes to this scope.
    SetVariable(name.data(), name.size(), value);
    return unit.Accept(kUnit_Assignment);
}

bool CExpressionScope::IsStepAssign(const char*& cursor)
{
    CUnit unit(*this, cursor);
    long value = 0;
    long increment = 0;
    if (!MatchString(cursor, "step") || !MatchString(cursor, "(") || !IsSimpleExpression(cursor, value)
        || !MatchString(cursor, ",") || !IsSimpleExpression(cursor, increment) || !MatchString(cursor, ","))
        return false;
    // step(10, 5, &a, &b, &c); sets a to 10, b to 15 and c to 20. Variables are set while reading,
    // so those before an error keep their new values.
    do {
        std::string_view name;
        if (!MatchString(cursor, "&") || !IsIdent(cursor, name))
            return false;
        SetVariable(name.data(), name.size(), value);
        value = (CWrapLong(value) + increment).Value();
    } while (MatchString(cursor, ","));
    return MatchString(cursor, ")") && MatchString(cursor, ";") && unit.Accept(kUnit_Step);
}

bool CExpressionScope::IsAlignCenters(const char*& cursor)
{
    CUnit unit(*this, cursor);
    long origin = 0;
    if (!MatchString(cursor, "align_centers") || !MatchString(cursor, "(")
        || !IsSimpleExpression(cursor, origin))
        return false;
    std::vector<long> sizes;
    long size = 0;
    // The comma before the first "&" looks like the start of one more size. Reading ahead leaves
    // the cursor before it, since the loop over the variables asks for it again.
    for (const char* next = cursor; MatchString(next, ",") && IsSimpleExpression(next, size); cursor = next)
        sizes.push_back(size);
    if (sizes.empty())
        return false;
    const long largest = std::max(0L, *std::max_element(sizes.begin(), sizes.end()));
    // Takes exactly one variable per size; a further one fails at the closing bracket.
    // align_centers(10, 20, 8, &a, &b); sets a to 10 + 0 / 2 = 10 and b to 10 + 12 / 2 = 16.
    for (const long each : sizes) {
        std::string_view name;
        if (!MatchString(cursor, ",") || !MatchString(cursor, "&") || !IsIdent(cursor, name))
            return false;
        SetVariable(name.data(), name.size(), (origin + (CWrapLong(largest) - each).Half()).Value());
    }
    return MatchString(cursor, ")") && MatchString(cursor, ";") && unit.Accept(kUnit_AlignCenters);
}

bool CExpressionScope::IsProcedureCall(const char*& cursor)
{
    CUnit unit(*this, cursor);
    return (IsStepAssign(cursor) || IsAlignCenters(cursor)) && unit.Accept(kUnit_ProcedureCall);
}

bool CExpressionScope::IsStatement(const char*& cursor)
{
    CUnit unit(*this, cursor);
    // Procedures go first but need their bracket, so "step = 3;" still works as an assignment.
    return (IsProcedureCall(cursor) || IsAssignment(cursor)) && unit.Accept(kUnit_Statement);
}

bool CExpressionScope::IsStatementSequence(const char*& cursor)
{
    CUnit unit(*this, cursor);
    if (!IsStatement(cursor))
        return false;
    // Ends at the first text that isn't a statement and still succeeds; the caller checks what is
    // left. The loop ends because a statement takes up at least its semicolon.
    while (IsStatement(cursor)) { }
    return unit.Accept(kUnit_StatementSequence);
}

bool CExpressionScope::IsStringExpression(const char*& cursor, const char*& value)
{
    CUnit unit(*this, cursor);
    std::string_view text;
    if (!*SkipSpace(cursor)) {
        value = "";
        return unit.Accept(kUnit_StringFromQuotation);
    }
    if (IsIdent(cursor, text)) {
        // A variable that is only a number gives the empty text.
        if (const Variable* variable = FindAnyVariable(text.data(), text.size())) {
            value = variable->string;
            return unit.Accept(kUnit_StringFromVariable);
        }
        // An unknown name stands for itself, so a single word needs no quotes. It is copied
        // because the slice has no terminator.
        value = fStringScope->AddString(text.data(), text.size());
        return unit.Accept(kUnit_StringFromIdentifier);
    }
    if (!IsQuotedString(cursor, text))
        return false;
    value = fStringScope->AddString(text.data(), text.size());
    return unit.Accept(kUnit_StringFromQuotation);
}

} // namespace Teskar
