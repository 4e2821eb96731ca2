/*
 * Turns the measures of a layout text into margins, cushions and view rectangles. Margins and
 * cushions are looked up from the most specific measure to the most general, ending with the
 * caller's default. KivFrame combines position, size and cushions with the parent's origin, unless
 * the view fills an interior part of its parent. The edge, width and height functions all derive
 * from KivFrame, so they agree with each other.
 */
#include "foundation/Numbers.h"
#include "layout/CJorvane.h"
#include "layout/LayoutVariables.h"
#include "views/CView.h"

namespace Teskar {

namespace {

/// The first of the measures that the text specifies
int32_t First(int32_t one, int32_t two, int32_t three, int32_t value)
{
    // The order sets the precedence. Only kUndefinedMetric is skipped, so a measure of 0 counts as
    // specified: with no left margin, a margin width of 0 and a general margin of 5, the result is
    // 0.
    for (const int32_t measure : { one, two, three }) {
        if (measure != kUndefinedMetric)
            return measure;
    }
    return value;
}

struct CCellSpan {
    int32_t start;
    int32_t end;

    // Subtracts as double, because the distance between two 32-bit coordinates may not fit: from
    // -2000000000 to 2000000000 it is 4000000000, which is saturated.
    int32_t Length() const { return Saturate<int32_t>(double(end) - start); }
};

/// A cell without the cushions at its ends. The position defaults to 0, and without a size the cell is empty.
CCellSpan Inside(int32_t place, int32_t size, int32_t startCushion, int32_t endCushion, int32_t origin)
{
    // The sums are 64 bits wide, so they can't overflow before they are saturated. Place 10, size
    // 100, cushions 4 and 6 and origin 20 give a start of 14 and a length of 90, hence 34 to 124.
    // Without a place, the start cushion doesn't move the start.
    const int64_t start = place != kUndefinedMetric ? int64_t(place) + startCushion : 0;
    const int64_t length = size != kUndefinedMetric ? int64_t(size) - startCushion - endCushion : 0;
    const auto saturate = [&](int64_t coordinate) { return Saturate<int32_t>(double(coordinate + origin)); };
    return { saturate(start), saturate(start + length) };
}

/// The view's rectangle if it fills a part of its parent
bool FindInterior(const CJorvane& layout, const CView* parent, CRectL& frame)
{
    uint32_t part = 0;
    // Without a parent the variable isn't looked up, and `frame` stays untouched.
    const bool found = parent && layout.Find_unum32("frame_interior", part);
    if (found)
        frame = parent->Interior(part);
    return found;
}

// Cushions default to 0 here, whatever default a control uses when it asks for them itself.
CRectL CellFrame(const CJorvane& layout, const CPointL& origin)
{
    const CCellSpan x = Inside(
        layout.fLeft, layout.fWidth, KivCushionLeft(layout, 0), KivCushionRight(layout, 0), origin.x);
    const CCellSpan y = Inside(
        layout.fTop, layout.fHeight, KivCushionTop(layout, 0), KivCushionBottom(layout, 0), origin.y);
    return { x.start, y.start, x.end, y.end };
}

} // namespace

int32_t KivMarginLeft(const CJorvane& layout, int32_t value)
{
    // The width measure stands for left and right, the height measure for top and bottom.
    return First(layout.fMarginLeft, layout.fMarginWidth, layout.fMargin, value);
}

int32_t KivMarginTop(const CJorvane& layout, int32_t value)
{
    return First(layout.fMarginTop, layout.fMarginHeight, layout.fMargin, value);
}

int32_t KivMarginRight(const CJorvane& layout, int32_t value)
{
    return First(layout.fMarginRight, layout.fMarginWidth, layout.fMargin, value);
}

int32_t KivMarginBottom(const CJorvane& layout, int32_t value)
{
    return First(layout.fMarginBottom, layout.fMarginHeight, layout.fMargin, value);
}

CRectL KivMargin(const CJorvane& layout, const CRectL& value)
{
    return { KivMarginLeft(layout, value.left), KivMarginTop(layout, value.top),
        KivMarginRight(layout, value.right), KivMarginBottom(layout, value.bottom) };
}

int32_t KivCushionLeft(const CJorvane& layout, int32_t value)
{
    return First(layout.fCushionLeft, layout.fCushionX, layout.fCushion, value);
}

int32_t KivCushionTop(const CJorvane& layout, int32_t value)
{
    return First(layout.fCushionTop, layout.fCushionY, layout.fCushion, value);
}

int32_t KivCushionRight(const CJorvane& layout, int32_t value)
{
    return First(layout.fCushionRight, layout.fCushionX, layout.fCushion, value);
}

int32_t KivCushionBottom(const CJorvane& layout, int32_t value)
{
    return First(layout.fCushionBottom, layout.fCushionY, layout.fCushion, value);
}

CRectL KivCushion(const CJorvane& layout, const CRectL& value)
{
    return { KivCushionLeft(layout, value.left), KivCushionTop(layout, value.top),
        KivCushionRight(layout, value.right), KivCushionBottom(layout, value.bottom) };
}

CRectL KivFrame(const CJorvane& layout, const CView* parent)
{
    CRectL frame;
    // An interior part is used exactly as the parent reports it: the text's position, size and
    // cushions are ignored.
    if (FindInterior(layout, parent, frame))
        return frame;
    // Cells are relative to the parent, so its top left corner is added to get the coordinates of
    // the frame.
    return CellFrame(layout, parent ? parent->GetBounds().TopLeft() : CPointL());
}

// Each of these functions calculates the whole frame again; a caller that needs several edges can
// take them from one KivFrame.
int32_t KivLeft(const CJorvane& layout, const CView* parent)
{
    return KivFrame(layout, parent).left;
}

int32_t KivTop(const CJorvane& layout, const CView* parent)
{
    return KivFrame(layout, parent).top;
}

int32_t KivRight(const CJorvane& layout, const CView* parent)
{
    return KivFrame(layout, parent).right;
}

int32_t KivBottom(const CJorvane& layout, const CView* parent)
{
    return KivFrame(layout, parent).bottom;
}

// Measured between the final edges, so the cushions are already taken off and an interior part is
// respected.
int32_t KivWidth(const CJorvane& layout, const CView* parent)
{
    const CRectL frame = KivFrame(layout, parent);
    return CCellSpan{ frame.left, frame.right }.Length();
}

int32_t KivHeight(const CJorvane& layout, const CView* parent)
{
    const CRectL frame = KivFrame(layout, parent);
    return CCellSpan{ frame.top, frame.bottom }.Length();
}

} // namespace Teskar
