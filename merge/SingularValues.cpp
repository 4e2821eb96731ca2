#include "merge/Numerics.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <vector>

namespace Project {

namespace {

constexpr const char* kNoConvergence = "no convergence in 30 dsvdcmp iterations";

using Column = std::vector<double>;
using Columns = std::vector<Column>;

double Dot(const Column& a, const Column& b)
{
    double sum = 0;
    for (size_t i = 0; i < a.size(); ++i)
        sum += a[i] * b[i];
    return sum;
}

void AddTo(Column& column, double factor, const Column& other)
{
    for (size_t i = 0; i < column.size(); ++i)
        column[i] += factor * other[i];
}

/// A Householder reflection: reflects a column at the plane perpendicular to `mirror`, whose length is the
/// square root of 2. If it is zero, nothing changes.
void Reflect(const Column& mirror, Column& column)
{
    AddTo(column, -Dot(mirror, column), mirror);
}

/// Replaces `x` with the mirror that would reduce it to a single value at `first`, and returns that value.
/// Everything before `first` must be 0.
double MakeMirror(Column& x, size_t first)
{
    double length = 0;
    for (const double value : x)
        length = dpythag(length, value);
    if (length == 0)
        return 0;
    const double left = x[first] > 0 ? -length : length;
    x[first] -= left;
    const double scale = 1 / std::sqrt(length * std::abs(x[first]));
    for (double& value : x)
        value *= scale;
    return left;
}

/// Rotates two values so that the second one becomes 0.
struct Rotation {
    double cosine = 1, sine = 0;

    Rotation(double& first, double& second)
    {
        const double length = dpythag(first, second);
        if (length != 0) {
            cosine = first / length;
            sine = second / length;
        }
        first = length;
        second = 0;
    }
    void Turn(double& first, double& second) const
    {
        const double before = first;
        first = cosine * before + sine * second;
        second = cosine * second - sine * before;
    }
    void Turn(Column& first, Column& second) const
    {
        for (size_t i = 0; i < first.size(); ++i)
            Turn(first[i], second[i]);
    }
};

/// The Golub-Reinsch algorithm: reflections on both sides reduce the matrix to two diagonals, and rotations
/// then eliminate the upper one.
class Decomposition {
public:
    explicit Decomposition(Columns matrix, size_t rows)
        : fU(std::move(matrix))
        , fMain(fU.size())
        , fUpper(fU.size())
    {
        LeaveTwoDiagonals(rows);
        for (size_t k = 0; k < fMain.size(); ++k)
            fLargest = std::max(fLargest, std::abs(fMain[k]) + std::abs(fUpper[k]));
        for (size_t k = fMain.size(); k-- > 0;)
            Finish(k);
    }

    Columns fU, fV;
    Column fMain; // finally the singular values
    Column fUpper; // fUpper[k] is above fMain[k]; fUpper[0] is unused

private:
    void LeaveTwoDiagonals(size_t rows);
    void Finish(size_t last);
    size_t SplitBefore(size_t last);
    void Sweep(size_t first, size_t last);
    bool IsNothing(double value) const
    {
        return std::abs(value) <= fLargest * std::numeric_limits<double>::epsilon();
    }

