/*
 * Checks the matrix routines, whose arrays start at indices chosen by the caller, and the texts of
 * the exceptions. Decomposed copies ordinary rows into arrays that start at 1, has dsvdcmp split
 * them into u, w and v, and frees them at the end. Failure runs an action and turns a numerical
 * exception into its text, so errors can be compared as strings.
 */
#include "merge/Numerics.h"
#include "merge/TException.h"

#include <gtest/gtest.h>

#include <climits>
#include <cmath>
#include <functional>
#include <string>
#include <vector>

using namespace Project;

namespace {

using MatrixRows = std::vector<std::vector<double>>;

// Owns its arrays through plain pointers and frees them, so pass it by reference and don't copy
// it. Every row must be as long as the first.
struct Decomposed {
    explicit Decomposed(const MatrixRows& rows)
        : m(rows.size())
        , n(rows[0].size())
        , u(dmatrix(1, m, 1, n))
        , v(dmatrix(1, n, 1, n))
        , w(dvector(1, n))
    {
        for (int i = 1; i <= m; ++i)
            std::copy(rows[i - 1].begin(), rows[i - 1].end(), u[i] + 1);
        // The matrix in u is overwritten by the left factor, so the tests compare with their own
        // rows.
        dsvdcmp(u, m, n, w, v);
    }
    ~Decomposed()
    {
        free_dmatrix(u, 1, m, 1, n);
        free_dmatrix(v, 1, n, 1, n);
        free_dvector(w, 1, n);
    }

    // The sizes must stay ahead of the pointers: members are initialized in this order, and the
    // allocations use m and n.
    int m, n;
    double **u, **v, *w;
};

// Gives "none" if nothing is thrown. Exceptions of other types pass through and fail the test.
std::string Failure(const std::function<void()>& action)
{
    try {
        action();
    } catch (const TNumericalException& exception) {
        return exception.GetErrorText();
    }
    return "none";
}

} // namespace

TEST(Numerics, DecomposesMatrices)
{
    const struct {
        const char* what;
        MatrixRows rows;
    } cases[] = {
        { "tall", { { 2, -1, 0.5 }, { 4, 3, 1 }, { -7, 2, 2 }, { 0, 1, 9 }, { 3, 3, -3 } } },
        { "wide", { { 1, 2, 3, 4 }, { 5, -6, 7, 8 } } },
        { "diagonal", { { -3, 0, 0 }, { 0, 2, 0 }, { 0, 0, 5 } } },
        { "of rank 1", { { 1, 2, 3 }, { 2, 4, 6 }, { 3, 6, 9 } } },
        { "with a zero on the diagonal", { { 1, 1, 0, 0 }, { 0, 0, 1, 0 }, { 0, 0, 2, 1 }, { 0, 0, 0, 3 } } },
        { "zero", { { 0, 0 }, { 0, 0 } } },
        { "huge", { { 3e200, 1e200 }, { -1e200, 2e200 } } },
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const Decomposed d(c.rows);
        // Not 0, because the errors are divided by it and the zero matrix has no larger value. The
        // division makes the tolerance relative, which entries near 1e200 need.
        double largest = 1e-300;
        for (int j = 1; j <= d.n; ++j) {
            EXPECT_GE(d.w[j], 0);
            largest = std::max(largest, d.w[j]);
        }
        for (int i = 1; i <= d.m; ++i) {
            for (int j = 1; j <= d.n; ++j) {
                double sum = 0;
                for (int k = 1; k <= d.n; ++k)
                    sum += d.u[i][k] * d.w[k] * d.v[j][k];
                EXPECT_NEAR(sum / largest, c.rows[i - 1][j - 1] / largest, 1e-13);
            }
        }
        for (int i = 1; i <= d.n; ++i) {
            for (int j = 1; j <= d.n; ++j) {
                double product = 0;
                for (int k = 1; k <= d.n; ++k)
                    product += d.v[k][i] * d.v[k][j];
                // The columns of v are orthonormal even for the zero matrix. This can't be asked
                // of u, which has 4 columns of length 2 in the wide case.
                EXPECT_NEAR(product, i == j, 1e-13);
            }
        }
    }
}

