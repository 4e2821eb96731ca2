#pragma once

#include "layout/CExpressionScope.h"

#include <memory>
#include <vector>

namespace Teskar {

class CGenerator;
class CView;
class CViewProxy;

/// A scope whose text can also define views. The outermost scope covers the whole text, and each view's block
/// has its own.
class CJorvaneScope : public CExpressionScope {
public:
    /// Without a generator, the parent's is used; the parent must then also be of this class.
    CJorvaneScope(const CExpressionScope* parent, CGenerator* generator,
        CClientFunctions* functions = nullptr, CParseObserver* observer = nullptr);
    ~CJorvaneScope() override;

    static std::unique_ptr<CJorvaneScope> Make(const CExpressionScope* parent, CGenerator* generator,
        CClientFunctions* functions, CParseObserver* observer, bool predefine);
    /// Predefines the names of booleans, alignments, placements and frames.
    void IJorvaneScope(bool predefine);

    /// Reads a complete text, which must define a single top view, and creates its views. Returns the top
    /// one. If this fails, the reason, description and line number are reported on standard error.
    CView* EvaluateViewDefinition(const char* text, const char* description = "layout text");

private:
    using AViewProxy = std::unique_ptr<CViewProxy>;
    using AViewProxyList = std::vector<AViewProxy>;

    AViewProxy ReadText(const char* text);

    // Each receives the view whose block it is in, or null. New views are added to the result.
    bool IsViewStatementSequence(const char*& cursor, AViewProxyList& views, CViewProxy* parent);
    bool IsViewStatement(const char*& cursor, AViewProxyList& views, CViewProxy* parent);
    bool IsViewDefinition(const char*& cursor, AViewProxy& view, CViewProxy* parent);
    bool IsViewClassDecl(const char*& cursor, AViewProxy& view, CViewProxy* parent);
    bool IsViewStatementList(const char*& cursor, AViewProxyList& views, CViewProxy* parent);

    CGenerator* fGenerator;
};

} // namespace Teskar
