/*
 * Resamples planes in two passes, columns before rows, guided by hints that say which source
 * samples count and how much. The two FCalc functions build the hints for interpolation and for
 * averaging. ScalePix then goes through the destination rows: MakeRow asks CPassedRows for the
 * source rows it needs, which are widened to doubles and run through the horizontal pass in
 * blocks, and combines them vertically. The caller supplies the workspace, sized by
 * ScaleWorkspace, for all intermediate rows.
 */
#include "pixels/ScaleKernels.h"

#include "pixels/PixelRows.h"
#include "platform/CpuClones.h"

#include <algorithm>
#include <type_traits>

namespace Teskar {

void FCalcIntScaleHints(CMemVector<FScaleHint>& hints, int32_t count, int32_t sourceCount, int32_t origin)
{
    hints.resize(std::max(count, 0));
    for (int32_t i = 0; i < count; ++i) {
        // Maps the ends onto each other: from 3 samples to 5, the positions are 0, 0.5, 1, 1.5 and
        // 2. Position 0.5 mixes samples 0 and 1 equally; position 2 uses sample 2 alone, so
        // nothing beyond the last sample is named.
        const double position = double(i) * (sourceCount - 1) / (count - 1);
        const int32_t below = int32_t(position);
        const float fraction = float(position - below);
        const int32_t first = origin + below;
        // A double just below 1 can become exactly 1 as a float. The next sample then takes the
        // full weight.
        if (fraction >= 1)
            hints[i] = { 1, 0, first + 1, first + 1 };
        else if (fraction > 0)
            hints[i] = { 1 - fraction, fraction, first, first + 1 };
        else
            hints[i] = { 1, 0, first, first };
    }
}

float FCalcAveScaleHints(CMemVector<FScaleHint>& hints, int32_t count, int32_t sourceCount, int32_t origin)
{
    hints.resize(std::max(count, 0));
    float carry = 0;
    double end = 0;
    double leftover = 0;
    int32_t cursor = origin;
    for (int32_t i = 0; i < count; ++i) {
        FScaleHint& hint = hints[i];
        // A positive carry means that the previous interval ended inside a sample. The cursor has
        // already moved past that sample, hence the step back, and the part left of it becomes the
        // first weight.
        hint.first = carry > 0 ? cursor - 1 : cursor;
        hint.firstWeight = carry > 0 ? carry : 1;

        const double nextEnd = (i + 1.0) * sourceCount / count;
        // The length of this interval, less what the shared sample already covers. From 5 samples
        // to 2, the intervals are 2.5 long: the first takes samples 0 and 1 and half of 2, the
        // second the other half of 2 and samples 3 and 4.
        double rest = nextEnd - end - leftover;
        // Stops at 1 rather than 0, so that an interval ending on a sample boundary has that
        // sample as its last, with weight 1.
        for (; rest > 1; rest -= 1)
            ++cursor;
        const float fraction = float(rest);
        hint.last = fraction > 0 ? cursor : cursor - 1;
        hint.lastWeight = fraction > 0 ? fraction : 1;

        ++cursor;
        leftover = 1 - rest;
        carry = 1 - fraction;
        end = nextEnd;
    }
    // The inverse of the interval length: 2 / 5 = 0.4 turns weights that add up to 2.5 into 1.
    return float(double(count) / sourceCount);
}

namespace {

// Intermediate rows are doubles: the vertical pass needs them, and integer samples fit exactly.

template <typename Sample> double Round(double value)
{
    // Floats are cut to single precision, as if stored. Integers round half up, which relies on
    // values not being negative: 2.5 becomes 3.
    if constexpr (std::is_floating_point_v<Sample>)
        return Sample(value);
    else
        return int32_t(value + 0.5);
}

template <typename Sample> CPU_CLONES void WidenRow(double* row, const Sample* samples, int32_t count)
{
    std::copy_n(samples, count, row);
}

template <typename Sample> CPU_CLONES void NarrowRow(Sample* samples, const double* row, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        samples[i] = Sample(Round<Sample>(row[i]));
}

template <typename Sample> CPU_CLONES void RoundRow(double* row, double scale, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        row[i] = Round<Sample>(row[i] * scale);
}

/// The number of rows that go through the horizontal pass together, so that each hint is only read once for
/// all of them.
constexpr int32_t kRowsAtOnce = 4;

/// Computes the weighted sums that the hints describe, for consecutive rows.
template <typename Sample>
void WeighColumns(
    double* rows, int32_t width, const double* sources, int32_t sourceWidth, const FScaleHint* hints)
{
    // For float samples, the ends of an interval are weighted in single precision.
    using Product = std::conditional_t<std::is_floating_point_v<Sample>, float, double>;
    // Hints count from the start of the plane, but the source rows begin at the first hinted
    // sample.
    const int32_t origin = hints[0].first;
    for (int32_t i = 0; i < width; ++i) {
        const int32_t first = hints[i].first - origin;
        const int32_t last = hints[i].last - origin;
        double sums[kRowsAtOnce];
        for (int32_t row = 0; row < kRowsAtOnce; ++row)
            sums[row] = Product(hints[i].firstWeight * sources[row * sourceWidth + first]);
        for (int32_t column = first + 1; column < last; ++column) {
            for (int32_t row = 0; row < kRowsAtOnce; ++row)
                sums[row] += sources[row * sourceWidth + column];
        }
        // If first and last coincide, the sample has already been added with its first weight and
        // must not count twice.
        if (first < last) {
            for (int32_t row = 0; row < kRowsAtOnce; ++row)
                sums[row] += Product(hints[i].lastWeight * sources[row * sourceWidth + last]);
        }
        for (int32_t row = 0; row < kRowsAtOnce; ++row)
            rows[row * width + i] = sums[row];
    }
}

// `sum` and `above` may be the same row, because each element is read before it is replaced.
CPU_CLONES void AddRow(double* sum, const double* above, double weight, const double* row, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        sum[i] = weight * above[i] + row[i];
}

template <typename Sample>
CPU_CLONES void MixRows(Sample* samples, const double* above, double weightAbove, const double* below,
    double weightBelow, double scale, int32_t count)
{
    for (int32_t i = 0; i < count; ++i)
        samples[i] = Sample(Round<Sample>((weightAbove * above[i] + weightBelow * below[i]) * scale));
}

/// The rows of a source plane after the horizontal pass, requested from top to bottom. The previous row is
/// kept as well, since neighbouring destination rows share them.
template <typename Sample> class CPassedRows {
public:
    CPassedRows(const CPixels& source, int32_t plane, const CScaleAxis& x, int32_t width, double* workspace)
        : fSource(source)
        , fPlane(plane)
        , fAxis(x)
        , fWidth(width)
        , fRows(workspace)
        , fWide(workspace + 2 * kRowsAtOnce * width)
    {
    }

    const double* Row(int32_t y)
    {
        // Works in whole blocks, so `fPassed` stays a multiple of four and a block doesn't run
        // over the end of the ring.
        for (; y >= fPassed; fPassed += kRowsAtOnce)
            Pass(Place(fPassed));
        return Place(y);
    }

private:
    // The ring has eight rows. Passing rows 8 to 11 overwrites 0 to 3 but leaves 4 to 7, so row 7
    // is still there when row 8 is requested. Older rows are gone, and pointers to them show other
    // data.
    double* Place(int32_t y) const { return fRows + y % (2 * kRowsAtOnce) * fWidth; }

    void Pass(double* rows)
    {
        const bool isCopied = fAxis.mode == EScaleMode::Copy;
        const int32_t sourceWidth = isCopied ? fWidth : fSource.Width();
        // Without a horizontal pass, samples are widened straight into the ring; otherwise they go
        // to the scratch rows first.
        double* wide = isCopied ? rows : fWide;
        for (int32_t row = 0; row < kRowsAtOnce; ++row) {
            // Repeats the last row to fill the block, so that no row below the source is read:
            // with 6 rows, the second block holds 4, 5, 5 and 5.
            const int32_t y = std::min(fPassed + row, fSource.Height() - 1);
            WidenRow(wide + row * sourceWidth, PixelRow<Sample>(fSource, fPlane, y), sourceWidth);
        }
        if (isCopied)
            return;
        WeighColumns<Sample>(rows, fWidth, wide, sourceWidth, fAxis.hints);
        RoundRow<Sample>(rows, fAxis.scale, kRowsAtOnce * fWidth);
    }

    const CPixels& fSource;
    int32_t fPlane;
    const CScaleAxis& fAxis;
    int32_t fWidth;
    double* fRows;
    double* fWide;
    int32_t fPassed = 0;
};

/// The hint for a destination row, relative to the first source row.
FScaleHint RowHint(const CScaleAxis& y, int32_t line)
{
    if (y.mode == EScaleMode::Copy)
        return { 1, 0, line, line };
    const FScaleHint& hint = y.hints[line];
    // Source rows are numbered from the top of the view, so the hints are shifted to start at 0.
    const int32_t origin = y.hints[0].first;
    return { hint.firstWeight, hint.lastWeight, hint.first - origin, hint.last - origin };
}

template <typename Sample>
void MakeRow(Sample* samples, CPassedRows<Sample>& rows, const FScaleHint& hint, double scale, double* sum,
    int32_t width)
{
    const double* above = rows.Row(hint.first);
    // A single row is just converted back, without weight or scale.
    if (hint.first == hint.last) {
        NarrowRow(samples, above, width);
        return;
    }
    double weight = hint.firstWeight;
    // Adds up the rows in between. For rows 2 to 4 with a first weight of 0.5, `sum` becomes half
    // of row 2 plus row 3; from then on it stands in for `above` with weight 1, and MixRows adds
    // row 4 and scales.
    for (int32_t row = hint.first + 1; row < hint.last; ++row) {
        AddRow(sum, above, weight, rows.Row(row), width);
        above = sum;
        weight = 1;
    }
    MixRows(samples, above, weight, rows.Row(hint.last), hint.lastWeight, scale, width);
}

} // namespace

size_t ScaleWorkspace(int32_t width, int32_t sourceWidth)
{
    // One row for sums and eight for the ring, each of the destination's width, plus four widened
    // source rows. Widths of 100 and 250 need 900 + 1000 = 1900 doubles.
    return size_t(1 + 2 * kRowsAtOnce) * width + size_t(kRowsAtOnce) * sourceWidth;
}

template <typename Sample>
void ScalePix(const CPixels& destination, const CPixels& source, const CScaleAxis& x, const CScaleAxis& y,
    double* workspace)
{
    const int32_t width = destination.Width();
    const bool isCopied = x.mode == EScaleMode::Copy && y.mode == EScaleMode::Copy;
    for (int32_t plane = 0; plane < std::min(destination.PlaneCount(), source.PlaneCount()); ++plane) {
        // Starts afresh for each plane, since the ring still holds rows of the previous one. The
        // first `width` doubles are kept free for MakeRow's sums.
        CPassedRows<Sample> rows(source, plane, x, width, workspace + width);
        for (int32_t line = 0; line < destination.Height(); ++line) {
            Sample* samples = PixelRow<Sample>(destination, plane, line);
            if (isCopied)
                std::copy_n(PixelRow<Sample>(source, plane, line), width, samples);
            else
                MakeRow(samples, rows, RowHint(y, line), y.scale, workspace, width);
        }
    }
}

// The template is defined in this source file, so other files can link only to the sample types
// instantiated here.
template void ScalePix<uint8_t>(
    const CPixels&, const CPixels&, const CScaleAxis&, const CScaleAxis&, double*);
template void ScalePix<uint16_t>(
    const CPixels&, const CPixels&, const CScaleAxis&, const CScaleAxis&, double*);
template void ScalePix<float>(const CPixels&, const CPixels&, const CScaleAxis&, const CScaleAxis&, double*);

} // namespace Teskar
