#pragma once

namespace Project {

// Vectors, matrices and three-dimensional arrays whose index ranges the caller chooses, such as 1 to n.
// What a function allocates, its counterpart releases, given the same ranges. Each failure is a
// TNumericalException.

float* vector(long low, long high);
int* ivector(long low, long high);
unsigned char* cvector(long low, long high);
unsigned long* lvector(long low, long high);
double* dvector(long low, long high);

void free_vector(float*, long low, long high);
void free_ivector(int*, long low, long high);
void free_cvector(unsigned char*, long low, long high);
void free_lvector(unsigned long*, long low, long high);
void free_dvector(double*, long low, long high);

float** matrix(long rowLow, long rowHigh, long columnLow, long columnHigh);
int** imatrix(long rowLow, long rowHigh, long columnLow, long columnHigh);
double** dmatrix(long rowLow, long rowHigh, long columnLow, long columnHigh);

void free_matrix(float**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_imatrix(int**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_dmatrix(double**, long rowLow, long rowHigh, long columnLow, long columnHigh);

/// A part of a matrix under indexes of its own; the values stay where they are.
float** submatrix(float** matrix, long oldRowLow, long oldRowHigh, long oldColumnLow, long oldColumnHigh,
    long newRowLow, long newColumnLow);
/// A matrix over values that stand row by row.
float** convert_matrix(float* values, long rowLow, long rowHigh, long columnLow, long columnHigh);
double** dconvert_matrix(double* values, long rowLow, long rowHigh, long columnLow, long columnHigh);

void free_submatrix(float**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_convert_matrix(float**, long rowLow, long rowHigh, long columnLow, long columnHigh);
void free_dconvert_matrix(double**, long rowLow, long rowHigh, long columnLow, long columnHigh);

float*** f3tensor(long rowLow, long rowHigh, long columnLow, long columnHigh, long depthLow, long depthHigh);
void free_f3tensor(
    float***, long rowLow, long rowHigh, long columnLow, long columnHigh, long depthLow, long depthHigh);

/// Throws a TNumericalException.
[[noreturn]] void nrerror(const char* text);

/// The length of the hypotenuse, without overflow on the way.
double dpythag(double a, double b);

/// Decomposes a matrix of m rows and n columns, counted from 1, into U * diag(w) * transposed V. U takes
/// the matrix's place; no singular value in `w` is negative.
void dsvdcmp(double** a, int m, int n, double* w, double** v);

/// Solves U * diag(w) * transposed V * x = b, in the sense of least squares where there is no solution.
void dsvbksb(double** u, const double* w, double** v, int m, int n, const double* b, double* x);

} // namespace Project
