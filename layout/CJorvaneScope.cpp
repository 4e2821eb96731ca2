/*
 * Reads the view definitions in a layout text by recursive descent and has the resulting tree
 * turned into views. EvaluateViewDefinition starts it: ReadText collects a tree of proxies, and
 * CViewProxy::MakeView then creates the views through the generator. The Is... methods share a
 * cursor into the text and tell by their result whether they found their part. Scopes nest with
 * the blocks, each with the enclosing one as its parent, and pass on the same generator.
 */
#include "layout/CJorvaneScope.h"

#include "foundation/CException.h"
#include "layout/CKivPropertyList.h"
#include "layout/CViewProxy.h"

#include <stdexcept>
#include <string>

namespace Teskar {

namespace {

/// The names of their values are predefined in every layout.
constexpr const char* kEnumerations[] = { Kiv::kEnumNameBool, Kiv::kEnumNameHorizontal,
    Kiv::kEnumNameVertical, Kiv::kEnumNameFrame, Kiv::kEnumNamePlacement };

// Throws std::logic_error for a misuse by the program; errors in a text are thrown as
// CLayoutError.
void Check(bool holds, const char* text)
{
    if (!holds)
        throw std::logic_error(text);
}

/// The message of the exception being handled
std::string CurrentFailure()
{
    try {
        // Throws the current exception again to find its type, so this may only be called from
        // within a handler. Elsewhere it would end the program.
        throw;
    } catch (const CLayoutError& error) {
        return error.Reason();
    } catch (const std::exception& exception) {
        return exception.what();
    } catch (const CException& exception) {
        return Localized(exception.Error());
    } catch (...) {
        return "Unknown failure";
    }
}

} // namespace

CJorvaneScope::CJorvaneScope(const CExpressionScope* parent, CGenerator* generator,
    CClientFunctions* functions, CParseObserver* observer)
    : CExpressionScope(parent, functions, nullptr, observer)
    , fGenerator(generator)
{
    // With a generator of its own, the scope accepts a parent of another class or none. Otherwise
    // the cast below gives null for such a parent, and the constructor throws.
    if (fGenerator)
        return;
    const auto* viewParentScope = dynamic_cast<const CJorvaneScope*>(parent);
    Check(viewParentScope, "Warning! (viewParentScope)");
    fGenerator = viewParentScope->fGenerator;
    Check(fGenerator, "Warning! (fGenerator)");
}

CJorvaneScope::~CJorvaneScope() = default;

std::unique_ptr<CJorvaneScope> CJorvaneScope::Make(const CExpressionScope* parent, CGenerator* generator,
    CClientFunctions* functions, CParseObserver* observer, bool predefine)
{
    auto scope = std::make_unique<CJorvaneScope>(parent, generator, functions, observer);
    scope->IJorvaneScope(predefine);
    return scope;
}

// Second step of the setup, after the constructor. Make calls it for the outermost scope, and a
// block calls it without predefined names.
void CJorvaneScope::IJorvaneScope(bool predefine)
{
    IExpressionScope();
    fAllowBoolean = fAllowIn = true;
    if (!predefine)
        return;
    for (const char* const enumeration : kEnumerations) {
        const CKivVariablePropertyList& values = GetEnumValueList(enumeration);
        for (const auto* value = values.GetFirstItem(); value; value = values.GetNextItem(*value))
            SetVariable(value->GetName()->c_str(), *value->GetValueAsLong());
    }
}

// The whole text is read before MakeView starts on the tree. The proxies live until the end of
// that statement and are gone when the view is returned.
CView* CJorvaneScope::EvaluateViewDefinition(const char* text, const char* description)
{
    const CReading reading(*this, text);
    int32_t line = 0;
    try {
        return CViewProxy::MakeView(*fGenerator, *ReadText(text), line);
    } catch (...) {
        DebugMessage(CurrentFailure().c_str(), description, line ? line : GetLine(), false);
        throw;
    }
}

// Returns the proxy of the single top view and throws CLayoutError if text is left over or if
// there are no views or several.
CJorvaneScope::AViewProxy CJorvaneScope::ReadText(const char* text)
{
    const char* definition = text;
    AViewProxyList views;
    // The result doesn't matter here, because the sequence stops at the first thing it can't read.
    // What remains after it decides whether the text was complete.
    IsViewStatementSequence(definition, views, nullptr);
    definition = SkipSpace(definition);
    CallObserverForUnit(kUnit_ViewText, text, definition);
    if (*definition) {
        const std::string unread(GetUnread());
        throw CLayoutError("Warning! (*definition == 0)",
            unread.empty() ? "Something is missing at the end" : "Can't read \"" + unread + '"');
    }
    // Calls and assignments at the top add nothing to this list, so they may surround the view.
    if (views.size() != 1)
        throw CLayoutError("Warning! (viewProxyList->size() == 1)",
            views.empty() ? "There is no view" : "There is more than one view at the top");
    return std::move(views.front());
}

bool CJorvaneScope::IsViewStatementSequence(const char*& cursor, AViewProxyList& views, CViewProxy* parent)
{
    CUnit unit(*this, cursor);
    // An empty sequence is accepted, so a block may be without statements.
    while (IsViewStatement(cursor, views, parent)) { }
    return unit.Accept(kUnit_ViewStatementSequence);
}

bool CJorvaneScope::IsViewStatement(const char*& cursor, AViewProxyList& views, CViewProxy* parent)
{
    // These are tried first because a view also starts with a name and "(". A text that can be
    // read as a procedure call is never taken for a view. Neither kind adds to the views.
    if (IsProcedureCall(cursor) || IsAssignment(cursor))
        return true;
    CUnit unit(*this, cursor);
    AViewProxy view;
    if (!IsViewDefinition(cursor, view, parent))
        return false;
    views.push_back(std::move(view));
    return unit.Accept(kUnit_ViewStatement);
}

bool CJorvaneScope::IsViewDefinition(const char*& cursor, AViewProxy& view, CViewProxy* parent)
{
    CUnit unit(*this, cursor);
    // The order matters: only after the declaration has succeeded is there a view whose children
    // the block can fill. "Box();" ends at the semicolon, while "Box() { Line(); }" puts a second
    // view into the first.
    return IsViewClassDecl(cursor, view, parent)
        && (MatchString(cursor, ";") || IsViewStatementList(cursor, view->Children(), view.get()))
        && unit.Accept(kUnit_ViewDefinition);
}

bool CJorvaneScope::IsViewClassDecl(const char*& cursor, AViewProxy& view, CViewProxy* parent)
{
    CUnit unit(*this, cursor);
    std::string_view className;
    if (!IsIdent(cursor, className) || !MatchString(cursor, "("))
        return false;
    CJorvaneScope parameters(this, fGenerator, nullptr, Observer());
    // The result is ignored, since the parentheses may be empty. Anything unreadable in them makes
    // the next match fail.
    parameters.IsNamedParameterList(cursor);
    if (!MatchString(cursor, ")"))
        return false;
    // The parameter scope ends with this method, so the proxy must not keep a reference to it. The
    // class name points into the text, which is how its line can be found, and is copied for the
    // proxy.
    view = std::make_unique<CViewProxy>(
        *fGenerator, std::string(className), parameters, parent, LineOf(className.data()));
    return unit.Accept(kUnit_ViewClassDeclaration);
}

bool CJorvaneScope::IsViewStatementList(const char*& cursor, AViewProxyList& views, CViewProxy* parent)
{
    const CNesting nesting(*this);
    CUnit unit(*this, cursor);
    if (!MatchString(cursor, "{"))
        return false;
    // The block's statements are read by a scope of its own, which ends at the closing brace. Its
    // views go straight into the children of the enclosing view.
    CJorvaneScope block(this, fGenerator, nullptr, Observer());
    block.IJorvaneScope(false);
    return block.IsViewStatementSequence(cursor, views, parent) && MatchString(cursor, "}")
        && unit.Accept(kUnit_ViewStatementList);
}

} // namespace Teskar
