#pragma once

#include "layout/CGenerator.h"

#include <vector>

namespace Teskar {

class CExpressionScope;
class CJorvane;
class CWindow;
class CWindowBuilderBase;

/// Creates views using the builders for their classes, for one run of a layout, which receives the builders'
/// measures.
class CKivGenerator : public CGenerator {
public:
    CKivGenerator(CJorvane& layout, bool measureOnly);
    ~CKivGenerator() override;

    void Calculate(
        const char* className, const CExpressionScope* definition, CExpressionScope* view) override;
    CView* Create(const char* className, const CExpressionScope* view, CView* parent) override;

    /// Disposes of the panes that the run has added to a view or window, which may be the caller's
    void DisposeOfMadePanes();
    void DisposeOfMadeWindow();

    CExpressionScope* GlobalScope() const { return fGlobalScope; }
    void SetGlobalScope(CExpressionScope* scope) { fGlobalScope = scope; }
    /// The scope of the view that is being measured or created; null between views
    const CExpressionScope* CurrentScope() const { return fCurrentScope; }
    /// The scope in which the view being measured can set variables
    CExpressionScope* ViewScope() const { return fViewScope; }

private:
    /// Copies the variables of the blocks around a view, but not those of the whole text.
    void CopyScopes(const CExpressionScope& from, CExpressionScope& to) const;
    void GetMetrics();
    void SetMetrics();
    void DoCalculate(const char* className);
    void CalculateWindow(const CWindowBuilderBase& builder);
    CView* DoCreate(const char* className, CView* parent);

    CJorvane& fJorvane;
    CExpressionScope* fGlobalScope = nullptr;
    const CExpressionScope* fCurrentScope = nullptr;
    CExpressionScope* fViewScope = nullptr;
    bool fMeasureOnly;
    bool fMeasured = false;
    CWindow* fMadeWindow = nullptr;
    std::vector<CView*> fMadePanes;
};

} // namespace Teskar
