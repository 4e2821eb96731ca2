#pragma once

#include "layout/CStringScope.h"
#include "layout/KivDataType.h"

#include <array>
#include <cstdint>
#include <forward_list>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>

namespace Teskar {

class CExpressionScope;
class CKivFunctionProperty;
class CKivFunctionPropertyList;
class CKivVariablePropertyList;

/// Marks a variable or an intermediate value that isn't a number.
inline constexpr long kUndefinedLong = 0x80000000;

/// Functions provided by the program that runs a text. They are called with named parameters.
class CClientFunctions {
public:
    virtual ~CClientFunctions() = default;
    /// The arguments are the scope's variables.
    virtual long CallFunction(const char* name, CExpressionScope* arguments) = 0;
};

/// The scope from which a client function is being called, so that it can read the caller's variables.
extern CExpressionScope* sCurrentNamedParameterFunctionScope;

enum KivExpressionUnitType : int32_t {
    kUnit_BooleanText,
    kUnit_StatementSequence,
    kUnit_Statement,
    kUnit_ProcedureCall,
    kUnit_Step,
    kUnit_AlignCenters,
    kUnit_StringFromIdentifier,
    kUnit_StringFromVariable,
    kUnit_StringFromQuotation,
    kUnit_SimpleExpression,
    kUnit_BooleanExpression,
    kUnit_QuotedString,
    kUnit_Assignment,
    kUnit_RhsIdentifier,
    kUnit_RhsQuotedString,
    kUnit_RhsExpression,
    kUnit_Add,
    kUnit_Subtract,
    kUnit_Conjunction,
    kUnit_Relation,
    kUnit_Greater,
    kUnit_GreaterOrEqual,
    kUnit_Less,
    kUnit_LessOrEqual,
    kUnit_Equality,
    kUnit_Equal,
    kUnit_NotEqual,
    kUnit_Term,
    kUnit_Multiply,
    kUnit_Divide,
    kUnit_Remainder,
    kUnit_UnaryFactor,
    kUnit_ValueFactor,
    kUnit_IdentifierFactor,
    kUnit_BracketFactor,
    kUnit_Plus,
    kUnit_Minus,
    kUnit_Not,
    kUnit_Intrinsic,
    kUnit_NamedParameterFunction,
    kUnit_NamedParameter,
    kUnit_NamedParameterList,
    kUnit_Dim,
    kUnit_Limit,
    kUnit_In,
    kUnit_Identifier,
    kUnit_Ordinal,
    kUnit_Literal,
    kUnit_ViewText,
    kUnit_ViewStatementSequence,
    kUnit_ViewStatement,
    kUnit_ViewDefinition,
    kUnit_ViewClassDeclaration,
    kUnit_ViewStatementList,
};

/// Watches a text being read, for example for an editor.
class CParseObserver {
public:
    virtual ~CParseObserver() = default;
    virtual void ObserveUnit(KivExpressionUnitType unit, const char* begin, const char* end) = 0;
    /// Whether to evaluate the text, so that variables must exist where they are used. Otherwise it is only
    /// parsed.
    virtual bool IsEvaluating() = 0;
};

/// Explains to the author of a text what is wrong in it.
class CLayoutError : public std::logic_error {
public:
    CLayoutError(const char* condition, std::string reason)
        : std::logic_error(condition)
        , fReason(std::move(reason))
    {
    }

    const std::string& Reason() const { return fReason; }

private:
    std::string fReason;
};

/// The variables of a section of layout text, and the evaluator for the expressions and statements that read
/// and set them. Names that a scope doesn't define are looked up in its parents; assignments always go to the
/// scope itself. Invalid texts throw `std::logic_error`. Whatever they defined before the error stays
/// defined.
class CExpressionScope {
public:
    /// A variable holds a number, a text, or both: a quoted text of four bytes also has their character code
    /// as its number. Without a text, it has the empty one.
    struct Variable {
        Variable* next = nullptr;
        const char* name = nullptr;
        long value = kUndefinedLong;
        const char* string = "";
    };

