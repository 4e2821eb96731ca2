#pragma once

#include "layout/CStringScope.h"

namespace Teskar {

class CExpressionScope;
class CView;

/// Turns the view definitions in a text into views.
class CGenerator {
public:
    virtual ~CGenerator() = default;

    /// Called for each view as soon as its parameters have been read, before its children exist. Stores the
    /// view's natural size in the view's scope.
    virtual void Calculate(const char* className, const CExpressionScope* definition, CExpressionScope* view)
        = 0;
    /// Called for each view after layout, parents first; the view's scope then contains its position and
    /// size.
    virtual CView* Create(const char* className, const CExpressionScope* view, CView* parent) = 0;

    /// Stores the texts of all views' scopes.
    CStringScope& Strings() { return fStrings; }

private:
    CStringScope fStrings;
};

} // namespace Teskar