    double fLargest = 0;
};

/// The result of applying a sequence of mirrors to the unit vectors.
Columns Reflected(const Columns& mirrors, size_t count, size_t size)
{
    Columns columns(count, Column(size));
    for (size_t j = 0; j < count; ++j) {
        if (j < size)
            columns[j][j] = 1;
        for (size_t i = mirrors.size(); i-- > 0;)
            Reflect(mirrors[i], columns[j]);
    }
    return columns;
}

void Decomposition::LeaveTwoDiagonals(size_t rows)
{
    const size_t count = fU.size();
    Columns left, right;
    for (size_t i = 0; i < std::min(rows, count); ++i) {
        Column mirror = fU[i];
        std::fill_n(mirror.begin(), i, 0);
        fMain[i] = MakeMirror(mirror, i);
        for (size_t j = i + 1; j < count; ++j)
            Reflect(mirror, fU[j]);
        left.push_back(std::move(mirror));

        if (i + 1 == count)
            break;
        mirror.assign(count, 0);
        for (size_t j = i + 1; j < count; ++j)
            mirror[j] = fU[j][i];
        fUpper[i + 1] = MakeMirror(mirror, i + 1);
        Column sum(rows);
        for (size_t j = i + 1; j < count; ++j)
            AddTo(sum, mirror[j], fU[j]);
        for (size_t j = i + 1; j < count; ++j)
            AddTo(fU[j], -mirror[j], sum);
        right.push_back(std::move(mirror));
    }
    fU = Reflected(left, count, rows);
    fV = Reflected(right, count, count);
}

void Decomposition::Finish(size_t last)
{
    constexpr int kMaximumSweeps = 30;
    for (int sweep = 1;; ++sweep) {
        const size_t first = SplitBefore(last);
        if (first == last)
            break;
        if (sweep == kMaximumSweeps)
            nrerror(kNoConvergence);
        Sweep(first, last);
    }
    if (fMain[last] < 0) {
        fMain[last] = -fMain[last];
        for (double& value : fV[last])
            value = -value;
    }
}

/// Finds the start of the block that ends at `last`: where the upper diagonal is zero, or can be made zero.
size_t Decomposition::SplitBefore(size_t last)
{
    size_t first = last;
    while (first > 0 && !IsNothing(fUpper[first]) && !IsNothing(fMain[first - 1]))
        --first;
    if (first == 0 || IsNothing(fUpper[first]))
        return first;
    double rest = fUpper[first];
    fUpper[first] = 0;
    for (size_t k = first; k <= last; ++k) {
        const Rotation rotation(fMain[k], rest);
        if (k < last)
            rotation.Turn(fUpper[k + 1], rest);
        rotation.Turn(fU[k], fU[first - 1]);
    }
    return first;
}

void Decomposition::Sweep(size_t first, size_t last)
{
    // Shifting by the square of the singular value closest to the block's end speeds up convergence.
    const double before = last - 1 > first ? fUpper[last - 1] : 0;
    const double corner = fMain[last - 1] * fUpper[last];
    const double end = fMain[last] * fMain[last] + fUpper[last] * fUpper[last];
    const double half = (fMain[last - 1] * fMain[last - 1] + before * before - end) / 2;
    const double shift = end - corner * corner / (half + std::copysign(dpythag(half, corner), half));

    double x = fMain[first] * fMain[first] - shift, y = fMain[first] * fUpper[first + 1];
    for (size_t k = first; k < last; ++k) {
        const Rotation right(x, y);
        if (k > first)
            fUpper[k] = x;
        double below = 0;
        right.Turn(fMain[k], fUpper[k + 1]);
        right.Turn(below, fMain[k + 1]);
        right.Turn(fV[k], fV[k + 1]);

        const Rotation left(fMain[k], below);
        left.Turn(fUpper[k + 1], fMain[k + 1]);
        left.Turn(fU[k], fU[k + 1]);
        if (k + 1 < last) {
            x = fUpper[k + 1];
            y = 0;
            left.Turn(y, fUpper[k + 2]);
        }
    }
}

} // namespace

double dpythag(double a, double b)
{
    const double large = std::max(std::abs(a), std::abs(b)), small = std::min(std::abs(a), std::abs(b));
    return large == 0 ? 0 : large * std::sqrt(1 + (small / large) * (small / large));
}

void dsvdcmp(double** a, int m, int n, double* w, double** v)
{
    // Scaled to at most 1, the squares can't overflow.
    double scale = 0;
    for (int i = 1; i <= m; ++i) {
        for (int j = 1; j <= n; ++j) {
            if (!std::isfinite(a[i][j]))
                nrerror(kNoConvergence);
            scale = std::max(scale, std::abs(a[i][j]));
        }
    }
    if (scale == 0)
        scale = 1;
    Columns matrix(n, Column(m));
    for (int i = 1; i <= m; ++i) {
        for (int j = 1; j <= n; ++j)
            matrix[j - 1][i - 1] = a[i][j] / scale;
    }

    const Decomposition result(std::move(matrix), m);
    for (int j = 1; j <= n; ++j) {
        w[j] = result.fMain[j - 1] * scale;
        for (int i = 1; i <= m; ++i)
            a[i][j] = result.fU[j - 1][i - 1];
        for (int i = 1; i <= n; ++i)
            v[i][j] = result.fV[j - 1][i - 1];
    }
}

void dsvbksb(double** u, const double* w, double** v, int m, int n, const double* b, double* x)
{
    Column parts(n + 1);
    for (int j = 1; j <= n; ++j) {
        if (w[j] == 0)
            continue;
        for (int i = 1; i <= m; ++i)
            parts[j] += u[i][j] * b[i];
        parts[j] /= w[j];
    }
    for (int j = 1; j <= n; ++j) {
        double sum = 0;
        for (int k = 1; k <= n; ++k)
            sum += v[j][k] * parts[k];
        x[j] = sum;
    }
}

} // namespace Project
