/*
 * Allocates arrays whose indexes start where the caller wants, by returning pointers shifted
 * against the real block. A block has a spare entry in front, and the freeing functions work back
 * to its address from the low bound, which must therefore be the one used for allocating. A matrix
 * is a block of values plus a block of row pointers into it, and a tensor adds another level of
 * pointers. The submatrix and convert functions create row pointers only, so the values stay with
 * their owner.
 */
#include "merge/Numerics.h"
#include "merge/TException.h"

#include <memory>
#include <new>

namespace Project {

namespace {

constexpr const char* kNoRows = "allocation failure 1 in matrix()";
constexpr const char* kNoValues = "allocation failure 2 in matrix()";

/// Allocates entries with an extra one in front, at index 0 for callers whose indexes start at 1.
template <class T> std::unique_ptr<T[]> Block(long count, const char* failure)
{
    try {
        // make_unique sets the entries to zero. A negative count skips this and fails below, like
        // a lack of memory.
        if (count >= 0)
            return std::make_unique<T[]>(size_t(count) + 1);
    } catch (const std::bad_alloc&) {
    }
    nrerror(failure);
}

/// Releases a block to the caller, as a pointer for which the first entry has index `low`.
template <class T> T* Indexed(std::unique_ptr<T[]>& block, long low)
{
    // The first entry is block[1]: for `low` 1 the result is the block itself, for `low` 0 it is
    // one further.
    return block.release() + 1 - low;
}

template <class T> void Free(T* indexed, long low)
{
    // Undoes the shift made by Indexed.
    delete[](indexed + low - 1);
}

/// Returns a negative number if the product is too large.
long Product(long a, long b)
{
    long product = 0;
    // Negative sizes are refused first, since two of them would give a positive product. Block
    // turns the -1 into an error.
    return a >= 0 && b >= 0 && !__builtin_mul_overflow(a, b, &product) ? product : -1;
}

template <class T> T* NewVector(long low, long high, const char* failure)
{
    // If `high` is `low` - 1, the vector is empty but still a valid block to free.
    auto block = Block<T>(high - low + 1, failure);
    return Indexed(block, low);
}

/// Row pointers for values stored row by row. There is always a first one, even if there are no rows.
template <class T> auto RowsOver(T* values, long rows, long columnLow, long columns, const char* failure)
{
    auto block = Block<T*>(rows + 1, failure);
    // With columns 1 to 3, the rows point to values - 1 and values + 2, so [2][1] is the fourth
    // value. FreeMatrix finds the values through the first pointer, which is why it exists even
    // without rows.
    for (long row = 0; row <= rows; ++row)
        block[row + 1] = values + row * columns - columnLow;
    return block;
}

template <class T> T** NewMatrix(long rowLow, long rowHigh, long columnLow, long columnHigh)
{
    const long rows = rowHigh - rowLow + 1, columns = columnHigh - columnLow + 1;
    auto values = Block<T>(Product(rows, columns), kNoValues);
    auto block = RowsOver(values.get() + 1, rows, columnLow, columns, kNoRows);
    // The values are given up only now, so that they are freed if allocating the row pointers
    // throws.
    values.release();
    return Indexed(block, rowLow);
}

template <class T> void FreeMatrix(T** matrix, long rowLow, long columnLow)
{
    // The values must go first, because their address is read from the row pointers.
    Free(matrix[rowLow], columnLow);
    Free(matrix, rowLow);
}

template <class T> T** Converted(T* values, long rowLow, long rowHigh, long columnLow, long columnHigh)
{
    // The caller's values have no spare entry in front, so they are passed on unshifted.
    auto block = RowsOver(values, rowHigh - rowLow + 1, columnLow, columnHigh - columnLow + 1,
        "allocation failure in convert_matrix()");
    return Indexed(block, rowLow);
}

} // namespace

void nrerror(const char* text)
{
    throw TNumericalException(text);
}

float* vector(long low, long high)
{
    return NewVector<float>(low, high, "allocation failure in vector()");
}

int* ivector(long low, long high)
{
    return NewVector<int>(low, high, "allocation failure in ivector()");
}

unsigned char* cvector(long low, long high)
{
    return NewVector<unsigned char>(low, high, "allocation failure in cvector()");
}

unsigned long* lvector(long low, long high)
{
    return NewVector<unsigned long>(low, high, "allocation failure in lvector()");
}

double* dvector(long low, long high)
{
    return NewVector<double>(low, high, "allocation failure in dvector()");
}

void free_vector(float* vector, long low, long)
{
    // The upper bound isn't needed; the lower one is enough to find the block.
    Free(vector, low);
}

void free_ivector(int* vector, long low, long)
{
    Free(vector, low);
}

void free_cvector(unsigned char* vector, long low, long)
{
    Free(vector, low);
}

void free_lvector(unsigned long* vector, long low, long)
{
    Free(vector, low);
}

void free_dvector(double* vector, long low, long)
{
    Free(vector, low);
}

float** matrix(long rowLow, long rowHigh, long columnLow, long columnHigh)
{
    return NewMatrix<float>(rowLow, rowHigh, columnLow, columnHigh);
}

int** imatrix(long rowLow, long rowHigh, long columnLow, long columnHigh)
{
    return NewMatrix<int>(rowLow, rowHigh, columnLow, columnHigh);
}

double** dmatrix(long rowLow, long rowHigh, long columnLow, long columnHigh)
{
    return NewMatrix<double>(rowLow, rowHigh, columnLow, columnHigh);
}

void free_matrix(float** matrix, long rowLow, long, long columnLow, long)
{
    FreeMatrix(matrix, rowLow, columnLow);
}

void free_imatrix(int** matrix, long rowLow, long, long columnLow, long)
{
    FreeMatrix(matrix, rowLow, columnLow);
}

void free_dmatrix(double** matrix, long rowLow, long, long columnLow, long)
{
    FreeMatrix(matrix, rowLow, columnLow);
}

float** submatrix(float** matrix, long oldRowLow, long oldRowHigh, long oldColumnLow, long, long newRowLow,
    long newColumnLow)
{
    const long rows = oldRowHigh - oldRowLow + 1;
    auto block = Block<float*>(rows, "allocation failure in submatrix()");
    for (long row = 0; row < rows; ++row)
        block[row + 1] = matrix[oldRowLow + row] + oldColumnLow - newColumnLow;
    return Indexed(block, newRowLow);
}

float** convert_matrix(float* values, long rowLow, long rowHigh, long columnLow, long columnHigh)
{
    return Converted(values, rowLow, rowHigh, columnLow, columnHigh);
}

double** dconvert_matrix(double* values, long rowLow, long rowHigh, long columnLow, long columnHigh)
{
    return Converted(values, rowLow, rowHigh, columnLow, columnHigh);
}

void free_submatrix(float** matrix, long rowLow, long, long, long)
{
    // Frees the row pointers alone; free_matrix would delete the values as well.
    Free(matrix, rowLow);
}

void free_convert_matrix(float** matrix, long rowLow, long, long, long)
{
    Free(matrix, rowLow);
}

void free_dconvert_matrix(double** matrix, long rowLow, long, long, long)
{
    Free(matrix, rowLow);
}

float*** f3tensor(long rowLow, long rowHigh, long columnLow, long columnHigh, long depthLow, long depthHigh)
{
    const long rows = rowHigh - rowLow + 1, columns = columnHigh - columnLow + 1;
    // If this product fails, its -1 makes the next one fail too, so either overflow ends in an
    // error.
    const long depth = depthHigh - depthLow + 1, lines = Product(rows, columns);
    auto values = Block<float>(Product(lines, depth), "allocation failure 3 in f3tensor()");
    auto inner = RowsOver(values.get() + 1, lines, depthLow, depth, "allocation failure 2 in f3tensor()");
    auto outer = RowsOver(inner.get() + 1, rows, columnLow, columns, "allocation failure 1 in f3tensor()");
    // As in NewMatrix, nothing is released until the last allocation has succeeded.
    values.release();
    inner.release();
    return Indexed(outer, rowLow);
}

void free_f3tensor(float*** tensor, long rowLow, long, long columnLow, long, long depthLow, long)
{
    // The inner pointers and the values form a matrix whose rows start at 0, once the column shift
    // is undone. The outer pointers are needed to find it, so they go last.
    FreeMatrix(tensor[rowLow] + columnLow, 0, depthLow);
    Free(tensor, rowLow);
}

} // namespace Project
