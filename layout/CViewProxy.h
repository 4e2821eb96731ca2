#pragma once

#include "layout/CExpressionScope.h"
#include "layout/CWrapLong.h"

#include <memory>
#include <string>
#include <vector>

namespace Teskar {

class CGenerator;
class CView;

/// Alignments in the layout language; 0 leaves the choice to the container. All but `Start` and `End` get a
/// share of the remaining space.
enum EKivAlign : long {
    kKivAlign_Fill = 1,
    kKivAlign_Center = 2,
    kKivAlign_Proportional = 3,
    kKivAlign_Start = 4,
    kKivAlign_End = 5,
};

enum EKivPlace : long { kKivPlace_Column = 0, kKivPlace_Row = 1, kKivPlace_Offscreen = 2 };

/// A view as defined by its text, before it is created. It is measured once its parameters have been read.
/// After the whole text has been read, containers are sized to fit their children, and then assign each child
/// its cell.
class CViewProxy {
public:
    /// The parameters are accessible through `definition`.
    CViewProxy(CGenerator& generator, std::string className, const CExpressionScope& definition,
        CViewProxy* parent, int32_t line);

    std::vector<std::unique_ptr<CViewProxy>>& Children() { return fChildren; }

    /// Lays out the tree below the top view and creates the views, parents first. Returns the top one. `line`
    /// is kept at the line of the view being created.
    static CView* MakeView(CGenerator& generator, CViewProxy& top, int32_t& line);

private:
    struct CAxis;
    static const CAxis kHorizontal;
    static const CAxis kVertical;

    void CopyViewProxyVariables(const CExpressionScope& definition, const CViewProxy* parent);
    /// Loads the fields from the scope, which isn't changed.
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
    /// Places the children one after another, and distributes the remaining space between them.
    void LayoutAlong(const CAxis& axis);
    void LayoutChildWidth(CViewProxy& child, bool alignLabels) const;

    CView* HandleCreate(CGenerator& generator, CView* parent, int32_t& line);
    CView* Create(CGenerator& generator, CView* parent);

    CWrapLong SpacingSum() const { return fSpacing * (long(fChildren.size()) - 1); }

    std::string fClassName;
    int32_t fLine;
    /// The variables of this view that the generator uses
    CExpressionScope fScope;
    std::vector<std::unique_ptr<CViewProxy>> fChildren;

    // The cell, relative to the parent's cell
    CWrapLong fLeft;
    CWrapLong fTop;
    CWrapLong fWidth;
    CWrapLong fHeight;

    CWrapLong fInset;
    /// The baseline on which a row aligns its children, measured from the top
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
    /// The sum of the children's sizes along the column or row
    CWrapLong fSizeSum;
};

} // namespace Teskar
