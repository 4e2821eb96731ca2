#pragma once

#include "layout/CExpressionScope.h"
#include "layout/CWrapLong.h"

#include <memory>
#include <string>
#include <vector>

namespace Teskar {

class CGenerator;
class CView;

/// How the layout language writes alignments; 0 leaves them to the container. Each but `Start` and `End`
/// takes its share of the room that is left.
enum EKivAlign : long {
    kKivAlign_Fill = 1,
    kKivAlign_Center = 2,
    kKivAlign_Proportional = 3,
    kKivAlign_Start = 4,
    kKivAlign_End = 5,
};

enum EKivPlace : long { kKivPlace_Column = 0, kKivPlace_Row = 1, kKivPlace_Offscreen = 2 };

/// A view as its text defines it, before it is made. It is measured when its parameters have been read; when
/// the whole text has, containers are sized from their children, and then give each of them its cell.
class CViewProxy {
public:
    /// The parameters are visible in `definition`.
    CViewProxy(CGenerator& generator, std::string className, const CExpressionScope& definition,
        CViewProxy* parent, int32_t line);

    std::vector<std::unique_ptr<CViewProxy>>& Children() { return fChildren; }

    /// Lays the tree below the top view out and makes its views, parents first. Answers what the top one
    /// became. `line` is always that of the view being made.
    static CView* MakeView(CGenerator& generator, CViewProxy& top, int32_t& line);

private:
    struct CAxis;
    static const CAxis kHorizontal;
    static const CAxis kVertical;

    void CopyViewProxyVariables(const CExpressionScope& definition, const CViewProxy* parent);
    /// Loads the fields from the scope, which stays as it is.
    void UpdateToScope(const CExpressionScope& definition);

    // Children first
    void HandleCalculate();
    void CalculateColumn();
    void CalculateRow();
    void CalculateOffscreen();
    void RaiseSize(CWrapLong width, CWrapLong height);

    // Parents first
    void HandleLayout();
    void LayoutColumn();
    void LayoutRow();
    void LayoutOffscreen();
    /// Places the children one behind the other, and shares out the room that is left between them.
    void LayoutAlong(const CAxis& axis);
    void LayoutChildWidth(CViewProxy& child, bool alignLabels) const;

    CView* HandleCreate(CGenerator& generator, CView* parent, int32_t& line);
    CView* Create(CGenerator& generator, CView* parent);

    CWrapLong SpacingSum() const { return fSpacing * (long(fChildren.size()) - 1); }

    std::string fClassName;
    int32_t fLine;
    /// What the generator sees of this view
    CExpressionScope fScope;
    std::vector<std::unique_ptr<CViewProxy>> fChildren;

    // The cell, in the parent's cell
    CWrapLong fLeft;
    CWrapLong fTop;
    CWrapLong fWidth;
    CWrapLong fHeight;

    CWrapLong fInset;
    /// The line on which a row aligns its children, from the top
    CWrapLong fTopInset;
    CWrapLong fOutset;
    CWrapLong fLeftOutset;
    CWrapLong fTopOutset;
    CWrapLong fRightOutset;
    CWrapLong fBottomOutset;
    CWrapLong fLeftOffset;
    CWrapLong fTopOffset;
    bool fHasLabelWidth = false;
    CWrapLong fLabelWidth;
    long fHorizontal = 0;
    long fVertical = 0;

    // For the children
    long fPlacement = kKivPlace_Column;
    long fChildHorizontal = 0;
    long fChildVertical = 0;
    CWrapLong fSpacing;
    CWrapLong fMarginLeft;
    CWrapLong fMarginTop;
    CWrapLong fMarginRight;
    CWrapLong fMarginBottom;
    bool fReverse = false;
    /// The children's sizes along the column or row
    CWrapLong fSizeSum;
};

} // namespace Teskar