    /// Each argument can be null. By default, the parent's functions are used and the scope stores its own
    /// strings.
    explicit CExpressionScope(const CExpressionScope* parent = nullptr, CClientFunctions* functions = nullptr,
        CStringScope* strings = nullptr, CParseObserver* observer = nullptr);
    CExpressionScope(const CExpressionScope&) = delete;
    CExpressionScope& operator=(const CExpressionScope&) = delete;
    virtual ~CExpressionScope();

    static std::unique_ptr<CExpressionScope> Make(const CExpressionScope* parent, CClientFunctions* functions,
        CStringScope* strings, CParseObserver* observer);
    /// Must be called after the constructor.
    void IExpressionScope() { }

    static uint32_t HashIdentifier(const char* name, size_t length);
    static bool EqualIdent(const char* name, const char* other, size_t otherLength);

    const CExpressionScope* Parent() const { return fParent; }
    const Variable* FindVariable(const char* name, size_t length, uint32_t bucket) const;
    const Variable* FindAnyVariable(const char* name, size_t length) const;
    const Variable* FindAnyVariable(const char* name) const;
    bool DefinedVariable(const char* name) const { return FindAnyVariable(name) != nullptr; }

    // Each returns whether the name is known; if not, the value is left unchanged.
    bool GetVariable(const char* name, const char** value) const;
    bool GetVariable(const char* name, long* value) const;
    bool GetVariable(const char* name, bool* value) const;
    /// A text of four bytes without a number is returned as their character code.
    bool GetVariable(const char* name, unsigned long* value) const;
    /// Texts count as unknown here, even if they have a character code.
    bool GetNumber(const char* name, long* value) const;

    /// Stores the number and text as they are; the text must outlive the scope.
    Variable* SetVariable(const char* name, size_t length, const Variable& value);
    void SetVariable(const char* name, size_t length, long value);
    void SetVariable(const char* name, long value);
    void SetVariable(const char* name, const char* value);

    /// Copies this scope's own variables, with their numbers and texts, to another one.
    void CopyVariables(CExpressionScope& to) const;

    /// A variable with both a number and a text has no type.
    static Kiv::DataType GetVariableDataType(const Variable& variable);
    CKivVariablePropertyList MakeVariableList() const;

    /// The line number of the first word that couldn't be parsed, or 0 if no text is being read.
    int32_t GetLine() const;

    long EvaluateExpression(const char* text);
    /// Returns false if the text can't be parsed. Anything after the expression is ignored.
    bool EvaluateBooleanExpression(const char* text);
    bool IsValidBooleanExpression(const char* text);
    void EvaluateStatements(const char* text);
    void EvaluateStringExpression(const char* text, const char** value);

    // The language's vocabulary, for tools that edit or check layout texts
    static const CKivVariablePropertyList& GetCommonParameterPropertyList(bool container);
    static const CKivVariablePropertyList& GetEnumValueListForBool();
    static const CKivVariablePropertyList& GetEnumValueListForFrame();
    static const CKivVariablePropertyList& GetEnumValueListForHorizontal();
    static const CKivVariablePropertyList& GetEnumValueListForPlacement();
    static const CKivVariablePropertyList& GetEnumValueListForVertical();
    static const CKivVariablePropertyList& GetEnumValueList(const char* name);
    static const CKivFunctionProperty& GetFunctionPropertyForAlignCenters();
    static const CKivFunctionProperty& GetFunctionPropertyForDim();
    static const CKivFunctionProperty& GetFunctionPropertyForIn();
    static const CKivFunctionProperty& GetFunctionPropertyForMax();
    static const CKivFunctionProperty& GetFunctionPropertyForMin();
    static const CKivFunctionProperty& GetFunctionPropertyForStep();
    static const CKivFunctionPropertyList& GetFunctionPropertyList();

protected:
    enum class UnaryOp { Plus, Minus, Not };
    enum class RelationOp { Less, LessOrEqual, Equal, GreaterOrEqual, Greater, NotEqual };

    /// What all scopes share while a text is being read.
    struct CRun {
        const char* text;
        /// The furthest position at which parsing failed
        size_t innerMostBad = 0;
        int32_t nesting = 0;
    };
    /// Lets the scope, and those created below it, read a text.
    class CReading {
    public:
        CReading(CExpressionScope& scope, const char* text);
        ~CReading() { fScope.fRun = fOuter; }
        CReading(const CReading&) = delete;
        CReading& operator=(const CReading&) = delete;

