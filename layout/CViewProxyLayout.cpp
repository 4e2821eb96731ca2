/*
 * Sizes a tree of views and gives each one its cell, in two passes over the same fields.
 * HandleCalculate works upwards from the leaves: containers grow to hold their children and take
 * over label widths and outsets from them. HandleLayout then works downwards, dividing each
 * container's final size among its children before they divide theirs. It needs the sums, label
 * widths and outsets left by the first pass. That pass may run only once per tree, because it adds
 * to fSizeSum and reverses children in place.
 */
#include "foundation/Numbers.h"
#include "layout/CViewProxy.h"

#include <algorithm>
#include <cmath>

namespace Teskar {

namespace {

// Replaces 0, an alignment that the text left open, by the container's standard. This must happen
// before TakesShare, which would treat 0 as taking no share.
long OrDefault(long alignment, long standard)
{
    return alignment != 0 ? alignment : standard;
}

// Relies on Fill, Center and Proportional having consecutive values, 1 to 3.
bool TakesShare(long alignment)
{
    return kKivAlign_Fill <= alignment && alignment <= kKivAlign_Proportional;
}

void Raise(CWrapLong& field, CWrapLong value)
{
    field = std::max(field, value);
}

} // namespace

// Names the fields that play the same role horizontally and vertically, so that LayoutAlong serves
// both rows and columns.
struct CViewProxy::CAxis {
    CWrapLong CViewProxy::*start;
    CWrapLong CViewProxy::*size;
    CWrapLong CViewProxy::*startMargin;
    CWrapLong CViewProxy::*endMargin;
    CWrapLong CViewProxy::*startOutset;
    CWrapLong CViewProxy::*endOutset;
    long CViewProxy::*alignment;
    long defaultAlignment;
};

// The default alignments differ: children of a row are packed at the start, while those of a
// column take a share of the remaining height unless they say otherwise.
constexpr CViewProxy::CAxis CViewProxy::kHorizontal
    = { &CViewProxy::fLeft, &CViewProxy::fWidth, &CViewProxy::fMarginLeft, &CViewProxy::fMarginRight,
          &CViewProxy::fLeftOutset, &CViewProxy::fRightOutset, &CViewProxy::fHorizontal, kKivAlign_Start };
constexpr CViewProxy::CAxis CViewProxy::kVertical
    = { &CViewProxy::fTop, &CViewProxy::fHeight, &CViewProxy::fMarginTop, &CViewProxy::fMarginBottom,
          &CViewProxy::fTopOutset, &CViewProxy::fBottomOutset, &CViewProxy::fVertical, kKivAlign_Center };

// From the children to their containers

void CViewProxy::HandleCalculate()
{
    // The children must be complete first, because their sizes, label widths and outsets are read
    // below.
    for (const auto& child : fChildren)
        child->HandleCalculate();
    if (fChildren.empty())
        return;
    // Reversing comes before the calculation, which takes outsets from the first and last child.
    // The new order stays in place for layout and creation.
    if (fReverse)
        std::reverse(fChildren.begin(), fChildren.end());
    if (fPlacement == kKivPlace_Column)
        CalculateColumn();
    else if (fPlacement == kKivPlace_Row)
        CalculateRow();
    else if (fPlacement == kKivPlace_Offscreen)
        CalculateOffscreen();
}

void CViewProxy::CalculateColumn()
{
    // Only the part of an outset that the margin can't hold is passed up: with an outset of 8 and
    // a margin of 5, it is 3. At the top and bottom, only the outermost children matter.
    Raise(fTopOutset, fChildren.front()->fTopOutset - fMarginTop);
    Raise(fBottomOutset, fChildren.back()->fBottomOutset - fMarginBottom);

    CWrapLong labels;
    CWrapLong behindLabels;
    CWrapLong others;
    // Labels and what follows them are measured separately, since the labels will share one width.
    // Labels of 60 and 80 in children of 200 and 190 give 80 + 140 = 220, more than either child
    // needs alone.
    for (const auto& child : fChildren) {
        Raise(fLeftOutset, child->fLeftOutset - fMarginLeft);
        Raise(fRightOutset, child->fRightOutset - fMarginRight);
        const long alignment = OrDefault(child->fHorizontal, kKivAlign_Start);
        const bool keepsLeft = alignment == kKivAlign_Fill || alignment == kKivAlign_Start;
        if (keepsLeft && child->fHasLabelWidth) {
            fHasLabelWidth = true;
            Raise(labels, child->fLabelWidth);
            Raise(behindLabels, child->fWidth - child->fLabelWidth);
        } else {
            // LayoutChildWidth moves a Start child right by its inset, so the inset needs room
            // too.
            Raise(others, keepsLeft ? child->fInset + child->fWidth : child->fWidth);
        }
        fSizeSum += child->fHeight;
    }
    // The stored label width is measured from the container's edge, so it includes the margin.
    // LayoutChildWidth subtracts it again.
    if (fHasLabelWidth)
        Raise(fLabelWidth, labels + fMarginLeft);
    RaiseSize(std::max(others, labels + behindLabels), fSizeSum + SpacingSum());
}

void CViewProxy::CalculateRow()
{
    const auto sideOutset = [](CWrapLong own, CWrapLong child, CWrapLong margin) {
        const auto beyondMargin = int32_t((child - margin).Value());
        return std::max(own, CWrapLong(std::max(beyondMargin, 0)) - own);
    };
    const CViewProxy& first = *fChildren.front();
    const CViewProxy& last = *fChildren.back();
    fLeftOutset = sideOutset(fLeftOutset, first.fLeftOutset, fMarginLeft);
    fRightOutset = sideOutset(fRightOutset, last.fRightOutset, fMarginRight);
    if (first.fHorizontal != kKivAlign_Center && first.fHasLabelWidth) {
        // Only the first child's label can line up with labels of a surrounding column. LayoutRow
        // removes the same margin and outset before it passes the width back.
        fHasLabelWidth = true;
        fLabelWidth = fMarginLeft + first.fLabelWidth + fLeftOutset;
    }

    CWrapLong belowLine;
    // The parts above and below the baseline are maximized separately. Heights of 20 and 30 with
    // top insets of 15 and 5 need 15 + 25 = 40.
    for (const auto& child : fChildren) {
        Raise(fTopInset, child->fTopInset);
        Raise(fTopOutset, child->fTopOutset - fMarginTop);
        Raise(fBottomOutset, child->fBottomOutset - fMarginBottom);
        Raise(belowLine, child->fHeight - child->fTopInset);
        fSizeSum += child->fWidth;
    }
    RaiseSize(fSizeSum + SpacingSum(), belowLine + fTopInset);
}

// The children share one area, so it takes the largest width and height instead of a sum.
void CViewProxy::CalculateOffscreen()
{
    CWrapLong width;
    CWrapLong height;
    for (const auto& child : fChildren) {
        Raise(fLeftOutset, child->fLeftOutset - fMarginLeft);
        Raise(fTopOutset, child->fTopOutset - fMarginTop);
        Raise(fRightOutset, child->fRightOutset - fMarginRight);
        Raise(fBottomOutset, child->fBottomOutset - fMarginBottom);
        Raise(width, child->fWidth);
        Raise(height, child->fHeight);
    }
    RaiseSize(width, height);
}

// Expects sizes without margins. It only enlarges, so a larger size set before is kept and becomes
// space to distribute.
void CViewProxy::RaiseSize(CWrapLong width, CWrapLong height)
{
    Raise(fWidth, width + fMarginLeft + fMarginRight);
    Raise(fHeight, height + fMarginTop + fMarginBottom);
}

// From the containers to their children

void CViewProxy::HandleLayout()
{
    if (fChildren.empty())
        return;
    if (fPlacement == kKivPlace_Offscreen)
        LayoutOffscreen();
    else if (fPlacement == kKivPlace_Row)
        LayoutRow();
    else
        LayoutColumn();
    // Offsets are added after all siblings have been placed, so they move a child without shifting
    // the others. The child's own size is final here, as its HandleLayout requires.
    for (const auto& child : fChildren) {
        child->fLeft += child->fLeftOffset;
        child->fTop += child->fTopOffset;
        child->HandleLayout();
    }
}

void CViewProxy::LayoutColumn()
{
    LayoutAlong(kVertical);
    for (const auto& child : fChildren)
        LayoutChildWidth(*child, fHasLabelWidth);
}

void CViewProxy::LayoutChildWidth(CViewProxy& child, bool alignLabels) const
{
    const CWrapLong labels = fLabelWidth - fMarginLeft;
    switch (OrDefault(child.fHorizontal, kKivAlign_Start)) {
    case kKivAlign_Fill:
        child.fWidth = fWidth - fMarginLeft - fMarginRight;
        if (alignLabels)
            child.fLabelWidth = labels;
        child.fLeft = fLeftOutset + fMarginLeft;
        break;
    case kKivAlign_Center:
    case kKivAlign_Proportional:
        child.fLeft = fLeftOutset + (fWidth - child.fWidth).Half();
        break;
    case kKivAlign_Start:
        if (alignLabels && child.fHasLabelWidth) {
            // The child grows by as much as its label, which keeps the part behind the label
            // unchanged: with a common label width of 80, a child of 200 with a label of 60
            // becomes 220 wide.
            child.fWidth += labels - child.fLabelWidth;
            child.fLabelWidth = labels;
        }
        child.fLeft = fLeftOutset + fMarginLeft + child.fInset;
        break;
    case kKivAlign_End:
        child.fLeft = fWidth - fMarginLeft - fLeftOutset - child.fWidth;
        break;
    }
}

void CViewProxy::LayoutRow()
{
    CViewProxy& first = *fChildren.front();
    // A surrounding column may have widened this row's label. The growth must reach fSizeSum
    // before LayoutAlong, or the same space would be handed out twice.
    if (fLabelWidth > 0 && first.fHorizontal != kKivAlign_Center && first.fHasLabelWidth) {
        const CWrapLong labels = fLabelWidth - fLeftOutset - fMarginLeft;
        const CWrapLong growth = labels - first.fLabelWidth;
        first.fWidth += growth;
        first.fLabelWidth = labels;
        fSizeSum += growth;
    }
    LayoutAlong(kHorizontal);

    const CWrapLong bottom = fHeight - fMarginBottom + fTopOutset;
    for (const auto& child : fChildren) {
        // Lowers children with a smaller top inset, so that all baselines meet at fTopInset.
        const CWrapLong top = fTopInset - child->fTopInset + fMarginTop + fTopOutset;
        switch (OrDefault(child->fVertical, kKivAlign_Center)) {
        case kKivAlign_Fill:
            child->fTop = top;
            child->fHeight = bottom - top;
            break;
        case kKivAlign_Center:
        case kKivAlign_Proportional:
            child->fTop = top + (bottom - top - child->fHeight).Half();
            break;
        case kKivAlign_Start:
            child->fTop = top;
            break;
        case kKivAlign_End:
            child->fTop = bottom - child->fHeight;
            break;
        }
    }
}

void CViewProxy::LayoutOffscreen()
{
    for (const auto& child : fChildren) {
        // Labels aren't aligned between children that share the same area.
        LayoutChildWidth(*child, false);
        child->fTop = fTopOutset + fMarginTop;
        child->fHeight = fHeight - fMarginTop - fMarginBottom;
    }
}

void CViewProxy::LayoutAlong(const CAxis& axis)
{
    const auto alignmentOf
        = [&](const auto& child) { return OrDefault(*child.*axis.alignment, axis.defaultAlignment); };
    const CWrapLong size = this->*axis.size;
    const CWrapLong start = this->*axis.startMargin + this->*axis.startOutset;
    const CWrapLong endMargin = this->*axis.endMargin;

    CWrapLong share;
    const long sharing = std::count_if(fChildren.begin(), fChildren.end(),
        [&](const auto& child) { return TakesShare(alignmentOf(child)); });
    const CWrapLong space = size - SpacingSum() - this->*axis.startMargin - endMargin;
    // If the children don't fit, the share stays 0 and they keep their sizes. The division rounds
    // down: 30 left for 4 children gives 7 each, and 2 remain unused.
    if (sharing > 0 && fSizeSum < space)
        share = (space - fSizeSum).Value() / sharing;

    // Trailing children that are aligned to the end are placed from there.
    auto end = fChildren.end();
    // Walks backwards until a child takes a share or is aligned to the start. With a size of 100,
    // an end margin of 5 and a spacing of 10, two End children of 20 start at 75 and 45.
    // Afterwards, `end` bounds the children still to be placed from the start.
    for (CWrapLong behind = endMargin; end != fChildren.begin(); --end) {
        CViewProxy& child = **std::prev(end);
        const long alignment = alignmentOf(*std::prev(end));
        if (TakesShare(alignment) || alignment == kKivAlign_Start)
            break;
        if (alignment == kKivAlign_End)
            child.*axis.start = size - behind - child.*axis.size;
        behind += fSpacing + child.*axis.size;
    }

    const CWrapLong whole = size - share - start - endMargin - this->*axis.endOutset;
    CWrapLong place = start;
    for (auto next = fChildren.begin(); next != end; ++next) {
        CViewProxy& child = **next;
        const long alignment = alignmentOf(*next);
        switch (alignment) {
        case kKivAlign_Fill:
            child.*axis.size += share;
            child.*axis.start = place;
            break;
        case kKivAlign_Center:
            child.*axis.start = place + share.Half();
            break;
        case kKivAlign_Proportional: {
            // The share before the child grows with its position. Two children of 20 in 100,
            // without margins or spacing, get a share of 30 and a `whole` of 70. The first has
            // part 0 and starts at 0; the second has 50 / 50 and starts at 80, ending flush.
            const double part = double((place - start).Value()) / double((whole - child.*axis.size).Value());
            const double proportional = double(place.Value()) + double(share.Value()) * part;
            // A lone child of 40 in 100 leads to 0 / 0, since `whole` is 40 as well. It then stays
            // at `place`.
            child.*axis.start = std::isfinite(proportional) ? Saturate<int32_t>(RoundF(proportional)) : place;
            break;
        }
        case kKivAlign_Start:
        // An End child gets here if a later sibling stopped the backward walk, and is then packed
        // like a Start child.
        case kKivAlign_End:
            child.*axis.start = place;
            break;
        }
        place += child.*axis.size + fSpacing;
        // A Fill child has already absorbed its share into its size; for these two it must be
        // added separately.
        if (alignment == kKivAlign_Center || alignment == kKivAlign_Proportional)
            place += share;
    }
}

} // namespace Teskar
