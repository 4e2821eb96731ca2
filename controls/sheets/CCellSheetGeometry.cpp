/*
 * Calculates where cells are and finds the cells at a point or in a rectangle. Most calculations
 * are written for one axis and used for both, with the growing axis and the one across it chosen
 * by the flow option. Cells of equal size are located by arithmetic, cells with their own lengths
 * through a cached table of starts. `UpdateSheetBounds` has to run after the cell info or the view
 * size changes, because the other functions rely on the matrix that it stores.
 */
#include "controls/sheets/CCellSheet.h"
#include "controls/sheets/CCellSheetItem.h"

#include <algorithm>

namespace Teskar {

namespace {

/// Limits a position, so that others can be calculated from it without overflow. Cells beyond that can't be
/// reached.
int32_t Reachable(double place)
{
    // Two positions at this limit add up to 0x7FFFFFFE, which still fits into an `int32_t`.
    constexpr double kMaximum = 0x3FFFFFFF;
    return Saturate<int32_t>(std::min(place, kMaximum));
}

} // namespace

const CAxis& CCellSheet::Along() const
{
    return fInfo.options.Has(kCellSheet_FlowRight) ? kXAxis : kYAxis;
}

const CAxis& CCellSheet::Across() const
{
    return Along().Across();
}

bool CCellSheet::HasOwnLengths(const CAxis& axis) const
{
    // Axes are compared by address, so callers have to pass the shared axis objects, not copies.
    return HasOneLine() && fInfo.options.Has(kCellSheet_SizeVariable) && &axis == &Along();
}

/// The length of the view between its margins
int32_t CCellSheet::SpaceFor(const CAxis& axis) const
{
    return GetView().Size().*axis.at - fInfo.margin.*axis.start - fInfo.margin.*axis.end;
}

CPointL CCellSheet::CalculateMatrix() const
{
    const CAxis& along = Along();
    const CAxis& across = Across();
    const int32_t space = SpaceFor(across);
    const int32_t length = fInfo.size.*across.at;
    // A single line stretches across the view, so its cells may have a size of 0 on that axis as
    // long as the view has room. An empty matrix means that there is nothing to show.
    const int32_t usedLength = HasOneLine() ? std::max(length, space) : length;
    if (fInfo.count < 1 || usedLength < 1 || fInfo.size.*along.at < 1)
        return {};
    CPointL matrix(1, 1);
    int32_t& lines = matrix.*across.at;
    if (!HasOneLine()) {
        const int64_t gap = fInfo.spacing.*across.at;
        // The last cell needs no gap after it, so one gap is added to the space. With a space of
        // 100, a length of 30 and a gap of 5, 105 / 35 gives 3 lines. A view that is too small
        // still gets one.
        lines = int32_t(std::max<int64_t>(1, std::max<int64_t>(0, space + gap) / (length + gap)));
    }
    // Rounded up, so that the remaining cells get a place: 10 cells in 3 lines need (10 + 2) / 3 =
    // 4 positions.
    matrix.*along.at = int32_t((int64_t(fInfo.count) + lines - 1) / lines);
    return matrix;
}

int32_t CCellSheet::ActualLength(const CAxis& axis) const
{
    const int32_t length = fInfo.size.*axis.at;
    if (&axis == &Along())
        return length;
    if (HasOneLine())
        return std::max(length, SpaceFor(axis));
    // Reads the matrix, which therefore has to be up to date. The spare space is divided evenly: a
    // space of 110 with 3 cells of 30 and gaps of 5 leaves 10, so each cell becomes 33 long and
    // one pixel stays empty.
    const int64_t lines = fMatrix.*axis.at;
    if (!fInfo.options.Has(kCellSheet_FillEmpty) || lines < 1)
        return length;
    const int64_t gap = fInfo.spacing.*axis.at;
    const int64_t spare = SpaceFor(axis) + gap - lines * (length + gap);
    return spare > 0 ? int32_t(length + spare / lines) : length;
}

CPointL CCellSheet::ActualCellSize() const
{
    return { ActualLength(kXAxis), ActualLength(kYAxis) };
}

const std::vector<int32_t>& CCellSheet::CellStarts() const
{
    // Even without cells, the finished table has one entry, so an empty one means that it has to
    // be calculated.
    if (!fStarts.empty())
        return fStarts;
    const CAxis& axis = Along();
    const int32_t gap = fInfo.spacing.*axis.at;
    const int32_t length = ActualLength(axis);
    fStarts.reserve(size_t(fInfo.count) + 1);
    int64_t start = fInfo.margin.*axis.start;
    fStarts.push_back(int32_t(start));
    for (int32_t index = 0; index < fInfo.count; ++index) {
        CCellSheetItem* const item = GetCellItem(index);
        // With a margin of 4, a gap of 2 and lengths of 10 and 20, the starts are 4, 16 and 38.
        // The sum is kept in 64 bits, and only the stored value is limited.
        start += int64_t(item ? std::max(item->GetSize().*axis.at, 0) : length) + gap;
        fStarts.push_back(Reachable(double(start)));
    }
    return fStarts;
}

/// The position of a column or row, relative to the bounds
CSpan CCellSheet::CellSpan(const CAxis& axis, int32_t position) const
{
    const int32_t margin = fInfo.margin.*axis.start;
    const int32_t gap = fInfo.spacing.*axis.at;
    if (!HasOwnLengths(axis)) {
        const int32_t length = ActualLength(axis);
        const int32_t start = Reachable(margin + double(position) * (double(length) + gap));
        return { start, Reachable(double(start) + length) };
    }
    if (position < 0)
        return { margin, margin };
    const std::vector<int32_t>& starts = CellStarts();
    // Positions outside the table get a span without length.
    if (size_t(position) + 1 >= starts.size())
        return { starts.back(), starts.back() };
    // The next start includes the gap, which isn't part of the cell.
    return { starts[position], starts[position + 1] - gap };
}

CRectL CCellSheet::CalculateBounds() const
{
    CRectL bounds;
    if (fMatrix == CPointL())
        return bounds;
    for (const CAxis& axis : kAxes) {
        // The sheet ends with its last cell and the margin; no gap follows that cell.
        const double end = CellSpan(axis, fMatrix.*axis.at - 1).end;
        bounds.*axis.end = Reachable(end + fInfo.margin.*axis.end);
    }
    return bounds;
}

void CCellSheet::UpdateSheetBounds(bool resetScroll, ERepaint when)
{
    // Here the sizes are measured again whenever the layout is updated.
    if (fInfo.options.Has(kCellSheet_SizeVariable) && fInfo.options.Has(kCellSheet_VariableResizes))
        InvalidateCellSizes();
    // The order matters: the matrix must be new before the bounds are calculated, and old starts
    // would give the wrong end.
    fStarts.clear();
    fMatrix = CalculateMatrix();
    const CRectL bounds = CalculateBounds();
    // An immediate repaint is postponed until the layout is complete, and then done once at the
    // end.
    const ERepaint repaint = when == ERepaint::Never ? ERepaint::Never : ERepaint::Later;
    if (resetScroll)
        SetViewBounds(bounds, bounds.TopLeft(), 0, 0, CastF, repaint);
    else
        SetBounds(bounds, repaint);
    ForgetMouse();
    if (when == ERepaint::Now && IsVisible())
        UpdateAll(ERepaint::Now);
}

CRectL CCellSheet::GetSheetRect() const
{
    CRectL rect = GetSheetFrame();
    // Insetting an empty rectangle would turn it inside out.
    if (!rect.IsEmpty())
        rect.Inset(fInfo.margin);
    return rect;
}

CRectL CCellSheet::GetCellRect(const CPointL& cell) const
{
    CRectL rect;
    for (const CAxis& axis : kAxes) {
        const CSpan span = CellSpan(axis, cell.*axis.at);
        rect.*axis.start = GetBounds().*axis.start + span.start;
        rect.*axis.end = GetBounds().*axis.start + span.end;
    }
    return rect;
}

CRectL CCellSheet::GetCellFrame(const CPointL& cell) const
{
    CRectL frame = GetCellRect(cell);
    const CPointL& gap = fInfo.spacing;
    // Frames of neighbours overlap in the gap they share. With a gap of 5, cells at 0 to 30 and 35
    // to 65 have frames from -5 to 35 and from 30 to 70.
    if (!frame.IsEmpty())
        frame.Outset({ gap.x, gap.y, gap.x, gap.y });
    return frame;
}

CPointL CCellSheet::IndexToCell(int32_t index) const
{
    // With 4 columns, index 6 is column 2 of row 1. The test avoids a division by zero if there
    // are no columns.
    return fMatrix.x < 1 ? CPointL() : CPointL(index % fMatrix.x, index / fMatrix.x);
}

int32_t CCellSheet::CellToIndex(const CPointL& cell) const
{
    // The result isn't checked, and can exceed the last index if the last row is partly filled.
    return cell.y * fMatrix.x + cell.x;
}

/// The column or row at a distance from the start of the bounds, or -1.
int32_t CCellSheet::FindCell(const CAxis& axis, int32_t at) const
{
    const int32_t margin = fInfo.margin.*axis.start;
    const int32_t gap = fInfo.spacing.*axis.at;
    const int32_t count = fMatrix.*axis.at;
    if (HasOwnLengths(axis)) {
        // Each cell also covers the gap after it, and the same distance beyond that.
        const std::vector<int32_t>& starts = CellStarts();
        // The search skips the first start, so a point before it gives cell 0. `GetCellByLocation`
        // has already ruled out points in the margins.
        const auto next = std::upper_bound(starts.begin() + 1, starts.end(), at - gap);
        return next == starts.end() ? -1 : int32_t(next - starts.begin()) - 1;
    }
    // Each gap is split between the cells on either side.
    const int64_t pitch = int64_t(ActualLength(axis)) + gap;
    if (count < 1 || at < margin - gap || at >= margin + count * pitch)
        return -1;
    // With a margin of 4, a length of 30 and a gap of 6, cell 0 ends at 34 and the gap is split at
    // 37: 36 gives 0, and 37 gives 1. Clamping assigns the outer gaps to the first and last cell.
    return int32_t(std::clamp<int64_t>((at - margin + gap / 2) / pitch, 0, count - 1));
}

std::optional<int32_t> CCellSheet::GetCellByLocation(const CPointL& point) const
{
    if (fMatrix == CPointL())
        return {};
    const CPointL at = point - GetBounds().TopLeft();
    if (HasOwnLengths(Along()) && !GetSheetRect().ContainsPixel(point))
        return {};
    const CPointL cell(FindCell(kXAxis, at.x), FindCell(kYAxis, at.y));
    const int32_t index = CellToIndex(cell);
    if (cell.x < 0 || cell.y < 0 || index >= fInfo.count)
        return {};
    return index;
}

bool CCellSheet::FindCells(const CAxis& axis, const CRectL& rect, CRectL& range) const
{
    // The difference of two coordinates may not fit into 32 bits.
    const int64_t start = int64_t(rect.*axis.start) - GetBounds().*axis.start;
    const int64_t end = int64_t(rect.*axis.end) - GetBounds().*axis.start;
    const int32_t margin = fInfo.margin.*axis.start;
    const int32_t gap = fInfo.spacing.*axis.at;
    const int32_t count = fMatrix.*axis.at;
    if (HasOwnLengths(axis)) {
        const std::vector<int32_t>& starts = CellStarts();
        // A rectangle after the last cell makes `first` the closing entry of the table. It then
        // lies after `last`, and nothing is found.
        const auto first = std::upper_bound(starts.begin() + 1, starts.end(), start - gap) - 1;
        const auto last = std::lower_bound(starts.begin(), starts.end() - 1, end) - 1;
        range.*axis.start = int32_t(first - starts.begin());
        range.*axis.end = int32_t(last - starts.begin());
        return end > margin && first <= last;
    }
    const int64_t pitch = int64_t(ActualLength(axis)) + gap;
    if (count < 1 || end <= margin - gap || start >= margin + count * pitch)
        return false;
    const auto pin = [&](int64_t position) { return int32_t(std::clamp<int64_t>(position, 0, count - 1)); };
    // Unlike in `FindCell`, a gap counts for both neighbours. With a margin of 4, a length of 30
    // and a gap of 6, a rectangle from 35 to 39 lies between two cells and gives 31 / 36 = 0 and
    // 40 / 36 = 1.
    range.*axis.start = pin((start - margin) / pitch);
    range.*axis.end = pin((end - 1 - margin + gap) / pitch);
    return true;
}

std::optional<CRectL> CCellSheet::DrawRectToCellRange(const CRectL& rect) const
{
    CRectL range;
    CRectL inside;
    // Each `FindCells` call fills in one axis of the range, so both have to succeed.
    if (rect.IsEmpty() || fMatrix == CPointL()
        || (HasOwnLengths(Along()) && !CRectL::_Intersect(rect, GetSheetRect(), inside))
        || !FindCells(kXAxis, rect, range) || !FindCells(kYAxis, rect, range))
        return {};
    return range;
}

void CCellSheet::ScrollCellIntoView(int32_t index, bool onlyExpose)
{
    if (index < 0 || index >= fInfo.count)
        return;
    // The frame is used so that the spacing around the cell comes into view, too.
    const CRectL frame = GetCellFrame(IndexToCell(index));
    if (onlyExpose)
        ScrollMinToExpose(frame, EExpose::Whole);
    else
        ScrollToRect(frame);
}

} // namespace Teskar