    private:
        CExpressionScope& fScope;
        CRun fRun;
        CRun* fOuter;
    };
    /// An attempt to read a unit. Restores the cursor unless the unit is accepted.
    class CUnit {
    public:
        CUnit(const CExpressionScope& scope, const char*& cursor);
        ~CUnit();
        CUnit(const CUnit&) = delete;
        CUnit& operator=(const CUnit&) = delete;

        /// Returns true.
        bool Accept(KivExpressionUnitType unit);

    private:
        const CExpressionScope& fScope;
        const char*& fCursor;
        const char* fStart;
        bool fAccepted = false;
    };
    /// One level of brackets, signs, functions or blocks. Throws if there are too many, before the stack
    /// overflows.
    class CNesting {
    public:
        explicit CNesting(const CExpressionScope& scope);
        ~CNesting() { --fRun.nesting; }
        CNesting(const CNesting&) = delete;
        CNesting& operator=(const CNesting&) = delete;

    private:
        CRun& fRun;
    };

    // Each reads one unit at the cursor, moves the cursor past it and returns true; otherwise it leaves the
    // cursor alone.
    bool IsIdent(const char*& cursor, std::string_view& name) const;
    bool IsOrdinal(const char*& cursor, long& value) const;
    bool IsQuotedString(const char*& cursor, std::string_view& text) const;
    bool IsUnaryOperator(const char*& cursor, UnaryOp& op) const;
    bool IsAddOperator(const char*& cursor, char& op) const;
    bool IsMulOperator(const char*& cursor, char& op) const;
    bool IsEqualityOperator(const char*& cursor, RelationOp& op) const;
    bool IsRelationOperator(const char*& cursor, RelationOp& op) const;

    bool IsFactor(const char*& cursor, long& value);
    bool IsTerm(const char*& cursor, long& value);
    bool IsSimpleExpression(const char*& cursor, long& value);
    bool IsEquality(const char*& cursor, long& value);
    bool IsRelation(const char*& cursor, long& value);
    bool IsConjunction(const char*& cursor, long& value);
    bool IsBooleanExpression(const char*& cursor, long& value);

    bool IsIntrinsic(const char*& cursor, long& value);
    bool IsLimitFunction(const char*& cursor, long& value);
    bool IsDimFunction(const char*& cursor, long& value);
    bool IsInFunction(const char*& cursor, long& value);
    bool IsNamedParameterFunction(const char*& cursor, long& value);

    /// A bare name counts only when one of the terminators follows.
    bool IsRhs(const char*& cursor, Variable& value, const char* terminators);
    bool IsNamedParameter(const char*& cursor);
    bool IsNamedParameterList(const char*& cursor);
    bool IsAssignment(const char*& cursor);
    bool IsStepAssign(const char*& cursor);
    bool IsAlignCenters(const char*& cursor);
    bool IsProcedureCall(const char*& cursor);
    bool IsStatement(const char*& cursor);
    bool IsStatementSequence(const char*& cursor);
    bool IsStringExpression(const char*& cursor, const char*& value);

    /// The rest of the line from the first word that couldn't be read
    std::string_view GetUnread() const;
    int32_t LineOf(const char* word) const;

    bool MatchString(const char*& cursor, const char* literal) const;
    static const char* SkipSpace(const char* cursor);
    static uint32_t FourByteCode(const char* text);
    void CallObserverForUnit(KivExpressionUnitType unit, const char* begin, const char* end) const;

    CParseObserver* Observer() const { return fObserver; }

    bool fAllowBoolean = true;
    bool fAllowIn = true;

private:
    const char* FirstUnread() const;

    static constexpr uint32_t kBucketCount = 127;

    CStringScope fOwnStrings;
    CStringScope* fStringScope;
    CClientFunctions* fClientFunctions;
    CParseObserver* fObserver;
    const CExpressionScope* fParent;
    CRun* fRun;
    std::forward_list<Variable> fVariables;
    std::array<Variable*, kBucketCount> fBuckets{};
};

} // namespace Teskar
