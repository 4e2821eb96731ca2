#pragma once

#include "layout/CExpressionScope.h"

#include <memory>
#include <vector>

namespace Teskar {

class CGenerator;
class CView;
class CViewProxy;

/// A scope whose text may also define views. The outermost scope of a text belongs to the whole text, and
/// each block of a view has one of its own.
class CJorvaneScope : public CExpressionScope {
public:
    /// Without a generator, the parent's is taken; the parent must then be a scope of this class.
    CJorvaneScope(const CExpressionScope* parent, CGenerator* generator,
        CClientFunctions* functions = nullptr, CParseObserver* observer = nullptr);
    ~CJorvaneScope() override;

    static std::unique_ptr<CJorvaneScope> Make(const CExpressionScope* parent, CGenerator* generator,
        CClientFunctions* functions, CParseObserver* observer, bool predefine);
    /// Predefines the names of truth values, alignments, placements and frames.
    void IJorvaneScope(bool predefine);

    /// Reads a whole text, which must define one view at its top, and makes its views. Answers what the top
    /// one became. When this fails, standard error tells why, and in which line of which description.
    CView* EvaluateViewDefinition(const char* text, const char* description = "layout text");

private:
    using AViewProxy = std::unique_ptr<CViewProxy>;
    using AViewProxyList = std::vector<AViewProxy>;

    AViewProxy ReadText(const char* text);

    // Each gets the view in whose block it stands, or null. New views go into the result.
    bool IsViewStatementSequence(const char*& cursor, AViewProxyList& views, CViewProxy* parent);
    bool IsViewStatement(const char*& cursor, AViewProxyList& views, CViewProxy* parent);
    bool IsViewDefinition(const char*& cursor, AViewProxy& view, CViewProxy* parent);
    bool IsViewClassDecl(const char*& cursor, AViewProxy& view, CViewProxy* parent);
    bool IsViewStatementList(const char*& cursor, AViewProxyList& views, CViewProxy* parent);

    CGenerator* fGenerator;
};

} // namespace Teskar