TEST(Numerics, FindsLeastSquaresSolutions)
{
    // A line through four points. The third column is the same as the second.
    const Decomposed d({ { 1, 0, 0 }, { 1, 1, 1 }, { 1, 2, 2 }, { 1, 3, 3 } });
    // Two equal columns leave one value of w at almost 0. Once it is exactly 0, dsvbksb skips it
    // instead of dividing by it, which gives the shortest solution.
    for (int j = 1; j <= 3; ++j) {
        if (d.w[j] < 1e-12)
            d.w[j] = 0;
    }
    // b[0] only fills the unused index. The rest is 1 + 2x, and the slope of 2 is shared equally
    // by the two like columns.
    const double b[] = { 0, 1, 3, 5, 7 };
    double x[4];
    dsvbksb(d.u, d.w, d.v, d.m, d.n, b, x);
    EXPECT_NEAR(x[1], 1, 1e-12);
    EXPECT_NEAR(x[2], 1, 1e-12);
    EXPECT_NEAR(x[3], 1, 1e-12);
}

TEST(Numerics, ArraysUseTheCallersIndexRanges)
{
    float*** const tensor = f3tensor(-1, 1, 2, 4, 1, 2);
    float** const whole = matrix(1, 3, 0, 2);
    for (int i = 0; i < 3; ++i) {
        for (int j = 0; j < 3; ++j) {
            whole[i + 1][j] = float(10 * i + j);
            tensor[i - 1][j + 2][1] = tensor[i - 1][j + 2][2] = float(i + j);
        }
    }
    EXPECT_EQ(tensor[1][4][2], 4);
    free_f3tensor(tensor, -1, 1, 2, 4, 1, 2);

    float** const part = submatrix(whole, 2, 3, 1, 2, 1, 1);
    // The part is numbered from 1 again: its [1][1] is whole[2][1], which is 10 * 1 + 1.
    EXPECT_EQ(part[1][1], 11);
    EXPECT_EQ(part[2][2], 22);
    free_submatrix(part, 1, 2, 1, 2);
    free_matrix(whole, 1, 3, 0, 2);

    double values[] = { 1, 2, 3, 4, 5, 6 };
    double** const converted = dconvert_matrix(values, 1, 2, 1, 3);
    EXPECT_EQ(converted[2][3], 6);
    free_dconvert_matrix(converted, 1, 2, 1, 3);
}

TEST(Numerics, ErrorsGiveTheReason)
{
    const Decomposed d({ { 1, 2 }, { 3, 4 } });
    // Comparisons with NaN are false, so the test for convergence isn't met and the iterations run
    // out.
    d.u[2][1] = NAN;
    EXPECT_EQ(Failure([&] { dsvdcmp(d.u, d.m, d.n, d.w, d.v); }), "no convergence in 30 dsvdcmp iterations");
    EXPECT_EQ(Failure([] { dvector(0, LONG_MAX - 2); }), "allocation failure in dvector()");
    EXPECT_EQ(Failure([] { matrix(0, LONG_MAX / 4, 0, 100); }), "allocation failure 2 in matrix()");
}

TEST(TException, DescribesWhatFailed)
{
    EXPECT_STREQ(TStdioException(TStdioException::kOpening, "a.rcv", ENOENT).GetErrorText(),
        "Error No such file or directory opening file a.rcv");
    EXPECT_STREQ(TParseException("bad value", "x.txt", 12).GetErrorText(),
        "Error reading file x.txt on line 12: bad value");
    EXPECT_EQ(
        std::string(TImageException("%s", std::string(5000, 'x').c_str()).GetErrorText()).size(), 2047u);

    // A null text stays null in the copy, so pointers are compared here, not strings.
    const TNumericalException silent(nullptr), copy = silent;
    EXPECT_EQ(copy.GetErrorText(), nullptr);

    testing::internal::CaptureStderr();
    TParseException("bad value", "Küste.txt", 12).ReportError();
    EXPECT_EQ(testing::internal::GetCapturedStderr(),
        "test-merge: Error reading file Küste.txt on line 12: bad value\n");
}
